/*
 * Shows the details of one item and runs what its button does. At most one panel is registered:
 * open() clears the former before it makes the next. build() makes all the nodes from details_,
 * and followModel() repeats that when the model has been read anew. A tap on the button goes
 * through onUseItemClick() to the method for the item's type, which acts once the model has
 * settled and then clears the panel. What runs after that works with copied ids and hooks, not
 * with the panel.
 */
#include "Classes/Layers/Bag/PropDetailsLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Bag/PropDetailMainLayer.h"
#include "Classes/Layers/Common/Dialogs/ConfirmDialog.h"
#include "Classes/Layers/Common/Items/BagItem.h"
#include "Classes/Layers/Common/Items/FlyItemLayer.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Hero/HeroDropLayer.h"
#include "Classes/Layers/Hero/HeroSelectLayer.h"
#include "Classes/Layers/Share/ShareToFriendLayer.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/Crafting.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/FixedIds.h"
#include "engine/base/Notices.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

constexpr int kTextSpendUniversal = 1761;
constexpr int kMenuTag = 500, kCloseTag = 1000;
constexpr char kUseDisabled[] = "ui/layers/BagLayer/useitem2.png";
constexpr char kComposeDisabled[] = "ui/layers/BagLayer/hecheng0.png";

constexpr float kRim = 12, kTextMargins = 10, kContentMargins = 18, kWideningStep = 10, kWidestInner = 1000;
constexpr float kGridMargins = 30;
constexpr Point kFirstIngredient{30, -40}, kIngredientStep{135, -155};
constexpr float kDropButtonShift = 85;
constexpr int kHighestFramedQuality = 4;
constexpr Color kEnough{0, 255, 0}, kLacking{255, 0, 0};
constexpr double kSlideSeconds = 0.2;

// The flying items whose start is the panel's icon, and the tag of that entry.
constexpr int kFlyGroup = 0, kFlyTag = 0;

void celebrate(int product, const char* key) {
  ShareToFriendLayer::shareItem(product);
  const auto flying = FlyItemLayer::shareFly();
  FlyItemGroup& group = flying->getGroup(kFlyGroup);
  group.setItemId(kFlyTag, product);
  group.flyItemByTag(kFlyTag);
  hook::reloadBag();
  toastSuccess(localText(key));
}

// Runs what the panel's button does when the server will find the item in the slot that it is told.
void onceSettled(std::function<void()> use) { GetPlayer()->stateReader.onceSettled(std::move(use)); }

// Weak, so that the panel lives only as long as the scene or a caller holds it, and a destroyed
// one reads as null.
Weak<PropDetailsLayer>& instance() {
  static Weak<PropDetailsLayer> panel;
  return panel;
}

const FillHooks fill([] {
  hook::createItemDetails = [](int itemId, int) { return Ref<Node>(PropDetailsLayer::create(itemId)); };
  hook::closeItemDetails = PropDetailsLayer::clear;
});

float pictureHeightOf(int row) {
  const auto picture = pictures().get(GetTable().component.row(row).image);
  return picture ? picture->fullSize().height : 0;
}

// The cell has room for about six signs.
std::string ownedOfRequired(const Ingredient& ingredient) {
  // The limits keep the text to six signs: 100 of 10 gives "100/10" and 101 gives "N/10", while
  // 1000 of 5 gives "1000/5" and 1001 gives "N/5".
  const int most = ingredient.required >= 10 ? 100 : 1000;
  return (ingredient.owned > most ? "N" : std::to_string(ingredient.owned)) + "/" +
         std::to_string(ingredient.required);
}

}  // namespace

Ref<PropDetailsLayer> PropDetailsLayer::create(const BagItem* cell, int) {
  return open(cell ? PropDetails::ofBagItem(cell->getBagId(), cell->getUuid()) : PropDetails());
}

Ref<PropDetailsLayer> PropDetailsLayer::create(int itemId, int) { return open(PropDetails::ofItem(itemId)); }

Ref<PropDetailsLayer> PropDetailsLayer::open(PropDetails details) {
  clear();
  Ref<PropDetailsLayer> panel = make<PropDetailsLayer>(std::move(details));
  instance() = panel;
  return panel;
}

PropDetailsLayer* PropDetailsLayer::getInstance() { return instance().get(); }

void PropDetailsLayer::clear() {
  // The entry is emptied first, so a clear() that is called during the removal finds nothing to
  // do. The strong reference keeps the panel alive while the view around it, which may be its last
  // owner, is removed.
  const Ref<PropDetailsLayer> panel = std::exchange(instance(), nullptr).lock();
  if (!panel) return;
  if (auto* view = as<PropDetailMainLayer>(panel->parent())) view->remove();
  panel->remove();
}

