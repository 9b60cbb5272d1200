/*
 * Checks each integer, text and list cell of the pack against what its column declares: a row in
 * another table, a dictionary text, a file, a handler or an index of the player. checkColumns
 * walks tables, rows and columns, and ColumnCheck picks the test by the kind of cell and then by
 * the column's target. The tests only return texts; checkColumns drops the empty ones and adds the
 * rest to the pack's report, with the place of the cell.
 */
#include <map>

#include "Classes/Data/TableHelper.h"
#include "Classes/Util/Charset.h"
#include "Classes/Util/Format.h"
#include "tools/packcheck/Pack.h"

namespace game {
namespace {

constexpr char kMapFolder[] = "scene/map/";
constexpr char kRequired[] = "a value is required";

// Each function answers what is wrong with a value; the empty text when nothing is.
class ColumnCheck {
 public:
  ColumnCheck(Pack& pack, const std::optional<HandlerKeys>& handlers) : pack_(pack), handlers_(handlers) {
    // Targets are written as member names, so this map leads from such a name to its table. Its
    // keys are views, and the names in the layouts have to outlive this object.
    for (const TableBase* table : pack.tables.all()) byMember_[table->layout().member] = table;
  }

  std::vector<std::string> faults(const TableBase& table, size_t row, const Column& column) const {
    switch (column.kind) {
      case CellKind::Integer:
        return {numberFault(column, table.cell<int>(row, column))};
      case CellKind::Text:
        return {textFault(column, table.cell<Text>(row, column))};
      case CellKind::List: {
        // Each number is tested by itself, so one cell may give several faults. An empty list
        // gives none, even in a required column.
        std::vector<std::string> all;
        for (const int number : table.cell<IntList>(row, column)) all.push_back(numberFault(column, number));
        return all;
      }
      default:
        return {};
    }
  }

 private:
  std::string numberFault(const Column& column, int number) const {
    if (column.target.empty()) return "";
    // A negative number stands for no reference, which is a fault only where the column requires
    // one.
    if (number < 0) return column.required ? kRequired : "";
    // These three targets are no tables of the set and must be caught before the lookup below,
    // where at() throws for a name that it does not know.
    if (column.target == "dictionary") return dictionaryFault(number);
    if (column.target == "exFlag") return indexFault("flags", number, int{MaxExFlagCount});
    if (column.target == "exData") return indexFault("counters", number, int{MaxExDataCount});
    return Pack::rowFault(*byMember_.at(column.target), number);
  }

  std::string textFault(const Column& column, const Text& text) const {
    if (text.empty() || text == "-1") return column.required ? kRequired : "";
    if (!isWellFormedGBK(text)) return "";  // reading the table has reported it
    // Well-formed GBK may still be UTF-8: two Chinese characters take six bytes there, which can
    // also pass for three GBK pairs.
    if (std::string fault = Pack::encodingFault(text); !fault.empty()) return fault;
    // A reference to the dictionary is judged by its row alone. It must come before the tests by
    // target, which would take it for a file name or a handler.
    if (const std::optional<int> id = TableHelper::dictionaryReference(text)) return dictionaryFault(*id);
    if (column.target == "content" && !isAscii(text)) {
      return "this text would be shown unconverted: write #{Dictionary,<id>}";
    }
    if (column.target == "file") return pack_.fileFault(text);
    if (column.target == "map") return pack_.fileFault(kMapFolder + text.str());
    if (column.target == "handler") return handlerFault(text);
    return "";
  }

  std::string dictionaryFault(int id) const {
    return pack_.hasText(id) ? "" : formatText("%s has no row %d", tables::DictionaryTable::Filename(), id);
  }

  static std::string indexFault(const char* what, int index, int count) {
    // Indexes start at 0, so with a count of 10 the last one accepted is 9. Negative ones have
    // been sorted out by numberFault.
    return index < count ? "" : formatText("%d is beyond the player's %d %s", index, count, what);
  }

  std::string handlerFault(std::string_view key) const {
    // A known set of handlers demands an exact match; without one, any text that contains "::"
    // passes.
    if (handlers_) return handlers_->contains(key) ? "" : formatText("no screen has the handler \"%s\"", key);
    return key.find("::") != std::string_view::npos ? "" : formatText("\"%s\" is not Class::method", key);
  }

  const Pack& pack_;
  const std::optional<HandlerKeys>& handlers_;
  std::map<std::string_view, const TableBase*> byMember_;
};

}  // namespace

void checkColumns(Pack& pack, const std::optional<HandlerKeys>& handlers) {
  const ColumnCheck check(pack, handlers);
  for (const TableBase* table : pack.tables.all()) {
    const TableLayout& layout = table->layout();
    for (size_t row = 0; row < table->size(); ++row) {
      for (size_t column = 0; column < layout.columns.size(); ++column) {
        for (std::string& fault : check.faults(*table, row, layout.columns[column])) {
          // Integer and text cells always answer with one entry, and that entry is empty when the
          // value is good.
          if (fault.empty()) continue;
          pack.report.broken.push_back(DataProblem::inCell(layout, table->keys()[row], column, fault));
        }
      }
    }
  }
}

}  // namespace game
