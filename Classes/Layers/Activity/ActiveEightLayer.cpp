#include "Classes/Layers/Activity/ActiveEightLayer.h"

#include <numbers>

#include "Classes/Core/ServerLink.h"
#include "Classes/Layers/Common/ItemIcon.h"
#include "Classes/Layers/Common/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Reply.h"
#include "Classes/Layers/Common/Rows.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "Classes/Object/Player/GamePlayer.h"

namespace game {
namespace {

using namespace engine;

enum Icon { kBack = 2490, kOwnFrame = 2491, kOtherFrame = 2492 };
constexpr int kTextDescription = 1702;
constexpr int kCardTag = 100;
constexpr int kPicks = 3;
constexpr float kDegreesPerSecond = 20, kDegreesBetweenCards = 45;
constexpr float kRadiansPerDegree = std::numbers::pi_v<float> / 180;
constexpr double kRevealSeconds = 1.5;

bool wasPicked(int place) {
  return std::ranges::any_of(std::array{GossipItem1_Pos, GossipItem2_Pos, GossipItem3_Pos},
                             [&](int slot) { return GetPlayer()->GetExData(slot) == place; });
}

// The later picks move up, and the last one is open again.
void takeBackPick(int place) {
  GamePlayer& player = *GetPlayer();
  bool found = false;
  for (int slot = GossipItem1_Pos; slot <= GossipItem3_Pos; ++slot) {
    found = found || player.GetExData(slot) == place;
    if (found)
      player.SetExData(slot, slot < GossipItem3_Pos ? player.GetExData(slot + 1) : ActiveEightLayer::kCards);
  }
  player.updateActivity(kActivityGossip);
}

}  // namespace

void ActiveEightItemNode::loadData(int itemId) {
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
  initItem();
  everyFrame(picks() < kPicks);
  setNumLabel();
  setDescription(*layout_, "prop", kTextDescription);
}

void ActiveEightLayer::initItem() {
  for (int place = 0; place < kCards; ++place) {
    const int itemId = GetPlayer()->GetExData(GossipItem1 + place);
    taken_[place] = itemId != 0;
    Widget& slot = layout_->widget("item_" + std::to_string(place));
    slot.setAnchor({0.5, 0.5});
    slot.setTag(place);
    slot.setPosition(slot.position().turned(
        ring_->position(), static_cast<float>(place) * kDegreesBetweenCards * kRadiansPerDegree));
    slot.onClick([this, place] { onTouchItem(place); });

    const auto card = cards_[place] = ActiveEightItemNode::create();
    card->setSize(slot.size());
    card->setUserCard(wasPicked(place));
    card->loadData(itemId != 0 ? itemId : ActiveEightItemNode::kFaceDown);
    addAt(slot, card, slot.size().center(), {0.5, 0.5}, 0, kCardTag);
  }
}

int ActiveEightLayer::picks() const { return static_cast<int>(taken_.count()); }

void ActiveEightLayer::setNumLabel() {
  layout_->setText("cishu", std::to_string(std::min(picks(), kPicks)) + "/" + std::to_string(kPicks));
}

void ActiveEightLayer::update(float seconds) {
  const float degrees = kDegreesPerSecond * seconds;
  ring_->setRotation(ring_->rotation() + degrees);
  for (const auto& card : cards_) {
    Node& slot = *card->parent();
    slot.setPosition(slot.position().turned(ring_->position(), degrees * kRadiansPerDegree));
  }
}

void ActiveEightLayer::onTouchItem(int place) {
  if (picks() >= kPicks) {
    if (cards_[place]->getItemId() >= 1) ItemNodeWithTouch::showInfo(cards_[place]->getItemId(), 1);
    return;
  }
  if (taken_[place]) return;
  taken_[place] = true;
  setNumLabel();
  const auto book = [place](const ActiveAwardMsg& reply) {
    if (!acceptedOrToast(reply.error())) takeBackPick(place);
  };
  server().GossipAward(
      place, onReply(this, book, [this, place](const ActiveAwardMsg& reply) { doAward(place, reply); }));
  GetPlayer()->SetExData(GossipItem1_Pos + picks() - 1, place);
  if (picks() == kPicks) GetPlayer()->updateActivity(kActivityGossip);
}

void ActiveEightLayer::doAward(int place, const ActiveAwardMsg& reply) {
  if (reply.error() != ERR_OK) {
    taken_[place] = false;
    return setNumLabel();
  }
  if (reply.items().empty()) return;
  const int itemId = static_cast<int>(reply.items(0).type());
  cards_[place]->setUserCard(true);
  cards_[place]->turnCard(itemId);
  ShareToFriendLayer::shareItem(itemId, touchPriority() - 1);
  readyToFly(itemId, cards_[place]);
  flyGroup();
  if (std::ranges::count_if(cards_, [](const auto& card) { return card->isShowCard(); }) < kPicks) return;
  everyFrame(false);
  once("reveal", kRevealSeconds, [this, reply] { showLastItem(reply); });
}

void ActiveEightLayer::showLastItem(const ActiveAwardMsg& reply) {
  if (reply.items_size() <= kCards - kPicks) return;
  int next = 1;
  for (const auto& card : cards_) {
    if (card->isShowCard() || next >= reply.items_size()) continue;
    card->setUserCard(false);
    card->turnCard(static_cast<int>(reply.items(next++).type()));
  }
}

}  // namespace game
