#pragma once

#include <string>
#include <vector>

#include "Classes/Update/HttpTransfer.h"
#include "engine/ui/ScrollView.h"
#include "host/desktop/platform/PageText.h"

namespace desktop {

// A web page as plain text on whatever lies behind it, to be scrolled by dragging. It fetches the page a
// little in every frame, and says so while that lasts or when it fails.
class PageView : public engine::Node {
 public:
  static engine::Ref<PageView> create(const std::string& url, engine::Rect frame, int touchPriority) {
    return engine::make<PageView>(url, frame, touchPriority);
  }
  using Node::init;
  bool init(const std::string& url, engine::Rect frame, int touchPriority);

  void waitUntilLoaded();
  void update(float seconds) override;

 private:
  void showPage(const std::vector<TextBlock>& blocks);
  void showNotice(const char* text);
  void placeThumb();

  game::HttpTransfer transfer_;
  bool isLoading_ = false;
  engine::Ref<engine::ScrollView> view_;
  // Shows which part of a long page is in view.
  engine::Ref<engine::Node> thumb_;
};

}  // namespace desktop
