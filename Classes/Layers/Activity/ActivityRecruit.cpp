/*
 * Lets the player offer a hero and recruit another. SelectHero opens a list as the centre's second
 * page, and the pick comes back through offer into the left cell, offer_. onRecruit passes that
 * hero's uuid to the player object, and showRecruit puts the newcomer into result_ and lets it
 * fly. The recruit button is off from the request until the reply has been shown or followModel
 * runs.
 */
#include "Classes/Layers/Activity/ActivityRecruit.h"

#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Activity/ActivityLayer.h"
#include "Classes/Layers/Activity/ActivityParts.h"
#include "Classes/Layers/Activity/ActivityTableViewLayer.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "engine/base/Notices.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

constexpr int kRowHint = 5503;
constexpr std::string_view kRecruitButton = "Button_naxian";
enum Tag { kLayoutTag = 0, kOfferTag = 0, kResultTag = 1 };
enum Text {
  kTextIntroduction = 1700,
  kTextPaidRecruits = 1710,
  kTextOfferFirst = 1714,
  kTextHint = 2077,
};
constexpr float kHintMargin = 4, kArrivalScale = 0.3f;
constexpr double kArrivalSeconds = 0.3;

bool isFree() { return GetPlayer()->GetExData(DayFreeRecruitTimes) > 0; }

void showIn(BagItem& cell, int itemId) {
  // The cell is emptied first, so nothing of the former item stays behind.
  cell.clearData();
  cell.setItemId(itemId);
  cell.updateInfo();
}

}  // namespace

bool ActivityRecruit::init() {
  Layer::init();
  layout_ = LayoutLayer::create("ui/Activity_NaXian.json");
  add(layout_, 0, kLayoutTag);
  layout_->onClick(kRecruitButton, [this] { onRecruit(); });
  setDescription(*layout_, "jieshao", kTextIntroduction);
  layout_->widget("come").setVisible(false);
  // The layout's own wording is kept, because updateCount overwrites the label with a price and
  // needs the words again for a free recruit.
  freeText_ = layout_->widget<LabelWidget>("Label_free").text();
  offer_ = addCell("item", kOfferTag, &ActivityRecruit::SelectHero);
  result_ = addCell("item_get", kResultTag, &ActivityRecruit::CanGetItem);
  // The topmost z keeps the hint above the cell's own picture.
  hint_ = Rows(this).add(
      kRowHint, result_,
      {.text = localText(kTextHint), .box = Size(result_->size().width - kHintMargin, 0), .z = INT_MAX});
  hint_->setVisible(false);
  updateCount();
  notices().observe(this, notice::kStateRead, [this] { followModel(); });
  return true;
}

void ActivityRecruit::followModel() {
  updateCount();
  // The state read switches the button on as well, even if showRecruit has not run.
  switchWidget(layout_->widget(kRecruitButton), true);
  // An offered hero whom the player no longer has is taken out of the cell. If he is still there,
  // or nobody was offered, nothing changes.
  if (offer_->getItemId() < 0 || GetPlayer()->GetBagItemInAllHero(offer_->getUuid())) return;
  showIn(*offer_, BagItem::kEmpty);
  hint_->setVisible(false);
}

// Makes an empty cell, puts it where the layout's widget stands and ties its tap to the given
// method.
Ref<BagItem> ActivityRecruit::addCell(std::string_view place, int tag, void (ActivityRecruit::*onTap)()) {
  const auto cell = BagItem::create({{}, size()}, touchPriority());
  cell->setTag(tag);
  cell->setTarget(this, [this, onTap] { (this->*onTap)(); });
  showIn(*cell, BagItem::kEmpty);
  replaceWidget(*layout_, place, cell);
  return cell;
}

// While a free recruit is left, the label has its original words, and the gold picture and the
// count line are not shown. After that the label shows the price.
void ActivityRecruit::updateCount() {
  const GamePlayer& player = *GetPlayer();
  const int price = player.GetConsume(Recruit);
  layout_->widget("money").setVisible(!isFree());
  layout_->setText("Label_free", isFree() ? freeText_ : std::to_string(price));
  layout_->setText("Label_count",
                   isFree() ? ""
                            : localText(kTextPaidRecruits, player.GetCanBuyCount(DayChargeRecruitTimes),
                                        player.GetMaxBuyCount(DayChargeRecruitTimes), price));
}

void ActivityRecruit::SelectHero() {
  ActivityLayer* centre = ActivityLayer::GetMySelf();
  // The list opens as the centre's second page, so without a centre there is nowhere to show it.
  if (!centre) return;
  const auto list = ActivitySelHeroLayer::create();
  list->onSelect = guard(this, [this](const BagItem& hero) { offer(hero); });
  centre->AddSecondLayer(list);
}

void ActivityRecruit::offer(const BagItem& hero) {
  showIn(*offer_, hero.getItemId());
  // The item id is enough for the picture, but the uuid tells which of the player's heroes is
  // meant. onRecruit and followModel both need it.
  offer_->setUuid(hero.getUuid());
  // The newcomer of an earlier recruit goes, since a tap on this cell should now list what the new
  // offer can bring.
  showIn(*result_, BagItem::kEmpty);
  hint_->setVisible(true);
  layout_->widget("come").setVisible(false);
}

// A tap on the result cell depends on the state: without an offer it gives a message, with a
// newcomer his details, and with an offer alone the heroes who can come.
void ActivityRecruit::CanGetItem() {
  if (offer_->getItemId() < 0) return toast(kTextOfferFirst);
  if (result_->getItemId() >= 0) {
    ItemNodeWithTouch::showInfo(result_->getItemId(), 1);
  } else if (ActivityLayer* centre = ActivityLayer::GetMySelf()) {
    // The recruit table has a row for the hero himself, or else the one that his item names.
    const int hero = offer_->getItemId();
    centre->AddSecondLayer(
        ActivityCanGetHeroLayer::create(GetTable().heroExchange.find(hero) ? hero : recruitKeyOf(hero)));
  }
}

void ActivityRecruit::onRecruit() {
  // Nobody has to be offered: kNone then stands in place of a uuid.
  const int64_t sponsor = offer_->getItemId() < 0 ? kNone : offer_->getUuid();
  const auto show = guard(this, [this](const ActiveAwardMsg& reply) { showRecruit(reply); });
  // If the player object declines, the counts and the button stay as they were.
  if (!GetPlayer()->recruitHero(sponsor, show)) return;
  updateCount();
  // The next recruit may cost gold, so a second tap waits for the newcomer.
  switchWidget(layout_->widget(kRecruitButton), false);
}

void ActivityRecruit::showRecruit(const ActiveAwardMsg& reply) {
  // No newcomer came, so the button is freed at once and both cells stay as they are.
  if (reply.items().empty()) return switchWidget(layout_->widget(kRecruitButton), true);
  const int hero = static_cast<int>(reply.items(0).type());
  showIn(*result_, hero);
  hint_->setVisible(false);
  layout_->widget("come").setVisible(hero >= 0);
  // The cell shrinks to 0.3 and grows back within 0.3 seconds. The flight starts from it at full
  // size, and the button comes on only then.
  result_->setScale(kArrivalScale);
  result_->run(act::seq{act::scaleTo(kArrivalSeconds, 1), act::call([this, hero](Node& cell) {
                          readyToFly(hero, &cell);
                          flyGroup();
                          switchWidget(layout_->widget(kRecruitButton), true);
                        })});
}

}  // namespace game
