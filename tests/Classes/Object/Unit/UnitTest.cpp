/*
 * Puts single heroes on a field of the design size and checks what they show: facing, size,
 * numbers, names, buffs, skill effects and animations. Heroes are placed by row and column, with
 * row 0 at the top. Effects run as actions, so a test starts them, advances the game's time and
 * looks at the nodes in between. Times are chosen to fall inside or after a phase of the effect,
 * and changing a duration means changing the looks as well.
 */
#include <gmock/gmock.h>

#include "Classes/Data/Table.h"
#include "Classes/Object/Unit/BuildNode.h"
#include "Classes/Object/Unit/HpNode.h"
#include "engine/base/Files.h"
#include "engine/base/PropertyList.h"
#include "engine/draw/ColorLayer.h"
#include "engine/draw/GlyphLabel.h"
#include "engine/scene/Actions.h"
#include "tests/Classes/Scene/Fight/FightGame.h"

namespace game {
namespace {

using namespace engine;
using testing::ElementsAre;

// The field is anchored and placed at its centre, so it fills the screen exactly and a zoom scales
// it about the middle.
struct Units : testing::Test {
  Units() {
    const auto layer = Layer::create();
    field->setSize(kDesignSize);
    field->setAnchor({0.5, 0.5});
    field->setPosition(kDesignSize.center());
    layer->add(field);
    game.show(layer);
  }
  // The field keeps the hero alive, so the reference is good as long as he stays on it.
  Hero& add(int row, int col) {
    HeroInfo info;
    info.set_dataid(10002);
    info.set_row(row);
    info.set_col(col);
    info.set_hp(100);
    const auto hero = Hero::create(&info, {64, 64}, field, Hero::kNoFight);
    field->add(hero);
    return *hero;
  }
  // All values are texts, numbers included; the effect has to convert them.
  static Property script(std::initializer_list<std::pair<const char*, const char*>> values) {
    Property script = Property::emptyDictionary();
    for (const auto& [key, value] : values) script.set(key, Property::ofText(value));
    return script;
  }

