#pragma once

#include <chrono>
#include <functional>
#include <optional>
#include <string>

#include "Classes/Object/Unit/UnitAnimations.h"
#include "Classes/Object/Unit/UnitModels.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Layer.h"

class HeroInfo;

namespace engine {
class Property;
}

namespace game {

class HpNode;
struct heroRecord;

// One kind of terrain.
struct AreaConfig {
  std::string name;
  int moveSoundType = -1;
  int areaIndex = -1;
};

// One unit on the battlefield: its figure, hit-point bar and name. It computes nothing; the playback asks it
// for the actions that show a step of the record, and every number comes from there.
//
// A whole round is built before it plays. So a unit has a logical cell, which changes as soon as a move is
// built, and a standing cell, which follows when the move has been seen.
//
// The code lies by topic in Hero.cpp, HeroActions.cpp, HeroEffects.cpp and HeroSkills.cpp.
class Hero : public engine::Node {
 public:
  enum ChildTag { kNameTag = 1, kBarTag = 2, kFigureTag = 3 };
  // The battlefield's hidden colour layer, with which a skill darkens the field.
  static constexpr int kMaskTag = 100;
  static constexpr int kNoFight = -1;

  // None is ever null: without its hero's row a unit has no figure and no name. The caller adds the unit to
  // `battlefield`, which must have its size and timeline by now.
  static engine::Ref<Hero> create(const HeroInfo* info, engine::Size cellSize, engine::Node* battlefield,
                                  int fightId);
  // This one stands on the boards before a fight.
  static engine::Ref<Hero> create(int heroDataId, int row, int col, int ownerType, engine::Size cellSize,
                                  engine::Node* battlefield, int fightId);
  // A standing figure of 48 by 48, anchored at its lower left corner, without bar and name.
  static engine::Ref<Hero> create(int heroDataId);
  ~Hero() override;

  int getRow() const { return row_; }
  void setRow(int row) { row_ = row; }
  int getCol() const { return col_; }
  void setCol(int col) { col_ = col; }
  int getHeroDataId() const { return heroDataId_; }
  void setHeroDataId(int id) { heroDataId_ = id; }
  // Its number in the record.
  int getHeroIndex() const { return heroIndex_; }
  void setHeroIndex(int index) { heroIndex_ = index; }
  int getOwnerType() const { return ownerType_; }
  void setOwnerType(int owner) { ownerType_ = owner; }
  // Bar and name in the colours of that OwnerType, whoever owns the unit.
  void wearColorsOf(int owner);
  float getAnimateDelay() const { return animateDelay_; }
  const std::string& getName() const { return name_; }
  // As far as the fight has been shown.
  int64_t hp() const { return hp_; }
  const std::vector<int>& buffIds() const { return buffIds_; }
  virtual bool isDead() const { return !parent(); }
  virtual bool isBuilding() const { return false; }

  // The unit's centre on the battlefield when its upper left corner lies in that cell.
  engine::Point convertRowColToPoint(int row, int col) const;
  // The Facing from the logical cell towards another.
  int getDirection(int row, int col) const;
  // The terrain of the logical cell, and of the standing cell.
  const AreaConfig& getAreaConfig() const { return areaAt(row_, col_); }
  const AreaConfig& getCurrAreaConfig() const { return areaAt(standRow_, standCol_); }
  // Puts it there at once.
  void standAt(int row, int col);

  // Poses that loop. A unit below a quarter of its hit points idles on its knees.
  virtual void playDefaultAnimate(int direction);
  void playMoveAnimate(int direction);
  void playSuccessAnimate();
  void playFailAnimate();
  // Ends the sound of a march that was cut short.
  void stopMarching();
  // Lets the name keep its size where the unit is seen at `scale`.
  void fitNameTo(float scale);

  // The steps of a record. An empty list means that there is nothing to show.
  virtual Actions createMoveToAction(const MoveModel& model);
  virtual Actions createAttackAction(const AttackModel& model, bool critical);
  virtual Actions createDamageAction(const AttackModel& model);
  virtual Actions createArrowAction(const AttackModel& model) { return createMissileAction(model); }
  virtual Actions createStoneAction(const AttackModel& model) { return createMissileAction(model); }
  virtual Actions createPolicyAction(const AttackModel& model) { return createMissileAction(model); }
  Actions createSeekAction(const AttackModel& model) { return createMissileAction(model); }
  Actions createBuffAction(const BuffModel& model);
  Actions createReviveAction(const BuffModel& model, engine::Node* battlefield);
  virtual Actions createSkillAction(const SkillModel& model, bool withCard);
  // The picture over the whole screen that announces a great skill.
  Actions createCardAction(const SkillModel& model);
  // A scripted effect (see ScriptedEffect.h) around the actions `inner`, which may be empty.
  Actions createSkillEditorAction(const engine::Property& script, const SkillModel& model,
                                  Actions inner = {});

