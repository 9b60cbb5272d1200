// What the raid screens share.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/ui/Widgets.h"

namespace game {

inline constexpr int kRaidStars = 3;

constexpr const char* raidStarPicture(bool won) {
  return won ? "ui/layers/PlunderLayer/stars.png" : "ui/layers/PlunderLayer/stars2.png";
}

// A tent of the first level raids only the practice camps.
bool isPractisingRaids();

// For layouts whose panels repeat the same names. A missing label is skipped.
void setLabelIn(engine::Widget& panel, std::string_view name, std::string_view text);
void setLabelIn(engine::Widget& panel, std::string_view name, int64_t number);

}  // namespace game
