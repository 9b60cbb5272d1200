#pragma once

#include <functional>

#include "engine/ui/TableView.h"

namespace game {

// A scrolling list or grid of equal entries, of which only those in the window exist.
//
//   list_ = ListView::create({.size = {600, 400}, .entrySize = {600, 90}, .priority = priority},
//                            [this] { return std::ssize(mails_); },
//                            [this](Node& entry, int index) { rows_.add(kTitle, &entry, {.text = ...}); });
//   addAt(*panel, list_, panel->size().center());
//
// Controls in an entry need no priority of their own: they get the list's `priority`, and the list scrolls
// one ahead of it, so that a drag may begin on a button.
class ListView : public engine::TableView, public engine::TableSource {
 public:
  struct Shape {
    engine::Size size, entrySize;
    int priority = 0;
    engine::Direction direction = engine::Direction::Vertical;
    // How many entries stand side by side; in a horizontal list, above each other.
    int across = 1;
  };
  using Count = std::function<int()>;
  // Builds into an empty node of the entry's size. The index is below the count of that moment.
  using FillEntry = std::function<void(engine::Node& entry, int index)>;

  static engine::Ref<ListView> create(const Shape& shape, Count count, FillEntry fill) {
    return engine::make<ListView>(shape, std::move(count), std::move(fill));
  }
  bool init(const Shape& shape, Count count, FillEntry fill);

  // Builds the entries again and stays where it is, as far as the list still reaches. `reload` shows the
  // start.
  void refresh();
  void refreshEntry(int index) { reloadRow(index / shape_.across); }
  // Brings that entry to the start of the window, or as near as the list allows.
  void scrollTo(int index);
  // Null for one that is not in the window.
  engine::Node* entry(int index) const;
  // Hears of a tap on an entry, but not of one on a button or menu item in it.
  void onEntryTapped(std::function<void(int index)> listener) { onTap_ = std::move(listener); }
  // That node, which the caller has placed, shows only while the list has no entries.
  void setEmptyHint(engine::Node* hint);

  using TableView::rowCount;
  int rowCount(TableView&) override;
  engine::Size rowSize(TableView&, int row) override;
  engine::Ref<engine::TableCell> cellFor(TableView&, int row, engine::TableCell* spare) override;

 protected:
  void tapped(engine::Touch& touch) override;

 private:
  bool isVertical() const { return shape_.direction != engine::Direction::Horizontal; }
  // From the start of the list to the start of the window.
  float travelled() const;
  void travelTo(float distance);

  Shape shape_;
  Count count_;
  FillEntry fill_;
  std::function<void(int)> onTap_;
  engine::Ref<engine::Node> emptyHint_;
};

}  // namespace game
