#pragma once

#include "Classes/Bridge/WebViewForAndroid.h"
#include "engine/scene/Layer.h"

namespace game {

// The window in which the boot shows the operator's page; closing it lets the boot go on. It reads no table,
// as none is loaded yet.
class SystemAnnouncementLayer : public engine::Layer {
 public:
  static engine::Ref<SystemAnnouncementLayer> create() { return engine::make<SystemAnnouncementLayer>(); }
  bool init() override;
  void onExit() override;

  void onMenuClose();

 private:
  void addTitle();
  void addCloseButton();
  void showPage();

  engine::Ref<engine::Node> frame_;
  engine::Ref<WebViewForAndroid> webView_;
};

}  // namespace game
