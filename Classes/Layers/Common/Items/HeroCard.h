// A hero as a card: his portrait in the frame of his grade, badges and name, and for a hero item his level
// and experience.
#pragma once

#include "Classes/Layers/Common/Toolkit/ProgressBarNode.h"
#include "engine/draw/GlyphLabel.h"

namespace game {

// The first of the four rows, one for each grade, that most screens build their cards from.
inline constexpr int kHeroCardRow = 2020;
// It stands in for a level that is not told.
inline constexpr int kUntoldHeroLevel = 99999;

// Never null. It has the place and scale of row `baseId` + grade, and the caller adds it. With a `nameScale`
// other than 1 the name hangs below the card at that scale, for cards that are shown very small.
engine::Ref<engine::Node> create_hero_card(int baseId, int itemId, int experience, int level,
                                           float nameScale = 1);

// The same picture, whose level and bar can run from one state to another.
class HeroCard : public engine::Node {
 public:
  enum Row {
    kPortrait = 8080,
    kFirstTroopBadge = 2024,
    kFirstGroupBadge = 2505,
    kFirstFrame = 2509,
    kBeforeFirstGrowthBadge = 272,
    kLevelCaption = 2513,
    kBarPlace = 2039,
    kMaxLevelMark = 443,
    kPieceMark = 8090,
  };

  static engine::Ref<HeroCard> create(int baseId, int itemId, int experience, int level) {
    return engine::make<HeroCard>(baseId, itemId, experience, level);
  }
  bool init(int baseId, int itemId, int experience, int level);

  void Setlevel(int level);
  // The fractions are how full the bar is at each of the two levels.
  void RunActionByherocard(float fromFraction, int fromLevel, float toFraction, int toLevel);

 private:
  void updatelevel();
  void runBar(float fromFraction, int fromLevel, float toFraction, int toLevel, float secondsPerLevel);

  // All three are null on the card of a piece.
  engine::Ref<engine::GlyphLabel> number_;
  engine::Ref<ProgressBarNode> bar_;
  engine::Ref<engine::Node> maxLevelMark_;
  // Negative while the level falls.
  int levelsToGo_ = 0;
  int shownLevel_ = 0;
  int maxLevel_ = 0;
};

// How full the bar of a hero is who has that much experience inside that level.
float experienceFraction(int itemId, int experience, int level);

}  // namespace game
