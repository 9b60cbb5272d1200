#pragma once

#include <array>
#include <functional>
#include <vector>

#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "DataContract.pb.h"

namespace game {

class BagItem;

// The pop-up in which the player marks one or several heroes of a list. It stands in the centre of the screen
// and works on copies, so the bags may change while it is open.
class SelectHeroLayer : public engine::Layer {
 public:
  using Heroes = std::vector<DBItem>;
  // Gets the marked heroes in the order of the list.
  using OkCallback = std::function<void(const Heroes& marked)>;
  // May add to a hero's cell, whenever that is built.
  using CellCallback = std::function<void(BagItem& cell, const DBItem& hero)>;

  static engine::Ref<SelectHeroLayer> create(Heroes heroes, const Heroes& marked, int max, int priority) {
    return engine::make<SelectHeroLayer>(std::move(heroes), marked, max, priority);
  }
  // A choice of one; `marked` may be null.
  static engine::Ref<SelectHeroLayer> create(Heroes heroes, const DBItem* marked, int priority) {
    return create(std::move(heroes), marked ? Heroes{*marked} : Heroes{}, 1, priority);
  }
  bool init(Heroes heroes, const Heroes& marked, int max, int priority);

  void setOkCallback(OkCallback callback) { onOk_ = std::move(callback); }
  void setHandleCellCallback(CellCallback callback);
  void reloadTableView();

 private:
  static constexpr int kColumns = 3;

  static int getDataSourceIndex(int column, int row) { return column + row * kColumns; }
  void addColumn(engine::Node& panel, int column);
  void fillCell(engine::Node& entry, int index);
  void followScroll(const engine::ScrollView& leader);
  void toggleMark(int index);
  void redraw(int index) { views_[index % kColumns]->refreshEntry(index / kColumns); }
  void confirm();

  Heroes heroes_;
  // Indices into `heroes_`.
  std::vector<int> marked_;
  int max_ = 1;
  OkCallback onOk_;
  CellCallback onCell_;
  std::array<engine::Ref<ListView>, kColumns> views_;
};

}  // namespace game
