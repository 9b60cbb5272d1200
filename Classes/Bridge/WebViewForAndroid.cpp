/*
 * Forwards to the current host; a null address becomes empty, since a std::string can't be made
 * from null.
 */
#include "Classes/Bridge/WebViewForAndroid.h"

#include "Classes/Bridge/HostCalls.h"

namespace game {

void WebViewForAndroid::showWebView(const char* url, float x, float y, float width, float height) {
  HostCalls::current().showWebView(url ? url : "", x, y, width, height);
}

void WebViewForAndroid::removeWebView() { HostCalls::current().removeWebView(); }

}  // namespace game
