#include "Classes/Layers/Common/Toolkit/TextFieldCtrl.h"

#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {
namespace {

using namespace engine;

constexpr int kFieldRow = 10111;

}  // namespace

std::string TextFieldCtrl::getText() const { return field_ ? field_->text() : std::string(); }

void TextFieldCtrl::touchText() {
  if (field_) field_->attach();
}

void TextFieldCtrl::onEnter() {
  Layer::onEnter();
  // It enters again after a scene that was pushed over it, and keeps what was typed.
  if (field_) return;
  const auto area = PictureItem::create([this] { touchText(); });
  area->setAnchor({});
  area->setSize(size());
  addMenu(this)->add(area);
  initTextField();
}

void TextFieldCtrl::initTextField() {
  field_ = as<TextField>(UIComponent::CreateNodeByUIComponentConfig(kFieldRow, this, this, false).get());
  if (!field_) return;
  field_->setSize(size());
  field_->setPlaceholder(placeholder_);
  field_->setText(initialText_);
  field_->refuseInsert([this](std::string_view) { return maxLength_ > 0 && field_->length() >= maxLength_; });
  field_->onChanged([this] { showLastLine(); });

  view_ = ScrollView::create(size(), field_);
  view_->setDirection(Direction::Vertical);
  view_->setOffset({0, size().height - field_->size().height});
  add(view_);
}

// The player sees what he types.
void TextFieldCtrl::showLastLine() { view_->setOffset({}); }

}  // namespace game
