#pragma once
#include "engine/phone.h"

// Both close everything and lead back to the login scene, and nothing of the player stays.
void loginOut();
// The channel says that another account plays now.
void refreshRole(const engine::PhoneAnswer& newAccount);

// While everything closes: end functions run, but no window opens and no other scene shows.
bool loggingOut();
