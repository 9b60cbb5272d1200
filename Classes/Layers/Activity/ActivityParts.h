// What several pages of the activity centre do alike.
#pragma once

#include <functional>

#include "Classes/Layers/Common/Items/FlyItemGroup.h"
#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"

namespace game {

// A card turns in one second; `showFace` runs when it stands on edge.
engine::Action turnCardAction(std::function<void()> showFace);

// A card that lies face down until it is turned to show an item.
class ActivityCard : public engine::Node {
 public:
  static constexpr int kFaceDown = -1;

  // A card that is face up stays as it is.
  void turnCard(int itemId);
  // The player's own picks stand out from the cards that he has missed.
  void setUserCard(bool own) { userCard_ = own; }
  bool isShowCard() const { return itemId_ >= 0; }
  int getItemId() const { return itemId_; }

 protected:
  // Builds the face into the empty card.
  virtual void createItem() = 0;

  int itemId_ = kFaceDown;
  bool userCard_ = true;
};

// A widget that is off is dim and takes no taps.
void switchWidget(engine::Widget& widget, bool on);

// Puts a dictionary text at the top of a label's box.
void setDescription(LayoutLayer& layout, std::string_view labelName, int textId);

// Adds the node to the layout where that widget stands, in place of the widget.
void replaceWidget(LayoutLayer& layout, std::string_view name, engine::Node* node);

// The activities share the group 0; goods have that of their key.
FlyItemGroup& flyingGroup(int number = 0);
// Makes the item the group's only one. It will fly from where `source` stands when `flyGroup` is called.
void readyToFly(int itemId, engine::Node* source, int group = 0);
void flyGroup(int group = 0);

}  // namespace game
