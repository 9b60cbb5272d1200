#pragma once

#include <optional>
#include <string_view>

#include "engine/scene/Node.h"

namespace game {

struct UIComponentRecord;

// Makes the nodes that the rows of the component table describe. Screens build through `Rows`, which knows
// their types, and come here to place nodes of their own.
class UIComponent {
 public:
  UIComponent() = delete;

  // The numbers are those of the table's type column.
  enum Type {
    kPictureItem = 0,
    kTextItem = 1,
    kLabel = 2,
    kSprite = 3,
    // Builds nothing: the row is there for its point, size or placement.
    kPlace = 4,
    kToggle = 5,
    kButton = 7,
    kEditBox = 8,
    kNineSlice = 9,
    kGlyphLabel = 10,
    kTextField = 11,
    kRichText = 12,
  };

  // The row's node with all its child rows, placed against `parent`, or the screen for null. Null for a
  // missing row, a row that builds nothing and a missing sprite or picture font. `target` gets the taps of
  // rows whose key names its class. `text` replaces that of a label (unless empty) or a button (in GBK), and
  // is all that rich text shows; `size` is a label's box.
  static engine::Ref<engine::Node> CreateNodeByUIComponentConfig(int id, engine::Object* target,
                                                                 engine::Node* parent,
                                                                 bool addToParent = true,
                                                                 std::optional<std::string_view> text = {},
                                                                 std::optional<engine::Size> size = {});

  // Gives `node` the row's anchor and position; by id also its scale, if that shrinks it.
  static void SetNodePostion(int id, const engine::Node* parent, engine::Node* node);
  static void SetNodePostion(const UIComponentRecord& row, const engine::Node* parent, engine::Node* node);
  // The row's width and height, and its two offsets. Zero without the row.
  static engine::Size GetUISize(int id);
  static engine::Point GetUIPoint(int id);

  static void onMenuQuitGame();
};

class UIWidgetHelper {
 public:
  UIWidgetHelper() = delete;

  // Puts `node` where a widget of a layout stands. Either may be null.
  static void setNodePos(const engine::Node* widget, engine::Node* node);
};

}  // namespace game
