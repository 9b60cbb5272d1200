// The hero screen's strengthening page: choosing a target and the cards that he is fed.
#include <map>

#include "Classes/Core/NoticeNames.h"
#include "Classes/Layers/Common/ConfirmDialog.h"
#include "Classes/Layers/Common/Handlers.h"
#include "Classes/Layers/Common/PopUps.h"
#include "Classes/Layers/Common/UIComponent.h"
#include "Classes/Layers/Common/ValueLayer.h"
#include "Classes/Layers/Hero/GroupLayer.h"
#include "Classes/Layers/Hero/GroupState.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Layers/Hero/HeroSelectLayer.h"
#include "Classes/Layers/Hero/HeroShows.h"
#include "Classes/Layers/Hero/HeroTables.h"
#include "Classes/Layers/Hero/YulanLayer.h"
#include "Classes/Object/Fight/HeroFormulas.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kPage = 406,
  kEmptySlot = 408,
  kEmptySlotHint = 2103,
  kPreview = 434,
  kStrengthen = 412,
  kPriceCaption = 410,
  kTermsGround = 418,
  kPrice = 409,
  kPriceGround = 2101,
  kGainedCaption = 411,
  kWastedCaption = 10411,
  kExperience = 419,
  kExperienceGround = 2102,
  kSelectAllWhite = 2150,
  kSelectAllGreen = 2180,
  kSelectAutomatically = 2181,
};
enum Text {
  kTextStrengthened = 1418,
  kTextFeedsValuables = 1741,
  kTextMaterialOnField = 1767,
  kTextMaterialIsDefault = 1768,
  kTextMaterialOnGuard = 1769,
  kTextNeedsNoMore = 1838,
  kTextTargetAtHighestLevel = 1848,
  kTextTargetIsExperience = 1849,
  kTextTargetAbovePlayer = 2136,
};
// The same numbers serve the list's filter, where they choose the page's button, and an item's
// quality, where isValuable compares with them.
enum Quality { kWhite = 1, kGreen = 2, kBlue = 3 };
// Table ids, both ends included: 3000 to 3003 are experience cards, 3004 is not.
constexpr int kFirstExperienceCard = 3000, kLastExperienceCard = 3003;
constexpr int kUnevolvedGrowth = 8;
constexpr int kHighestCommonGrade = 1;

constexpr Point kMaterialsPlace{300, 115};
// On the screen.
constexpr Rect kMaterialsDropZone{300, 175, 200, 265};
// Added to the width of a figure's label when its ground is stretched, so a label 60 wide gets a
// ground of 80.
constexpr float kGroundPadding = 20;
constexpr int kMaterialsZ = 10000, kShowZ = 9010, kQuestionZ = 100000;
constexpr int kQuestionPriority = -7901;

const Handlers<GroupLayer> handlers{{"GroupLayer::Click_Yulan", &GroupLayer::Click_Yulan},
                                    {"GroupLayer::Click_SelectAll", &GroupLayer::Click_SelectAll},
                                    {"GroupLayer::Click_SelectAllSenior", &GroupLayer::Click_SelectAllSenior},
                                    {"GroupLayer::Click_QhHero", &GroupLayer::Click_QhHero}};

bool isExperienceCard(const DBItem& card) {
  return tableIdOf(card) >= kFirstExperienceCard && tableIdOf(card) <= kLastExperienceCard;
}

// Grades 0 and 1 count as common. A negative grade does not, so the lower bound has to stay.
bool isCommon(const DBItem& card) {
  const int grade = heroRowOf(card).grade;
  return grade >= 0 && grade <= kHighestCommonGrade;
}

// Decides whether Click_QhHero asks before feeding. A fighting hero is valuable from blue quality
// upwards, or with a growth grade below 8 whatever his quality. Experience cards never raise the
// question.
bool isValuable(const DBItem& card) {
  return isFightingHero(card) &&
         (itemRowOf(card).quality > kGreen || heroRowOf(card).growthGrade < kUnevolvedGrowth);
}

