/*
 * Gathers what the city's screens do when something is lacking, along with a few helpers for
 * texts, prices and pictures. notifyBuyNeedResource is the main junction: wood and stone go to
 * offerMaterial, builder strength to offerStrength, and both end in offer, which opens the buying
 * dialog. checkBagSpace does the same job for bags, by a dialog and a toast. The tables and the
 * player's data are read afresh on each call, as nothing is stored here.
 */
#include "Classes/Layers/City/HomeLayerHelper.h"

#include <algorithm>

#include "Classes/Core/Durations.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Dialogs/BuyLayer.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Dialogs/MessageBoxLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/My_Buy.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Object/Player/VIPHelper.h"
#include "Classes/Rules/Prices.h"
#include "engine/draw/Animation.h"
#include "engine/draw/DrawActions.h"

namespace game {
namespace {

using namespace engine;

enum TextId {
  kTextBuyResource = 1495,
  kTextStoresTooSmall = 1496,
  kTextBuyStrength = 1526,
  kTextBuyStrengthWithoutLimit = 1553,
  kTextBuyRestOfStrength = 1715,
  kTextStrengthSoldOut = 1730,
};
constexpr float kDescriptionWidth = 400;
constexpr int kSoldOutZ = 10000;

// Null for a bag that the player does not know by name.
const char* bagNameKey(int bagType) {
  if (bagType == CARRY) return "homelayer_bag_type_carry";
  if (bagType == HERO) return "homelayer_bag_type_hero";
  if (bagType == EQUIP) return "homelayer_bag_type_equip";
  return bagType == PIECE ? "homelayer_bag_type_piece" : nullptr;
}

void offer(int attribute, int amount, int gold, std::string_view text) {
  // A price below 1 opens no dialog, so nothing can be offered for free.
  if (gold >= 1) create_buy(My_Buy(BT_ATTRIBUTE, PDT_GOLD, gold, attribute, amount, -1), text);
}

void offerMaterial(int attribute, int missing) {
  const int gold = materialPrice(static_cast<PlayerDataType>(attribute), missing);
  const std::string name = itemName(attribute);
  offer(attribute, missing, gold, localText(kTextBuyResource, name, gold, missing, name));
}

// Sells at most what the player may still buy. If 50 points are missing and 30 are left, 30 are
// offered.
void offerStrength(int missing) {
  const int left = GetPlayer()->getCanBuyPhysicalCount();
  // With nothing left to buy, a message takes the place of the offer.
  if (left < 1) {
    const std::string text = localText(kTextStrengthSoldOut, missing);
    return showOnScene(MessageBoxLayer::create(text, ConfirmDialog::kLatestPriority), kSoldOutZ);
  }
  const int amount = std::min(left, missing);
  // The price depends on the points already bought, so the same amount can cost differently later
  // on.
  const int gold = builderStrengthPrice(GetPlayer()->GetExData(DayBuyBuilderPhysicalValue), amount);
  const std::string name = itemName(PDT_BUILDERPHYSICAL);
  std::string text;
  // Three wordings: one for players without a limit, one when what is left covers the need, and
  // one that names the smaller rest instead.
  if (VIPHelper::IsNoLimit(DayBuyBuilderPhysicalValue))
    text = localText(kTextBuyStrengthWithoutLimit, name, gold, missing, name);
  else if (left >= missing)
    text = localText(kTextBuyStrength, gold, missing, name, name, left);
  else
    text = localText(kTextBuyRestOfStrength, name, gold, left, name, name, left);
  offer(PDT_BUILDERPHYSICAL, amount, gold, text);
}

}  // namespace

std::string HomeLayerHelper::getTimeString(int seconds) { return durationText(seconds); }

Ref<Label> HomeLayerHelper::CreateBuildingDesc(int tableId, int componentId, Object* target, Node* parent) {
  return Rows(target).add<Label>(
      componentId, parent,
      {.text = GetTable().building.row(tableId).description.utf8(), .box = Size(kDescriptionWidth, 0)});
}

bool HomeLayerHelper::checkBagSpace(int bagType, int needed) {
  // Exactly as many free cells as needed is enough. Past this line the answer is false, and the
  // dialog is already on the scene.
  if (GetPlayer()->GetBagSpaceCount(bagType) >= needed) return true;
  showOnScene(global().createFullBagDlg(bagType, ConfirmDialog::kLatestPriority), scene_z::kQuestion);
  // The dialog appears for any bag type, the toast only for the four bags that have a name.
  if (const char* bag = bagNameKey(bagType)) {
    toast(formatText("%s%s%d%s", localText(bag), localText("homelayer_need"), needed,
                     localText("homelayer_bagspace")));
  }
  return false;
}

void HomeLayerHelper::initBag(int bagType) { GetPlayer()->RequestBagInfo(bagType); }

void HomeLayerHelper::notifyBuyNeedResource(int attribute, int missing) {
  if (attribute == PDT_WOOD || attribute == PDT_STONE) return offerMaterial(attribute, missing);
  if (attribute == PDT_BUILDERPHYSICAL) return offerStrength(missing);
  // Anything else is not for sale here, so the player is only told that he lacks it.
  toastNotEnough(attribute);
}

void HomeLayerHelper::notifyResourcesLimit(int attribute) {
  toast(kTextStoresTooSmall, itemName(attribute), itemName(attribute));
}

int HomeLayerHelper::GetBuyTiliNeedGold(int consumptionId, int count) {
  // Counts from the first point and ignores what was bought today, unlike the price in
  // offerStrength.
  return saturate(firstPointsPrice(priceRow(consumptionId), count));
}

Action HomeLayerHelper::createAnimateByImageName(std::string_view name, int count, float delay, Rect rect) {
  std::vector<Ref<Picture>> frames;
  // Numbers start at 1 and include the count. A picture that cannot be had is left out, which
  // shortens the animation by one delay: of three with the second missing, two frames play.
  for (int number = 1; number <= count; ++number) {
    if (const auto picture = pictures().get(formatText("%s_%d.png", name, number)))
      frames.push_back(picture->part(rect));
  }
  return act::play(Animation::create(std::move(frames), delay));
}

const char* itemIconPath(int itemId) { return TableHelper::IconPath(GetTable().item.row(itemId).icon); }

bool exceedsStorage(int attribute, int amount) {
  // Other attributes never count as exceeding. With a limit of 1000, a cost of 1000 still fits and
  // 1001 does not.
  return (attribute == PDT_WOOD || attribute == PDT_STONE) && storageLimitOf(attribute) < amount;
}

}  // namespace game
