/*
 * Draws a player's card in separate pieces from the copy that setInfo stored. The pieces read that
 * copy when they are built, so a later setInfo does not change what is already drawn. The tap on
 * the head goes through a stored handler that can be set or cleared at any time.
 */
#include "Classes/Layers/Social/UserShotLayer.h"

#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Items/ItemNode.h"
#include "Classes/Layers/Common/Texts/TypedText.h"
#include "Classes/Layers/Hero/HeroSelectLayer.h"
#include "Classes/Object/Player/GamePlayer.h"

namespace game {
namespace {

using namespace engine;

using enum UserShotLayer::Row;
constexpr int kFirstVipBadge = 2435;

}  // namespace

int attributeOf(const UserInfo& player, PlayerDataType type) {
  // The type is an index into the list. A list of 3 values holds types 0 to 2, and type 3 gives 0
  // instead of reading past the end.
  return type < player.attributes().values_size() ? player.attributes().values(type) : 0;
}

Ref<Node> addGenderMark(Node& parent, int gender, int z) {
  // Any value other than PGD_MALE gets the female sign.
  return Rows().add(gender == PGD_MALE ? kMale : kFemale, &parent, {.z = z});
}

void showHeroOf(const FriendInfo& player) {
  create_heroselectWithitem(&player.hero(), HeroSelectLayer::kPriority, false, false);
}

void UserShotLayer::initBkg() { rows_.add(kBackground); }

void UserShotLayer::initHead() {
  const auto head = ItemNode::create(static_cast<int>(info_.hero().tableid()));
  addAtRow(kHeadPlace, this, head);
  const auto area = PictureItem::create([this] {
    if (onHead_) onHead_();
  });
  // The touch area has no picture of its own size to go by, so it takes the head's and is put in
  // the same place.
  area->setSize(head->size());
  addAtRow(kHeadPlace, addMenu(this), area);
  const int64_t heroLevel = GamePlayer::GetItemExData(&info_.hero(), HEDT_LEVEL);
  // A negative level leaves the label out; level 0 is still written.
  if (heroLevel >= 0) rows_.add(kHeroLevel, {.text = std::to_string(heroLevel)});
  addGenderMark(*this, info_.info().gender());
}

void UserShotLayer::initInfo() {
  const UserInfo& player = info_.info();
  addWithinBox(kName, this, player.name());
  rows_.add(kLevelCaption);
  addWithinBox(kLevel, this, std::to_string(attributeOf(player, PDT_LEVEL)));
  const int vipLevel = attributeOf(player, PDT_VIPLEVEL);
  // VIPLevel_1 gives icon 2435 and a level two above it 2437. Outside the range there is no badge.
  if (vipLevel >= VIPLevel_1 && vipLevel <= VIPLevel_10)
    addAtRow(kVipPlace, this, createIconSprite(kFirstVipBadge + vipLevel - VIPLevel_1));
}

void UserShotLayer::setHeadTouchTarget(const Object* target, std::function<void()> handler) {
  // Cleared first, so passing a null target or an empty handler switches the tap off.
  onHead_ = nullptr;
  if (target && handler) onHead_ = guard(target, std::move(handler));
}

}  // namespace game
