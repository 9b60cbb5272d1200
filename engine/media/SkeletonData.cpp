/*
 * Binds a parsed skeleton to the pictures of its atlas and caches the result. `get` does all of it
 * at once. `getLater` parses on a worker, then goes back to the engine thread to ask for the
 * picture; after that `adopt` builds the skeleton and `deliver` calls back. The worker touches
 * neither `pending_` nor `loaded_`.
 */
#include "engine/media/SkeletonData.h"

#include "engine/base/EngineThread.h"
#include "engine/base/Files.h"
#include "engine/draw/Decoder.h"

namespace engine {

Ref<SkeletonData> SkeletonData::read(std::string_view name, Ref<SkeletonAtlas> atlas) {
  std::optional<SkeletonFile> file = atlas ? SkeletonFile::read(name) : std::nullopt;
  return file ? create(std::move(*file), std::move(atlas)) : nullptr;
}

Ref<SkeletonData> SkeletonData::create(SkeletonFile file, Ref<SkeletonAtlas> atlas) {
  if (!atlas) return nullptr;
  const Ref<SkeletonData> data = construct<SkeletonData>();
  for (const std::string& name : file.regions) {
    // `regions_` runs parallel to the file's list, so one index serves both. Its plain pointers
    // rely on `atlas_` to keep the pictures alive.
    data->regions_.push_back(atlas->region(name));
    if (data->regions_.back()) continue;
    reportBadFile(file.name, "its atlas has no region \"" + name + '"');
    return nullptr;
  }
  data->file_ = std::move(file);
  data->atlas_ = std::move(atlas);
  return data;
}

ArmatureCache& armatures() {
  // Never deleted, so no skeleton is released while the program's statics are torn down.
  static ArmatureCache* const instance = new ArmatureCache;
  return *instance;
}

struct ArmatureCache::Parsed {
  SkeletonFile skeleton;
  AtlasFile atlas;
};

std::optional<ArmatureCache::Parsed> ArmatureCache::parse(std::string_view name) {
  std::optional<SkeletonFile> skeleton = SkeletonFile::read(name);
  if (!skeleton) return std::nullopt;
  if (skeleton->atlas.empty()) {
    reportBadFile(name, "it names no atlas");
    return std::nullopt;
  }
  std::optional<AtlasFile> atlas = AtlasFile::read(skeleton->atlas);
  if (!atlas) return std::nullopt;
  return Parsed{std::move(*skeleton), std::move(*atlas)};
}

Ref<SkeletonData> ArmatureCache::cached(std::string_view name) const {
  const auto found = loaded_.find(files().find(name));
  return found == loaded_.end() ? nullptr : found->second;
}

Ref<SkeletonData> ArmatureCache::adopt(const Parsed& parsed) {
  // Two requests for one name may both be parsed before either arrives here; the second then gets
  // the first one's skeleton.
  if (Ref<SkeletonData> data = cached(parsed.skeleton.name)) return data;
  const Ref<SkeletonData> data = SkeletonData::create(parsed.skeleton, SkeletonAtlas::create(parsed.atlas));
  // A failure is not stored, so the next request reads the files again.
  if (data) loaded_[files().find(parsed.skeleton.name)] = data;
  return data;
}

Ref<SkeletonData> ArmatureCache::get(std::string_view name) {
  if (Ref<SkeletonData> data = cached(name)) return data;
  const std::optional<Parsed> parsed = parse(name);
  return parsed ? adopt(*parsed) : nullptr;
}

void ArmatureCache::getLater(std::string_view name, Done done) {
  const uint64_t request = ++lastRequest_;
  pending_[request] = std::move(done);
  if (cached(name))
    return runOnEngineThread([this, request, name = std::string(name)] { deliver(request, get(name)); });
  decoder().add([this, request, name = std::string(name)] {
    // The capture `parsed` is evaluated on the worker, so the parsing happens there and only its
    // result crosses over.
    runOnEngineThread([this, request, parsed = parse(name)] { awaitPicture(request, parsed); });
  });
}

void ArmatureCache::awaitPicture(uint64_t request, const std::optional<Parsed>& parsed) {
  if (!parsed) return deliver(request, nullptr);
  pictures().getLater(parsed->atlas.image,
                      [this, request, parsed](Ref<Picture>) { deliver(request, adopt(*parsed)); });
}

void ArmatureCache::deliver(uint64_t request, const Ref<SkeletonData>& data) {
  // The entry is taken out before the call, so the callback may itself use `getLater` or
  // `cancelPending`. A cancelled request finds no entry here, but a skeleton it loaded stays
  // cached.
  const auto entry = pending_.extract(request);
  if (entry && entry.mapped()) entry.mapped()(data);
}

}  // namespace engine
