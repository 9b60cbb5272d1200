#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Scene.h"

namespace game {

// A toast: a line of text that grows into view over the running scene, takes no fingers and goes after two
// seconds. Those that are still there make room for it below, unless it says again what the newest said.
// Without a running scene nothing is shown.
class LogLayer : public engine::Layer {
 public:
  // With `convert` the text is GBK.
  static void create_txt(std::string_view text, bool convert = false);
  // A number would pass for `convert`.
  static void create_txt(std::string_view text, int) = delete;
  // The text of an ErrorCodes value, or else its number.
  static void ShowMessage(int code);
  // The newest toast tells of a success: it gets a tick before its text.
  static void tickNewest();
  // It tells figures, and stays longer.
  static void keepNewest();

  const std::string& getStr() const { return text_; }
  void setStr(std::string_view text) { text_ = text; }

 private:
  void showPanel();
  void makeRoom(const engine::Scene& scene) const;

  std::string text_;
  engine::Ref<engine::Node> panel_, label_;
};

}  // namespace game
