#pragma once

#include <vector>

#include "Classes/Layers/Hero/GroupPage.h"

namespace game {

struct itemRecord;

// The hero screen's line-up page: the board, and dragging heroes onto it, across it and off it.
class LineupPage : public GroupPage {
 public:
  enum Row {
    kBoard = 447,
    kListHint = 401,
    kLeadershipGround = 448,
    kLeadershipCaption = 416,
    kLeadership = 402,
    kCountGround = 449,
    kCountCaption = 417,
    kCount = 403,
    kToolTip = 2151,
    // The row that tells of so many places is this plus their number.
    kOpenPlacesBase = 2149,
    kLockedPlacesBase = 2159,
    kFirstNamePlate = 2131,
    kNumberGround = 2140,
    kFirstNumber = 2141,
    kFriendMark = 9005,
  };

  using GroupPage::GroupPage;

  // Puts name, level and number on a hero's figure; the index -1 marks a friend's hero.
  static void addNamePlate(const itemRecord* item, int index, engine::Node* figure, int level);
  // Tells how many heroes may stand on the board, and from which level on there will be more.
  void openToolTip();

  void build() override;
  void tapHero(int64_t heroId) override;
  void dropHero(int64_t heroId, const engine::Touch& touch) override;
  bool takeFinger(const engine::Touch& touch) override;
  void cancelFinger() override;

 private:
  bool liftFigure(const engine::Touch& touch);
  void dropFigure(const engine::Touch& touch) const;

  // The heroes whose figures stand on the board, in the order of their tags.
  std::vector<int64_t> onBoard_;
  // Whose figure has left the board with the finger.
  int64_t lifted_ = -1;
};

}  // namespace game
