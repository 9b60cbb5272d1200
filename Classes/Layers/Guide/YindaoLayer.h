#pragma once

#include "Classes/Layers/Guide/GuideChain.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"

namespace game {

struct guideRecord;

// One step of the tutorial: words and pointers over the scene. It takes every finger but those in one
// rectangle, and gives way to the next step when a screen posts notice::kGuideClose.
class YindaoLayer : public engine::Layer {
 public:
  enum Row { kRowSkip = 471, kRowText = 477, kRowHand = 21003 };
  // Where the hand of kDraggingStep lets the hero go.
  static constexpr engine::Point kDragEnd{359, 250};

  // Every step has the guide's own priority, whatever is asked for.
  static engine::Ref<YindaoLayer> create(int step, int priority = 0);
  bool init(int step);
  // Puts a step on the top scene in place of the one that is there. Null, and `chain` stays the caller's,
  // when no scene runs or the step is not to be shown.
  static YindaoLayer* open(int step, GuideChain& chain);

  int step() const { return step_; }
  // Runs when the last step ends, or the guide is skipped.
  void setCallback(std::function<void()> run) { chain_.setCallback(std::move(run)); }

  void Next() { Close(); }
  void Close();
  void Skip();

  void onEnter() override;
  void onExit() override;
  bool coversAt(engine::Point world) const override;

 private:
  friend void SetYindaoVisible(bool visible);
  friend void NextYindao(engine::Scene* scene);

  static YindaoLayer* openOn(engine::Scene& scene, int step, GuideChain& chain);
  const guideRecord& row() const;
  void addDialog(engine::Node& background);
  void addPointers(engine::Node& background);
  void addGoOnButton(engine::Node& background);
  void addDraggingHand();
  void setStandingAside(bool aside);
  void goOn(engine::Scene* scene);

  int step_ = -1;
  // Hidden for a dialog that the player must be able to answer.
  bool standsAside_ = false;
  GuideChain chain_;
};

// Shows a step on the top scene. Null when no scene runs or the step is not to be shown.
YindaoLayer* Create_yindao(int step, int priority = 0);
// While it is hidden this way, the top scene's guide takes no fingers.
void SetYindaoVisible(bool visible);
// For a screen that changes the scene in the middle of the guide: the next step is shown on `scene`.
void NextYindao(engine::Scene* scene);

}  // namespace game
