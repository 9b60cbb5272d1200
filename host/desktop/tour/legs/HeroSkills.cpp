// Raising a hero's skill at the drill ground.
#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Hero/HeroItems.h"
#include "Classes/Layers/Hero/SelectHeroLayer.h"
#include "Classes/Layers/Hero/SkillDetailsLayer.h"
#include "Classes/Layers/Hero/SkillListLayer.h"
#include "Classes/Object/Building/BuildingPanel.h"
#include "Classes/Object/Building/DrillGroundBiulding.h"
#include "host/desktop/tour/Tour.h"

namespace desktop {
namespace {

using namespace engine;
using namespace game;

constexpr int kGuanYu = 10002;
// The last of his skills that can rise, whose note the driver finds first.
constexpr int kTappedSlot = 2;

const EnlistLeg skills{{"heroes-skills", [](Tour& tour) {
                          // The hero command is given three times, as many as the materials marked
                          // further down: two at first, then one more.
                          tour.enterGame({"raze", "building 5 9 14", "building 13 9 19", "hero 10002 1",
                                          "hero 10002 1", "hero 10002 1"});
                          tour.tapNode(&tour.await<DrillGroundBiulding>());
                          tour.advance(0.5);
                          tour.tapRow(BuildingPanel::kOpen);
                          tour.tapRow(DrillGroundBiulding::kSkills);
                          tour.stop<SkillListLayer>("nobody");
                          tour.tapWidget("card_panel");
                          tour.stop<SelectHeroLayer>("picker");
                          // Both ids are compared. The item id alone would also match a copy of
                          // him in another bag, while the skill read below belongs to the hero in
                          // the line-up.
                          tour.tapNode(findShown(tour.find<SelectHeroLayer>(), [](Node& node) {
                            return as<BagItem>(&node) && as<BagItem>(&node)->getBagId() == HEROUSED &&
                                   as<BagItem>(&node)->getItemId() == kGuanYu;
                          }));
                          tour.tapWidget("ok_button");
                          tour.stop("list", "可升级");
                          // Read before anything is spent, since the last check looks up the same
                          // hero again and expects exactly one level more.
                          const int before = skillOf(*GetPlayer()->GetUpHeroItem(kGuanYu), kTappedSlot);

                          tour.tapText("可升级");
                          tour.stop<SkillDetailsLayer>("details");
                          tour.tapWidget("hero_panel_1");
                          // Taps the first shown card that is not yet chosen and that takes a hit
                          // at its own centre. Because chosen cards are passed over, repeated
                          // calls mark different cards without any index being kept.
                          const auto mark = [&tour] {
                            tour.tapNode(findShown(tour.find<SelectHeroLayer>(), [](Node& node) {
                              return as<BagItem>(&node) && !as<BagItem>(&node)->getIsChosen() &&
                                     node.isHitAt(node.worldBox().center());
                            }));
                          };
                          mark();
                          mark();
                          tour.tapWidget("ok_button");
                          // Two of the three materials are in: 2 / 3 gives 66.67%.
                          tour.stop("materials", "66.67%");
                          tour.tapWidget("hero_panel_1");
                          // The picker has been opened a second time, and mark passes over the two
                          // cards chosen before. The third brings the figure to 100%.
                          mark();
                          tour.tapWidget("ok_button");
                          tour.awaitText("100%");

                          tour.tapWidget("up_button");
                          tour.settle();
                          tour.advance(0.4);
                          // Taken 0.4 seconds after the answer has settled, while the success is
                          // still showing. The details layer then goes by itself, so the leg waits
                          // for that instead of tapping a close button.
                          tour.snapshot("success");
                          tour.awaitGone<SkillDetailsLayer>();
                          tour.require(
                              skillOf(*GetPlayer()->GetUpHeroItem(kGuanYu), kTappedSlot) == before + 1,
                              "a higher skill");
                        }}};

}  // namespace
}  // namespace desktop
