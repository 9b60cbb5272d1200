/*
 * Runs the tavern, where the player pays for one draw, ten draws or a draw at the current feast.
 * Each update keeps the bubble in step with the feast being served, and the open page with the
 * feast being shown, which need not be the same one. The buttons check the bags for room before
 * they send a request, and wineSuccess then refreshes the page and plays the guests' arrival.
 * Widgets that change later carry a tag and are looked up on the top frame, so they must be added
 * before the methods that fill them run.
 */
#include "Classes/Object/Building/WineHouseBuilding.h"

#include <bit>
#include <random>

#include "Classes/Core/Global.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/City/DrinkAnimation.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/City/ServiceHelpers.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Texts/LinearLayout.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/SkeletonAnimation.h"
#include "Classes/Object/Building/BuildingEntityFactory.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Constants.h"
#include "engine/base/Notices.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kDrawOne = 611,
  kOneIcon = 612,
  kOnePrice = 613,
  kDrawTen = 614,
  kTenIcon = 615,
  kTenPrice = 616,
  kPurplePlace = 617,
  kDrawFeast = 618,
  kFeastIcon = 619,
  kFeastPrice = 620,
  kFeastTitle = 621,
  kFeastPicture = 622,
  kFeastHours = 624,
  kBubbleIconPlace = 856,
};
enum Tag {
  kOnePriceTag = 22,
  kTenPriceTag = 29,
  kDrawOneTag = 36,
  kDrawTenTag = 37,
  kPurpleTag = 46,
  kFeastTitleTag = 49,
  kDrawFeastTag = 50,
  kFeastPictureTag = 51,
  kFeastPriceTag = 52,
  kFeastHoursTag = 53,
  kBadgeTag = 789,
};
enum Text {
  kTextFirstIsFree = 1539,
  kTextPurple = 2079,
  kTextFirstFeast = 2120,
  kTextOtherFeast = 2124,
  kTextFeastHours = 2149
};
// These feasts have a title of their own.
constexpr int kFirstNamedFeast = 117, kLastNamedFeast = 120;
constexpr int kNoFeast = WinHouseActivityLottory::kNoLottery;
constexpr int kLastHourBit = 24;

constexpr int kButtonPriority = -7502, kBadgeZ = 100, kShowZ = 9010;
constexpr int kSoundOneGuest = 176, kSoundManyGuests = 177;
constexpr Point kSceneryPlace{480, 320};
constexpr float kPurpleWidth = 770;
constexpr int kPurpleFontSize = 30;

const BuildingClass<WineHouseBuilding> kind{BT_PUB};
const Handlers<WineHouseBuilding> handlers{{"WineHouseBuilding::ControlButtonCallBackWineLottery_1",
                                            &WineHouseBuilding::ControlButtonCallBackWineLottery_1},
                                           {"WineHouseBuilding::ControlButtonCallBackWineLottery_10",
                                            &WineHouseBuilding::ControlButtonCallBackWineLottery_10},
                                           {"WineHouseBuilding::ControlButtonCallBackActivityLottory",
                                            &WineHouseBuilding::ControlButtonCallBackActivityLottory}};

const maincardRecord& priceOf(CardDefine draw) { return GetTable().card.row(draw); }

// The price is three steps away: the activity's row names an award, the award's row names a card,
// and the card's row holds the cost.
const maincardRecord& priceOfFeast(int activityId) {
  return GetTable().card.row(GetTable().award.row(GetTable().signAward.row(activityId).award).card);
}

// Counts whole draws, so 250 coins at a price of 100 give 2. A price of 0 gives 0 instead of a
// division by zero.
int affordable(const maincardRecord& price) {
  return price.costAmount > 0 ? GetPlayer()->GetAttribute(price.costType) / price.costAmount : 0;
}

// Both bags must have room for the full count before a draw is sent.
bool hasRoomForGuests(int count) {
  return HomeLayerHelper::checkBagSpace(HERO, count) && HomeLayerHelper::checkBagSpace(PIECE, count);
}

void DrinkTimes(int count, Node* button) { showCountOn(button, count, kBadgeTag, kBadgeZ); }

}  // namespace

bool WineHouseBuilding::init(const BuildingEntityData& data) {
  if (!BuildingEntity::init(data) || record().buildType != BT_PUB) return false;
  // An unbuilt tavern is valid but has no bubble, so update must check isBuilt before it touches
  // one.
  if (!isBuilt()) return true;
  bubble_ = addBubble({});
  bubble_->setOpacity(0);
  startBobbing(*bubble_);
  updatePoPo();
  return true;
}

void WineHouseBuilding::update(float) {
  if (!isBuilt()) return;
  updatePoPo();
  _updateActivityLottory();
}

