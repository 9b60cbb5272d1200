#pragma once

#include "Classes/Object/Unit/Hero.h"

namespace game {

// A building of a raided city as a unit: it never moves, shoots if it is a tower, and falls into ruins.
class BuildNode : public Hero {
 public:
  // No `create` gives null. What this one makes only stands on the map, before the fight.
  static engine::Ref<BuildNode> create(int buildingId, int row, int col, engine::Node* battlefield,
                                       int cellSize);
  static engine::Ref<BuildNode> create(const HeroInfo* info, engine::Node* battlefield, int cellSize);
  // The picture alone, at its own size.
  static engine::Ref<BuildNode> create(int buildingId);

  int getBuildingId() const { return buildingId_; }
  void onSetDestroyImage(engine::Ref<engine::Picture> ruins);

  bool isBuilding() const override { return true; }
  bool isDead() const override { return dead_; }
  void playDefaultAnimate(int direction) override;
  void playChangeHp(const LostHpModel& model) override;
  Actions createMoveToAction(const MoveModel&) override { return {}; }
  Actions createDamageAction(const AttackModel& model) override;
  Actions createSkillAction(const SkillModel& model, bool withCard) override;
  Actions createArrowAction(const AttackModel& model) override;
  Actions createPolicyAction(const AttackModel& model) override;
  using Hero::createAttackAction;
  Actions createAttackAction(const AttackModel& model) { return createAttackAction(model, false); }

  // Hears every change of hit points as it is shown; damage is negative.
  std::function<void(int change)> onHpChanged;

 private:
  void stand(int buildingId, engine::Node* battlefield, int cellSize);
  void showPicture(engine::Ref<engine::Picture> picture, int lookId);

  bool dead_ = false;
  int buildingId_ = -1;
};

// A hero in a raid, where the cells are the city's: twice their size, and without a name.
class BuildHeroNode : public Hero {
 public:
  static engine::Ref<BuildHeroNode> create(const HeroInfo* info, engine::Size cellSize,
                                           engine::Node* battlefield);
};

}  // namespace game
