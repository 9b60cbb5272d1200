#pragma once

#include <functional>

#include "engine/scene/Scene.h"

namespace engine {
class MenuItem;
}

namespace game {

// The menu of the developers' screens for units and effects. No button of the game leads here.
class EditorsLayer : public engine::Layer {
 public:
  static engine::Ref<EditorsLayer> create() { return engine::make<EditorsLayer>(); }
  static engine::Ref<engine::Scene> scene();
  bool init() override;
};

// The form for a fight's data. Its buttons have no function.
class FightDataLayer : public engine::Layer {
 public:
  static engine::Ref<FightDataLayer> create() { return engine::make<FightDataLayer>(); }
  static engine::Ref<engine::Scene> scene();
  bool init() override;
};

// What these screens share.
namespace editor {

inline constexpr float kCell = 96;

engine::Ref<engine::Scene> sceneWith(engine::Node* screen);
// A line of text to tap, centred on `position`.
engine::Ref<engine::MenuItem> addItem(engine::Node& screen, std::string_view text, engine::Point position,
                                      std::function<void()> onTap);
void addBackItem(engine::Node& screen, engine::Point position);
// An empty battlefield of as many whole cells as fit into `room`, centred in that, with white lines between
// them.
engine::Ref<engine::Node> addGrid(engine::Node& screen, engine::Size room);

}  // namespace editor
}  // namespace game
