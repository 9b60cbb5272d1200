#include "Classes/Object/Building/SmithyBuilding.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Layers/City/EnhanceGoodsLayer.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/City/ServiceHelpers.h"
#include "Classes/Layers/Common/BlockLayer.h"
#include "Classes/Layers/Common/PopUps.h"
#include "Classes/Layers/Common/SkeletonAnimation.h"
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

enum Row {
  kPicture = 650,
  kDescription = 651,
  kOpenForge = 652,
  kLevelUp = 653,
  kSlot = 654,
  kHint = 655,
  kValuesBefore = 656,
  kValues = 657,
  kName = 658,
  kWearer = 659,
  kValuesAfter = 660,
  kArrow = 662,
  kEnhance = 663,
  kQuench = 664,
  kSilverIcon = 665,
  kCost = 666,
  kConfirm = 670,
  kCellPlace = 675,
  kChances = 677,
  kCoolDown = 678,
  kCostCaption = 679,
  kForgeGround = 808,
};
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
enum Slot { kLockSlot = 0, kStampSlot = 1, kHeatSlot = 2 };
enum Constant { kSecondsPerBlow = 14, kSpareSeconds = 15 };
constexpr int kForgeIcon = 2474;
constexpr Color kGainColor{0, 255, 0};

constexpr Point kAnvil{478, 283};
constexpr int kBlowZ = 10000, kBlowSound = 86, kBlowShade = 100;
constexpr double kBlowSeconds = 1;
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

const equipmentsRecord& equipmentOf(const DBItem& piece) {
  return GetTable().equipment.row(GetTable().item.row(itemIdOf(piece)).linkId);
}

int enhanceCost(const DBItem& piece) {
  const equipmentsRecord& equipment = equipmentOf(piece);
  return saturate(equipment.enhanceBaseCost + int64_t{equipment.enhanceStepCost} * enhanceLevelOf(piece));
}

// The word slams down as the hammer strikes, and the number of levels follows it.
void addCriticalMark(Node& stage, int gain) {
  const auto word = Sprite::create("SmithyBuildingEffect/CritChar_1.png");
  const auto number = Sprite::create(formatText("SmithyBuildingEffect/CritNumber_%d.png", gain));
  if (!word || !number) return;
  for (Sprite* part : {word.get(), number.get()}) part->setVisible(false);
  word->setScale(6);
  number->setScale(0.8f);
  addAt(stage, word, kAnvil + Point(-20, 20));
  addAt(stage, number, kAnvil + Point(240, 100));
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
    const std::string file = std::string("SmithyBuildingEffect/effect_zhuangbeiqianghua_") + part;
    addAt(*stage, SkeletonAnimation::createPlaying(file + ".json", file + ".atlas", true), kAnvil);
  }
  if (gain >= kLeastCritical && gain <= kMostCritical) addCriticalMark(*stage, gain);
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
  const bool ready = checkSmithyStrengthenCount();
  bubble_->setVisible(ready);
  enhanceCountDown(!ready);
}

int64_t SmithyBuilding::Forge::secondsLeft() const { return heat > 0 ? stamp + heat - global().now() : 0; }

SmithyBuilding::Forge SmithyBuilding::forge() const {
  const DBBuild* smithy = GetPlayer()->GetBuildingByCreateId(createId());
  if (!smithy) return {};
  return {slotOf(*smithy, kLockSlot) == 1, slotOf(*smithy, kStampSlot), slotOf(*smithy, kHeatSlot)};
}

void SmithyBuilding::setForge(const Forge& forge) {
  GetPlayer()->setBuildExdataByCreateIdAndIndex(createId(), kLockSlot, forge.locked);
  GetPlayer()->setBuildExdataByCreateIdAndIndex(createId(), kStampSlot, forge.stamp);
  GetPlayer()->setBuildExdataByCreateIdAndIndex(createId(), kHeatSlot, forge.heat);
}

