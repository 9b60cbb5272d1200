// Every screen that shows what others have typed, with the worst that they could type.
#include "Classes/Layers/Common/Texts/TypedText.h"

#include <gmock/gmock.h>

#include "Classes/Core/SceneTags.h"
#include "Classes/Layers/Chat/ChatLayer.h"
#include "Classes/Layers/Chat/Chatmini.h"
#include "Classes/Layers/League/AllianceListLayer.h"
#include "Classes/Layers/League/BeaconContainLayer.h"
#include "Classes/Layers/Social/AreaMessageLayer.h"
#include "Classes/Layers/Social/SocialNetworkLayer.h"
#include "Classes/Layers/Social/UserShotLayer.h"
#include "Classes/Object/Player/ChatLines.h"
#include "engine/draw/ClipNode.h"
#include "engine/ui/ScrollView.h"
#include "tests/support/SocialGame.h"

namespace game {
namespace {

using namespace engine;

// Zero or fewer times gives an empty text.
std::string repeated(std::string_view piece, int times) {
  std::string text;
  while (times-- > 0) text += piece;
  return text;
}

// In turn: nothing, far too much, a long run without a space, broken UTF-8 with a zero byte
// inside, many line breaks, printf conversions, and markup that is unbalanced or names pictures.
// The zero byte is added as a char, because a literal would end there.
const std::string kTexts[] = {"",
                              repeated("长", 20000),
                              repeated("W", 300),
                              repeated("\xFF\xC0\x80\xE4\xB8", 30) + '\0' + "\xF0",
                              repeated("行\r\n", 100),
                              repeated("%s%n%d%", 20),
                              repeated("}}{#00FF0000红{pui/kit/panel.png}{p../../x.png}{n}{e{v{#", 5)};

// A text is in its frame if it has no more lines than its box holds, and if it is not cut by the screen's
// edge unless a window clips it anyway.
void expectInFrames(const Node& node, bool isClipped = false) {
  // A hidden node is skipped along with everything beneath it.
  if (!node.isVisible()) return;
  // Once a window clips a node, all its descendants count as clipped too, so the flag is handed
  // down.
  isClipped = isClipped || as<ClipNode>(&node) || as<ScrollView>(&node);
  if (const auto* label = as<Label>(&node)) {
    const Size box = label->style().box;
    // Cut short so that a failure doesn't print 20,000 characters.
    const std::string what = describe(node).substr(0, 200);
    // A box height of 0 sets no limit, so there is nothing to compare the lines with.
    if (box.height > 0) {
      EXPECT_LE(label->lineCount() * label->lineHeight(), box.height) << what;
    }
    EXPECT_LE(label->size().width, 810) << what;
    if (!isClipped) {
      const Rect shown = label->worldBox();
      EXPECT_TRUE(shown.x >= 0 && shown.y >= 0 && shown.right() <= 960 && shown.top() <= 640) << what;
    }
    // Only letters and nearby messages wrap freely, each in a view of its own.
    const bool wraps = as<ScrollView>(node.parent()) || as<TableCell>(node.parent());
    // A label bound in width but not in height could grow without end, so it is held to two lines
    // unless it wraps in a view of its own.
    if (box.width > 0 && box.height == 0 && !wraps) {
      EXPECT_LE(label->lineCount(), 2) << what;
    }
  }
  for (const Node* child : node.children()) expectInFrames(*child, isClipped);
}

class TypedText : public testing::TestWithParam<size_t> {
 protected:
  TypedText() {
    for (auto& [id, player] : game.peer().world().players) {
      // The tester's own player keeps a plain name; only the others get the text.
      if (&player == &game.peer().player()) continue;
      player.record.set_name(text);
      player.leagueName = text;
    }
    for (auto& [id, league] : game.peer().world().leagues.all) {
      league.set_name(text);
      league.set_declaration(text);
    }
    game.peer().player().addMail(text, text, text, game.peer().world().now());
    // The texts were written into the peer's world, and the client knows of them only after this.
    game.fetch();
  }
  void look() {
    // Waits until the screen has come to rest, since a window still moving in could lie beyond the
    // edge.
    game.settle();
    expectInFrames(*director().running());
  }

