/*
 * Lets the player feed cards to a target hero, and previews the level he would reach. The shared
 * GroupState holds it all: qianghua_hero is the target, L_qianghua the chosen materials,
 * shownProgress the progress last drawn, and Old_L_qianghua the icons of cards just fed. Taps,
 * drops and the select buttons change that state and then ask for a refresh, while build draws the
 * page from it. Strengthening may first ask a question, then waits for the player's state to
 * settle, sends the cards' slots, and rebuilds the page with an effect.
 */
#include "Classes/Layers/Hero/StrengtheningPage.h"

#include <map>

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/ResourceBar/ValueLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/UIComponent.h"
#include "Classes/Layers/Hero/GroupLayer.h"
#include "Classes/Layers/Hero/GroupState.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Layers/Hero/HeroSelectLayer.h"
#include "Classes/Layers/Hero/HeroShows.h"
#include "Classes/Layers/Hero/HeroTables.h"
#include "Classes/Layers/Hero/YulanLayer.h"
#include "Classes/Object/Fight/HeroFormulas.h"
#include "Classes/Object/Fight/HeroTraining.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;
using enum StrengtheningPage::Text;

// Both ends belong to the range: 3000 and 3003 are experience cards, 3004 is not.
constexpr int kFirstExperienceCard = 3000, kLastExperienceCard = 3003;
constexpr int kHighestCommonGrade = 1;

constexpr Point kMaterialsPlace{300, 115};
// In the frame: the materials' column begins here.
constexpr float kMaterialsX = 300;
// Children of the frame.
enum Tag { kTargetTag = 10, kMaterialsTag = 10000 };
// On the screen.
constexpr Rect kMaterialsDropZone{300, 175, 200, 265};
constexpr float kGroundPadding = 20;
constexpr int kMaterialsZ = 10000, kShowZ = 9010, kQuestionZ = 100000;
constexpr int kQuestionPriority = ConfirmDialog::kLatestPriority - 1;

bool isExperienceCard(const DBItem& card) {
  return tableIdOf(card) >= kFirstExperienceCard && tableIdOf(card) <= kLastExperienceCard;
}

// Grades 0 and 1 are common. A negative grade is not, although it is below the limit.
bool isCommon(const DBItem& card) {
  const int grade = heroRowOf(card).grade;
  return grade >= 0 && grade <= kHighestCommonGrade;
}

// Feeding one of these makes strengthen ask first. Either is enough: a quality above Green, or a
// growth grade below kUnevolvedGrowth.
bool isValuable(const DBItem& card) {
  return isFightingHero(card) &&
         (itemRowOf(card).quality > Green || heroRowOf(card).growthGrade < kUnevolvedGrowth);
}

// For a card of the hero bag.
bool mayBeFed(const DBItem& card) { return uuidOf(card) != groupState().qianghua_hero && mayBeUsedUp(card); }

// Whether the preview has reached the highest level that the target may have, or there is no target.
bool isHeroMaxLevel() {
  const GroupState& state = groupState();
  const DBItem* target = ownHero(state.qianghua_hero);
  return !target || (state.shownProgress &&
                     state.shownProgress->level >= strengtheningCap(*target, GetPlayer()->level()));
}

// An unsuitable hero leaves the old target in place and gets a message that tells why.
void set_qianghua_target_hero(int64_t heroId) {
  const DBItem* hero = ownHero(heroId);
  if (!hero) return;
  if (isExperienceCard(*hero)) return toast(kTextTargetIsExperience);
  if (levelOf(*hero) >= heroRowOf(*hero).maxLevel) return toast(kTextTargetAtHighestLevel);
  if (levelOf(*hero) >= strengtheningCap(*hero, GetPlayer()->level())) return toast(kTextTargetAbovePlayer);

  GroupState& state = groupState();
  // The progress on show belongs to the old target. Without the reset, the new hero's bar would
  // start from another hero's level.
  if (heroId != state.qianghua_hero) state.shownProgress.reset();
  state.qianghua_hero = heroId;
  // A hero cannot be target and material at once, so a chosen material that becomes the target
  // leaves the list.
  std::erase(state.L_qianghua, heroId);
  notices().post(notice::kGuideClose);
  refresh_group(true);
}

