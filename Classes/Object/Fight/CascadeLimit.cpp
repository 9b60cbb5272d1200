/*
 * Warns about a cut chain of buffs just once per limit object, however many runs are refused after
 * that.
 */
#include "Classes/Object/Fight/CascadeLimit.h"

#include <utility>

#include "engine/base/Log.h"

namespace game {

void CascadeLimit::report(int buffId) {
  if (std::exchange(reported_, true)) return;
  engine::log(engine::LogLevel::Warning, "fight",
              "Buff.txt row %d is part of a chain of buffs that never ends; it was cut short", buffId);
}

}  // namespace game
