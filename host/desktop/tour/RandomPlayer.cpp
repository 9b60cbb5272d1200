#include "host/desktop/tour/RandomPlayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/SceneTags.h"
#include "engine/ui/Button.h"
#include "engine/ui/MenuItem.h"
#include "engine/ui/TableView.h"
#include "engine/ui/Widget.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

constexpr int kSystemMenuRow = 310;
constexpr int kMovesToFindHome = 6000;
constexpr size_t kFrontControls = 5;
constexpr double kPauses[] = {0, 0, 0.1, 0.2, 0.4, 0.4, 1};
constexpr double kLongWaitSeconds = 5, kMenuSeconds = 0.3;
constexpr const char* kWords[] = {"云",           "常山赵子龙", "曹孟德",
                                  "12345",        "-1",         "%s%n",
                                  "{#00ff0000{p", " ",          "一二三四五六七八九十一二三四五六七八九十"};

void collectControls(const Node& node, std::vector<Point>& places) {
  if (!node.isVisible()) return;
  const Rect box = node.worldBox();
  const bool takesFingers =
      node.touchMode() != TouchMode::Off && box.width > 0 && box.width < kDesignSize.width;
  const bool isControl = takesFingers || as<Button>(&node) || as<MenuItem>(&node) || as<Widget>(&node);
  if (isControl && Rect({}, kDesignSize).contains(box.center()) && node.isExposedAt(box.center()))
    places.push_back(box.center());
  for (const Ref<Node>& child : node.children()) collectControls(*child, places);
}

}  // namespace

Point RandomPlayer::anywhere() {
  return Point(below(static_cast<int>(kDesignSize.width)), below(static_cast<int>(kDesignSize.height)));
}

Point RandomPlayer::onControl() {
  // One part of the scene at a time, so that a small pop-up is not lost among the controls beneath it.
  std::vector<std::vector<Point>> parts;
  for (const Ref<Node>& part : director().running()->children()) {
    collectControls(*part, parts.emplace_back());
    if (parts.back().empty()) parts.pop_back();
  }
  if (parts.empty()) return anywhere();
  const std::vector<Point>& places = below(3) == 0 ? parts.back() : parts[below(std::ssize(parts))];
  const size_t choice = below(3) == 0 ? std::min(places.size(), kFrontControls) : places.size();
  return places[places.size() - 1 - below(static_cast<int>(choice))];
}

void RandomPlayer::makeMove() {
  ++moves_;
  if (global().booting) {
    tour_.setPace(Tour::Patient);
    tour_.bootToLogin();
    tour_.setPace(Tour::Hasty);
  }
  const Point target = onControl();
  const int roll = below(200);
  if (roll < 120) {
    tour_.tap(target);
  } else if (roll < 150) {
    tour_.tap(anywhere());
  } else if (roll < 170) {
    tour_.tap(target);
    tour_.tap(below(2) == 0 ? target : onControl());
  } else if (roll < 186) {
    const Point from = below(2) == 0 ? target : anywhere();
    tour_.drag(from, anywhere(), 0.15);
  } else if (roll < 190) {
    const Point points[] = {anywhere(), anywhere(), anywhere()};
    tour_.pinch(target, points[0], points[1], points[2], 0.1);
  } else if (roll < 197) {
    tour_.tap(target);
    tour_.type(kWords[below(std::size(kWords))]);
    tour_.pressReturn();
  } else if (roll < 199) {
    tour_.advance(kLongWaitSeconds);
  } else {
    tour_.toBackground();
    tour_.step(below(600));
    tour_.toForeground();
  }
  tour_.advance(kPauses[below(std::size(kPauses))]);
}

bool RandomPlayer::opensSystemMenu() {
  const Node* button = sceneChild(scene_tag::kMainLayer) ? tour_.withRow(kSystemMenuRow) : nullptr;
  if (!button || sceneChild(scene_tag::kSystemMenu)) return false;
  tour_.tapNode(button);
  tour_.advance(kMenuSeconds);
  return sceneChild(scene_tag::kSystemMenu) != nullptr;
}

void RandomPlayer::findWayHome() {
  for (int tries = 0; !opensSystemMenu(); ++tries) {
    if (tries == kMovesToFindHome) tour_.fail("there is no way back to the main screen");
    makeMove();
  }
  hook::closeMainPage(scene_tag::kSystemMenu);
}

}  // namespace desktop