// Chooses the card as a material, or takes it off the materials.
void select_qianghua_hero(int64_t cardId) {
  std::vector<int64_t>& materials = groupState().L_qianghua;
  // Erasing tells whether the card was chosen. Taking one off is therefore possible even at the
  // highest level, where adding is refused.
  if (std::erase(materials, cardId) == 0) {
    if (isHeroMaxLevel()) return toast(kTextNeedsNoMore);
    notices().post(notice::kGuideClose);
    materials.push_back(cardId);
  }
  refresh_group(true);
}

// How many heroes of each troop type the player keeps when he feeds the chosen materials.
std::map<int, int> heroesKept() {
  // Counts the heroes in both bags, since those in use also cover a troop type. Chosen materials
  // are left out, as if they were already gone.
  std::map<int, int> kept;
  for (const int bag : {HERO, HEROUSED}) {
    for (const DBItem& card : GetPlayer()->getBag(bag)->items())
      if (isFightingHero(card) && !groupState().isMaterial(uuidOf(card))) ++kept[heroRowOf(card).troopType];
  }
  return kept;
}

// The cards that the automatic choice may take: by grade the common ones, then by id those for experience.
// It leaves the last hero of a troop type, since stages have stars for some types.
std::map<int, std::vector<const DBItem*>> cheapCards() {
  std::map<int, std::vector<const DBItem*>> groups;
  std::map<int, int> kept = heroesKept();
  for (const DBItem& card : GetPlayer()->getBag(HERO)->items()) {
    // Under the Blue filter only experience cards qualify, so common heroes are not taken while
    // the list shows better ones.
    const bool isCheap = isExperienceCard(card) || (groupState().now_filter != Blue && isCommon(card));
    if (!isCheap || !mayBeFed(card)) continue;
    // With three heroes of a type kept, two may be listed and the third stays. Materials already
    // chosen skip this test, as they are not in the count; they must still be listed so that
    // selectCheap can take them off again.
    if (isFightingHero(card) && !groupState().isMaterial(uuidOf(card))) {
      int& ofItsType = kept[heroRowOf(card).troopType];
      if (ofItsType < 2) continue;
      --ofItsType;
    }
    // The map's order is the order of choice, lowest key first. A card that is both common and for
    // experience goes under its grade. The pointers lead into the bag, so the groups must be used
    // before it changes.
    groups[isCommon(card) ? heroRowOf(card).grade : tableIdOf(card)].push_back(&card);
  }
  return groups;
}

// Where the list must stand, once the materials have left it, to show the same heroes at its top. Offsets
// count from the list's end.
int offsetWithoutMaterials(float offset) {
  // Say there are 4 columns, rows of 100 and 22 heroes, so 6 rows, at offset -200. The top row is
  // -2 + 6 - 2 = 2, and its first hero has index 8. If 5 heroes from there on leave, 17 remain in
  // 5 rows, and the offset becomes -200 + 100 = -100, which again puts row 2 at the top.
  constexpr int kColumns = Hero_TableLayer::kColumns, kRowHeight = Hero_TableLayer::kRowHeight;
  constexpr int kRowsInView = 2;
  const auto rowsOf = [](int heroes) { return (heroes + kColumns - 1) / kColumns; };
  const GroupState& state = groupState();
  const int count = state.now_GroupData.size();
  const int first = kColumns * (static_cast<int>(offset / kRowHeight) + rowsOf(count) - kRowsInView);
  // Outside the list there is nothing to hold on to, so the result is its end.
  if (first < 0 || first >= count) return 0;

  const auto& heroes = state.now_GroupData.heroes();
  const auto leaving = std::count_if(heroes.begin() + first, heroes.end(),
                                     [&state](int64_t id) { return state.isMaterial(id); });
  return static_cast<int>(offset) + (rowsOf(count) - rowsOf(count - static_cast<int>(leaving))) * kRowHeight;
}

}  // namespace

