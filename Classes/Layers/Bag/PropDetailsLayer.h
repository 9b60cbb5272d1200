#pragma once

#include "Classes/Layers/Bag/PropDetails.h"
#include "Classes/Layers/Bag/UniversalPieceCounter.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {

class BagItem;

// The panel with an item's details and, for an item of the bag, the button that uses, forges or composes it.
// There is only ever one: each opening closes the last. The caller places and adds it.
class PropDetailsLayer : public engine::Layer {
 public:
  enum Row {
    kRowUse = 112,
    kRowIngredientsMissing = 113,
    kRowDescriptionTitle = 116,
    kRowAttributes = 119,
    kRowBackground = 120,
    kRowInner = 121,
    kRowDivider = 122,
    kRowDescription = 123,
    kRowName = 124,
    kRowIconFrame = 125,
    kRowLevelLine = 126,
    kRowIngredientsTitle = 127,
    kRowIngredients = 129,
    kRowClose = 135,
    kRowCompose = 136,
    kRowDropSources = 137,
    kRowExtra = 153,
  };
  static constexpr int kPriority = -7750;

  // Both give null, and only close the open panel, for null, -1 and an unknown item. The panel has its own
  // priority, whatever is asked for.
  static engine::Ref<PropDetailsLayer> create(const BagItem* cell, int priority = 0);
  static engine::Ref<PropDetailsLayer> create(int itemId, int priority = 0);
  bool init(PropDetails details);
  // The open one, or null.
  static PropDetailsLayer* getInstance();
  // Closes the open one.
  static void clear();
  // Lets a panel stand on or hang from a point, to its right or left, inside a parent of that height.
  static void placeAt(engine::Node& panel, engine::Point point, bool toTheRight, float height, float margin);

  const PropDetails& details() const { return details_; }
  void hideCloseMenu() { closeButton_->setVisible(false); }

  void onUseItemClick();
  void onDropGuidClick();
  void onCloseClick() { clear(); }

  void onEnter() override;
  bool onTouchBegan(engine::Touch& touch) override;
  void onTouchEnded(engine::Touch& touch) override;

 private:
  // A label or divider, with the height that it takes in the panel.
  struct Line {
    engine::Ref<engine::Node> node;
    float height;
  };

  static engine::Ref<PropDetailsLayer> open(PropDetails details);
  void build();
  void followModel();
  bool isPiece() const;
  bool hasButtonRow() const;
  std::vector<Line> makeLines(float width) const;
  void layOut();
  void addIconBlock();
  void addButtons();
  // Whether the player has all that the formula asks for.
  bool ShowIngreInfo(engine::Node& grid) const;
  void addUniversalPieces();
  int chosenUniversalPieces() const;
  void updateMasterPieceNum();

  void openGift();
  void ForceUseGiftItem();
  void forgeProduct();
  void compose();
  void startGame();

  const Rows rows_{this};
  PropDetails details_;
  engine::Ref<engine::Node> inner_, iconFrame_, closeButton_;
  engine::Ref<engine::Label> levelLine_;
  engine::Ref<engine::PictureItem> actionButton_;
  // Null where no universal piece can stand in.
  engine::Ref<UniversalPieceCounter> universalPieces_;
  engine::Ref<engine::Node> dropList_;
  float slide_ = 0;
};

}  // namespace game
