/*
 * Makes the icons, quality frames and quality colours that item cells are drawn with. The icon
 * functions go from an id to a picture path and give null when there is none, so callers have to
 * check. Frame and colour of a quality sit in one table, and `isQuality` guards each lookup in it.
 */
#include "Classes/Layers/Common/Items/ItemIcon.h"

#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "DataContract.pb.h"

namespace game {
namespace {

using namespace engine;

constexpr char kSheet[] = "ui/layers/BagLayer/bag_item_bks.plist";
constexpr Size kIconSize{80, 80};
constexpr int kRowFormulaPaper = 111;
constexpr float kScaleOnPaper = 0.5f;
constexpr int kIconPieceMark = 444;

struct Quality {
  const char* frame;
  Color color;
};
constexpr Quality kQualities[] = {
    {"bag_quality_gray_frame.png", {166, 166, 166}}, {"bag_quality_white_frame.png", {255, 255, 255}},
    {"bag_quality_green_frame.png", {0, 255, 0}},    {"bag_quality_blue_frame.png", {0, 168, 255}},
    {"bag_quality_purple_frame.png", {255, 0, 255}}, {"bag_quality_gold_frame.png", {255, 127, 0}}};

bool isQuality(int quality) { return quality >= 0 && quality < std::ssize(kQualities); }

// The paper becomes the parent and the icon its child at half scale, so the caller must go on with
// the returned node.
Ref<Node> onPaper(Node& icon) {
  Ref<Node> paper = Rows().make(kRowFormulaPaper);
  icon.setScale(kScaleOnPaper);
  addAt(*paper, &icon, paper->size().center());
  return paper;
}

}  // namespace

Ref<Node> createItemIcon(int itemId) {
  const itemRecord* item = GetTable().item[itemId];
  Ref<Node> icon = item ? createIconSprite(item->icon) : nullptr;
  if (!icon) return nullptr;
  if (item->type == FORMULA) icon = onPaper(*icon);
  if (item->type == ITEMPIECE) addAt(*icon, createIconSprite(kIconPieceMark), icon->size().center());
  // Fitting comes last, so that paper or mark shrinks together with the icon as one picture.
  stretchTo(*icon, kIconSize);
  return icon;
}

Ref<Sprite> createIconSprite(int iconId) {
  const std::string_view path = TableHelper::IconPath(iconId);
  return path.empty() ? nullptr : Sprite::create(path);
}

Ref<Sprite> createFittedIcon(int iconId) {
  Ref<Sprite> icon = createIconSprite(iconId);
  if (icon) stretchTo(*icon, kIconSize);
  return icon;
}

// A quality outside 0 to 5 gives the default colour.
Color getColor3B(int quality) { return isQuality(quality) ? kQualities[quality].color : Color(); }

ItemFrames::ItemFrames() : sheet_(frames().load(kSheet)) {}

// Gives null if the sheet did not load.
Ref<Sprite> ItemFrames::sprite(std::string_view frame) const {
  return sheet_ ? Sprite::create(sheet_->frame(frame)) : nullptr;
}

Ref<Sprite> ItemFrames::qualityFrame(int quality) const {
  return isQuality(quality) ? sprite(kQualities[quality].frame) : nullptr;
}

}  // namespace game