void StrengtheningPage::build() {
  const Rows& rows = screen_.rows();
  Node* frame = screen_.frame();
  GroupState& state = groupState();
  const DBItem* target = ownHero(state.qianghua_hero);
  // The exchange empties the list as it hands it over, so the effect plays on one build and not on
  // the following ones.
  if (!state.Old_L_qianghua.empty())
    showOnScene(QiangHua_Effect::create(std::exchange(state.Old_L_qianghua, {}), target), kShowZ);

  rows.add(kPage, frame);
  const auto materials = UpHero_TableLayer::create();
  // The entries are the chosen materials in order, so a tap on one takes it off.
  materials->onEntryTapped([](int index) { select_qianghua_hero(groupState().L_qianghua[index]); });
  materials->setPosition(kMaterialsPlace);
  frame->add(materials, kMaterialsZ, kMaterialsTag);

  // Either branch puts a child with kTargetTag into the frame. dropHero and tapBesideLists use it
  // without a check, so that must remain so.
  if (target) {
    // Must come before addFeedingTerms, which reads the shownProgress that is set here.
    addTargetCard(*target);
    if (const int experience = state.offeredExperience(); experience > 0)
      addFeedingTerms(*target, experience);
  } else {
    rows.add(kEmptySlotHint, rows.add(kEmptySlot, frame, {.tag = kTargetTag}));
  }

  // The White and Green filters offer to take the whole list; the automatic choice appears under
  // Blue, or under another filter once there is a target.
  if (state.now_filter == White)
    screen_.addButton(kSelectAllWhite);
  else if (state.now_filter == Green)
    screen_.addButton(kSelectAllGreen);
  else if (state.now_filter == Blue || target)
    screen_.addButton(kSelectAutomatically);
}

void StrengtheningPage::addTargetCard(const DBItem& target) const {
  GroupState& state = groupState();
  const int id = tableIdOf(target);
  // The bar starts where it last stood, not at the hero's real level. If the preview shows 12 for
  // a hero of 10 and another card brings it to 14, it runs from 12 to 14. For a new target there
  // is no such progress, and it starts from his own.
  const HeroProgress from = state.shownProgress.value_or(HeroProgress{levelOf(target), experienceOf(target)});
  const HeroProgress to = progressAfterFeeding(target, state.offeredExperience());
  state.shownProgress = to;

  const auto card = HeroCard::create(kStrengthenedCardRow, id, from.experience, from.level);
  // The row is meant for the frame, and the card has placed itself on the screen.
  UIComponent::SetNodePostion(kStrengthenedCardRow, screen_.frame(), card);
  card->RunActionByherocard(experienceFraction(id, from.experience, from.level), from.level,
                            experienceFraction(id, to.experience, to.level), to.level);
  screen_.frame()->add(card, 0, kTargetTag);
}

// Expects a target whose card has been added, and materials that give some experience.
void StrengtheningPage::addFeedingTerms(const DBItem& target, int experience) const {
  const Rows& rows = screen_.rows();
  Node* frame = screen_.frame();
  const auto addFigure = [&](int groundRow, int row, int figure) {
    const auto ground = rows.add(groundRow, frame);
    const auto label = rows.add(row, frame, {.text = std::to_string(figure)});
    // Stretches the ground to the figure plus padding: a label 60 wide on a ground of 40 gives (60
    // + 20) / 40 = 2. A ground without width is left alone, which avoids dividing by zero.
    if (ground->size().width > 0)
      ground->setScaleX((label->size().width + kGroundPadding) / ground->size().width);
  };
  // A preview is offered only when the materials raise the level, not when they merely fill part
  // of the bar.
  if (levelOf(target) < groupState().shownProgress->level) screen_.addButton(kPreview);
  screen_.addButton(kStrengthen);
  rows.addAll({kTermsGround, kPriceCaption}, frame);
  addFigure(kPriceGround, kPrice, GetHeroLevelUpNeedMoney(experience));

  // If the cards give 500 and 300 reach the top, 200 is shown as wasted. If the hero can still
  // take 500 or more, the full 500 is shown as gained.
  const int wasted = experience - GetNeedExpToMax(&target);
  rows.add(wasted > 0 ? kWastedCaption : kGainedCaption, frame);
  addFigure(kExperienceGround, kExperience, wasted > 0 ? wasted : experience);
}

