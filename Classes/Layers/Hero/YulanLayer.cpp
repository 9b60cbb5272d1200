/*
 * Builds a panel that compares a hero's figures before and after a planned change, once for
 * feeding and once for evolution. Both init methods look up their hero in the shared group state
 * and fail before drawing anything if there is none. They then call addPanel, which has to come
 * first because it creates panel_, the parent of what follows. The figures end up in addChange,
 * which draws one old and new pair.
 */
#include "Classes/Layers/Hero/YulanLayer.h"

#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/UIComponent.h"
#include "Classes/Layers/Hero/GroupState.h"
#include "Classes/Layers/Hero/HeroItems.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kPanel = 428,
  kCardGround = 2108,
  kCloseSign = 2109,
  kCloseHint = 2110,
  kStrengthenTitle = 438,
  kEvolutionTitle = 2130,
  kFirstCard = 2040,
  kGainedCaption = 439,
  kLevelLine = 420,
  kGrowthLine = 426,
  kMaxLevelLine = 2112,
  kLeadershipLine = 2129,
  kArrow = 436,
  // Plus a growth grade.
  kGrowthNowBase = 2112,
  // A grade is added to the base: grade 3 would give row 2115 for the present form and 2123 for
  // the evolved one.
  kGrowthAfterBase = 2120,
};
constexpr std::pair<int, HeroDataType> kAttributeLines[] = {
    {422, MAXHP}, {423, DAMAGE}, {424, SPIRITS}, {425, EXPLOSIVE}};

constexpr char kDigitsNow[] = "ui/layers/CommonRes/number_blue.png";
constexpr char kDigitsAfter[] = "ui/layers/CommonRes/number_green.png";
constexpr char kDigitsGained[] = "ui/layers/CommonRes/number_yellow.png";
constexpr Size kDigitSize{27, 39};
// kFromArrow is used in both directions, subtracted for the old number and added for the new one.
constexpr Point kFromArrow{30, 0}, kFromGainedCaption{70, 0};
constexpr Point kLeftAligned{0, 0.5}, kRightAligned{1, 0.5};

Ref<GlyphLabel> createNumber(int number, const char* digits) {
  return GlyphLabel::create(std::to_string(number), digits, kDigitSize, '/');
}

}  // namespace

Ref<YulanLayer> YulanLayer::jinjiecreate(int priority) {
  Ref<YulanLayer> preview = construct<YulanLayer>();
  return preview->jinjieinit(priority) ? preview : nullptr;
}

bool YulanLayer::init(int priority) {
  const DBItem* hero = ownHero(groupState().qianghua_hero);
  if (!hero) return false;
  addPanel(priority, kStrengthenTitle);
  const int gained = groupState().offeredExperience();
  // The outcome is calculated from a const item, so the panel shows a state that the hero has not
  // reached yet.
  const HeroProgress after = progressAfterFeeding(*hero, gained);

  rows_.add(kGainedCaption, panel_);
  addAt(*panel_, createNumber(gained, kDigitsGained),
        UIComponent::GetUIPoint(kGainedCaption) + kFromGainedCaption, kLeftAligned);
  panel_->add(create_hero_card(kFirstCard, tableIdOf(*hero), after.experience, after.level));
  addChange(kLevelLine, levelOf(*hero), after.level);
  // Both forms have the same hero id, so differences in these lines come from the level alone.
  addAttributes({heroRowOf(*hero).id, levelOf(*hero)}, {heroRowOf(*hero).id, after.level});
  return true;
}

bool YulanLayer::jinjieinit(int priority) {
  const DBItem* hero = ownHero(groupState().jinjie_hero);
  if (!hero) return false;
  addPanel(priority, kEvolutionTitle);
  // evolvedCard is itself a hero row id. The evolved form is shown at the hero's present level,
  // with its experience at 0.
  const heroRecord &now = heroRowOf(*hero), &after = heroRowOf(now.evolvedCard);
  panel_->add(create_hero_card(kFirstCard, now.evolvedCard, 0, levelOf(*hero)));

  const auto growth = rows_.add(kGrowthLine, panel_);
  rows_.add(kGrowthNowBase + now.growthGrade, growth);
  if (after.growthGrade != now.growthGrade)
    rows_.addAll({kArrow, kGrowthAfterBase + after.growthGrade}, growth);
  addChange(kMaxLevelLine, now.maxLevel, after.maxLevel);
  addChange(kLeadershipLine, now.leadership, after.leadership);
  addAttributes({now.id, levelOf(*hero)}, {after.id, levelOf(*hero)});
  return true;
}

void YulanLayer::addPanel(int priority, int titleRow) {
  Layer::init();
  makeModal(*this, priority);
  setTouch(TouchMode::Single);
  panel_ = rows_.add(kPanel);
  rows_.addAll({kCardGround, kCloseSign, kCloseHint, titleRow}, panel_);
}

void YulanLayer::addChange(int row, int now, int after) const {
  const auto line = rows_.add(row, panel_);
  const Point arrow = UIComponent::GetUIPoint(kArrow);
  // Right alignment lets a longer number grow away from the arrow. The new number is left aligned
  // for the same reason.
  addAt(*line, createNumber(now, kDigitsNow), arrow - kFromArrow, kRightAligned);
  // An unchanged figure stays as a single number: 12 and 12 shows just 12, while 12 and 15 adds
  // the arrow and 15.
  if (after == now) return;
  rows_.add(kArrow, line);
  addAt(*line, createNumber(after, kDigitsAfter), arrow + kFromArrow, kLeftAligned);
}

void YulanLayer::addAttributes(Form now, Form after) const {
  for (const auto& [row, type] : kAttributeLines)
    addChange(row, GetHeroData(now.heroId, now.level, type), GetHeroData(after.heroId, after.level, type));
}

}  // namespace game
