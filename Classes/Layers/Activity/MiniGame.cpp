/*
 * Gives the games a modal layer that takes single touches at one fixed priority, with helpers for
 * a hero's flight, blinking and icons.
 */
#include "Classes/Layers/Activity/MiniGame.h"

#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Items/FlyItemGroup.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

constexpr int kBlinks = 3;

}  // namespace

bool MiniGame::init() {
  Layer::init();
  makeModal(*this, kPriority);
  setTouch(TouchMode::Single);
  return true;
}

// The flight is set up only when the action runs, so it starts from where the source stands by
// then. The weak reference doesn't keep the source alive.
Action MiniGame::flyHero(int heroId, Node* source) {
  return act::call([heroId, source = Weak<Node>(source)] {
    FlyItemGroup group;
    group.pushItem(heroId, source.get());
    group.calLocation(false);
    group.flyAllItem();
  });
}

Action MiniGame::blink(double seconds) { return act::blink(seconds, kBlinks); }

Ref<Node> MiniGame::addIcon(int iconId, Point position, Point anchor, int z, int tag) {
  const auto icon = Sprite::create();
  icon->setPicture(pictures().get(TableHelper::IconPath(iconId)));
  addAt(*this, icon, position, anchor, z, tag);
  return icon;
}

}  // namespace game
