#pragma once

#include <cstdint>

#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Toolkit/QuickTap.h"
#include "engine/ui/Listener.h"

class DBItem;

namespace game {

struct itemRecord;

// One slot of a bag: name, tile, count or level, the marks of what the item is used for, and while the bag
// screen sells, its price. The owner sets what it shows and then calls `updateInfo`.
class BagItem : public engine::Node {
 public:
  using Handler = engine::Listener<BagItem&>;

  static constexpr engine::Size kSize{100, 140};
  // They stand in for an item id. Every other negative one draws the lock too.
  static constexpr int kLocked = -1, kEmpty = -2;
  // It stands in for a PlayerBagType: the cell lies in no bag, and shows a bare count.
  static constexpr int kCountOnly = 6;
  enum Tag { kIconTag = 1, kNameTag, kNumberTag, kGroundsTag, kMarksTag, kPriceTag };

  // It takes taps inside `clip`, a part of the screen, and lets them through to its list.
  static engine::Ref<BagItem> create(engine::Rect clip = {}, int touchPriority = 0) {
    return engine::make<BagItem>(clip, touchPriority);
  }
  // Drawn already; it takes no taps. Null gives an empty slot.
  static engine::Ref<BagItem> createWithHeroItem(const DBItem* hero);
  bool init(engine::Rect clip, int touchPriority);
  // A cell for the same slot, with its name shown, without target and not yet drawn.
  engine::Ref<BagItem> copy() const;

  void clearData() { slot_ = {}; }
  // Takes bag, slot, id, count and level from an item of the player's.
  void setItem(int bagId, const DBItem& item);
  void updateInfo();
  // Overwrites the count or level, until the next `updateInfo`.
  void updateNum(std::string_view text, engine::Color color);
  // A tap runs the handler, while `target` lives.
  void setTarget(const engine::Object* target, Handler handler);
  // Whether the item is worn, leads, guards or stands in the line-up.
  bool isSellConfirmLayer() const;

  // The owner may keep any number here.
  int getStatus() const { return slot_.status; }
  void setStatus(int status) { slot_.status = status; }
  int getBagId() const { return slot_.bagId; }
  void setBagId(int bagId) { slot_.bagId = bagId; }
  int getItemId() const { return slot_.itemId; }
  void setItemId(int itemId) { slot_.itemId = itemId; }
  int getCount() const { return slot_.count; }
  void setCount(int count) { slot_.count = count; }
  int getLevel() const { return slot_.level; }
  void setLevel(int level) { slot_.level = level; }
  int getIndex() const { return slot_.index; }
  void setIndex(int index) { slot_.index = index; }
  bool getIsChosen() const { return slot_.chosen; }
  void setIsChosen(bool chosen) { slot_.chosen = chosen; }
  int64_t getUuid() const { return slot_.uuid; }
  void setUuid(int64_t uuid) { slot_.uuid = uuid; }
  // Where the last tap was, on the screen.
  engine::Point getTouchPoint() const { return touchPoint_; }
  void setTouchPoint(engine::Point point) { touchPoint_ = point; }
  bool getIsShowName() const { return slot_.showsName; }
  void setIsShowName(bool show) { slot_.showsName = show; }
  // What one piece sells for; negative for what may not be sold.
  int getSellPrice() const { return slot_.sellPrice; }
  void setSellPrice(int price) { slot_.sellPrice = price; }

  bool onTouchBegan(engine::Touch& touch) override;
  void onTouchEnded(engine::Touch& touch) override;
  void onScrollBegan(engine::Node&, engine::Touch&) override { tap_.giveUp(); }

 private:
  struct Slot {
    int status = 1;
    int bagId = -1;
    int itemId = kLocked;
    int count = 0;
    int level = -1;
    int index = -1;
    bool chosen = false;
    int64_t uuid = -1;
    bool showsName = true;
    int sellPrice = 0;
  };
  struct Uses {
    bool worn, leading, guarding, inLineUp;
  };

  const DBItem* slotItem() const;
  Uses uses() const;
  void drawTile(const itemRecord* item);
  void drawMarks();
  void drawSale();
  void drawNumber(const itemRecord* item);
  void drawStrip(std::string_view frame, std::string_view text, engine::Color color = {});
  void drawName(const itemRecord* item);

  Slot slot_;
  const ItemFrames frames_;
  // Below and above the icon.
  engine::Ref<engine::Node> grounds_, marks_;
  engine::Ref<engine::Label> name_;

  engine::Rect clip_;
  int touchSound_ = -1;
  QuickTap tap_;
  engine::Point touchPoint_;
  engine::Weak<const engine::Object> target_;
  Handler handler_;
};

}  // namespace game
