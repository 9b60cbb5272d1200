// How a screen asks the server. What the reply changes in the model is booked whenever it comes; it is shown
// only if the screen is still there:
//
//   server().SetCharacterName(name, onReply(this, bookRename, &ChangeNameLayer::showResult));
//   server().GetRankingList(0, onReply(this, [this](const RankListMsg& ranks) { list_->reload(); }));
//
// `book` must not touch the screen. `show` is a member of the screen, or any function of the reply.
#pragma once

#include <functional>

#include "engine/base/Object.h"

namespace game {

template <std::derived_from<engine::Object> Screen, class Book, class Show>
auto onReply(Screen* screen, Book book, Show show) {
  return [screen = engine::Weak<Screen>(screen), book = std::move(book),
          show = std::move(show)](const auto& reply) {
    book(reply);
    const engine::Ref<Screen> held = screen.lock();
    if (!held) return;
    if constexpr (std::is_member_function_pointer_v<Show>)
      std::invoke(show, *held, reply);
    else
      show(reply);
  };
}

// For a reply that changes nothing in the model.
template <std::derived_from<engine::Object> Screen, class Show>
auto onReply(Screen* screen, Show show) {
  return onReply(
      screen, [](const auto&) {}, std::move(show));
}

}  // namespace game
