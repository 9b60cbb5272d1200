// The hero screen's evolution page: a hero at his highest level and a second card of his become the next
// form.
#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Common/ResourceBar/ValueLayer.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Hero/EvolutionNotice.h"
#include "Classes/Layers/Hero/GroupLayer.h"
#include "Classes/Layers/Hero/GroupState.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Layers/Hero/HeroShows.h"
#include "Classes/Layers/Hero/YulanLayer.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "Classes/Object/Fight/HeroTraining.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/SuccessToast.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kPage = 2011,
  kTargetSlot = 2010,
  kTargetHint = 2013,
  kMaterialSlot = 2012,
  kMaterialHint = 2014,
  kFirstTargetCard = 2050,
  kFirstMaterialCard = 2060,
  kPreview = 2111,
  kEvolve = 2015,
  kPrice = 410,
};
enum Text {
  kTextTargetFirst = 1416,
  kTextDroppedFromField = 1417,
  kTextTappedOnField = 1422,
};
// Each value serves as its slot's z order as well as its tag, and dropForEvolution finds the slots
// by these tags.
enum SlotTag { kTargetSlotTag = 1, kMaterialSlotTag = 2 };

constexpr float kSlotScale = 0.9f;
constexpr Point kSlotsPlace{100, 100};
constexpr int kSlotsZ = 10, kCardZ = 1000, kNoticeZ = 1000;
constexpr int kNoticePriority = GroupLayer::touchProtity - 20;

const MenuHandlers<GroupLayer> menuHandlers{
    {"GroupLayer::Click_jinjieBK", &GroupLayer::Click_jinjieBK},
    {"GroupLayer::Click_jinjiecailiaoBK", &GroupLayer::Click_jinjiecailiaoBK}};
const Handlers<GroupLayer> handlers{{"GroupLayer::Click_jinjieGO", &GroupLayer::Click_jinjieGO},
                                    {"GroupLayer::Click_JinjieYulan", &GroupLayer::Click_JinjieYulan}};

std::string priceText(const heroRecord& hero) {
  // With materialsWordedOr at zero, nothing goes between the items; otherwise a local word does.
  // Three of A and five of B read "3A5B", or "3A", that word and "5B". The text is empty only
  // before the first item, so no separator leads.
  const std::string separator = hero.materialsWordedOr == 0 ? "" : TableHelper::GetLocalString("huo");
  std::string items;
  for (const auto [itemId, count] : evolutionPrice(hero))
    items +=
        (items.empty() ? "" : separator) + std::to_string(count) + GetTable().item.row(itemId).name.utf8();
  return TableHelper::GetLocalString("xiaohao") + items;
}

}  // namespace

void GroupLayer::init_jinjie() {
  rows_.add(kPage, frame_);
  const auto slots = addMenu(frame_, kButtonPriority, kSlotsZ, kTargetTag);
  slots->setPosition(kSlotsPlace);
  const auto addSlot = [&](int row, int hintRow, int tag) {
    const auto slot = rows_.add(row, slots, {.z = tag, .tag = tag});
    slot->setScale(kSlotScale);
    rows_.add(hintRow, slot);
  };
  addSlot(kTargetSlot, kTargetHint, kTargetSlotTag);
  addSlot(kMaterialSlot, kMaterialHint, kMaterialSlotTag);

  // Without a target there is nothing to preview or price, so those two rows need one. The evolve
  // button below stands in either case, and evolveChosen does the checking.
  if (const DBItem* target = ownHero(groupState().jinjie_hero)) {
    frame_->add(createCardOf(*target, kFirstTargetCard), kCardZ);
    addButton(kPreview);
    rows_.add(kPrice, frame_, {.text = priceText(heroRowOf(*target))});
  }
  if (const DBItem* material = ownHero(groupState().jinjie_hero_stuff)) {
    frame_->add(create_hero_card(kFirstMaterialCard, heroRowOf(*material).evolvedCard,
                                 experienceOf(*material), levelOf(*material)),
                kCardZ);
  }
  addButton(kEvolve);
}

