/*
 * Runs the forge, where the player picks a weapon and raises its level for silver. The info page
 * leads to the forge page, whose slot opens a list; the choice comes back through
 * `showSelectEnhanceGoods`. `ControlButtonCallBackForgeEnhance_1` sends the request,
 * `enhanceSuccess` plays the blow, and `showEnhanceResult` then writes the old and new values. The
 * methods share `selectedId_`, the chosen piece, and `shownLevel_`, the level that the page stands
 * for. They find the page's parts by tag in the top frame, so the forge page must be on top when
 * they draw.
 */
#include "Classes/Object/Building/SmithyBuilding.h"

#include "Classes/Core/Durations.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/City/EnhanceGoodsLayer.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/City/ServiceHelpers.h"
#include "Classes/Layers/Common/Toolkit/BlockLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/SkeletonAnimation.h"
#include "Classes/Object/Building/BuildingEntityFactory.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/HeroValues.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/VIPHelper.h"
#include "engine/base/Notices.h"
#include "engine/draw/ColorLayer.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

using enum SmithyBuilding::Row;
enum Tag {
  kCoolDownTag = 8,
  kSlotTag = 10,
  kCellTag = 11,
  kPieceNameTag = 12,
  kWearerTag = 13,
  kHintTag = 14,
  kBeforeTag = 15,
  kAfterTag = 16,
  kCostTag = 17
};
enum Text {
  kTextHint = 1476,
  kTextValues = 1740,
  kTextName = 1742,
  kTextChances = 1764,
  kTextChance = 1765,
  kTextSecondChance = 1766,
  kTextQuenchToGoOn = 2118
};
constexpr int kForgeIcon = 2474;
constexpr Color kGainColor{0, 255, 0};

constexpr Point kAnvil{478, 283};
constexpr int kBlowZ = 10000, kBlowSound = 86, kBlowShade = 100;
constexpr double kBlowSeconds = 1;
// Gains outside this range get no critical mark. The number is also part of a picture's file name,
// so a wider range needs more pictures.
constexpr int kLeastCritical = 2, kMostCritical = 5;

const BuildingClass<SmithyBuilding> kind{BT_SMITHY};
const Handlers<SmithyBuilding> handlers{
    {"SmithyBuilding::ControlButtonCallBackForgeLevelUp", &SmithyBuilding::levelupBuildUI},
    {"SmithyBuilding::ControlButtonCallBackForgeLevelUpConfirm", &SmithyBuilding::buildLevelUp},
    {"SmithyBuilding::ControlButtonCallBackForgeEnhance", &SmithyBuilding::ControlButtonCallBackForgeEnhance},
    {"SmithyBuilding::ControlButtonCallBackForgeEnhance_1",
     &SmithyBuilding::ControlButtonCallBackForgeEnhance_1},
    {"SmithyBuilding::ControlButtonCallBackSelectEnhanceGoods",
     &SmithyBuilding::ControlButtonCallBackSelectEnhanceGoods},
    {"SmithyBuilding::ControlButtonCallBackResetEnhanceTime",
     &SmithyBuilding::ControlButtonCallBackResetEnhanceTime}};

int itemIdOf(const DBItem& piece) { return static_cast<int>(piece.tableid()); }

void addHint(Node& slot) {
  // The hint wraps within half the slot: a slot 200 wide gives a box of 100.
  Rows().add(kHint, &slot,
             {.text = localText(kTextHint), .box = Size(slot.size().width / 2, 0), .tag = kHintTag});
}