// For a card of the hero bag.
bool mayBeFed(const DBItem& card) {
  // The target can't be fed to himself, and heroes on guard and the default hero are kept out.
  // Tapping, "select all" and the automatic choice all go through this test; dropping checks the
  // same conditions one by one to give a toast for each.
  return HeroPlace{HERO, slotOf(card)} != groupState().qianghua_hero && !isOnGuard(card) &&
         !isDefaultHero(card);
}

// Whether the preview has reached the highest level that the target may have, or there is no target.
bool isHeroMaxLevel() {
  // The level comes from shownProgress, which addTargetCard writes with the chosen materials
  // counted in. The answer therefore fits the last build of the page. With a target whose progress
  // has not been shown yet it is false.
  const GroupState& state = groupState();
  const DBItem* target = state.qianghua_hero.item();
  return !target || (state.shownProgress &&
                     state.shownProgress->level >= strengtheningCap(*target, GetPlayer()->level()));
}

// Refuses with a toast of its own for an experience card, for a hero at his table's highest level,
// and for one at the cap that the player's level sets. The state is not touched before all three
// checks have passed, so a refused hero leaves the earlier target and the materials as they were.
void set_qianghua_target_hero(HeroPlace place) {
  const DBItem* hero = place.item();
  if (!hero) return;
  if (isExperienceCard(*hero)) return toastText(kTextTargetIsExperience);
  if (levelOf(*hero) >= heroRowOf(*hero).maxLevel) return toastText(kTextTargetAtHighestLevel);
  if (levelOf(*hero) >= strengtheningCap(*hero, GetPlayer()->level()))
    return toastText(kTextTargetAbovePlayer);

  GroupState& state = groupState();
  // A new target must start his animation from his own level, not from the preview of the hero
  // before him. Choosing the same hero again keeps the preview.
  if (place != state.qianghua_hero) state.shownProgress.reset();
  state.qianghua_hero = place;
  // The new target may have been a material until now and can't be both. L_qianghua holds slots of
  // the hero bag only, so a hero from another bag with the same slot number must not remove
  // anything.
  if (place.bag == HERO) std::erase(state.L_qianghua, place.slot);
  notices().post(notice::kGuideClose);
  refresh_group(true);
}

// Chooses the card as a material, or takes it off the materials.
void select_qianghua_hero(int slot) {
  // The erase doubles as the test: if it removed nothing, the card was not chosen yet and is
  // added. The level check stands only on the adding side, so a material can be taken off even
  // when the target needs no more. Without a target, isHeroMaxLevel is true and nothing is added.
  std::vector<int>& materials = groupState().L_qianghua;
  if (std::erase(materials, slot) == 0) {
    if (isHeroMaxLevel()) return toastText(kTextNeedsNoMore);
    notices().post(notice::kGuideClose);
    materials.push_back(slot);
  }
  refresh_group(true);
}

// The cards that the automatic choice may take: by grade the common ones, then by id those for experience.
std::map<int, std::vector<const DBItem*>> cheapCards() {
  // The map's ascending keys set the order in which Click_SelectAllSenior feeds: grades 0 and 1
  // first, then the ids from 3000 on. The pointers lead into the player's bag, so use the groups
  // before the bag changes.
  std::map<int, std::vector<const DBItem*>> groups;
  for (const DBItem& card : GetPlayer()->getBag(HERO)->items()) {
    // Under the blue filter only experience cards are taken; under any other, common heroes too.
    const bool isCheap = isExperienceCard(card) || (groupState().now_filter != kBlue && isCommon(card));
    if (isCheap && mayBeFed(card))
      groups[isCommon(card) ? heroRowOf(card).grade : tableIdOf(card)].push_back(&card);
  }
  return groups;
}