// The first tap names the target, later ones the material. With target 7 and material 9, a tap on
// 9 takes it back and a tap on 12 puts 12 in its place. A hero on the field can become the target
// but not the material.
void GroupLayer::tapForEvolution(int64_t heroId) const {
  GroupState& state = groupState();
  if (state.jinjie_hero == kNone)
    state.jinjie_hero = heroId;
  else if (isOnField(heroId))
    return toastText(kTextTappedOnField);
  else
    state.jinjie_hero_stuff = heroId == state.jinjie_hero_stuff ? kNone : heroId;
  refresh_group(false);
}

void GroupLayer::dropForEvolution(int64_t heroId, const Touch& touch) const {
  GroupState& state = groupState();
  const Node& slots = *frame_->child(kTargetTag);
  if (slots.child(kTargetSlotTag)->isHitAt(touch.location)) {
    state.jinjie_hero = heroId;
    // One card can't fill both slots: with 9 as material, dropping 9 on the target slot leaves 9
    // as target and no material.
    if (state.jinjie_hero_stuff == heroId) state.jinjie_hero_stuff = kNone;
    refresh_group(false);
  } else if (slots.child(kMaterialSlotTag)->isHitAt(touch.location)) {
    if (state.jinjie_hero == kNone) return toastText(kTextTargetFirst);
    if (isOnField(heroId)) return toastText(kTextDroppedFromField);
    state.jinjie_hero_stuff = heroId;
    // The candidates listed depend on the target, not on the material, so the list stays as it was
    // and its scroll offset is worth keeping. A new target changes the list.
    refresh_group(true);
  }
}

void GroupLayer::Click_JinjieYulan() { add(YulanLayer::jinjiecreate(touchProtity - 1), kPopUpZ, kPopUpTag); }

void GroupLayer::Click_jinjieBK() {
  groupState().clearEvolution();
  refresh_group(false);
}

void GroupLayer::Click_jinjiecailiaoBK() {
  groupState().jinjie_hero_stuff = kNone;
  refresh_group(true);
}

void GroupLayer::Click_jinjieGO() {
  // evolveChosen reads the chosen ids when it runs, not at the tap, so it works with whatever is
  // chosen by then.
  GetPlayer()->stateReader.onceSettled(guard(this, [this] { evolveChosen(); }));
}

void GroupLayer::evolveChosen() {
  GroupState& state = groupState();
  GamePlayer& player = *GetPlayer();
  const auto target = static_cast<uint64_t>(state.jinjie_hero),
             material = static_cast<uint64_t>(state.jinjie_hero_stuff);
  if (!player.canEvolve(target, material)) return;
  // The notice gets both ids, and nothing is evolved or cleared here, so the choice still stands
  // behind it.
  if (player.leavesFieldToEvolve(target)) {
    return showOnScene(EvolutionNotice::create(kNoticePriority, target, material), kNoticeZ,
                       scene_tag::kEvolutionNotice);
  }

  // Taken before evolveHero, so that the show has the old form's row beside the card as it is
  // afterwards.
  const heroRecord& before = heroRowOf(*ownHero(state.jinjie_hero));
  // Shared because the callbacks may run after this method has returned: the answer writes the
  // flag, and the end of the show reads it. It starts as false, so unless a refusal has come by
  // then, sharing is offered.
  const auto refused = std::make_shared<bool>(false);
  player.evolveHero(target, material, [refused](bool accepted) { *refused = !accepted; });
  state.clearEvolution();
  ValueLayer::refresh();
  playEvolutionShow(before, *player.GetBagItemInAllHero(target), [refused, evolvedId = before.evolvedCard] {
    refresh_group(false);
    if (!*refused) ShareToFriendLayer::shareEvolution(evolvedId, touchProtity - 1);
  });
  toastSuccess(kTextEvolved);
}

}  // namespace game
