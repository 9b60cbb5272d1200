#pragma once

#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {

// The panel of the stage in `now_fuben`, from which the player goes to the line-up, sweeps the stage or
// watches its replay. It keeps no state and is often rebuilt, so its steps look for the panel that is open
// when they run.
class TollGate2 : public engine::Layer {
 public:
  enum Row {
    kRowPanel = 242,
    kRowTitlePlate = 243,
    kRowTitle = 244,
    kRowFight = 254,
    kRowClose = 255,
    kRowSweep = 266,
    kRowEntryForSale = 7021,
    kRowNoPurchaseLeft = 7024,
    kRowSweepLocked = 21039,
  };
  static constexpr int kPriority = 9999;
  static constexpr int kTextNoPurchaseLeft = 1428;

  TollGate2();
  ~TollGate2() override;
  static engine::Ref<TollGate2> create() { return engine::make<TollGate2>(); }
  bool init() override;
  // Builds the panel anew, under the questions that stand on it.
  void redraw();

  // Its buttons: fight, close, sweep, sweep while that is locked, replay.
  static void opengate3();
  static void opengate1();
  static void Saodang_type();
  static void NoSaodang();
  static void WatchMovie();

  // The road to the line-up: fetches the guests and the formation if need be, then checks the entry.
  static void normalopengate3();
  static void Check_OpenGate3();

 private:
  // What runs again after a purchase.
  using Retry = void (*)();

  // Whether the player may enter; if not, he is told why or offered what he lacks.
  static bool admits(Retry retry);
  static void BugTili(Retry retry);
  static void BugCishu(Retry retry);
  void addEntryButton(int row, engine::Node& menu) const;

  const Rows rows_{this};
  engine::Ref<engine::Object> battlefieldPictures_;
};

// When a bag that awards go into is full, adds the question that leads there to `parent` and answers true.
bool askToClearFullBag(engine::Node& parent, int z, int priority);

}  // namespace game
