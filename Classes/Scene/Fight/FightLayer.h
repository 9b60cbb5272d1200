#pragma once

#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "Classes/Core/PopUpHold.h"
#include "Classes/Object/Unit/Hero.h"
#include "Classes/Scene/Fight/FightCamera.h"
#include "DataContract.pb.h"
#include "engine/draw/Label.h"
#include "engine/scene/Layer.h"

namespace game {

// The battlefield: it plays one fight record, round by round, on a timeline of its own that the fight menu
// speeds up and pauses. The player may pan and zoom it meanwhile. It trusts nothing in the record: what names
// no known unit, hero or cell is left out, and the fight still comes to its end.
//
// A kind of fight with a ground of its own does not call `init`, but
//
//   createBattlefield({1440, 960}, {48, 48});   // and adds its ground to battlefieldNode()
//   ...
//   initCommon(&result);  setCompletion(...);  addUnit(...);  runFightAction(0);
//
// The code lies by topic in FightLayer.cpp, FightIntroduction.cpp, FightRounds.cpp and FightDebugging.cpp.
class FightLayer : public engine::Layer {
 public:
  using Completion = std::function<void(int stageId, bool win)>;
  using Units = std::map<int, engine::Ref<Hero>>;

  static constexpr int kNoStage = -1;
  static constexpr int kIntroductionTag = 1004;

  // Never null. The completion runs once, when the fight has ended or is skipped.
  static engine::Ref<FightLayer> create(int stageId, const FubenResult* result, Completion completion,
                                        bool bossFight);
  FightLayer();
  ~FightLayer() override;
  using Layer::init;
  bool init(int stageId, const FubenResult* result, Completion completion);

  // Builds and plays the round with this index, and after it the next.
  void runFightAction(int round);
  // Ends the playback where it stands.
  void completeFight();

  // For a replay in which the player was attacked: "we" are then the record's other side.
  void watchAsDefender();

  void setSpeed(float timeScale);
  void setPaused(bool paused);
  // A hidden label also keeps the banners of the rounds away.
  void setInfoLabelVisible(bool visible);
  void showInfo(std::string_view text);
  void timeTick(float seconds);

  // The units by their number in the record, the fallen too.
  const Units& heroesByIndex() const { return heroesByIndex_; }
  // Null for an unknown number.
  Hero* unit(int heroIndex) const;
  // Holds the ground and the units.
  engine::Node* battlefieldNode() const { return battlefieldNode_; }
  // The camera, in which the battlefield hangs.
  engine::Node* zoomNode() const { return camera_; }
  bool isWin() const { return isWin_; }

  void scaleContainer(engine::Point point, float scale, bool animate) {
    camera_->zoomTo(point, scale, animate);
  }
  // Shows the whole field again.
  void resetCamera() { camera_->showAll(); }
  void onTouchesBegan(engine::Touches touches) override;
  void onTouchesMoved(engine::Touches touches) override;
  void onTouchesEnded(engine::Touches touches) override;
  void onTouchesCancelled(engine::Touches touches) override;
  void onExit() override;

  // Aids for developers, to which no button leads.
  static void printLog(const FubenResult* result);
  void showTestLog();
  void pauseFightAnimate() { setPaused(!paused_); }
  void buffTest();
  void valueChanged(float zoom);
  void onBackClick();
  void playEffect(int soundId);
  void playMusic(int soundId);

  // Runs after a unit's skills and after its strikes; may be empty.
  std::function<void()> actionHook;

 protected:
  // While the layer has a child with this tag, fingers on the heroes in it go to `TouchBegan`.
  static constexpr int kPlacementPanelTag = 8888;
  static constexpr int kNoSelection = -1;

