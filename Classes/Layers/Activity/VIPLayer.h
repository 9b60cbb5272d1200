#pragma once

#include "Classes/Layers/Activity/PageCursor.h"
#include "Classes/Layers/Activity/PageView.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {

// The page of one VIP level: its emblem and privileges.
class VIPFuncNode : public engine::Node {
 public:
  static engine::Ref<VIPFuncNode> create() { return engine::make<VIPFuncNode>(); }
  void loadData(int level);
};

// The box of one VIP level: four items, which the player claims once.
class VIPItemLayer : public engine::Layer {
 public:
  static engine::Ref<VIPItemLayer> create() { return engine::make<VIPItemLayer>(); }
  // Give it its priority first.
  void loadData(int level);
  void onCloseReceive();

 private:
  bool isReached() const;
  void setMenuAward();
  void setGetAward();
  void createItem(int placeId, int itemId, int count, bool claimed);
  void doReceiveAward();

  const Rows rows_{this};
  int level_ = 0;
};

// The player's way to the next VIP level, and a page with its box for each level.
class VIPLayer : public engine::Layer {
 public:
  enum Row {
    kBackground = 10000,
    kClose = 10001,
    kTitle = 10003,
    kTrough = 10004,
    kBar = 10005,
    kBox = 10006,
    kPageGround = 10007,
    kBoxTitle = 10008,
    kRibbon = 10009,
    kToNextLevel = 10011,
    kProgress = 10012,
    kPageTitle = 10013,
    kPage = 10014,
    kFirstItemPlace = 10015,
    kClaim = 10019,
    kItemName = 10020,
    kCursor = 10022,
    kPrivileges = 10023,
    kClaimedSeal = 10024,
    kClaimedOrnament = 10034,
    kClaimedMark = 10036,
  };

  static engine::Ref<VIPLayer> create() { return engine::make<VIPLayer>(); }
  // Give it its priority first. It opens at the highest box that waits, or else at the player's level.
  void loadData();

  void onCloseClick();
  void ScrollLeft() { scrollBy(-1); }
  void ScrollRight() { scrollBy(1); }
  void onPageChange();

 private:
  void showProgress();
  void createScroll();
  void createPage(int level);
  void showPageItem(int level);
  void scrollBy(int pages);

  const Rows rows_{this};
  engine::Ref<engine::Node> progress_;
  engine::Ref<PageView> pages_;
  engine::Ref<PageCursor> cursor_;
  engine::Ref<VIPItemLayer> box_;
};

}  // namespace game
