/*
 * Shows the invasion page in one of two states, the fight button or the "done" widgets with a
 * countdown to the next day. showState picks between them from the player's model, at loading and
 * again whenever a state notice arrives. A fight runs from onFight to the server's reply, then
 * through enterFight to the fight scene and its result layer, which after a victory passes the
 * same reply on to the card layer.
 */
#include "Classes/Layers/Activity/ActiveBarbarianLayer.h"

#include "Classes/Core/Durations.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Activity/ActiveBarbarianAwardLayer.h"
#include "Classes/Layers/Activity/ActivityParts.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Constants.h"
#include "Classes/Scene/Fight/EnterFight.h"
#include "Classes/Scene/Fight/FightResultLayer.h"
#include "Classes/Util/ClientTime.h"
#include "engine/base/Notices.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;

enum Text { kTextDescription = 1703, kTextCountdown = 1709 };
constexpr int kNoStars = -1;
constexpr double kTickSeconds = 2;
constexpr std::string_view kCountdownKey = "countdown";

bool isWon(const ActiveFubenResult& reply) {
  return reply.fubenresult().fightreturn().resulttype() == kFightWon;
}

bool isDone() { return GetPlayer()->getActivityState(kActivitySouthernerIntrusion) == kActivityDone; }

// The result of the fight. A victory ends in the four cards in place of the usual award panel.
class BarbarianFightResultLayer : public FightResultLayer {
 public:
  static Ref<BarbarianFightResultLayer> create() { return make<BarbarianFightResultLayer>(); }

  void loadData(const ActiveFubenResult& reply) {
    // Kept before init, since showAwardLayer needs the reply later, when the caller's may be gone.
    reply_ = reply;
    init(isWon(reply), &reply.fubenresult().award(), nullptr, kNoStars);
  }

 private:
  void showAwardLayer(Step next) override {
    removeChild(kFigureTag);
    const auto cards = ActiveBarbarianAwardLayer::create();
    // The cards need the message before they can be tapped, and the end callback carries on with
    // the result's next step once they are closed.
    cards->setMsg(reply_);
    cards->loadData();
    cards->setEndCallback(guard(this, std::move(next)));
    showOnTop(cards);
  }

  ActiveFubenResult reply_;
};

}  // namespace

void ActiveBarbarianLayer::loadData() {
  setSize({});
  layout_ = LayoutLayer::create("ui/active_barbarian_main.json", touchPriority());
  add(layout_);
  layout_->onClick("pingdinganniu", [this] { onFight(); });
  setDescription(*layout_, "prop", kTextDescription);
  showState();
  notices().observe(this, notice::kStateRead, [this] { showState(); });
}

void ActiveBarbarianLayer::showState() {
  // Stops an earlier countdown first, so none goes on running behind the fight button; initResult
  // starts a new one if it is needed.
  unschedule(kCountdownKey);
  isDone() ? initResult() : showDone(false);
}

void ActiveBarbarianLayer::showDone(bool done) {
  // The fight button and these widgets are opposites: one side is shown while the other is off.
  for (const char* name : {"wenzi", "wenzi_0", "done"}) layout_->widget(name).setVisible(done);
  switchWidget(layout_->widget("pingdinganniu"), !done);
}

void ActiveBarbarianLayer::initResult() {
  showDone(true);
  const int now = global().now();
  int hour = 0, minute = 0, second = 0;
  getDetailTime(now, nullptr, nullptr, nullptr, &hour, &minute, &second);
  // Midnight is now plus a day minus the time already gone today. At 21:30:15 that is 86400 -
  // 75600 - 1800 - 15 = 8985 seconds ahead. The sum is widened to 64 bits first, so it cannot
  // overflow an int.
  nextDayAt_ = int64_t{now} + kSecondsInDay - hour * kSecondsInHour - minute * kSecondsInMinute - second;
  setTime();
  schedule(kCountdownKey, kTickSeconds, [this] { setTime(); });
}

void ActiveBarbarianLayer::setTime() {
  const int left = secondsUntil(nextDayAt_);
  // 8985 seconds left give 2 hours and 1785 / 60 = 29 minutes; the seconds are dropped, so a tick
  // every 2 seconds is often enough.
  layout_->setText(
      "wenzi_0", localText(kTextCountdown, left / kSecondsInHour, left % kSecondsInHour / kSecondsInMinute));
}

void ActiveBarbarianLayer::onFight() {
  GetPlayer()->fightInvasion(guard(this, [this](const ActiveFubenResult& reply) { enterFight(reply); }));
}

void ActiveBarbarianLayer::enterFight(const ActiveFubenResult& reply) {
  showState();
  // The reply is captured by value because the reference ends with this call, while the result is
  // built only after the fight.
  ActiveEnterFight(&reply.fubenresult(), [reply] {
    const auto result = BarbarianFightResultLayer::create();
    // Set before loadData starts the result, so that the way out is in place by then.
    result->setCallback([] { director().pop(); });
    showOnTop(result);
    result->loadData(reply);
  });
}

}  // namespace game
