#pragma once

#include <functional>
#include <optional>

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "DataContract.pb.h"

namespace game {

struct heroRecord;

// Each opens a hero's detail card on the running scene, in place of one that is open. The card has fixed
// touch priorities, whatever `priority` says.
void create_heroselect(int bagType, int bagIndex, int priority = 0);
// The hero's equipment is shown but cannot be changed.
void create_heroselectNoEquip(int bagType, int bagIndex, int priority = 0);
// For a hero of the player's, one of another player's (with his `info`), or one of `CreateDefaultItem`. Both
// records are copied.
void create_heroselectWithitem(const DBItem* item, int priority, bool equipmentCounts,
                               bool equipmentMayChange, const FriendInfo* info = nullptr);

// A hero's detail card: his picture, values and equipment on the left; on the right one page of details, and
// below it a strip with his skills, his relations or the equipment that he could wear.
class HeroSelectLayer : public engine::Layer {
 public:
  enum EquipmentRow { kPutOn = 281, kTakeOff = 282, kWeaponSlot = 8063, kArmourSlot = 8064 };
  static constexpr int kPriority = -7801;
  enum Tag { kFrameTag = 1, kSkillsTag = 7, kPickerTag = 8, kRelationsTag = 15, kPageTag = 255 };

  // Null without an item. The bag type is -1 for a hero who is not the player's.
  static engine::Ref<HeroSelectLayer> create(const DBItem* item, int bagType, bool equipmentCounts,
                                             bool equipmentMayChange, const FriendInfo* info);
  // Finds out itself whether the hero is the player's.
  static engine::Ref<HeroSelectLayer> createWithitem(const DBItem* item, bool equipmentCounts,
                                                     bool equipmentMayChange, const FriendInfo* info);
  // A hero whom nobody owns, with the skills of his table row.
  static DBItem CreateDefaultItem(int itemId, int level);
  bool init(const DBItem* item, int bagType, bool equipmentCounts, bool equipmentMayChange,
            const FriendInfo* info);

  const DBItem& hero() const { return hero_; }
  const heroRecord& heroRow() const;
  // The skill that a slot shows: the last two stay a secret until the hero's level opens them.
  int shownSkill(int skillSlot) const;
  bool isSkillLocked(int skillSlot) const;

  // Reads the player's hero again and builds the card anew, with the picker of the slot last opened.
  void update();
  using Layer::update;
  // Shows the hero as he is now, with the same page and strip; a card whose hero is gone closes.
  void followModel();

  // The pages.
  void look_data();
  void look_skill(int skillSlot);
  void look_guanxi(int relationId);
  // A piece of the equipment bag. The worn one can be taken off, any other be put on.
  void look_equip(int64_t uuid, bool asWorn);

  // The strips.
  void showSkills();
  void showRelations();

  void close();
  void back();
  void onDropGuidClick();
  void Equip1MenuCallback() { openSlot(WEAPON); }
  void Equip2MenuCallback() { openSlot(ARMOR); }
  void Equip3MenuCallback() { openSlot(ASSIST); }
  void EquipOn();
  void EquipDown();

 private:
  void build();
  void buildFrame();
  void addValues(engine::Node& frame) const;
  void InitEquip(engine::Node& frame) const;
  int valueOf(HeroDataType type) const;
  // An empty page in place of the last one. `again` builds the same page for what the hero is then.
  engine::Node& create_desc(std::function<void()> again);
  void showStrip(engine::Node* strip, Tag tag);
  void openSlot(ItemType kind);
  bool mayChangeEquipment() const;

  const Rows rows_{this};
  DBItem hero_;
  // The player whose hero it is, unless he is the player's own.
  std::optional<FriendInfo> owner_;
  int bagType_ = -1;
  bool equipmentCounts_ = true, equipmentMayChange_ = true;
  std::function<void()> buildPageAgain_;
  ItemType openSlot_ = WEAPON;
  // The piece on the equipment page.
  int64_t equipuuid = -1;
};

}  // namespace game
