/*
 * Walks the gallery scene from its sights through its controls to its panel, naming for each stop
 * a text that belongs there. tryControls must end with 黄忠 selected, because the stop that follows
 * it names that text.
 */
#include "engine/ui/EditBox.h"
#include "engine/ui/TableView.h"
#include "host/desktop/gallery/Gallery.h"
#include "host/desktop/tour/Tour.h"

namespace desktop {
namespace {

using namespace engine;

void tryControls(Tour& tour) {
  tour.tapText("出征");
  tour.awaitText("按下了「出征」");

  tour.tapText("请输入名字");
  tour.type("关云长");
  tour.pressReturn();
  tour.awaitText("你好，关云长");

  const Point list = tour.find<TableView>()->window().center();
  // Drags 60 units up, then waits 1.5 seconds before 黄忠 is tapped.
  tour.drag(list, list + Point(0, 60), 1.0);
  tour.advance(1.5);
  tour.tapText("黄忠");
}

void walkGallery(Tour& tour) {
  tour.run(GalleryScene::create());
  tour.advance(0.7);
  tour.stop("sights", "万象图鉴");

  tour.tapText("操作");
  tryControls(tour);
  tour.stop("controls", "选中了黄忠");

  tour.tapText("打开面板");
  tour.tapWidget("check");
  tour.stop("layout", "布局");
  tour.tapWidget("ok_button");
  tour.awaitText("面板：确定");
}

const EnlistLeg gallery{{"gallery", walkGallery}};

}  // namespace
}  // namespace desktop
