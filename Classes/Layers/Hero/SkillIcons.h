// A hero's skills as the drill ground draws them: one column for each slot, one icon for each level.
#pragma once

#include <functional>

#include "engine/scene/Node.h"

class DBItem;

namespace game {

// The tests behind the icons, for a skill slot from 0 to 6. All answer no for an empty slot.
bool isLevelCanUp(const DBItem& hero, int slot);
bool isMaxLevel(const DBItem& hero, int slot);
bool hasMaterialCanUp(const DBItem& hero, int slot);
// Whether the card of the hero bag may be used up to teach the hero a skill of that family.
bool isSkillMaterial(const DBItem& card, uint64_t heroId, int family);

enum class SkillIconStatus {
  NoSkill = -1,
  Learned = 1,
  CanLevelUp = 2,
  Later = 3,
  LacksMaterial = 4,
  LearnedButLocked = 5,
};

class SkillIconNode : public engine::Node {
 public:
  static constexpr engine::Size kSize{84, 94};

  // A hidden icon does not tell which skill it is.
  static engine::Ref<SkillIconNode> create(bool hidden, int skillId, SkillIconStatus status, int priority) {
    return engine::make<SkillIconNode>(hidden, skillId, status, priority);
  }
  bool init(bool hidden, int skillId, SkillIconStatus status, int priority);

  SkillIconStatus status() const { return status_; }
  // Only the icon of a skill's next level takes taps.
  void setClickCallback(std::function<void(int skillId)> callback) { onClick_ = std::move(callback); }

  bool onTouchBegan(engine::Touch& touch) override;
  void onTouchEnded(engine::Touch& touch) override;

 private:
  int skillId_ = -1;
  SkillIconStatus status_ = SkillIconStatus::NoSkill;
  std::function<void(int)> onClick_;
};

class SkillListIconNode : public engine::Node {
 public:
  // Without a hero the column is empty.
  static engine::Ref<SkillListIconNode> create(const DBItem* hero, int slot, int currentSkillId,
                                               int priority) {
    return engine::make<SkillListIconNode>(hero, slot, currentSkillId, priority);
  }
  bool init(const DBItem* hero, int slot, int currentSkillId, int priority);

  void setClickCallback(const std::function<void(int slot, int skillId)>& callback);
  // The topmost with this status; null when there is none.
  const SkillIconNode* iconWith(SkillIconStatus status) const;

 private:
  int slot_ = 0;
  std::vector<engine::Ref<SkillIconNode>> icons_;
};

}  // namespace game
