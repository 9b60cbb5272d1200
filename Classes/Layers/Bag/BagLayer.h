#pragma once

#include <map>

#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/PlayerItems.h"
#include "engine/draw/GlyphLabel.h"

namespace game {

// The bag screen: a tab for heroes, items, equipment and souls, each a grid of cells. A tap on a cell shows
// what it holds, or sells or decomposes that while the screen is in such a mode.
class BagLayer : public engine::Layer {
 public:
  enum Row {
    kRowBackground = 101,
    kRowHeroTab = 102,
    kRowItemTab = 103,
    kRowEquipmentTab = 104,
    kRowSoulTab = 105,
    kRowSell = 106,
    kRowSort = 107,
    kRowClose = 108,
    kRowDecompose = 110,
  };
  enum Mode { kBrowse = 1, kSell = 2, kDecompose = 3 };

  // It hides the head-up buttons and has priorities of its own, whatever is asked for. The caller adds it at
  // scene_tag::kBag.
  static engine::Ref<BagLayer> create(int bagType, int priority = 0);
  bool init(int bagType);
  // The running scene's bag screen, or null.
  static BagLayer* shown();

  // Shows that bag, or the one in view again; a stale bag is fetched first.
  void reset(int bagType);
  void reset();
  void setCloseCallback(std::function<void()> run) { onClose_ = std::move(run); }

  Mode mode() const { return mode_; }
  ListView& grid() const { return *grid_; }
  // Null for one that is not in the window.
  BagItem* cellAt(int position) const;
  // What so many of an item sell for; negative for one that may not be sold.
  static int _getSellPrice(int itemId, int level, int count) { return sellPriceOf(itemId, level, count); }

  void onCategroyClick(engine::ToggleItem& tab);
  void onSellClick();
  void onDecompositionClick();
  void onSortClick();
  void onCloseClick();
  void onBagItemClick(const BagItem& cell);

  bool onTouchBegan(engine::Touch& touch) override;
  void onTouchMoved(engine::Touch&) override;
  void onTouchEnded(engine::Touch& touch) override;

 private:
  struct Place {
    int bag, slot;
  };

  void addTabs();
  void addGrid();
  void addButtons();
  void addCounter();
  void showTab(int bagType);
  void reloadBag(int bagType);
  void listPlaces(int bagType);
  int cellCount() const;
  void fillCell(engine::Node& entry, int position);
  void setMode(Mode mode);
  void choose(const BagItem& cell);

  void browse(const BagItem& cell);
  void showDetails(const BagItem& cell, int itemType);
  void placeBeside(engine::Node& panel, engine::Point touch) const;
  void offerSpace(int bagType, int lastSlot) const;
  void sell(const BagItem& cell);
  void askToDecompose(const BagItem& cell);
  void DoDecomposition(int64_t heroUuid);
  bool isOnItemOrButton(engine::Point point) const;

  const Rows rows_{this};
  engine::Ref<engine::Menu> tabs_, buttons_;
  engine::Ref<engine::ToggleItem> sellToggle_, decomposeToggle_;
  engine::Ref<ListView> grid_;
  engine::Ref<engine::GlyphLabel> counter_;
  // The bag that was asked for last, and the one whose cells are shown.
  int wantedBag_ = -1, bagType_ = -1;
  Mode mode_ = kBrowse;
  // What the cells show, up to the last open slot: items first.
  std::vector<Place> places_;
  // Heroes in the line-up, who come before those of the hero bag.
  int lineUpCount_ = 0;
  // How far each bag is scrolled, and which item was last chosen in it, by bag type.
  std::map<int, engine::Point> offsets_;
  std::map<int, int64_t> chosen_;
  // How often the finger that is down has moved; -1 for one that landed beside the grid.
  int moves_ = -1;
  std::function<void()> onClose_;
};

}  // namespace game
