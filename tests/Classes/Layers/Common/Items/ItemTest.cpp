/*
 * Builds item icons, tiles, bag cells and hero cells inside a simulated game and checks what they
 * draw and which touches they answer. Bag cells come from drawnCell or cellAt, which end with
 * updateInfo, and framesIn then reads the sprites back as names. Taps go through WidgetGame, and
 * replaced hooks note what they open. The player, the tables and the hooks are global, so each
 * test sets up a WidgetGame before it touches them.
 */
#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Core/Hooks/Hero.h"
#include "Classes/Core/RowMark.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/Items/HeroItemNode.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Rules/FixedIds.h"
#include "engine/draw/GlyphLabel.h"
#include "engine/ui/TableView.h"
#include "tests/Classes/Layers/Common/WidgetGame.h"

namespace game {
namespace {

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr int kBun = 201, kFormula = 4113, kSoul = 20005, kGuanYu = 10002, kUnknown = 99999;
constexpr Rect kWholeScreen{{}, kDesignSize};
constexpr Point kMiddle{480, 320};

// The names of the frames in one of a cell's two stacks.
std::vector<std::string> framesIn(const BagItem& cell, BagItem::Tag stack) {
  // Sprites carry no name, so each child's picture is compared with those of the loaded sheet. The
  // result drops four characters at both ends of a frame's name: one of twelve characters keeps
  // its middle four. Every child must be a Sprite, since the cast is used unchecked. Names come
  // out in child order, which lets callers ask for the topmost with back().
  const auto sheet = frames().load("ui/layers/BagLayer/bag_item_bks.plist");
  std::vector<std::string> names;
  for (Node* child : cell.child(stack)->children()) {
    for (const auto& [name, picture] : sheet->frames()) {
      if (picture == as<Sprite>(child)->picture()) names.push_back(name.substr(4, name.size() - 8));
    }
  }
  return names;
}

// The setters come before updateInfo because the drawing is made there from the values held at
// that moment. A level of -1 stands for an item without one, in which case the number shown is the
// count.
Ref<BagItem> drawnCell(int bag, int itemId, int count = 0, int level = -1) {
  auto cell = BagItem::create(kWholeScreen);
  cell->setBagId(bag);
  cell->setItemId(itemId);
  cell->setCount(count);
  cell->setLevel(level);
  cell->updateInfo();
  return cell;
}

// The position must hold an item, as the bag's answer is dereferenced at once.
Ref<BagItem> cellAt(int bag, int position) {
  auto cell = BagItem::create();
  cell->setItem(bag, *GetPlayer()->GetBagItem(bag, position));
  cell->updateInfo();
  return cell;
}

TEST(ItemIcons, AreEightySquareAndShowTheirKind) {
  WidgetGame game;
  // The second value is the number of children on the icon. The first pair is spelled out because
  // the bare braces after it give the compiler no type to deduce, and 0u matches the unsigned
  // size().
  for (const auto& [itemId, parts] : {std::pair{kBun, 0u}, {kFormula, 1u}, {kSoul, 1u}}) {
    const auto icon = createItemIcon(itemId);
    ASSERT_TRUE(icon) << itemId;
    EXPECT_EQ(icon->boundingBox().size(), Size(80, 80)) << itemId;
    EXPECT_EQ(icon->children().size(), parts) << itemId;
  }
  // Asked before the unknown id is tried, so it speaks for the three known items alone.
  EXPECT_THAT(game.warnings(), IsEmpty());
  EXPECT_FALSE(createItemIcon(kUnknown));
  // An unknown id gives no icon at all, but a tile is still made, with size zero, so a caller gets
  // a node that it can place.
  EXPECT_EQ(ItemNode::create(kUnknown, 5)->size(), Size());
  EXPECT_EQ(ItemNode::createWithHeroId(kUnknown)->size(), Size());
  for (const int quality : {-1, 6}) {
    EXPECT_EQ(getColor3B(quality), Color(255, 255, 255));
    EXPECT_FALSE(ItemFrames().qualityFrame(quality));
  }
}

TEST(ItemTiles, ShortenLargeCountsAndKeepThemInside) {
  WidgetGame game;
  // From 100'000 on the count is divided by 10'000 and gets 万, so 99'999 stays in full and
  // 2'000'000'000 becomes 200000万. Tiles have no larger unit, unlike the prices in bag cells.
  const std::pair<int, const char*> cases[] = {
      {2, "2"}, {99'999, "99999"}, {100'000, "10万"}, {1'000'000, "100万"}, {2'000'000'000, "200000万"}};
  for (const auto& [count, text] : cases) {
    game.show(ItemNode::create(kBun, count));
    ASSERT_TRUE(game.shows(text)) << text;
    EXPECT_GE(game.withText(text)->worldBox().x, 0) << text;
  }
  // A single item gets no label, not even an empty one.
  game.show(ItemNode::create(kBun, 1));
  EXPECT_FALSE(game.find<Label>());
}

TEST(ItemTiles, OpenDetailsAtAQuickSteadyTapOnly) {
  WidgetGame game;
  std::string opened;
  hook::createItemDetails = [&](int itemId, int) {
    opened += "item " + std::to_string(itemId) + ";";
    return Node::create();
  };
  hook::showHeroDetails = [&](int itemId, int level) { opened += "hero " + std::to_string(level) + ";"; };
  const auto tile = ItemNodeWithTouch::create(kBun, 0);
  addAt(*director().running(), tile, kMiddle);
  addAt(*director().running(), ItemNodeWithTouch::create(kGuanYu, 0, -1, 7), {200, 200});

  // Two touches that must open nothing: one rests for 0.31 seconds, the other moves 6 points
  // before it lifts.
  game.press(kMiddle);
  game.advance(0.31);
  game.lift();
  game.press(kMiddle);
  game.move(kMiddle + Point(6, 0));
  game.lift();
  EXPECT_EQ(opened, "");

  // This probe is also the tap that opens the bun's details, which is why "item 201;" stands first
  // below. The tile keeps the touch from the screen beneath.
  EXPECT_FALSE(game.getsThrough(kMiddle));
  game.tap({200, 200});
  EXPECT_EQ(opened, "item 201;hero 7;");
  EXPECT_EQ(sceneChild(scene_tag::kItemDetails)->position(), Point(480, 300));

  hook::closeItemDetails = [&] { opened += "closed;"; };
  // With a target of its own the tile runs that and opens no details, so "item 201;" isn't added
  // again, while the open details are closed once. The target takes the tile off the scene during
  // the tile's own tap, which the touch handling has to bear.
  tile->setTarget(tile, [](ItemNodeWithTouch& tapped) { tapped.remove(); });
  game.tap(kMiddle);
  EXPECT_EQ(opened, "item 201;hero 7;closed;");
  // The hook refers to opened, which is destroyed before game because it is declared later. Left
  // set, a call during the game's teardown would write to a dead string.
  hook::closeItemDetails = nullptr;
}

// Three rows of 100, each with a tile at 50, 50.
class FriendList : public TableSource {
 public:
  int rowCount(TableView&) override { return 3; }
  Size rowSize(TableView&, int) override { return {100, 100}; }
  Ref<TableCell> cellFor(TableView&, int row, TableCell*) override {
    const auto cell = TableCell::create();
    const auto frame = Node::create();
    // Row 0 is the only one whose tile isn't told that it sits in a cell, so it serves as the
    // counterexample.
    addAt(*frame, ItemNodeWithTouch::create(kGuanYu, -1, -1, 1, /*inCell=*/row > 0), {50, 50});
    cell->add(frame);
    return cell;
  }
};

TEST(ItemTiles, InTheListOfFightFriendsChooseTheirRow) {
  // Declared before game so that it is destroyed after it: the list on the scene keeps a plain
  // pointer to its source.
  FriendList friends;
  WidgetGame game;
  hook::showHeroDetails = nullptr;
  const auto list = TableView::create({100, 300}, &friends);
  addAt(*director().running(), list, kMiddle);
  // The list is 300 high around the middle, so -100 hits row 2, 0 hits row 1 and 100 hits row 0.
  // The last tap leaves the choice at 1, since row 0's tile was made with inCell false.
  for (const auto& [height, chosen] : {std::pair{-100, 2}, {0, 1}, {100, 1}}) {
    game.tap(kMiddle + Point(0, height));
    EXPECT_EQ(GetPlayer()->selectedFightFriend, chosen) << height;
  }
}

TEST(BagCells, DrawWhatTheirBagShows) {
  WidgetGame game;
  // Read from the table so that the expected texts follow its data. The red case needs a value
  // above 3, as it draws a count of 3 as too few.
  const int needed = GetTable().item.row(kSoul).piecesNeeded;
  const std::string ofNeeded = "/" + std::to_string(needed);
  // Rows that give no colour expect the default one, white. Only pieces that add up to a whole
  // show "count/needed", red below the need and green once it is met; the universal piece shows
  // its bare count. An empty slot keeps its strip but has no number, whereas kCountOnly writes
  // even a 0.
  const struct {
    int bag, itemId, count, level;
    const char* strip;
    std::string text;
    Color color;
  } cases[] = {{CARRY, kBun, 12, -1, "number_bk", "12"},
               {CARRY, BagItem::kEmpty, 0, -1, "number_bk", ""},
               {HERO, kGuanYu, 1, 20, "level_bk", "20"},
               {PIECE, kSoul, 3, -1, "text_bk", "3" + ofNeeded, {255, 0, 0}},
               {PIECE, kSoul, needed, -1, "text_bk", std::to_string(needed) + ofNeeded, {0, 255, 0}},
               {PIECE, kBlueUniversalPiece, 6, -1, "text_bk", "6"},
               {BagItem::kCountOnly, kBun, 0, -1, "text_bk", "0"}};
  for (const auto& each : cases) {
    const auto cell = drawnCell(each.bag, each.itemId, each.count, each.level);
    EXPECT_EQ(framesIn(*cell, BagItem::kGroundsTag).back(), each.strip) << each.text;
    EXPECT_EQ(cell->child<GlyphLabel>(BagItem::kNumberTag)->text(), each.text);
    EXPECT_EQ(cell->child(BagItem::kNumberTag)->color(), each.color) << each.text;
  }
  EXPECT_EQ(cellAt(EQUIP, 0)->child<GlyphLabel>(BagItem::kNumberTag)->text(), "12");
}

TEST(BagCells, LeaveNothingOfTheLastItemWhenReused) {
  WidgetGame game;
  const auto cell = drawnCell(STORE, kBun, 3);
  EXPECT_EQ(cell->child<Label>(BagItem::kNameTag)->text(), GetTable().item.row(kBun).name.utf8());
  // The same cell goes through all ids in turn, so anything left from the bun or from the id
  // before would show. Negative ids other than kEmpty are locked slots with a second ground frame.
  // The icon has to be gone, while the name label stays as a child and is merely hidden.
  for (const int itemId : {-1, -2, -3, -4, kUnknown}) {
    cell->setItemId(itemId);
    cell->updateInfo();
    const bool locked = itemId != BagItem::kEmpty && itemId != kUnknown;
    EXPECT_EQ(framesIn(*cell, BagItem::kGroundsTag).size(), locked ? 2u : 1u) << itemId;
    EXPECT_FALSE(cell->child(BagItem::kIconTag) || cell->child(BagItem::kNameTag)->isVisible()) << itemId;
  }
}

TEST(BagCells, MarkAndProtectWhatIsInUse) {
  WidgetGame game;
  GamePlayer& player = *GetPlayer();
  // Both changes come before the cells are built, because the marks are drawn from the player's
  // state at that time. The first gives its hero "head" besides "embattle", the second gives an
  // unused hero "guard".
  player.SetDefaultHeroUID(static_cast<int64_t>(player.GetBagItem(HEROUSED, 0)->id()));
  player.SetBagItemExData(HERO, player.GetBagItem(HERO, 0)->id(), HEDT_DEFENCE, 1);
  const struct {
    Ref<BagItem> cell;
    std::vector<std::string> marks;
  } cases[] = {{BagItem::createWithHeroItem(player.GetBagItem(HEROUSED, 0)), {"embattle", "head"}},
               {cellAt(HEROUSED, 1), {"embattle"}},
               {BagItem::createWithHeroItem(player.GetBagItem(HERO, 0)), {"guard"}},
               {cellAt(HERO, 1), {}},
               {cellAt(EQUIP, 0), {"equiped"}},
               {cellAt(EQUIP, player.GetBagItemsCount(EQUIP) - 1), {}},
               {BagItem::createWithHeroItem(nullptr), {}}};
  for (const auto& [cell, marks] : cases) {
    EXPECT_EQ(framesIn(*cell, BagItem::kMarksTag), marks);
    // Selling asks for confirmation exactly when the cell wears a mark, so the two must agree even
    // for the cell made from a null hero.
    EXPECT_EQ(cell->isSellConfirmLayer(), !marks.empty());
  }
}

TEST(BagCells, ShowPricesWhileTheirScreenSells) {
  WidgetGame game;
  const auto bagScreen = Node::create();
  // The hook keeps only the screen's address to compare with, so it doesn't hold the screen alive.
  hook::isSellingBag = [selling = bagScreen.get()](const Object& target) { return &target == selling; };
  const auto cell = cellAt(CARRY, 0);
  const auto priceOf = [&](int each, int count) {
    cell->setSellPrice(each);
    cell->setCount(count);
    cell->updateInfo();
    const auto* label = cell->child<Label>(BagItem::kPriceTag);
    return label ? label->text() : "none";
  };
  // No target is set yet, so the cell belongs to no selling screen and has no price label.
  EXPECT_EQ(priceOf(5, 1), "none");
  cell->setTarget(bagScreen, {});
  EXPECT_EQ(priceOf(99'999, 1), "99999");
  // The price is each times count: 50'000 * 2 = 100'000 gives 10万, and 1'000'000 * 1000 gives 10亿.
  // The next product, 9'990'000'000, is beyond a 32-bit int and is cut to 99亿, not rounded up. A
  // price of -1 means that the item can't be sold, which brings the grey cover and the "nosell"
  // mark.
  EXPECT_EQ(priceOf(50'000, 2), "10万");
  EXPECT_EQ(priceOf(1'000'000, 1000), "10亿");
  EXPECT_EQ(priceOf(10'000'000, 999), "99亿");
  EXPECT_EQ(priceOf(-1, 1), "none");
  EXPECT_THAT(framesIn(*cell, BagItem::kMarksTag), ElementsAre("item_gray", "nosell"));
}

TEST(BagCells, TakeQuickTapsInsideTheirClipButNoFlick) {
  WidgetGame game;
  const auto list = ScrollView::create(kDesignSize);
  list->setContentSize(kDesignSize * 2);
  list->setTouchPriority(-1);
  showOnScene(list);
  // The clip ends at height 340, so the cell's middle at 320 can be touched but a point 30 higher,
  // at 350, can't.
  const auto cell = BagItem::create({0, 0, 960, 340});
  addAt(*list, cell, kMiddle);
  auto screen = Node::create();
  int taps = 0;
  cell->setTarget(screen, [&] { ++taps; });

  // The cell counts the tap and still lets it through, so that the list around it can scroll.
  EXPECT_TRUE(game.getsThrough(kMiddle));
  EXPECT_EQ(taps, 1);
  EXPECT_EQ(cell->getTouchPoint(), kMiddle);
  EXPECT_EQ(game.sounds().size(), 1u);
  game.press(kMiddle);
  // Only the clock moves here and no frame is run, unlike game.advance, which makes a touch count
  // as resting.
  engine::clock().advance(0.5);
  game.lift();
  EXPECT_EQ(taps, 2) << "a slow frame is no rest";

  // None of the four gestures from here on may count: a tap outside the clip, a rest of 0.31
  // seconds, a flick, and a tap after the target is gone. The offset is set back before the last
  // one so that the cell lies under the finger again.
  game.tap(kMiddle + Point(0, 30));
  game.press(kMiddle);
  game.advance(0.31);
  game.lift();
  game.drag(kMiddle, kMiddle - Point(0, 40), 0.1);
  game.advance(3);
  screen.reset();
  list->setOffset({});
  game.tap(kMiddle);
  EXPECT_EQ(taps, 2);
}

TEST(BagCells, ACopyShowsTheSameSlotWithItsNameButHasNoTarget) {
  WidgetGame game;
  const auto cell = drawnCell(CARRY, kBun, 12);
  int taps = 0;
  cell->setTarget(cell, [&] { ++taps; });
  // Hides the name on the original only; the copy is expected to show it all the same.
  cell->setIsShowName(false);

  const auto copy = cell->copy();
  // A copy takes over the slot's values but not its drawing, so it is bare until updateInfo.
  EXPECT_FALSE(copy->child(BagItem::kIconTag));
  copy->updateInfo();
  addAt(*director().running(), copy, kMiddle);
  EXPECT_TRUE(game.shows("12") && game.shows(GetTable().item.row(kBun).name.utf8()));
  game.tap(kMiddle);
  EXPECT_EQ(game.sounds().size(), 1u) << "it takes taps where the original does";
  EXPECT_EQ(taps, 0);
}

TEST(HeroCells, OutliveTheirBagAndWearEachMarkOnce) {
  WidgetGame game;
  EXPECT_FALSE(HeroItemNode::create(nullptr));
  const auto hero = HeroItemNode::create(GetPlayer()->GetBagItem(HERO, 0));
  // The bag lets go of its items here, so the next line holds only if the cell keeps its hero
  // alive itself.
  GetPlayer()->getBag(HERO)->Clear();
  EXPECT_EQ(hero->getItem()->tableid(), hero->child<BagItem>(HeroItemNode::kCellTag)->getItemId());

  // Taking off a mark that isn't there does nothing, and setting one twice adds it once. After the
  // selection is taken off, two children remain: the cell and the battle mark.
  hero->setGuardTag(false);
  hero->setSelTag(true);
  hero->setSelTag(true);
  hero->setBattleTag(true);
  hero->setSelTag(false);
  EXPECT_EQ(hero->children().size(), 2u);
  EXPECT_TRUE(isFromRow(*hero->children().back(), HeroItemNode::kInBattleMark));
}

}  // namespace
}  // namespace game
