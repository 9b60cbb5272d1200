/*
 * Runs the arena building: its two bubbles, its frames and the fetching of the ladder award. The
 * flag canTakeLadderAward in the global state steers both the bubbles and what a tap on the
 * building does. The bubbles are brought up to date once in init and then at each update, so code
 * that changes the flag need not tell the building. The award is cleared by the server's reply,
 * not by the tap.
 */
#include "Classes/Object/Building/ChanllengeBuilding.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Arena/ChallengeBuildingPages.h"
#include "Classes/Layers/Arena/ChallengeContainLayer.h"
#include "Classes/Layers/Arena/ChallengeMyRangeLayer.h"
#include "Classes/Layers/Common/Dialogs/AwardLayer.h"
#include "Classes/Layers/Common/ResourceBar/ValueLayer.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Object/Building/BuildingEntityFactory.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/VIPHelper.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

enum Icon { kChallengeIcon = 2477, kPrizeIcon = 2494 };

const BuildingClass<ChanllengeBuilding> kind{BT_ARENA};
const Handlers<ChanllengeBuilding> handlers{
    {"ChanllengeBuilding::ControlButtonCallBackChallenge",
     &ChanllengeBuilding::ControlButtonCallBackChallenge},
    {"ChanllengeBuilding::ControlButtonCallChallengeLvlUp", &ChanllengeBuilding::levelupBuildUI},
    {"ChanllengeBuilding::ControlButtonCallBackChallengeLvlUpConfirm", &ChanllengeBuilding::buildLevelUp}};

}  // namespace

bool ChanllengeBuilding::init(const BuildingEntityData& data) {
  if (!BuildingEntity::init(data)) return false;
  // A building that is still to be placed succeeds without bubbles.
  if (!isBuilt()) return true;
  challengeBubble_ = addBubble({.row = kChallengeBubble, .icon = TableHelper::IconPath(kChallengeIcon)});
  prizeBubble_ = addBubble({.row = kPrizeBubble, .icon = TableHelper::IconPath(kPrizeIcon), .onTap = [this] {
                              clickCanGetPrizePoPo();
                            }});
  popoUpdata();
  return true;
}

void ChanllengeBuilding::update(float seconds) {
  BuildingEntity::update(seconds);
  popoUpdata();
}

void ChanllengeBuilding::popoUpdata() {
  // One test covers both bubbles, because init makes them together.
  if (!challengeBubble_) return;
  prizeBubble_->setVisible(global().canTakeLadderAward);
  // A waiting award goes before a possible challenge, so the two bubbles are not shown at the same
  // time.
  challengeBubble_->setVisible(!global().canTakeLadderAward && _isCanChanllenge());
}

bool ChanllengeBuilding::_isCanChanllenge() const {
  if (VIPHelper::GetAllowanceLeft(PvPLadderLastCount) < 1) return false;
  // A difference equal to the maximum already counts as too long; only one below it allows a
  // challenge.
  return global().getDiffSecond(GetPlayer()->getBuildLastTimeByCreateId(createId())) <
         ChallengeMyRangeLayer::getMaxCD();
}

void ChanllengeBuilding::clickNode() {
  if (!global().canTakeLadderAward) return BuildingEntity::clickNode();
  hook::closeMainLayerFrame();
  _getPrize();
}

void ChanllengeBuilding::_getPrize() {
  // The callback captures nothing, so it does not depend on the building still being there when
  // the reply comes.
  server().GetPvPLadderAward(0, [](const GotGiftMsg& reply) {
    // A refused reply leaves the flag set, so the prize bubble stays and the player can tap again.
    if (!acceptedOrToast(reply.error())) return;
    global().canTakeLadderAward = false;
    ValueLayer::refresh();
    AwardLayer::show(reply.items());
  });
}

void ChanllengeBuilding::openBuildNodeUI() {
  const BuildingFrame frame = openInfoFrame();
  const DBBuild* building = GetPlayer()->GetBuildingByCreateId(createId());
  if (!frame || !building) return;
  frame.addPage(ChallengeMainLayer::create(building, frame.priority()));
  frame.addLevelUpButton(kLevelUp);
  frame.add(kChallenge);
}

void ChanllengeBuilding::levelupBuildUI() {
  const BuildingFrame frame = openLevelUpFrame();
  if (!frame) return;
  // The page gets the player's record of the building, while the frame's own table id already
  // stands for the next level.
  frame.addPage(
      ChallengeLevelLayer::create(GetPlayer()->GetBuildingByCreateId(createId()), frame.priority()));
  frame.add(kConfirm);
}

void ChanllengeBuilding::ControlButtonCallBackChallenge() {
  const BuildingFrame frame = openSubFrame();
  if (!frame) return;
  // Sent only after the sub-frame has opened, so a frame that does not open posts no notice.
  notices().post(notice::kGuideClose);
  frame.addPage(ChallengeContainLayer::create(createId(), frame.priority()));
}

}  // namespace game
