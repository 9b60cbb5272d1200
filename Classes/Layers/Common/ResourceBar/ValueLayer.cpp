/*
 * Builds the resource bar and keeps it in step with the player's figures. `_updateAll` runs the
 * update methods; they create their nodes on first use and then change only text and fill, except
 * for the gift button, which is made anew each time. `refresh` finds the bar in the scene by its
 * tag, and other code can reach it through a hook. A finger held on the bar starts a clock that
 * rebuilds the tooltip every second until the touch ends or the bar leaves the scene.
 */
#include "Classes/Layers/Common/ResourceBar/ValueLayer.h"

#include <algorithm>

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/City.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Dialogs/BuyLayer.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Items/FlyItemLayer.h"
#include "Classes/Layers/Common/ResourceBar/ValueToolTip.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/FixedIds.h"
#include "Classes/Rules/Levels.h"
#include "Classes/Rules/Prices.h"
#include "engine/base/Notices.h"
#include "engine/media/SkeletonNode.h"
#include "engine/scene/Actions.h"

namespace game {

// The table rows of one store's parts, which let wood and stone share `updateMeter`.
struct ValueLayer::StoreRows {
  int frame, ground, icon, trough, fill, label, buy;
  int groundZ;
};

namespace {

using namespace engine;

constexpr float kPartOfScreenHeight = 0.2f;
constexpr int kTextFraction = 1450;

constexpr char kLevelDigits[] = "Number/Number_White_13_14.png";
constexpr Size kLevelDigitSize{13, 14};
constexpr float kLevelIndent = 10;
constexpr float kTroughMargin = 3;

constexpr int kBarPriority = 10;
// How far ahead of the gift button its warnings stand.
constexpr int kFullBagLead = 1, kFullStrengthLead = 10'000, kFullStoreLead = 100'000;

// Gifts count from 1, so gift 1 is item 43 and gift 2 is item 44.
constexpr int kItemBeforeGifts = 42;
constexpr int kGiftFlyingGroup = 0;
constexpr char kGiftGlow[] = "itemeffect/effect_tubiao_01.json";
constexpr char kGiftGlowAtlas[] = "itemeffect/effect_tubiao_01.atlas";
constexpr Point kGiftGlowPlace{40, 32};
// The glow is made to go round an item's tile, and shrinks with a gift that is drawn smaller.
constexpr float kTileSide = 92;
constexpr Point kArrowSwing{30, 0};
constexpr double kArrowOutSeconds = 0.3, kArrowBackSeconds = 0.5;

constexpr Rect kToolTipAreas[] = {{130, 580, 830, 60}, {700, 520, 260, 60}};
constexpr int kToolTipTag = 4, kToolTipZ = 7500;
constexpr char kToolTipClock[] = "tooltip";
constexpr double kToolTipSeconds = 1;

const Handlers<ValueLayer> handlers{
    {"ValueLayer::ControlButtonCallBuyMoney", &ValueLayer::ControlButtonCallBuyMoney},
    {"ValueLayer::ControlButtonCallBuyWood", &ValueLayer::ControlButtonCallBuyWood},
    {"ValueLayer::ControlButtonCallBuyStone", &ValueLayer::ControlButtonCallBuyStone},
    {"ValueLayer::ControlButtonCallOpenAward", &ValueLayer::ControlButtonCallOpenAward}};

const FillHooks fill([] { hook::refreshResourceBar = &ValueLayer::refresh; });

int owned(int type) { return GetPlayer()->GetAttribute(type); }

// The figure keeps clear of the icon beside it.
void showMoney(Label& label, const Node& icon, int amount) {
  label.setText(TableHelper::getBigNumString(amount));
  // The text spreads evenly from its centre, so it may be twice as wide as the gap between that
  // centre and the icon's right edge. With the centre at 200 and the icon ending at 150, that is
  // 100.
  const Rect iconBox = icon.worldBox();
  shrinkToFit(label, 2 * (label.worldBox().center().x - iconBox.x - iconBox.width));
}

// Null when the player has no such gift.
const DBItem* giftInBag(int gift) { return GetPlayer()->GetBagItemByItemId(CARRY, kItemBeforeGifts + gift); }

// Looks the item up again by gift number, since a dialog may have stood open in the meantime and
// the item may be gone or in another place in the bag.
void openGift(int gift) {
  if (const DBItem* item = giftInBag(gift)) GetPlayer()->useGift(CARRY, static_cast<int>(item->bagindex()));
}

void askBeforeOpening(int gift, Node* question) {
  // The callback keeps the gift's number and not the item's pointer, which might not outlive the
  // wait for an answer. A node of another type is shown without a callback.
  if (auto* dialog = as<ConfirmDialog>(question)) dialog->setOkCallback([gift] { openGift(gift); });
  showOnTop(question);
}

}  // namespace

bool ValueLayer::init() {
  const Size screen = director().visibleSize();
  setSize({screen.width, screen.height * kPartOfScreenHeight});
  setPositionByAnchor(true);
  setAnchor({0, 1});
  // Together with the anchor (0, 1), this puts the bar's upper left corner at the screen's. On a
  // screen 640 high the bar reaches from 512 to 640.
  setPosition({0, screen.height});
  setTouchPriority(kBarPriority);
  setTouch(TouchMode::Single);
  _updateAll();
  notices().observe(this, notice::kStateRead, [this] { _updateAll(); });
  return true;
}

void ValueLayer::refresh() {
  auto* bar = sceneChild<ValueLayer>(scene_tag::kResourceBar);
  if (!bar) return;
  bar->_updateAll();
  hook::refreshStrength();
}

void ValueLayer::_updateAll() {
  // Has to come before `updateName`, which fits the name to the width of the experience fill.
  updateExp();
  updateName();
  updateLevel();
  updateMoney();
  updateGold();
  updateLevelAward();
  // Until both conditions hold, the meters for wood and stone are not built at all.
  if (!GetPlayer()->hasExFlag(ex_flag::kCityUnlocked) || !GetPlayer()->Islookhome()) return;
  updateWood();
  updateStone();
}

void ValueLayer::updateName() {
  if (!name_) name_ = rows_.add<Label>(kName);
  name_->setText(GetPlayer()->GetName());
  // `updateExp` sets the label after the fill, so a label means that the fill exists too. `size`
  // leaves out the scale, so the name's room does not shrink with the player's experience.
  if (experience_.label) shrinkToFit(*name_, experience_.fill->size().width);
}

// A limit of 0 or less gives an empty bar instead of a division by zero, and an amount above the
// limit stays at full width: 150 of 600 scales to 0.25, 700 of 600 to 1. The text is fitted to the
// trough and not to the fill, whose width on screen changes.
void ValueLayer::Meter::show(std::string_view text, int amount, int limit) const {
  fill->setScaleX(limit > 0 ? std::clamp(static_cast<float>(amount) / static_cast<float>(limit), 0.f, 1.f)
                            : 0);
  label->setText(text);
  shrinkToFit(*label, fill->parent()->size().width - 2 * kTroughMargin);
}

// The level is widened to 64 bits before 1 is added, so the sum cannot overflow. When the table
// has no such level, the bar is shown full, as 1 of 1, with a fixed text in place of the figures.
void ValueLayer::updateExp() {
  if (!experience_.fill) {
    const auto frame = rows_.add(kExpFrame);
    experience_.fill = rows_.add(kExpFill, rows_.add(kExpTrough, frame));
    experience_.label = rows_.add<Label>(kExpLabel, frame);
  }
  // The last level asks for more experience than there is.
  if (!GetTable().level.find(saturate(int64_t{GetPlayer()->level()} + 1)))
    return experience_.show(localText("highest_level"), 1, 1);
  const int gained = owned(PDT_EXPERIENCE), needed = GetPlayer()->GetMaxAttribute(PDT_EXPERIENCE);
  experience_.show(localText(kTextFraction, gained, needed), gained, needed);
}

void ValueLayer::updateLevel() {
  if (!level_) {
    // Made before the plate: if the digits cannot be loaded, no plate is left behind, and the next
    // update tries again.
    level_ = GlyphLabel::create("", kLevelDigits, kLevelDigitSize, '0');
    if (!level_) return;
    const auto plate = rows_.add(kLevelPlate);
    addAt(*plate, level_, {kLevelIndent, plate->size().height / 2}, {0, 0.5});
  }
  level_->setText(std::to_string(owned(PDT_LEVEL)));
}

void ValueLayer::updateMoney() {
  if (!silver_) {
    const auto frame = rows_.add(kSilverFrame);
    const auto ground = rows_.add(kSilverGround, frame);
    // Kept in a field because `showMoney` measures the room beside it at every update.
    silverIcon_ = rows_.add(kSilverIcon, frame);
    silver_ = rows_.add<Label>(kSilverLabel, ground);
    rows_.add(kSilverBuy, ground, {.priority = touch_priority::kHeadUp});
  }
  showMoney(*silver_, *silverIcon_, owned(PDT_MONEY));
}

void ValueLayer::updateGold() {
  if (!gold_) {
    const auto frame = rows_.add(kGoldFrame);
    gold_ = rows_.add<Label>(kGoldLabel, rows_.add(kGoldGround, frame));
    goldIcon_ = rows_.add(kGoldIcon, frame);
  }
  showMoney(*gold_, *goldIcon_, owned(PDT_GOLD));
}

void ValueLayer::updateWood() {
  constexpr StoreRows kRows{.frame = 348,
                            .ground = 349,
                            .icon = 350,
                            .trough = 351,
                            .fill = 352,
                            .label = 353,
                            .buy = kWoodBuy,
                            .groundZ = 0};
  updateMeter(wood_, kRows, owned(PDT_WOOD), GetPlayer()->GetMaxWoodCount());
}

void ValueLayer::updateStone() {
  constexpr StoreRows kRows{.frame = 356,
                            .ground = 357,
                            .icon = 358,
                            .trough = 359,
                            .fill = 360,
                            .label = 361,
                            .buy = kStoneBuy,
                            .groundZ = -1};
  updateMeter(stone_, kRows, owned(PDT_STONE), GetPlayer()->GetMaxStoneCount());
}

void ValueLayer::updateMeter(Meter& meter, const StoreRows& store, int amount, int limit) {
  // The fill stands for the whole set: once it is there, so are the other parts, and only the
  // figures need a change.
  if (!meter.fill) {
    const auto frame = rows_.add(store.frame);
    const auto ground = rows_.add(store.ground, frame, {.z = store.groundZ});
    rows_.add(store.icon, frame);
    const auto trough = rows_.add(store.trough, ground);
    meter.fill = rows_.add(store.fill, trough);
    meter.label = rows_.add<Label>(store.label, trough);
    rows_.add(store.buy, ground, {.priority = touch_priority::kHeadUp});
  }
  meter.show(TableHelper::getBigNumString(amount) + "/" + TableHelper::getBigNumString(limit), amount, limit);
}

// The lowest gift in the bag decides alone: if the player's level is too low for it, later gifts
// are not tried. Gift 2 needs twice `kLevelsPerGift`. Both the button's look and its tap ask here,
// so they follow the same rule.
int ValueLayer::GetOpenAwardNow() {
  for (int gift = 1; gift <= kLevelGifts; ++gift) {
    if (GetPlayer()->GetItemCount(kItemBeforeGifts + gift) > 0)
      return GetPlayer()->level() >= kLevelsPerGift * gift ? gift : kNoGift;
  }
  return kNoGift;
}

void ValueLayer::updateLevelAward() {
  // The field is cleared along with the removal, so an early return below leaves no reference to a
  // button that is gone. Icon, glow and arrow are its children and go with it.
  if (const auto last = std::exchange(giftButton_, nullptr)) last->remove();
  const int gift = GetOpenAwardNow();
  // While the guide is on the scene, no gift button is offered.
  if (gift == kNoGift || sceneChild(scene_tag::kGuide)) return;

  // Gift 1 takes button row 21047 and icon row 21057.
  giftButton_ = rows_.add(kBeforeGiftButtons + gift, {.priority = touch_priority::kHeadUp});
  // Only made here and added after the glow: its box is needed to scale the glow, and the later
  // child is drawn on top.
  const auto icon = rows_.make(kBeforeGiftIcons + gift, giftButton_);
  // Kept across updates, so that the files are not read again each time the button is rebuilt.
  if (!giftGlow_) giftGlow_ = SkeletonData::read(kGiftGlow, SkeletonAtlas::read(kGiftGlowAtlas));
  if (const auto glow = SkeletonNode::create(giftGlow_)) {
    glow->play("animation", true);
    // An icon 46 wide gives 0.5, and one of 92 or more leaves the glow at full size.
    glow->setScale(std::min(icon->boundingBox().width / kTileSide, 1.f));
    addAt(*giftButton_, glow, kGiftGlowPlace);
  }
  giftButton_->add(icon);
  if (gift > 1) return;
  // The two moves cancel out, so the arrow ends each round where it began and does not drift.
  rows_.add(kFirstGiftArrow, giftButton_)
      ->run(act::forever(act::seq{act::moveBy(kArrowOutSeconds, kArrowSwing),
                                  act::moveBy(kArrowBackSeconds, -kArrowSwing)}));
}

void ValueLayer::ControlButtonCallOpenAward(Node& button) {
  // Asked anew at the tap, since the bag may have changed after the button was built.
  const int gift = GetOpenAwardNow();
  const DBItem* item = gift == kNoGift ? nullptr : giftInBag(gift);
  if (!item) return;
  const GiftCheck check = GetPlayer()->canUseGift(CARRY, static_cast<int>(item->bagindex()));
  const int priority = button.touchPriority();
  // The warnings lie on the scene, since the button goes with every refresh.
  switch (check.reason) {
    case GiftCheck::kUsable:
      FlyItemLayer::shareFly()->getGroup(kGiftFlyingGroup).clearItem();
      return openGift(gift);
    case GiftCheck::kBagFull:
      // This dialog gets no callback here, so the gift stays in the bag.
      return showOnTop(global().createFullBagDlg(check.detail, priority - kFullBagLead));
    case GiftCheck::kBuilderStrengthFull:
      return askBeforeOpening(gift,
                              ConfirmDialog::create(localText("builder_physical_is_full_use_item_although"),
                                                    priority - kFullStrengthLead));
    // As with the builder's strength, the gift is opened only once the player agrees.
    case GiftCheck::kResourceFull:
      return askBeforeOpening(gift, global().createFullResDlg(check.detail, priority - kFullStoreLead));
    case GiftCheck::kNotUsable:
      return;
  }
}

void ValueLayer::ControlButtonCallBuyMoney() {
  constexpr int kNotCounted = -1;
  // The count in the player's ex data decides which amount and price apply. The same pair goes
  // into the purchase and into the question, so the player is asked about exactly what will be
  // bought.
  const auto [amount, price] = nextRation(BuyMoney, GetPlayer()->GetExData(priceRow(BuyMoney).countExData));
  create_buy(My_Buy(BT_ATTRIBUTE, PDT_GOLD, price, PDT_MONEY, amount, kNotCounted),
             formatText(localText("buy_yinzi"), price, amount));
}

void ValueLayer::ControlButtonCallBuyWood() { hook::openBuyWoodsLayer(); }

void ValueLayer::ControlButtonCallBuyStone() { hook::openBuyStoneLayer(); }

// Returning true claims the touch, which brings its end or cancel to this layer, where the tooltip
// is closed. A hidden bar or a finger outside both areas lets the touch pass on.
bool ValueLayer::onTouchBegan(Touch& touch) {
  const auto isTouched = [&](const Rect& area) { return area.contains(touch.location); };
  if (!isShown() || std::ranges::none_of(kToolTipAreas, isTouched)) return false;
  // The areas reach beyond the bar's parts, where a city's buildings and their signs can be seen.
  const auto coversFinger = [&](const Node* part) { return part->isHitAt(touch.location); };
  // A building gets the touch only where none of the bar's children lies under the finger.
  if (std::ranges::none_of(children(), coversFinger) && hook::isBuildingAt(touch.location)) return false;
  schedule(kToolTipClock, kToolTipSeconds, [this] { Update_Tooltip(); });
  // The clock first fires after a second, so this call makes the panel appear at once.
  Update_Tooltip();
  return true;
}

void ValueLayer::onExit() {
  // The bar can leave the scene with the finger still down, so the clock and the panel are cleared
  // here as well.
  closeToolTip();
  Layer::onExit();
}

void ValueLayer::OpenToolTip() { add(createValueToolTip(), kToolTipZ, kToolTipTag); }

void ValueLayer::CleanToolTip() { removeChild(kToolTipTag); }

// The panel's figures are fixed when it is made, so keeping them current, such as the countdown,
// takes a new panel. Removing the old one first keeps a single child under the tag.
void ValueLayer::Update_Tooltip() {
  CleanToolTip();
  OpenToolTip();
}

void ValueLayer::closeToolTip() {
  unschedule(kToolTipClock);
  CleanToolTip();
}

}  // namespace game
