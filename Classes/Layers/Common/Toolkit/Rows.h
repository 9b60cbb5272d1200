#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/UIComponent.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Menu.h"

namespace game {

// What a screen adds to a row. Name only what you need, in this order.
struct RowOptions {
  // UTF-8, for a label of either kind, a button or rich text. A `Label` keeps its row's text for an empty
  // one.
  std::optional<std::string_view> text;
  // The size in which a label wraps.
  std::optional<engine::Size> box;
  // The file that a sprite shows instead of its row's.
  std::optional<std::string_view> picture;
  // Instead of the row's.
  std::optional<engine::Color> color;
  std::optional<engine::Point> anchor, position;
  int z = 0;
  int tag = engine::Node::kNoTag;
  // Of a button or an input; without it they take that of their layer.
  std::optional<int> priority;
  // For a button or menu item whose row names no handler. It never runs after the owner has gone.
  std::function<void()> onTap;
  // The key by which a row could name that same handler of a button, which then still runs only once.
  std::string_view onTapKey;
};

// Builds a screen from rows of the component table. The owner gets the taps that the rows name.
//
//   const Rows rows_{this};
//   ...
//   const auto panel = rows_.add(kPanel);
//   name_ = rows_.add<Label>(kName, panel, {.text = hero.name, .tag = kNameTag});
//   rows_.add(kClose, addMenu(panel), {.onTap = [this] { remove(); }});
//
// No result is null: for a row that is missing or is no `T`, the log names it and an empty `T` stands in.
// `T` is Node, Label, Sprite, NineSlice, GlyphLabel, Button, MenuItem or a kind of it, EditBox, TextField or
// LinearLayout.
class Rows {
 public:
  explicit Rows(engine::Node* owner) : owner_(owner), home_(owner) {}
  // For an owner that is no node, or none; its rows need a parent.
  explicit Rows(engine::Object* owner = nullptr) : owner_(owner) {}

  // Builds the row into `parent`.
  template <class T = engine::Node>
  engine::Ref<T> add(int id, engine::Node* parent, const RowOptions& options = {}) const {
    engine::Ref<T> node = make<T>(id, parent, options);
    if (parent) parent->add(node, options.z, options.tag);
    return node;
  }
  // Builds it into the owner.
  template <class T = engine::Node>
  engine::Ref<T> add(int id, const RowOptions& options = {}) const {
    return add<T>(id, home_, options);
  }
  // Rows that the screen has no more to do with.
  void addAll(std::initializer_list<int> ids, engine::Node* parent, const RowOptions& options = {}) const;
  // Only places it against `parent`, or the screen for null; the caller adds it somewhere.
  template <class T = engine::Node>
  engine::Ref<T> make(int id, engine::Node* parent = nullptr, const RowOptions& options = {}) const;

 private:
  engine::Object* owner_;
  engine::Node* home_ = nullptr;
};

// Adds a node of the screen's own making to `parent`, where the row says.
void addAtRow(int id, engine::Node* parent, engine::Node* node, int z = 0, int tag = engine::Node::kNoTag);

// Scales down a text that is wider than its frame, and gives one that fits again the scale that it first had.
void shrinkToFit(engine::Node& node, float width);

// Scales the node, each way by itself, to cover that size. One without a size stays as it is.
void stretchTo(engine::Node& node, engine::Size size);

// Adds the node so that its point `anchor` lies at `position`, also for a layer or list. Null is ignored.
void addAt(engine::Node& parent, engine::Node* node, engine::Point position,
           engine::Point anchor = {0.5, 0.5}, int z = 0, int tag = engine::Node::kNoTag);

// Menu items take fingers only in a menu. This one covers `parent`, so that their rows count from the same
// corner; without a priority it takes that of its layer.
engine::Ref<engine::Menu> addMenu(engine::Node* parent, std::optional<int> priority = {}, int z = 0,
                                  int tag = engine::Node::kNoTag);

}  // namespace game
