/*
 * Shows a friend's city from a copied snapshot and lets the visitor collect wood or stone from it.
 * A scene is made from a friend record and a city reply; init lays out the map, the buttons and
 * the friend's card, and freshHomeLayer fills the container with building nodes that are tagged
 * with their create ids. That id links the parts: a touch is resolved to an id, the id to a
 * building record, and the record to a collection, after which the container is filled again.
 * Moving on to the next friend asks the server for a city and replaces the whole scene.
 */
#include "Classes/Scene/City/FriendHomeLayer.h"

#include <ranges>

#include "Classes/Core/Hooks/City.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/Common/Items/RoundAvatar.h"
#include "Classes/Layers/Common/Maps/BuildingPicture.h"
#include "Classes/Layers/Common/Maps/HomeGlobal.h"
#include "Classes/Layers/Common/Maps/MapScene.h"
#include "Classes/Layers/Common/ResourceBar/ValueLayer.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/LayerManager.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Layers/Hero/HeroSelectLayer.h"
#include "Classes/Layers/Social/SocialNetworkLayer.h"
#include "Classes/Layers/Social/UserShotLayer.h"
#include "Classes/Object/Building/Bubble.h"
#include "Classes/Object/Building/Gains.h"
#include "Classes/Object/Building/ProductionBuilding.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/RecordLists.h"
#include "Classes/Rules/Buildings.h"
#include "Classes/Rules/Yields.h"
#include "Classes/Scene/City/HomeLayer.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kAvatarGround = 317,
  kAvatarPlace = 331,
  kGridPlace = 501,
  kCardPlace = 1029,
  kGoBack = 3000,
  kNextFriend = 3001,
  kFriendList = 3002,
  kCounterGround = 3003,
  kCounter = 3004,
};
// A building's node is tagged with its create id, whatever its value. That cannot clash with
// kBubbleTag, which is looked up one level deeper, among the children of a building's node.
enum Tag { kMapTag = 0, kContainerTag = 1, kCounterTag = 3, kBubbleTag = 6 };
enum Z { kPictureZ = 1, kBubbleZ = 2 };
constexpr int kTextGained = 2144;
constexpr int kOthersCity = 0;

const Handlers<FriendHomeLayer> handlers{
    {"FriendHomeLayer::controlCallBackGoBack", &FriendHomeLayer::controlCallBackGoBack},
    {"FriendHomeLayer::controlCallBackNextFriend", &FriendHomeLayer::controlCallBackNextFriend},
    {"FriendHomeLayer::controlCallBackMyFriend", &FriendHomeLayer::controlCallBackMyFriend}};
const FillHooks fill([] {
  hook::visitFriendCity = [](const FriendInfo& host, const CityInfoResult& city) {
    ReplaceScene(FriendHomeLayer::scene(host, city));
  };
  hook::isBuildingAt = [](Point place) {
    // If the player's own city is in the scene, its answer is final; the friend's city is asked
    // only when there is none.
    const auto* own = sceneChild<HomeLayer>(scene_tag::kCityMap);
    if (own) return touches().reaches(*own, place) && own->hasBuildingAt(place);
    const auto* visited = sceneChild<FriendHomeLayer>(scene_tag::kFriendCity);
    return visited && touches().reaches(*visited, place) && visited->hasBuildingAt(place);
  };
});

// The PlayerDataType that a visitor gets from the building.
std::optional<int> yieldOf(const DBBuild& building) {
  if (buildTypeOf(building) == BT_LUMBERYARD) return PDT_WOOD;
  if (buildTypeOf(building) == BT_MINES) return PDT_STONE;
  // An empty result has two effects: createBuildingNode leaves out the bubble, and
  // clientFriendCollect refuses with a toast.
  return {};
}

}  // namespace

Ref<Scene> FriendHomeLayer::scene(const FriendInfo& host, const CityInfoResult& city) {
  Ref<Scene> scene = MapScene::create();
  scene->add(create(host, city), 0, scene_tag::kFriendCity);
  // Drawn with the bar, whose plates lie over the avatar's frame.
  Rows().add(kAvatarGround, scene, {.z = scene_z::kResourceBar});
  addAtRow(kAvatarPlace, scene, createRoundAvatar(GetPlayer()->GetAvatarId()), scene_z::kResourceBar);
  scene->add(ValueLayer::create(), scene_z::kResourceBar, scene_tag::kResourceBar);
  return scene;
}

