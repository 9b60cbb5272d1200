#pragma once

#include "engine/ui/EditBox.h"
#include "engine/ui/TableView.h"

namespace game {

class HelpLayer;

// The help page's left side: a search box over the list of categories.
class CatalogLayer : public engine::Layer, public engine::TableSource {
 public:
  static constexpr engine::Size s_LayerSize{245, 380};
  static constexpr engine::Size s_CellSize{220, 60};
  // Of the picture that marks the chosen category.
  static constexpr int kSelectedTag = 12;

  // The page is to be its parent; `priority` is the page's.
  static engine::Ref<CatalogLayer> create(HelpLayer* page, int priority) {
    return engine::make<CatalogLayer>(page, priority);
  }
  bool init(HelpLayer* page, int priority);

  void search();

  int rowCount(engine::TableView&) override;
  engine::Size rowSize(engine::TableView&, int) override { return s_CellSize; }
  engine::Ref<engine::TableCell> cellFor(engine::TableView&, int row, engine::TableCell*) override;

 private:
  static void selectCell(engine::TableCell* cell, bool on);
  void choose(engine::TableCell& cell);

  HelpLayer* page_ = nullptr;
  engine::Ref<engine::TableView> table_;
  engine::Ref<engine::EditBox> searchBox_;
  int selectedRow_ = 0;
};

}  // namespace game
