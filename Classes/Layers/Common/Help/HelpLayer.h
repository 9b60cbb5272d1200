#pragma once

#include <string_view>

#include "Classes/Layers/Common/Dialogs/MenuBaseLayer.h"

namespace game {

class ContentLayer;

// The help page: categories and a search box on the left, the entries on the right.
class HelpLayer : public MenuBaseLayer {
 public:
  static engine::Ref<HelpLayer> create(int priority) { return engine::make<HelpLayer>(priority); }
  bool init(int priority) override;

  void showRightContent(int category);
  // The entries of all categories whose title holds the text.
  void showSearchResult(std::string_view text);

 protected:
  engine::Ref<engine::Node> initBK() override { return rows_.add(kRowPageBackground); }

 private:
  ContentLayer* content_ = nullptr;
};

}  // namespace game
