#pragma once

#include "Classes/Layers/Activity/ActButtonData.h"
#include "Classes/Layers/Activity/ScrollViewEx.h"
#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"
#include "engine/ui/Menu.h"

namespace game {

// The activity centre: a strip with a button for each activity. A pressed button slides to the left edge and
// its activity's page grows in beside it; pressed again, it closes the page.
class ActivityLayer : public engine::Layer {
 public:
  // The strip's menu. It tells a tap on a button from a drag that began there.
  class ActivityMenu : public engine::Menu {
   public:
    static engine::Ref<ActivityMenu> create() { return engine::make<ActivityMenu>(); }
    void onTouchEnded(engine::Touch& touch) override;
  };

  enum class State { Idle, Expanded, Animating };

  // Hides the main screen's function buttons. The caller adds it, at scene_tag::kActivityCentre.
  static engine::Ref<ActivityLayer> create();
  // Null unless the running scene shows the centre; the daily hub has the same tag.
  static ActivityLayer* GetMySelf();
  bool init() override;

  void onCloseClick();
  // The button of that ActivityType; null when there is none.
  engine::Node* button(int type) const;
  // Acts as a tap on it, if there is one.
  void pressButton(int type);
  void UpdateBtn(int type);

  // Shows another page in place of the open one, until it is removed.
  void AddSecondLayer(engine::Layer* layer);
  void RemoveSecondLayer();
  // The frame around the page.
  void ShowChildBK(bool shown) { frame().setVisible(shown); }

  State state() const { return state_; }
  // Both may be null.
  engine::Layer* expandLayer() const { return expandLayer_; }
  engine::Layer* secondLayer() const { return secondLayer_; }
  LayoutLayer* GetUILayer() const { return layout_; }
  ScrollViewEx* GetScrollView() const { return strip_; }

 private:
  void addButtons();
  void UpdateMenuItem(engine::Node& item);
  void onMenuItemClick(engine::Node& item);
  // False when no page is going to open.
  bool Expand(engine::Node& item);
  engine::Ref<engine::Layer> createPage(ActivityType type) const;
  template <class Page>
  engine::Ref<Page> createLoaded() const;
  // Redraws all buttons, and asks once more for what the server had no answer to.
  void followModel();
  void askForRankings(engine::Node& item);
  void askForWorldBoss(engine::Node& item);
  void awaitServer(engine::Node& item);
  void waitForSignIn(const engine::Node& item, std::function<void()> askAgain);
  // Whether the centre still waited for the server on behalf of that button.
  bool stopAwaiting(const engine::Node& item);
  void becomeIdle();
  void AddExpandLayer(engine::Layer* layer, engine::Node* item, bool showFrame);
  void FinishAddLayer();
  void Restore(engine::Node& item);
  void RemoveExpandLayer();
  // A direction of 1 parts the buttons at `item`, and -1 brings them back.
  void slideButtons(const engine::Node& item, float direction);
  void shiftStrip(float direction);
  void widenStrip(float direction);
  engine::Widget& frame() const { return layout_->widget("huabian"); }

  engine::Ref<LayoutLayer> layout_;
  engine::Ref<ScrollViewEx> strip_;
  engine::Ref<ActivityMenu> menu_;
  engine::Ref<engine::Layer> expandLayer_, secondLayer_;
  engine::Weak<const engine::Node> awaitedFor_;
  // Empty unless the server had no answer yet.
  std::function<void()> askAgain_;
  State state_ = State::Idle;
  // Where the pressed button stood in the strip's window, and the room to its right.
  float expandItemX_ = 0, expandRightSpace_ = 0;
  // How far the strip was moved left to bring that button into the window.
  float listShift_ = 0;
};

}  // namespace game
