#include "host/desktop/gallery/Gallery.h"

#include "engine/draw/ColorLayer.h"
#include "engine/ui/Menu.h"
#include "engine/ui/PageSwitcher.h"
#include "host/desktop/gallery/GalleryKit.h"
#include "host/desktop/gallery/Pages.h"

namespace desktop {

using namespace engine;
using namespace gallery;

namespace {

constexpr Rect kPanel{12, 12, 936, 586};
constexpr Size kPlaque{260, 54};
constexpr Size kTab{124, 46};
constexpr Point kFirstTab{98, 549};
constexpr float kTabPitch = 130;
constexpr Point kStatusEnd{884, 547};
constexpr int kBackdropShade = 70;

}  // namespace

bool GalleryApplication::launched() {
  setDefaultFont("fonts/gbk.ttf");
  const Ref<GalleryScene> scene = GalleryScene::create();
  director().run(scene);
  return scene != nullptr;
}

bool GalleryScene::init() {
  const Ref<Sprite> backdrop = Sprite::create(kLandscape);
  if (!backdrop || !Scene::init()) return false;
  place(*this, backdrop, kDesignSize.center());
  add(ColorLayer::create(kInk, kBackdropShade));
  addFrame();

  Label* status = place(*this, Label::create("引擎里的每一种节点，都在这两页上", kCaptionText), kStatusEnd);
  status->setAnchor({1, 0.5f});
  const Report report = guard(status, [status](std::string_view news) {
    status->setText(news);
    status->setColor(kStress);
  });
  pages_ = place(*this, PageSwitcher::create({createSightsPage(), createControlsPage(report)}), {});
  addTab("画面");
  addTab("操作");
  showPage(0);
  return true;
}

void GalleryScene::addFrame() {
  const Point top{kPanel.center().x, kPanel.top()};
  place(*this, slice("panel", kPanel.size()), kPanel.center());
  place(*this, slice("plaque", kPlaque), top);
  place(*this, Label::create("万象图鉴", kPlaqueText), top);

  const Ref<PictureItem> close = kitItem("close", [] { director().end(); });
  close->setPosition({kPanel.right() - 20, kPanel.top() - 8});
  place(*this, Menu::create({close}), {});
}

void GalleryScene::addTab(std::string_view title) {
  const int index = static_cast<int>(tabs_.size());
  const Ref<Button> tab = Button::create(title, kitFile("tab_off"), {.size = 24, .color = kOnLacquer});
  tab->setBackground(kitFile("tab_on"), Button::Highlighted);
  tab->setTitleColor(kStress, Button::Highlighted);
  tab->setSize(kTab);
  tab->setZoomOnPress(false);
  tab->on(Button::Release, [this, index] { showPage(index); });
  tabs_.push_back(place(*this, tab, kFirstTab + Point(index * kTabPitch, 0)));
}

void GalleryScene::showPage(int index) {
  pages_->switchTo(index);
  for (int tab = 0; tab < std::ssize(tabs_); ++tab) tabs_[tab]->setHighlighted(tab == index);
}

}  // namespace desktop
