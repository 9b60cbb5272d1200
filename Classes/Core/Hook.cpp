/*
 * Keeps a list of hooks that each one joins as it is constructed, so that all can be walked, or
 * saved and put back together.
 */
#include "Classes/Core/Hook.h"

namespace game {
namespace {

std::vector<AnyHook*>& declared() {
  // Made on first use, since hooks in other source files may be constructed before this file's
  // statics.
  static auto* const hooks = new std::vector<AnyHook*>;
  return *hooks;
}

}  // namespace

AnyHook::AnyHook(std::source_location declaredAt) : declaredAt_(declaredAt) { declared().push_back(this); }

const std::vector<AnyHook*>& AnyHook::all() { return declared(); }

std::function<void()> AnyHook::rememberAll() {
  std::vector<std::function<void()>> restorers;
  for (AnyHook* hook : all()) restorers.push_back(hook->remember());
  return [restorers = std::move(restorers)] {
    for (const auto& restore : restorers) restore();
  };
}

}  // namespace game