// In the lower half of the height the panel stands on the point, in the upper half it hangs from
// it. With a height of 640, a panel of 400 and a margin of 10, a point at 300 would reach 700, so
// it moves to 10. One at 350 would hang down to -50, so it moves to 410.
void PropDetailsLayer::placeAt(Node& panel, Point point, bool toTheRight, float height, float margin) {
  const bool stands = point.y < height / 2;
  const float own = panel.size().height;
  if (stands && point.y + own > height) point.y = margin;
  if (!stands && point.y - own < 0) point.y = own + margin;
  panel.setAnchor({toTheRight ? 0 : 1, stands ? 0 : 1});
  panel.setPosition(point);
}

bool PropDetailsLayer::init(PropDetails details) {
  if (details.source == PropDetails::kNone) return false;
  Layer::init();
  details_ = std::move(details);
  setPositionByAnchor(true);
  setTouchPriority(kPriority);
  setTouchClaim(Pass);
  setTouch(TouchMode::Single);
  setCover(Cover::Box);
  build();
  notices().observe(this, notice::kStateRead, [this] { followModel(); });
  return true;
}

// A panel opened by item id keeps what it showed. One for a bag item closes once the item is gone,
// for example after the last of a stack was used.
void PropDetailsLayer::followModel() {
  if (!details_.isFromBag()) return;
  PropDetails now = PropDetails::ofBagItem(details_.bagType, details_.uuid);
  if (now.source == PropDetails::kNone) return clear();
  details_ = std::move(now);
  // The sources lie beside the panel as it is.
  if (dropList_) return;
  // build() makes a new close button, so the choice made through hideCloseMenu() has to be carried
  // over, or a second cross would appear inside PropDetailMainLayer.
  const bool hasClose = closeButton_->isVisible();
  removeAll();
  build();
  closeButton_->setVisible(hasClose);
}

// The order counts: layOut() makes and sizes inner_, which the others add to. addUniversalPieces()
// recolours the level line and switches the action button, so both must exist by then. The formula
// block comes last because its answer decides whether that button is enabled.
void PropDetailsLayer::build() {
  layOut();
  addIconBlock();
  addButtons();
  addUniversalPieces();
  if (details_.itemType == FORMULA) {
    const auto grid = rows_.add(kRowIngredients, inner_);
    rows_.add(kRowIngredientsTitle, grid);
    const bool complete = ShowIngreInfo(*grid);
    rows_.add(kRowIngredientsMissing, grid)->setVisible(!complete);
    actionButton_->setEnabled(complete);
  }
}

void PropDetailsLayer::onEnter() {
  Layer::onEnter();
  playEnterAction(this);
}

int PropDetailsLayer::chosenUniversalPieces() const {
  return universalPieces_ ? universalPieces_->chosen() : 0;
}

bool PropDetailsLayer::isPiece() const { return details_.itemType == ITEMPIECE; }

// A soul piece has the row even outside the bag, since its button for the drop sources is shown
// there too. The other types need it only for the action button, which is hidden for items that
// are not from the bag.
bool PropDetailsLayer::hasButtonRow() const {
  const int type = details_.itemType;
  return isPiece() || (details_.isFromBag() &&
                       (type == GIFT || type == FORMULA || type == kPairsGameItem || type == kKiteGameItem));
}

// The nodes are made for one given width and not yet placed. layOut() calls this for each width it
// tries and places the last set alone.
std::vector<PropDetailsLayer::Line> PropDetailsLayer::makeLines(float width) const {
  std::vector<Line> lines;
  const auto addText = [&](int row, std::string_view text) {
    const auto label = rows_.make(row, inner_, {.text = text, .box = Size(width, 0)});
    lines.push_back({label, label->size().height});
  };
  for (const auto& [row, text] :
       {std::pair{kRowAttributes, &details_.attributes}, {kRowExtra, &details_.extra}}) {
    if (text->empty()) continue;
    addText(row, *text);
    const auto divider = rows_.make(kRowDivider, inner_);
    stretchTo(*divider, {width, divider->size().height});
    lines.push_back({divider, divider->size().height});
  }
  if (!details_.description.empty()) {
    addText(kRowDescriptionTitle, {});
    addText(kRowDescription, details_.description);
  }
  return lines;
}

