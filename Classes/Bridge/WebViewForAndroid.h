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
  // The host can't change the page that it shows, so this does nothing.
  void updateURL(const char* url) {}
  void removeWebView();
};

}  // namespace game
