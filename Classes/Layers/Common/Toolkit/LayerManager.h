#pragma once

#include <string>

#include "engine/scene/Scene.h"

namespace game {

// A mistake in the calling code.
class GameException {
 public:
  explicit GameException(std::string message) : message_(std::move(message)) {}
  virtual ~GameException() = default;
  virtual const char* what() const { return message_.c_str(); }

 private:
  std::string message_;
};

// The ways into the main scene, and what screens share for tinting nodes and placing one against another.
// Null nodes are ignored.
class LayerManager {
 public:
  LayerManager() = delete;

  // The points of a node's box.
  enum Anchor : int {
    kTopLeft = 0,
    kTopRight = 1,
    kBottomLeft = 2,
    kBottomRight = 3,
    kTop = 4,
    kLeft = 5,
    kBottom = 6,
    kRight = 7,
    kCenter = 8,
  };

  // A new main scene replaces the running one at once. A sign-in award that still waits there comes along.
  static void EnterMainLayer();
  // With the day's sign-in award over it, if that is still to be taken.
  static void EnterMainLayerBylogin();
  // Adds that award to a scene that is coming or running.
  static void showSignInAwardIfDue(engine::Scene& scene);
  // With the activity centre open at the world boss.
  static void EnterMainLayerAndOpenBoss();
  // Goes back from a chapter's stages and a stage's panel to the campaign map.
  static void onCloseStageChildLayer();

  static void LayerGray(engine::Node* node);
  // Covers the node with a colour.
  static void LayerChangeColor(engine::Node* node, engine::Color color, int opacity);
  // Removes the cover, and all other children too.
  static void LayerDeleteColor(engine::Node* node);

  // Throws GameException for a code that is no Anchor.
  static engine::Point GetAnchorPoint(int code);
  // That point of the node: with `inside` in its own space, else in its parent's. Zero for another code.
  static engine::Point getAnchorPosition(const engine::Node* node, int code, bool inside);
  // The offset leads away from the edges that the point lies on: into the box with `inside`, else out of it.
  static engine::Point getAnchorPositionWithOffset(const engine::Node* node, int code, engine::Point offset,
                                                   bool inside);
  // Lays a point of `node` on one of `target`, which with `inside` is its parent, else its sibling.
  static void Layout(engine::Node* node, int code, const engine::Node* target, int targetCode,
                     engine::Point offset, bool inside);
};

}  // namespace game
