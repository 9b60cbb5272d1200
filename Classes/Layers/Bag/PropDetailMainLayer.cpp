/*
 * Puts a details panel on the left half of a modal layer twice its width, and the list of heroes,
 * if one can be made, on the right half. Closing goes through PropDetailsLayer::clear(), which
 * removes this layer as the panel's parent.
 */
#include "Classes/Layers/Bag/PropDetailMainLayer.h"

#include "Classes/Layers/Bag/CanEquipLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "DataContract.pb.h"
#include "engine/draw/ColorLayer.h"

namespace game {
namespace {

using namespace engine;

constexpr char kClose[] = "ui/layers/CommonRes/close.png", kClosePressed[] = "ui/layers/CommonRes/close2.png";
constexpr Size kShadeSize{1920, 1280};
constexpr int kShadeOpacity = 150, kCloseZ = 1000;

}  // namespace

bool PropDetailMainLayer::init(PropDetailsLayer* panel, int priority) {
  if (!panel) return false;
  Layer::init();
  makeModal(*this, priority);
  const auto [width, height] = panel->size();
  setSize({2 * width, height});
  addAt(*this, ColorLayer::create({0, 0, 0}, kShadeOpacity, kShadeSize), size().center());
  panel->hideCloseMenu();
  addAt(*this, panel, {}, {});

  if (const auto heroes =
          CanEquipLayer::CreateCanEquipLayer(&panel->details(), priority - 1, panel->size())) {
    heroes->setOwner(guard(this, [this](int error) { fresh(error); }));
    addAt(*this, heroes, {width, 0}, {});
  }
  addAt(*addMenu(this, priority - 3, kCloseZ),
        PictureItem::create(kClose, kClosePressed, PropDetailsLayer::clear), {2 * width, height});
  return true;
}

void PropDetailMainLayer::fresh(int error) {
  // clear() works on whichever panel is open. Without the check for a parent, a reply that comes
  // after this layer was taken off could close a later one.
  if (error == ERR_OK && parent()) PropDetailsLayer::clear();
}

}  // namespace game
