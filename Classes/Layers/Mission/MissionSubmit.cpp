// How a completed mission is handed in.
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/ConfirmDialog.h"
#include "Classes/Layers/Common/PopUps.h"
#include "Classes/Layers/Common/Reply.h"
#include "Classes/Layers/Common/ValueLayer.h"
#include "Classes/Layers/Mission/StoryMission.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "analytics/Analytics.h"

namespace game {
namespace {

using namespace engine;

constexpr int kTextWouldOverflow = 1711;

struct Question {
  std::string text;
  std::function<void()> onOk;
};

const char* nameOfResource(int type) {
  switch (type) {
    case PDT_PHYSICAL:
      return TableHelper::GetLocalString("physical");
    case PDT_WOOD:
      return TableHelper::GetLocalString("wood");
    case PDT_STONE:
      return TableHelper::GetLocalString("stone");
    default:
      return "";
  }
}

// Nothing when all of the award has room.
std::optional<Question> questionAbout(int awardId, const std::function<void()>& onCancel,
                                      const std::function<void()>& onConfirm) {
  const GamePlayer& player = *GetPlayer();
  PlayerBagType bag = HERO;
  if (player.IsAwardContainBagItem(awardId, bag) && player.IsBagFull(bag)) {
    return Question{TableHelper::GetLocalString("bag_is_full_please_sort_your_bag"), [bag, onCancel] {
                      hook::openBag(bag);
                      if (onCancel) onCancel();
                    }};
  }
  int resource = 0;
  if (player.IsAwardCityResFull(awardId, resource))
    return Question{TableHelper::GetLocalDictUtf8Content(kTextWouldOverflow, nameOfResource(resource)),
                    onConfirm};
  if (player.IsAwardPhysicalFull(awardId, resource))
    return Question{TableHelper::GetLocalString("builder_physical_is_full"), onConfirm};
  return std::nullopt;
}

// What goes into a bag comes by a push.
void bookAward(int awardId) {
  const awardRecord* award = GetTable().award[awardId];
  for (size_t slot = 0; award && slot < award->awardItem.size(); ++slot) {
    const int itemId = award->awardItem[slot];
    if (itemId >= 0 && award->awardCount[slot] >= 0)
      GetPlayer()->AddAttributeItem(itemId, award->awardCount[slot], itemId != PDT_PHYSICAL);
  }
  ValueLayer::refresh();
  ShareToFriendLayer::shareAward(awardId);
}

void submit(int missionId, const std::function<void(bool)>& done) {
  GetPlayer()->DeleteMission(missionId);
  const missionRecord* row = GetTable().mission[missionId];
  if (!row) return;
  const int flag = row->doneFlag;
  const bool wasSet = GetPlayer()->hasExFlag(flag);
  if (flag >= 0) GetPlayer()->SetExFlag(flag, true);
  bookAward(row->award);
  server().SubmitMission(missionId, [=](const SubmitMissionResult& reply) {
    GamePlayer& player = *GetPlayer();
    if (acceptedOrToast(reply.error())) {
      done(true);
      return analytics::AnalyticsSdk::onEvent(
          "mission-submit", {{"id", std::to_string(missionId)}, {"level", std::to_string(player.level())}});
    }
    player.RequestAttribute();
    if (flag >= 0) player.SetExFlag(flag, wasSet);
    player.SetUpdate(kUpdateMissions, true);
    done(false);
  });
}

}  // namespace

bool StoryMission::checkBeforeSubmit(int missionId, const Node* layer, const std::function<void()>& onCancel,
                                     const std::function<void()>& onConfirm) {
  const auto question = questionAbout(GetTable().mission.row(missionId).award, onCancel, onConfirm);
  if (!question) return true;
  const auto dialog =
      ConfirmDialog::create(question->text, layer ? layer->touchPriority() - 1 : 0, question->onOk);
  dialog->setCancelCallback(onCancel);
  showOnTop(dialog);
  if (Node* details = sceneChild(scene_tag::kItemDetails)) details->remove();
  return false;
}

void StoryMission::submitMission(int missionId, std::function<void(bool)> done) {
  GetPlayer()->getMyMissions([missionId, done = std::move(done)] { submit(missionId, done); });
}

}  // namespace game
