// What the sign-in screens and the global state share about the player's account.
#pragma once

#include <string>

namespace game {

class Global;

// Makes the account that is stored on the device the one to sign in with, in place of one that was only
// tried.
void useStoredAccount(Global& global);

// Why the server does not let an account in, or no longer. Empty for a code without a text.
std::string signInErrorText(int error);

}  // namespace game
