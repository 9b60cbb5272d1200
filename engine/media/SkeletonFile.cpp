/*
 * Reads a skeleton's JSON into plain lists that refer to each other by index. Small helpers fetch
 * and check single values, and `Reader` builds the lists from them in an order that lets each name
 * be looked up among those already read. Any fault throws `DamagedFile` out of the whole parse, so
 * no half-read skeleton gets out. What is optional falls back to an empty list, no region or the
 * rest pose.
 */
#include "engine/media/SkeletonFile.h"

#include <rapidjson/document.h>

#include <map>

#include "engine/base/DamagedFile.h"
#include "engine/base/Json.h"

namespace engine {
namespace {

using Json = rapidjson::Value;
using File = SkeletonFile;

// For each list of named things; names are looked up one by one.
constexpr size_t kMaxListLength = 1024;
constexpr double kMaxNumber = 1e6;
constexpr float kOpaque = 255;

// Null for what is not there.
const Json& member(const Json& object, const char* key) {
  // One shared null stands for every missing key, so callers treat a key that is absent and one
  // that is null alike.
  static const Json absent;
  if (!object.IsObject()) throw DamagedFile(std::string("no object where \"") + key + "\" should be");
  const auto found = object.FindMember(key);
  return found == object.MemberEnd() ? absent : found->value;
}

Json::ConstArray listAt(const Json& object, const char* key) {
  static const Json empty(rapidjson::kArrayType);
  const Json& list = member(object, key);
  if (list.IsNull()) return empty.GetArray();
  if (!list.IsArray() || list.Size() > kMaxListLength)
    throw DamagedFile(std::string("\"") + key + "\" is no list, or too long");
  return list.GetArray();
}

Json::ConstObject tableAt(const Json& object, const char* key) {
  static const Json empty(rapidjson::kObjectType);
  const Json& table = member(object, key);
  if (table.IsNull()) return empty.GetObject();
  if (!table.IsObject() || table.MemberCount() > kMaxListLength)
    throw DamagedFile(std::string("\"") + key + "\" is no object, or too long");
  return table.GetObject();
}

std::string textOf(const Json& value) {
  if (value.IsNull()) return {};
  if (!value.IsString()) throw DamagedFile("a name is no text");
  return {value.GetString(), value.GetStringLength()};
}

float numberOf(const Json& value) {
  // The test is negated so that NaN, for which every comparison is false, is refused too.
  if (!value.IsNumber() || !(std::abs(value.GetDouble()) <= kMaxNumber))
    throw DamagedFile("a number is missing or too large");
  return static_cast<float>(value.GetDouble());
}

// The length must match exactly, so callers may index the returned pointer up to it without
// further checks. It points into the document.
const Json* tupleOf(const Json& value, size_t length) {
  if (!value.IsArray() || value.Size() != length)
    throw DamagedFile("a pose or key is no list of " + std::to_string(length));
  return value.Begin();
}

constexpr size_t kPoseLength = 5;

// The list [10, 20, 90, 1, 2] means position (10, 20), rotation 90, scaleX 1 and scaleY 2.
BonePose poseOf(const Json* numbers) {
  return {{numberOf(numbers[0]), numberOf(numbers[1])},
          numberOf(numbers[2]),
          numberOf(numbers[3]),
          numberOf(numbers[4])};
}

template <class Named>
int mustFind(const std::vector<Named>& list, const Json& name, const char* kind) {
  const int index = File::indexOf(list, textOf(name));
  if (index == File::kNone)
    throw DamagedFile(std::string("there is no ") + kind + " \"" + textOf(name) + '"');
  return index;
}

class Reader {
 public:
  explicit Reader(File& file) : file_(file) {}

  void read(const Json& root) {
    const std::string atlas = textOf(member(root, "atlas"));
    if (!atlas.empty()) file_.atlas = folderOf(file_.name) + atlas;
    // Bones come first because slots name them; skins name slots, and animations name both.
    // Another order would make `mustFind` miss names that are in the file.
    for (const Json& bone : listAt(root, "bones")) file_.bones.push_back(readBone(bone));
    if (file_.bones.empty()) throw DamagedFile("it has no bones");
    for (const Json& slot : listAt(root, "slots")) file_.slots.push_back(readSlot(slot));
    for (const Json& skin : listAt(root, "skins")) file_.skins.push_back(readSkin(skin));
    for (const Json& animation : listAt(root, "animations"))
      file_.animations.push_back(readAnimation(animation));
  }

