/*
 * Plays the game by chance, one makeMove after another: keys, fingers, a long wait or a spell in
 * the background. For a finger, look walks the scene and gives what it finds there a key, appealOf
 * weighs it, and the dice choose. tries_ and inReachBefore_ carry over from move to move and steer
 * him towards what is new or little tried. findWayHome makes the same moves with homeward_ set,
 * which favours the ways out, until the system menu opens.
 */
#include "host/desktop/tour/RandomPlayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/RowMark.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Toolkit/BlockLayer.h"
#include "Classes/Layers/Guide/YindaoLayer.h"
#include "Classes/Object/Building/BuildingEntity.h"
#include "Classes/Object/Building/BuildingPanel.h"
#include "Classes/Scene/City/MainLayer.h"
#include "engine/ui/Button.h"
#include "engine/ui/Keyboard.h"
#include "engine/ui/MenuItem.h"
#include "engine/ui/TableView.h"
#include "engine/ui/Widget.h"
#include "host/desktop/tour/Newcomer.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

constexpr int kMovesToFindHome = 6000;
// A pause that stands twice takes two of the seven places in the draw.
constexpr double kPauses[] = {0, 0, 0.1, 0.2, 0.4, 0.4, 1};
constexpr double kLongWaitSeconds = 5, kMenuSeconds = 0.3, kDragSeconds = 0.15, kPinchSeconds = 0.1;
constexpr int kShortAbsenceSeconds = 600, kLongAbsenceSeconds = 12 * 3600;
constexpr const char* kWords[] = {"云",           "常山赵子龙", "曹孟德",
                                  "12345",        "-1",         "%s%n",
                                  "{#00ff0000{p", " ",          "一二三四五六七八九十一二三四五六七八九十"};
constexpr std::string_view kWordsThatLeadOut[] = {"确定", "关闭", "返回",     "回城",    "跳过",
                                                  "退出", "撤退", "跳过引导", "进入游戏"};
// How much he favours those on his way home, and otherwise the controls that have just appeared.
constexpr double kPull = 20;
constexpr float kPanLength = 300;
constexpr int kMostPans = 4;
constexpr double kGlideSeconds = 0.5;

bool isOnScreen(Point place) { return Rect({}, kDesignSize).contains(place); }

// The order counts: mixed(2, 5) is 2000011, but mixed(5, 2) is 5000017. Overflow merely wraps, as
// the type is unsigned.
size_t mixed(size_t key, size_t more) { return key * 1'000'003 + more; }

int rowOf(const Node& node) {
  const Node::Attribute* row = node.attribute(kRowAttribute);
  return row ? std::get<int>(*row) : node.tag();
}

bool isInSight(const Node& node) {
  const Point place = node.worldBox().center();
  return isOnScreen(place) && node.isExposedAt(place);
}

const ScrollView* scrollViewAround(const Node& node) {
  const Node* around = node.parent();
  while (around && !as<ScrollView>(around)) around = around->parent();
  return as<ScrollView>(around);
}

bool leadsOut(const Node& control) {
  // The whole text must match; a longer one that contains such a word does not count.
  const auto text = textOf(control);
  return text && std::ranges::count(kWordsThatLeadOut, *text) > 0;
}

}  // namespace

Point RandomPlayer::anywhere() {
  return Point(below(static_cast<int>(kDesignSize.width)), below(static_cast<int>(kDesignSize.height)));
}

RandomPlayer::Role RandomPlayer::roleOf(const Node& node) {
  // A role depends on the class alone, so it is worked out once for each and then looked up.
  const auto [known, isNew] = roles_.try_emplace(&typeid(node), Role::None);
  Role& role = known->second;
  if (!isNew) return role;
  if (const std::string name = classNameOf(node); name.starts_with("game::")) {
    // The search ends at the first '<', or a template's argument would be taken for the name:
    // game::Page<game::Hero> gives Page<game::Hero>, not Hero>.
    classesSeen_.insert(name.substr(name.rfind(':', name.find('<')) + 1));
    role = Role::Screen;
  }
  // The later checks win: a BlockLayer ends as a Blocker although its game:: name has made it a
  // Screen.
  if (as<Button>(&node) || as<MenuItem>(&node) || as<Widget>(&node)) role = Role::Control;
  if (as<TableCell>(&node)) role = Role::Cell;
  if (as<BuildingEntity>(&node)) role = Role::Building;
  if (as<BuildingPanel>(&node)) role = Role::BuildingPanel;
  if (as<BlockLayer>(&node)) role = Role::Blocker;
  return role;
}

