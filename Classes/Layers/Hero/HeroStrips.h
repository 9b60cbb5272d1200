// The three strips that can lie at the foot of a hero's detail card.
#pragma once

#include <string>
#include <vector>

#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/Hero/HeroSelectLayer.h"

namespace game {

// A row of cells to scroll through, of which the one last tapped stands a little higher. It is a child of its
// card, and also carries the card's close button.
class HeroStrip : public engine::Layer {
 public:
  enum Row {
    kGround = 226,
    kRelationsGround = 8208,
    kClose = 232,
    kSkillsTabOpen = 8069,
    kSkillsTab = 2000,
    kRelationsTabOpen = 8073,
    kRelationsTab = 2001,
    kFirstSlotTab = 8070,
    kSkillCell = 300,
    kIconHolder = 8068,
    kLock = 284,
    kNothingFits = 62308,
  };

  HeroSelectLayer& card() const { return *card_; }
  // What a tap on that cell does.
  void touchCell(int index);
  // Shows the card's hero as he is now, and stays where it is.
  void followModel();

 protected:
  // Builds the ground with the list on it.
  void build(HeroSelectLayer& card, int groundRow, float width);
  engine::Node& addCloseButton();

  virtual int cellCount() const = 0;
  // Reads again what the cells stand for, and gives the raised one's new place.
  virtual int relist(int raised) { return raised; }
  // The cell's own ground with all that is on it; null for an empty cell.
  virtual engine::Ref<engine::Node> createCell(int index) const = 0;
  virtual void choose(int index) = 0;

  const Rows rows_{this};
  engine::Ref<engine::Node> ground_;

 private:
  void moveCell(int index, float y);

  HeroSelectLayer* card_ = nullptr;
  engine::Ref<ListView> list_;
  int raised_ = -1;
};

// The hero's skills.
class Magic_Friend : public HeroStrip {
 public:
  static engine::Ref<Magic_Friend> create(HeroSelectLayer& card) { return engine::make<Magic_Friend>(card); }
  bool init(HeroSelectLayer& card);

 private:
  int cellCount() const override;
  engine::Ref<engine::Node> createCell(int index) const override;
  void choose(int index) override;
};

// His relations; those that don't hold are locked.
class FriendLayer : public HeroStrip {
 public:
  static engine::Ref<FriendLayer> create(HeroSelectLayer& card) { return engine::make<FriendLayer>(card); }
  bool init(HeroSelectLayer& card);

 private:
  int cellCount() const override { return static_cast<int>(relations_.size()); }
  engine::Ref<engine::Node> createCell(int index) const override;
  void choose(int index) override;

  std::vector<int> relations_;
};

// The pieces of one kind that he could wear: the free ones, then those that are worn.
class Equip : public HeroStrip {
 public:
  static engine::Ref<Equip> create(HeroSelectLayer& card, ItemType kind) {
    return engine::make<Equip>(card, kind);
  }
  bool init(HeroSelectLayer& card, ItemType kind);

  bool isEmpty() const { return pieces_.empty(); }
  bool hasFreePiece() const { return hasFreePiece_; }

 private:
  void listPieces();
  int cellCount() const override { return static_cast<int>(pieces_.size()); }
  int relist(int raised) override;
  engine::Ref<engine::Node> createCell(int index) const override;
  void choose(int index) override;

  ItemType kind_ = WEAPON;
  std::vector<uint64_t> pieces_;
  bool hasFreePiece_ = false;
};

}  // namespace game
