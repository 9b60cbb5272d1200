#include "Classes/Layers/Activity/ActivityRecruit.h"

#include "Classes/Core/ServerLink.h"
#include "Classes/Layers/Activity/ActivityLayer.h"
#include "Classes/Layers/Activity/ActivityParts.h"
#include "Classes/Layers/Activity/ActivityTableViewLayer.h"
#include "Classes/Layers/Common/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Reply.h"
#include "Classes/Layers/Common/Rows.h"
#include "Classes/Layers/Common/ValueLayer.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/ModelHelpers.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

constexpr int kRowHint = 5503;
enum Tag { kLayoutTag = 0, kOfferTag = 0, kResultTag = 1 };
enum Text {
  kTextNoOffer = 1660,
  kTextNoneLeft = 1661,
  kTextIntroduction = 1700,
  kTextPaidRecruits = 1710,
  kTextOfferFirst = 1714,
  kTextHint = 2077,
};
constexpr float kHintMargin = 4, kArrivalScale = 0.3f;
constexpr double kArrivalSeconds = 0.3;

bool isFree() { return GetPlayer()->GetExData(DayFreeRecruitTimes) > 0; }

void showIn(BagItem& cell, int itemId) {
  cell.clearData();
  cell.setItemId(itemId);
  cell.updateInfo();
}

void bookRecruit(const ActiveAwardMsg& reply) {
  if (!acceptedOrToast(reply.error())) return;
  GamePlayer& player = *GetPlayer();
  if (isFree()) return player.addExData(DayFreeRecruitTimes, -1);
  player.addAttribute(PDT_GOLD, -int64_t{player.GetConsume(Recruit)});
  player.addExData(DayChargeRecruitTimes, -1);
  ValueLayer::refresh();
}

}  // namespace

bool ActivityRecruit::init() {
  Layer::init();
  layout_ = LayoutLayer::create("ui/Activity_NaXian.json");
  add(layout_, 0, kLayoutTag);
  layout_->onClick("Button_naxian", [this] { onRecruit(); });
  setDescription(*layout_, "jieshao", kTextIntroduction);
  layout_->widget("come").setVisible(false);
  offer_ = addCell("item", kOfferTag, &ActivityRecruit::SelectHero);
  result_ = addCell("item_get", kResultTag, &ActivityRecruit::CanGetItem);
  hint_ = Rows(this).add(kRowHint, result_,
                         {.text = TableHelper::GetLocalDictUtf8Content(kTextHint),
                          .box = Size(result_->size().width - kHintMargin, 0),
                          .z = INT_MAX});
  hint_->setVisible(false);
  updateCount();
  return true;
}

Ref<BagItem> ActivityRecruit::addCell(std::string_view place, int tag, void (ActivityRecruit::*onTap)()) {
  const auto cell = BagItem::create({{}, size()}, touchPriority());
  cell->setTag(tag);
  cell->setTarget(this, [this, onTap] { (this->*onTap)(); });
  showIn(*cell, BagItem::kEmpty);
  replaceWidget(*layout_, place, cell);
  return cell;
}

void ActivityRecruit::updateCount() {
  const GamePlayer& player = *GetPlayer();
  layout_->widget("money").setVisible(!isFree());
  if (isFree()) return layout_->setText("Label_count", "");
  const int price = player.GetConsume(Recruit);
  layout_->setText("Label_count", TableHelper::GetLocalDictUtf8Content(
                                      kTextPaidRecruits, player.GetCanBuyCount(DayChargeRecruitTimes),
                                      player.GetMaxBuyCount(DayChargeRecruitTimes), price));
  layout_->setText("Label_free", std::to_string(price));
}

void ActivityRecruit::SelectHero() {
  ActivityLayer* centre = ActivityLayer::GetMySelf();
  if (!centre) return;
  const auto list = ActivitySelHeroLayer::create();
  list->onSelect = guard(this, [this](const BagItem& hero) { offer(hero); });
  centre->AddSecondLayer(list);
}

void ActivityRecruit::offer(const BagItem& hero) {
  showIn(*offer_, hero.getItemId());
  offer_->setUuid(hero.getUuid());
  showIn(*result_, BagItem::kEmpty);
  hint_->setVisible(true);
  layout_->widget("come").setVisible(false);
}

void ActivityRecruit::CanGetItem() {
  if (offer_->getItemId() < 0) return toastText(kTextOfferFirst);
  if (result_->getItemId() >= 0) {
    ItemNodeWithTouch::showInfo(result_->getItemId(), 1);
  } else if (ActivityLayer* centre = ActivityLayer::GetMySelf()) {
    // A hero without a row of his own shows the one under which the choice list found him.
    const int hero = offer_->getItemId();
    centre->AddSecondLayer(
        ActivityCanGetHeroLayer::create(GetTable().heroExchange.find(hero) ? hero : recruitKeyOf(hero)));
  }
}

void ActivityRecruit::onRecruit() {
  const GamePlayer& player = *GetPlayer();
  if (!isFree()) {
    if (player.GetConsume(Recruit) > player.GetAttribute(PDT_GOLD)) return toastText(kTextNotEnoughGold);
    if (player.GetExData(DayChargeRecruitTimes) <= 0) return toastText(kTextNoneLeft);
  }
  if (offer_->getItemId() < 0) return toastText(kTextNoOffer);
  server().RecruitHero(offer_->getUuid(), onReply(this, bookRecruit, &ActivityRecruit::showRecruit));
}

void ActivityRecruit::showRecruit(const ActiveAwardMsg& reply) {
  if (reply.error() != ERR_OK) return;
  updateCount();
  if (reply.items().empty()) return;
  const int hero = static_cast<int>(reply.items(0).type());
  showIn(*result_, hero);
  hint_->setVisible(false);
  layout_->widget("come").setVisible(hero >= 0);
  result_->setScale(kArrivalScale);
  result_->run(act::seq{act::scaleTo(kArrivalSeconds, 1), act::call([hero](Node& cell) {
                          readyToFly(hero, &cell);
                          flyGroup();
                        })});
}

}  // namespace game
