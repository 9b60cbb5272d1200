/*
 * Loads the numbered texts from CSV, with blanks around fields kept. Damage is logged before the
 * records are filled, and a short record is still stored, its lacking fields empty.
 */
#include "Classes/Data/DictionaryTable.h"

#include "Classes/Util/Strings.h"

namespace game::tables {
namespace {

enum Field { kId, kText, kFieldCount };

}  // namespace

DictionaryTable::DictionaryTable(const char* data, size_t size) {
  const InterDataCarrier carrier(data, size, Filename(), false);
  reportDamage(carrier, Filename(), kFieldCount);
  fill(carrier, [&](size_t row) {
    return DictionaryTableRecord{Convert_Int(carrier.GetField(row, kId, "Id", false)),
                                 carrier.GetField(row, kText, "Text", true)};
  });
}

}  // namespace game::tables
