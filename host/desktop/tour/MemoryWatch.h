#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace desktop {

// Tells whether memory grows in a long run, from measures that are all taken on the same screen.
class MemoryWatch {
 public:
  // Counts the living objects, except for pictures, and the heap in use, and says what it has found. Only the
  // build with the sanitizers counts objects.
  std::string measure();
  // What has grown too much from the second third of the run to the last; the first is for the caches to
  // fill. Nothing in a run that is too short to tell.
  std::optional<std::string> growth() const;

 private:
  std::string grownClasses() const;

  std::vector<int64_t> objects_, kilobytes_;
  std::map<std::string, std::vector<int64_t>> objectsByClass_;
};

}  // namespace desktop