// The order matters here. host_ and city_ have to be set before the card and the buildings read
// them, and freshHomeLayer uses collectionsLeft_ and container_ without a check, so both must
// exist by then.
bool FriendHomeLayer::init(const FriendInfo& host, const CityInfoResult& city) {
  Layer::init();
  host_ = host;
  city_ = city;
  setTouch(TouchMode::Multi);

  const auto map = Sprite::create();
  map->setPicture(HomeGlobal::getInstance()->mapPicture());
  addOffCentre(*this, map, HomeGlobal::kMapRow, kMapTag);
  // The view moves the map sprite and not this layer, so the buttons and the card keep their
  // places while the city pans and zooms.
  view_.attach(*map, GetTable().component.row(HomeGlobal::kMapRow).scale);
  container_ = Node::create();
  container_->setSize(kCityGridSize);
  // As a child of the map the container follows each pan and zoom, and positions within it need no
  // correction for them.
  addOffCentre(*map, container_, kGridPlace, kContainerTag);

  rows_.addAll({kGoBack, kNextFriend, kFriendList}, this, {.priority = touchPriority() - 1});
  rows_.add(kCounterGround);
  collectionsLeft_ = rows_.add<Label>(kCounter, {.tag = kCounterTag});
  InitFriendInfoUI();
  freshHomeLayer();
  // A refresh can only change what the player's own state knows, namely the count and which
  // buildings are already collected. city_ stays as it was when the visit began.
  notices().observe(this, notice::kStateRead, [this] { freshHomeLayer(); });
  return true;
}

void FriendHomeLayer::InitFriendInfoUI() {
  const auto card = UserShotLayer::create();
  // The card receives a pointer to the member copy, which stays valid for as long as this layer
  // lives.
  card->setInfo(&host_);
  card->setTouchPriority(touchPriority());
  card->initBkg();
  card->initHead();
  card->initInfo();
  card->setHeadTouchTarget(
      this, [this] { create_heroselectWithitem(&host_.hero(), HeroSelectLayer::kPriority, false, false); });
  addAtRow(kCardPlace, this, card);
}

void FriendHomeLayer::freshHomeLayer() {
  // A negative count is shown as 0.
  collectionsLeft_->setText(std::to_string(std::max(GetPlayer()->GetCanCollectFriendCount(), 0)));
  // All nodes are made anew, so no pointer to a building's node or bubble may be kept across this
  // call. touched_ holds a create id for that reason and remains usable.
  container_->removeAll();
  for (const DBBuild& building : city_.citydata().buildings()) {
    // The anchor is the upper left corner, as getpointbyindex gives the upper left corner of the
    // cell. A larger footprint thus spreads to the right and downwards, the way
    // getBuildingKeyByPosIndex counts it.
    addAt(*container_, createBuildingNode(building), getpointbyindex(building.row(), building.col()), {0, 1},
          HomeBuildingContainer::zOf({building.row(), building.col()}), building.createid());
  }
}

Ref<Node> FriendHomeLayer::createBuildingNode(const DBBuild& building) {
  const Ref<Sprite> picture = createBuildingSprite(building.id());
  if (!picture) return nullptr;
  Ref<Node> node = Node::create();
  node->setSize(Size(kCityCell, kCityCell) * footprintCells(building.id()));
  standOnFootprint(*picture, building.id());
  node->add(picture, kPictureZ);
  const int createId = building.createid();
  // The bubble marks goods that can still be taken, so it needs both a yield and a building that
  // was not yet collected from this host.
  if (!yieldOf(building) || GetPlayer()->CheckBuildingHasCollected(hostId(), createId)) return node;

  // The callback keeps the create id and looks the record up again when it is tapped.
  const auto bubble = rows_.add(
      ProductionBuilding::kCanCollectBubble, node,
      {.z = kBubbleZ, .tag = kBubbleTag, .onTap = [this, createId] { clientFriendCollect(createId); }});
  // The layer itself passes taps on in onTouchesEnded, through tapBubble, so a finger that lands
  // on a bubble can still pan the map.
  leaveFingersToMap(*bubble);
  addAtRow(ProductionBuilding::kBubbleIconPlace, bubble,
           Sprite::create(itemIconPath(producedItem(functionRow(building.id())))));
  startBobbing(*bubble);
  return node;
}

Point FriendHomeLayer::getpointbyindex(int row, int col) const {
  // Rows count downwards from the top, while y grows upwards. With cells of 60 in a container 1200
  // high, row 2 and column 3 would give (180, 1080).
  return {col * kCityCell, container_->size().height - row * kCityCell};
}

const DBBuild* FriendHomeLayer::getFriendBuildingByCreateId(int createId) const {
  return firstWhere(city_.citydata().buildings(),
                    [=](const DBBuild& each) { return each.createid() == createId; });
}

int FriendHomeLayer::getBuildingKeyByPosIndex(int row, int col) const {
  const DBBuild* building = firstWhere(city_.citydata().buildings(), [=](const DBBuild& each) {
    // The sums are made in 64 bits, so a huge row or column in the record cannot overflow. The far
    // edge is exclusive: a side of 3 from row 4 covers rows 4, 5 and 6.
    const int64_t side = footprintCells(each.id());
    return row >= each.row() && row < each.row() + side && col >= each.col() && col < each.col() + side;
  });
  return building ? buildingKeyOf(*building) : -1;
}