// Where the list must stand, once the materials have left it, to show the same heroes at its top. Offsets
// count from the list's end.
int offsetWithoutMaterials(float offset) {
  // Say four columns and 18 heroes, which fill 5 rows. At an offset of minus two rows the top row
  // is -2 + 5 - 2 = 1, so first is 4. If three materials from there on leave, 15 heroes fill 4
  // rows, and the offset grows by one row to minus one: -1 + 4 - 2 is row 1 again.
  constexpr int kColumns = Hero_TableLayer::kColumns, kRowHeight = Hero_TableLayer::kRowHeight;
  constexpr int kRowsInView = 2;
  const auto rowsOf = [](int heroes) { return (heroes + kColumns - 1) / kColumns; };
  const GroupState& state = groupState();
  const int count = state.now_GroupData.size();
  const int first = kColumns * (static_cast<int>(offset / kRowHeight) + rowsOf(count) - kRowsInView);
  // A list shorter than the view, or an empty one, gives a negative index. Returning here also
  // keeps begin() + first within the list.
  if (first < 0 || first >= count) return 0;

  const auto& places = state.now_GroupData.places();
  const auto leaving = std::count_if(places.begin() + first, places.end(), [&state](HeroPlace place) {
    return place.bag == HERO && state.isMaterial(place.slot);
  });
  return static_cast<int>(offset) + (rowsOf(count) - rowsOf(count - static_cast<int>(leaving))) * kRowHeight;
}

}  // namespace

void GroupLayer::init_qianghua() {
  GroupState& state = groupState();
  const DBItem* target = state.qianghua_hero.item();
  // The exchange empties the list as it hands the icons over. The page is built again with every
  // refresh, and the show would otherwise start anew each time.
  if (!state.Old_L_qianghua.empty())
    showOnScene(QiangHua_Effect::create(std::exchange(state.Old_L_qianghua, {}), target), kShowZ);

  rows_.add(kPage, frame_);
  const auto materials = UpHero_TableLayer::create();
  // A tapped card is already a material, so select_qianghua_hero takes it off. The slot is looked
  // up at the time of the tap, as the list changes between builds.
  materials->onEntryTapped([](int index) { select_qianghua_hero(groupState().L_qianghua[index]); });
  materials->setPosition(kMaterialsPlace);
  frame_->add(materials, kMaterialsZ, kMaterialsTag);

  // addTargetCard has to come first: it fills shownProgress, which addFeedingTerms reads without a
  // check. Price and experience appear only once the materials give something.
  if (target) {
    addTargetCard(*target);
    if (const int experience = state.offeredExperience(); experience > 0)
      addFeedingTerms(*target, experience);
  } else {
    // The empty slot carries the same tag as the target's card, so the drop and open handlers find
    // a child under kTargetTag in either case.
    rows_.add(kEmptySlotHint, rows_.add(kEmptySlot, frame_, {.tag = kTargetTag}));
  }

  // At most one button is shown. The white and green filters get their own "select all"; the
  // automatic choice comes with the blue filter, or with any other filter once there is a target.
  // With neither, there is no button.
  if (state.now_filter == kWhite)
    addButton(kSelectAllWhite);
  else if (state.now_filter == kGreen)
    addButton(kSelectAllGreen);
  else if (state.now_filter == kBlue || target)
    addButton(kSelectAutomatically);
}

void GroupLayer::addTargetCard(const DBItem& target) const {
  GroupState& state = groupState();
  const int id = tableIdOf(target);
  // The animation starts where the last one ended. If the card was last shown at level 12 and one
  // more material leads to 13, it runs from 12 to 13, not from the hero's real level. The old
  // value must be read before the new one is stored below.
  const HeroProgress from = state.shownProgress.value_or(HeroProgress{levelOf(target), experienceOf(target)});
  const HeroProgress to = progressAfterFeeding(target, state.offeredExperience());
  state.shownProgress = to;

  const auto card = HeroCard::create(kStrengthenedCardRow, id, from.experience, from.level);
  // The row is meant for the frame, and the card has placed itself on the screen.
  UIComponent::SetNodePostion(kStrengthenedCardRow, frame_, card);
  card->RunActionByherocard(experienceFraction(id, from.experience, from.level), from.level,
                            experienceFraction(id, to.experience, to.level), to.level);
  frame_->add(card, 0, kTargetTag);
}

