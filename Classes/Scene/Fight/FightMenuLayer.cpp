/*
 * Drives the buttons that lie over a running fight. The init method binds the layout's widgets to
 * members and click handlers, and the handlers work through showPause and applySpeed, which pass
 * the change to the fight and redraw the buttons. The fight reports back through its actionHook,
 * which decides when skipping becomes possible. The widgets themselves hold the state: the visible
 * speed button is the current speed, a visible pausing panel means paused, and a bright skip
 * button means skipping is enabled.
 */
#include "Classes/Scene/Fight/FightMenuLayer.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SettingKeys.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Core/Toast.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/VIPHelper.h"
#include "Classes/Scene/Fight/FightLayer.h"
#include "engine/base/Notices.h"
#include "engine/base/Settings.h"
#include "engine/scene/Actions.h"
#include "engine/ui/WidgetLayer.h"

namespace game {
namespace {

namespace act = engine::act;
using engine::Ref;
using engine::Widget;

constexpr char kLayout[] = "ui/layers/FightMenuLayer/fight_menu_layer.json";
enum Text { kTextOnlyOneSpeed = 1519, kTextFastestSpeed = 1704 };
constexpr double kPulseSeconds = 0.3;
constexpr int kSkipSound = 20;

// Speeds 1, 2 and 3 give time scales of 1.5, 2.7 and 3.9.
float timeScaleOf(int speed) { return speed * 1.2f + 0.3f; }

// These buttons have sounds of their own.
void onTap(Widget& button, std::function<void()> listener) {
  button.onTouch([listener = std::move(listener)](Widget&, int event) {
    if (event == Widget::Ended) listener();
  });
}

}  // namespace

FightMenuLayer::FightMenuLayer() = default;
FightMenuLayer::~FightMenuLayer() = default;

bool FightMenuLayer::init(FightLayer* fight, bool freeSpeed) {
  Layer::init();
  fight_ = fight;
  freeSpeed_ = freeSpeed;
  const auto layout = engine::WidgetLayer::create(createWidgetFromJsonFile(kLayout));
  add(layout);
  // The fight plays on without a button that the layout lacks.
  const auto widget = [&](const std::string& name, std::function<void()> onClick = {}) -> Ref<Widget> {
    Widget* found = layout->find(name);
    if (found && onClick) onTap(*found, std::move(onClick));
    return found ? Ref<Widget>(found) : Widget::create();
  };

  skipButton_ = widget("skip_button", [this] { onSkipClick(); });
  // Brightness is more than looks here: onActionComplete reads it to learn whether the button has
  // been enabled already.
  skipButton_->setBright(false);
  skipButton_->setTouchable(false);
  if (freeSpeed) removeSkipButton();
  // The fight calls this twice in a unit's turn, after its skills and after its attacks.
  if (fight) fight->actionHook = engine::guard(this, [this] { onActionComplete(); });

  pauseButton_ = widget("pause_button", [this] { onPauseClick(); });
  continueButton_ = widget("continue_button", [this] { onContinueClick(); });
  pausingImage_ = widget("pausing_image", [this] { onContinueClick(); });
  pausingPanel_ = widget("pausing_panel");
  // Must come after the four pause widgets are set, because it dereferences them all.
  showPause(false);

  for (int speed = 1; speed <= kSpeeds; ++speed) {
    speedButtons_[speed - 1] =
        widget(std::to_string(speed) + "s_button", [this, speed] { onSpeedClick(speed); });
  }
  const int stored = engine::settings().integer(setting::kFightSpeed, 1);
  // A stored speed outside 1 to 3 becomes 1, and a valid one is cut to the limit: 3 with a limit
  // of 2 starts at 2.
  applySpeed(stored >= 1 && stored <= kSpeeds ? std::min(stored, speedLimit()) : 1);
  return true;
}

void FightMenuLayer::onEnter() {
  Layer::onEnter();
  engine::notices().observe(this, notice::kFightContinue, [this] { onContinueClick(); });
}

void FightMenuLayer::onExit() {
  engine::notices().remove(this, notice::kFightContinue);
  Layer::onExit();
}

void FightMenuLayer::setButtonVisible(Widget& button, bool visible) {
  button.setVisible(visible);
  button.setTouchable(visible);
}

void FightMenuLayer::enableSkipButton() {
  skipButton_->setBright(true);
  skipButton_->setTouchable(true);
}

// The member keeps its reference, so enableSkipButton still has a widget to work on afterwards.
void FightMenuLayer::removeSkipButton() { skipButton_->remove(); }

void FightMenuLayer::onActionComplete() {
  if (skipButton_->isBright() || !fight_) return;
  for (bool ownSide : {true, false}) {
    int count = 0, alive = 0;
    for (const auto& [index, hero] : fight_->heroesByIndex()) {
      if (onPlayerSide(hero->getOwnerType()) != ownSide) continue;
      ++count;
      alive += !hero->isDead();
    }
    // Integer division rounds in favour of the living: of 5 units 3 must fall (5 / 2 = 2 >= 2
    // alive), of 4 units 2.
    if (count / 2 >= alive) return enableSkipButton();
  }
}

void FightMenuLayer::onSkipClick() {
  // Ends a pause first, so that neither the paused state nor the screen cover outlasts the fight.
  showPause(false);
  if (fight_) fight_->completeFight();
  playSound(kSkipSound);
}

int FightMenuLayer::speedLimit() const {
  const int allowed = freeSpeed_ ? kSpeeds : VIPHelper::GetFightAccelerationLevel();
  // Levels 1 and 2 are limits as they stand; other values mean all three speeds.
  return allowed == 1 || allowed == 2 ? allowed : kSpeeds;
}

void FightMenuLayer::applySpeed(int speed) {
  if (fight_) fight_->setSpeed(timeScaleOf(speed));
  for (int i = 0; i < kSpeeds; ++i) setButtonVisible(*speedButtons_[i], i + 1 == speed);
}

void FightMenuLayer::onSpeedClick(int speed) {
  const int limit = speedLimit();
  if (speed == limit) toast(speed > 1 ? kTextFastestSpeed : kTextOnlyOneSpeed);
  // Goes round within the limit: with 2 allowed, 1 leads to 2 and 2 back to 1. With 1 allowed it
  // stays at 1, since 1 % 1 + 1 = 1.
  const int next = speed % limit + 1;
  applySpeed(next);
  engine::settings().setInteger(setting::kFightSpeed, next);
  playSound(sound_id::kClick);
}

void FightMenuLayer::showPause(bool paused) {
  if (fight_) fight_->setPaused(paused);
  // What lies under the shade waits too.
  setCover(paused ? engine::Cover::Screen : engine::Cover::Nothing);
  setButtonVisible(*pauseButton_, !paused);
  setButtonVisible(*continueButton_, paused);
  setButtonVisible(*pausingImage_, paused);
  pausingPanel_->setVisible(paused);
  pausingImage_->stopActions();
  if (!paused) return;
  // The first step takes no time and resets the scale, which a stopped pulse may have left
  // anywhere between 0.8 and 1.2. One pulse lasts four times 0.3, or 1.2 seconds.
  pausingImage_->run(act::forever(act::seq{act::scaleTo(0, 1), act::scaleTo(kPulseSeconds, 0.8f),
                                           act::scaleTo(kPulseSeconds, 1), act::scaleTo(kPulseSeconds, 1.2f),
                                           act::scaleTo(kPulseSeconds, 1)}));
}

void FightMenuLayer::onPauseClick() {
  showPause(true);
  playSound(sound_id::kClick);
}

void FightMenuLayer::onContinueClick() {
  // The continue notice can arrive when nothing is paused; without this check it would still play
  // the click.
  if (!pausingPanel_->isVisible()) return;
  showPause(false);
  playSound(sound_id::kClick);
}

}  // namespace game
