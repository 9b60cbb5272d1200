/*
 * Logs at most one warning for a damaged CSV file and changes no data.
 */
#include "Classes/Data/KeyedCsvTable.h"

#include "Classes/Util/Strings.h"
#include "engine/base/Log.h"

namespace game::tables {

void reportDamage(const InterDataCarrier& carrier, const char* file, size_t fieldCount) {
  if (carrier.errorLine() > 0) {
    engine::log(engine::LogLevel::Warning, "tables", "%s, line %zu: wrong quoting, so no row of it is used",
                file, carrier.errorLine());
    return;
  }
  // A short record is still used, with its lacking fields empty. A carrier with an error but no
  // error line has no records and logs nothing here.
  for (size_t row = 0; row < carrier.GetRecordCount(); ++row) {
    if (carrier.GetFieldCount(row) >= fieldCount) continue;
    engine::log(engine::LogLevel::Warning, "tables", "%s, row %d: fewer than %zu fields", file,
                Convert_Int(carrier.GetField(row, 0, "Id", false)), fieldCount);
    return;
  }
}

}  // namespace game::tables