// A tap on the target clears it. With a target set, a card of the hero bag that may be fed is
// added or taken off; any other hero, such as one in the other bag, is tried as the new target.
void StrengtheningPage::tapHero(int64_t heroId) {
  GroupState& state = groupState();
  const DBItem* card = GetPlayer()->GetBagItem(HERO, heroId);
  if (heroId == state.qianghua_hero) {
    state.clearTarget();
    refresh_group(true);
  } else if (state.qianghua_hero != kNone && card && mayBeFed(*card)) {
    select_qianghua_hero(heroId);
  } else {
    set_qianghua_target_hero(heroId);
  }
}

void StrengtheningPage::dropHero(int64_t heroId, const Touch& touch) {
  // The target's place is tested first, so a drop on it does not reach the checks for materials.
  if (screen_.frame()->child(kTargetTag)->isHitAt(touch.location)) return set_qianghua_target_hero(heroId);
  const DBItem* card = ownHero(heroId);
  if (!card || !kMaterialsDropZone.contains(touch.location)) return;

  // These checks refuse a card with a message that names the reason. What passes goes to
  // select_qianghua_hero, which refuses it when there is no target and takes it off if it was
  // already chosen.
  if (isOnField(heroId)) return toast(kTextMaterialOnField);
  if (heroId == groupState().qianghua_hero) {
    groupState().clearTarget();
    toast(kTextNeedsNoMore);
    return refresh_group(true);
  }
  if (isDefaultHero(*card)) return toast(kTextMaterialIsDefault);
  if (isOnGuard(*card)) return toast(kTextMaterialOnGuard);
  select_qianghua_hero(heroId);
}

// Right of the column's start the touch belongs to the materials; further left there is no list of
// this page, and the result is null.
Node* StrengtheningPage::listUnder(const Touch& touch) const {
  Node* frame = screen_.frame();
  return touch.in(frame).x >= kMaterialsX ? frame->child(kMaterialsTag) : nullptr;
}

void StrengtheningPage::tapBesideLists(const Touch& touch) {
  if (!screen_.frame()->child(kTargetTag)->isHitAt(touch.location)) return;
  notices().post(notice::kGuideClose);
  // Without a target this passes null for the hero.
  create_heroselectWithitem(ownHero(groupState().qianghua_hero), 0, true, true);
}

void StrengtheningPage::openPreview() { screen_.openPopUp(YulanLayer::create(GroupLayer::touchProtity - 1)); }

// A press adds the listed cards not yet chosen. If there were none, it takes the listed ones off:
// with 5 listed and 2 chosen, the first press adds 3 and the second removes all 5. Materials
// outside the current list stay chosen.
void StrengtheningPage::selectAll() {
  GroupState& state = groupState();
  std::vector<int64_t> listed;
  for (const int64_t id : state.now_GroupData.heroes()) {
    const DBItem* card = GetPlayer()->GetBagItem(HERO, id);
    if (card && mayBeFed(*card)) listed.push_back(id);
  }

  const size_t before = state.L_qianghua.size();
  for (const int64_t id : listed) {
    if (!state.isMaterial(id)) state.L_qianghua.push_back(id);
  }
  // The same size means that nothing was added, so each listed card was already a material.
  if (state.L_qianghua.size() == before) {
    for (const int64_t id : listed) std::erase(state.L_qianghua, id);
  }
  refresh_group(true);
}

