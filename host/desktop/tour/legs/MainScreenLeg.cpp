// The head-up display, and the opening of the city.
#include "Classes/Layers/Common/ResourceBar/HeadUp.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Scene/City/MainLayer.h"
#include "host/desktop/tour/Tour.h"

namespace desktop {
namespace {

using namespace game;

// Stamina is set to 20 and must read 50 after one purchase, so the purchase is worth 30. Only the
// part up to the slash is compared, which leaves the maximum open.
const EnlistLeg headUp{{"main-screen", [](Tour& tour) {
                          tour.enterGame({"attribute PDT_PHYSICAL 20"});
                          tour.stop<MainLayer>("buttons");
                          tour.tapRow(kBuyStamina);
                          tour.choose("确定");
                          tour.settle();
                          tour.require(tour.textOfRow(kStaminaFigures).starts_with("50/"),
                                       "the ring shows the purchase");
                        }}};

const EnlistLeg opening{{"city-opening", [](Tour& tour) {
                           tour.enterGame({"flag 9 0"});
                           tour.stop("closed", "开启城池");
                           tour.tapRow(MainLayer::kOpenCityButton);
                           // The opening runs by itself after the tap and is caught twice, at 0.7
                           // and at 0.7 + 0.9 = 1.6 seconds. The build button appears when it is
                           // over, and only then is the player's data asked.
                           tour.advance(0.7);
                           tour.snapshot("gates");
                           tour.advance(0.9);
                           tour.snapshot("light");
                           tour.awaitRow(MainLayer::kBuildButton);
                           tour.require(GetPlayer()->Islookhome(), "the city is open");
                         }}};

}  // namespace
}  // namespace desktop
