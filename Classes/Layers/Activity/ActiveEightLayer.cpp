/*
 * Runs a ring of face-down cards of which the player may turn a limited number. The player's model
 * holds the item of each place and the picks made, and the cards are built from it. A tap asks the
 * model for a pick, and doAward turns the card when the reply comes; after the last pick the ring
 * stops and showLastItem turns the rest. followModel brings cards, counter and movement back in
 * line whenever the state is read again.
 */
#include "Classes/Layers/Activity/ActiveEightLayer.h"

#include <numbers>

#include "Classes/Core/NoticeNames.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Limits.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

enum Icon { kBack = 2490, kOwnFrame = 2491, kOtherFrame = 2492 };
constexpr int kTextDescription = 1702;
constexpr int kCardTag = 100;
constexpr int kPicks = kGossipPicks;
constexpr float kDegreesPerSecond = 20, kDegreesBetweenCards = 45;
constexpr float kRadiansPerDegree = std::numbers::pi_v<float> / 180;
constexpr double kRevealSeconds = 1.5;
constexpr std::string_view kRevealKey = "reveal";

// 0 while it lies face down.
int itemOn(int place) { return GetPlayer()->GetExData(GossipItem1 + place); }

}  // namespace

void ActiveEightItemNode::loadData(int itemId) {
  // Must be set before the test, which decides by it whether the card starts with its face or its
  // back.
  itemId_ = itemId;
  if (isShowCard()) return createItem();
  addAt(*this, createIconSprite(kBack), {}, {});
}

void ActiveEightItemNode::createItem() {
  addAt(*this, createIconSprite(userCard_ ? kOwnFrame : kOtherFrame), {}, {});
  addAt(*this, ItemNode::create(itemId_), size().center());
}

void ActiveEightLayer::loadData() {
  setSize({});
  layout_ = LayoutLayer::create("ui/active_eight.json", touchPriority());
  add(layout_);
  ring_ = &layout_->widget("circle");
  // The cards must exist before the ring may turn, because update goes through the parent of each
  // one.
  initItem();
  // The ring turns only while picks are left.
  everyFrame(GetPlayer()->gossipPicks() < kPicks);
  setNumLabel();
  setDescription(*layout_, "prop", kTextDescription);
  notices().observe(this, notice::kStateRead, [this] { followModel(); });
}

void ActiveEightLayer::initItem() {
  for (int place = 0; place < kCards; ++place) {
    Widget& slot = layout_->widget("item_" + std::to_string(place));
    slot.setAnchor({0.5, 0.5});
    slot.setTag(place);
    // Each slot is moved around the ring's centre from where the layout puts it, by 45 degrees for
    // each place: place 3 goes 135 degrees, converted to radians for turned.
    slot.setPosition(slot.position().turned(
        ring_->position(), static_cast<float>(place) * kDegreesBetweenCards * kRadiansPerDegree));
    slot.onClick([this, place] { onTouchItem(place); });
    showCard(place);
  }
}

void ActiveEightLayer::showCard(int place) {
  Widget& slot = layout_->widget("item_" + std::to_string(place));
  // There is no old card on the first call; later the slot stays and only its card is replaced.
  if (cards_[place]) cards_[place]->remove();
  const auto card = cards_[place] = ActiveEightItemNode::create();
  card->setSize(slot.size());
  // Comes before loadData, which picks the frame by it.
  card->setUserCard(GetPlayer()->hasPickedGossip(place));
  card->loadData(itemOn(place) != 0 ? itemOn(place) : ActiveEightItemNode::kFaceDown);
  addAt(slot, card, slot.size().center(), {0.5, 0.5}, 0, kCardTag);
}

// A new day turns all cards face down.
void ActiveEightLayer::followModel() {
  // A reveal still waiting belongs to the old state; the loop below already turns up what the
  // model knows.
  unschedule(kRevealKey);
  for (int place = 0; place < kCards; ++place) {
    // Only cards whose side disagrees with the model are rebuilt, in either direction, so the
    // others are left undisturbed.
    if (cards_[place]->isShowCard() != (itemOn(place) != 0)) showCard(place);
  }
  setNumLabel();
  everyFrame(GetPlayer()->gossipPicks() < kPicks);
}

void ActiveEightLayer::setNumLabel() {
  layout_->setText("cishu", std::to_string(GetPlayer()->gossipPicks()) + "/" + std::to_string(kPicks));
}

void ActiveEightLayer::update(float seconds) {
  // At 20 degrees a second, a frame of 0.05 seconds turns the ring by 1 degree, whatever the frame
  // rate.
  const float degrees = kDegreesPerSecond * seconds;
  ring_->setRotation(ring_->rotation() + degrees);
  for (const auto& card : cards_) {
    Node& slot = *card->parent();
    // The slots change their position but not their rotation, so the cards stay upright while they
    // circle.
    slot.setPosition(slot.position().turned(ring_->position(), degrees * kRadiansPerDegree));
  }
}

void ActiveEightLayer::onTouchItem(int place) {
  GamePlayer& player = *GetPlayer();
  // Once the picks are used up a tap only shows details, and a card without an item yet does
  // nothing.
  if (player.gossipPicks() >= kPicks) {
    if (cards_[place]->getItemId() >= 1) ItemNodeWithTouch::showInfo(cards_[place]->getItemId(), 1);
    return;
  }
  player.pickGossip(place,
                    guard(this, [this, place](const ActiveAwardMsg& reply) { doAward(place, reply); }));
  setNumLabel();
}

void ActiveEightLayer::doAward(int place, const ActiveAwardMsg& reply) {
  // A reply without items leaves the card face down.
  if (reply.items().empty()) return;
  const int itemId = static_cast<int>(reply.items(0).type());
  cards_[place]->setUserCard(true);
  cards_[place]->turnCard(itemId);
  ShareToFriendLayer::shareItem(itemId, touchPriority() - 1);
  readyToFly(itemId, cards_[place]);
  flyGroup();
  // Counts the cards that are face up, this one included, so the ring stops only with the last
  // pick.
  if (std::ranges::count_if(cards_, [](const auto& card) { return card->isShowCard(); }) < kPicks) return;
  everyFrame(false);
  // The reply must hold the picked item and one for each card left over. With, say, eight cards
  // and three picks, that means at least six items.
  if (reply.items_size() > kCards - kPicks) once(kRevealKey, kRevealSeconds, [this] { showLastItem(); });
}

void ActiveEightLayer::showLastItem() {
  for (int place = 0; place < kCards; ++place) {
    if (cards_[place]->isShowCard()) continue;
    // Gives these cards the other frame, so that the player's own picks still stand out.
    cards_[place]->setUserCard(false);
    cards_[place]->turnCard(itemOn(place));
  }
}

}  // namespace game
