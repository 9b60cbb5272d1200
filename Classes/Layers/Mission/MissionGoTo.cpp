// Where the story list's go-to button leads.
#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Bag/BagLayer.h"
#include "Classes/Layers/Campaign/Stages.h"
#include "Classes/Layers/Campaign/TollGate1.h"
#include "Classes/Layers/Common/ResourceBar/MissionMark.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Hero/GroupLayer.h"
#include "Classes/Layers/Mission/MissionLayer.h"
#include "Classes/Layers/Mission/StoryMission.h"
#include "Classes/Layers/Social/SocialNetworkLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Kinds.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

constexpr int kHeroScreenPriority = -100, kBagPriority = 100;

// What a go-to's argument opens, and the name of the control that is marked there.
struct Destination {
  // For the hero screen this goes into the player's heroPage, for the bag it is the first argument
  // of BagLayer::create.
  int page;
  const char* mark;
};
// The mission row's jumpTarget is the index here and in kBagPages, so the order of the entries is
// part of the table data: 1 opens the strengthen page here and the CARRY page of the bag.
constexpr Destination kHeroPages[] = {{GamePlayer::kLineupPage, "阵容"},
                                      {GamePlayer::kStrengthenPage, "强化"}};
constexpr Destination kBagPages[] = {{HERO, "武将"}, {CARRY, "道具"}, {EQUIP, "装备"}, {PIECE, "武魂"}};

// Takes the mission screen's place. Claiming closes that screen, which shows the main screen's buttons, so a
// page that hides them is built afterwards.
void openPage(int tag, const std::function<Ref<Node>()>& build) {
  // When the claim is refused, `build` does not run and nothing is shown.
  if (hook::claimMainPage(tag)) showOnScene(build(), scene_z::kPage, tag);
}

void goToStage(int wanted, const MissionModel& mission) {
  const int stage = get_jump_fuben(wanted);
  // A negative stage means there is nowhere to jump, and the current scene stays.
  if (stage < 0) return;
  const Ref<Scene> scene = TollGate1::scene_task_jump(stage);
  // The new scene learns from these attributes which mission sent the player and how much of it
  // remains.
  scene->setAttribute("missionId", mission.missionId);
  scene->setAttribute("missionTimes", mission.remainTimes);
  director().replace(scene);
}

void goToHeroes(const Destination& destination) {
  // Holds a copy of the destination, because it runs from a bag callback after this function has
  // returned.
  const auto open = [destination] {
    GetPlayer()->heroPage = destination.page;
    openPage(scene_tag::kHeroes, [&] {
      const auto screen = GroupLayer::create(kHeroScreenPriority);
      attachMissionIcon(screen, kMarkHeroScreen, destination.mark);
      screen->setAttribute(kMissionMarkName, destination.mark);
      return screen;
    });
  };
  // A bag that comes after the player has closed the mission screen opens nothing.
  const auto whileOpen = guard(MissionLayer::shown(), open);
  // The requests are chained, so the hero screen is built only after both the HERO and the
  // HEROUSED bag have been answered.
  GetPlayer()->getBagItems(HERO, [whileOpen] { GetPlayer()->getBagItems(HEROUSED, whileOpen); });
}

void goToBag(const Destination& destination) {
  openPage(scene_tag::kBag, [&] {
    const auto bag = BagLayer::create(destination.page, kBagPriority);
    attachMissionIcon(bag, kMarkBag, destination.mark);
    return bag;
  });
}

}  // namespace

void StoryMission::OnClickGoTo(Node& sender) {
  // Posted before any check, so the guide closes even when the tap leads nowhere.
  notices().post(notice::kGuideClose);
  // MissionCell::setMission stored the model on the button. The pointer form of any_cast gives
  // null for any other content instead of throwing. The model lives inside the sender, so it must
  // not be read once the mission screen has been closed.
  const auto* mission = std::any_cast<MissionModel>(&sender.anyValue());
  if (!mission || mission->completed) return;
  const missionRecord& row = GetTable().mission.row(mission->missionId);
  // The cast turns a negative target into a huge number, so the single `<` below rejects both
  // ends: -1 fails, and so does 4 for the four bag pages.
  const auto argument = static_cast<size_t>(row.jumpTarget);
  // A kind without a case here does nothing.
  switch (row.jumpKind) {
    case kToStage:
      return goToStage(row.jumpTarget, *mission);
    case kToHeroes:
      if (argument < std::size(kHeroPages)) goToHeroes(kHeroPages[argument]);
      return;
    case kToBag:
      if (argument < std::size(kBagPages)) goToBag(kBagPages[argument]);
      return;
    case kToCity:
      // The city map must already be in the scene for closing the mission screen to lead to it.
      // Otherwise the screen stays open.
      if (sceneChild(scene_tag::kCityMap)) hook::closeMainPage(scene_tag::kMissions);
      return;
    case kToFriendSearch:
      return openPage(scene_tag::kSocial, [] { return SocialNetworkLayer::createWithFind(); });
    case kToDailyHub:
      return openPage(scene_tag::kActivityCentre, [] { return hook::createDailyHub(); });
    case kToMainScreen:
      hook::closeMainPage(scene_tag::kMissions);
      return;
  }
}

}  // namespace game
