/*
 * Builds a hero's card from layout rows picked by grade, and animates its level and experience
 * bar. `buildCard` assembles the picture for both ways in: `create_hero_card` hands out the bare
 * root, while `HeroCard` wraps it and keeps the number, bar and mark for later changes.
 * `RunActionByherocard` then starts two things at the same pace: a schedule that steps the number
 * through `updatelevel`, and a chain of bar sweeps made by `runBar`.
 */
#include "Classes/Layers/Common/Items/HeroCard.h"

#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Common/Toolkit/UIComponent.h"
#include "Classes/Object/Fight/HeroFormulas.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Kinds.h"
#include "Classes/Rules/Levels.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

using enum HeroCard::Row;
// Indexed by grade; its length also bounds the grades that `buildCard` accepts.
constexpr int kNameRows[] = {218, 4000, 4001, 4002};
constexpr int kGroups = 4, kGrowthGrades = 8;
constexpr int kPieceMarkZ = 100;

constexpr char kDigits[] = "ui/layers/HeroSelectLayer/shuzi.png";
constexpr Size kDigitSize{27, 33};
constexpr Point kNumberFromCaption{40, 0};
constexpr char kBarFill[] = "ui/layers/HeroSelectLayer/progess.png";
constexpr char kBarGround[] = "ui/layers/HeroSelectLayer/progressBK.png";
constexpr int kBarCap = 4;
constexpr float kBarScaleY = 3;

constexpr float kLeastSeconds = 0.3f, kSecondsPerLevel = 0.09f;
constexpr float kBarStepsPerSecond = 35;
// The bar rests for the remainder of each level's time.
constexpr float kBarShareOfLevel = 0.8f;
constexpr char kLevelSchedule[] = "updatelevel";

struct CardParts {
  Ref<Node> root, maxLevelMark;
  Ref<GlyphLabel> number;
  Ref<ProgressBarNode> bar;
  int maxLevel = 0;
};

// An untold level becomes ':', the character after '9', drawn from the same picture as the digits.
std::string levelText(int level) { return level == kUntoldHeroLevel ? ":" : std::to_string(level); }

// An index outside its range draws no badge. Growth grades count from 1: grade 3 gives index 2 and
// row 275, while grade 0 gives -1 and nothing.
void addBadges(Node& root, const heroRecord& hero) {
  const auto addOneOf = [&root](int firstRow, int index, int count) {
    if (index >= 0 && index < count) Rows().add(firstRow + index, &root);
  };
  addOneOf(kFirstTroopBadge, hero.troopType - kFootmen, kTroopTypes);
  addOneOf(kFirstGroupBadge, hero.group, kGroups);
  if (GetPlayer()->level() >= kEvolutionLevel)
    addOneOf(kBeforeFirstGrowthBadge + 1, hero.growthGrade - 1, kGrowthGrades);
}

void addLevel(CardParts& parts, Node& frame, float fraction, int level) {
  const auto caption = Rows().add(kLevelCaption, &frame);
  parts.number = GlyphLabel::create(levelText(level), kDigits, kDigitSize, '/');
  addAt(frame, parts.number, caption->position() + kNumberFromCaption, {});

  parts.bar = ProgressBarNode::create(kBarFill, kBarCap, kBarGround);
  addAtRow(kBarPlace, &frame, parts.bar);
  parts.bar->setScale(GetTable().component.row(kBarPlace).scale, kBarScaleY);
  // At the highest level the bar is shown full, whatever the experience.
  parts.bar->updatePercent(level < parts.maxLevel ? fraction : 1);
  parts.maxLevelMark = Rows().add(kMaxLevelMark, &frame);
  parts.maxLevelMark->setVisible(level >= parts.maxLevel);
}

CardParts buildCard(int baseId, int itemId, int experience, int level, float nameScale) {
  const Rows rows;
  const itemRecord& item = GetTable().item.row(itemId);
  // A universal piece stands for no hero, and shows its own icon and name.
  const heroRecord* hero = GetTable().hero[item.linkId];
  // A grade outside the table falls back to 0, which keeps both the name lookup and the rows
  // counted from `baseId` and `kFirstFrame` within their four.
  const int grade = hero && hero->grade >= 0 && hero->grade < std::ssize(kNameRows) ? hero->grade : 0;

  CardParts parts{.root = rows.make(baseId + grade), .maxLevel = hero ? hero->maxLevel : 0};
  const auto portrait = rows.add<Sprite>(kPortrait, parts.root);
  const Size portraitSize = portrait->size();
  // Without a picture of the hero, the item's icon takes its place, as a square of the portrait's
  // width in the middle.
  if (const auto picture = pictures().get(hero ? TableHelper::IconPath(hero->cardIcon) : "")) {
    portrait->setPicture(picture);
  } else if (const auto icon = Sprite::create(pictures().get(TableHelper::IconPath(item.icon)))) {
    stretchTo(*icon, {portraitSize.width, portraitSize.width});
    addAt(*portrait, icon, portraitSize.center());
  }
  if (hero) addBadges(*parts.root, *hero);
  const auto frame = rows.add(kFirstFrame + grade, portrait);

  Node* nameHolder = nameScale == 1 ? frame.get() : portrait.get();
  const auto name = rows.add(kNameRows[grade], nameHolder, {.text = (hero ? hero->name : item.name).utf8()});
  if (nameScale != 1) {
    name->setScale(nameScale);
    name->setY(name->position().y - portrait->size().height / 2);
  }

  // Only hero items get a number, bar and mark. On other cards these stay null, which `HeroCard`
  // has to check before using them.
  if (item.type == HEROITEM) addLevel(parts, *frame, experienceFraction(itemId, experience, level), level);
  if (item.type == ITEMPIECE) rows.add(kPieceMark, portrait, {.z = kPieceMarkZ});
  return parts;
}

}  // namespace

