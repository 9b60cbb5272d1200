// A scrolling list that holds only the rows in its window.
#pragma once

#include <map>
#include <vector>

#include "engine/ui/ScrollView.h"

namespace engine {

class TableView;

// The node of one row. The view places its lower left corner.
class TableCell : public Node {
 public:
  static constexpr int kNoRow = -1;
  static Ref<TableCell> create() { return make<TableCell>(); }

  // The row that it shows; `kNoRow` until the view has placed it and after it has left the window.
  int row() const { return row_; }

 private:
  friend class TableView;
  int row_ = kNoRow;
};

// What a table shows. A source that is an `Object`, such as the screen itself, is held weakly, and the table
// gets no more rows once it is dead; any other must outlive the table.
class TableSource {
 public:
  virtual ~TableSource() = default;
  virtual int rowCount(TableView& table) = 0;
  virtual Size rowSize(TableView& table, int row) = 0;
  // `spare` is a cell that left the window, with all that was in it, or null; unless it is returned it is
  // dropped. The source may hand out cells that it keeps itself, or null for an empty row.
  virtual Ref<TableCell> cellFor(TableView& table, int row, TableCell* spare) = 0;
};

enum class Fill { FromTop, FromBottom };
enum Reload { ShowStart, KeepOffset };

class TableView : public ScrollView {
 public:
  // Loads the rows at once. The source may be null.
  static Ref<TableView> create(Size viewSize, TableSource* source, Direction direction = Direction::Vertical,
                               Fill fill = Fill::FromTop) {
    return make<TableView>(viewSize, source, direction, fill);
  }
  bool init(Size viewSize, TableSource* source, Direction direction = Direction::Vertical,
            Fill fill = Fill::FromTop);

  // These reload when they change something.
  void setSource(TableSource* source);
  void setDirection(Direction direction) override;
  void setSize(Size viewSize) override;

  // Asks the source for everything again; safe inside a handler of one of the cells. A kept offset is not
  // clamped.
  void reload(Reload mode = ShowStart);
  // Asks for one row's cell again, if it is in the window.
  void reloadRow(int row);

  int rowCount() const { return static_cast<int>(edges_.size()) - 1; }
  // Null for a row that is not in the window.
  TableCell* cell(int row) const;
  // The row at a point of the container; `TableCell::kNoRow` outside.
  int rowAt(Point point) const;
  // Hears of a finger that lifts on a cell without having dragged.
  void onCellTouched(Listener<TableCell&> listener) { touchListener_ = std::move(listener); }

 protected:
  void offsetChanged() override { showRows(); }
  void tapped(Touch& touch) override;
  bool hangsFromTop() const override { return fill_ == Fill::FromTop; }

 private:
  bool isHorizontal() const { return direction() == Direction::Horizontal; }
  // How far from the start of row 0 a point of the container lies.
  float distanceOf(Point point) const;
  Point originOf(int row) const;
  TableSource* source() const;
  void measureRows();
  void showRows();
  // False when the source changed the table meanwhile.
  bool showRow(int row);
  void retire(int row);

  TableSource* source_ = nullptr;
  std::optional<Weak<Object>> sourceOwner_;
  Fill fill_ = Fill::FromTop;
  // Row i reaches from edges_[i] to edges_[i + 1].
  std::vector<float> edges_{0};
  std::map<int, Ref<TableCell>> cells_;
  std::vector<Ref<TableCell>> spares_;
  // Counts the passes over the window, so that one notices another inside it.
  unsigned pass_ = 0;
  Listener<TableCell&> touchListener_;
};

}  // namespace engine
