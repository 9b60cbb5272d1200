/*
 * Offers three amounts of one resource and passes the chosen one on to the question about its
 * price. One base class serves wood, stone and builder strength, which differ in a Goods record
 * given to init. A tap and its named handler both end in the virtual buyResources, where builder
 * strength adds its daily limit before the common path. Amounts are worked out from the player's
 * present store at each call, so nothing has to be kept in step.
 */
#include "Classes/Layers/City/ResourcesBuyLayer.h"

#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "Classes/Object/Player/VIPHelper.h"

namespace game {
namespace {

using namespace engine;

using enum ResourcesBuyLayer::Row;
enum Text { kTextLeftToday = 1498, kTextNoneLeftToday = 1510, kTextNoLimit = 1552, kTextStoreFull = 1860 };

// Attribute, first row, first text, scene tag. Each panel takes six rows from its first one, here
// 717 to 722, and three texts, here 1854 to 1856.
constexpr ResourcesBuyLayer::Goods kWood{PDT_WOOD, 717, 1854, scene_tag::kBuyWood};
constexpr ResourcesBuyLayer::Goods kStone{PDT_STONE, 723, 1857, scene_tag::kBuyStone};
constexpr ResourcesBuyLayer::Goods kStrength{PDT_BUILDERPHYSICAL, 710, 1851, scene_tag::kBuyWorkerStrength};

// By RecoverDefine.
constexpr const char* kAmountKeys[] = {"ResourcesBuyLayer::ControlButtonCallBackBuyResources_1",
                                       "ResourcesBuyLayer::ControlButtonCallBackBuyResources_2",
                                       "ResourcesBuyLayer::ControlButtonCallBackBuyResources_3"};
constexpr char kCloseKey[] = "ResourcesBuyLayer::ControlButtonCallBackBuyResourcesClose";

// The same keys go to the buttons as onTapKey. The amounts call buyResources through the object,
// so the override for builder strength runs here too.
const Handlers<ResourcesBuyLayer> handlers{
    {kAmountKeys[RecoverQuarter], [](ResourcesBuyLayer& panel) { panel.buyResources(RecoverQuarter); }},
    {kAmountKeys[RecoverHalf], [](ResourcesBuyLayer& panel) { panel.buyResources(RecoverHalf); }},
    {kAmountKeys[RecoverAll], [](ResourcesBuyLayer& panel) { panel.buyResources(RecoverAll); }},
    {kCloseKey, &ResourcesBuyLayer::ControlButtonCallBackBuyResourcesClose}};

}  // namespace

bool ResourcesBuyLayer::init(int priority, const Goods& goods) {
  Layer::init();
  goods_ = goods;
  makeModal(*this, priority);
  panel_ = rows_.add(kPanel);
  for (const RecoverDefine kind : {RecoverQuarter, RecoverHalf, RecoverAll}) {
    // One priority ahead of the panel, because makeModal has the layer itself catch touches at
    // `priority`.
    const auto button = rows_.add(kFirstAmount + int{kind}, panel_,
                                  {.priority = priority - 1,
                                   .onTap = [this, kind] { buyResources(kind); },
                                   .onTapKey = kAmountKeys[kind]});
    // Picture and text alternate, hence the factor of two: for wood a kind of 2 gives picture row
    // 721, text row 722 and text 1856.
    const int picture = goods.firstRow + 2 * kind;
    rows_.add(picture, button);
    rows_.add(picture + 1, button,
              {.text = localText(goods.firstText + kind), .box = Size(button->size().width, 0)});
  }
  rows_.add(kClose, panel_,
            {.priority = priority - 1,
             .onTap = [this] { ControlButtonCallBackBuyResourcesClose(); },
             .onTapKey = kCloseKey});
  return true;
}

int ResourcesBuyLayer::getBuyCount(RecoverDefine kind) const {
  const GamePlayer& player = *GetPlayer();
  const int limit = goods_.attribute == PDT_BUILDERPHYSICAL ? player.getWorkerStrengthLimit()
                                                            : storageLimitOf(goods_.attribute);
  // The smallest amount is a fifth, in spite of its name.
  const int wanted = kind == RecoverAll ? limit : limit / (kind == RecoverHalf ? 2 : 5);
  // Cuts the amount down to the room left. With a limit of 1000 and 900 in store, a fifth is 200
  // but 100 come back. RecoverAll gives the room itself, which is why checkFull asks for it. A
  // store above its limit gives a negative number, which checkFull counts as full, and a negative
  // store counts as empty.
  return std::min(wanted, limit - std::max(player.GetAttribute(goods_.attribute), 0));
}

void ResourcesBuyLayer::buyResources(RecoverDefine kind) {
  // Fullness doesn't depend on the amount chosen, so a full store gives the same message for all
  // three buttons.
  if (!checkFull()) return HomeLayerHelper::notifyBuyNeedResource(goods_.attribute, getBuyCount(kind));
  if (goods_.attribute == PDT_BUILDERPHYSICAL)
    return toast(localText("homelayer_error_worker_strength_full"));
  toast(kTextStoreFull);
}

void ResourcesBuyLayer::ControlButtonCallBackBuyResourcesClose() const {
  hook::closeMainPage(goods_.sceneTag);
}

// Created here and not in the header, since the goods records are local to this source.
Ref<WoodsBuyLayer> WoodsBuyLayer::create(int priority) { return make<WoodsBuyLayer>(priority, kWood); }

Ref<StoneBuyLayer> StoneBuyLayer::create(int priority) { return make<StoneBuyLayer>(priority, kStone); }

bool WorkerStrengthBuyLayer::init(int priority) {
  // Must come first: it makes panel_, on which the label is placed.
  ResourcesBuyLayer::init(priority, kStrength);
  leftToday_ = rows_.add<Label>(kLeftToday, panel_);
  // Fills the label at once, before the first frame comes round.
  update(0);
  everyFrame();
  return true;
}

// The panel stays open after a purchase.
void WorkerStrengthBuyLayer::update(float) {
  leftToday_->setText(VIPHelper::IsNoLimit(DayBuyBuilderPhysicalValue)
                          ? localText(kTextNoLimit)
                          : localText(kTextLeftToday, GetPlayer()->getCanBuyPhysicalCount()));
}

void WorkerStrengthBuyLayer::buyResources(RecoverDefine kind) {
  // The daily limit is mentioned just when there is room. With a full store the base class
  // answers, as buying would be pointless even with some of the day's amount left.
  if (!checkFull() && GetPlayer()->getCanBuyPhysicalCount() < 1) return toast(kTextNoneLeftToday);
  ResourcesBuyLayer::buyResources(kind);
}

}  // namespace game
