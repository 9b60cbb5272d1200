#include "Classes/Layers/Common/Toolkit/PopUps.h"

#include <limits>

#include "Classes/Core/RenderHelpers.h"
#include "engine/draw/ColorLayer.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;

constexpr Color kShadeColor{46, 17, 0};
constexpr int kShadeOpacity = 153;
// In screens: it still covers everything while its pop-up is off centre or grows into view.
constexpr float kShadeExtent = 9;
constexpr int kShadeZ = -1000;

// A pop-up may open deep inside a page. As long as it is dark behind it, all that holds it stands in front of
// the rest of the page, so that no tab or button shines over the dark.
class Shade : public ColorLayer {
 public:
  void onEnter() override {
    ColorLayer::onEnter();
    for (Node* branch = parent(); branch->parent() && !as<Scene>(branch->parent()); branch = branch->parent())
      bringForward(*branch);
  }

  void onExit() override {
    for (const auto& [branch, z] : std::exchange(broughtForward_, {})) {
      if (branch) branch->setZ(z);
    }
    ColorLayer::onExit();
  }

 private:
  void bringForward(Node& branch) {
    const Node& front = *branch.parent()->children().back();
    if (&front == &branch || front.z() == std::numeric_limits<int>::max()) return;
    broughtForward_.emplace_back(&branch, branch.z());
    branch.setZ(front.z() + 1);
  }

  std::vector<std::pair<Weak<Node>, int>> broughtForward_;
};

}  // namespace

void makeModal(Layer& layer, int priority) {
  layer.setTouchPriority(priority);
  layer.setCover(Cover::Screen);
}

void addShade(Node& node) {
  const auto shade = make<Shade>(kShadeColor, kShadeOpacity, director().visibleSize() * kShadeExtent);
  shade->setPosition(-shade->size().center());
  shade->setCover(Cover::Screen);
  node.add(shade, kShadeZ);
}

void centerOnScreen(Node& node) {
  node.setPositionByAnchor(true);
  node.setAnchor({0.5, 0.5});
  node.setPosition(director().visibleOrigin() + director().visibleSize().center());
}

void showOnScene(Node* node, int z, int tag) {
  if (Scene* scene = director().running()) scene->add(node, z, tag);
}

void showOnTop(Node* node, int tag) { showOnScene(node, getSceneMaxZorder() + 1, tag); }

}  // namespace game
