/*
 * Draws a background picture with a spinner in the centre and blocks touches behind it at the
 * priority of the waiting overlay. A static object fills `hook::createWaitingLayer` at program
 * start, so callers can make the overlay through the hook without knowing this class.
 */
#include "Classes/Layers/Common/Dialogs/NoTouchLayer_Image.h"

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

constexpr char kBackground[] = "ui/layers/NoTouchLayer_Dialog/loading_bk.png";
constexpr char kSpinner[] = "ui/layers/NoTouchLayer_Dialog/loading.png";
constexpr double kSecondsPerTurn = 1;
constexpr float kFullTurn = 360;

const FillHooks fill([] { hook::createWaitingLayer = [] { return Ref<Node>(make<NoTouchLayer_Image>()); }; });

}  // namespace

bool NoTouchLayer_Image::init() {
  if (!Layer::init()) return false;
  addPicture(kBackground);
  spinner_ = addPicture(kSpinner);
  makeModal(*this, touch_priority::kWaitingOverlay);
  return true;
}

Ref<Node> NoTouchLayer_Image::addPicture(std::string_view file) {
  const auto picture = Sprite::create();
  picture->setPicture(pictures().get(file));
  picture->setPosition(size().center());
  add(picture);
  return picture;
}

void NoTouchLayer_Image::onEnter() {
  Layer::onEnter();
  // A layer can enter more than once. Without the stop, a second endless turn would be added to
  // the first, and the reset makes each showing start upright.
  spinner_->stopActions();
  spinner_->setRotation(0);
  spinner_->run(act::forever(act::rotateBy(kSecondsPerTurn, kFullTurn)));
}

}  // namespace game
