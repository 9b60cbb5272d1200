#pragma once

#include "engine/scene/Layer.h"

namespace game {

// The page of the server's notices: a list of pictures, some with a button that opens a web page.
class ActiveNotify : public engine::Layer {
 public:
  enum Row { kOpenButton = 2070, kHeading = 62000, kNoNotices = 62001 };

  static engine::Ref<ActiveNotify> create() { return engine::make<ActiveNotify>(); }
  bool init() override;

  // The button's tag is its notice's place in the list.
  void OpenUWant(engine::Node& button);

 private:
  void fillCell(engine::Node& cell, int index);
};

}  // namespace game
