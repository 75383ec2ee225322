#pragma once
#include <string>

// Passwords are kept as hashes alone: salted, and slow enough that a stolen file is no list of passwords.

// Empty for what can't be a password: more than 512 bytes, or a zero among them.
std::string hashPassword(const std::string& password);
bool isPassword(const std::string& password, const std::string& hash);
