#pragma once

#include <cstdlib>

namespace desktop {

// The number in an environment variable, by which a long run is asked for.
inline int numberSetting(const char* name, int fallback) {
  const char* value = std::getenv(name);
  return value ? std::atoi(value) : fallback;
}

}  // namespace desktop