int FriendHomeLayer::getTouchPointGridIndex(Point point) const {
  // This is the inverse of getpointbyindex: with cells of 60 and a height of 1200, the point (200,
  // 1050) falls in row 2, column 3. Rounding down comes before the conversion, because a point
  // slightly outside, at -0.2 cells, must become -1 and be refused; cutting off the fraction would
  // make it cell 0.
  const int row = truncated(std::floor((container_->size().height - point.y) / kCityCell));
  const int col = truncated(std::floor(point.x / kCityCell));
  return row >= 0 && row < MaxCityRow && col >= 0 && col < MaxCityCol ? getBuildPosIndexByRowAndCol(row, col)
                                                                      : -1;
}

void FriendHomeLayer::clientFriendCollect(int createId) {
  const DBBuild* building = getFriendBuildingByCreateId(createId);
  if (!building) return toast(" Error: Friend is Not Exit ");
  const std::optional<int> resource = yieldOf(*building);
  if (!resource) return toast(localText("this_build_cannot_be_collect"));
  const int gained = GetPlayer()->FriendCollect(hostId(), *building);
  // Without a gain the screen stays as it is, with no message from here.
  if (gained < 1) return;
  toastOnceDone(kTextGained, gained, itemName(*resource));
  const Node* node = container_->child(createId);
  // This has to happen before freshHomeLayer, which removes the bubble that is handed over here. A
  // building that shows no bubble passes null.
  setFlyingGoods(*resource, node ? node->child(kBubbleTag) : nullptr);
  flyGoods();
  freshHomeLayer();
}

void FriendHomeLayer::controlCallBackGoBack() { LayerManager::EnterMainLayer(); }

void FriendHomeLayer::controlCallBackNextFriend() {
  const int count = GetPlayer()->GetFriendsCount();
  if (count < 1) return toast(localText("have_not_friend_now"));
  // The index is raised before use: with five friends the first press leads to position 1, and
  // position 0 follows position 4. Comparing with >= also brings an index back into range after
  // the list has become shorter.
  if (++nextFriendIndex_ >= count) nextFriendIndex_ = 0;
  // The record is copied because the reply arrives later, when the friend list may have changed.
  // The index has moved on by then, so after a refused reply the next press tries the following
  // friend.
  const FriendInfo next = *GetPlayer()->GetFriend(nextFriendIndex_);
  server().GetCityInfo(kOthersCity, next.info().id(), onReply(this, [next](const CityInfoResult& city) {
                         if (acceptedOrToast(city.error())) ReplaceScene(scene(next, city));
                       }));
}

void FriendHomeLayer::controlCallBackMyFriend() {
  if (child(scene_tag::kSocial))
    removeChild(scene_tag::kSocial);
  else
    add(SocialNetworkLayer::create(), scene_z::kPage, scene_tag::kSocial);
}

std::optional<int> FriendHomeLayer::buildingAt(Point place) const {
  // A sign hangs over the building behind its own, so the uppermost is asked first.
  for (const Ref<Node>& building : std::views::reverse(container_->children())) {
    const Node* bubble = building->child(kBubbleTag);
    // The bubble is tested on its own, since it can reach beyond the area of its building. A hit
    // on either one gives the create id of the building.
    if (building->isHitAt(place) || (bubble && bubble->isHitAt(place))) return building->tag();
  }
  return {};
}

void FriendHomeLayer::onTouchesBegan(Touches touches) {
  for (const Touch* touch : touches) {
    // Only a finger that is alone on the map can choose a building. A second finger clears the
    // choice, so a pinch never ends in a collection.
    if (view_.track(*touch)) touched_ = view_.fingerCount() == 1 ? buildingAt(touch->location) : std::nullopt;
  }
}

void FriendHomeLayer::onTouchesEnded(Touches touches) {
  for (const Touch* touch : touches) {
    if (!view_.isTracked(*touch)) continue;
    view_.forget(touch->id);
    // The map follows a finger that pans, which therefore ends on the building where it began.
    if (!touched_ || !view_.isTap(*touch) || buildingAt(touch->location) != touched_) continue;
    // buildingAt has just found this id among the children, so the node exists, though its bubble
    // may be null. A bubble that takes the tap collects through its own callback; otherwise the
    // collection is started here, which also tells the player when the building yields nothing.
    if (!tapBubble(container_->child(*touched_)->child(kBubbleTag), touch->location))
      clientFriendCollect(*touched_);
  }
}

void FriendHomeLayer::onTouchesCancelled(Touches touches) {
  for (const Touch* touch : touches) view_.forget(touch->id);
}

void FriendHomeLayer::onExit() {
  // Fingers that are still down when the layer leaves are dropped, so their end is no longer
  // tracked and cannot count as a tap.
  view_.forgetAll();
  Layer::onExit();
}

}  // namespace game
