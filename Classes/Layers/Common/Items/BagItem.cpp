/*
 * Draws one cell of a bag from `slot_` and reports taps on it. Setters such as `setItem` change
 * the slot alone; `updateInfo` then rebuilds the ground, icon, marks, sale price, number and name
 * from it. The static tables supply the item's look, while the player's bags, searched by uuid,
 * tell whether it is in use. A tap runs from `onTouchBegan` to `onTouchEnded` and reaches the
 * handler if the target still lives.
 */
#include "Classes/Layers/Common/Items/BagItem.h"

#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/FixedIds.h"
#include "engine/draw/GlyphLabel.h"

namespace game {
namespace {

using namespace engine;

constexpr int kRowTouchSound = 152;
constexpr int kTextHundredMillion = 1930, kTextTenThousand = 1931;

constexpr char kNumberFont[] = "Number/Number-20.fnt";
constexpr char kCountStrip[] = "bag_number_bk.png";
constexpr char kLevelStrip[] = "bag_level_bk.png";
// The other two begin with a word.
constexpr char kBareStrip[] = "bag_text_bk.png";
constexpr float kWordWidth = 52, kStripMargin = 3;
constexpr Color kEnoughColor{0, 255, 0}, kLackingColor{255, 0, 0};

// The picture lies over the grounds, the marks over the picture, and the number on top of all.
enum Z { kGroundsZ, kIconZ, kMarksZ, kNumberZ };
constexpr Point kCenter = BagItem::kSize.center();
constexpr Point kNamePlace{50, 114};
constexpr float kNameFontSize = 18;
constexpr Point kPricePlace{40, 20};
constexpr float kPriceFontSize = 20;
constexpr Point kCoinPlace = kCenter + Point(-30, -40);
constexpr float kCoinTurn = 90;

struct Corner {
  Point place, anchor;
};
constexpr Corner kUpperMark{kCenter + Point(40, 40), {0.4, 0.4}};
constexpr Corner kMiddleMark{kCenter + Point(40, 0), {0.4, 0.5}};
constexpr Corner kLowerMark{kCenter + Point(40, -40), {0.4, 0.6}};

std::string priceText(int64_t price) {
  constexpr int64_t kTenThousand = 10'000, kHundredMillion = 100'000'000;
  // A unit is used from ten of it upwards, and division cuts the rest: 99999 stays in full, 129999
  // becomes 12 ten-thousands, and 1000000000 becomes 10 hundred-millions.
  constexpr int kLeastUnits = 10;
  if (price < kLeastUnits * kTenThousand) return std::to_string(price);
  if (price < kLeastUnits * kHundredMillion)
    return std::to_string(price / kTenThousand) + localText(kTextTenThousand);
  return std::to_string(price / kHundredMillion) + localText(kTextHundredMillion);
}

// Numbers below `least` give an empty text: a level of 0 is left out, while an enhancement of 0 is
// shown.
std::string textFrom(int64_t least, int64_t number) { return number >= least ? std::to_string(number) : ""; }

bool isHeroBag(int bag) { return bag == HERO || bag == HEROUSED; }

}  // namespace

Ref<BagItem> BagItem::createWithHeroItem(const DBItem* hero) {
  Ref<BagItem> cell = create();
  cell->setBagId(HERO);
  // Set beforehand, so that a null hero leaves a plain empty tile and not a locked one.
  cell->setItemId(kEmpty);
  // A hero that is also found in the HEROUSED bag is shown as belonging there, which gives it the
  // line-up mark.
  if (hero) cell->setItem(GetPlayer()->GetBagItem(HEROUSED, hero->id()) ? HEROUSED : HERO, *hero);
  cell->updateInfo();
  return cell;
}

bool BagItem::init(Rect clip, int touchPriority) {
  clip_ = clip;
  setSize(kSize);
  setTouchPriority(touchPriority);
  setTouchClaim(Pass);
  // A cell made with the default clip is for display and takes no touches.
  if (clip != Rect()) setTouch(TouchMode::Single);
  if (const UIComponentRecord* row = GetTable().component[kRowTouchSound]) touchSound_ = row->soundId;

  name_ = Label::create("", {.font = getDefaultFont(), .size = kNameFontSize, .outline = kInkOutline});
  addAt(*this, name_, kNamePlace, {0.5, 0}, kIconZ, kNameTag);
  grounds_ = Node::create();
  add(grounds_, kGroundsZ, kGroundsTag);
  marks_ = Node::create();
  add(marks_, kMarksZ, kMarksTag);
  return true;
}

Ref<BagItem> BagItem::copy() const {
  // The copy takes over the slot, clip and priority, but neither target nor handler.
  Ref<BagItem> cell = create(clip_, touchPriority());
  cell->slot_ = slot_;
  cell->setIsShowName(true);
  return cell;
}

void BagItem::setItem(int bagId, const DBItem& item) {
  slot_.bagId = bagId;
  slot_.index = static_cast<int>(item.bagindex());
  slot_.itemId = static_cast<int>(item.tableid());
  slot_.count = saturate(item.count());
  // Outside the hero bags the level is -1, which `textFrom` turns into no text.
  slot_.level = isHeroBag(bagId) ? levelOf(item) : -1;
  slot_.uuid = static_cast<int64_t>(item.id());
}

void BagItem::updateInfo() {
  // Clearing the two holders and the tagged children lets this run any number of times. The name
  // label stays and is just updated.
  grounds_->removeAll();
  marks_->removeAll();
  for (const int tag : {kIconTag, kNumberTag, kPriceTag}) removeChild(tag);

  const itemRecord* item = GetTable().item[slot_.itemId];
  drawTile(item);
  drawMarks();
  if (target_ && hook::isSellingBag(*target_.get())) drawSale();
  drawNumber(item);
  // Added after the tile and the strip, since all three share the grounds.
  if (slot_.chosen) addAt(*grounds_, frames_.sprite("bag_item_chosen_bk.png"), kCenter);
  drawName(item);
}

void BagItem::updateNum(std::string_view text, Color color) {
  auto* number = child<GlyphLabel>(kNumberTag);
  // There is no number when the bag has no strip or its pictures could not be made.
  if (!number) return;
  number->setText(text);
  number->setColor(color);
  // The room was stored on the label by `drawStrip`, so a new text is fitted to the same strip.
  shrinkToFit(*number, number->value<float>());
}

void BagItem::setTarget(const Object* target, Handler handler) {
  target_ = target;
  handler_ = std::move(handler);
}

bool BagItem::isSellConfirmLayer() const {
  const Uses use = uses();
  return use.worn || use.leading || use.guarding || use.inLineUp;
}

const DBItem* BagItem::slotItem() const {
  // Not by its slot, where another item may lie by now.
  return GetPlayer()->GetBagItem(slot_.bagId, slot_.uuid);
}

BagItem::Uses BagItem::uses() const {
  const DBItem* item = slotItem();
  return {
      .worn = slot_.bagId == EQUIP && GamePlayer::GetItemExData(item, EEDT_HERO) >= 0,
      .leading = isHeroBag(slot_.bagId) && slot_.uuid >= 0 && slot_.uuid == GetPlayer()->GetDefaultHeroUID(),
      .guarding = GamePlayer::GetItemExData(item, HEDT_DEFENCE) > 0,
      .inLineUp = slot_.bagId == HEROUSED && item};
}

void BagItem::drawTile(const itemRecord* item) {
  addAt(*grounds_, frames_.sprite(ItemFrames::kGround), kCenter);
  if (item) {
    addAt(*grounds_, frames_.qualityFrame(item->quality), kCenter);
    addAt(*this, createItemIcon(item->id), kCenter, {0.5, 0.5}, kIconZ, kIconTag);
  } else if (slot_.itemId < 0 && slot_.itemId != kEmpty) {
    addAt(*grounds_, frames_.sprite("bag_item_lock.png"), kCenter);
  }
}

void BagItem::drawMarks() {
  const auto mark = [this](const char* frame, Corner corner) {
    addAt(*marks_, frames_.sprite(frame), corner.place, corner.anchor);
  };
  const Uses use = uses();
  if (use.inLineUp) mark("bag_embattle.png", kLowerMark);
  if (use.worn) mark("bag_equiped.png", kUpperMark);
  if (use.leading) mark("bag_head.png", kUpperMark);
  if (use.guarding) mark("bag_guard.png", kMiddleMark);
}

void BagItem::drawSale() {
  // An item in use is greyed but still shows its price below; one with a negative price is greyed
  // and shows none.
  if (isSellConfirmLayer() || slot_.sellPrice < 0) {
    addAt(*marks_, frames_.sprite("bag_item_gray.png"), kCenter);
    addAt(*marks_, frames_.sprite("bag_nosell.png"), kCenter);
  }
  if (!slotItem() || slot_.sellPrice < 0) return;
  if (const auto coin = frames_.sprite("bag_money_icon.png")) {
    coin->setRotation(kCoinTurn);
    addAt(*marks_, coin, kCoinPlace);
  }
  const auto price =
      Label::create(priceText(int64_t{slot_.sellPrice} * slot_.count),
                    {.font = getDefaultFont(), .size = kPriceFontSize, .outline = kInkOutline});
  shrinkToFit(*price, kSize.width - kPricePlace.x);
  addAt(*this, price, kPricePlace, {}, kMarksZ, kPriceTag);
}

void BagItem::drawNumber(const itemRecord* item) {
  const std::string count = item ? std::to_string(slot_.count) : "";
  // A bag without a case here gets neither strip nor number.
  switch (slot_.bagId) {
    case CARRY:
      return drawStrip(kCountStrip, textFrom(1, slot_.count));
    case HERO:
    case HEROUSED:
      return drawStrip(kLevelStrip, textFrom(1, slot_.level));
    case EQUIP:
      return drawStrip(kLevelStrip, textFrom(0, GamePlayer::GetItemExData(slotItem(), EEDT_ENHANCELEVEL)));
    case PIECE:
      // There is no number that universal pieces must reach.
      if (!item || isUniversalPiece(item->id)) return drawStrip(kBareStrip, count);
      // With 10 needed, 3 pieces read "3/10" in red and 10 read "10/10" in green.
      return drawStrip(kBareStrip, count + "/" + std::to_string(item->piecesNeeded),
                       slot_.count >= item->piecesNeeded ? kEnoughColor : kLackingColor);
    case kCountOnly:
      return drawStrip(kBareStrip, count);
  }
}

void BagItem::drawStrip(std::string_view frame, std::string_view text, Color color) {
  const auto strip = frames_.sprite(frame);
  const auto number = GlyphLabel::create("", kNumberFont);
  if (!strip || !number) return;
  addAt(*grounds_, strip, {kCenter.x, 0}, {0.5, 0});
  // Measured after placing, as the box depends on the position. It is in the holder's coordinates,
  // which serve for the cell too because the holder is not moved.
  const Rect box = strip->boundingBox();
  const bool bare = frame == kBareStrip;
  const Point place = bare ? box.center() : Point(box.x + kWordWidth, box.center().y);
  addAt(*this, number, place, {bare ? 0.5 : 0, 0.5}, kNumberZ, kNumberTag);
  // The room that it has on the strip.
  number->setValue(box.width - kStripMargin - (bare ? kStripMargin : kWordWidth));
  updateNum(text, color);
}

void BagItem::drawName(const itemRecord* item) {
  name_->setVisible(slot_.showsName && item && !item->name.empty());
  if (!name_->isVisible()) return;
  name_->setText(item->name.utf8());
  name_->setColor(getColor3B(item->quality));
  // Fitted anew after each change of text, as the label is reused for other items.
  shrinkToFit(*name_, kSize.width);
}

bool BagItem::onTouchBegan(Touch& touch) {
  // The clip is compared with the touch itself, so a part of the cell that is scrolled out of the
  // clip cannot be tapped.
  if (!clip_.contains(touch.location) || !isHitAt(touch.location)) return false;
  tap_.begin();
  return true;
}

void BagItem::onTouchEnded(Touch& touch) {
  // `end` stands first so that the tap is closed even when the finger is lifted beside the cell.
  if (!tap_.end() || !isHitAt(touch.location)) return;
  playSound(touchSound_);
  // The strong reference keeps the target alive while the handler runs. The sound has been played
  // by then, with or without a target.
  const Ref<const Object> target = target_.lock();
  if (!target || !handler_) return;
  // Stored before the call, so the handler can read where the cell was tapped.
  touchPoint_ = touch.location;
  handler_(*this);
}

}  // namespace game
