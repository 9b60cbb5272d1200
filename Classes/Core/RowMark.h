// A node remembers the row of the component table that it was built from, so that a driver can find it.
#pragma once

#include "engine/scene/Node.h"

namespace game {

inline constexpr std::string_view kRowAttribute = "row";

inline void markWithRow(engine::Node& node, int id) { node.setAttribute(kRowAttribute, id); }

inline bool isFromRow(const engine::Node& node, int id) {
  const engine::Node::Attribute* mark = node.attribute(kRowAttribute);
  return mark && *mark == engine::Node::Attribute(id);
}

}  // namespace game
