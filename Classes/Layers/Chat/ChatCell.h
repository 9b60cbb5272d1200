#pragma once

#include <string>

#include "Classes/Object/Player/PlayerChat.h"
#include "engine/ui/TableView.h"

namespace game {

// One line of the chat window. A tap on its speaker offers a private talk, or friendship.
class ChatCell : public engine::TableCell {
 public:
  static constexpr int kFontSize = 30;

  static engine::Ref<ChatCell> create(const ChatLine& line, int linkPriority) {
    return engine::make<ChatCell>(line, linkPriority);
  }
  bool init(const ChatLine& line, int linkPriority);

  // The line as rich text, in the colours of its channel.
  static std::string displayText(const ChatLine& line);
  // The colour of what is typed for that ChatChannelType.
  static engine::Color colorOf(int channel);

  const ChatLine& line() const { return line_; }
  engine::Size textSize() const { return textSize_; }
  void ClickName();

 private:
  void addNameLink(int priority);

  ChatLine line_;
  engine::Size textSize_;
};

}  // namespace game
