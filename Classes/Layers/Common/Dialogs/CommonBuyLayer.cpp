#include "Classes/Layers/Common/Dialogs/CommonBuyLayer.h"

#include <algorithm>

#include "Classes/Core/Hooks/Common.h"
#include "Classes/Layers/Common/Texts/LinearLayout.h"
#include "DataContract.pb.h"

namespace game {
namespace {

using namespace engine;

constexpr Point kCostPlace{60, 160};
constexpr Point kLeft{0, 0.5};
constexpr int kFontSize = 20;

const FillHooks fill([] {
  hook::showBuyDialog = [](const My_Buy& purchase, std::string_view cost, std::string_view gain,
                           std::string_view note) {
    CommonBuyLayer::create(purchase, cost, gain, note)->open();
  };
});

}  // namespace

bool CommonBuyLayer::init(const My_Buy& purchase, std::string_view cost, std::string_view gain,
                          std::string_view note) {
  initFrame(purchase);
  addButtons();
  if (purchase.kind == BT_ATTRIBUTE) initValueContent(cost, gain, note);
  return true;
}

void CommonBuyLayer::initValueContent(std::string_view cost, std::string_view gain, std::string_view note) {
  const auto costLine = createCost(cost);
  addAt(*this, costLine, kCostPlace, {});
  const auto gainLine = createGet(gain);
  const Rect costBox = costLine->boundingBox();
  addAt(*this, gainLine, {costBox.right(), costBox.center().y}, kLeft);
  if (!note.empty()) rows_.add(kRowNote, {.text = note});
  flyFrom(gainLine);
}

Ref<Node> CommonBuyLayer::createCost(std::string_view cost) const {
  const auto text = LinearLayout::line(cost, kFontSize);
  const auto icon = createCurrencyIcon();
  const Size textSize = text->size(), iconSize = icon ? icon->boundingBox().size() : Size();
  Ref<Node> line = Node::create();
  line->setSize({textSize.width + iconSize.width, std::max(textSize.height, iconSize.height)});
  const float middle = line->size().height / 2;
  addAt(*line, text, {0, middle}, kLeft);
  addAt(*line, icon, {textSize.width, middle}, kLeft);
  return line;
}

Ref<Node> CommonBuyLayer::createGet(std::string_view gain) { return LinearLayout::line(gain, kFontSize); }

}  // namespace game
