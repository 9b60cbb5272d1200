// A hook that nobody fills does nothing, without a word.
#include "Classes/App/GameApplication.h"
#include "Classes/Core/Hook.h"

namespace game {
namespace {

TEST(Hooks, AreAllFilled) {
  const GameApplication application{LaunchOptions{}};
  ASSERT_FALSE(AnyHook::all().empty());
  for (const AnyHook* hook : AnyHook::all()) {
    if (!*hook)
      ADD_FAILURE_AT(hook->declaredAt().file_name(), static_cast<int>(hook->declaredAt().line()))
          << "nobody fills it";
  }
}

}  // namespace
}  // namespace game