void WineHouseBuilding::updatePoPo() {
  const int served = GetPlayer()->getWinhouseCurDoActId();
  bubble_->setVisible(served != kNoFeast);
  // The exchange stores the new feast and returns the old one, so the icon is rebuilt only on a
  // change. With 117 stored and 118 served, the first call rebuilds and the next one returns here.
  // While nothing is served the stored feast is left alone, so the same feast can come back with
  // its icon still in place.
  if (served == kNoFeast || served == std::exchange(bubbleActivity_, served)) return;
  bubble_->removeAll();
  addAtRow(kBubbleIconPlace, bubble_, createIconSprite(GetTable().signAward.row(served).icon));
}

void WineHouseBuilding::openBuildNodeUI() {
  const BuildingFrame frame = openFullFrame(FrameSpec::kTavernRoot);
  if (!frame) return;
  addAt(*frame.content(),
        SkeletonAnimation::createPlaying("jiuguaneffect/effect_jiuguan.json",
                                         "jiuguaneffect/effect_jiuguan.atlas", true),
        kSceneryPlace);
  frame.add(kDrawOne, {.tag = kDrawOneTag, .priority = kButtonPriority});
  frame.add(kOneIcon, {.picture = itemIconPath(priceOf(OneTime).costType)});
  // Added without a text, because showPrices chooses between the price and the note on the free
  // draw.
  frame.add(kOnePrice, {.tag = kOnePriceTag});
  frame.add(kDrawTen, {.tag = kDrawTenTag, .priority = kButtonPriority});
  frame.add(kTenIcon, {.picture = itemIconPath(priceOf(TenTimes).costType)});
  frame.add(kTenPrice, {.text = std::to_string(priceOf(TenTimes).costAmount), .tag = kTenPriceTag});
  showPrices();
  _updateActivityLottory();
  _updatePurpleCnt();
}

// Until the FirstWine flag is set the single draw is free, so its label takes the special text and
// its badge gets 0 instead of the affordable count. The feast's button does not exist yet when a
// page opens, so showFeast sets that badge itself.
void WineHouseBuilding::showPrices() {
  const bool isFree = !GetPlayer()->hasExFlag(FirstWine);
  const int price = priceOf(OneTime).costAmount;
  if (auto* label = topFrameChild<Label>(kOnePriceTag))
    label->setText(isFree ? localText(kTextFirstIsFree, price) : std::to_string(price));
  DrinkTimes(isFree ? 0 : affordable(priceOf(OneTime)), topFrameChild(kDrawOneTag));
  DrinkTimes(affordable(priceOf(TenTimes)), topFrameChild(kDrawTenTag));
  if (const int shown = GetPlayer()->getWinhouseCurShowActId(); shown != kNoFeast)
    DrinkTimes(affordable(priceOfFeast(shown)), topFrameChild(kDrawFeastTag));
}

// Runs on every update, so it rebuilds the feast only when the shown one differs from the value
// kept on the content. When no feast is to be shown, the widgets of the last one stay, but the
// button is disabled unless a feast is being served. The hours are visible only while none is
// served.
void WineHouseBuilding::_updateActivityLottory() {
  const BuildCommonFrameLayer* frame = frameStack().topFrame();
  const int shown = GetPlayer()->getWinhouseCurShowActId();
  if (!frame) return;
  // The content's value is the feast that it shows.
  if (shown != kNoFeast && shown != frame->content().value<int>(kNoFeast)) showFeast(frame->content(), shown);
  const bool isServed = GetPlayer()->getWinhouseCurDoActId() != kNoFeast;
  if (Node* hours = topFrameChild(kFeastHoursTag)) hours->setVisible(!isServed);
  if (auto* button = topFrameChild<Button>(kDrawFeastTag); button && button->isEnabled() != isServed)
    button->setEnabled(isServed);
}

// Storing the id first marks the feast as shown, so later updates leave it alone. The previous
// feast's widgets are then removed by tag; the cost icon has no tag because it is a child of the
// button and goes with it.
void WineHouseBuilding::showFeast(Node& content, int activityId) {
  content.setValue(activityId);
  for (const int tag : {kDrawFeastTag, kFeastPriceTag, kFeastTitleTag, kFeastPictureTag, kFeastHoursTag})
    content.removeChild(tag);
  const Rows rows(this);
  const maincardRecord& price = priceOfFeast(activityId);
  const bool isNamed = activityId >= kFirstNamedFeast && activityId <= kLastNamedFeast;
  const auto button = rows.add(kDrawFeast, &content, {.tag = kDrawFeastTag, .priority = kButtonPriority});
  rows.add(kFeastIcon, button, {.picture = itemIconPath(price.costType)});
  DrinkTimes(affordable(price), button);
  rows.add(kFeastPrice, &content, {.text = std::to_string(price.costAmount), .tag = kFeastPriceTag});
  // Named feasts have consecutive texts: feast 118 gives 2120 + 118 - 117 = 2121. Feasts outside
  // 117 to 120 share one title.
  rows.add(kFeastTitle, &content,
           {.text = localText(isNamed ? kTextFirstFeast + activityId - kFirstNamedFeast : kTextOtherFeast),
            .tag = kFeastTitleTag});
  rows.add(
      kFeastPicture, &content,
      {.picture = TableHelper::IconPath(GetTable().signAward.row(activityId).icon), .tag = kFeastPictureTag});
  // The closing hour is the one after the last set bit, so a last bit of 21 shows 22. A last bit
  // of 24 wraps round to 0, since 25 % 25 is 0.
  if (const std::optional<Hours> hours = _getActivityLottoryTime(activityId)) {
    rows.add(kFeastHours, &content,
             {.text = localText(kTextFeastHours, hours->first, (hours->last + 1) % (kLastHourBit + 1)),
              .tag = kFeastHoursTag});
  }
}

