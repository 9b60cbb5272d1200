#pragma once

#include <string>

#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Object/Player/PlayerChat.h"

namespace game {

// One of the players nearby, with the button that opens the talk with him.
class NearFriendTableViewCell : public engine::Node {
 public:
  static engine::Ref<NearFriendTableViewCell> create(const PlayerAreaData& player, int priority) {
    return engine::make<NearFriendTableViewCell>(player, priority);
  }
  bool init(const PlayerAreaData& player, int priority);

  void OpenMessage();

 private:
  PlayerAreaData player_;
};

// The nearby tab of the social screen. Those who have written something still unread come first.
class NearFriendTableView : public engine::Layer {
 public:
  enum Row {
    kGround = 1272,
    kUnreadMark = 1336,
    kEntryGround = 6018,
    kOpenButton = 7001,
    kHeading = 7026,
    kEmptyHint = 62301
  };

  static engine::Ref<NearFriendTableView> create(int priority) {
    return engine::make<NearFriendTableView>(priority);
  }
  bool init(int priority);

  // Orders the model's list again and shows it, from where it was scrolled to.
  void updateData();
  // Shows the list anew in the same order.
  void redraw() { list_->refresh(); }
  // Rounded up to the next hundred metres.
  static std::string distanceText(double kilometres);

 private:
  engine::Ref<ListView> list_;
};

}  // namespace game
