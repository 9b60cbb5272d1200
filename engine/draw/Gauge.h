#pragma once

#include <string_view>

#include "engine/draw/MeshNode.h"

namespace engine {

// A picture shown in part: a bar that fills, or a clock face that sweeps round. It starts at 0 %.
class Gauge : public MeshNode {
 public:
  enum class Kind { Bar, Radial };

  // Null when the picture is missing. A bar starts out growing from the left, a radial gauge turning about
  // its centre.
  static Ref<Gauge> create(std::string_view file, Kind kind = Kind::Bar);
  static Ref<Gauge> create(Ref<Picture> picture, Kind kind = Kind::Bar);
  using MeshNode::init;
  bool init(Ref<Picture> picture, Kind kind);

  const Ref<Picture>& picture() const { return picture_; }
  void setPicture(Ref<Picture> picture);
  Kind kind() const { return kind_; }

  float percent() const { return percent_; }
  // Clamped to 0 to 100.
  void setPercent(float percent);
  // In parts of the size, from the lower left: where a bar grows from, or what a radial gauge turns about,
  // clockwise from the top.
  void setMidpoint(Point midpoint);
  // For each axis 1 when a bar grows along it, 0 when it is always shown whole.
  void setRate(Point rate);

 protected:
  void build(Mesh& mesh) override;

 private:
  void buildBar(Mesh& mesh) const;
  void buildRadial(Mesh& mesh) const;

  Ref<Picture> picture_;
  Kind kind_ = Kind::Bar;
  float percent_ = 0;
  Point midpoint_;
  Point rate_{1, 0};
};

}  // namespace engine