bool SmithyBuilding::checkSmithyStrengthenCount() {
  const Forge state = forge();
  if (!state.locked && state.stamp == 0 && state.heat == 0) return true;
  const int64_t elapsed = global().now() - state.stamp;
  if (elapsed >= state.heat) {
    setForge({});
    return true;
  }
  if (state.locked) return false;
  if (const int step = TableHelper::getConstValue(kSecondsPerBlow); step > 0 && elapsed >= step) {
    const int64_t cooled = elapsed - elapsed % step;
    setForge({false, state.stamp + cooled, state.heat - cooled});
  }
  return true;
}

void SmithyBuilding::heatForge() {
  Forge state = forge();
  const int64_t step = TableHelper::getConstValue(kSecondsPerBlow);
  if (state.heat == 0) state.stamp = global().now();
  state.heat += step;
  state.locked = state.secondsLeft() >= step * VIPHelper::GetExDataAddition(EquipEnhanceCount) +
                                            TableHelper::getConstValue(kSpareSeconds);
  setForge(state);
}

int SmithyBuilding::getResetEnhanceTimeMoney() {
  checkSmithyStrengthenCount();
  const int minutes = saturate(forge().secondsLeft() / kSecondsInMinute);
  return minutes > 0 ? minutes + 1 : 0;
}

