#pragma once

#include "ChatKwServiceDefaults.h"
#include "GameKwServiceDefaults.h"
#include "LoginKwServiceDefaults.h"
#include "peer/World.h"
#include "peer/rules/Ledger.h"

namespace peer {

class Server;

// One client on the game connection, as the families of calls in peer/calls see it: who it is, and how to
// tell it of a change. A family derives virtually from this class and overrides the methods that it knows;
// the others keep their default reply. GameSession joins the families.
class PlayerLink : public net::LoginKwServiceDefaults,
                   public net::GameKwServiceDefaults,
                   public net::ChatKwServiceDefaults {
 public:
  // The parameters of the calls.
  using Int = const int&;
  using Text = const std::string&;
  using PlayerId = const unsigned long long&;

  virtual Server& server() = 0;
  World& world();

  // Null until the client has signed in.
  Account* account() const { return account_; }
  bool hasCharacter() const { return account_ && account_->player; }
  // Only calls of a client with a character reach a family, but for the few that GameSession names.
  PlayerState& player() { return *account_->player; }

  // An earlier link of the same account is kicked off.
  void signIn(Account& account);
  void signOut() { account_ = nullptr; }
  void kick(unsigned reason);

  // For the changes that the client books itself, and for those that it must be told.
  Ledger booked() { return {world(), player(), this, Ledger::kBookedByClient}; }
  Ledger pushed() { return {world(), player(), this, Ledger::kPushed}; }

  // Called as time passes.
  void keepTime();

  // Each tells the client the present value.
  void pushAttribute(PlayerDataType type);
  void pushExData(int slot);
  void pushFlag(int number);
  // An item with a count of 0 leaves its bag.
  void pushItem(PlayerBagType bag, const DBItem& item);
  void pushMission(DataChangedType event, const MissionInfo& mission);
  void pushValue(DataChangedType type, int key, int value);
  // Tells of a change that carries no value and makes the client ask again.
  void pushChange(DataChangedType type);
  void pushSystemLine(const std::string& text);
  // Pushes follow the reply of the call that makes them; this sends those made so far ahead of it.
  virtual void pushBeforeReply() = 0;

 private:
  void catchUp(int64_t lastSignIn);

  Account* account_ = nullptr;
};

}  // namespace peer
