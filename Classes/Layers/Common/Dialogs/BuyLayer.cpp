#include "Classes/Layers/Common/Dialogs/BuyLayer.h"

#include "Classes/Data/LocalText.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/VIPHelper.h"

namespace game {
namespace {

using namespace engine;

constexpr int kRowUsedUp = 188, kRowTitle = 192, kRowGain = 200, kRowAttemptsLeft = 7022;
constexpr int kTextUsedUp = 1220;
constexpr int kTextAttemptsLeft = 1540, kTextUnlimitedAttempts = 1551, kTextUnlimitedActionPoints = 1549;
constexpr float kTitleMargin = 15;
// Of the dialog's height.
constexpr float kContentHeight = 0.6f;
constexpr float kRoomForNote = 20;

std::string attemptsNote() {
  if (VIPHelper::IsNoLimit(DayBuyResetThreeStarFubenCount)) return localText(kTextUnlimitedAttempts);
  const GamePlayer& player = *GetPlayer();
  const int64_t left =
      int64_t{player.GetFubenMaxBuyCount()} - player.GetExData(DayBuyResetThreeStarFubenCount);
  return localText(kTextAttemptsLeft, std::max<int64_t>(left, 0));
}

std::string actionPointsNote(int left) {
  if (VIPHelper::IsNoLimit(DayBuyPhysicalCount)) return localText(kTextUnlimitedActionPoints);
  return formatText(localText("xingdongli_count"), left);
}

}  // namespace

void create_buy(const My_Buy& purchase, std::string_view title) { BuyLayer::create(purchase, title)->open(); }

bool BuyLayer::init(const My_Buy& purchase, std::string_view title) {
  initFrame(purchase);
  if (title.empty() && purchase.left < 1) {
    showUsedUp();
    addCloseButton();
    return true;
  }
  if (!title.empty())
    showTitle(purchase, title);
  else if (purchase.kind == BT_ATTRIBUTE)
    showActionPoints(purchase);
  addButtons();
  return true;
}

void BuyLayer::showTitle(const My_Buy& purchase, std::string_view title) {
  const auto label = rows_.add(kRowTitle, {.text = title, .box = Size(size().width - 2 * kTitleMargin, 0)});
  if (purchase.kind == BT_FUBEN) rows_.add(kRowAttemptsLeft, {.text = attemptsNote()});
  if (purchase.kind == BT_ATTRIBUTE) flyFrom(label);
}

void BuyLayer::showUsedUp() {
  rows_.add(kRowUsedUp, {.text = localText(kTextUsedUp),
                         .anchor = Point(0.5, 0.5),
                         .position = Point(size().width / 2, size().height * kContentHeight)});
}

void BuyLayer::showActionPoints(const My_Buy& purchase) {
  const auto line = Node::create();
  const std::string costText = localText("buy_cost") + std::to_string(purchase.price);
  const auto cost = rows_.add(kRowTitle, line, {.text = costText, .anchor = Point(), .position = Point()});
  Size lineSize = cost->size();
  if (const auto icon = createCurrencyIcon()) {
    addAt(*cost, icon, {lineSize.width, lineSize.height / 2}, {0, 0.5});
    const std::string gainText =
        localText("buy") + std::to_string(purchase.amount) + localText("xingdongli_text");
    const auto gain = rows_.add(kRowGain, icon, {.text = gainText});
    gain->setScale(1 / icon->scaleX());
    lineSize.width += icon->boundingBox().width + gain->size().width;
    flyFrom(icon);
  }
  line->setSize(lineSize);
  addAt(*this, line, {size().width / 2, size().height * kContentHeight + kRoomForNote});
  rows_.add(kRowNote, line, {.text = actionPointsNote(purchase.left)});
}

}  // namespace game
