#pragma once

#include <functional>
#include <map>

#include "engine/media/SkeletonAtlas.h"
#include "engine/media/SkeletonFile.h"

namespace engine {

// A skeleton with its pictures. It never changes, so any number of nodes share it, and keep it alive.
class SkeletonData : public Object {
 public:
  // Both give null, and one warning in the log, for a missing or damaged file, also for one that names a
  // region which the atlas lacks. A null atlas gives null.
  static Ref<SkeletonData> read(std::string_view name, Ref<SkeletonAtlas> atlas);
  static Ref<SkeletonData> create(SkeletonFile file, Ref<SkeletonAtlas> atlas);

  const SkeletonFile& file() const { return file_; }
  const SkeletonAtlas& atlas() const { return *atlas_; }
  // By the file's index; null for none.
  Picture* region(int index) const { return index == SkeletonFile::kNone ? nullptr : regions_[index]; }

 private:
  SkeletonFile file_;
  Ref<SkeletonAtlas> atlas_;
  std::vector<Picture*> regions_;
};

// Loads each skeleton that names its own atlas (".armature.json") once.
class ArmatureCache {
 public:
  using Done = std::function<void(Ref<SkeletonData>)>;

  // Null, and one warning in the log, for a missing or damaged file.
  Ref<SkeletonData> get(std::string_view name);
  // Reads files and picture on a worker. `done` runs on the engine thread in a later step, with null where
  // `get` gives null.
  void getLater(std::string_view name, Done done);
  // No `done` of an earlier `getLater` runs any more.
  void cancelPending() { pending_.clear(); }
  // Living nodes keep their skeletons.
  void clear() { loaded_.clear(); }

 private:
  struct Parsed;
  static std::optional<Parsed> parse(std::string_view name);
  Ref<SkeletonData> cached(std::string_view name) const;
  Ref<SkeletonData> adopt(const Parsed& parsed);
  void awaitPicture(uint64_t request, const std::optional<Parsed>& parsed);
  void deliver(uint64_t request, const Ref<SkeletonData>& data);

  std::map<std::string, Ref<SkeletonData>> loaded_;  // by the file found
  // The functions may hold objects, so they stay on the engine thread; the worker carries their number.
  std::map<uint64_t, Done> pending_;
  uint64_t lastRequest_ = 0;
};

ArmatureCache& armatures();

}  // namespace engine
