/*
 * Shows finished missions one notice at a time. show() builds a pop-up for the first id and stores
 * the other ids and the final callback in its closeAction_, so that closing one notice opens the
 * next. A tap, the timer and giveWay() all end in OnClose(), and giveWay() first puts the mission
 * back in the global pop-up queue. The destructor marks the stage as free and wakes that queue.
 */
#include "Classes/Layers/Mission/MissionCompleteLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Mission.h"
#include "Classes/Core/PopUpHold.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Util/Charset.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;

constexpr char kLayoutFile[] = "ui/layers/MissionLayer/mission_complete_layer.json";
enum Priority { kTapPriority = -10000, kLayoutPriority = -5000 };
constexpr Size kSize{400, 300}, kIconSize{40, 40};
constexpr double kSecondsShown = 2;

// Code that reports a finished mission can call this hook without including the class.
const FillHooks fill([] {
  hook::showMissionComplete = [](int missionId) { MissionCompleteLayer::show(missionId); };
});

}  // namespace

void MissionCompleteLayer::show(int missionId, std::function<void()> done) {
  show(std::vector{missionId}, std::move(done));
}

void MissionCompleteLayer::show(std::vector<int> missionIds, std::function<void()> done) {
  // The empty list ends the chain. For {7, 9}, 7 is shown with {9} kept for later, then 9 with an
  // empty list, and closing 9 comes here and runs `done`.
  if (missionIds.empty()) {
    if (done) done();
    return;
  }
  const auto popUp = create(missionIds.front());
  missionIds.erase(missionIds.begin());
  popUp->closeAction_ = [rest = std::move(missionIds), done = std::move(done)] { show(rest, done); };
  if (Scene* scene = director().top()) scene->add(popUp, getSceneMaxZorder() + 1);
}

bool MissionCompleteLayer::init(int missionId) {
  Layer::init();
  setSize(kSize);
  centerOnScreen(*this);
  const auto layout = LayoutLayer::create(kLayoutFile, kLayoutPriority);
  add(layout);
  describe(missionId, *layout);
  // The panel may be drawn larger than the area that takes the tap.
  for (const Ref<Node>& part : layout->root()->children()) part->setCover(Cover::Box);
  // An item without a picture that covers all of kSize. Its menu has a lower priority number than
  // the layout, so it gets the tap first.
  const auto wholePopUp = PictureItem::create([this] { OnClickLayer(); });
  wholePopUp->setSize(kSize);
  addAt(*addMenu(this, kTapPriority), wholePopUp, {0, 0}, {0, 0});
  once("close", kSecondsShown, [this] { OnClose(); });
  // Checked repeatedly while the notice stands, since a hold can begin after it has opened.
  schedule("giveWay", 0, [this, missionId] { giveWay(missionId); });
  return true;
}

// When the game ends there is no scene, and the queue stays as it is.
MissionCompleteLayer::~MissionCompleteLayer() {
  if (!Global::exists()) return;
  global().popUpShowing = false;
  if (director().top()) global().showQueueUi();
}

void MissionCompleteLayer::describe(int missionId, LayoutLayer& layout) {
  const missionRecord* row = GetTable().mission[missionId];
  if (!row) return;
  if (auto* name = layout.find<LabelWidget>("task_name"))
    name->setText("*" + GBK2Utf8(row->name) + " : " + localText(row->goalText));
  const awardRecord* award = GetTable().award[row->award];
  // A null award ends the loop before its slots are read, and a negative item marks an empty slot.
  // The layout's widgets count from 1, so slot 0 fills ImageView_1 and Label_1.
  for (size_t slot = 0; award && slot < award->awardItem.size(); ++slot) {
    if (award->awardItem[slot] < 0) continue;
    const std::string number = std::to_string(slot + 1);
    if (auto* icon = layout.find<ImageWidget>("ImageView_" + number)) {
      icon->setPicture(TableHelper::IconPath(GetTable().item.row(award->awardItem[slot]).icon));
      stretchTo(*icon, kIconSize);
    }
    if (auto* count = layout.find<LabelWidget>("Label_" + number))
      count->setText("*" + std::to_string(award->awardCount[slot]));
  }
}

void MissionCompleteLayer::giveWay(int missionId) {
  if (!PopUpHold::isHeld()) return;
  global().popUpQueue.push_front({PopUpKind::MissionComplete, missionId});
  OnClose();
}

void MissionCompleteLayer::OnClose() {
  // The action is taken out before it runs, so a second OnClose() cannot open the next notice
  // twice. remove() comes last because it may drop the last reference to this layer.
  if (const auto action = std::exchange(closeAction_, nullptr)) action();
  remove();
}

}  // namespace game
