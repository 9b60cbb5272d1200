/*
 * Checks typed input from the simulated keyboard to the text and the label that shows it. Each
 * test opens an input by tap or call, types through the app, and compares the stored text, the
 * label or the notes that its listeners left. The keyboard serves one input at a time, so the
 * tests also check who gets the text after a change or a close.
 */
#include "engine/ui/EditBox.h"
#include "engine/ui/Keyboard.h"
#include "engine/ui/TextField.h"
#include "tests/engine/ui/Stage.h"

namespace engine {
namespace {

class Input : public Stage {
 protected:
  // The reference belongs to the input's own child, so it is valid only as long as that label
  // exists.
  static const Label& labelOf(const TextInput& input) {
    for (const Ref<Node>& child : input.children())
      if (const Label* label = as<Label>(child)) return *label;
    throw std::logic_error("an input without a label");
  }

  Ref<EditBox> box = place(EditBox::create({}), scene, {100, 100, 200, 40});
};

TEST_F(Input, ATapOpensTheKeyboardAndReturnOrAFingerElsewhereClosesIt) {
  box->onReturn(note("return"));
  addButton(scene, {500, 500, 50, 50}, "button")->setTouchPriority(-100000);
  // The last ending removes the box, so it has to stay last: each round needs the box on stage to
  // tap it. The third disables it, which is why each round enables it again.
  const std::pair<std::function<void()>, Notes> endings[] = {{[&] { app.pressReturn(); }, {"return"}},
                                                             {[&] {
                                                                app.tap({525, 525});
                                                              },
                                                              {"button"}},
                                                             {[&] { box->setEnabled(false); }, {}},
                                                             {[&] { box->remove(); }, {}}};
  for (const auto& [end, expected] : endings) {
    box->setEnabled(true);
    box->setText("");
    app.tapNode(box);
    EXPECT_TRUE(app.host().isKeyboardOpen());
    app.type("关羽");
    end();
    EXPECT_FALSE(app.host().isKeyboardOpen());
    app.type("lost");
    EXPECT_EQ(box->text(), "关羽");
    EXPECT_EQ(heard(), expected);
  }
}

TEST_F(Input, OneInputIsOpenAtATime) {
  const auto other = place(EditBox::create({}), scene, {100, 200, 200, 40});
  box->open();
  other->open();
  // This box has already lost the keyboard, so closing it must not close the other one.
  box->close();
  app.type("a");
  EXPECT_EQ(box->text(), "");
  EXPECT_EQ(other->text(), "a");
}

TEST_F(Input, WhatIsTypedIsFilteredCharacterByCharacter) {
  const struct {
    InputMode mode;
    int maxLength;
    // A maximum of 0 or -1 sets no limit, and 3 counts characters, not bytes. In the last case the
    // first two bytes of a three-byte character are dropped, as are tab and line break.
    std::string typed, kept;
  } cases[] = {{InputMode::Numeric, 0, "-12.5x0", "1250"},
               {InputMode::SingleLine, 3, "赵云子龙", "赵云子"},
               {InputMode::SingleLine, -1, "a\tb\nc\xE8\xB5 d", "abc d"}};
  box->open();
  for (const auto& each : cases) {
    box->setText("");
    box->setInputMode(each.mode);
    box->setMaxLength(each.maxLength);
    app.type(each.typed);
    EXPECT_EQ(box->text(), each.kept);
  }
}

TEST_F(Input, TheListenerMaySetTheTextAgain) {
  box->onChanged([&](TextInput& input) {
    note(input.text())();
    // Setting the text here must not call the listener again: there is one note for the typing and
    // one for the second backspace. The first backspace finds an empty box and leaves none.
    input.setText(std::string_view(input.text()).substr(0, 3));
  });
  box->open();
  app.backspace();
  app.type("abcde");
  app.backspace();
  EXPECT_EQ(heard(), (Notes{"abcde", "ab"}));
}

TEST_F(Input, ABoxShowsItsPlaceholderDotsOrTheEndOfALongText) {
  box->setPlaceholder("name");
  EXPECT_EQ(labelOf(*box).text(), "name");
  box->setText("一二三四五六七八九十");
  // At this width only the last seven characters fit on the one line.
  EXPECT_EQ(labelOf(*box).text(), "四五六七八九十");
  EXPECT_EQ(labelOf(*box).lineCount(), 1);
  box->setPassword(true);
  box->setText("密a");
  // One dot for each character, although the first takes three bytes.
  EXPECT_EQ(labelOf(*box).text(), "••");
}

TEST_F(Input, AFieldRefusesItsFortyFirstCharacterAndGrowsWithItsLines) {
  const auto field = place(TextField::create("say something"), scene, {400, 100, 240, 60});
  field->refuseInsert([&](std::string_view) { return field->length() >= 40; });
  EXPECT_EQ(field->size(), Size(240, 60));
  field->attach();
  // Types 42 characters, and the last two are refused one by one. Backspace then makes room for a
  // single character, so 九 enters and 十 does not.
  for (int i = 0; i < 14; ++i) app.type("一二三");
  EXPECT_EQ(field->length(), 40);
  app.backspace();
  app.type("九十");
  EXPECT_TRUE(field->text().ends_with("三九"));
  EXPECT_EQ(field->size(), Size(240, 4 * labelOf(*field).lineHeight()));
}

}  // namespace
}  // namespace engine
