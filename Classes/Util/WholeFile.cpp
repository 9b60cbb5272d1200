#include "Classes/Util/WholeFile.h"

#include "engine/base/Files.h"

namespace game {

std::optional<std::string> loadWholeFile(const std::string& name) { return engine::files().read(name); }

}  // namespace game
