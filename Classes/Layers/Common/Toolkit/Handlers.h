// Rows of the component table name their handler by a key. A screen lists its keys in its own source file:
//
//   const Handlers<BagLayer> handlers{{"BagLayer::onSortClick", &BagLayer::onSortClick}};
//   const MenuHandlers<BagLayer> menuHandlers{{"BagLayer::onTabClick", &BagLayer::onTabClick}};
//
// A handler is a public member that takes nothing, or the control that was tapped (`engine::Node&`; for a
// button also `engine::Button&`). A row is bound only when it is built with a target of that class.
#pragma once

#include <functional>
#include <initializer_list>
#include <map>
#include <set>
#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/MenuItem.h"

namespace game {

// For each key, what ties its handler to a target. That gives an empty function for a target of another
// class.
template <class Sender>
using HandlerRegistry =
    std::map<std::string, std::function<engine::Listener<Sender&>(engine::Object& target)>, std::less<>>;

HandlerRegistry<engine::MenuItem>& g_CallbackList();
HandlerRegistry<engine::Button>& g_ControlCallbackList();
// The keys of both.
std::set<std::string, std::less<>> handlerKeys();

template <class Screen, class Sender, HandlerRegistry<Sender>& (*registry)()>
class HandlerList {
 public:
  struct Entry {
    template <class Handler>
    Entry(const char* key, Handler handler)
        : key(key), call([handler](Screen& screen, Sender& sender) {
            if constexpr (std::invocable<const Handler&, Screen&, Sender&>)
              std::invoke(handler, screen, sender);
            else
              std::invoke(handler, screen);
          }) {}

    const char* key;
    std::function<void(Screen&, Sender&)> call;
  };

  HandlerList(std::initializer_list<Entry> entries) {
    for (const Entry& entry : entries) {
      registry()[entry.key] = [call = entry.call](engine::Object& target) -> engine::Listener<Sender&> {
        auto* screen = engine::as<Screen>(&target);
        if (!screen) return nullptr;
        return engine::guard(&target, [screen, call](Sender& sender) { call(*screen, sender); });
      };
    }
  }
};

// The keys of a screen's button rows.
template <class Screen>
using Handlers = HandlerList<Screen, engine::Button, g_ControlCallbackList>;
// The keys of its picture item, text item and toggle rows.
template <class Screen>
using MenuHandlers = HandlerList<Screen, engine::MenuItem, g_CallbackList>;

}  // namespace game
