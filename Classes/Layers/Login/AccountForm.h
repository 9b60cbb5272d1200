// What the screens share on which a player signs in, registers or binds an account.
#pragma once

#include <optional>
#include <string>

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "engine/ui/EditBox.h"

namespace game {

struct Credentials {
  std::string userName;
  std::string password;

  bool isComplete() const { return !userName.empty() && !password.empty(); }
};

// The two boxes for a user name and a password, which shows as dots.
struct AccountForm {
  engine::Ref<engine::EditBox> userName, password;

  AccountForm() = default;
  AccountForm(const Rows& rows, int userNameRow, int passwordRow, engine::Node* parent, int priority);

  Credentials typed() const { return {userName->text(), password->text()}; }
  void fill(const Credentials& credentials) const;
};

// What a form that is not complete is answered with.
std::string incompleteFormText();

// Makes this the account that the game signs in with.
void useAccount(const Credentials& credentials);
// Stores that account on the device, if the player wants it remembered.
void rememberAccount();

bool hasChosenServer();
// Then the directory is asked again, for the player's next try: its list is as old as the boot.
bool isServerInMaintenance();
// Connects to the chosen server, if need be. The scene state then says "connected".
void reachGameServer();

}  // namespace game
