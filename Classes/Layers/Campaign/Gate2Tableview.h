/*
 * Relays touches to an inner list of pages and settles it on a whole one; the pages are filled
 * from numbered rows through `rows_`.
 */
#pragma once

#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {

struct fubenRecord;

// The stage panel's pages, one for each open stage of the chapter. A swipe turns to the neighbour, which
// becomes `now_fuben`.
class Gate2Tableview : public engine::Layer {
 public:
  enum Row {
    kRowDescription = 245,
    kRowFirstValueCaption = 246,
    kRowSecondValueCaption = 247,
    kRowFirstValue = 248,
    kRowSecondValue = 249,
    kRowConditionGround = 250,
    kRowCondition = 253,
    kRowDivider = 262,
    kRowStamina = 263,
    kRowEntries = 264,
    kRowLevel = 265,
    kRowStarWon = 283,
    kRowTier = 7023,
    kRowPage = 8049,
    // The badge rows are not in sequence, unlike the star ratings, so they are picked from a table
    // and not by adding the star.
    kRowFirstBadge = 8050,
    kRowOneStarRating = 8087,
    kRowTwoStarRating = 8088,
    kRowThreeStarRating = 8089,
    kRowSecondBadge = 8103,
    kRowThirdBadge = 8104,
  };

  static engine::Ref<Gate2Tableview> create() { return engine::make<Gate2Tableview>(); }
  bool init() override;

  bool onTouchBegan(engine::Touch& touch) override;
  void onTouchMoved(engine::Touch& touch) override { pages_->onTouchMoved(touch); }
  void onTouchEnded(engine::Touch& touch) override;
  void onTouchCancelled(engine::Touch& touch) override;

 private:
  void fillPage(engine::Node& cell, const fubenRecord& stage) const;
  void CreateHardLevelInfo(engine::Node& page, const fubenRecord& stage, int star) const;
  void turnTo(int page);

  const Rows rows_{this};
  // Ids of the chapter's open stages, read once in `init`; the index is the page number.
  std::vector<int> stages_;
  engine::Ref<ListView> pages_;
  // True from an accepted touch until `turnTo`; another touch is refused meanwhile.
  bool dragging_ = false;
};

}  // namespace game
