// The kinds of widget that a layout file is made of.
#pragma once

#include <string_view>

#include "engine/draw/Label.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Widget.h"

namespace engine {

class ColorLayer;
class EditBox;

// "image": a picture that fills the widget. Until the widget is given a size it takes the picture's.
class ImageWidget : public Widget {
 public:
  static Ref<ImageWidget> create() { return make<ImageWidget>(); }

  const Ref<Picture>& picture() const { return picture_; }
  // Null, an empty name or a missing file shows none.
  void setPicture(Ref<Picture> picture);
  void setPicture(std::string_view file);
  // Stretches only the middle third, not the corners.
  void setSliced(bool sliced);
  void setSize(Size size) override;

 protected:
  // The picture for the state that the widget is in.
  virtual Picture* shownPicture() const { return picture_; }
  virtual Color tint() const { return color(); }
  // After a change of state, picture or size.
  void showState() override;
  // Makes `part` show `picture` over the whole widget.
  void cover(Ref<Node>& part, Picture* picture, Depth depth);

 private:
  Ref<Picture> picture_;
  Ref<Node> face_;
  bool sliced_ = false, sized_ = false;
};

// "panel": a box for other widgets, with a background colour and picture if it likes.
class PanelWidget : public ImageWidget {
 public:
  PanelWidget();
  ~PanelWidget() override;
  static Ref<PanelWidget> create() { return make<PanelWidget>(); }

  void setFill(Color color, int opacity);
  void clearFill();
  void setOpacity(int opacity) override;

  // Keeps its visible child widgets stacked from its top, each with its margin; their x stays.
  void setStacked(bool stacked);
  using ImageWidget::add;
  void add(Node* child, int z, int tag) override;
  void visit(Painter& painter) override;

 protected:
  void showState() override;

 private:
  void stack();

  Ref<ColorLayer> fill_;
  int fillOpacity_ = 0;
  bool stacked_ = false;
};

// "button": a picture for each state, and a title. Without a pressed picture it darkens under the finger,
// without a disabled one it turns grey.
class ButtonWidget : public ImageWidget {
 public:
  static Ref<ButtonWidget> create() { return make<ButtonWidget>(); }

  void setPressedPicture(Ref<Picture> picture);
  void setDisabledPicture(Ref<Picture> picture);
  const std::string& text() const;
  void setText(std::string_view text) { titleLabel().setText(text); }
  Label& titleLabel();

 protected:
  bool isControl() const override { return true; }
  Picture* shownPicture() const override;
  Color tint() const override;
  void showState() override;

 private:
  Ref<Picture> pressed_, disabled_;
  Ref<Label> title_;
};

// "check": a button that a tap checks and unchecks, before the listener hears of it.
class CheckWidget : public ButtonWidget {
 public:
  static Ref<CheckWidget> create() { return make<CheckWidget>(); }

  bool isChecked() const { return checked_; }
  void setChecked(bool checked);
  // Lies over the other pictures while it is checked.
  void setCheckedPicture(Ref<Picture> picture);

 protected:
  void clicked() override { setChecked(!checked_); }
  void showState() override;

 private:
  Ref<Picture> checkedPicture_;
  Ref<Node> mark_;
  bool checked_ = false;
};

// "label": a text. The widget is as large as the text, or wraps it in the size that it is given; its colour
// is the text's.
class LabelWidget : public Widget {
 public:
  LabelWidget();
  static Ref<LabelWidget> create() { return make<LabelWidget>(); }

  const std::string& text() const { return label_->text(); }
  void setText(std::string_view text);
  TextStyle style() const { return label_->style(); }
  void setStyle(const TextStyle& style);
  void setFont(std::string_view font);
  void setFontSize(float size);
  void setOutline(Outline outline) { label_->setOutline(outline); }
  void setAlignment(HAlign horizontal, VAlign vertical) { label_->setAlignment(horizontal, vertical); }
  void setSize(Size box) override;

 protected:
  void showState() override;

 private:
  void fitText();

  Ref<Label> label_;
};

// "input": an edit box on a picture.
class InputWidget : public ImageWidget {
 public:
  InputWidget();
  ~InputWidget() override;
  static Ref<InputWidget> create() { return make<InputWidget>(); }

  EditBox& box() const { return *box_; }
  const std::string& text() const;
  void setText(std::string_view text);

 protected:
  void showState() override;

 private:
  Ref<EditBox> box_;
};

}  // namespace engine