// The panel widens until its texts fit the height of its row, and is then only as high as they need.
void PropDetailsLayer::layOut() {
  const auto background = rows_.add(kRowBackground);
  inner_ = rows_.add(kRowInner);
  const Size designed = UIComponent::GetUISize(kRowBackground);
  Size inner{designed.width - kRim, designed.height - kRim};
  const float iconBlock = pictureHeightOf(kRowIconFrame);

  std::vector<Line> lines;
  float needed = 0;
  // From an inner width of 388 it tries 398, 408 and so on, and makes the lines again each time
  // because their wrapping changes the height. The second condition ends the search at 1008 at the
  // latest, even if the texts still do not fit.
  for (;; inner.width += kWideningStep) {
    lines = makeLines(inner.width - kTextMargins);
    needed = kContentMargins + iconBlock + (hasButtonRow() ? pictureHeightOf(kRowUse) : 0);
    for (const Line& line : lines) needed += line.height;
    if (needed <= inner.height || inner.width > kWidestInner) break;
  }
  // Other items take exactly the height their texts need, which can be more than the designed one
  // if the widest try was still too low. A formula keeps the designed height and gets room for its
  // ingredients at the side in place of the rim.
  const bool formula = details_.itemType == FORMULA;
  if (!formula) inner.height = needed;
  const float beside = formula ? UIComponent::GetUISize(kRowIngredients).width + kGridMargins : kRim;
  setSize({inner.width + beside, inner.height + kRim});
  background->setSize(size());
  UIComponent::SetNodePostion(GetTable().component.row(kRowBackground), this, background);
  inner_->setSize(inner);
  UIComponent::SetNodePostion(kRowInner, this, inner_);

  // Lines are stacked downwards by their upper left corners. `needed` counted the whole content
  // margin of 18 and only half is spent above the icon, so 9 and the button row remain below the
  // last line.
  float top = inner.height - kContentMargins / 2 - iconBlock;
  for (const Line& line : lines) {
    addAt(*inner_, line.node, {kTextMargins / 2, top}, {0, 1});
    top -= line.height;
  }
}

void PropDetailsLayer::addIconBlock() {
  const auto name =
      rows_.add(kRowName, inner_, {.text = details_.name, .color = getColor3B(details_.quality)});
  shrinkToFit(*name, inner_->size().width - name->boundingBox().x);
  iconFrame_ = rows_.add(kRowIconFrame, inner_);
  const Point middle = iconFrame_->size().center();
  const ItemFrames frames;
  if (details_.quality > 0) addAt(*iconFrame_, frames.sprite(ItemFrames::kGround), middle);
  // The highest quality, 5, gets the ground but no frame, as the frames end at 4.
  if (details_.quality > 0 && details_.quality <= kHighestFramedQuality)
    addAt(*iconFrame_, frames.qualityFrame(details_.quality), middle);
  addAt(*iconFrame_, createItemIcon(details_.itemId), middle);
  levelLine_ = rows_.add<Label>(kRowLevelLine, iconFrame_, {.text = details_.levelLine});
  if (isPiece() && details_.owned < details_.needed) levelLine_->setColor(kLacking);

  const auto flying = FlyItemLayer::shareFly();
  // Each rebuild makes a new icon frame, so the entry that pointed to the former one is dropped
  // before the new one is pushed under the same tag.
  flying->getGroup(kFlyGroup).clearItem();
  flying->getGroup(kFlyGroup).pushItem(details_.itemId, iconFrame_, kFlyTag);
}

void PropDetailsLayer::addButtons() {
  const auto menu = addMenu(inner_, kPriority, 0, kMenuTag);
  actionButton_ = rows_.add<PictureItem>(isPiece() ? kRowCompose : kRowUse, menu,
                                         {.onTap = [this] { onUseItemClick(); }});
  actionButton_->setDisabledPicture(Sprite::create(isPiece() ? kComposeDisabled : kUseDisabled));
  // The button is hidden and not left out, because build() and updateMasterPieceNum() use it
  // without asking whether it is there.
  actionButton_->setVisible(details_.isFromBag() && hasButtonRow());
  if (isPiece()) {
    // A universal piece cannot be composed by itself, however many there are. For the others this
    // is the state without universal pieces, which updateMasterPieceNum() replaces when there is a
    // counter.
    actionButton_->setEnabled(!details_.isUniversalPiece() && details_.owned >= details_.needed);
    const auto sources = rows_.add(kRowDropSources, menu, {.onTap = [this] { onDropGuidClick(); }});
    if (!details_.isFromBag()) sources->setX(sources->position().x + kDropButtonShift);
  }
  closeButton_ = rows_.add(kRowClose, addMenu(this, kPriority, 1),
                           {.tag = kCloseTag, .onTap = [this] { onCloseClick(); }});
}

