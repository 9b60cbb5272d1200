/*
 * Shows a share of a picture, either as a bar cut from it or as a sector that grows clockwise from
 * the top. The setters store their value and ask for a rebuild, and `build` then makes the mesh
 * for the current kind from percentage, midpoint and rate.
 */
#include "engine/draw/Gauge.h"

#include <algorithm>
#include <numbers>

namespace engine {
namespace {

constexpr float kFull = 100;
constexpr float kFullTurn = 2 * std::numbers::pi_v<float>;

Point clampedToUnit(Point p) { return {std::clamp(p.x, 0.f, 1.f), std::clamp(p.y, 0.f, 1.f)}; }

// Clockwise from the top, 0 up to a full turn.
float angleOf(Point direction) {
  // With x before y, 0 points up and angles grow clockwise: a direction to the right gives a
  // quarter turn.
  const float angle = std::atan2(direction.x, direction.y);
  return angle < 0 ? angle + kFullTurn : angle;
}

// Where a ray from `from` leaves the box.
Point edgePoint(const Rect& box, Point from, float angle) {
  constexpr float kParallel = 1e-6f;
  const Point direction{std::sin(angle), std::cos(angle)};
  // Longer than any way out of the box, so one of the two sides below decides. A direction almost
  // parallel to a side skips it, which avoids dividing by nearly 0.
  float reach = box.width + box.height;
  if (std::abs(direction.x) > kParallel) {
    reach = std::min(reach, ((direction.x > 0 ? box.right() : box.x) - from.x) / direction.x);
  }
  if (std::abs(direction.y) > kParallel) {
    reach = std::min(reach, ((direction.y > 0 ? box.top() : box.y) - from.y) / direction.y);
  }
  return from + direction * reach;
}

}  // namespace

Ref<Gauge> Gauge::create(std::string_view file, Kind kind) { return create(pictures().get(file), kind); }

Ref<Gauge> Gauge::create(Ref<Picture> picture, Kind kind) { return make<Gauge>(std::move(picture), kind); }

bool Gauge::init(Ref<Picture> picture, Kind kind) {
  kind_ = kind;
  if (kind == Kind::Radial) midpoint_ = {0.5f, 0.5f};
  setPicture(std::move(picture));
  return picture_ != nullptr;
}

void Gauge::setPicture(Ref<Picture> picture) {
  picture_ = std::move(picture);
  setSize(picture_ ? picture_->fullSize() : Size());
  rebuild();
}

void Gauge::setPercent(float percent) {
  // Callers divide by totals that may be 0.
  percent = std::isnan(percent) ? 0 : std::clamp(percent, 0.f, kFull);
  // Compares with the old value, so setting the same percentage each step costs no rebuild.
  if (std::exchange(percent_, percent) != percent) rebuild();
}

void Gauge::setMidpoint(Point midpoint) {
  midpoint_ = clampedToUnit(midpoint);
  rebuild();
}

void Gauge::setRate(Point rate) {
  rate_ = clampedToUnit(rate);
  rebuild();
}

void Gauge::build(Mesh& mesh) {
  if (!picture_) return;
  if (kind_ == Kind::Bar) {
    buildBar(mesh);
  } else {
    buildRadial(mesh);
  }
}

void Gauge::buildBar(Mesh& mesh) const {
  const Size full = picture_->fullSize();
  const float hidden = 1 - percent_ / kFull;
  // A picture 200 wide with rate (1, 0) at 25 percent misses 150. Midpoint x then places the 50
  // that are left: 0 at the left end, 1 at the right end, 0.5 in the middle. A rate of 0 keeps
  // that direction whole.
  const Size missing{full.width * rate_.x * hidden, full.height * rate_.y * hidden};
  const Rect shown{missing.width * midpoint_.x, missing.height * midpoint_.y, full.width - missing.width,
                   full.height - missing.height};
  // The area in the picture is counted from the top, the place in the node from the bottom: of a
  // height of 100, the lowest 30 start at 70 in the picture.
  mesh.addPart(*picture_, {Point(shown.x, full.height - shown.top()), shown.size()}, shown);
}

void Gauge::buildRadial(Mesh& mesh) const {
  if (percent_ == 0) return;
  // A trimmed frame has no pixels beyond this box: its neighbours on the sheet lie there.
  const Size full = picture_->fullSize();
  const Point offset = picture_->offset();
  const Rect box{Point(offset.x, full.height - offset.y - picture_->size().height), picture_->size()};
  // Kept inside the trimmed box, as `edgePoint` expects a start within it.
  const Point centre{std::clamp(full.width * midpoint_.x, box.x, box.right()),
                     std::clamp(full.height * midpoint_.y, box.y, box.top())};
  const float sweep = kFullTurn * percent_ / kFull;

  Point previous = edgePoint(box, centre, 0);
  // The corners come clockwise from the top right. In a square with its midpoint in the middle, 30
  // percent is 108 degrees: the corner at 45 is passed, the one at 135 ends the loop, and the last
  // triangle reaches the right side. At 100 all four are passed and the last triangle closes at
  // the top.
  for (Point corner :
       {Point(box.right(), box.top()), Point(box.right(), box.y), box.origin(), Point(box.x, box.top())}) {
    if (angleOf(corner - centre) > sweep) break;
    mesh.addTriangle(*picture_, {centre, previous, corner});
    previous = corner;
  }
  mesh.addTriangle(*picture_, {centre, previous, edgePoint(box, centre, sweep)});
}

}  // namespace engine
