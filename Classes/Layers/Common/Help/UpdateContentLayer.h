#pragma once

#include <string>
#include <string_view>

#include "Classes/Layers/Common/Dialogs/MenuBaseLayer.h"

namespace game {

// The page with the notes on this version.
class UpdateContentLayer : public MenuBaseLayer {
 public:
  static engine::Ref<UpdateContentLayer> create(int priority) {
    return engine::make<UpdateContentLayer>(priority);
  }
  bool init(int priority) override;

  // Appends the file's lines, each with a line feed. False when it cannot be read.
  static bool readContent(std::string_view file, std::string& text);

 protected:
  engine::Ref<engine::Node> initBK() override;
};

}  // namespace game