// Fills two columns from the top and answers whether every ingredient is met. The fourth, i = 3,
// goes to column 1 of row 1: x is 30 + 135 = 165, and y is the grid's height - 40 - 155. A formula
// without ingredients counts as complete.
bool PropDetailsLayer::ShowIngreInfo(Node& grid) const {
  const std::vector<Ingredient> ingredients = ingredientsOf(details_.itemId);
  for (int i = 0; i < std::ssize(ingredients); ++i) {
    const Ingredient& ingredient = ingredients[i];
    const auto cell = BagItem::create();
    cell->setBagId(ingredient.isEquipment ? int{EQUIP} : BagItem::kCountOnly);
    cell->setItemId(ingredient.itemId);
    if (ingredient.piece) cell->setItem(EQUIP, *ingredient.piece);
    cell->updateInfo();
    cell->updateNum(ownedOfRequired(ingredient), ingredient.isMet() ? Color() : kLacking);
    addAt(grid, cell,
          kFirstIngredient + Point(kIngredientStep.x * static_cast<float>(i % 2),
                                   grid.size().height + kIngredientStep.y * static_cast<float>(i / 2)),
          {0, 1});
  }
  return std::ranges::all_of(ingredients, &Ingredient::isMet);
}

void PropDetailsLayer::addUniversalPieces() {
  // Read before the old counter is dropped, so that a rebuild starts the new one with the number
  // the player had chosen.
  const int chosen = chosenUniversalPieces();
  universalPieces_ = nullptr;
  if (!isPiece() || !details_.isFromBag() || details_.isUniversalPiece() || details_.universalOwned < 0)
    return;
  universalPieces_ = UniversalPieceCounter::create(details_, chosen, inner_->size(), kPriority);
  universalPieces_->setCallback([this] { updateMasterPieceNum(); });
  inner_->add(universalPieces_);
  updateMasterPieceNum();
}

// From here on the counter decides, so 20 own pieces of 30 can be enough once universal ones are
// added, although addButtons() had disabled the button.
void PropDetailsLayer::updateMasterPieceNum() {
  levelLine_->setColor(universalPieces_->isEnough() ? kEnough : kLacking);
  actionButton_->setEnabled(universalPieces_->isEnough());
}

bool PropDetailsLayer::onTouchBegan(Touch&) { return isPiece() && !details_.isUniversalPiece(); }

void PropDetailsLayer::onTouchEnded(Touch& touch) {
  // Counts as a tap only when the finger went down and came up on the icon. The piece's linkId is
  // the item that it composes into, and that one is shown.
  if (!iconFrame_->isHitAt(touch.start) || !iconFrame_->isHitAt(touch.location)) return;
  const DBItem hero = HeroSelectLayer::CreateDefaultItem(GetTable().item.row(details_.itemId).linkId, 1);
  create_heroselectWithitem(&hero, HeroSelectLayer::kPriority, true, false);
}

void PropDetailsLayer::onUseItemClick() {
  if (!details_.isFromBag()) return;
  // Done while the icon is still in place: compose() and forgeProduct() clear the panel, and the
  // product may fly only after that.
  FlyItemLayer::shareFly()->getGroup(kFlyGroup).calLocation(false);
  if (GetTable().item.row(details_.itemId).useLevel > GetPlayer()->level())
    return toastError(ERR_LEVEL_NOT_ENOUGH);
  switch (details_.itemType) {
    case GIFT:
      return openGift();
    case ITEMPIECE:
      // Own pieces are spent without a question. Only universal ones, which could serve for
      // another item as well, need the player's consent.
      if (chosenUniversalPieces() == 0) return compose();
      return showOnTop(ConfirmDialog::create(localText(kTextSpendUniversal, chosenUniversalPieces()),
                                             kPriority - 1, guard(this, [this] { compose(); })));
    case FORMULA:
      return onceSettled(guard(this, [this] { forgeProduct(); }));
    case kPairsGameItem:
    case kKiteGameItem:
      return onceSettled(guard(this, [this] { startGame(); }));
    default:
      return;
  }
}

