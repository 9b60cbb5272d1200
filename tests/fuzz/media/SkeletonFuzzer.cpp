// Any bytes as a skeleton: what loads is played, mixed and painted too.
#include "engine/media/SkeletonNode.h"
#include "tests/fuzz/media/Workbench.h"

using namespace engine;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  Workbench bench("fuzzed.json", data, size);
  // The atlas is fixed, so the input varies the skeleton alone. Its attachments find a picture
  // only under the names "a" and "b".
  const AtlasFile atlas{"art.atlas", "art.png", {{"a", {0, 0, 64, 64}}, {"b", {64, 0, 64, 64}}}};
  const Ref<SkeletonNode> node =
      SkeletonNode::create(SkeletonData::read("fuzzed.json", SkeletonAtlas::create(atlas)));
  if (!node) return 0;

  for (const SkeletonFile::Skin& skin : node->data()->file().skins) node->setSkin(skin.name);
  node->playFirst();
  for (const std::string& name : node->animationNames()) {
    // The mix is set before play changes the animation, while playing() still names the one being
    // left.
    node->mix(node->playing(), name, 0.5f);
    node->play(name, name.size() % 2 == 0);
    // Against a mix of 0.5 these steps add up to 0, 0.3 and 100.3: its start, its middle and long
    // after it.
    for (const float seconds : {0.0f, 0.3f, 100.0f}) {
      node->update(seconds);
      bench.paint(*node);
    }
  }
  return 0;
}