// The word slams down as the hammer strikes, and the number of levels follows it.
void addCriticalMark(Node& stage, int gain) {
  const auto word = Sprite::create("SmithyBuildingEffect/CritChar_1.png");
  const auto number = Sprite::create(formatText("SmithyBuildingEffect/CritNumber_%d.png", gain));
  // The mark needs both pictures; if either is missing, the blow plays without it.
  if (!word || !number) return;
  for (Sprite* part : {word.get(), number.get()}) part->setVisible(false);
  word->setScale(6);
  number->setScale(0.8f);
  addAt(stage, word, kAnvil + Point(-20, 20));
  addAt(stage, number, kAnvil + Point(240, 100));
  // The word appears after 0.4 seconds at (458, 303) and within 0.08 seconds moves to (618, 383),
  // shrinking from scale 6 to 1.5. The number appears beside it at 0.48 seconds, well before the
  // stage goes at `kBlowSeconds`.
  word->run(act::seq{
      act::wait(0.4), act::show(),
      act::expIn(act::together{act::moveTo(0.08, kAnvil + Point(140, 100)), act::scaleTo(0.08, 1.5f)}),
      act::on(number, act::show())});
}

// The show runs on its own shade, so that its blocker ends even if the smithy goes.
void _showEnhanceSuccessEffect(int gain, std::function<void()> onEnd) {
  const auto stage = ColorLayer::create({0, 0, 0}, kBlowShade);
  stage->add(BlockLayer::create(std::numeric_limits<int>::min()));
  for (const char* part : {"start", "hit"}) {
    // Each part needs a .json and an .atlas with the same stem. Both parts are started together.
    const std::string file = std::string("SmithyBuildingEffect/effect_zhuangbeiqianghua_") + part;
    addAt(*stage, SkeletonAnimation::createPlaying(file + ".json", file + ".atlas", true), kAnvil);
  }
  if (gain >= kLeastCritical && gain <= kMostCritical) addCriticalMark(*stage, gain);
  // `onEnd` comes before the stage removes itself, so the result is on the page by the time the
  // shade lifts and touches pass again.
  stage->run(act::seq{act::wait(kBlowSeconds), act::call(std::move(onEnd)), act::removeSelf()});
  showOnScene(stage, kBlowZ);
  playSound(kBlowSound);
}

}  // namespace

bool SmithyBuilding::init(const BuildingEntityData& data) {
  if (!BuildingEntity::init(data) || record().buildType != BT_SMITHY) return false;
  if (isBuilt()) bubble_ = addBubble({.icon = TableHelper::IconPath(kForgeIcon)});
  return true;
}

void SmithyBuilding::update(float) {
  if (!isBuilt()) return;
  const bool ready = GetPlayer()->checkSmithyStrengthenCount(createId());
  bubble_->setVisible(ready);
  // The countdown is locked exactly when the bubble is hidden.
  enhanceCountDown(!ready);
}

std::string SmithyBuilding::_enhanceHitRatingString(int tableId) {
  std::string text = localText(kTextChances);
  int levels = 0, parts = 0;
  // Levels count from 1 and rows from 0. `levels` counts each entry, `parts` only those shown. For
  // rates of 7000, 0, 2500 and 500 the text gets 70 percent for 1 level, 25 for 3 and 5 for 4; the
  // 25 uses the second wording, being the second part shown.
  for (const int chance : GetTable().enhanceRule.row(GetTable().building.row(tableId).level - 1).hitRate) {
    ++levels;
    if (chance >= 1) text += localText(++parts == 2 ? kTextSecondChance : kTextChance, chance / 100, levels);
  }
  return text;
}

void SmithyBuilding::openBuildNodeUI() {
  const BuildingFrame frame = openInfoFrame();
  if (!frame) return;
  frame.addPicture(kPicture);
  frame.addDescription(kDescription);
  frame.add(kChances, {.text = _enhanceHitRatingString(tableId())});
  frame.add(kOpenForge);
  frame.addLevelUpButton(kLevelUp);
}

void SmithyBuilding::levelupBuildUI() {
  const BuildingFrame frame = openLevelUpFrame();
  if (!frame) return;
  frame.addPicture(kPicture);
  // Takes the table id from the frame, not from the building, to show the chances after the
  // level-up.
  frame.add(kChances, {.text = _enhanceHitRatingString(frame.tableId())});
  frame.add(kConfirm);
}

