#pragma once

#include <string_view>
#include <vector>

#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {

// A line of text with one or two buttons. Fingers beside the buttons reach the screen beneath.
class MsgBoxCommonLayer : public engine::Layer {
 public:
  static engine::Ref<MsgBoxCommonLayer> create(int priority);
  bool init(int priority);

  void setMsg(std::string_view text);
  // The buttons close the box.
  void addMenuItem(std::string_view text);
  void addMenuItem(std::string_view leftText, std::string_view rightText);
  // The button runs the handler instead, and the box stays until that removes it. False without such a
  // button.
  bool setCallBack(size_t index, engine::MenuItem::Handler handler);

  // Here the owner may keep what was chosen.
  int getClickIndex() const { return clickIndex_; }
  void setClickIndex(int index) { clickIndex_ = index; }

 private:
  engine::Point placeAt(float partOfWidth, float partOfHeight) const;
  void addButton(std::string_view text, float partOfWidth);

  const Rows rows_{this};
  engine::Ref<engine::Menu> menu_;
  std::vector<engine::Ref<engine::MenuItem>> buttons_;
  int clickIndex_ = 0;
};

}  // namespace game
