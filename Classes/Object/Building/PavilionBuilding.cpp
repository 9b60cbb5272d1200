/*
 * Serves tea for stamina and shows how many cups are left today. The bubble follows `canTea` on
 * every update, while the count on the page is written when the page opens and again in
 * `refreshFrame`. `_drinkTea` asks the player object for the cup, then refreshes the page and
 * shows the gain.
 */
#include "Classes/Object/Building/PavilionBuilding.h"

#include <algorithm>

#include "Classes/Core/Global.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/City/ServiceHelpers.h"
#include "Classes/Object/Building/BuildingEntityFactory.h"
#include "Classes/Object/Building/Gains.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/VIPHelper.h"
#include "Classes/Rules/Services.h"
#include "Classes/Util/ClientTime.h"

namespace game {
namespace {

using namespace engine;

enum Row { kPicture = 585, kDescription = 586, kTeasLeft = 587, kDrink = 588 };
constexpr int kTeasLeftTag = 24;
constexpr int kTextTeasLeft = 1689;
constexpr int kTeaIcon = 2479;

const BuildingClass<PavilionBuilding> kind{BT_PAVILION};
const Handlers<PavilionBuilding> handlers{
    {"PavilionBuilding::ControlButtonCallBackPavilionDrink", &PavilionBuilding::_drinkTea}};

std::string teasLeftText() {
  // The VIP addition raises the daily base. With 3 cups, 1 more from VIP and 2 drunk, 2 are left;
  // with 5 drunk the result would be -1 and is shown as 0.
  const int allowed = MaxDayDrinkTeaCount + VIPHelper::GetExDataAddition(DayDrinkTeaCount);
  return localText(kTextTeasLeft, std::max(allowed - GetPlayer()->GetExData(DayDrinkTeaCount), 0));
}

}  // namespace

bool PavilionBuilding::init(const BuildingEntityData& data) {
  if (!BuildingEntity::init(data) || record().buildType != BT_PAVILION) return false;
  if (isBuilt()) bubble_ = addBubble({.icon = TableHelper::IconPath(kTeaIcon)});
  popoUpdata();
  return true;
}

void PavilionBuilding::popoUpdata() {
  // An unbuilt pavilion has no bubble.
  if (bubble_) bubble_->setVisible(GetPlayer()->canTea(createId(), false));
}

void PavilionBuilding::openBuildNodeUI() {
  const BuildingFrame frame = openInfoFrame();
  if (!frame) return;
  frame.addPicture(kPicture);
  frame.addDescription(kDescription);
  frame.add(kTeasLeft, {.text = teasLeftText(), .tag = kTeasLeftTag});
  frame.add<Button>(kDrink)->setEnabled(isTeaTime(global().now()));
}

void PavilionBuilding::refreshFrame(BuildCommonFrameLayer& frame) {
  BuildingEntity::refreshFrame(frame);
  if (auto* teasLeft = topFrameChild<Label>(kTeasLeftTag)) teasLeft->setText(teasLeftText());
}

void PavilionBuilding::_drinkTea() {
  const int stamina = GetPlayer()->CityTea(key());
  // Less than 1 means that no stamina was gained, so the page and the toast are left alone.
  if (stamina < 1) return;
  refreshTopFrame();
  // The label is looked up after the refresh, so the goods start from the one now on the page. The
  // start must be set before `flyGoods`.
  setFlyingGoods(PDT_PHYSICAL, topFrameChild(kTeasLeftTag));
  flyGoods();
  toastOnceDone(formatText("%s%d", localText("homelayer_move_recover"), stamina));
}

}  // namespace game
