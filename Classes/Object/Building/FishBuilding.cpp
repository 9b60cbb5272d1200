/*
 * Runs the fishing at the pond, from the choice of a cast to the show of the catch. The frame
 * offers a button, a price and a waiting time for each cast, found again later by their tags, and
 * update() keeps the times current. A cast goes to the player's model, whose answer comes back
 * through fishSuccess() and starts the show. The show plays on the scene and not in the frame, and
 * touches the frame only to switch between the waiting and the pulling angler.
 */
#include "Classes/Object/Building/FishBuilding.h"

#include "Classes/Core/Durations.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/City/ServiceHelpers.h"
#include "Classes/Layers/Common/Items/HeroCard.h"
#include "Classes/Layers/Common/Items/ItemNode.h"
#include "Classes/Layers/Common/Toolkit/BlockLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/SkeletonAnimation.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "Classes/Object/Building/BuildingEntityFactory.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "engine/draw/ColorLayer.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

using enum FishBuilding::Row;
enum Tag { kWaitingTag = 27, kPullingTag = 28 };
// The badge and the time may share a tag, since the badge is a child of the button and the time a
// child of its block.
enum TagInside { kBadgeTag = 1, kTimeTag = 1, kTimeCaptionTag = 2, kFreeNowTag = 3 };
enum Text { kTextCaught = 1775, kTextCaughtFormula = 1875 };

// The rows of the currency's icon and of the price follow that of the button.
struct Cast {
  // For the silver cast the button has row 977, so the icon is read from 978 and the price from
  // 979. A new cast needs three rows in succession.
  int kind, buttonRow, buttonTag, timeRow, timeTag;
};
constexpr Cast kCasts[] = {{FishSilver, kCastSilver, 33, 986, 30},
                           {FishGold, kCastGold, 34, 987, 31},
                           {FishNet, kCastNet, 35, 988, 32}};

struct Scenery {
  const char* name;
  int row, tag = Node::kNoTag;
};
// Both anglers are added at the same place, and showAngler() lets one of them be seen at a time.
constexpr Scenery kScenery[] = {{"effect_diaoyujiemian", 955},
                                {"hudie01", 956},
                                {"hudie02", 957},
                                {"qingwa1", 958},
                                {"qingwa2", 959},
                                {"xiaoniao", 961},
                                {"effect_diaoyu_01", kAnglerPlace, kWaitingTag},
                                {"effect_diaoyu_02", kAnglerPlace, kPullingTag}};

constexpr int kCatchPriority = -7502, kSharePriority = -7503, kCatchZ = 10000;
constexpr int kCatchSound = 187, kShadeOpacity = 200;
constexpr Point kCentre{480, 320};
constexpr Rect kEffectFrame{0, 0, 128, 128};
constexpr int kSmokeFrames = 5, kLightFrames = 18;
constexpr float kEffectFrameSeconds = 0.15f, kLightScale = 6;
// Paces the toasts and also sets how long the stage waits for them, so that the last one has its
// time before the stage goes.
constexpr double kSecondsPerItem = 2.5;
// Several items stand side by side, and a long row of them shrinks to this size.
constexpr Size kLargestCatch{900, 520};
constexpr float kCatchGap = 24;
constexpr Point kBelowToasts{0, -48};

const BuildingClass<FishBuilding> kind{BT_FISHPONDS};
const Handlers<FishBuilding> handlers{
    {"FishBuilding::ControlButtonCallBackFishUseSilver", [](FishBuilding& pond) { pond.fish(FishSilver); }},
    {"FishBuilding::ControlButtonCallBackFishUseGold", [](FishBuilding& pond) { pond.fish(FishGold); }},
    {"FishBuilding::ControlButtonCallBackFishUseNet", [](FishBuilding& pond) { pond.fish(FishNet); }}};

Ref<Sprite> addSprite(Node& parent, const char* file, Point position) {
  Ref<Sprite> sprite = Sprite::create();
  // Without a file the sprite starts with no picture; the smoke brings its own frames.
  if (file) sprite->setPicture(pictures().get(file));
  addAt(parent, sprite, position);
  return sprite;
}