 private:
  // Gives each region name one index, in order of first use: "head", "arm", "head" yield 0, 1, 0,
  // and the list holds two names. An empty or missing name yields `kNone`.
  int regionOf(const Json& value) {
    const std::string name = textOf(value);
    if (name.empty()) return File::kNone;
    const auto [entry, isNew] = regionIndex_.try_emplace(name, static_cast<int>(file_.regions.size()));
    if (isNew) file_.regions.push_back(name);
    return entry->second;
  }

  File::Bone readBone(const Json& bone) const {
    // `file_.bones` holds only the bones before this one, so a parent's index is smaller than its
    // child's. `SkeletonNode::placeBones` depends on that, and it rules out cycles.
    const Json &parent = member(bone, "parent"), &at = member(bone, "at");
    return {textOf(member(bone, "name")),
            parent.IsNull() ? File::kNone : mustFind(file_.bones, parent, "earlier bone"),
            at.IsNull() ? BonePose() : poseOf(tupleOf(at, kPoseLength))};
  }

  File::Slot readSlot(const Json& slot) {
    return {textOf(member(slot, "name")), mustFind(file_.bones, member(slot, "bone"), "bone"),
            regionOf(member(slot, "region"))};
  }

  // A slot the skin does not mention is left out here and keeps its own region. One listed with an
  // empty or null region is stored with `kNone`, which leaves it without a picture.
  File::Skin readSkin(const Json& json) {
    File::Skin skin{textOf(member(json, "name"))};
    for (const auto& entry : tableAt(json, "regions"))
      skin.regionOfSlot.emplace_back(mustFind(file_.slots, entry.name, "slot"), regionOf(entry.value));
    return skin;
  }

  void readKey(const Json& json, File::BoneKey& key) {
    const Json* values = tupleOf(json, 1 + kPoseLength);
    key = {numberOf(values[0]), poseOf(values + 1)};
  }

  // A key is time, opacity and region: [0.5, 300, "head"] is stored with opacity 255. Unlike a
  // number beyond `kMaxNumber`, an opacity out of range is clamped, not refused.
  void readKey(const Json& json, File::SlotKey& key) {
    const Json* values = tupleOf(json, 3);
    key = {numberOf(values[0]), std::clamp(numberOf(values[1]), 0.0f, kOpaque), regionOf(values[2])};
  }

  template <class Key>
  File::Track<Key> readTrack(int target, const Json& keys) {
    if (!keys.IsArray()) throw DamagedFile("keys are no list");
    File::Track<Key> track{target};
    for (const Json& key : keys.GetArray()) {
      // Taken before the new key is appended, since `back()` is that key afterwards. The first key
      // is compared with 0, so negative times fail. Equal times pass: 0, 0.5, 0.5 is accepted, 0,
      // 0.5, 0.4 is not.
      const float earliest = track.keys.empty() ? 0 : track.keys.back().time;
      readKey(key, track.keys.emplace_back());
      if (track.keys.back().time < earliest) throw DamagedFile("keys are not in order of time");
    }
    return track;
  }

  File::Animation readAnimation(const Json& json) {
    // A length is required, since `numberOf` throws on null; zero is allowed. Only a literal true
    // makes the animation loop, so a missing value or a 1 does not.
    File::Animation animation{textOf(member(json, "name")), numberOf(member(json, "length")),
                              member(json, "loop").IsTrue()};
    if (animation.length < 0) throw DamagedFile("an animation has a negative length");
    for (const auto& bone : tableAt(json, "bones"))
      animation.bones.push_back(
          readTrack<File::BoneKey>(mustFind(file_.bones, bone.name, "bone"), bone.value));
    for (const auto& slot : tableAt(json, "slots"))
      animation.slots.push_back(
          readTrack<File::SlotKey>(mustFind(file_.slots, slot.name, "slot"), slot.value));
    return animation;
  }

  File& file_;
  std::map<std::string, int> regionIndex_;
};

}  // namespace

std::optional<SkeletonFile> SkeletonFile::read(std::string_view name) {
  return readOrReport(name, [&](const std::string& text) {
    rapidjson::Document document;
    if (const auto fault = parseJson(text, document)) throw DamagedFile(*fault);
    // The name must be set before `Reader` runs, which takes the atlas's folder from it.
    SkeletonFile file{std::string(name)};
    Reader(file).read(document);
    return std::optional(std::move(file));
  });
}

}  // namespace engine
