#pragma once
#include <string>

// The phone that the game runs on, as far as the login asks for it.

// Android's class for all that belongs to the channel.
inline constexpr char channelClass[] = "com/QRV/QRV/QRV";

bool onAndroid();
bool onIOS();
// As servers are told: "o" for iOS, "a" for Android, "w" for all others.
std::string platformLetter();

// Asks for the device's address and advertising id; the answer goes into Config later.
void getMInfo();
void openBrowser(const std::string& address);
// Ends the game.
void ExitGame();
