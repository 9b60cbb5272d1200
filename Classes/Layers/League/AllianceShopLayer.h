#pragma once

#include <functional>

#include "Classes/Layers/Common/Toolkit/TabRow.h"

class LeagueDetailMsg;

namespace game {

struct storeRecord;

// One offer of the league's shop.
class AllianceShopItemLayer : public engine::Node {
 public:
  bool init(const storeRecord& offer, int priority, bool buyEnabled, std::function<void()> touchBuy);
};

// The offers of one shelf, six to a page.
class AllianceShopLvlLayer : public engine::Layer {
 public:
  using Buy = std::function<void(const storeRecord&)>;

  bool init(int priority, int shelf, bool buyEnabled, const Buy& buy);
};

// The league's shop, in a building's frame: goods for league score, on five shelves of which the shop's
// technology opens one for each of its levels.
class AllianceShopLayer : public engine::Layer {
 public:
  enum Row {
    kFirstTab = 1192,
    kLeft = 1198,
    kRight = 1199,
    kPageLabel = 1201,
    kCard = 1202,
    kName = 1203,
    kIconPlace = 1204,
    kCount = 1205,
    kPrice = 1206,
    kBuy = 1207,
    kScoreGround = 1208,
    kScore = 1209,
    kNoLeague = 1210,
    kLevelCaption = 1211,
    kLevel = 1212,
  };

  static engine::Ref<AllianceShopLayer> create(int priority) {
    return engine::make<AllianceShopLayer>(priority);
  }
  bool init(int priority);

 private:
  void requestLeagueMsg();
  void loadData(const LeagueDetailMsg& reply);
  // Anew when the league's shop has grown, or the player has come into a league or out of it.
  void showShop(bool isMember, int level);
  void setNowScore();
  void switchToLayer(int shelf);

  const Rows rows_{this};
  TabRow tabs_;
  engine::Ref<engine::Node> contents_, shelf_;
  // Null without a league.
  engine::Ref<engine::Label> score_;
  int shopLevel_ = -1;
  int shownShelf_ = -1;
};

}  // namespace game
