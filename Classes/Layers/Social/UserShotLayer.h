#pragma once

#include <functional>

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "DataContract.pb.h"

namespace game {

// A player's card: the head of his hero, his name, level and VIP badge. Give it its player and its touch
// priority, then build the pieces that are wanted, the background first.
class UserShotLayer : public engine::Layer {
 public:
  enum Row {
    kBackground = 1029,
    kName = 1042,
    kLevel = 1043,
    kHeroLevel = 1044,
    kMale = 1083,
    kFemale = 1084,
    kLevelCaption = 1271,
    kHeadPlace = 1300,
    kVipPlace = 10131,
  };

  static engine::Ref<UserShotLayer> create() { return engine::make<UserShotLayer>(); }
  // It has no size of its own.
  bool init() override { return true; }

  // Keeps a copy; null is nobody.
  void setInfo(const FriendInfo* info) { info_ = info ? *info : FriendInfo(); }
  const FriendInfo& getInfo() const { return info_; }

  void initBkg();
  void initHead();
  void initInfo();
  // A tap on the head runs the handler, while `target` lives.
  void setHeadTouchTarget(const engine::Object* target, std::function<void()> handler);

 private:
  const Rows rows_{this};
  FriendInfo info_;
  std::function<void()> onHead_;
};

// 0 where the server has sent none.
int attributeOf(const UserInfo& player, PlayerDataType type);
// Adds the sign of a PlayerGenderDefine.
engine::Ref<engine::Node> addGenderMark(engine::Node& parent, int gender, int z = 0);
// Opens the card of another player's hero.
void showHeroOf(const FriendInfo& player);

}  // namespace game
