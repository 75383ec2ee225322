#pragma once

// Connects to the configured server, and from then on answers whatever happens to the link: a lost one is made again, a
// failed one is told. Called once, as soon as it is known where the server is.
void dealClientNet();
