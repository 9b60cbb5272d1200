#pragma once

#include <string>

#include "engine/scene/Layer.h"

namespace game {

// Opens on a speaker's name in the chat window, its parent: talk to him in private, or ask for his
// friendship.
class AdFriend : public engine::Layer {
 public:
  static engine::Ref<AdFriend> create(const std::string& name, int priority) {
    return engine::make<AdFriend>(name, priority);
  }
  bool init(const std::string& name, int priority);

  void Miyu();
  void Addfriend();
  void close() { remove(); }

 private:
  std::string name_;
};

}  // namespace game
