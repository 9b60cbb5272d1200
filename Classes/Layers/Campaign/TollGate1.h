#pragma once

#include "Classes/Layers/Campaign/Stages.h"
#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "engine/scene/Scene.h"

namespace game {

// The campaign's map: one chapter's country with its open stages, under the strip of chapters. The stage
// panel and the line-up open as its children.
class TollGate1 : public engine::Layer {
 public:
  enum Row {
    kRowNamePlate = 236,
    kRowFirstStar = 237,
    kRowClose = 241,
    kRowBackgroundPlace = 258,
    kRowFrame = 259,
    kRowStageName = 272,
    kRowBag = 308,
    kRowHeroes = 309,
    kRowSystem = 310,
    kRowChat = 311,
    kRowEntryForSale = 7019,
    kRowNoPurchaseLeft = 7020,
    kRowLeftArrow = 8047,
    kRowRightArrow = 8048,
    kRowTabBar = 8076,
    kRowGeese = 8092,
    kRowUnplayedMark = 8094,
    kRowNewestChapter = 8095,
  };
  enum Tag {
    // In the menu of the display's corner; the line-up lays its own corner out alike.
    kCornerButtonTag = 10086,
  };
  static constexpr int kPanelZ = 100;

  static engine::Ref<engine::Scene> scene();
  // The same with that stage's panel open and its marker lit; for -1 just the map.
  static engine::Ref<engine::Scene> scene_task_jump(int stage);
  static engine::Ref<TollGate1> create() { return task_jump_create(-1); }
  static engine::Ref<TollGate1> task_jump_create(int stage) { return engine::make<TollGate1>(stage); }
  bool init(int jumpStage);
  // The running scene's campaign map, or null.
  static TollGate1* shown();

  // Builds the chapter in `now_look` anew.
  void resetBK();
  // The map and the stage panel, if it is open.
  void redraw();
  // Opens the panel of `now_fuben`, in place of a panel or line-up that is open.
  void updatatollgate2();
  void updatePhysicalView();
  void blinkPhysicalView();
  // Builds the stamina ring into the map's background or the line-up's corner, or brings it up to date.
  static void showStamina(engine::Node& parent);
  void setCloseEnabled(bool enabled) { closeButton_->setEnabled(enabled); }

  void openTollGate2(engine::Node& sender);
  void close(engine::MenuItem& sender);
  void tableviewMoveLeft() { moveStrip(-1); }
  void tableviewMoveRight() { moveStrip(1); }

  void onEnter() override;
  bool onTouchBegan(engine::Touch&) override { return true; }

 private:
  struct Flock;

  void addStrip();
  void fillTab(engine::Node& cell, int chapter) const;
  void chooseChapter(int chapter);
  void moveStrip(float tabs);
  void add_animation_bird(engine::Node& background, const Flock& flock) const;
  void smallgate(engine::Node& background, const fubenRecord& stage);
  void addHeadUp(engine::Node& background);

  const Rows rows_{this};
  engine::Ref<ListView> strip_;
  engine::Ref<engine::MenuItem> closeButton_;
  int jumpStage_ = -1;
};

}  // namespace game
