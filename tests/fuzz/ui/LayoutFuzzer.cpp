// Any bytes as a layout file: what loads is drawn and tapped too.
#include "engine/base/Files.h"
#include "engine/draw/Font.h"
#include "engine/draw/Painter.h"
#include "engine/scene/Director.h"
#include "engine/ui/Layout.h"
#include "engine/ui/WidgetLayer.h"

using namespace engine;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  files().setPackageRoot("build/pack/");
  setDefaultFont("fonts/gbk.ttf");
  forgetBadFiles();
  const Ref<Widget> root = parseLayout({reinterpret_cast<const char*>(data), size}, "fuzzed.json");
  // Nothing has been handed to the director yet, so leaving here needs no reset.
  if (!root) return 0;

  const Ref<Scene> scene = Scene::create();
  scene->add(WidgetLayer::create(root));
  director().run(scene);
  // One step without elapsed time runs before the widget's place is read and touched.
  director().step(0);
  // The finger goes down and up on the middle of the last widget in the list.
  const Finger finger[] = {{0, root->widgets().back()->worldBox().center()}};
  touches().began(finger);
  touches().ended(finger);
  Painter painter;
  painter.begin({{}, kDesignSize});
  scene->visit(painter);
  // The director outlives this call, so the scene must not stay with it for the next input.
  director().reset();
  return 0;
}
