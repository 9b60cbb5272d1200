/*
 * Shows a long text in a table of one row and hands the player's answer to the parent screen. The
 * init method builds the label first and then the table, which asks this layer for the row's size
 * and cell, both taken from that label. Either button ends in answer, which closes the layer.
 */
#include "Classes/Layers/Login/AgreementLayer.h"

#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Login/RegisterLayer.h"
#include "Classes/Util/Charset.h"
#include "engine/base/Files.h"

namespace game {
namespace {

using namespace engine;

enum Row { kFrame = 30, kAgreeButton = 31, kRejectButton = 32, kText = 33 };

constexpr char kAgreementFile[] = "agreement.txt";
constexpr char kFallbackText[] = "协议内容";
constexpr int kPriority = 0;
constexpr Point kViewCorner{20, 50};
// What the view is smaller than the frame.
constexpr Size kViewMargins{40, 70};

const Handlers<AgreementLayer> handlers{
    {"AgreementLayer::ControlButtonCallBackAgree", &AgreementLayer::ControlButtonCallBackAgree},
    {"AgreementLayer::ControlButtonCallBackReject", &AgreementLayer::ControlButtonCallBackReject}};

// The file is in GBK and is converted to UTF-8 for the label. A file that is missing or empty
// gives the fallback text.
std::string agreementText() {
  const std::string text = GBK2Utf8(files().read(kAgreementFile).value_or(""));
  return text.empty() ? kFallbackText : text;
}

}  // namespace

bool AgreementLayer::init() {
  Layer::init();
  makeModal(*this, kPriority);
  addShade(*this);
  const Rows rows(this);
  const auto frame = rows.add(kFrame);

  const auto container = Node::create();
  container->setSize(frame->size() * frame->scaleX());
  container->setAnchor({0.5f, 0.5f});
  add(container);
  rows.addAll({kAgreeButton, kRejectButton}, container);

  // The container has the frame's scaled size without being scaled itself. A frame of 400 by 300
  // at scale 1.5 gives a container of 600 by 450 and a view of 560 by 380.
  const Size viewSize{container->size().width - kViewMargins.width,
                      container->size().height - kViewMargins.height};
  // As high as its text, so that the player can read all that he agrees to.
  text_ = rows.make<Label>(kText, nullptr, {.text = agreementText(), .box = Size(viewSize.width, 0)});
  const auto view = TableView::create(viewSize, this);
  view->setPosition(kViewCorner);
  view->setTouchPriority(kPriority - 2);
  container->add(view);
  return true;
}

// The only row holds the only label, so a spare cell already contains it and goes back unchanged.
Ref<TableCell> AgreementLayer::cellFor(TableView&, int, TableCell* spare) {
  if (spare) return spare;
  const auto cell = TableCell::create();
  cell->add(text_);
  return cell;
}

// The parent has to be asked before remove, which cuts the tie to it. Under a different kind of
// parent the layer just closes.
void AgreementLayer::answer(bool agreed) {
  if (auto* registration = as<RegisterLayer>(parent())) registration->setAgreeItem(agreed);
  remove();
}

}  // namespace game
