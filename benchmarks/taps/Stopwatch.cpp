/*
 * Charges the processor time of each step to the player's latest move. The launch, a press or a
 * key opens a move with two costs, and stepEnds puts the step's time into one of them if it is the
 * slowest so far. The server's turn is measured between two network listeners, one added by the
 * constructor and one by each step, and is subtracted. reachStop later tells the moves where they
 * led.
 */
#include "benchmarks/taps/Stopwatch.h"

#include "Classes/Core/RowMark.h"
#include "Classes/Layers/Common/Toolkit/ResourceLoadingLayer.h"
#include "benchmarks/Measure.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"
#include "engine/ui/Button.h"
#include "engine/ui/MenuItem.h"
#include "engine/ui/Widget.h"
#include "net/NetworkManager.h"

namespace bench {
namespace {

using namespace engine;

double threadMilliseconds() { return cpuMilliseconds(CLOCK_THREAD_CPUTIME_ID); }

net::NetworkManager& network() { return net::NetworkManager::Instance(); }

bool isLoadingScreen(const Scene* scene) {
  return scene && std::ranges::any_of(scene->children(), [](const Ref<Node>& child) {
           return as<game::ResourceLoadingLayer>(child.get()) != nullptr;
         });
}

// Empty for a node that a player would not take for a thing to tap.
std::string nameOf(const Node& node) {
  if (const auto text = textOf(node); text && !text->empty())
    return '"' + text->substr(0, text->find('\n')) + '"';
  if (const auto* widget = as<Widget>(&node)) return widget->isTouchable() ? widget->name() : "";
  const Node::Attribute* row = node.attribute(game::kRowAttribute);
  const bool isControl = as<Button>(&node) || as<MenuItem>(&node);
  return row && isControl ? "row " + std::to_string(std::get<int>(*row)) : "";
}

std::string nameOfThingAt(Point at) {
  const Node* node = findShown(director().running(), [at](Node& node) {
    return node.worldBox().contains(at) && node.isExposedAt(at) && !nameOf(node).empty();
  });
  const std::string place =
      "at " + std::to_string(std::lround(at.x)) + "," + std::to_string(std::lround(at.y));
  // Only a tap on the exact centre of the box takes the node's name. Any other is known by its
  // rounded place, so 120.4,79.6 becomes "at 120,80".
  return node && node->worldBox().center() == at ? nameOf(*node) : place;
}

}  // namespace

Stopwatch::Stopwatch() {
  beginMove("the launch");
  beforeServer_ = network().AddAfterRunListener([this] { serverStart_ = threadMilliseconds(); });
}

Stopwatch::~Stopwatch() { network().RemoveAfterRunListener(beforeServer_); }

void Stopwatch::beginMove(const std::string& cause) {
  moves_.push_back({{Cost::Tap, cause}, {Cost::SceneChange, cause}});
}

void Stopwatch::reachStop(const std::string& name) {
  // movesBeforeStop_ is kept between calls, so each move gets the first stop that follows it, and
  // moves after the last stop keep "end".
  for (; movesBeforeStop_ < moves_.size(); ++movesBeforeStop_) {
    Move& move = moves_[movesBeforeStop_];
    move.tap.nextStop = move.sceneChange.nextStop = name;
  }
}

void Stopwatch::fingerComesDown(Point at) { beginMove(nameOfThingAt(at)); }

void Stopwatch::keyIsPressed(std::string_view name) { beginMove(std::string(name)); }

void Stopwatch::stepBegins() {
  // Listeners run in the order of their adding, so the server's lies between ours.
  afterServer_ =
      network().AddAfterRunListener([this] { serverTime_ += threadMilliseconds() - serverStart_; });
  serverTime_ = 0;
  sceneBefore_ = director().running();
  // Read last, so that adding the listener is not charged to the step.
  stepStart_ = threadMilliseconds();
}

void Stopwatch::stepEnds() {
  Scene* scene = director().running();
  if (!director().isStopped()) Renderer::current()->drawFrame(scene, kDesignSize);
  const double time = threadMilliseconds() - stepStart_ - serverTime_;
  network().RemoveAfterRunListener(afterServer_);

  // The constructor opens the first move, so a single move means that the launch is still going
  // on.
  const bool changesScene = sceneBefore_ != scene || isLoadingScreen(scene) || moves_.size() == 1;
  Cost& cost = changesScene ? moves_.back().sceneChange : moves_.back().tap;
  // Steps of 3, 12 and 5 ms leave 12.
  cost.milliseconds = std::max(cost.milliseconds, time);
  peakTextureBytes_ = std::max(peakTextureBytes_, Texture::bytesInUse());
}

std::vector<Cost> Stopwatch::costs() const {
  std::vector<Cost> costs;
  for (const Move& move : moves_) {
    for (const Cost& cost : {move.tap, move.sceneChange}) {
      // A move whose steps were all of one kind has left its other cost at zero.
      if (cost.milliseconds > 0) costs.push_back(cost);
    }
  }
  return costs;
}

}  // namespace bench