// 50 of 200 needed gives 0.25. A level that needs nothing gives 0 instead of a division by zero.
// The result is not capped at 1.
float experienceFraction(int itemId, int experience, int level) {
  const int needed = GetLevelUpNeedExpById(itemId, level);
  return needed > 0 ? static_cast<float>(experience) / static_cast<float>(needed) : 0;
}

Ref<Node> create_hero_card(int baseId, int itemId, int experience, int level, float nameScale) {
  return buildCard(baseId, itemId, experience, level, nameScale).root;
}

bool HeroCard::init(int baseId, int itemId, int experience, int level) {
  const CardParts parts = buildCard(baseId, itemId, experience, level, 1);
  number_ = parts.number;
  bar_ = parts.bar;
  maxLevelMark_ = parts.maxLevelMark;
  maxLevel_ = parts.maxLevel;
  shownLevel_ = level;

  Node& root = *parts.root;
  // The wrapper takes over the root's place and scale, so that callers can treat it like the bare
  // card. The root goes back to scale 1, or a row scale of 0.5 would apply twice and draw the card
  // at 0.25.
  setSize(root.size());
  setPosition(root.position());
  setScale(root.scaleX(), root.scaleY());
  setAnchor(root.anchor());
  root.setScale(1);
  addAt(*this, &root, {}, {});
  return true;
}

// Changes the number and the mark only; the bar and `shownLevel_` are left to the caller.
void HeroCard::Setlevel(int level) {
  if (number_) number_->setText(levelText(level));
  if (maxLevelMark_) maxLevelMark_->setVisible(level >= maxLevel_);
}

void HeroCard::RunActionByherocard(float fromFraction, int fromLevel, float toFraction, int toLevel) {
  // A server may name any level. A card counts through no more than a hero can have.
  if (std::abs(int64_t{toLevel} - fromLevel) > maxLevel_) fromLevel = toLevel;
  levelsToGo_ = toLevel - fromLevel;
  shownLevel_ = fromLevel;
  Setlevel(fromLevel);
  if (!bar_) return;
  // A chain left from an earlier call would otherwise go on driving the bar against the new one.
  bar_->stopActions();
  if (fromLevel < maxLevel_) bar_->updatePercent(fromFraction);

  const auto levels = static_cast<float>(std::abs(levelsToGo_));
  // Three levels take 0.09 * 3 + 0.3 = 0.57 seconds, 0.19 for each level.
  const float seconds = kSecondsPerLevel * levels + kLeastSeconds;
  // With no level to count, one sweep does, and none at the highest level. Returning here also
  // keeps `levels` from being zero in the divisions below.
  if (levelsToGo_ == 0) {
    if (toLevel < maxLevel_)
      bar_->runChg(fromFraction, toFraction, seconds, static_cast<int>(kBarStepsPerSecond * seconds));
    return;
  }
  schedule(kLevelSchedule, seconds / levels, [this] { updatelevel(); });
  runBar(fromFraction, fromLevel, toFraction, toLevel, seconds / levels);
}

void HeroCard::runBar(float fromFraction, int fromLevel, float toFraction, int toLevel,
                      float secondsPerLevel) {
  // Wraps a sweep as an action, so that it starts when the chain reaches it. The plain pointer
  // holds because the chain runs on the bar itself.
  const auto sweep = [bar = bar_.get(), secondsPerLevel](float from, float to) {
    return act::call([=] {
      bar->runChg(from, to, kBarShareOfLevel * secondsPerLevel,
                  static_cast<int>(kBarStepsPerSecond * secondsPerLevel));
    });
  };
  const Action pause = act::wait(secondsPerLevel);
  const int wholeLevels = std::abs(toLevel - fromLevel) - 1;

  std::vector<Action> steps;
  if (toLevel > fromLevel) {
    // Rising from level 3 at 0.4 to level 5 at 0.2, the bar fills from 0.4 to 1, then once from 0
    // to 1 for the whole level between, then from 0 to 0.2. If the target is the highest level,
    // the last sweep is left out and the bar ends full.
    steps = {sweep(fromFraction, 1), act::times(wholeLevels, act::seq{pause, sweep(0, 1)})};
    if (toLevel < maxLevel_) steps.insert(steps.end(), {pause, sweep(0, toFraction)});
  } else {
    if (fromLevel < maxLevel_) steps = {sweep(fromFraction, 0), pause};
    steps.insert(steps.end(), {act::times(wholeLevels, act::seq{pause, sweep(1, 0)}), sweep(1, toFraction)});
  }
  bar_->run(act::seq(steps));
}

// Moves one level towards the target in either direction. The schedule ends one tick after the
// last step: from 3 to 5, two ticks count and the third unschedules.
void HeroCard::updatelevel() {
  if (levelsToGo_ == 0) return unschedule(kLevelSchedule);
  const int step = levelsToGo_ > 0 ? 1 : -1;
  shownLevel_ += step;
  levelsToGo_ -= step;
  Setlevel(shownLevel_);
}

}  // namespace game
