/*
 * Turns layout JSON into a tree of widgets. `loadLayout` reads the file, `parseLayout` checks and
 * parses the text, and `readWidget` then calls itself for each child. For every object,
 * `widgetOfKind` builds the widget with what is special to its kind, and `readPlace` and
 * `readWidget` set what all kinds share. Values are fetched through `Entry`, which throws on a
 * wrong one; the single catch in `parseLayout` turns that into a log line and null.
 */
#include "engine/ui/Layout.h"

#include <rapidjson/document.h>

#include <array>
#include <optional>

#include "engine/base/DamagedFile.h"
#include "engine/base/Json.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/Widgets.h"

namespace engine {
namespace {

// Far above any real screen; they keep a damaged file from eating stack, memory or time.
constexpr size_t kMaxFileBytes = 1 << 20;
// The root has depth 1, so 64 levels are read and a widget on the 65th is refused.
constexpr int kMaxDepth = 64;
constexpr int kMaxWidgets = 4096;

struct Range {
  double least, greatest;
};
constexpr Range kPlace{-1e5, 1e5};
constexpr Range kLength{0, 1e5};
// Serves both scales and anchors, so an anchor may lie well outside its widget.
constexpr Range kFactor{-100, 100};
constexpr Range kChannel{0, 255};
constexpr Range kFontSize{1, 256};
constexpr Range kAlignment{0, 2};
constexpr float kMaxOutlineWidth = 32;

// The keys of one widget. An absent key gives nothing; one of the wrong form throws `DamagedFile`.
class Entry {
 public:
  explicit Entry(const rapidjson::Value& value) : value_(value) {
    if (!value.IsObject()) throw DamagedFile("a widget is no object");
  }

  std::string_view text(const char* key) const {
    const rapidjson::Value* value = member(key, &rapidjson::Value::IsString);
    return value ? std::string_view(value->GetString(), value->GetStringLength()) : std::string_view();
  }

  bool flag(const char* key, bool fallback) const {
    const rapidjson::Value* value = member(key, &rapidjson::Value::IsBool);
    return value ? value->GetBool() : fallback;
  }

  int integer(const char* key, int fallback) const {
    const rapidjson::Value* value = member(key, &rapidjson::Value::IsInt);
    return value ? value->GetInt() : fallback;
  }

  float number(const char* key, Range range, float fallback) const {
    const rapidjson::Value* value = member(key, &rapidjson::Value::IsNumber);
    return value ? within(key, *value, range) : fallback;
  }

  // Null when the key is absent, but a value that is no array throws.
  const rapidjson::Value* list(const char* key) const { return member(key, &rapidjson::Value::IsArray); }
  bool has(const char* key) const { return value_.HasMember(key); }
  // Never throws, so a caller can choose between two forms of the same key.
  bool hasList(const char* key) const { return has(key) && value_[key].IsArray(); }

  template <size_t kCount>
  std::optional<std::array<float, kCount>> numbers(const char* key, Range range) const {
    const rapidjson::Value* values = list(key);
    if (!values) return std::nullopt;
    // The count must match exactly: a "color" with four numbers is refused, not cut to three. This
    // also keeps the loop below within the array.
    if (values->Size() != kCount) refuse(key);
    std::array<float, kCount> result;
    for (rapidjson::SizeType i = 0; i < kCount; ++i) result[i] = within(key, (*values)[i], range);
    return result;
  }

  // Two numbers as a `Point`, `Size` or `Margin`.
  template <class Pair>
  std::optional<Pair> pair(const char* key, Range range) const {
    const auto values = numbers<2>(key, range);
    return values ? std::optional(Pair{(*values)[0], (*values)[1]}) : std::nullopt;
  }

  Ref<Picture> picture(const char* key) const { return pictures().get(text(key)); }

  // Looks at the name by hand. Through `text`, a name that is no string would call `refuse` again,
  // without end.
  [[noreturn]] void refuse(const char* key) const {
    const auto name = value_.FindMember("name");
    const bool named = name != value_.MemberEnd() && name->value.IsString();
    throw DamagedFile(std::string("wrong \"") + key + "\" in widget \"" +
                      (named ? name->value.GetString() : "") + "\"");
  }