// Returns the lowest and highest hours set in the mask, or nothing if the feast has no condition
// or the mask is -1. Gaps between the two are not reported. Bits 18 to 21 give 18 from
// countr_zero, and 22 - 1 = 21 from bit_width.
std::optional<WineHouseBuilding::Hours> WineHouseBuilding::_getActivityLottoryTime(int activityId) {
  const int condition = activityId < 0 ? 0 : GetTable().signAward.row(activityId).condition;
  const int mask = condition > 0 ? GetTable().condition.row(condition).hourMask : -1;
  // Keeps bits 0 to 24 and drops the higher ones, which would otherwise distort the count and the
  // last hour. With fewer than two hours left there is no span to show.
  const unsigned hours = static_cast<unsigned>(mask) & ((2u << kLastHourBit) - 1);
  if (mask == -1 || std::popcount(hours) < 2) return {};
  return Hours{std::countr_zero(hours), static_cast<int>(std::bit_width(hours)) - 1};
}

// The paragraph is removed and made anew each time, so calling this repeatedly leaves just one.
void WineHouseBuilding::_updatePurpleCnt() {
  const BuildCommonFrameLayer* frame = frameStack().topFrame();
  if (!frame) return;
  const int round = constant(kDrawsPerVioletHero);
  // Once the count reaches the round, the full round is shown again. With a round of 10, a count
  // of 7 shows 3 and a count of 10 shows 10, not 0.
  const int left = round - GetPlayer()->GetExData(WineOpenCardCount);
  frame->content().removeChild(kPurpleTag);
  addAtRow(kPurplePlace, &frame->content(),
           LinearLayout::paragraph(localText(kTextPurple, left < 1 ? round : left), kPurpleWidth,
                                   kPurpleFontSize, {}, LinearLayout::kCenter),
           0, kPurpleTag);
}

// The feast's widgets are not rebuilt here, apart from the badge on its button; update takes care
// of them.
void WineHouseBuilding::refreshFrame(BuildCommonFrameLayer& frame) {
  BuildingEntity::refreshFrame(frame);
  showPrices();
  _updatePurpleCnt();
}

// The guide is closed and the page refreshed only if there is room and CityWine returns true.
void WineHouseBuilding::ControlButtonCallBackWineLottery_1() {
  if (!hasRoomForGuests(NeedOneBag) || !GetPlayer()->CityWine(key(), OneTime, {this, this})) return;
  notices().post(notice::kGuideClose);
  refreshTopFrame();
}

void WineHouseBuilding::ControlButtonCallBackWineLottery_10() {
  if (hasRoomForGuests(NeedTenBag)) GetPlayer()->CityWine(key(), TenTimes, {this, this});
}

// The served feast must also be the one shown, so that the player never pays for a feast other
// than the one on the page.
void WineHouseBuilding::ControlButtonCallBackActivityLottory() {
  const int served = GetPlayer()->getWinhouseCurDoActId();
  if (hasRoomForGuests(NeedOneBag) && served != kNoFeast && served == GetPlayer()->getWinhouseCurShowActId())
    GetPlayer()->ActivityWine(served, {this, this});
}

// The page is refreshed first, so prices and the remaining count are brought up to date even when
// there is nothing to animate. Without an open frame or any award, the sound and the animation are
// skipped.
void WineHouseBuilding::wineSuccess(const AwardList& awards) {
  refreshTopFrame();
  if (!frameStack().topFrame() || awards.itemlist().empty()) return;
  // The certain hero must not always lie in the same place.
  AwardList shuffled = awards;
  // The awards are const, so the copy is shuffled. Swapping pointers reorders the list without
  // copying the messages, and only the order of display changes.
  auto& guests = *shuffled.mutable_itemlist();
  std::shuffle(guests.pointer_begin(), guests.pointer_end(), std::minstd_rand(global().now()));
  playSound(guests.size() == 1 ? kSoundOneGuest : kSoundManyGuests);
  showOnScene(DrinkAnimation::create(shuffled), kShowZ);
}

}  // namespace game
