// In the game a wrong key only leaves a dead button, without a word.
#include <fstream>

#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/UIComponent.h"
#include "tools/packcheck/PackCheck.h"

namespace game {
namespace {

// This path and that of the key list are relative, so the tests must run in the folder that holds
// `build` and `tests`.
constexpr char kPack[] = "build/pack";

TEST(HandlerKeys, AllThatPacksRelyOnAreRegistered) {
  std::ifstream list("tests/Classes/App/handler_keys.txt");
  std::string heading, kind, key;
  // Skips the heading and also fails when the list cannot be opened, in which case the loop below
  // would check nothing and pass.
  ASSERT_TRUE(std::getline(list, heading));
  while (list >> kind >> key)
    EXPECT_TRUE(kind == "button" ? g_ControlCallbackList().contains(key) : g_CallbackList().contains(key))
        << key;
}

TEST(SamplePack, NamesOnlyHandlersThatAScreenRegisters) {
  for (const DataProblem& problem : checkPack(kPack, handlerKeys()).broken)
    ADD_FAILURE() << problem.describe();
}

// Buttons look their handler up in one list and the other kinds of row in another, so a registered
// key can still be on the wrong kind of row.
TEST(SamplePack, PutsEachKeyOnTheKindOfRowThatItServes) {
  GetTable().loadFolder(std::string(kPack) + "/config");
  // With an empty table the loop would have nothing to check and the test would pass.
  ASSERT_FALSE(GetTable().component.empty());
  for (const UIComponentRecord& row : GetTable().component) {
    if (row.handler.empty()) continue;
    const bool isButton = row.type == UIComponent::kButton;
    const std::string key = row.handler;
    EXPECT_TRUE(isButton ? g_ControlCallbackList().contains(key) : g_CallbackList().contains(key))
        << "row " << row.id << ": " << key << " belongs in " << (isButton ? "Handlers" : "MenuHandlers");
  }
}

}  // namespace
}  // namespace game