  // Makes the camera and in it the empty battlefield, centred and scaled to fit the screen, with its
  // hidden mask at Hero::kMaskTag.
  void createBattlefield(engine::Size size, engine::Size cellSize);
  // Lays a second ground behind the battlefield. It keeps still when the field shakes, so that no gap opens
  // at the screen's edge.
  void addStillGround(engine::Node* ground);
  // Takes a copy of the record, and moves the layer's own actions and schedules to the fight's timeline.
  void initCommon(const FubenResult* result);
  // Takes the record again, of a fight that grows round by round.
  void setRecord(const FightResult& record);
  void setCompletion(Completion completion) { completion_ = std::move(completion); }
  // Puts it on the battlefield under its number; a number that is taken leaves it out.
  void addUnit(Hero* unit);
  void removeUnits();
  void hideActingUnit();
  // Whether the record's unit can be shown; its cell is moved onto the field.
  bool admit(HeroInfo& info) const;
  engine::Size cellSize() const { return cellSize_; }
  const FightResult& fightResult() const { return fightResult_; }

  // Gets the round's number, from 1.
  virtual void showRoundInfo(int number) {}
  virtual void roundComplete(int round);
  virtual Actions createHeroSkillAction(const HeroSkill& cast);
  virtual Actions createHeroAttackAction(const HeroSkill& strike);

  // These follow the finger that places a hero. `selection` is what `GetModelIndex` has found under it.
  virtual void TouchBegan(int selection, engine::Touch& touch) {}
  virtual void TouchMoved(engine::Touch& touch) {}
  virtual void TouchEnded(engine::Touch& touch) {}
  // The placed hero under the finger, who can be taken up again; kNoSelection for none.
  virtual int GetModelIndex(engine::Touch& touch) { return kNoSelection; }

  // When set, `timeTick` writes the elapsed time into it.
  engine::Ref<engine::Label> timerLabel;

 private:
  using BuffList = google::protobuf::RepeatedPtrField<BuffResult>;
  enum RoundBanner { kRoundOpens = 0, kOwnSideActs = 1, kPlayerActs = 2, kEnemySideActs = 3 };

  void createGround();
  void addRecordUnit(HeroInfo info, bool mayBeBuilding);
  void createInfoLabel();
  void playIntroduction();
  void flyCardToUnit(engine::Node& cards, Hero& unit, engine::Point start, double delay);
  void startMusic();
  void applyPace();
  void stopMarching();
  bool isOnField(int row, int col) const;
  void moveOntoField(int& row, int& col) const;
  engine::Action step(std::function<void()> function);

  Actions createRoundActions(int index, const Round& round);
  Actions createTurnActions(const HeroAction& turn);
  Actions createBeginRoundAction(int round, RoundBanner type);
  Actions createHeroBuffAction(const BuffList& list);
  Actions createBuffEntryAction(const BuffResult& entry);
  Actions createBeginHeroAction(int heroIndex);
  Actions createHeroMoveAction(int heroIndex, const TerrainCell& cell);
  Actions createEndFightAction();
  void showActingUnit(int heroIndex);
  void showOutcome();

  int placementUnder(engine::Touch& touch);
  void endPlacement(engine::Touches touches);
  // Null when the finger that places a hero is not one of them.
  engine::Touch* placingAmong(engine::Touches touches) const;
  void fitNames();

  Units heroesByIndex_;
  // The card in the corner that names the acting unit, made on its first turn.
  std::map<int, engine::Ref<engine::Node>> heroCards_;
  engine::Ref<engine::Node> actingMark_;
  engine::Size cellSize_{48, 48};
  int stageId_ = kNoStage;
  bool isWin_ = false, bossFight_ = false, isDefending_ = false;
  FightResult fightResult_;
  Completion completion_;
  float elapsedTime_ = 0;

  const PopUpHold popUpHold_;
  engine::Ref<engine::Label> infoLabel_;
  engine::Ref<FightCamera> camera_;
  engine::Ref<engine::Node> battlefieldNode_;
  // The introduction is paused with the fight, but keeps its own pace.
  engine::Ref<engine::Timeline> fightTimeline_, introductionTimeline_;
  float speed_ = 1;
  bool paused_ = false;
  // The finger that belongs to the placement, not to the camera.
  std::optional<int> placingFinger_;
};

}  // namespace game