Ref<Node> createCatch(int itemId) {
  const itemRecord& item = GetTable().item.row(itemId);
  // Heroes and their pieces are drawn as hero cards, other items as plain item nodes.
  if (item.bag == HERO || item.bag == PIECE) return create_hero_card(kHeroCardRow, itemId, 0, 1);
  return ItemNode::create(itemId);
}

void showFishChest(Node& shade, const std::vector<int>& itemIds) {
  shade.setVisible(true);
  const auto chest = addSprite(shade, "FishingEffect/box_2.png", kCentre);
  const auto light = addSprite(*chest, "FishingEffect/guangdian_1.png", chest->size().center());
  light->setScale(kLightScale);
  light->run(act::forever(HomeLayerHelper::createAnimateByImageName("FishingEffect/guangdian", kLightFrames,
                                                                    kEffectFrameSeconds, kEffectFrame)));
  const auto haul = Node::create();
  addAt(*chest, haul, chest->size().center() + kBelowToasts);
  // Starting at minus one gap cancels the one too many that the loop adds. Sizes count double
  // because the items grow to twice their size: two items 100 wide give -24 + 224 + 224 = 424.
  float width = -kCatchGap, height = 0;
  for (const int itemId : itemIds) {
    const Ref<Node> caught = createCatch(itemId);
    addAt(*haul, caught, {});
    width += 2 * caught->boundingBox().width + kCatchGap;
    height = std::max(height, 2 * caught->boundingBox().height);
  }
  float left = -width / 2;
  for (const Ref<Node>& caught : haul->children()) {
    // The width before growing is half of the final one, which makes it the distance from the left
    // edge to the centre. For two items 100 wide, left starts at -212, and the centres come to
    // -112 and 112.
    const float halfWidth = caught->boundingBox().width;
    caught->run(act::together{act::scaleBy(1, 2), act::sineOut(act::moveTo(1, {left + halfWidth, 0}))});
    left += 2 * halfWidth + kCatchGap;
  }
  // The larger excess decides, and the 1 keeps a small catch from being enlarged. A haul 1800 wide
  // and of moderate height is shown at half size.
  haul->setScale(1 / std::max({1.0f, width / kLargestCatch.width, height / kLargestCatch.height}));

  // Toasts lie on each other, so each item has its turn.
  for (double delay = 0; const int itemId : itemIds) {
    const int text = GetTable().item.row(itemId).type == FORMULA ? kTextCaughtFormula : kTextCaught;
    // The waits all start together, so the delays are counted from the opening of the chest: 0,
    // 2.5 and 5 seconds for three items.
    chest->run(
        act::seq{act::wait(delay), act::call([text, itemId] { toastSuccess(text, itemName(itemId)); })});
    delay += kSecondsPerItem;
  }
}

}  // namespace

bool FishBuilding::init(const BuildingEntityData& data) {
  return BuildingEntity::init(data) && record().buildType == BT_FISHPONDS;
}

void FishBuilding::openBuildNodeUI() {
  const BuildingFrame frame = openFullFrame(FrameSpec::kPondRoot);
  if (!frame) return;
  for (const Scenery& part : kScenery) {
    const std::string file = std::string("FishingEffect/") + part.name;
    addAtRow(part.row, frame.content(),
             SkeletonAnimation::createPlaying(file + ".json", file + ".atlas", true), 0, part.tag);
  }
  // Both anglers are visible when added, so one has to be hidden before the frame is first seen.
  showAngler(false);
  const Rows rows(this);
  for (const Cast& cast : kCasts) {
    const maincardRecord& price = GetTable().card.row(cast.kind);
    frame.add(cast.buttonRow, {.tag = cast.buttonTag});
    frame.add(cast.buttonRow + 1, {.picture = itemIconPath(price.costType)});
    frame.add(cast.buttonRow + 2, {.text = std::to_string(price.costAmount)});
    const auto block = Node::create();
    // The block carries the tag by which update() finds it, and its three parts have the same tags
    // in every block.
    addAtRow(cast.timeRow, frame.content(), block, 0, cast.timeTag);
    rows.add(kTime, block, {.tag = kTimeTag});
    rows.add(kTimeCaption, block, {.tag = kTimeCaptionTag});
    rows.add(kFreeNow, block, {.tag = kFreeNowTag});
  }
  showAffordableCasts();
  // Fills in the times at once, so that the frame does not open with the bare texts of the rows.
  update(0);
}

