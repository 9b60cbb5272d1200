/*
 * Builds a crowded screen from a fixed grid of cards, so that drawing can be measured on the same
 * content each time. init makes the shared pictures once and passes them to addCard, which places
 * the twenty nodes of one card. sway works on the finished children and relies on their number
 * being kNodes.
 */
#include "tests/engine/draw/SampleScreen.h"

#include <algorithm>

#include "engine/draw/Label.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Actions.h"
#include "engine/ui/Button.h"

namespace engine {
namespace {

// 50 cards of 2 nine-slices, 12 sprites, 5 labels and a button make the 1,000 nodes of kNodes;
// change these together.
constexpr int kCards = 50, kCardsInRow = 10;
constexpr Size kCardSize{96, 128};
constexpr int kTokensOnCard = 12, kTokensInRow = 4;
constexpr const char* kTexts[] = {"关羽", "攻击120", "Lv.25", "防御86", "×3"};
constexpr Outline kInk{{46, 17, 0}, 2};

}  // namespace

Image sampleImage(int index) {
  const int side = 24 + index / 2;
  Image image(side, side);
  for (int y = 0; y < side; ++y) {
    for (int x = 0; x < side; ++x) {
      // Distance from the pixel's middle to the rim, so the edge fades over one pixel.
      const float inside = side / 2.f - Point(x + 0.5, y + 0.5).distanceTo(Size(side, side).center());
      const auto covered = [&](int value) {
        return static_cast<uint8_t>(value * std::clamp(inside, 0.f, 1.f));
      };
      // The colours are scaled by the coverage just as alpha is, which gives premultiplied pixels.
      image.at(x, y) = {covered(index * 6), covered(240 - index * 5), covered(y * 5), covered(255)};
    }
  }
  return image;
}

bool SampleScreen::init() {
  if (!Scene::init()) return false;
  std::vector<Ref<Picture>> tokens;
  for (int i = 0; i < kSamplePictures; ++i) tokens.push_back(Picture::fromImage(sampleImage(i)));
  for (int i = 0; i < kCards; ++i) addCard(i, tokens);
  return true;
}

void SampleScreen::addCard(int index, const std::vector<Ref<Picture>>& tokens) {
  const Point corner{index % kCardsInRow * kCardSize.width, index / kCardsInRow * kCardSize.height};
  const auto put = [&](Node* node, Point centre) {
    node->setPosition(corner + centre);
    add(node);
  };
  const auto putSized = [&](Node* node, Point centre, Size size) {
    node->setSize(size);
    put(node, centre);
  };

  putSized(NineSlice::create("ui/kit/row.png"), kCardSize.center(), kCardSize);
  putSized(NineSlice::create("ui/kit/inset.png"), {48, 78}, {84, 88});
  for (int i = 0; i < kTokensOnCard; ++i) {
    // Card 3 starts at picture 36 and wraps after 39 to 0.
    put(Sprite::create(tokens[(index * kTokensOnCard + i) % kSamplePictures]),
        {21 + i % kTokensInRow * 18, 54 + i / kTokensInRow * 25});
  }
  for (int i = 0; i < std::ssize(kTexts); ++i) {
    put(Label::create(kTexts[i], {.size = 18, .color = {255, 246, 220}, .outline = i % 2 ? Outline() : kInk}),
        {48, 114 - i * 18});
  }
  putSized(Button::create("购买", "ui/kit/cinnabar.png", {.size = 18}), {48, 18}, {80, 30});
}

void SampleScreen::sway(int count) {
  const Action there = act::moveBy(0.5, {8, 4});
  const Action swaying = act::forever(act::seq{there, act::reverse(there)});
  // Without this a second call would add a sway to nodes that already have one.
  for (Node* node : children()) node->stopActions();
  for (int i = 0; i < count; ++i) {
    // A stride that shares no factor with the number of nodes reaches each once, and every kind alike.
    children()[i * 7 % kNodes]->run(swaying);
  }
}

}  // namespace engine