 private:
  // The form is given as one of rapidjson's own tests. A key that is there with the value null
  // counts as the wrong form, not as absent.
  const rapidjson::Value* member(const char* key, bool (rapidjson::Value::*hasForm)() const) const {
    const auto found = value_.FindMember(key);
    if (found == value_.MemberEnd()) return nullptr;
    if (!(found->value.*hasForm)()) refuse(key);
    return &found->value;
  }

  float within(const char* key, const rapidjson::Value& value, Range range) const {
    // Elements of a list arrive here unchecked, so the form is tested again. Both limits are
    // allowed, and because the comparison is negated a NaN would be refused too.
    if (!value.IsNumber() || !(value.GetDouble() >= range.least && value.GetDouble() <= range.greatest))
      refuse(key);
    return static_cast<float>(value.GetDouble());
  }

  // Only a reference: the parsed document must outlive the entry.
  const rapidjson::Value& value_;
};

// Uses the first three numbers, so lists with a fourth for width or opacity can be passed whole.
// Fractions are cut off: 127.9 becomes 127.
Color colorOf(std::span<const float> channels) {
  return {static_cast<int>(channels[0]), static_cast<int>(channels[1]), static_cast<int>(channels[2])};
}

TextStyle styleOf(const Entry& entry) {
  TextStyle style;
  style.size = entry.number("font", kFontSize, style.size);
  if (const auto color = entry.numbers<3>("color", kChannel)) style.color = colorOf(*color);
  if (const auto outline = entry.numbers<4>("outline", kChannel)) {
    style.outline = {colorOf(*outline), outline->back()};
    // The fourth number has so far passed only the channel range up to 255, so a width of 40 gets
    // this far and is refused here.
    if (style.outline.width > kMaxOutlineWidth) entry.refuse("outline");
  }
  if (const auto align = entry.numbers<2>("align", kAlignment)) {
    // The range has been checked, so the cast yields 0, 1 or 2; 1.5 counts as 1.
    style.hAlign = static_cast<HAlign>(static_cast<int>(align->front()));
    style.vAlign = static_cast<VAlign>(static_cast<int>(align->back()));
  }
  return style;
}

// The common start of all kinds except labels.
template <class Kind>
Ref<Kind> pictured(const Entry& entry) {
  Ref<Kind> widget = Kind::create();
  widget->setSliced(entry.flag("slice", false));
  widget->setPicture(entry.picture("image"));
  return widget;
}

Ref<Widget> panelOf(const Entry& entry) {
  const Ref<PanelWidget> panel = pictured<PanelWidget>(entry);
  if (const auto fill = entry.numbers<4>("fill", kChannel))
    panel->setFill(colorOf(*fill), static_cast<int>(fill->back()));
  // Only checks the word. The stacking itself is switched in `readWidget`, once the children are
  // there.
  if (entry.has("arrange") && entry.text("arrange") != "vertical") entry.refuse("arrange");
  return panel;
}

template <class Kind>
Ref<Kind> buttonOf(const Entry& entry) {
  Ref<Kind> button = pictured<Kind>(entry);
  button->setPressedPicture(entry.picture("pressed"));
  button->setDisabledPicture(entry.picture("disabled"));
  // With neither key the title keeps the style it was created with, and "color", "align" and
  // "outline" are not looked at.
  if (entry.has("text") || entry.has("font")) {
    button->titleLabel().setStyle(styleOf(entry));
    button->setText(entry.text("text"));
  }
  return button;
}

Ref<Widget> checkOf(const Entry& entry) {
  const Ref<CheckWidget> check = buttonOf<CheckWidget>(entry);
  check->setCheckedPicture(entry.picture("checked"));
  return check;
}

Ref<Widget> labelOf(const Entry& entry) {
  const Ref<LabelWidget> label = LabelWidget::create();
  label->setStyle(styleOf(entry));
  label->setText(entry.text("text"));
  return label;
}

Ref<Widget> inputOf(const Entry& entry) {
  const Ref<InputWidget> input = pictured<InputWidget>(entry);
  // The style belongs to the edit box inside the widget, while the text goes through the widget
  // itself.
  input->box().setStyle(styleOf(entry));
  input->setText(entry.text("text"));
  return input;
}

Ref<Widget> widgetOfKind(const Entry& entry) {
  const std::string_view kind = entry.text("kind");
  if (kind == "panel") return panelOf(entry);
  if (kind == "image") return pictured<ImageWidget>(entry);
  if (kind == "button") return buttonOf<ButtonWidget>(entry);
  if (kind == "check") return checkOf(entry);
  if (kind == "label") return labelOf(entry);
  if (kind == "input") return inputOf(entry);
  // An absent kind reads as empty text and ends here as well. `refuse` does not return, so no
  // value is needed after it.
  entry.refuse("kind");
}

void readPlace(const Entry& entry, Widget& widget) {
  // Without the key the widget keeps the size it has from its creation. The anchor below is kept
  // in the same way, whereas position, margin, z and scale get fixed defaults.
  if (const auto size = entry.pair<Size>("size", kLength)) widget.setSize(*size);
  widget.setPosition(entry.pair<Point>("at", kPlace).value_or(Point()));
  widget.setAnchor(entry.pair<Point>("anchor", kFactor).value_or(widget.anchor()));
  widget.setMargin(entry.pair<Widget::Margin>("margin", kPlace).value_or(Widget::Margin()));
  widget.setZ(entry.integer("z", 0));
  // One number scales both axes. Anything that is not a list goes this way too, so a string is
  // refused by `number`.
  if (!entry.hasList("scale")) return widget.setScale(entry.number("scale", kFactor, 1));
  // Cannot be empty: the key is known to hold a list, and a wrong count throws.
  const Point scale = *entry.pair<Point>("scale", kFactor);
  widget.setScale(scale.x, scale.y);
}

Ref<Widget> readWidget(const Entry& entry, int depth, int& widgetCount) {
  // The count is shared by the whole tree through the reference. It is checked before anything is
  // built, so widget 4097 is never created.
  if (depth > kMaxDepth || ++widgetCount > kMaxWidgets)
    throw DamagedFile("too many widgets, or nested too deep");
  const Ref<Widget> widget = widgetOfKind(entry);
  readPlace(entry, *widget);
  widget->setName(entry.text("name"));
  widget->setTag(entry.integer("tag", Node::kNoTag));
  widget->setVisible(entry.flag("visible", true));
  widget->setEnabled(entry.flag("enabled", true));
  widget->setTouchable(entry.flag("touchable", true));
  // Each child is complete, with its own children, before it is added, and children are added in
  // the order of the file.
  if (const rapidjson::Value* children = entry.list("children"))
    for (const rapidjson::Value& child : children->GetArray())
      widget->add(readWidget(Entry(child), depth + 1, widgetCount));
  // Comes after the loop, so the panel already has all its children when stacking is set.
  if (PanelWidget* panel = as<PanelWidget>(widget)) panel->setStacked(entry.has("arrange"));
  return widget;
}

}  // namespace

Ref<Widget> parseLayout(std::string_view json, std::string_view name) {
  try {
    // Checked before the text is copied and parsed.
    if (json.size() > kMaxFileBytes) throw DamagedFile("too large");
    rapidjson::Document document;
    if (const auto fault = parseJson(std::string(json), document)) throw DamagedFile(*fault);
    int widgetCount = 0;
    return readWidget(Entry(document), 1, widgetCount);
  } catch (const DamagedFile& damage) {
    // A fault at any depth ends the whole layout: the widgets built so far are released on the way
    // here, and no partial tree is returned.
    reportBadFile(name, std::string("damaged layout: ") + damage.what());
    return nullptr;
  }
}

Ref<Widget> loadLayout(std::string_view file) {
  // A file that cannot be read is logged here, a damaged one in `parseLayout`, so each failure
  // gives one line.
  if (const std::optional<std::string> json = files().read(file)) return parseLayout(*json, file);
  reportBadFile(file, "missing layout");
  return nullptr;
}

}  // namespace engine
