#include "Classes/Scene/Fight/Barrage.h"

#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Common/Texts/ShowText.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "engine/scene/Actions.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;

// Staggered, so that the lines arrive one after another.
constexpr Point kStarts[] = {{960, 480}, {1060, 280}, {1160, 560}, {1260, 200}, {1200, 520}};
// Takes the line that starts farthest out off the screen too.
constexpr float kOvershoot = 500;
constexpr double kFlightSeconds = 5.170828;

}  // namespace

bool Barrage::init(const std::vector<int>& textIds) {
  for (int line = 0; line < std::min(std::ssize(textIds), std::ssize(kStarts)); ++line) {
    const auto label = Label::create(localText(textIds[line]), ShowText::sceneStyle());
    addAt(*this, label, kStarts[line], {0, 1}, 0, line);
  }
  return !textIds.empty();
}

void Barrage::startShow() {
  for (Node* line : children()) {
    const float way = director().visibleSize().width + line->size().width + kOvershoot;
    line->run(act::moveBy(kFlightSeconds, {-way, 0}));
  }
}

}  // namespace game
