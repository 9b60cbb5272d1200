/*
 * Runs the card game that follows a won invasion. setMsg stores the won and the missed items, and
 * loadData lays the cards face down in the layout's slots. The first tap turns the chosen card to
 * the won item and, after a delay, showLastItem turns the others to the missed ones. Later taps on
 * a face-up card show its details, and a tap beside the cards runs the end callback and removes
 * the layer.
 */
#include "Classes/Layers/Activity/ActiveBarbarianAwardLayer.h"

#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Common/Items/HeroCard.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Common/Toolkit/UIComponent.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

enum Icon { kBack = 2506, kGlow = 2507 };
constexpr int kRowHeroDetailsPlace = 10104;
constexpr int kCardTag = 100;
constexpr double kRevealSeconds = 1.9, kGlowHalfTurnSeconds = 3;

}  // namespace

void ActiveBarbarianItemLayer::loadData() { addAt(*this, createIconSprite(kBack), {}, {}); }

void ActiveBarbarianItemLayer::createItem() {
  // Only the player's own card glows; the others skip this, as they do when the icon cannot be
  // made.
  if (const auto glow = userCard_ ? createIconSprite(kGlow) : nullptr) {
    addAt(*this, glow, size().center());
    // Half a turn in 3 seconds, repeated, makes a full turn every 6.
    glow->run(act::forever(act::rotateBy(kGlowHalfTurnSeconds, 180)));
  }
  addAt(*this, create_hero_card(kHeroCardRow, itemId_, 0, 1), {}, {});
}

void ActiveBarbarianAwardLayer::setMsg(const ActiveFubenResult& reply) {
  won_ = reply.fubenresult().award();
  missed_ = reply.virtualaward();
}

void ActiveBarbarianAwardLayer::loadData() {
  const auto layout = LayoutLayer::create("ui/active_barbarian_award.json", touchPriority());
  add(layout);
  // The layer sees a finger before its cards do.
  setTouchPriority(touchPriority() - 1);
  setTouch(TouchMode::Single);
  setCover(Cover::Screen);
  for (size_t place = 0; place < cards_.size(); ++place) {
    Widget& slot = layout->widget("danyuan_" + std::to_string(place));
    const auto card = cards_[place] = ActiveBarbarianItemLayer::create();
    card->setSize(slot.size());
    card->loadData();
    addAt(slot, card, slot.size().center(), {0.5, 0.5}, 0, kCardTag);
    slot.onClick([this, place] { onTouchCard(*cards_[place]); });
  }
}

bool ActiveBarbarianAwardLayer::onTouchBegan(Touch& touch) {
  // Until a card has been tapped the layer claims no touch and so cannot be closed. Afterwards it
  // leaves touches on a slot to that slot's click handler.
  return flipped_ && std::ranges::none_of(
                         cards_, [&](const auto& card) { return card->parent()->isHitAt(touch.location); });
}

void ActiveBarbarianAwardLayer::onTouchEnded(Touch&) {
  // The callback is taken out of the member before it runs, so it cannot run twice.
  if (const auto run = std::exchange(onEnd_, nullptr)) run();
  remove();
}

void ActiveBarbarianAwardLayer::onTouchCard(ActiveBarbarianItemLayer& card) {
  // Set by the first tap even if nothing was won, so that the layer can still be closed.
  if (std::exchange(flipped_, true)) {
    if (!card.isShowCard()) return;
    ItemNodeWithTouch::showInfo(card.getItemId(), 1);
    if (Node* details = sceneChild(scene_tag::kHeroCard))
      UIComponent::SetNodePostion(kRowHeroDetailsPlace, details->parent(), details);
    return;
  }
  if (won_.itemlist().empty()) return;
  // Its glow must not lie over its neighbours.
  card.parent()->setZ(card.parent()->z() - 1);
  card.setUserCard(true);
  card.turnCard(static_cast<int>(won_.itemlist(0).type()));
  once("reveal", kRevealSeconds, [this] { showLastItem(); });
}

void ActiveBarbarianAwardLayer::showLastItem() {
  // Unless there is an item for each remaining card, they all stay face down.
  if (missed_.itemlist_size() < std::ssize(cards_) - 1) return;
  int next = 0;
  for (const auto& card : cards_) {
    // The face-down cards take the missed items in order of place: if card 2 was chosen, cards 0,
    // 1 and 3 get items 0, 1 and 2.
    if (card->isShowCard() || next >= missed_.itemlist_size()) continue;
    card->setUserCard(false);
    card->turnCard(static_cast<int>(missed_.itemlist(next++).type()));
  }
}

}  // namespace game
