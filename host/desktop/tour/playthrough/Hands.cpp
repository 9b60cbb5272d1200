/*
 * Plays the part of a person at the screen: it taps, waits for what the tap brings about, and
 * answers the panels that come between. The press functions end in awaitEffect, so a caller may
 * look at the screen as soon as they return. goToCity and goToMap tap one button and leave the
 * rest to sitThrough, which calls answerPopUp until the screen stays quiet. seek looks through a
 * list by turning its pages and fails the tour when neither direction shows the node.
 */
#include "host/desktop/tour/playthrough/Hands.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Campaign/TollGate1.h"
#include "Classes/Layers/City/DrinkAnimation.h"
#include "Classes/Layers/Common/Dialogs/AwardLayer.h"
#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/Common/Toolkit/ResourceLoadingLayer.h"
#include "Classes/Layers/Guide/StoryLayer.h"
#include "Classes/Layers/Guide/YindaoLayer.h"
#include "Classes/Layers/Hero/HeroShows.h"
#include "Classes/Layers/Mission/LoginAward.h"
#include "Classes/Layers/Mission/MissionCompleteLayer.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "Classes/Scene/Fight/AddFriendLayer.h"
#include "Classes/Scene/Fight/FightAwardLayer.h"
#include "Classes/Scene/Fight/FightFailGuideLayer.h"
#include "Classes/Scene/Fight/LevelUpLayer.h"
#include "Classes/Scene/Fight/StarFightLayer.h"
#include "engine/ui/Widget.h"
#include "host/desktop/tour/Newcomer.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

constexpr double kRestSeconds = 0.1, kOpeningSeconds = 0.4, kLookSeconds = 0.5;
constexpr int kQuietLooks = 2, kMostLooks = 2000;
constexpr Point kBesideThePanels{930, 300};
constexpr float kPageShare = 0.4f;
constexpr int kMovesAPage = 6;

}  // namespace

// The replies come first, since what opens may depend on them; only then does the time for opening
// run.
void Hands::awaitEffect() {
  tour.settle();
  tour.hurry(kOpeningSeconds);
}

void Hands::press(Point point) {
  tour.tap(point);
  awaitEffect();
}

void Hands::press(const Node& node) {
  tour.tapNode(&node);
  awaitEffect();
}

void Hands::pressWidget(std::string_view name) {
  tour.tapWidget(name);
  awaitEffect();
}

// Makes at most one answer a call; the order of the branches decides which panel gets it when
// several are open. True means that the screen was not yet free, even if there was nothing to tap,
// as when neither the main layer nor TollGate1 is there.
bool Hands::answerPopUp() {
  const Node* skip = tour.withRow(StoryLayer::kRowSkip);
  if (skip || (skip = tour.withRow(ShareToFriendLayer::kClose)) ||
      (skip = tour.withRow(StarFightLayer::kAutoButton)))
    tour.tapNode(skip);
  else if (tour.find<YindaoLayer>())
    obeyGuide(tour);
  else if (tour.find<LevelUpLayer>() || tour.find<FightFailGuideLayer>() || tour.find<DrinkAnimation>())
    tour.tap(kBesideThePanels);
  else if (tour.find<FightAwardLayer>())
    tour.tapWidget("ok_button");
  else if (const AwardLayer* award = tour.find<AwardLayer>())
    tour.tapNode(award->okButton());
  else if (tour.find<AddFriendLayer>())
    tour.tapWidget("cancel_button");
  else if (tour.find<LoginAward>() && tour.withText("领取"))
    tour.tapText("领取");
  else
    return tour.find<MissionCompleteLayer>() || tour.find<LoginAward>() || tour.find<StoryLayer>() ||
           tour.find<QiangHua_Effect>() || global().popUpShowing ||
           !(sceneChild(scene_tag::kMainLayer) || TollGate1::shown());
  return true;
}

void Hands::sitThrough() {
  // The quiet looks must follow one another: a pop-up at the second look sets the count back to 0,
  // and two more are needed. The limit of 2000 looks, each 0.5 s on, ends a wait that would
  // otherwise never stop.
  for (int looks = 0, quiet = 0; quiet < kQuietLooks; ++looks) {
    tour.require(looks < kMostLooks, "the screen becomes the player's again");
    tour.settle();
    tour.hurry(kLookSeconds);
    quiet = answerPopUp() ? 0 : quiet + 1;
  }
}

void Hands::goToCity() {
  if (sceneChild(scene_tag::kMainLayer)) return;
  press(TollGate1::kRowClose);
  sitThrough();
}

void Hands::goToMap() {
  if (TollGate1::shown()) return;
  press(MainLayer::kCampaignButton);
  sitThrough();
}

bool Hands::turnPage(ScrollView& list, float towardsEnd) {
  const Rect window = list.worldBox();
  const Point forwards =
      list.direction() == Direction::Horizontal ? Point(-window.width, 0) : Point(0, window.height);
  // The finger's path is centred on the window. In a vertical list 500 high it is 0.4 * 500 = 200
  // long, from 100 below the centre to 100 above; with towardsEnd at -1 it runs the other way.
  const Point way = forwards * (kPageShare * towardsEnd), from = window.center() - way * 0.5f;
  const Point before = list.offset();
  tour.press(from);
  for (int move = 1; move <= kMovesAPage; ++move)
    tour.move(from + way * (static_cast<float>(move) / kMovesAPage));
  // A finger that rests before it lifts leaves the list where it is.
  tour.move(from + way);
  tour.hurry(kRestSeconds);
  tour.lift();
  tour.hurry(kOpeningSeconds);
  // False tells seek that the list has reached its end in this direction.
  return list.offset().distanceTo(before) > 1;
}

Node& Hands::seek(ScrollView& list, const Matches& matches, Node* within) {
  // Keeps the list alive through the frames that run while its pages turn.
  const Ref<ScrollView> kept(&list);
  const auto inView = [&](Node& node) { return matches(node) && node.isExposedAt(node.worldBox().center()); };
  // Goes to the end first, then back to the start, so entries before the first position are found
  // too. Each view is searched before the list is dragged, so a node already in view costs no
  // drag.
  for (const float towardsEnd : {1, -1}) {
    do {
      if (Node* found = findShown(within ? within : &list, inView)) return *found;
    } while (turnPage(list, towardsEnd));
  }
  tour.fail("the list lacks what the player looks for");
}

Node& Hands::seekText(ScrollView& list, std::string_view text) {
  return seek(list, [text](Node& node) { return textOf(node) == text; });
}

Node& Hands::seekEntry(Node& owner, int index) {
  ListView* list = shownBelow<ListView>(owner);
  tour.require(list, "there is a list");
  return seek(*list, [&](Node& node) { return &node == list->entry(index); });
}

// The id is copied into the matcher, which may therefore outlive the item.
Hands::Matches isCellOf(const DBItem& item) {
  return [id = static_cast<int64_t>(item.id())](Node& node) {
    return as<BagItem>(&node) && as<BagItem>(&node)->getUuid() == id;
  };
}

std::vector<DBItem> itemsIn(int bag) {
  const auto& items = GetPlayer()->getBag(bag)->items();
  return {items.begin(), items.end()};
}

int held(int attribute) { return GetPlayer()->GetAttribute(attribute); }

}  // namespace desktop
