/*
 * Shows the barracks' info and level-up frames, whose leadership figures come from the building's
 * function rows, and ties the frames' buttons to the level-up calls.
 */
#include "Classes/Object/Building/CampBuilding.h"

#include "Classes/Data/Table.h"
#include "Classes/Object/Building/BuildingEntityFactory.h"
#include "Classes/Rules/Yields.h"

namespace game {
namespace {

enum Text { kTextLeadership = 1501, kTextNextLeadership = 1502 };

const BuildingClass<CampBuilding> kind{BT_CAMP};
const Handlers<CampBuilding> handlers{
    {"CampBuilding::ControlButtonCallBackCampLevelUp", &CampBuilding::levelupBuildUI},
    {"CampBuilding::ControlButtonCallBackCampLvlUpConfirm", &CampBuilding::buildLevelUp}};

}  // namespace

// The base class comes first, as the type is read from the record afterwards; a row of another
// type makes the building fail.
bool CampBuilding::init(const BuildingEntityData& data) {
  return BuildingEntity::init(data) && record().buildType == BT_CAMP;
}

void CampBuilding::openBuildNodeUI() {
  const BuildingFrame frame = openInfoFrame();
  if (!frame) return;
  frame.addPicture(kPicture);
  frame.addDescription(kDescription);
  frame.addText(kLeadership, kTextLeadership, leadershipFrom(function()));
  frame.addLevelUpButton(kLevelUp);
}

void CampBuilding::levelupBuildUI() {
  const BuildingFrame frame = openLevelUpFrame();
  if (!frame) return;
  frame.addPicture(kPicture);
  // function() is the building's present level and frame.function() the next one, so the text
  // shows the figures before and after.
  frame.addText(kNextLeadership, kTextNextLeadership, leadershipFrom(function()),
                leadershipFrom(frame.function()));
  frame.add(kConfirm);
}

}  // namespace game
