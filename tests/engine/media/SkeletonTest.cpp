/*
 * Plays a small skeleton of two bones and one slot, and checks poses, regions, mixing, timing and
 * damaged files. The fixture writes the image, atlas and skeleton, read loads them, and showNode
 * puts a node on stage. Most checks look at the node's pieces, the pictures with places that a
 * pose gives. The expected positions follow from the numbers in the skeleton text, so a change
 * there moves them.
 */
#include "engine/media/SkeletonNode.h"
#include "tests/engine/media/MediaFixture.h"

namespace engine {
namespace {

// Each region is a name, then x, y, width and height within the image.
const std::string kAtlas = "image effect.png\nglow 0 0 64 64\nglow_gold 64 0 64 64\n";
// A bone's key is time, x, y, rotation and two scales; a slot's key is time, opacity and region.
// The "at" of a bone is its pose at rest, in the same order but without the time.
const std::string kSkeleton = R"({"atlas":"effect.atlas",
  "bones":[{"name":"root","at":[0,0,0,1,1]},{"name":"card","parent":"root","at":[0,20,0,1,1]}],
  "slots":[{"name":"card","bone":"card","region":"glow"}],
  "skins":[{"name":"gold","regions":{"card":"glow_gold"}}],
  "animations":[
    {"name":"animation","length":0.8,"loop":true,
     "bones":{"card":[[0,0,20,0,1,1],[0.8,0,70,90,1,1]]},
     "slots":{"card":[[0,255,"glow"],[0.8,0,"glow"]]}},
    {"name":"swing","length":1,"bones":{"root":[[0,100,0,90,2,2]]},
     "slots":{"card":[[0.25,255,"glow_gold"],[0.5,255,""],[0.75,255,"glow"]]}}]})";

struct Skeletons : MediaFixture {
  explicit Skeletons(Drawing drawing = NoDraw) : MediaFixture(drawing) {
    // Two squares side by side, so "glow" is red and "glow_gold" green.
    writeSquares("art/effect.png", 64, {kRed, kGreen});
    files().write("art/effect.atlas", kAtlas);
    files().write("art/effect.json", kSkeleton);
  }

  static Ref<SkeletonData> read() {
    return SkeletonData::read("art/effect.json", SkeletonAtlas::read("art/effect.atlas"));
  }
  void showNode() { app.show(node = SkeletonNode::create(read())); }

  void expectCardAt(Point expected) {
    ASSERT_EQ(node->pieces().size(), 1);
    // Regions are 64 pixels square, so (32, 32) is the middle of the piece.
    const Point centre = node->pieces()[0].place.apply(Point(32, 32));
    EXPECT_LT(centre.distanceTo(expected), 0.01) << centre.x << ", " << centre.y;
  }
  std::string region() {
    if (node->pieces().empty()) return "";
    return node->pieces()[0].picture == node->data()->atlas().region("glow") ? "glow" : "glow_gold";
  }

  Ref<SkeletonNode> node;
};

TEST_F(Skeletons, MoveLinearlyBetweenKeysAndLoop) {
  showNode();
  expectCardAt({0, 20});
  // A node that plays nothing counts as complete.
  EXPECT_TRUE(node->isComplete());
  node->play("animation", true);
  for (int round = 0; round < 2; ++round) {
    app.advance(0.4);
    // Half of 0.8 seconds takes the card from 20 to 45 and the opacity from 255 to 127.5.
    expectCardAt({0, 45});
    EXPECT_NEAR(node->pieces()[0].opacity, 127.5, 0.01);
    // Once a round has ended the node stays complete, even while it loops on.
    EXPECT_EQ(node->isComplete(), round > 0);
    app.advance(0.4);
    EXPECT_TRUE(node->isComplete());
  }
  node->setLoop(false);
  app.advance(0.4);
  EXPECT_TRUE(node->pieces().empty()) << "stays on the last pose, which is clear";
}

TEST_F(Skeletons, BonesFollowTheirParentAndTheFlip) {
  showNode();
  node->play("swing", false);
  // The root stands at (100, 0), turned clockwise by 90 degrees and doubled, so the card's 20
  // upwards becomes 40 to the right.
  expectCardAt({140, 0});
  node->setFlipX(true);
  expectCardAt({-140, 0});
}

TEST_F(Skeletons, RegionsSwitchAtTheirKeysAndWithTheSkin) {
  showNode();
  node->play("swing", false);
  for (const char* expected : {"glow", "glow_gold", "", "glow"}) {
    // The looks fall half way between the keys, at 0.125, 0.375, 0.625 and 0.875. Before the first
    // key at 0.25 the slot shows its own region.
    app.advance(0.125);
    EXPECT_EQ(region(), expected);
    app.advance(0.125);
  }
  node->setSkin("gold");
  EXPECT_EQ(region(), "glow_gold");
  node->setRegion("card", "");
  EXPECT_EQ(region(), "");
  // A change of skin also ends the region that was set by hand.
  node->setSkin("");
  EXPECT_EQ(region(), "glow");
}

