#include "engine/draw/Canvas.h"
#include "engine/draw/ClipNode.h"
#include "engine/draw/DrawActions.h"
#include "engine/draw/Gauge.h"
#include "engine/draw/GlyphLabel.h"
#include "engine/draw/Sheet.h"
#include "engine/media/SkeletonNode.h"
#include "engine/media/TileMap.h"
#include "host/desktop/gallery/GalleryKit.h"
#include "host/desktop/gallery/Pages.h"

namespace desktop::gallery {
namespace {

using namespace engine;

constexpr Size kItemTile{92, 92};

// An icon on walnut in the rim of a quality. Its parts are its children, the icon last.
Ref<Node> itemTile(std::string_view icon, int quality) {
  const Ref<Node> tile = Node::create();
  tile->setSize(kItemTile);
  tile->setAnchor({0.5f, 0.5f});
  for (const std::string& file :
       {kitFile("tile"), kitFile("quality_" + std::to_string(quality)), std::string(icon)})
    place(*tile, Sprite::create(file), kItemTile.center());
  return tile;
}

void addCaption(Node& room, std::string_view text, Point at) {
  place(room, Label::create(text, kCaptionText), at);
}

void showSprites(Node& room) {
  const auto addTile = [&](std::string_view icon, int quality, std::string_view caption, float x) {
    Node* tile = place(room, itemTile(icon, quality), {x, 108});
    tile->setScale(0.88f);
    addCaption(room, caption, {x, 44});
    return tile;
  };
  addTile("gallery/sword.png", 5, "原样", 43);
  for (const Ref<Node>& part : addTile("gallery/wine.png", 3, "变灰", 132)->children()) part->setGrey(true);
  addTile("gallery/chest2.png", 4, "翻转", 221)
      ->run(act::forever(act::seq{act::wait(1.6), act::sineOut(act::turnOver(1.2, 0, 360))}));
}

void showText(Node& room) {
  TextStyle title = kPlaqueText;
  title.size = 32;
  place(room, Label::create("临江仙", title), {54, 152});

  TextStyle verse = kBodyText;
  verse.box = {kExhibit.width, 0};
  place(room, Label::create("滚滚长江东逝水，浪花淘尽英雄。是非成败转头空，青山依旧在，几度夕阳红。", verse),
        {2, 104})
      ->setAnchor({0, 1});

  if (Node* damage = place(room, GlyphLabel::create("-2380", "gallery/digits.fnt"), {200, 152}))
    damage->run(act::forever(
        act::seq{act::scaleTo(0.08, 1.25f), act::backOut(act::scaleTo(0.4, 1)), act::wait(1.5)}));
}

void addBar(Node& room, std::string_view caption, std::string_view fill, float y, double seconds) {
  constexpr float kBarX = 194;
  place(room, Label::create(caption, kCaptionText), {kBarX - 66, y + 22})->setAnchor({0, 0.5f});
  place(room, slice("trough", {135, 18}), {kBarX, y});
  if (Node* bar = place(room, Gauge::create(kitFile(fill)), {kBarX, y}))
    bar->run(act::forever(act::seq{act::fill(seconds, 15, 100), act::fill(seconds, 100, 15)}));
}

void showGauges(Node& room) {
  constexpr Point kSkill{56, 108};
  constexpr const char* kFire = "gallery/fire.png";
  if (Node* cooling = place(room, Sprite::create(kFire), kSkill)) cooling->setColor({90, 80, 80});
  if (Node* ready = place(room, Gauge::create(kFire, Gauge::Kind::Radial), kSkill))
    ready->run(act::forever(act::seq{act::fill(2, 0, 100), act::wait(0.6)}));
  addCaption(room, "冷却", {kSkill.x, 44});

  addBar(room, "我方", "bar_own", 134, 1.5);
  addBar(room, "友军", "bar_friend", 80, 2.5);
  addBar(room, "敌军", "bar_enemy", 26, 4);
}

// Walks up and down the road and strikes at each end.
Action patrol() {
  const Action march = act::times(3, act::play(animations().get("unit_walk")));
  const Action strike = act::play(animations().get("unit_attack"));
  const Action onwards = act::moveBy(march.duration(), {-90, 0});
  return act::forever(act::seq{act::flipX(true), act::together{march, onwards}, strike, act::flipX(false),
                               act::together{march, act::reverse(onwards)}, strike});
}

void showMap(Node& room) {
  addTray(room);
  Node& window = *place(room, ClipNode::create(kTrayWindow), {});
  TileMap* map = place(window, TileMap::create("gallery/map.tmx"), {4, -16});
  if (!map || !frames().load("gallery/unit.plist") || !animations().load("gallery/unit_animate.plist"))
    return;

  for (const TileMap::ObjectGroup& group : map->objectGroups()) {
    for (const TileMap::MapObject& post : group.objects) {
      const Point corner{std::stof(post.at("x")), std::stof(post.at("y"))};
      Sprite* sentry = place(*map, Sprite::create(), corner + map->tileSize().center() + Point(12, 18));
      sentry->setZ(group.index);
      sentry->run(patrol());
    }
  }
}

void showSkeletons(Node& room) {
  addTray(room);
  const Ref<SkeletonData> treasure =
      SkeletonData::read("gallery/treasure.json", SkeletonAtlas::read("gallery/treasure.atlas"));
  if (!treasure) return;

  const auto addChest = [&](std::string_view caption, float x) {
    SkeletonNode* chest = place(room, SkeletonNode::create(treasure), {x, 102});
    chest->play("animation", true);
    place(room, Label::create(caption, {.size = 18, .color = kOnLacquer}), {x, 30});
    return chest;
  };
  addChest("原样", 74);
  SkeletonNode* rare = addChest("换装加速", 190);
  rare->setSkin("rare");
  rare->setTimeScale(1.6f);
}

// A face, cut to the shape of a mask.
Ref<Sprite> portrait(std::string_view maskFile) {
  const Ref<Sprite> mask = Sprite::create(maskFile), face = Sprite::create("gallery/guan.png");
  if (!mask || !face) return nullptr;
  const Ref<Canvas> canvas = Canvas::create(mask->size());
  mask->setAnchor({});
  mask->setBlend(Blend::Replace);
  face->setAnchor({});
  face->setScale(mask->size().width / face->size().width);
  face->setBlend(Blend::KeepWhereOpaque);
  canvas->begin();
  canvas->draw(*mask);
  canvas->draw(*face);
  canvas->end();

  const Ref<Sprite> result = Sprite::create(canvas->picture());
  result->setFlipY(true);
  return result;
}

void showCanvas(Node& room) {
  constexpr Point kPlain{50, 114}, kCut{204, 114};
  place(room, Sprite::create("gallery/guan.png"), kPlain);
  addCaption(room, "原图", {kPlain.x, 44});
  if (Node* arrow = place(room, Sprite::create(kitFile("arrow_right")), {118, 114})) {
    const Action nudge = act::sineOut(act::moveBy(0.5, {6, 0}));
    arrow->run(act::forever(act::seq{nudge, act::reverse(nudge)}));
  }
  place(room, Sprite::create("gallery/medal.png"), kCut);
  place(room, portrait("gallery/disc.png"), kCut);
  addCaption(room, "按蒙版裁剪", {kCut.x, 44});
}

}  // namespace

Ref<Node> createSightsPage() {
  const Ref<Node> page = Node::create();
  showSprites(addCard(*page, "图片", "Sprite"));
  showText(addCard(*page, "文字", "Label · GlyphLabel"));
  showGauges(addCard(*page, "进度", "Gauge · NineSlice"));
  showMap(addCard(*page, "地图", "TileMap · Animation"));
  showSkeletons(addCard(*page, "骨骼", "SkeletonNode"));
  showCanvas(addCard(*page, "画布", "Canvas"));
  return page;
}

}  // namespace desktop::gallery
