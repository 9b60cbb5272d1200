/*
 * Builds the menu from which the test screens are opened, and the helpers with which such screens
 * are put together. Each screen is wrapped in a scene of its own by sceneWith and pushed over the
 * menu, so the item made by addBackItem only has to pop to return to what lay below. A scene is
 * created when its item is tapped, not when the menu is built.
 */
#include "Classes/Scene/Fight/EditorsLayer.h"

#include "Classes/Core/RenderHelpers.h"
#include "Classes/Layers/Common/Maps/MapScene.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Scene/Fight/BuffTestLayer.h"
#include "Classes/Scene/Fight/SkillEditorLayer.h"
#include "engine/draw/ColorLayer.h"
#include "engine/scene/Director.h"
#include "engine/ui/Menu.h"
#include "engine/ui/WidgetLayer.h"

namespace game {
namespace {

using engine::Node;
using engine::Point;
using engine::Ref;
using engine::Scene;

constexpr char kFightDataLayout[] = "ui/layers/SkillEditorLayer/FightDataLayer.json";
constexpr float kFirstItemFromTop = 100, kItemStep = 50;
constexpr int kItemZ = 300;
constexpr int kLineOpacity = 110;

}  // namespace

Ref<Scene> EditorsLayer::scene() { return editor::sceneWith(create()); }

// A screen that has been left has lost its actions, so each visit gets a new one.
bool EditorsLayer::init() {
  Layer::init();
  Point place(size().width / 2, size().height - kFirstItemFromTop);
  for (const auto& [name, open] : {std::pair{"BuffTestLayer", &BuffTestLayer::scene},
                                   {"SkillEditorLayer", &SkillEditorLayer::scene},
                                   {"FightDataLayer", &FightDataLayer::scene}}) {
    editor::addItem(*this, name, place, [open] { engine::director().push(open()); });
    place.y -= kItemStep;
  }
  // The loop has already moved the place one step on: the items stand 100, 150 and 200 below the
  // top, and this one 250.
  editor::addBackItem(*this, place);
  return true;
}

Ref<Scene> FightDataLayer::scene() { return editor::sceneWith(create()); }

bool FightDataLayer::init() {
  Layer::init();
  add(engine::WidgetLayer::create(createWidgetFromJsonFile(kFightDataLayout)));
  editor::addBackItem(*this, {size().width / 2, kFirstItemFromTop});
  return true;
}

namespace editor {

Ref<Scene> sceneWith(Node* screen) {
  const auto scene = MapScene::create();
  scene->add(screen);
  return scene;
}

Ref<engine::MenuItem> addItem(Node& screen, std::string_view text, Point position,
                              std::function<void()> onTap) {
  const auto item = engine::TextItem::create(text, std::move(onTap));
  addAt(*addMenu(&screen, {}, kItemZ), item, position);
  return item;
}

void addBackItem(Node& screen, Point position) {
  addItem(screen, "Back", position, [] { engine::director().pop(); });
}

Ref<Node> addGrid(Node& screen, engine::Size room) {
  const auto field = Node::create();
  // Only whole cells count: a room of 1136 x 640 gives 11 x 6 cells, a field of 1056 x 576.
  const engine::Size size(std::floor(room.width / kCell) * kCell, std::floor(room.height / kCell) * kCell);
  field->setSize(size);
  const auto addLine = [&](Point from, engine::Size extent) {
    addAt(*field, engine::ColorLayer::create({255, 255, 255}, kLineOpacity, extent), from, {0, 0}, -1);
  };
  // The limit is included so that the last cell is closed too: 11 columns get 12 lines. The lines
  // lie at -1, behind units added at 0 or above.
  for (float x = 0; x <= size.width; x += kCell) addLine({x, 0}, {1, size.height});
  for (float y = 0; y <= size.height; y += kCell) addLine({0, y}, {size.width, 1});
  addAt(screen, field, room.center());
  return field;
}

}  // namespace editor
}  // namespace game
