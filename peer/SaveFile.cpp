/*
 * Loads a world from a protobuf file and stores it back. Reading touches the world only after the
 * whole message has passed the checks, so a damaged file can't leave it half restored. Writing
 * serialises the complete world each time.
 */
#include "peer/SaveFile.h"

#include <fstream>
#include <stdexcept>

#include "Saved.pb.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "peer/World.h"

namespace peer {
namespace {

constexpr bool kOwnerOnly = true;

// PlayerState sets attributes and extra data by index without a range check, so a record with too
// few entries must not get through. The number of flag entries is taken from a fresh player.
bool isWhole(const saved::Player& player) {
  const DBPlayer& record = player.record();
  return record.attributes().values_size() == PDT_COUNT && record.bags_size() == BAGTYPECOUNT &&
         record.exdata().values_size() == MaxExDataCount &&
         record.exdataflag().values_size() == PlayerState().record.exdataflag().values_size();
}

// The device number is written after the players and accounts, so a file that was cut among them lacks it.
bool isWhole(const saved::World& saved) {
  // The partial parse accepts a message that lacks required fields; IsInitialized finds them.
  return saved.IsInitialized() && saved.has_last_device_number() &&
         std::ranges::all_of(saved.players(), [](const saved::Player& player) { return isWhole(player); });
}

}  // namespace

void SaveFile::read(World& world) const {
  std::ifstream file(path_, std::ios::binary);
  std::error_code ignored;
  if (!file) {
    // The next saving would replace it.
    if (std::filesystem::exists(std::filesystem::symlink_status(path_, ignored)))
      throw std::runtime_error("can't open the saved game " + path_.string() + "; is it yours to read?");
    return;
  }
  saved::World saved;
  if (saved.ParsePartialFromIstream(&file) && isWhole(saved)) return world.restore(saved);
  // Moved away, or the next write would replace it. A failed move is ignored.
  std::filesystem::rename(path_, path_.string() + ".damaged", ignored);
  engine::log(engine::LogLevel::Warning, "peer", "%s is damaged; starting from the scenario", path_.c_str());
}

void SaveFile::write(const World& world) const {
  saved::World saved;
  world.save(saved);
  if (engine::files().write(std::filesystem::absolute(path_).string(), saved.SerializePartialAsString(),
                            kOwnerOnly))
    return;
  engine::log(engine::LogLevel::Warning, "peer", "can't write %s", path_.c_str());
}

}  // namespace peer