// Gathers the node and what lies below it. The owner is passed by value, so a change to it reaches
// only the node's own descendants.
void RandomPlayer::look(Node& node, size_t owner, std::vector<Control>& seen) {
  if (!node.isVisible()) return;
  const Role role = roleOf(node);
  if (role == Role::Screen || role == Role::Building) owner = typeid(node).hash_code();
  // A panel counts as part of the building touched last, so the same button is a different control
  // for another building.
  if (role == Role::BuildingPanel) owner = lastBuilding_;
  // Keeps equal buttons in different rows of a table apart.
  if (role == Role::Cell) owner = mixed(owner, static_cast<TableCell&>(node).row());
  const bool takesFingers = node.touchMode() == TouchMode::Single && role != Role::Blocker;
  if (role == Role::Control || role == Role::Cell || role == Role::Building || takesFingers) {
    const Point place = node.worldBox().center();
    const Widget* widget = as<Widget>(&node);
    // He knows that a city goes on beyond the screen, and a strip beyond its window.
    const bool isKnown =
        isInSight(node) || (!homeward_ && (role == Role::Building || scrollViewAround(node)));
    if (isKnown && (!widget || widget->isTouchable()))
      seen.push_back({&node, place, mixed(mixed(owner, typeid(node).hash_code()), rowOf(node))});
  }
  for (const Ref<Node>& child : node.children()) look(*child, owner, seen);
}

std::vector<RandomPlayer::Control> RandomPlayer::controlsInReach() {
  std::vector<Control> seen;
  look(*director().running(), 0, seen);
  std::erase_if(seen, [](const Control& control) {
    // No finger can land on a place beyond the screen, so such a control is tested at the screen's
    // centre.
    return !touches().reaches(*control.node.get(),
                              isOnScreen(control.place) ? control.place : kDesignSize.center());
  });
  return seen;
}

double RandomPlayer::appealOf(const Control& control, const Node* closeButton) {
  const bool pulls = homeward_ ? control.node == closeButton || leadsOut(*control.node.get())
                               : !inReachBefore_.contains(control.key);
  // A favoured control weighs 20 at first and 5 after three tries; any other weighs 1 and then
  // 0.25. Nothing falls to zero, so whatever is in reach can still be chosen.
  return (pulls ? kPull : 1) / (1 + tries_[control.key]);
}

Point RandomPlayer::onControl() {
  const std::vector<Control> controls = controlsInReach();
  // Mostly he does as the guide says, or he would skip every lesson at its first step.
  const auto* guide = sceneChild<YindaoLayer>(scene_tag::kGuide);
  // Heeds the guide in 19 of 20 cases, but only in one of two on his way home.
  if (guide && below(homeward_ ? 2 : 20) > 0) {
    const guideRecord& step = GetTable().guide.row(guide->step());
    const Rect hole(step.holeX, step.holeY, step.holeWidth, step.holeHeight);
    // A step without a hole falls through to the ordinary choice.
    if (hole.width > 0) return hole.center();
  }
  // The choice below would otherwise index an empty vector.
  if (controls.empty()) return anywhere();
  std::vector<double> weights;
  const Node* closeButton = homeward_ && !global().booting ? frontmostCloseButton() : nullptr;
  for (const Control& control : controls) weights.push_back(appealOf(control, closeButton));
  // Only after the weights, which compare with the previous look. The set is replaced, so a
  // control that goes away and comes back counts as new.
  inReachBefore_.clear();
  for (const Control& control : controls) inReachBefore_.insert(control.key);
  const Control& chosen = controls[std::discrete_distribution<size_t>(weights.begin(), weights.end())(dice_)];
  ++tries_[chosen.key];
  if (roleOf(*chosen.node.get()) == Role::Building) lastBuilding_ = chosen.key;
  return bringIntoSight(chosen.node);
}

// Pulls the control towards the middle of its scroll view, or of the screen if it has none. From a
// middle of (480, 320), a control at (1200, 320) is 720 away, and the drag goes 300 to the left,
// to (180, 320). A drag may also remove the control, hence the weak reference and the test in each
// round.
Point RandomPlayer::bringIntoSight(Weak<Node> control) {
  for (int drags = 0; control && control->isOnStage(); ++drags) {
    const Point place = control->worldBox().center();
    if (isInSight(*control.get())) return place;
    const ScrollView* view = scrollViewAround(*control.get());
    const Point middle = view ? view->window().center() : kDesignSize.center(), away = middle - place;
    // A control that is already in the middle but covered gives no direction, and a length near
    // zero would spoil the division.
    if (drags == kMostPans || !isOnScreen(middle) || away.length() < 1) break;
    tour_.drag(middle, middle + away * (kPanLength / away.length()), kDragSeconds);
    tour_.hurry(kGlideSeconds);
  }
  return anywhere();
}

