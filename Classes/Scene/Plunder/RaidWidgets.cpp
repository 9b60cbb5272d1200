/*
 * Tells from the tent's level whether raids are still practice, and sets labels by name within a
 * single panel, numbers by way of text.
 */
#include "Classes/Scene/Plunder/RaidWidgets.h"

#include "Classes/Object/Player/GamePlayer.h"

namespace game {

bool isPractisingRaids() { return GetPlayer()->getTentLevel() == 1; }

void setLabelIn(engine::Widget& panel, std::string_view name, std::string_view text) {
  if (auto* label = panel.find<engine::LabelWidget>(name)) label->setText(text);
}

void setLabelIn(engine::Widget& panel, std::string_view name, int64_t number) {
  setLabelIn(panel, name, std::to_string(number));
}

}  // namespace game
