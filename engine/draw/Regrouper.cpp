#include "engine/draw/Regrouper.h"

#include <algorithm>

#include "engine/draw/QuadBox.h"

namespace engine {
namespace {

// The painter that gets the quads in the end leaves out those that are not in its window.
constexpr Rect kEverywhere{-1e5, -1e5, 2e5, 2e5};
// Neighbours that share an edge may seem to overlap by this much.
constexpr float kRoundingSlack = 0.001f;

bool overlap(const Rect& one, const Rect& other) {
  return one.x + kRoundingSlack < other.right() && other.x + kRoundingSlack < one.right() &&
         one.y + kRoundingSlack < other.top() && other.y + kRoundingSlack < one.top();
}

}  // namespace

Painter& Regrouper::begin() {
  collected_.begin(kEverywhere);
  return collected_;
}

void Regrouper::drawInto(Painter& painter) {
  for (const Painter::Batch& batch : collected_.batches()) {
    for (const Quad& quad : std::span(collected_.quads()).subspan(batch.firstQuad, batch.quadCount)) {
      const Rect box = boxOf(quad);
      groupFor(batch, box).members.push_back({box, &quad});
    }
  }
  for (const Group& group : groups_) {
    const bool clipped = group.clip != kEverywhere;
    if (clipped) painter.pushClip(group.clip);
    for (const auto& [box, quad] : group.members) painter.draw(group.material, {quad, 1}, box);
    if (clipped) painter.popClip();
  }
  groups_.clear();
  collected_.begin(kEverywhere);
}

// The earliest group that fits and lies above all that the box covers.
Regrouper::Group& Regrouper::groupFor(const Painter::Batch& batch, const Rect& box) {
  const auto fits = [&](const Group& group) {
    return group.material == batch.material && group.clip == batch.clip;
  };
  const auto first = std::ranges::find_if(groups_, fits);
  Group* earliest = nullptr;
  for (auto group = groups_.end(); group != first;) {
    if (fits(*--group)) earliest = &*group;
    const auto isCovered = [&](const Member& member) { return overlap(member.box, box); };
    if (group != first && std::ranges::any_of(group->members, isCovered)) break;
  }
  return earliest ? *earliest : groups_.emplace_back(Group{batch.material, batch.clip});
}

}  // namespace engine