  FightGame game;
  Ref<Node> field = Node::create();
};

// From (4, 4) to (7, 2) it is 3 rows down and 2 columns left, so the rows win and the hero faces
// the front. With 2 and 2 the columns win. His own cell also gives the front.
TEST_F(Units, FaceAlongTheLongerWayAndSidewaysOnADiagonal) {
  const Hero& hero = add(4, 4);
  const int cases[][3] = {{2, 5, kBack}, {7, 2, kFront}, {6, 6, kRight},
                          {2, 2, kLeft}, {4, 3, kLeft},  {4, 4, kFront}};
  for (const auto& [row, col, facing] : cases)
    EXPECT_EQ(hero.getDirection(row, col), facing) << row << "," << col;
}

TEST_F(Units, AHeroOnABuildingCoversFourCellsAndShowsNoName) {
  HeroInfo info;
  info.set_dataid(10002);
  info.set_row(3);
  info.set_col(4);
  const auto hero = BuildHeroNode::create(&info, {48, 48}, field);
  field->add(hero);
  // With cells of 48 the left edge is 4 * 48 = 192. Two rows starting at row 3 end 5 * 48 = 240
  // below the top, so the bottom edge is 640 - 240 = 400.
  EXPECT_EQ(hero->boundingBox(), Rect(192, 400, 96, 96));
  EXPECT_FALSE(game.withText(hero->getName()));
}

TEST_F(Units, NumbersStayOnTheScreenAndWaitForEachOther) {
  Hero& hero = add(0, 4);
  hero.playChangeHp({-30});
  hero.playChangeHp({-500});
  // Health changes at once and stops at 0, though 100 - 30 - 500 is far below. Only the numbers
  // wait their turn.
  EXPECT_EQ(hero.hp(), 0);
  EXPECT_EQ(hero.child<HpNode>(Hero::kBarTag)->getPercentage(), 0);
  game.advance(0.2);
  ASSERT_TRUE(game.find<GlyphLabel>());
  EXPECT_EQ(game.find<GlyphLabel>()->text(), "-30");
  // In the top row a number above the hero would leave the screen, so it begins below his centre.
  EXPECT_LT(game.find<GlyphLabel>()->position().y, hero.boundingBox().center().y);
  game.advance(0.6);
  EXPECT_EQ(game.find<GlyphLabel>()->text(), "-500");
}

TEST_F(Units, ANameStepsAsideForALabelThatRisesOverIt) {
  Hero& hero = add(4, 4);
  const Node& name = *hero.child(Hero::kNameTag);
  hero.playMissInfoAnimate();
  hero.playImmuneInfoAnimate();
  game.advance(0.4);
  // Two labels are queued, and the name stays hidden while one of them is over it.
  EXPECT_EQ(name.opacity(), 0);
  game.advance(4);
  EXPECT_EQ(name.opacity(), 255);

  // One who falls meanwhile may be revived.
  const Ref<Hero> fallen(&hero);
  BuffModel end;
  end.attacker = end.target = &hero;
  end.hitType = HT_DIE;
  hero.playMissInfoAnimate();
  field->run(act::seq(hero.createBuffAction(end)));
  game.advance(2);
  ASSERT_TRUE(hero.isDead());
  // Death interrupts the label. The name must be visible again even so, or a revived hero would
  // stand there without one.
  EXPECT_EQ(name.opacity(), 255);
}

TEST_F(Units, BuffsWithTheSameLoopShareIt) {
  const auto loops = [](const buffRecord& buff) {
    return GetTable().effect.row(buff.effectAnim).attach == 1;
  };
  // Takes the first buff whose effect is a lasting loop, so the test does not depend on a certain
  // row. There must be one, since the result is dereferenced.
  const int buff = std::ranges::find_if(GetTable().buff, loops)->id;
  Hero& hero = add(4, 4);
  const size_t bare = hero.children().size();
  for (int id : {buff, buff, 2005}) hero.addBuff(id);
  // The same buff counts twice, while 2005 leaves no entry.
  EXPECT_THAT(hero.buffIds(), ElementsAre(buff, buff));
  hero.removeBuff(buff);
  // Two buffs share one node. It goes with the last of them, not with the first.
  EXPECT_EQ(hero.children().size(), bare + 1);
  hero.removeBuff(buff);
  EXPECT_EQ(hero.children().size(), bare);
}

TEST_F(Units, AZoomOnACornerUncoversNothing) {
  const auto zoom =
      script({{"type", "3"}, {"inTime", "0.2"}, {"keepTime", "1"}, {"outTime", "0.2"}, {"scale", "2"}});
  field->run(act::seq(add(0, 14).createSkillEditorAction(zoom, {})));
  game.advance(0.5);
  // At scale 2 the field measures 1920 by 1280. Centring on the hero in the top right corner would
  // show empty space beyond the edge, so the field stops where its corner meets that of the
  // screen, at (-960, -640).
  EXPECT_NEAR(field->boundingBox().origin().distanceTo({-960, -640}), 0, 0.01);
  // The zoom takes 0.2 + 1 + 0.2 = 1.4 seconds, and 1.5 have passed after this.
  game.advance(1);
  EXPECT_NEAR(field->boundingBox().origin().length(), 0, 0.01);
  EXPECT_EQ(field->scaleX(), 1);
}

TEST_F(Units, AMaskLiftsOnlyCasterAndTargets) {
  const auto mask = ColorLayer::create({0, 0, 0}, 0);
  field->add(mask, 200, Hero::kMaskTag);
  Hero &caster = add(1, 1), &target = add(2, 2), &bystander = add(3, 3);
  // The opacity of 384 arrives as 128, which is 384 - 256.
  const auto darken = script({{"type", "1"}, {"keepTime", "1"}, {"opacity", "384"}});
  field->run(act::seq(caster.createSkillEditorAction(darken, {{&target}})));
  game.advance(0.5);
  // A hero's z is normally his row. Caster and target rise to 201, just above the mask at 200,
  // while the bystander keeps 3 and is darkened.
  EXPECT_THAT((std::array{mask->opacity(), caster.z(), target.z(), bystander.z()}),
              ElementsAre(128, 201, 201, 3));
  game.advance(1);
  EXPECT_THAT((std::array{caster.z(), target.z()}), ElementsAre(1, 2));
  EXPECT_FALSE(mask->isVisible());
}

TEST(UnitAnimations, ComeFromFilesOfTheirOwnWhereThereAreAny) {
  FightGame game;
  files().write("f.png", *files().read("hero/figure/2.png"));
  // Writes the two lists that belong to an image: one cuts a single frame of 24 by 24, the other
  // plays that frame twice for 0.5 seconds each.
  const auto describe = [](const std::string& base, const std::string& animation) {
    const std::string frame = "<string>" + base + "</string>";
    files().write(base + ".plist",
                  "<plist><dict><key>image</key><string>f.png</string><key>frames</key><dict><key>" + base +
                      "</key><string>0 0 24 24</string></dict></dict></plist>");
    files().write(base + "_animate.plist",
                  "<plist><dict><key>" + animation +
                      "</key><dict><key>delay</key><real>0.5</real><key>frames</key><array>" + frame + frame +
                      "</array></dict></dict></plist>");
  };
  // Only the attack to the right is described. The one to the left must be made from it by
  // mirroring, and the one to the back stays empty.
  describe("f", "f_attack_right");
  describe("f_stay_front", "f_stay_front_stay_front");
  UnitAnimations poses({72, 72}, 0.18f);
  poses.creatAnimates(files().writableFolder() + "f.png");
  ASSERT_TRUE(poses.stay[kFront] && poses.stayFrontFrame && poses.attack[kLeft]);
  EXPECT_FALSE(poses.attack[kBack] || poses.skill);

  const auto figure = Sprite::create();
  figure->run(*poses.attack[kLeft]);
  game.show(figure);
  game.advance(0.1);
  EXPECT_TRUE(figure->isFlippedX());
  // The frame of 24 is stretched to the requested 72, hence 3.
  EXPECT_EQ(figure->scaleX(), 3);
  EXPECT_EQ(poses.attack[kLeft]->duration(), 1);
}

}  // namespace
}  // namespace game