void GroupLayer::addFeedingTerms(const DBItem& target, int experience) const {
  // Adds a figure and stretches its ground to fit: for a label 60 wide on a ground of 40 the scale
  // is (60 + 20) / 40 = 2. A ground without width is left alone, which avoids dividing by zero.
  const auto addFigure = [this](int groundRow, int row, int figure) {
    const auto ground = rows_.add(groundRow, frame_);
    const auto label = rows_.add(row, frame_, {.text = std::to_string(figure)});
    if (ground->size().width > 0)
      ground->setScaleX((label->size().width + kGroundPadding) / ground->size().width);
  };
  // The preview is offered only if the materials raise the level, not for mere experience within
  // it.
  if (levelOf(target) < groupState().shownProgress->level) addButton(kPreview);
  addButton(kStrengthen);
  rows_.addAll({kTermsGround, kPriceCaption}, frame_);
  // The price is reckoned on all the experience offered, including what the target can't use.
  addFigure(kPriceGround, kPrice, GetHeroLevelUpNeedMoney(experience));

  // What goes beyond the highest level is wasted. With 500 offered and 300 lacking, the line shows
  // 200 under the wasted caption; with 300 offered nothing is wasted and it shows 300 as gained.
  const int wasted = experience - GetNeedExpToMax(&target);
  rows_.add(wasted > 0 ? kWastedCaption : kGainedCaption, frame_);
  addFigure(kExperienceGround, kExperience, wasted > 0 ? wasted : experience);
}

// A tap on the target gives him up. With a target chosen, a tap on a card that may be fed toggles
// it as a material. Any other hero, such as one on the field or on guard, is tried as the new
// target, and set_qianghua_target_hero tells why if he can't be.
void GroupLayer::tapForStrengthening(HeroPlace place) const {
  GroupState& state = groupState();
  if (place == state.qianghua_hero) {
    state.clearTarget();
    refresh_group(true);
  } else if (state.qianghua_hero && place.bag == HERO && mayBeFed(*place.item())) {
    select_qianghua_hero(place.slot);
  } else {
    set_qianghua_target_hero(place);
  }
}

// A drop on the target's place comes first and changes the target. Anything else must land in the
// materials' zone, or the drop is ignored.
void GroupLayer::dropForStrengthening(HeroPlace place, const Touch& touch) const {
  if (frame_->child(kTargetTag)->isHitAt(touch.location)) return set_qianghua_target_hero(place);
  const DBItem* card = place.item();
  if (!card || !kMaterialsDropZone.contains(touch.location)) return;

  if (place.bag == HEROUSED) return toastText(kTextMaterialOnField);
  // The target dropped among the materials is given up as target and not added.
  if (place == groupState().qianghua_hero) {
    groupState().clearTarget();
    toastText(kTextNeedsNoMore);
    return refresh_group(true);
  }
  if (isDefaultHero(*card)) return toastText(kTextMaterialIsDefault);
  if (isOnGuard(*card)) return toastText(kTextMaterialOnGuard);
  // This toggles, so dropping a card that is already a material takes it off again.
  select_qianghua_hero(place.slot);
}

void GroupLayer::openTargetAt(const Touch& touch) const {
  if (!frame_->child(kTargetTag)->isHitAt(touch.location)) return;
  notices().post(notice::kGuideClose);
  create_heroselect(groupState().qianghua_hero.bag, groupState().qianghua_hero.slot);
}

void GroupLayer::Click_Yulan() { add(YulanLayer::create(touchProtity - 1), kPopUpZ, kPopUpTag); }

