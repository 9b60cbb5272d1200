// Reads any bytes as the dictionary and as a list of digests.
#include <cstdint>
#include <cstdlib>

#include "Classes/Data/DictionaryTable.h"
#include "Classes/Data/Md5List.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  const char* bytes = reinterpret_cast<const char*>(data);
  const game::tables::DictionaryTable dictionary(bytes, size);
  const game::tables::Md5List list(bytes, size);
  if (!dictionary.errorMessage().empty() && !dictionary.records().empty()) std::abort();
  if (!list.errorMessage().empty() && !list.records().empty()) std::abort();
  return 0;
}
