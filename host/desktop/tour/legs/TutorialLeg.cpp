// A new player follows the guide from a new home, and touches only where it points.
#include "Classes/Data/Table.h"
#include "Classes/Layers/Guide/YindaoLayer.h"
#include "Classes/Layers/Hero/SelectFirstHeroLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Scene/City/HomeLayer.h"
#include "Classes/Scene/Fight/FightLayer.h"
#include "engine/ui/Widget.h"
#include "host/desktop/tour/Tour.h"
#include "host/driver/Opening.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

enum Row { kHome = 241, kMarch = 254, kCampaignButton = 312, kSkipStory = 470, kStartFight = 21000 };
constexpr int kDragHero = 2;
constexpr Point kDragEnd{359, 250};
constexpr int kMostSeconds = 900;
// Lets the screen beneath a new step finish what it is doing.
constexpr double kReadingSeconds = 4;

const YindaoLayer* guideOf(Tour& tour) { return tour.find<YindaoLayer>(); }

// One second of whatever lies between two lessons: stories, fights, results and notices.
void sitThrough(Tour& tour) {
  if (tour.withRow(kSkipStory))
    tour.tapRow(kSkipStory);
  else if (const Node* ok = tour.named("ok_button"))
    tour.tapNode(ok);
  else if (!tour.find<FightLayer>() && !guideOf(tour))
    tour.tap({5, 300});
  tour.advance(1);
}

void waitFor(Tour& tour, const std::function<bool()>& done, std::string_view what) {
  for (int second = 0; !done(); ++second) {
    tour.require(second < kMostSeconds, what);
    sitThrough(tour);
  }
}

void obey(Tour& tour, int step) {
  const guideRecord& row = GetTable().guide.row(step);
  const Point hole = Rect(row.holeX, row.holeY, row.holeWidth, row.holeHeight).center();
  step == kDragHero ? tour.drag(hole, kDragEnd, 1) : tour.tap(hole);
}

void followLesson(Tour& tour) {
  waitFor(
      tour, [&] { return guideOf(tour) != nullptr; }, "a lesson begins");
  while (guideOf(tour)) {
    tour.advance(kReadingSeconds);
    const int step = guideOf(tour)->step();
    tour.snapshot("step-" + std::to_string(step));
    obey(tour, step);
    tour.advance(kReadingSeconds);
    tour.require(!guideOf(tour) || guideOf(tour)->step() != step,
                 "step " + std::to_string(step) + " goes on");
  }
}

void arrive(Tour& tour) {
  tour.peer();
  tour.bootToLogin();
  tour.setPace(Tour::Hasty);
  tour.tapText("进入游戏");
  passOpening(tour);
  tour.write("请输入名字", "新主公");
  tour.tapText("踏入乱世");
  tour.await<SelectFirstHeroLayer>();
  tour.choose("关羽");
  tour.advance(1.5);
  tour.tapText("就是他了");
}

void walkTutorial(Tour& tour) {
  arrive(tour);
  followLesson(tour);
  followLesson(tour);
  tour.require(itemExNumber(*GetPlayer()->GetBagItem(HEROUSED, 0), HEDT_LEVEL) > 1,
               "the first hero is stronger");
  followLesson(tour);
  tour.require(GetPlayer()->hasExFlag(FirstWine), "the tavern has served its first feast");
}

void skipLesson(Tour& tour) {
  waitFor(
      tour, [&] { return guideOf(tour) != nullptr; }, "a lesson begins");
  tour.choose("跳过引导");
}

void walkWithoutGuide(Tour& tour) {
  arrive(tour);
  skipLesson(tour);
  tour.tapRow(kCampaignButton);
  for (const char* stage : {"涿郡起兵", "大兴山"}) {
    tour.choose(stage);
    tour.tapRow(kMarch);
    tour.awaitRow(kStartFight);
    tour.advance(1);
    tour.tapRow(kStartFight);
    skipLesson(tour);
  }
  tour.tapRow(kHome);
  tour.tapText("开启城池");
  tour.stop<HomeLayer>("city");
}

const EnlistLeg tutorial{{"tutorial", walkTutorial}};
const EnlistLeg skipped{{"tutorial-skipped", walkWithoutGuide}};

}  // namespace
}  // namespace desktop
