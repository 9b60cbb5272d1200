/*
 * Lets the player pick a hero to evolve and another as material, then carries the evolution out.
 * Both ids live in groupState(), not in the page: taps and drops change them and call
 * refresh_group(), and build() draws the page from them. evolve() waits for the player's state to
 * settle, and evolveChosen() then either asks through EvolutionNotice or evolves at once and plays
 * the show.
 */
#include "Classes/Layers/Hero/EvolutionPage.h"

#include "Classes/Core/SceneTags.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/ResourceBar/ValueLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Hero/EvolutionNotice.h"
#include "Classes/Layers/Hero/GroupLayer.h"
#include "Classes/Layers/Hero/GroupState.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Layers/Hero/HeroShows.h"
#include "Classes/Layers/Hero/YulanLayer.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "Classes/Object/Fight/HeroTraining.h"

namespace game {
namespace {

using namespace engine;

enum Text {
  kTextTargetFirst = 1416,
  kTextDroppedFromField = 1417,
  kTextTappedOnField = 1422,
};
// Of the frame's child that holds both slots, and of these in it.
constexpr int kSlotsTag = 10;
enum SlotTag { kTargetSlotTag = 1, kMaterialSlotTag = 2 };

constexpr float kSlotScale = 0.9f;
constexpr Point kSlotsPlace{100, 100};
constexpr int kSlotsZ = 10, kCardZ = 1000, kNoticeZ = 1000;
constexpr int kNoticePriority = GroupLayer::touchProtity - 20;

// Items are joined by the localized word only if materialsWordedOr is not 0; otherwise they follow
// each other directly. Prices of 2 A and 3 B read "2A", the word, "3B", after the common opening
// text.
std::string priceText(const heroRecord& hero) {
  const std::string separator = hero.materialsWordedOr == 0 ? "" : localText("huo");
  std::string items;
  for (const auto [itemId, count] : evolutionPrice(hero))
    items +=
        (items.empty() ? "" : separator) + std::to_string(count) + GetTable().item.row(itemId).name.utf8();
  return localText("xiaohao") + items;
}

}  // namespace

void EvolutionPage::build() {
  const Rows& rows = screen_.rows();
  Node* frame = screen_.frame();
  rows.add(kPage, frame);
  const auto slots = addMenu(frame, GroupLayer::kButtonPriority, kSlotsZ, kSlotsTag);
  slots->setPosition(kSlotsPlace);
  // The tag serves as the z order too, and dropHero() finds the slots by it, through the menu's
  // kSlotsTag.
  const auto addSlot = [&](int row, int hintRow, int tag) {
    const auto slot = rows.add(row, slots, {.z = tag, .tag = tag});
    slot->setScale(kSlotScale);
    rows.add(hintRow, slot);
  };
  addSlot(kTargetSlot, kTargetHint, kTargetSlotTag);
  addSlot(kMaterialSlot, kMaterialHint, kMaterialSlotTag);

  // Without a chosen hero of the player's own there is no card, no preview button and no price.
  if (const DBItem* target = ownHero(groupState().jinjie_hero)) {
    frame->add(createCardOf(*target, kFirstTargetCard), kCardZ);
    screen_.addButton(kPreview);
    rows.add(kPrice, frame, {.text = priceText(heroRowOf(*target))});
  }
  if (const DBItem* material = ownHero(groupState().jinjie_hero_stuff)) {
    frame->add(create_hero_card(kFirstMaterialCard, heroRowOf(*material).evolvedCard, experienceOf(*material),
                                levelOf(*material)),
               kCardZ);
  }
  // The button is there even with empty slots; evolveChosen() checks the choice.
  screen_.addButton(kEvolve);
}

// The first tap picks the target, later ones the material, and tapping the material again clears
// it: from an empty page, 7, 9, 9 leaves 7 as the target alone. A hero on the field can be the
// target but not the material.
void EvolutionPage::tapHero(int64_t heroId) {
  GroupState& state = groupState();
  if (state.jinjie_hero == kNone)
    state.jinjie_hero = heroId;
  else if (isOnField(heroId))
    return toast(kTextTappedOnField);
  else
    state.jinjie_hero_stuff = heroId == state.jinjie_hero_stuff ? kNone : heroId;
  refresh_group(false);
}

void EvolutionPage::dropHero(int64_t heroId, const Touch& touch) {
  GroupState& state = groupState();
  const Node& slots = *screen_.frame()->child(kSlotsTag);
  // A drop that hits neither slot changes nothing.
  if (slots.child(kTargetSlotTag)->isHitAt(touch.location)) {
    state.jinjie_hero = heroId;
    // A hero cannot be his own material, so moving him from the second slot to the first empties
    // the second.
    if (state.jinjie_hero_stuff == heroId) state.jinjie_hero_stuff = kNone;
    refresh_group(false);
  } else if (slots.child(kMaterialSlotTag)->isHitAt(touch.location)) {
    // The target is asked for first, so a fielded hero dropped without one gets this message and
    // not the next.
    if (state.jinjie_hero == kNone) return toast(kTextTargetFirst);
    if (isOnField(heroId)) return toast(kTextDroppedFromField);
    state.jinjie_hero_stuff = heroId;
    refresh_group(true);
  }
}

void EvolutionPage::openPreview() {
  screen_.openPopUp(YulanLayer::jinjiecreate(GroupLayer::touchProtity - 1));
}

void EvolutionPage::removeTarget() {
  groupState().clearEvolution();
  refresh_group(false);
}

// The target stays chosen.
void EvolutionPage::removeMaterial() {
  groupState().jinjie_hero_stuff = kNone;
  refresh_group(true);
}

void EvolutionPage::evolve() {
  // The choice is read only when the callback runs, so a change made during the wait counts.
  GetPlayer()->stateReader.onceSettled(guard(&screen_, [this] { evolveChosen(); }));
}

void EvolutionPage::evolveChosen() {
  GroupState& state = groupState();
  GamePlayer& player = *GetPlayer();
  const auto target = static_cast<uint64_t>(state.jinjie_hero),
             material = static_cast<uint64_t>(state.jinjie_hero_stuff);
  // Must come first: the code below dereferences the target and relies on both ids being fit for
  // an evolution.
  if (!player.canEvolve(target, material)) return;
  // The notice gets its own copies of the ids and evolves by itself on OK, so this function ends
  // here and leaves the choice in place.
  if (player.leavesFieldToEvolve(target)) {
    return showOnScene(EvolutionNotice::create(kNoticePriority, target, material), kNoticeZ,
                       scene_tag::kEvolutionNotice);
  }

  // Looked up before evolveHero(), because the show needs the hero's old row next to the new state
  // fetched afterwards.
  const heroRecord& before = heroRowOf(*ownHero(state.jinjie_hero));
  // The reply and the end of the show come in no fixed order, and both callbacks may outlive this
  // function, so they share the flag. Until a refusal arrives it counts as accepted, and the
  // sharing layer opens after the show.
  const auto refused = std::make_shared<bool>(false);
  player.evolveHero(target, material, [refused](bool accepted) { *refused = !accepted; });
  state.clearEvolution();
  ValueLayer::refresh();
  playEvolutionShow(before, *player.GetBagItemInAllHero(target), [refused, evolvedId = before.evolvedCard] {
    refresh_group(false);
    if (!*refused) ShareToFriendLayer::shareEvolution(evolvedId, GroupLayer::touchProtity - 1);
  });
  toastOnceDone(kTextEvolved);
}

}  // namespace game
