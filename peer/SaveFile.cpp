#include "peer/SaveFile.h"

#include <fcntl.h>
#include <unistd.h>

#include <fstream>

#include "Saved.pb.h"
#include "engine/base/Log.h"
#include "peer/World.h"

namespace peer {
namespace {

bool isWhole(const saved::Player& player) {
  const DBPlayer& record = player.record();
  return record.attributes().values_size() == PDT_COUNT && record.bags_size() == BAGTYPECOUNT &&
         record.exdata().values_size() == MaxExDataCount &&
         record.exdataflag().values_size() == PlayerState().record.exdataflag().values_size();
}

// The device number is written last, so a file that was cut short lacks it.
bool isWhole(const saved::World& saved) {
  return saved.IsInitialized() && saved.has_last_device_number() &&
         std::ranges::all_of(saved.players(), [](const saved::Player& player) { return isWhole(player); });
}

}  // namespace

void SaveFile::read(World& world) const {
  std::ifstream file(path_, std::ios::binary);
  if (!file) return;
  saved::World saved;
  if (saved.ParsePartialFromIstream(&file) && isWhole(saved)) return world.restore(saved);
  std::error_code ignored;
  std::filesystem::rename(path_, path_.string() + ".damaged", ignored);
  engine::log(engine::LogLevel::Warning, "peer", "%s is damaged; starting from the scenario", path_.c_str());
}

void SaveFile::write(const World& world) const {
  saved::World saved;
  world.save(saved);
  const std::string fresh = path_.string() + ".new";
  const int file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, S_IRUSR | S_IWUSR);
  const bool written = file >= 0 && saved.SerializePartialToFileDescriptor(file);
  const bool closed = file >= 0 && close(file) == 0;
  if (written && closed && std::rename(fresh.c_str(), path_.c_str()) == 0) return;
  engine::log(engine::LogLevel::Warning, "peer", "can't write %s", path_.c_str());
}

}  // namespace peer