std::string SmithyBuilding::_enhanceHitRatingString(int tableId) {
  std::string text = dictionaryText(kTextChances);
  int levels = 0, parts = 0;
  for (const int chance : GetTable().enhanceRule.row(GetTable().building.row(tableId).level - 1).hitRate) {
    ++levels;
    if (chance >= 1)
      text += dictionaryText(++parts == 2 ? kTextSecondChance : kTextChance, chance / 100, levels);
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
  frame.add(kChances, {.text = _enhanceHitRatingString(frame.tableId())});
  frame.add(kConfirm);
}

void SmithyBuilding::ControlButtonCallBackForgeEnhance() {
  notices().post(notice::kGuideClose);
  const BuildingFrame frame = openSubFrame({kForgeGround});
  if (!frame) return;
  selectedId_.reset();
  const auto slot = frame.add(kSlot, {.tag = kSlotTag});
  Rows(this).add(
      kHint, slot,
      {.text = dictionaryText(kTextHint), .box = Size(slot->size().width / 2, 0), .tag = kHintTag});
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
  return selectedId_ ? GetPlayer()->GetBagItem(EQUIP, *selectedId_) : nullptr;
}

void SmithyBuilding::showSelectEnhanceGoods(const DBItem& piece) {
  selectedId_ = piece.id();
  frameStack().commonFrameBack();
  showPiece(piece);
  showValues(kBeforeTag, itemIdOf(piece), enhanceLevelOf(piece));
  if (Node* after = topFrameChild(kAfterTag)) after->removeAll();
}

void SmithyBuilding::showPiece(const DBItem& piece) {
  if (auto* cost = topFrameChild<Label>(kCostTag)) cost->setText(std::to_string(enhanceCost(piece)));
  Node* slot = topFrameChild(kSlotTag);
  if (!slot) return;
  for (const int tag : {kCellTag, kPieceNameTag, kWearerTag, kHintTag}) slot->removeChild(tag);
  addAtRow(kCellPlace, slot, createPieceCell(itemIdOf(piece)), 0, kCellTag);
  const Rows rows(this);
  const Size line(slot->size().width, 0);
  rows.add(kName, slot,
           {.text = dictionaryText(kTextName, itemName(itemIdOf(piece)), enhanceLevelOf(piece)),
            .box = line,
            .tag = kPieceNameTag});
  if (const std::string wearer = wearerText(piece); !wearer.empty())
    rows.add(kWearer, slot, {.text = wearer, .box = line, .tag = kWearerTag});
}

void SmithyBuilding::showValues(int holderTag, int itemId, int level, std::optional<Color> color) {
  Node* holder = topFrameChild(holderTag);
  if (!holder) return;
  holder->removeAll();
  Rows(this).add(
      kValues, holder,
      {.text = dictionaryText(kTextValues, level, GetEquipAttrUTF8(itemId, level, false)), .color = color});
}

void SmithyBuilding::enhanceCountDown(bool locked) {
  auto* label = topFrameChild<Label>(kCoolDownTag);
  if (!label) return;
  label->setText(clockText(forge().secondsLeft()));
  label->setColor(locked ? kLackingColor : Color());
}

void SmithyBuilding::ControlButtonCallBackForgeEnhance_1() {
  if (!selectedId_) return toastLocal("homelayer_select_enhance_equip_first");
  const DBItem* piece = selectedPiece();
  if (!piece || enhanceLevelOf(*piece) < 0) return toastLocal("homelayer_select_enhance_equip_not_exit");
  if (!checkSmithyStrengthenCount()) {
    const int gold = getResetEnhanceTimeMoney();
    if (gold < 1) return toastLocal("homelayer_enhance_not_cd");
    return askOnScene(dictionaryText(kTextQuenchToGoOn, gold),
                      guard(this, [this] { resetEnhanceTimeConfirm(); }));
  }
  GamePlayer& player = *GetPlayer();
  const int level = enhanceLevelOf(*piece), cost = enhanceCost(*piece);
  if (player.GetAttribute(PDT_MONEY) < cost) return toastLocal("silver_not_enough");
  if (level >= equipmentOf(*piece).maxEnhance) return toastLocal("homelayer_enhance_item_level_limit");
  if (level >= player.level()) return toastLocal("homelayer_enhance_item_level_cannot_pass_player");
  const std::optional<int> key = keyOrToast();
  if (!key) return;
  levelBeforeBlow_ = level;
  player.EquipEnhance(*key, static_cast<int64_t>(*selectedId_), {this, this});
  spend(PDT_MONEY, cost);
  heatForge();
  notices().post(notice::kGuideClose);
}

void SmithyBuilding::enhanceSuccess(int newLevel) {
  _showEnhanceSuccessEffect(
      saturate(int64_t{newLevel} - levelBeforeBlow_),
      guard(this, [this, oldLevel = levelBeforeBlow_] { showEnhanceResult(oldLevel); }));
}

void SmithyBuilding::showEnhanceResult(int oldLevel) {
  const DBItem* piece = selectedPiece();
  if (!piece) return;
  showPiece(*piece);
  showValues(kBeforeTag, itemIdOf(*piece), oldLevel);
  showValues(kAfterTag, itemIdOf(*piece), enhanceLevelOf(*piece), kGainColor);
}

void SmithyBuilding::ControlButtonCallBackResetEnhanceTime() {
  const int gold = getResetEnhanceTimeMoney();
  // A forge that is only warm cannot be quenched, so the player is not asked.
  if (gold < 1 || !forge().locked) return toastLocal("homelayer_donot_need_reset_enhance_time");
  askOnScene(formatText("%s%d%s", TableHelper::GetLocalString("homelayer_do_you_confirm"), gold,
                        TableHelper::GetLocalString("homelayer_reset_enhance_time")),
             guard(this, [this] { resetEnhanceTimeConfirm(); }));
}

void SmithyBuilding::resetEnhanceTimeConfirm() {
  const int gold = getResetEnhanceTimeMoney();
  if (!frameStack().topFrame()) return;
  if (!forge().locked) return toastLocal("homelayer_donot_need_reset_enhance_time");
  if (GetPlayer()->GetAttribute(PDT_GOLD) < gold) return toastLocal("gold_not_enough");
  const std::optional<int> key = keyOrToast();
  if (!key) return;
  GetPlayer()->RecoverStrengthenCount(*key);
  setForge({});
  spend(PDT_GOLD, gold);
}

}  // namespace game
