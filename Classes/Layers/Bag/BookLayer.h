// The system menu's two collection books.
#pragma once

#include <map>

#include "Classes/Layers/Bag/Collections.h"
#include "Classes/Layers/Common/Dialogs/MenuBaseLayer.h"
#include "Classes/Layers/Common/Toolkit/ListView.h"

namespace game {

// A grid of what the player has owned, followed by a placeholder for each entry that he has not. A tab
// narrows it to one page of the collection, and a second tap on that tab widens it to all again.
class BookLayer : public MenuBaseLayer {
 public:
  enum Row {
    kRowWeiTab = 5040,
    kRowShuTab = 5041,
    kRowWuTab = 5042,
    kRowWarlordsTab = 5043,
    kRowFirstEquipmentTab = 5046,
  };
  static constexpr int COLS = 6;

  void onMenuClick(int tab);
  // Null until the collection has come.
  ListView* grid() const { return grid_; }

 protected:
  void initBook(int priority, Collection& collection, int firstTabRow, int placeholderId);
  virtual void showEntry(int itemId, int index) = 0;

 private:
  void fetch();
  void addGrid();
  void updateTableView();
  void fillCell(engine::Node& entry, int index) const;
  void onCellTapped(int index);

  Collection* collection_ = nullptr;
  std::vector<engine::Ref<engine::ToggleItem>> tabs_;
  engine::Ref<ListView> grid_;
  int tab_ = 0, cellCount_ = 0, selected_ = -1;
  int placeholderId_ = -1;
  // How far each tab's page is scrolled.
  std::map<int, engine::Point> offsets_;
};

class HeroBookLayer : public BookLayer {
 public:
  static engine::Ref<HeroBookLayer> create(int priority) { return engine::make<HeroBookLayer>(priority); }
  bool init(int priority) override;

 private:
  void showEntry(int itemId, int index) override;
};

class EquipBookLayer : public BookLayer {
 public:
  static engine::Ref<EquipBookLayer> create(int priority) { return engine::make<EquipBookLayer>(priority); }
  bool init(int priority) override;

 private:
  void showEntry(int itemId, int index) override;
};

}  // namespace game