  // What floats over the unit. These also happen to a unit that is off the field, but show nothing then.
  virtual void playChangeHp(const LostHpModel& model);
  void playInfoAnimate(engine::Node* label);
  // Both take a text of the tables.
  void playSkillInfoAnimate(std::string_view name);
  void playBuffInfoAnimate(std::string_view change);
  void playMissInfoAnimate();
  void playImmuneInfoAnimate();

  // Rows of the effect table.
  void playEffect(int effectId);
  void playCriticalAnimate();
  void removeEffect(int effectId);
  void addBuff(int buffId);
  void removeBuff(int buffId);
  void removeAllBuff();

  std::string getTestLog() const;
  void playTest(std::string_view text);

  // What a scripted fight adds after a revival, and before and after the card of a skill.
  std::function<Actions()> reviveHook, beforeCardHook, afterCardHook;

 protected:
  void initFromRecord(const HeroInfo& info, engine::Size cellSize, engine::Node* battlefield, int fightId,
                      int cellsAcross);
  void readIdentity(const HeroInfo& info);
  void attachTo(engine::Node* battlefield, engine::Size cellSize);
  void addBarAndName();
  // Where its position lies when it stands in that cell.
  engine::Point standingPoint(int row, int col) const;
  int facing(const Hero& other) const { return getDirection(other.row_, other.col_); }
  HpNode* bar() const;

  // A step that calls `function`, unless the unit is gone by then.
  engine::Action step(std::function<void()> function);
  engine::Action idle(int direction);

  int64_t hp_ = 0, hpMax_ = 0;
  engine::Ref<engine::Sprite> figure_;

 private:
  using Pose = UnitAnimations::Pose;
  using Moment = std::optional<std::chrono::microseconds>;
  static constexpr int kNoSound = -1;

  const heroRecord& heroRow() const;
  void place(int cellsAcross);
  void addFigure(bool allPoses);
  void chooseSounds();
  void loop(const Pose& pose);
  void showBoat(bool shown);
  void showHp();
  const AreaConfig& areaAt(int row, int col) const;
  // Lets the fight's speed and pause act on the node.
  void keepPace(engine::Node& node) const { node.setTimeline(&timeline()); }
  // How much larger than the standard cell the unit is.
  float sizeFactor() const;

  engine::Action stopFigure();
  engine::Action onFigure(const engine::Action& action) const;
  static engine::Action soundAction(int soundId);
  Actions createMissileAction(const AttackModel& model);
  engine::Ref<engine::Sprite> getAttackMoveNode(const AttackModel& model) const;
  Actions getAttackMoveAnimate(engine::Sprite& missile, const AttackModel& model);
  Actions createDeathAction();
  void leaveField();

  void floatNumber(const LostHpModel& model);
  void playText(std::string_view text, float size, engine::Color color);
  // Null where the row places it nowhere.
  engine::Ref<engine::Sprite> getEffectNode(int effectId);
  engine::Action getEffectAnimate(int effectId) const;
  // A picture of frames of one size class, played once in that time.
  static engine::Action sheetAction(std::string_view picture, int frameSizeKind, float seconds);
  void playSkeletonEffect(std::string_view file, float scale);
  static void recycleEffectNode(engine::Node& node) { node.remove(); }
  bool showsEffect(int effectId) const;

  engine::Ref<engine::Sprite> getCardEffectNode() const;

  int row_ = 0, col_ = 0, standRow_ = 0, standCol_ = 0;
  int heroDataId_ = -1, heroIndex_ = 0, ownerType_ = 0;
  int fightId_ = kNoFight;
  int direction_ = kFront;
  float animateDelay_ = 0;
  std::string name_;
  engine::Size cellSize_;
  // Both stay known while the unit is off the field.
  engine::Weak<engine::Node> battlefield_;
  engine::Weak<engine::Layer> fightLayer_;

  UnitAnimations poses_;
  engine::Ref<engine::Sprite> boat_;
  std::vector<int> buffIds_;
  // Each has its effect's id as its value.
  std::vector<engine::Ref<engine::Node>> activeEffects_;
  // When the latest label and the latest number set off.
  Moment lastInfoTime_, lastNumberTime_;

  std::array<int, 3> moveSounds_{kNoSound, kNoSound, kNoSound};
  int attackSound_ = kNoSound;
  int marchingSound_ = kNoSound;
};

}  // namespace game
