/*
 * Passes the text to the engine's log with its length, so it needs no closing null.
 */
#include "Classes/Core/InfoLog.h"

#include <unistd.h>

#include "engine/base/Log.h"

namespace game {

void logInfo(std::string_view text) {
  engine::log(engine::LogLevel::Info, "qelvor info", " [tid:%d]%.*s", gettid(), static_cast<int>(text.size()),
              text.data());
}

}  // namespace game
