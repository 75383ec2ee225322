#pragma once

// Reads all game tables, once, at the start.
void parseXMLData();
