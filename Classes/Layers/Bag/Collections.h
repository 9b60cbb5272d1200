// What the player has ever owned, for the two collection books. Each list is fetched once a login and grows
// with what he gains.
#pragma once

#include <functional>
#include <set>
#include <vector>

namespace game {

// Items on pages, each page in falling order of rank and then of id.
class Collection {
 public:
  virtual ~Collection() = default;

  // The page after the last stands for all of them.
  int pageCount() const { return static_cast<int>(pages_.size()); }
  // How many the tables define.
  virtual int maxCount(int page) const = 0;
  // The id of an owned item, or -1.
  int itemAt(int page, int index) const;

  // Runs `done` when the list is there: at once, or after the server's reply. One that knew nobody on this
  // connection leaves the list to be asked for again.
  void load(std::function<void()> done);
  void clearForRelogin();

 protected:
  Collection(int pages, int requestedType) : pages_(pages), requestedType_(requestedType) {}
  virtual void addItem(int itemId) = 0;
  // False for a page that does not exist, and for an item that is listed already.
  bool insert(int page, int rank, int itemId);
  bool isOn(int page, int itemPage) const;

 private:
  std::vector<std::set<std::pair<int, int>, std::greater<>>> pages_;
  int requestedType_;
  bool loaded_ = false;
};

// A page for each of the four groups; an evolved hero counts as the one he came from.
class HeroCardData : public Collection {
 public:
  static HeroCardData* GetInstance();

  // Whether he is new to the book.
  bool AddHero(int itemId);
  int maxCount(int page) const override;

 private:
  HeroCardData();
  void addItem(int itemId) override { AddHero(itemId); }
};

// A page each for weapons, armour and assist items.
class EquipData : public Collection {
 public:
  static EquipData* getInstance();

  // Whether it is new to the book.
  bool AddEquip(int itemId);
  int maxCount(int page) const override;

 private:
  EquipData();
  void addItem(int itemId) override { AddEquip(itemId); }
};

}  // namespace game