// Fills up what the target still needs with cheap cards, group by group. Cards chosen before count
// towards it through offeredExperience.
void StrengtheningPage::selectCheap() {
  GroupState& state = groupState();
  const int lacking = GetNeedExpToMax(ownHero(state.qianghua_hero));
  if (lacking < 1) return toast(kTextNeedsNoMore);

  const auto groups = cheapCards();
  const size_t before = state.L_qianghua.size();
  int needed = lacking - state.offeredExperience();
  for (const auto& [key, cards] : groups) {
    for (const DBItem* card : cards) {
      // Skipped before the test of need, so a chosen card does not end its group.
      if (state.isMaterial(uuidOf(*card))) continue;
      // A card that gives twice what is needed would be wasted, and so would the rest of its group.
      if (needed <= 0 || GetProvideExp(card) / needed > 1) break;
      state.L_qianghua.push_back(uuidOf(*card));
      needed -= GetProvideExp(card);
    }
  }
  // When nothing could be added, the press works the other way and takes the cheap cards off.
  // Materials outside the groups remain.
  if (state.L_qianghua.size() == before) {
    for (const auto& [key, cards] : groups) {
      for (const DBItem* card : cards) std::erase(state.L_qianghua, uuidOf(*card));
    }
  }
  notices().post(notice::kGuideClose);
  refresh_group(true);
}

void StrengtheningPage::strengthen() {
  const bool asks = std::ranges::any_of(groupState().L_qianghua, [](int64_t id) {
    const DBItem* card = ownHero(id);
    return card && isValuable(*card);
  });
  if (!asks) return Do_QiangHua();
  const auto question =
      ConfirmDialog::create(localText(kTextFeedsValuables), kQuestionPriority, [this] { Do_QiangHua(); });
  // The dialog has placed itself on the screen; this converts its place for the screen node that
  // becomes its parent.
  question->setPosition(screen_.toLocal(question->position()));
  screen_.add(question, kQuestionZ);
}

void StrengtheningPage::Do_QiangHua() {
  notices().post(notice::kGuideClose);
  // The feeding runs from a callback, possibly after the bags have changed, so feedChosen looks up
  // target and materials again.
  GetPlayer()->stateReader.onceSettled(guard(&screen_, [this] { feedChosen(); }));
}

void StrengtheningPage::feedChosen() {
  GroupState& state = groupState();
  const DBItem* target = ownHero(state.qianghua_hero);
  if (!target) return;
  // Slots are looked up by id only now, just before they are sent, since a card's slot is only
  // good for the bag as it stands. Cards no longer in the bag are left out. The icons are noted
  // for the effect, while the cards can still be found.
  std::vector<int> slots, icons;
  for (const int64_t id : state.L_qianghua) {
    const DBItem* card = GetPlayer()->GetBagItem(HERO, id);
    if (!card) continue;
    slots.push_back(slotOf(*card));
    icons.push_back(itemRowOf(*card).icon);
  }
  const int bag = isOnField(state.qianghua_hero) ? HEROUSED : HERO;
  // If the request was not sent, the choice and the list's position stay as they were.
  if (GetPlayer()->Qianghua(bag, slotOf(*target), slots) != GamePlayer::kStrengthenSent) return;

  // Must come before the materials are cleared, because it counts which listed heroes are about to
  // leave.
  state.now_look_point = offsetWithoutMaterials(screen_.list().offset().y);
  state.Old_L_qianghua = std::move(icons);
  state.L_qianghua.clear();
  toastOnceDone(kTextStrengthened);
  // Comes after the icons are stored and the materials cleared: this build plays the effect and
  // draws the page without the fed cards.
  screen_.build();
  ValueLayer::refresh();
}

}  // namespace game