// Full builder strength and full resources only raise a question, and a yes leads to
// ForceUseGiftItem(). A full bag cannot be overruled from here. The slot is looked up by uuid at
// the tap, since the gift may have moved after the panel opened.
void PropDetailsLayer::openGift() {
  const DBItem* gift = GetPlayer()->GetBagItem(details_.bagType, details_.uuid);
  if (!gift) return clear();
  const GiftCheck check = GetPlayer()->canUseGift(details_.bagType, saturate(gift->bagindex()));
  const auto anyway = guard(this, [this] { ForceUseGiftItem(); });
  switch (check.reason) {
    case GiftCheck::kUsable:
      return ForceUseGiftItem();
    case GiftCheck::kBagFull:
      return showOnTop(global().createFullBagDlg(check.detail, kPriority - 1));
    case GiftCheck::kBuilderStrengthFull:
      return showOnTop(ConfirmDialog::create(localText("builder_physical_is_full_use_item_although"),
                                             kPriority - 10000, anyway));
    case GiftCheck::kResourceFull: {
      const Ref<Node> dialog = global().createFullResDlg(check.detail, kPriority - 100000);
      // The dialog comes back as a plain node and need not be a question. Only a ConfirmDialog has
      // an OK to which using the gift can be tied.
      if (auto* question = as<ConfirmDialog>(dialog.get())) question->setOkCallback(anyway);
      return showOnTop(dialog);
    }
    case GiftCheck::kNotUsable:
      return;
  }
}

void PropDetailsLayer::ForceUseGiftItem() {
  // Bag and uuid are copied, as clear() takes the panel away before this may run. The slot is
  // looked up again at that time, and if the gift has gone nothing is sent.
  onceSettled([bag = details_.bagType, uuid = details_.uuid] {
    if (const DBItem* gift = GetPlayer()->GetBagItem(bag, uuid))
      GetPlayer()->useGift(bag, saturate(gift->bagindex()));
  });
  clear();
}

void PropDetailsLayer::forgeProduct() {
  const auto onForged = [](int product) { celebrate(product, "equiplevelupsuccess"); };
  // After a refusal the panel stays open for another try. After success clear() has to come last,
  // since it can destroy this object.
  if (!forge(details_.bagType, static_cast<uint64_t>(details_.uuid), onForged)) return;
  hook::reloadBag();
  clear();
}

void PropDetailsLayer::compose() {
  // The chosen number lives in the counter, which goes with the panel, so it is copied here before
  // clear().
  onceSettled([uuid = static_cast<uint64_t>(details_.uuid), universal = chosenUniversalPieces()] {
    const auto onComposed = [](int product) { celebrate(product, "piececomposesuccess"); };
    if (composePiece(uuid, universal, onComposed)) hook::reloadBag();
  });
  clear();
}

void PropDetailsLayer::startGame() {
  const auto& start = details_.itemType == kPairsGameItem ? hook::startHeroDouble : hook::startHeroBird;
  // `start` refers to the hook itself and not to a local copy, so the callback can use it after
  // this method has returned.
  const auto onDealt = [&start](const Int32Array& dealt) {
    hook::reloadBag();
    const auto& values = dealt.values();
    if (!values.empty()) start(values[0], std::vector<int>(values.begin() + 1, values.end()));
  };
  GetPlayer()->useGameItem(details_.bagType, static_cast<uint64_t>(details_.uuid), onDealt);
  clear();
}

void PropDetailsLayer::onDropGuidClick() {
  // Taps during the slide are ignored. Otherwise a second move would start from halfway, and
  // slide_ would no longer lead back to the old place.
  if (hasActions()) return;
  // The second tap undoes the first: the panel returns by the stored distance, and the list slips
  // back behind it before it removes itself. Emptying dropList_ also lets followModel() rebuild
  // the panel again.
  if (const Ref<Node> list = std::exchange(dropList_, nullptr)) {
    run(act::moveBy(kSlideSeconds, {slide_, 0}));
    list->run(act::seq{act::moveBy(kSlideSeconds, {-list->size().width, 0}), act::removeSelf()});
    return;
  }
  dropList_ = HeroDropLayer::create(details_.itemId, kPriority);
  if (!dropList_) return;
  const float listWidth = dropList_->size().width;
  addAt(*this, dropList_, {size().width - listWidth, size().height}, {0, 1}, -1);
  const float parentWidth = parent() ? parent()->size().width : 0;
  // Centres panel and list as a pair. In a parent 960 wide, a panel of 300 and a list of 260
  // should begin at (960 - 560) / 2 = 200, so a panel at 330 moves left by 130.
  slide_ = boundingBox().x - (parentWidth - size().width - listWidth) / 2;
  run(act::moveBy(kSlideSeconds, {-slide_, 0}));
  dropList_->run(act::moveBy(kSlideSeconds, {listWidth, 0}));
}

}  // namespace game
