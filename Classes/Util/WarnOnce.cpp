#include "Classes/Util/WarnOnce.h"

#include <mutex>
#include <unordered_set>

#include "engine/base/Log.h"

namespace game {

void warnOnce(const char* tag, const std::string& text) {
  // Ids that a server sends end up in these texts, so the memory of them is bounded.
  constexpr size_t kMostRemembered = 10000;
  static std::mutex mutex;
  static std::unordered_set<std::string> logged;
  {
    const std::lock_guard lock(mutex);
    if (logged.size() >= kMostRemembered) logged.clear();
    if (!logged.insert(text).second) return;
  }
  engine::log(engine::LogLevel::Warning, tag, "%s", text.c_str());
}

}  // namespace game
