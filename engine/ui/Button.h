#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Label.h"
#include "engine/draw/NineSlice.h"
#include "engine/ui/ClickSound.h"
#include "engine/ui/Composite.h"
#include "engine/ui/Listener.h"

namespace engine {

// A title on a stretched background that takes its own fingers. It fits its picture and title until it is
// given a size. What a state lacks is taken from the normal one.
class Button : public Composite {
 public:
  enum State { Normal, Highlighted, Disabled };
  // Bits of a mask. A press ends with `Release` (lifted inside), with `Cancel`, or outside after `DragOut`.
  enum Event { Press = 1, DragOut = 16, Release = 32, Cancel = 128 };
  static constexpr int kAllEvents = Press | DragOut | Release | Cancel;
  // Takes `(Button&, int event)`, or nothing.
  using Handler = Listener<Button&, int>;

  Button();
  // Never null. Title and background may be empty.
  static Ref<Button> create(std::string_view title = {}, std::string_view background = {},
                            const TextStyle& style = {});
  using Composite::init;
  bool init(std::string_view title, std::string_view background, const TextStyle& style = {});

  // Handlers run in the order they were added. One with a key that is already there for an event does not
  // run a second time for it.
  void on(int events, Handler handler, std::string_view key = {});
  // Does what these events do without a finger: `Release` sounds the click, then the handlers run.
  void send(Event event);
  int soundId() const { return soundId_; }
  void setSoundId(int id) { soundId_ = id; }

  // The title that is shown now.
  const std::string& title() const { return label_->text(); }
  void setTitle(std::string_view title, State state = Normal);
  void setTitleColor(Color color, State state = Normal);
  void setTitleStyle(const TextStyle& style);
  // Its text and colour follow the state: set them through the button.
  Label& titleLabel() const { return *label_; }
  // Null when the state has none of its own.
  NineSlice* background(State state = Normal) const { return faces_[state].background; }
  void setBackground(NineSlice* background, State state = Normal);
  void setBackground(std::string_view file, State state = Normal);

  // The preferred size, taken exactly.
  void setSize(Size size) override;
  // Tints the normal and highlighted backgrounds.
  void setColor(Color color) override;
  void setZoomOnPress(bool zoom) { zoomOnPress_ = zoom; }

  State state() const;
  bool isEnabled() const { return enabled_; }
  void setEnabled(bool enabled);
  // Keeps the highlighted look without a finger, as of a chosen tab.
  void setHighlighted(bool highlighted);

  void onExit() override;
  bool onTouchBegan(Touch& touch) override;
  void onTouchMoved(Touch& touch) override;
  void onTouchEnded(Touch& touch) override;
  void onTouchCancelled(Touch& touch) override;
  void onScrollBegan(Node& view, Touch& touch) override;

 private:
  struct Face {
    Ref<NineSlice> background;
    std::optional<std::string> title;
    std::optional<Color> titleColor;
  };
  struct Binding {
    int events;
    Handler handler;
    std::string key;
  };

  void cancelPress();
  void setPushed(bool pushed);
  void showState();
  Size fittingSize() const;

  std::array<Face, 3> faces_;
  Ref<Label> label_;
  std::vector<Binding> bindings_;
  std::optional<Size> preferredSize_;
  std::optional<int> finger_;
  // The scale to return to, while the button is zoomed.
  std::optional<Point> restingScale_;
  int soundId_ = kNoSound;
  bool enabled_ = true, pushed_ = false, highlighted_ = false, zoomOnPress_ = true;
};

}  // namespace engine