void SmithyBuilding::ControlButtonCallBackForgeEnhance() {
  notices().post(notice::kGuideClose);
  const BuildingFrame frame = openSubFrame({kForgeGround});
  if (!frame) return;
  // A new forge page starts empty, so a piece chosen on an earlier one must not be enhanced from
  // it. The zeros below stand until a piece is chosen and `update` writes the clock.
  selectedId_.reset();
  const auto slot = frame.add(kSlot, {.tag = kSlotTag});
  addHint(*slot);
  frame.add(kValuesBefore, {.tag = kBeforeTag});
  frame.add(kValuesAfter, {.tag = kAfterTag});
  frame.add(kCoolDown, {.text = clockText(0), .tag = kCoolDownTag});
  for (const int row : {kArrow, kEnhance, kQuench, kCostCaption}) frame.add(row);
  frame.add(kSilverIcon, {.picture = itemIconPath(PDT_MONEY)});
  frame.add(kCost, {.text = "0", .tag = kCostTag});
}

void SmithyBuilding::ControlButtonCallBackSelectEnhanceGoods() {
  notices().post(notice::kGuideClose);
  if (const BuildingFrame frame = openSubFrame())
    frame.addPage(EnhanceGoodsLayer::create(
        WEAPON, guard(this, [this](const DBItem& piece) { showSelectEnhanceGoods(piece); })));
}

const DBItem* SmithyBuilding::selectedPiece() const {
  // Only the id is kept, and the piece is looked up at each use, since it can leave the bag in the
  // meantime. Callers must be ready for null.
  return selectedId_ ? GetPlayer()->GetBagItem(EQUIP, *selectedId_) : nullptr;
}

void SmithyBuilding::showSelectEnhanceGoods(const DBItem& piece) {
  selectedId_ = piece.id();
  // The list has to close first: `showPiece` and `showValues` write to the top frame, which until
  // then is the list and not the forge page.
  frameStack().commonFrameBack();
  showPiece(piece);
  showValues(kBeforeTag, itemIdOf(piece), enhanceLevelOf(piece));
  // Values after enhancing belong to the piece that was shown before.
  if (Node* after = topFrameChild(kAfterTag)) after->removeAll();
}

void SmithyBuilding::refreshFrame(BuildCommonFrameLayer& frame) {
  BuildingEntity::refreshFrame(frame);
  if (!selectedId_ || !topFrameChild(kSlotTag)) return;
  const DBItem* piece = selectedPiece();
  if (!piece) return forgetSelection();
  // `enhanceSuccess` stores the new level before the blow plays, so a refresh during the show
  // finds no difference and does not give the result away. A level changed in some other way
  // redraws the page and clears the old result.
  if (const int level = enhanceLevelOf(*piece); level != shownLevel_) {
    showPiece(*piece);
    showValues(kBeforeTag, itemIdOf(*piece), level);
    topFrameChild(kAfterTag)->removeAll();
  }
}

// Brings the forge page back to its empty state. The holders and the slot are used without a test,
// so the forge page must be on top, which `refreshFrame` has checked.
void SmithyBuilding::forgetSelection() {
  selectedId_.reset();
  for (const int tag : {kBeforeTag, kAfterTag}) topFrameChild(tag)->removeAll();
  if (auto* cost = topFrameChild<Label>(kCostTag)) cost->setText("0");
  Node* slot = topFrameChild(kSlotTag);
  for (const int tag : {kCellTag, kPieceNameTag, kWearerTag}) slot->removeChild(tag);
  addHint(*slot);
}

void SmithyBuilding::showPiece(const DBItem& piece) {
  shownLevel_ = enhanceLevelOf(piece);
  if (auto* cost = topFrameChild<Label>(kCostTag))
    cost->setText(std::to_string(GetPlayer()->getEnhanceCost(piece)));
  Node* slot = topFrameChild(kSlotTag);
  if (!slot) return;
  // What the last piece left in the slot goes first, or the new cell and texts would lie over it.
  // On the first choice that is only the hint.
  for (const int tag : {kCellTag, kPieceNameTag, kWearerTag, kHintTag}) slot->removeChild(tag);
  addAtRow(kCellPlace, slot, createPieceCell(itemIdOf(piece)), 0, kCellTag);
  const Rows rows(this);
  const Size line(slot->size().width, 0);
  rows.add(kName, slot,
           {.text = localText(kTextName, itemName(itemIdOf(piece)), enhanceLevelOf(piece)),
            .box = line,
            .tag = kPieceNameTag});
  if (const std::string wearer = wearerText(piece); !wearer.empty())
    rows.add(kWearer, slot, {.text = wearer, .box = line, .tag = kWearerTag});
}