// Works as a toggle over the listed cards. With five that may be fed and two of them chosen, the
// first tap adds the other three and the next takes all five off. Materials that the current
// filter hides stay chosen, and the target's need for experience plays no part.
void GroupLayer::Click_SelectAll() {
  GroupState& state = groupState();
  std::vector<int> listed;
  for (const HeroPlace place : state.now_GroupData.places()) {
    const DBItem* card = place.bag == HERO ? place.item() : nullptr;
    if (card && mayBeFed(*card)) listed.push_back(place.slot);
  }

  const size_t before = state.L_qianghua.size();
  for (const int slot : listed) {
    if (!state.isMaterial(slot)) state.L_qianghua.push_back(slot);
  }
  // No growth means that every listed card was chosen before, so this tap takes them off.
  if (state.L_qianghua.size() == before) {
    for (const int slot : listed) std::erase(state.L_qianghua, slot);
  }
  refresh_group(true);
}

// Feeds the target from the cheap cards until his need is covered. A tap that can add nothing
// takes the cheap cards off again, while materials chosen by hand from outside those groups stay.
void GroupLayer::Click_SelectAllSenior() {
  GroupState& state = groupState();
  const int lacking = GetNeedExpToMax(state.qianghua_hero.item());
  if (lacking < 1) return toastText(kTextNeedsNoMore);

  const auto groups = cheapCards();
  const size_t before = state.L_qianghua.size();
  int needed = lacking - state.offeredExperience();
  for (const auto& [key, cards] : groups) {
    for (const DBItem* card : cards) {
      // Materials chosen earlier are already counted in needed and must not be added twice.
      if (state.isMaterial(slotOf(*card))) continue;
      // A card that gives twice what is needed would be wasted, and so would the rest of its group.
      if (needed <= 0 || GetProvideExp(card) / needed > 1) break;
      state.L_qianghua.push_back(slotOf(*card));
      needed -= GetProvideExp(card);
    }
  }
  if (state.L_qianghua.size() == before) {
    for (const auto& [key, cards] : groups) {
      for (const DBItem* card : cards) std::erase(state.L_qianghua, slotOf(*card));
    }
  }
  notices().post(notice::kGuideClose);
  refresh_group(true);
}

void GroupLayer::Click_QhHero() {
  // Slots that no longer hold a card are passed over. One valuable card is enough to ask;
  // otherwise the feeding starts at once.
  const bool asks = std::ranges::any_of(groupState().L_qianghua, [](int slot) {
    const DBItem* card = HeroPlace{HERO, slot}.item();
    return card && isValuable(*card);
  });
  if (!asks) return Do_QiangHua();
  const auto question = ConfirmDialog::create(TableHelper::GetLocalDictUtf8Content(kTextFeedsValuables),
                                              kQuestionPriority, [this] { Do_QiangHua(); });
  question->setPosition(toLocal(question->position()));
  add(question, kQuestionZ);
}

// Sends the request and, only if it went out, clears the materials and rebuilds the page. If it
// was not sent, the choice stays as it was.
void GroupLayer::Do_QiangHua() {
  GroupState& state = groupState();
  std::vector<int> icons;
  // The icons are gathered before the request, while the slots still lead to the cards.
  for (const int slot : state.L_qianghua) {
    if (const DBItem* card = HeroPlace{HERO, slot}.item()) icons.push_back(itemRowOf(*card).icon);
  }
  notices().post(notice::kGuideClose);
  const HeroPlace target = state.qianghua_hero;
  if (GetPlayer()->Qianghua(target.bag, target.slot, state.L_qianghua) != GamePlayer::kStrengthenSent) return;

  // Must run before L_qianghua is cleared, since it counts the leaving cards through isMaterial,
  // and before the rebuild, since it reads the present list's offset.
  state.now_look_point = offsetWithoutMaterials(list_->offset().y);
  // Handed over before the rebuild, so that init_qianghua finds the icons and starts the show.
  state.Old_L_qianghua = std::move(icons);
  state.L_qianghua.clear();
  toastText(kTextStrengthened);
  rebuild();
  ValueLayer::refresh();
}

}  // namespace game
