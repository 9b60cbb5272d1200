// The cover, the figure and the effects that results and level-ups are made of.
#pragma once

#include <string_view>

#include "engine/scene/Node.h"

namespace game::result_effects {

inline constexpr char kGlow[] = "effect_hit/effect_shengji_03_hit.json";

// Has the worker decode the effects' large picture while the player watches the screen that leads to them.
void loadAhead(const engine::Node& screen);

void addCover(engine::Node& layer);
// She cheers or weeps at the screen's lower left.
void addFigure(engine::Node& layer, bool happy, int tag = engine::Node::kNoTag);

// A skeleton at the centre of the screen. An empty node stands in for a missing one, and takes no time.
engine::Node& add(engine::Node& layer, std::string_view file, int tag = engine::Node::kNoTag);
void play(engine::Node& effect, bool loop);
// In seconds.
float lengthOf(const engine::Node& effect);

}  // namespace game::result_effects
