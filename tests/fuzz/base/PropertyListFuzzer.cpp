// Whatever is read as a property list can be asked for anything, and reads the same after being written.
#include <cstdlib>

#include "engine/base/PropertyList.h"

namespace {

void askForAll(const engine::Property& value) {
  value.integer();
  value.flag();
  for (const std::string& key : value.keys())
    if (!value[key]) std::abort();
  for (const engine::Property& item : value.items()) askForAll(item);
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  using engine::Property;
  const std::optional<Property> list = Property::parse({reinterpret_cast<const char*>(data), size});
  if (!list) return 0;
  askForAll(*list);
  if (Property::parse(list->toXml()) != list) std::abort();
  return 0;
}
