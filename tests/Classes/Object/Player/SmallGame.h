#pragma once

#include <gmock/gmock.h>

#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "tests/support/PlayerGame.h"

namespace game {

// A player of level 1 with empty bags, no money and no city, in a world of a few rows whose numbers are easy
// to reckon with. Client and server read the same rows.
class SmallGame : public PlayerGame {
 public:
  // Item ids. A hero's card has the hero's id.
  enum Item { kOre = 100, kGift = 200, kSword = 301, kMail = 302 };
  enum Card { kPlain = 1001, kGifted, kComrade, kPlainEvolved, kCheap, kSparring };
  static constexpr int kBagSlots = 5;

  SmallGame();

  peer::PlayerState& remote() { return peer().player(); }
  // Runs the server's commands and fetches the outcome.
  void given(std::initializer_list<std::string_view> commands);
  // Sends a push and waits for what follows from it.
  void push(std::string_view methodAndRecord);
};

inline GamePlayer& me() { return *GetPlayer(); }

// A dictionary text as a toast shows it.
template <typename... Arguments>
std::string text(int id, const Arguments&... arguments) {
  return TableHelper::GetLocalDictUtf8Content(id, arguments...);
}

// "slot:item" or "slot:item*count" for each item of a bag, by slot.
std::string slotsOf(int bag);

// Counts how often a notice is posted.
class NoticeCount {
 public:
  explicit NoticeCount(const std::string& name);
  int take() { return std::exchange(count_, 0); }

 private:
  engine::Ref<engine::Object> listener_ = engine::construct<engine::Object>();
  int count_ = 0;
};

}  // namespace game
