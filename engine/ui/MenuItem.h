// The things that a menu offers: a picture, a text, a switch.
#pragma once

#include <string_view>
#include <vector>

#include "engine/ui/ClickSound.h"
#include "engine/ui/Composite.h"
#include "engine/ui/Listener.h"

namespace engine {

class Label;

// Takes fingers only as a child of a `Menu`.
class MenuItem : public Composite {
 public:
  // Takes the item as `Node& sender`, or nothing.
  using Handler = Listener<Node&>;

  void setHandler(Handler handler) { handler_ = std::move(handler); }
  int soundId() const { return soundId_; }
  void setSoundId(int id) { soundId_ = id; }
  bool isEnabled() const { return enabled_; }
  virtual void setEnabled(bool enabled);
  // Tints all parts.
  void setColor(Color color) override;

  // What a tap does: runs the handler, then sounds the click. Nothing while disabled.
  virtual void activate();
  // Show and end the pressed look. Code may call them too; an override calls the base.
  virtual void selected();
  virtual void unselected();
  bool isSelected() const { return selected_; }

  void onExit() override;

 protected:
  // The item was selected, unselected, enabled or disabled.
  virtual void showState() {}

 private:
  void leaveFinger();

  Handler handler_;
  int soundId_ = kNoSound;
  bool enabled_ = true, selected_ = false;
};

// An item with a picture for each state, as large as the normal one, which also stands in for those that
// are absent. Without any it is an invisible area of the size that it is given.
class PictureItem : public MenuItem {
 public:
  // Never null: an empty name or a missing file leaves that picture out.
  static Ref<PictureItem> create(Handler handler = {});
  static Ref<PictureItem> create(std::string_view normal, std::string_view selected, Handler handler = {});
  static Ref<PictureItem> create(Node* normal, Node* selected, Handler handler = {});
  using MenuItem::init;
  bool init(std::string_view normal, std::string_view selected, Handler handler = {});
  bool init(Node* normal, Node* selected, Handler handler = {});

  // All may be null.
  Node* normalPicture() const { return normal_; }
  Node* selectedPicture() const { return selected_; }
  void setNormalPicture(Node* picture);
  void setSelectedPicture(Node* picture);
  void setDisabledPicture(Node* picture);

 protected:
  void showState() override;

 private:
  void setPicture(Ref<Node>& slot, Node* picture);

  Ref<Node> normal_, selected_, disabled_;
};

// A line of text that swells while it is pressed. Its colour is the text's.
class TextItem : public MenuItem {
 public:
  TextItem();
  ~TextItem() override;
  static Ref<TextItem> create(std::string_view text, Handler handler = {});
  bool init(std::string_view text, Handler handler = {});

  const std::string& text() const;
  void setText(std::string_view text);
  void setFontSize(float size);

 protected:
  void showState() override;

 private:
  void fitText();

  Ref<Label> label_;
};

// Shows one of several items. A tap first turns to the next, then runs the handler, which reads the new
// index.
class ToggleItem : public MenuItem {
 public:
  static Ref<ToggleItem> create(const std::vector<Ref<MenuItem>>& items = {}, Handler handler = {});
  using MenuItem::init;
  bool init(const std::vector<Ref<MenuItem>>& items, Handler handler = {});

  void addItem(MenuItem* item);
  // Null for an index that no item has.
  MenuItem* item(int index) const;
  int index() const { return index_; }
  // Runs no handler; an index that no item has changes nothing.
  void setIndex(int index);

  void activate() override;

 protected:
  void showState() override;

 private:
  std::vector<Ref<MenuItem>> items_;
  int index_ = 0;
};

}  // namespace engine