// Mostly in the long frames of a slow device, which also makes a long run affordable.
void RandomPlayer::wait(double seconds) {
  if (below(10) == 0) return tour_.advance(seconds);
  tour_.hurry(seconds);
}

void RandomPlayer::sitOutBoot() {
  // He reads the announcement and answers dialogs like anything else, but workers need real time.
  const auto needsHim = [this] {
    return !global().booting || global().state() == SceneState::ESS_ANNOUNCEMENT_SHOWN ||
           tour_.find<ConfirmDialog>();
  };
  tour_.setPace(Tour::Patient);
  tour_.runUntil(needsHim, "the boot to go on");
  tour_.setPace(Tour::Hasty);
}

void RandomPlayer::useFingers() {
  // Chosen before the roll, so the control counts as tried, and may be scrolled into sight, even
  // when the tap then goes elsewhere.
  const Point target = onControl();
  const int roll = below(100);
  if (roll < 68) {
    tour_.tap(target);
  } else if (roll < 80) {
    tour_.tap(anywhere());
  } else if (roll < 90) {
    tour_.tap(target);
    // Looks at the scene again, so the second tap can hit what the first has opened.
    tour_.tap(below(2) == 0 ? target : onControl());
  } else if (roll < 98) {
    const Point from = below(3) == 0 ? anywhere() : target;
    tour_.drag(from, below(2) == 0 ? anywhere() : onControl(), kDragSeconds);
  } else {
    // Braces draw the points from left to right. As arguments of pinch they could be drawn in any
    // order, and the same dice would no longer give the same move.
    const Point points[] = {anywhere(), anywhere(), anywhere()};
    tour_.pinch(target, points[0], points[1], points[2], kPinchSeconds);
  }
}

void RandomPlayer::makeMove() {
  ++moves_;
  sitOutBoot();
  const int roll = below(200);
  // An open keyboard gets text in 160 of 200 rolls, a closed one in a single roll. Of the rest,
  // those below 197 go to the fingers, 197 and 198 to a long wait, and 199 to the background,
  // except on the way home.
  if (keyboard().isOpen() ? roll < 160 : roll == 0) {
    // Half the time nothing is erased, otherwise up to 19 characters.
    for (int erased = below(2) * below(20); erased > 0; --erased) tour_.backspace();
    tour_.type(kWords[below(std::size(kWords))]);
    if (below(4) > 0) tour_.pressReturn();
  } else if (roll < 197) {
    useFingers();
  } else if (roll < 199 || homeward_) {
    wait(kLongWaitSeconds);
  } else {
    // A request may be on its way as he goes.
    if (below(2) == 0) tour_.tap(onControl());
    tour_.toBackground();
    // One absence in four may last up to twelve hours, the others up to ten minutes.
    tour_.step(below(below(4) == 0 ? kLongAbsenceSeconds : kShortAbsenceSeconds));
    tour_.toForeground();
  }
  wait(kPauses[below(std::size(kPauses))]);
}

// Proves that he is home. That the button is there is not enough: the menu must have appeared
// after the tap.
bool RandomPlayer::opensSystemMenu() {
  if (!sceneChild(scene_tag::kMainLayer) || sceneChild(scene_tag::kSystemMenu) || global().popUpShowing)
    return false;
  const Node* button = tour_.withRow(MainLayer::kMenuButton);
  if (!button) return false;
  tour_.tapNode(button);
  tour_.hurry(kMenuSeconds);
  return sceneChild(scene_tag::kSystemMenu) != nullptr;
}

void RandomPlayer::findWayHome() {
  // What he has tried on earlier visits must not keep him from a screen's way out.
  auto triedEarlier = std::exchange(tries_, {});
  homeward_ = true;
  for (int tries = 0; !opensSystemMenu(); ++tries) {
    if (tries == kMovesToFindHome) {
      tour_.fail(std::string("there is no way back to the main screen") +
                 (global().popUpShowing ? "; the queue of pop-ups is held" : ""));
    }
    makeMove();
  }
  // The menu was opened only as proof, so it is closed to leave the main screen clear.
  hook::closeMainPage(scene_tag::kSystemMenu);
  homeward_ = false;
  // Drops the tries made on the way home, so they don't weigh on his later choices.
  tries_ = std::move(triedEarlier);
}

}  // namespace desktop