TEST_F(Skeletons, MixOnlyTheChangeThatWasAskedFor) {
  showNode();
  node->mix("swing", "animation", 0.8f);
  node->play("animation", false);
  node->play("swing", true);
  // A mix was set from "swing" to "animation" but not the other way, so this change is immediate.
  expectCardAt({140, 0});
  app.advance(0.6);
  node->play("animation", false);
  // "swing" leaves the card at its rest of 20 and "animation" has brought it to 45 by now; half
  // way between is 32.5.
  app.advance(0.4);
  // Half way: the root at (50, 0), turned by 45 degrees and scaled by 1.5; the card 32.5 along it.
  const float reach = 32.5f * 1.5f * std::sqrt(0.5f);
  expectCardAt({50 + reach, reach});
}

TEST_F(Skeletons, KeepTheirOwnTimeOnAFasterTimelineAndAfterMovingHouse) {
  showNode();
  const Ref<Timeline> fight = Timeline::create();
  fight->setScale(3);
  node->setTimeline(fight);
  node->setTimeScale(2);
  node->play("animation", false);
  app.advance(0.1);
  node->remove();
  app.advance(1);
  app.show(node);
  app.advance(0.1);
  // Two steps of 0.1 at the node's own scale of 2 make 0.4 seconds. The timeline's scale of 3 does
  // not count, nor does the second spent off stage.
  expectCardAt({0, 45});
}

TEST_F(Skeletons, UnknownNamesAreLoggedAndChangeNothing) {
  showNode();
  node->setSkin("gold");
  node->play("animation", false);
  node->play("dance", true);
  node->setSkin("silver");
  node->setRegion("card", "smoke");
  node->setRegion("hat", "glow");
  EXPECT_EQ(node->playing(), "animation");
  EXPECT_EQ(region(), "glow_gold");
  // One line for each of the four unknown names, and each names the file.
  EXPECT_EQ(app.log().count("art/effect.json"), 4);
}

TEST_F(Skeletons, DamagedFilesGiveNullAndOneWarning) {
  // The replacements make a bone its own parent, name a missing bone or region, cut a pose short
  // or make it huge, put a key of 0.1 after one of 0.25, and give a negative length.
  for (const std::string& json :
       {std::string(), kSkeleton.substr(0, 200), std::string(100'000, '['), std::string("[]"),
        std::string("{}"), replaced(kSkeleton, R"("parent":"root")", R"("parent":"card")"),
        replaced(kSkeleton, R"("bone":"card")", R"("bone":"hand")"),
        replaced(kSkeleton, "glow_gold", "glow_red"), replaced(kSkeleton, "[0,20,0,1,1]", "[0,20]"),
        replaced(kSkeleton, "[0,20,0,1,1]", "[0,1e30,0,1,1]"), replaced(kSkeleton, "[0.5,255", "[0.1,255"),
        replaced(kSkeleton, "0.8,", "-1,")}) {
    SCOPED_TRACE(json.substr(0, 600));
    files().write("art/effect.json", json);
    EXPECT_EQ(SkeletonNode::create(read()), nullptr);
    expectOneWarningAbout("art/effect.json");
  }
  // The fifth reaches from 100 to 164 in an image 128 wide.
  for (const char* atlas : {"", "glow 0 0 64 64", "image gone.png", "image effect.png\nglow 0 0 64",
                            "image effect.png\nglow 100 0 64 64", "image effect.png\nglow -1 0 64 64"}) {
    SCOPED_TRACE(atlas);
    files().write("art/effect.atlas", atlas);
    EXPECT_EQ(read(), nullptr);
    expectOneWarningAbout("art/effect.atlas");
  }
}

struct DrawnSkeletons : Skeletons {
  DrawnSkeletons() : Skeletons(Draw) {}
};

TEST_F(DrawnSkeletons, AnArmatureLoadsAheadAndOutlivesTheCaches) {
  std::map<std::string, Ref<SkeletonData>> loaded;
  for (const std::string name : {"art/effect.json", "art/gone.json"})
    armatures().getLater(name, [&, name](Ref<SkeletonData> data) { loaded[name] = data; });
  // Callbacks wait for a later step and do not run inside getLater, even for a missing file.
  EXPECT_TRUE(loaded.empty());
  app.runUntil([&] { return loaded.size() == 2; });
  EXPECT_EQ(loaded["art/gone.json"], nullptr);
  EXPECT_EQ(loaded["art/effect.json"], armatures().get("art/effect.json"));

  app.show(node = SkeletonNode::create(loaded["art/effect.json"]));
  // From here on the node alone keeps its data and pictures alive.
  loaded.clear();
  armatures().clear();
  pictures().clear();
  node->setPosition({200, 200});
  node->playFirst();
  // One whole round and half of the next, since the file says that this animation loops.
  app.advance(0.8 + 0.4);
  // Half faded, and turned by 45 degrees about (200, 245).
  EXPECT_NEAR(pixelAt({200, 285}).r, 128, 2);
  EXPECT_EQ(pixelAt({229, 274}), kBlack);
}

}  // namespace
}  // namespace engine
