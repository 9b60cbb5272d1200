#pragma once

#include <vector>

#include "engine/ui/TableView.h"

namespace game {

// The help page's right side. It lists the entries' titles, then each entry in full; a tap on a title scrolls
// there.
class ContentLayer : public engine::Layer, public engine::TableSource {
 public:
  // It begins with the first category; `priority` is the page's.
  static engine::Ref<ContentLayer> create(int priority) { return engine::make<ContentLayer>(priority); }
  bool init(int priority);

  // Rows of the help table. Without any it says that nothing was found.
  void updateContent(const std::vector<int>& entryIds);
  // The offset at which that title's entry begins at the top, or the list ends.
  engine::Point getOffset(int row) const;
  void top();

  int rowCount(engine::TableView&) override { return static_cast<int>(texts_.size()); }
  engine::Size rowSize(engine::TableView& table, int row) override;
  engine::Ref<engine::TableCell> cellFor(engine::TableView& table, int row, engine::TableCell*) override;

 private:
  void reload(const std::vector<int>& entryIds);
  bool isTitle(int row) const { return row < entryCount_; }
  float heightOf(int row) const;

  engine::Ref<engine::TableView> table_;
  int entryCount_ = 0;
  // What each row shows.
  std::vector<engine::Ref<engine::Node>> texts_;
};

}  // namespace game
