/*
 * Lets the player raise the level of the drill ground and the skills of his heroes. The info frame
 * leads to the level-up frame or to the list of skills, and a choice in that list opens the
 * details in a further sub-frame. Each step asks for its frame first and does nothing without one.
 * The same two actions are also registered by key, so both ways must lead to the same methods.
 */
#include "Classes/Object/Building/DrillGroundBiulding.h"

#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Hero/SkillDetailsLayer.h"
#include "Classes/Layers/Hero/SkillListLayer.h"
#include "Classes/Object/Building/BuildingEntityFactory.h"
#include "Classes/Object/Player/GamePlayer.h"

namespace game {
namespace {

constexpr char kSkillsKey[] = "DrillGroundBuilding::ControlButtonCallBackSkillEnhance";
constexpr char kLevelUpKey[] = "DrillGroundBuilding::ControlButtonCallBackDrillGroundLevelUp";

const BuildingClass<DrillGroundBiulding> kind{BT_SCHOOL};
const Handlers<DrillGroundBiulding> handlers{
    {kSkillsKey, &DrillGroundBiulding::ControlButtonCallBackSkillEnhance},
    {kLevelUpKey, &DrillGroundBiulding::levelupBuildUI}};

}  // namespace

bool DrillGroundBiulding::init(const BuildingEntityData& data) {
  // A record of another building type makes the creation fail, even when the base class accepts
  // the data.
  return BuildingEntity::init(data) && record().buildType == BT_SCHOOL;
}

void DrillGroundBiulding::openBuildNodeUI() {
  const BuildingFrame frame = openInfoFrame();
  if (!frame) return;
  frame.addPicture(kPicture);
  frame.addDescription(kDescription);
  // The key is the one under which the handler table lists this action, so the two are changed
  // together.
  frame.add(kSkills, {.onTap = [this] { ControlButtonCallBackSkillEnhance(); }, .onTapKey = kSkillsKey});
  frame.addLevelUpButton(kLevelUp, {.onTap = [this] { levelupBuildUI(); }, .onTapKey = kLevelUpKey});
}

void DrillGroundBiulding::levelupBuildUI() {
  const BuildingFrame frame = openLevelUpFrame();
  if (!frame) return;
  frame.addPicture(kPicture);
  frame.add(kNextCaption);
  // The building's own function gives the value before the arrow, the frame's function the one
  // after it: 10 and 12 read "10→12".
  frame.add(kNextValue, {.text = formatText("%d→%d", function().drillValue, frame.function().drillValue)});
  frame.add(kConfirm, {.onTap = [this] { buildLevelUp(); }});
}

void DrillGroundBiulding::ControlButtonCallBackSkillEnhance() {
  const BuildingFrame frame = openSubFrame();
  if (!frame) return;
  // The level is taken once, so that the details opened from this list work with the level that
  // the list was made for.
  const int level = record().level;
  const auto list = SkillListLayer::create(level, frame.priority());
  list->setOpenDetailsCallback(engine::guard(
      this, [this, level](int64_t heroId, int heroTableId, int slot, int currentSkillId, int targetSkillId) {
        OpenSkillDetailsLayer(level, heroId, heroTableId, slot, currentSkillId, targetSkillId);
      }));
  frame.content()->add(list);
}

void DrillGroundBiulding::OpenSkillDetailsLayer(int level, int64_t heroId, int heroTableId, int slot,
                                                int currentSkillId, int targetSkillId) {
  const BuildingFrame frame = openSubFrame();
  if (!frame) return;
  const auto details = SkillDetailsLayer::create(level, heroId, heroTableId, slot, currentSkillId,
                                                 targetSkillId, frame.priority());
  // The sub-frame is open by now and stays empty if no details could be made.
  if (!details) return;
  details->setBackCallback(engine::guard(this, [this] { frameStack().commonFrameBack(); }));
  frame.content()->add(details);
}

}  // namespace game