void SmithyBuilding::showValues(int holderTag, int itemId, int level, std::optional<Color> color) {
  Node* holder = topFrameChild(holderTag);
  if (!holder) return;
  // The holder is emptied first, so it has one line of values at most.
  holder->removeAll();
  Rows(this).add(
      kValues, holder,
      {.text = localText(kTextValues, level, GetEquipAttrUTF8(itemId, level, false)), .color = color});
}

void SmithyBuilding::enhanceCountDown(bool locked) {
  auto* label = topFrameChild<Label>(kCoolDownTag);
  if (!label) return;
  label->setText(clockText(GetPlayer()->getForgeSecondsLeft(createId())));
  // The colour follows the lock, not the clock: a forge that is still cooling but can be used
  // shows its remaining time in the ordinary colour.
  label->setColor(locked ? kLackingColor : Color());
}

void SmithyBuilding::ControlButtonCallBackForgeEnhance_1() {
  GamePlayer& player = *GetPlayer();
  if (!selectedId_) return toast(localText("homelayer_select_enhance_equip_first"));
  // Asks only when the forge is locked and quenching has a price. Agreeing just quenches, so the
  // player must tap again to enhance. In the other cases the request goes out, and the guide
  // closes only if `EquipEnhance` returns true.
  if (const int gold = player.getResetEnhanceTimeMoney(createId());
      gold >= 1 && !player.checkSmithyStrengthenCount(createId()))
    return askOnScene(localText(kTextQuenchToGoOn, gold), guard(this, [this] { resetEnhanceTimeConfirm(); }));
  if (player.EquipEnhance(key(), static_cast<int64_t>(*selectedId_), {this, this}))
    notices().post(notice::kGuideClose);
}

void SmithyBuilding::enhanceSuccess(int newLevel) {
  // The exchange keeps the old level for the result while the new one is stored. From 7 to 10 the
  // gain is 3, which brings the critical mark; from 7 to 8 it is 1 and there is none. The
  // subtraction is done in 64 bits, so it cannot overflow.
  const int oldLevel = std::exchange(shownLevel_, newLevel);
  _showEnhanceSuccessEffect(saturate(int64_t{newLevel} - oldLevel),
                            guard(this, [this, oldLevel] { showEnhanceResult(oldLevel); }));
}

void SmithyBuilding::showEnhanceResult(int oldLevel) {
  const DBItem* piece = selectedPiece();
  // The piece may have left the bag while the blow was playing.
  if (!piece) return;
  showPiece(*piece);
  // The left side must be given the old level, because the piece already has the new one.
  showValues(kBeforeTag, itemIdOf(*piece), oldLevel);
  showValues(kAfterTag, itemIdOf(*piece), enhanceLevelOf(*piece), kGainColor);
}

void SmithyBuilding::ControlButtonCallBackResetEnhanceTime() {
  const int gold = GetPlayer()->getResetEnhanceTimeMoney(createId());
  // A forge that is only warm cannot be quenched, so the player is not asked.
  if (gold < 1 || GetPlayer()->checkSmithyStrengthenCount(createId()))
    return toast(localText("homelayer_donot_need_reset_enhance_time"));
  askOnScene(formatText("%s%d%s", localText("homelayer_do_you_confirm"), gold,
                        localText("homelayer_reset_enhance_time")),
             guard(this, [this] { resetEnhanceTimeConfirm(); }));
}

void SmithyBuilding::resetEnhanceTimeConfirm() const { GetPlayer()->RecoverStrengthenCount(key()); }

}  // namespace game
