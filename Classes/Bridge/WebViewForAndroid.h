#pragma once

#include "engine/base/Object.h"

namespace game {

// The host's one web view, which lies over the game's picture.
class WebViewForAndroid : public engine::Object {
 public:
  static engine::Ref<WebViewForAndroid> create() { return engine::make<WebViewForAndroid>(); }
  bool init() { return true; }

  // In screen pixels, from the bottom left.
  void showWebView(const char* url, float x, float y, float width, float height);
  // The page stays the one that was shown.
  void updateURL(const char* url) {}
  void removeWebView();
};

}  // namespace game