void FishBuilding::update(float) {
  for (const Cast& cast : kCasts) {
    const Node* block = topFrameChild(cast.timeTag);
    // Without the pond's frame on top there is no block to fill, and the other casts need not be
    // tried.
    if (!block) return;
    // The result is used as the time still to wait, not as a yes or no: 0 shows the free-now text
    // and hides the time with its caption, more than 0 does the reverse.
    const int wait = GetPlayer()->isFishFree(cast.kind);
    if (auto* time = block->child<Label>(kTimeTag)) time->setText(clockText(wait));
    for (const Ref<Node>& part : block->children())
      part->setVisible(part->tag() == kFreeNowTag ? wait == 0 : wait > 0);
  }
}

void FishBuilding::refreshFrame(BuildCommonFrameLayer& frame) {
  BuildingEntity::refreshFrame(frame);
  // What the player can afford may have changed with his stores, so the badges are counted anew.
  showAffordableCasts();
}

void FishBuilding::showAffordableCasts() const {
  for (const Cast& cast : kCasts)
    showCountOn(topFrameChild(cast.buttonTag), GetPlayer()->canFishCount(cast.kind), kBadgeTag);
}

void FishBuilding::showAngler(bool pulling) {
  // The show may end after the frame was closed, so either angler may be missing.
  if (Node* angler = topFrameChild(kWaitingTag)) angler->setVisible(!pulling);
  if (Node* angler = topFrameChild(kPullingTag)) angler->setVisible(pulling);
}

void FishBuilding::fish(int kind) {
  // The catch is not known beforehand, so there must be room for one more in each bag that is
  // tried here. The first full bag ends the attempt before anything is requested.
  for (const int bag : {HERO, PIECE, CARRY, EQUIP}) {
    if (!HomeLayerHelper::checkBagSpace(bag, 1)) return;
  }
  GetPlayer()->CityFish(key(), kind, {this, this});
}

// The show runs on its own blocker, so that it ends even if the pond goes.
void FishBuilding::showFishEffect(const std::vector<int>& itemIds) {
  const auto stage = BlockLayer::create(kCatchPriority);
  const auto shade = ColorLayer::create({0, 0, 0}, kShadeOpacity);
  // The shade is there from the start but stays hidden until the closed chest has had its turn.
  shade->setVisible(false);
  stage->add(shade);
  showOnScene(stage, kCatchZ);
  playSound(kCatchSound);
  showAngler(true);

  const auto chest = addSprite(*stage, "FishingEffect/box_1.png", kCentre);
  chest->setVisible(false);
  const Action smoke = HomeLayerHelper::createAnimateByImageName("FishingEffect/smoke", kSmokeFrames,
                                                                 kEffectFrameSeconds, kEffectFrame);
  // The smoke grows to double size in just the time that its frames take, then hides.
  addSprite(*stage, nullptr, kCentre)
      ->run(act::together{act::seq{smoke, act::hide()}, act::scaleBy(smoke.duration(), 2)});
  // Four swings there and back of 0.1 seconds make 0.4. With the jump of 0.5 the chest needs 0.9
  // seconds, which fits into the wait of 1 beside it.
  const Action rattle = act::times(4, act::seq{act::rotateTo(0.05, -5), act::rotateTo(0.05, 5)});
  // The opened chest appears after 0.25 + 1 seconds. With two items the stage then waits 5 more,
  // puts the angler back, offers the items for sharing and removes itself last.
  stage->run(act::seq{act::wait(0.25),
                      act::together{act::on(chest, act::seq{act::show(), act::jumpBy(0.5, {0, 20}, 20, 1),
                                                            rattle, act::hide()}),
                                    act::wait(1)},
                      act::call([shade, itemIds] { showFishChest(*shade, itemIds); }),
                      act::wait(kSecondsPerItem * static_cast<double>(itemIds.size())),
                      act::call(guard(this, [this] { showAngler(false); })), act::call([itemIds] {
                        for (const int itemId : itemIds)
                          ShareToFriendLayer::shareItem(itemId, kSharePriority);
                      }),
                      act::removeSelf()});
}

}  // namespace game
