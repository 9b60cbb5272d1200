// How a completed mission is handed in.
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Mission/StoryMission.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "Classes/Object/Player/GamePlayer.h"

namespace game {
namespace {

using namespace engine;

constexpr int kTextWouldOverflow = 1711;

// What to ask before handing in, and what the player's OK then does.
struct Question {
  std::string text;
  std::function<void()> onOk;
};

// Nothing when all of the award has room.
std::optional<Question> questionAbout(int awardId, const std::function<void()>& onCancel,
                                      const std::function<void()>& onConfirm) {
  const GamePlayer& player = *GetPlayer();
  // Only a starting value: IsAwardContainBagItem() sets the bag that IsBagFull() then checks, so
  // the order of the two calls matters.
  PlayerBagType bag = HERO;
  if (player.IsAwardContainBagItem(awardId, bag) && player.IsBagFull(bag)) {
    // A full bag cannot be confirmed away: OK opens that bag and counts as a cancel. It is asked
    // about first, since the questions below let the player go on regardless. The functions are
    // captured by value because the dialog outlives this call.
    return Question{localText("bag_is_full_please_sort_your_bag"), [bag, onCancel] {
                      hook::openBag(bag);
                      if (onCancel) onCancel();
                    }};
  }
  int resource = 0;
  // OK runs onConfirm here, so the player can accept that the award doesn't fit.
  if (player.IsAwardCityResFull(awardId, resource))
    return Question{localText(kTextWouldOverflow, resourceName(resource)), onConfirm};
  if (player.IsAwardPhysicalFull(awardId, resource))
    return Question{localText("builder_physical_is_full"), onConfirm};
  return std::nullopt;
}

}  // namespace

bool StoryMission::checkBeforeSubmit(int missionId, const Node* layer, const std::function<void()>& onCancel,
                                     const std::function<void()>& onConfirm) {
  const auto question = questionAbout(GetTable().mission.row(missionId).award, onCancel, onConfirm);
  if (!question) return true;
  // A lower number is served first, so a layer at -5 gets its dialog at -6 and cannot take the
  // dialog's taps. Without a layer it is 0.
  const auto dialog =
      ConfirmDialog::create(question->text, layer ? layer->touchPriority() - 1 : 0, question->onOk);
  // The dialog's own cancel runs onCancel for each of the questions.
  dialog->setCancelCallback(onCancel);
  showOnTop(dialog);
  if (Node* details = sceneChild(scene_tag::kItemDetails)) details->remove();
  return false;
}

void StoryMission::submitMission(int missionId, std::function<void(bool)> done) {
  GetPlayer()->submitMission(missionId, std::move(done));
  ShareToFriendLayer::shareAward(GetTable().mission.row(missionId).award);
}

}  // namespace game
