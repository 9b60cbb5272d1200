#include "Classes/Object/Building/Bubble.h"

#include "engine/scene/Actions.h"

namespace game {

namespace act = engine::act;

void startBobbing(engine::Node& node) {
  node.run(act::forever(act::seq{act::moveBy(0.5, {0, 10}), act::moveBy(0.5, {0, -10})}));
}

}  // namespace game