  // Declared before game, and both are ready when the constructor's body runs, which uses them to
  // fill the world.
  const std::string& text = kTexts[GetParam()];
  SocialGame game;
};

TEST_P(TypedText, StaysInItsFrameOnEveryScreen) {
  server().GetNearData(0);
  game.openSocial();
  game.tapRow(UserShotLayer::kHeroLevel);
  look();
  game.choose("写信");
  look();
  game.choose("取消");
  game.tapRow(SocialNetworkLayer::kMailTab);
  look();
  game.tap({300, 330});
  game.awaitText("返回");
  look();
  game.choose("附近");
  look();
  // The neighbour carries the text in every field that takes one, and then sends it as a message
  // too.
  const PlayerAreaData neighbour{.name = text, .id = 7, .face = 10013, .gameName = text, .serverName = text};
  Create_Area_Message(neighbour, true);
  Add_Message(AreaMessage::kReceived, text, 0, neighbour);
  look();

  game.openInFrame<BeaconContainLayer>();
  game.tap({600, 210});
  game.awaitText("私聊");
  look();
  for (const char* tab : {"入盟申请", "联盟科技", "联盟排行"}) {
    game.choose(tab);
    look();
  }
  game.tapRow(AllianceListLayer::kDetailButton);
  look();

  // Clears the scene of the league's windows, so that only the chat is judged next.
  game.show(Node::create());
  for (const int channel : {CHANNEL_SYSTEM, CHANNEL_WORLD, CHANNEL_GUILD})
    GetPlayer()->addChatLine(broadcastLine(channel, channel, {text, 1}, text));
  // The private line is added apart from the loop because it comes from a speaker, not from a
  // broadcast.
  GetPlayer()->addChatLine(spokenLine(CHANNEL_PRIVATE, 9, {text, 1}, {"", 0}, false, text));
  const auto window = ChatLayer::create(CHANNEL_PRIVATE, ChatLayer::kAllTab, text);
  showOnScene(window, scene_z::kPage, scene_tag::kChat);
  window->showNamePopUp(text);
  look();
  const auto strip = Chatmini::create();
  game.show(strip);
  // The clip would hide whatever is too tall, so the walk above couldn't notice it; the content's
  // height is compared with the window's instead.
  EXPECT_LE(game.find<ClipNode>()->children().front()->size().height, game.find<ClipNode>()->size().height);
}

// Each text is a run of its own with a fresh game, and a new entry in kTexts is picked up by
// itself.
INSTANTIATE_TEST_SUITE_P(Worst, TypedText, testing::Range(size_t{0}, std::size(kTexts)));

TEST(TypedTextCut, EndsInAnEllipsisWhereTheBoxDoes) {
  SocialGame game;
  const auto shown = [](Size box, std::string_view text) {
    const auto label = Label::create("", {.size = 20, .box = box});
    showWithinBox(*label, text);
    return label->text();
  };
  // At size 20 a width of 80 holds four characters. With five, the ellipsis takes the fourth
  // place. A height of 60 holds two lines, eight places, so seven characters and the ellipsis
  // remain of nine.
  EXPECT_EQ(shown({80, 0}, "一二三四"), "一二三四");
  EXPECT_EQ(shown({80, 0}, "一二三四五"), "一二三…");
  EXPECT_EQ(shown({80, 60}, "一二三四五六七八九"), "一二三四五六七…");
  // Without a box nothing is cut, but a line break still becomes a space and a broken byte a
  // question mark.
  EXPECT_EQ(shown({}, "a\nb\xFF"), "a b?");
}

}  // namespace
}  // namespace game
