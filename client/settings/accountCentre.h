#pragma once

// Where the player manages the account of his channel (PLATFORM_ID of Config), if it has such a place. When he leaves
// or changes his account there, the game follows.
bool hasAccountCentre();
bool accountCentreOnlyLogsOut();
void openAccountCentre();
