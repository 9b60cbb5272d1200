#include "Classes/Layers/Activity/ActiveBarbarianLayer.h"

#include "Classes/Core/ServerLink.h"
#include "Classes/Layers/Activity/ActiveBarbarianAwardLayer.h"
#include "Classes/Layers/Activity/ActivityParts.h"
#include "Classes/Layers/Common/PopUps.h"
#include "Classes/Layers/Common/Reply.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Scene/Fight/EnterFight.h"
#include "Classes/Scene/Fight/FightResultLayer.h"
#include "Classes/Util/ClientTime.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;

enum Text { kTextDescription = 1703, kTextCountdown = 1709, kTextNoLineup = 1784 };
constexpr int kWon = 1, kNoStars = -1;
constexpr int kMinute = 60, kHour = 3600, kDay = 24 * kHour;
constexpr double kTickSeconds = 2;

bool isWon(const ActiveFubenResult& reply) { return reply.fubenresult().fightreturn().resulttype() == kWon; }

void bookFight(const ActiveFubenResult& reply) {
  if (!acceptedOrToast(reply.fubenresult().error()) || !isWon(reply)) return;
  GetPlayer()->addExData(SouthernerIntrusionTimes, 1);
  GetPlayer()->updateActivity(kActivitySouthernerIntrusion);
}

// The result of the fight. A victory ends in the four cards in place of the usual award panel.
class BarbarianFightResultLayer : public FightResultLayer {
 public:
  static Ref<BarbarianFightResultLayer> create() { return make<BarbarianFightResultLayer>(); }

  void loadData(const ActiveFubenResult& reply) {
    reply_ = reply;
    init(isWon(reply), &reply.fubenresult().award(), nullptr, kNoStars);
  }

 private:
  void showAwardLayer(Step next) override {
    removeChild(kFigureTag);
    const auto cards = ActiveBarbarianAwardLayer::create();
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
  showDone(false);
  if (GetPlayer()->GetExData(SouthernerIntrusionTimes) >= 1) initResult();
}

void ActiveBarbarianLayer::showDone(bool done) {
  for (const char* name : {"wenzi", "wenzi_0", "done"}) layout_->widget(name).setVisible(done);
  switchWidget(layout_->widget("pingdinganniu"), !done);
}

void ActiveBarbarianLayer::initResult() {
  showDone(true);
  const int now = global().now();
  int hour = 0, minute = 0, second = 0;
  getDetailTime(now, nullptr, nullptr, nullptr, &hour, &minute, &second);
  nextDayAt_ = int64_t{now} + kDay - hour * kHour - minute * kMinute - second;
  setTime();
  schedule("countdown", kTickSeconds, [this] { setTime(); });
}

void ActiveBarbarianLayer::setTime() {
  const int left = secondsUntil(nextDayAt_);
  layout_->setText(
      "wenzi_0", TableHelper::GetLocalDictUtf8Content(kTextCountdown, left / kHour, left % kHour / kMinute));
  // The server has begun a new day.
  if (GetPlayer()->GetExData(SouthernerIntrusionTimes) >= 1) return;
  unschedule("countdown");
  showDone(false);
}

void ActiveBarbarianLayer::onFight() {
  if (GetPlayer()->GetBagItemsCount(HEROUSED) < 1) return toastText(kTextNoLineup);
  server().SouthernerIntrusion(0, onReply(this, bookFight, &ActiveBarbarianLayer::enterFight));
}

void ActiveBarbarianLayer::enterFight(const ActiveFubenResult& reply) {
  if (reply.fubenresult().error() != ERR_OK) return;
  if (isWon(reply)) initResult();
  ActiveEnterFight(&reply.fubenresult(), [reply] {
    const auto result = BarbarianFightResultLayer::create();
    result->setCallback([] { director().pop(); });
    showOnTop(result);
    result->loadData(reply);
  });
}

}  // namespace game
