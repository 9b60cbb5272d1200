#pragma once

#include <array>
#include <vector>

#include "Classes/Object/Fight/Lineup.h"
#include "Classes/Util/BitFlag.h"
#include "DataContract.pb.h"

namespace game {

// What the server has sent about the signed-in player, in its wire form. It has no behaviour: the topics of
// GamePlayer read and change the records in place. A new login overwrites what it fetches.
class PlayerData {
 public:
  // Made on first use.
  static PlayerData* instance();
  static void release();

  // `type` must be a PlayerBagType.
  DBBag* Bag(int type) { return bags_[type]; }

  MailBox mailBox;
  LeagueDetailInfo league;
  UserInfoMsg userInfo;
  Int32Array exData;
  BitFlag exFlags{MaxExFlagCount, 0};
  FriendListMsg friends;
  FriendListMsg friendRequests;
  FriendListMsg fightFriends;
  std::vector<MissionInfo> missions;
  std::vector<int> dayMissionIds;
  CityInfoResult city;
  ActivityData activity;
  // The bags HEROUSED and EQUIP, in the form that fights and hero formulas read.
  Lineup lineup;
  WorldBoss worldBoss;
  RankListMsg rankList;

 private:
  PlayerData();
  PlayerData(const PlayerData&) = delete;

  DBBag carry_, store_, heroes_, pieces_;
  std::array<DBBag*, BAGTYPECOUNT> bags_{&carry_,        &store_,           &heroes_,
                                         &lineup.heroes, &lineup.equipment, &pieces_};
};

inline PlayerData& playerData() { return *PlayerData::instance(); }

}  // namespace game
