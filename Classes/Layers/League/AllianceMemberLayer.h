#pragma once

#include <cstdint>
#include <string>

#include "Classes/Layers/League/BeaconContainLayer.h"

namespace game {

// One member in the list of the player's league. A tap on it offers what the player may do with him.
class AllianceMemberLayer : public engine::Layer {
 public:
  enum Row {
    kGround = 1136,
    kRule = 1137,
    kPost = 1138,
    kTapArea = 1301,
    kName = 1308,
    kMenuPlace = 1317,
    kPointerPlace = 1318,
    kLevel = 1319,
    kLadderRank = 1320,
    kScoreToday = 1321,
    kLastLogin = 1322,
    kScore = 1323,
  };

  bool init(BeaconContainLayer& container, const LeagueMemberInfo& member, engine::Size size);

  // The name of a LeaguePost.
  static std::string getPostString(int post);
  // How long ago that moment of the server's clock was, roughly.
  static std::string getLoginTime(int64_t time);

  bool onTouchBegan(engine::Touch& touch) override { return isHitAt(touch.location); }
  void onTouchEnded(engine::Touch& touch) override;

 private:
  void addHead(const FriendInfo& player);
  void createInfoBar(const UserInfo& player);
  void touchMember();

  BeaconContainLayer* container_ = nullptr;
  uint64_t memberId_ = 0;
};

}  // namespace game
