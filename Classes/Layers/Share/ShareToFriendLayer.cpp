/*
 * Turns a success of the player into a pop-up that he can pass on to his friends. An offer
 * composes its text, notes what the picture shows, puts an empty layer on the running scene and
 * joins both _lstQueueNode and the global pop-up queue. When the turn comes, showShareLayer()
 * picks the oldest layer still on the running scene and loadData() builds it. A tap on a network
 * takes a screenshot, hands it over with the text and closes the layer, whose destructor passes
 * the turn on. The invitation code takes none of these steps and goes straight to the host.
 */
#include "Classes/Layers/Share/ShareToFriendLayer.h"

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Share.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/HeroCard.h"
#include "Classes/Layers/Common/Items/ItemNode.h"
#include "Classes/Layers/Common/Items/RoundAvatar.h"
#include "Classes/Layers/Common/Maps/BuildingPicture.h"
#include "Classes/Layers/Common/Texts/LinearLayout.h"
#include "Classes/Layers/Common/Texts/TypedText.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Share/ShareOKNode.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Limits.h"
#include "Classes/Util/Strings.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;

enum TextId {
  kTextInvitation = 1389,
  kTextHero = 1391,
  kTextEvolution = 1392,
  kTextEquipment = 1393,
  kTextRank = 1394,
  kTextBuilding = 1395,
  kTextSignature = 1396,
  kTextAwardsClaimed = 1538,
};
constexpr int kZ = 9050, kAvatarGroundTag = 17;
constexpr float kScale = 1.1f;
constexpr char kScreenshot[] = "shareToFriend.png";

const FillHooks fill([] {
  hook::showShareLayer = &ShareToFriendLayer::showShareLayer;
  hook::cancelShareAuthorization = &ShareToFriend::CancelAuth;
  hook::offerShare = [](int itemId) { ShareToFriendLayer::shareItem(itemId); };
});

using Placeholders = std::initializer_list<std::pair<std::string_view, std::string>>;

// The caller's own placeholders are filled first and the common ones after them. The player's name
// goes in last, so a name that happens to contain another placeholder is not expanded.
std::string compose(int textId, Placeholders own = {}) {
  std::string text = localText(textId);
  for (const auto& [placeholder, value] : own) string_replace(text, placeholder, value);
  string_replace(text, "SHARE_INVITE_CODE", GetPlayer()->GetInviteCode());
  string_replace(text, "SHARE_URL", "");
  string_replace(text, "SHARE_PLAYER_NAME", GetPlayer()->GetName());
  return text;
}

// The text and the picture's id are only stored here, as loadData() reads them when the turn
// comes. Without a running scene addToScene() does nothing, and the layer dies with the local
// reference.
void offer(enmShareType type, int priority, std::string text, void (ShareToFriendLayer::*setPicture)(int),
           int picture) {
  const auto layer = ShareToFriendLayer::create(priority, type);
  layer->setLabel(std::move(text));
  (*layer.*setPicture)(picture);
  ShareToFriendLayer::addToScene(layer, kZ);
}

std::string nameOfItem(int itemId) { return GetTable().item.row(itemId).name.utf8(); }

}  // namespace

std::deque<Weak<ShareToFriendLayer>> ShareToFriendLayer::_lstQueueNode;

std::string shareContentFilter(std::string_view text) {
  std::string plain = withoutColorTags(text);
  std::erase(plain, '%');
  return plain;
}

void ShareToFriendLayer::shareItem(int itemId, int priority) {
  const itemRecord* item = GetTable().item[itemId];
  // An id without a row is passed over, so shareAward() can hand in the slots of a row unchecked.
  if (!item || item->quality != Purple) return;
  if (item->bag == HERO) sharePurpleHero(itemId, priority);
  if (item->bag == EQUIP) sharePurpleEquip(itemId, priority);
}

void ShareToFriendLayer::shareAward(int awardId, int) {
  // Two purple items in one award make two pop-ups, shown one after the other.
  for (const int itemId : GetTable().award.row(awardId).awardItem) shareItem(itemId);
}

void ShareToFriendLayer::sharePurpleHero(int itemId, int priority) {
  offer(kSharePurpleHero, priority, compose(kTextHero, {{"SHARE_CARD_NAME", nameOfItem(itemId)}}),
        &ShareToFriendLayer::showCard, itemId);
}

void ShareToFriendLayer::sharePurpleEquip(int itemId, int priority) {
  offer(kSharePurpleEquip, priority, compose(kTextEquipment, {{"SHARE_EQUIP_NAME", nameOfItem(itemId)}}),
        &ShareToFriendLayer::setItem, itemId);
}

void ShareToFriendLayer::shareEvolution(int itemId, int priority) {
  // The item leads to its hero by linkId, and the hero's growthGrade to the name of the grade. The
  // picture still takes the item's id, not the hero's.
  const heroRecord& hero = GetTable().hero.row(GetTable().item.row(itemId).linkId);
  const std::string grade = GetTable().growth.row(hero.growthGrade).name.utf8();
  offer(kShareEvolution, priority,
        compose(kTextEvolution, {{"SHARE_CARD_NAME", nameOfItem(itemId)}, {"SHARE_CARD_LVL", grade}}),
        &ShareToFriendLayer::showCard, itemId);
}

void ShareToFriendLayer::shareRank(int rank, int priority) {
  // The rank appears only in the text. The picture shows the level the player had when the offer
  // was made, even if he rises while it waits.
  offer(kShareRank, priority, compose(kTextRank, {{"SHARE_PLAYER_NUM", std::to_string(rank)}}),
        &ShareToFriendLayer::setLvl, GetPlayer()->level());
}

void ShareToFriendLayer::shareBuild(int buildingId, int priority) {
  const buildingRecord& building = GetTable().building.row(buildingId);
  const std::string name = GetTable().buildingRules.row(building.buildType).name.utf8();
  offer(kShareBuilding, priority,
        compose(kTextBuilding,
                {{"SHARE_BUILD_NAME", name}, {"SHARE_BUILD_LVL", std::to_string(building.level)}}),
        &ShareToFriendLayer::setBuild, buildingId);
}

void ShareToFriendLayer::shareInviteCode(ShareToFriend::EPlatform platform) {
  ShareToFriend::Share(platform, shareContentFilter(compose(kTextInvitation)), "");
}

bool ShareToFriendLayer::init(int priority, enmShareType type) {
  Layer::init();
  type_ = type;
  setTouchPriority(priority);
  setScale(kScale);
  return true;
}

// Only a layer that was given the turn may end it; one that dies while still waiting must not, or
// the queue would move on under another pop-up. Doing it here covers both Close() and the end of
// the scene. At shutdown Global may already be gone.
ShareToFriendLayer::~ShareToFriendLayer() {
  if (holdsQueue_ && Global::exists()) global().popUpClosed();
}

void ShareToFriendLayer::addToScene(ShareToFriendLayer* layer, int z) {
  Scene* scene = director().running();
  if (!scene || !layer) return;
  addAtRow(kPlace, scene, layer, z, scene_tag::kShare);
  // The entry is listed before the turn is asked for, so that showShareLayer() finds it however
  // soon it is called.
  _lstQueueNode.emplace_back(layer);
  global().queuePopUp(PopUpKind::Share);
}

// Suppose the first of three entries has died, the second is on another scene and the third on the
// running one. The first is dropped, the second closed and the third built, all in one turn. A
// later turn then finds the list empty and is handed back at once through popUpClosed().
void ShareToFriendLayer::showShareLayer() {
  while (!_lstQueueNode.empty()) {
    const Ref<ShareToFriendLayer> next = _lstQueueNode.front().lock();
    _lstQueueNode.pop_front();
    if (!next) continue;
    if (next->parent() && next->parent() == director().running()) {
      // Set before loadData(), so that the turn is handed back however this layer ends from here
      // on.
      next->holdsQueue_ = true;
      return next->loadData();
    }
    next->Close();
  }
  global().popUpClosed();
}

void ShareToFriendLayer::loadData() {
  makeModal(*this, touchPriority());
  addShade(*this);
  setSize(UIComponent::GetUISize(kPlace));
  rows_.addAll({kPanel, kPictureGround, kTextGround}, this);
  addControls();
  addText();
  addPicture();
  // showControls() uses logo_ without a check, so the logo has to exist before the first call.
  logo_ = rows_.add(kLogo);
  showControls(true);
}

void ShareToFriendLayer::addControls() {
  controls_.push_back(rows_.add(kClose, addMenu(this), {.onTap = [this] {
                                  // The callback runs first, because Close() may destroy the layer
                                  // and onClose_ with it.
                                  if (onClose_) onClose_();
                                  Close();
                                }}));
  // The tap comes long after the loop has ended, so each button's callback keeps its own copy of
  // the platform.
  for (const auto& [row, platform] : {std::pair(kSinaButton, ShareToFriend::kSina),
                                      {kTencentButton, ShareToFriend::kTencent},
                                      {kWeChatButton, ShareToFriend::kWeChat}})
    controls_.push_back(rows_.add(row, {.onTap = [this, platform = platform] { share(platform); }}));
  for (const int row : {kSinaCaption, kTencentCaption, kWeChatCaption}) controls_.push_back(rows_.add(row));

  awardsClaimed_ = rows_.add<Label>(kAwardsClaimed);
  // Listed among the controls so that the count is hidden from the screenshot as well.
  controls_.push_back(awardsClaimed_);
  // The award for the offer before this one may still be on its way.
  schedule("claimed", 0, [this] { showAwardsClaimed(); });
  showAwardsClaimed();
}

void ShareToFriendLayer::showAwardsClaimed() {
  constexpr int kMost = kShareAwardsPerDay;
  // A count above the day's limit is shown as the limit, so the text cannot read more claimed than
  // possible.
  const int claimed = std::min(GetPlayer()->GetExData(::ShareToFriend), kMost);
  awardsClaimed_->setText(localText(kTextAwardsClaimed, kMost, claimed, kMost));
}

void ShareToFriendLayer::addText() {
  const UIComponentRecord& row = GetTable().component.row(kText);
  addAtRow(kText, this,
           LinearLayout::paragraph(text_, static_cast<float>(row.width), row.fontSize,
                                   {row.colorR, row.colorG, row.colorB}));
}

void ShareToFriendLayer::addPicture() {
  // The four ids start at -1 and an offer sets one of them, so one of these branches draws. An id
  // of 0 or less leaves the picture's ground empty.
  if (heroItemId_ >= 1) {
    const auto holder = Node::create();
    addAt(*holder, create_hero_card(kHeroCardRow, heroItemId_, 0, 1), {}, {});
    addAtRow(kCardPlace, this, holder);
  }
  if (level_ >= 1) addAtRow(kLevelPlace, this, createLevelPicture());
  if (buildingId_ >= 1) addBuildingPicture();
  if (equipmentId_ >= 1) addAtRow(kEquipmentPlace, this, ItemNode::create(equipmentId_));
}

Ref<Node> ShareToFriendLayer::createLevelPicture() const {
  const auto picture = Node::create();
  const auto ground = rows_.make(kAvatarGround);
  // The node takes the ground's size before the avatar is placed, because the avatar's position is
  // the centre of that size.
  picture->setSize(ground->size());
  addAt(*picture, ground, {}, {}, 0, kAvatarGroundTag);
  addAt(*picture, createRoundAvatar(GetPlayer()->GetAvatarId()), picture->size().center());
  rows_.add(kLevelGround, picture);
  rows_.add(kLevel, picture, {.text = std::to_string(level_)});
  return picture;
}

void ShareToFriendLayer::addBuildingPicture() {
  const int lookId = GetTable().building.row(buildingId_).resId;
  const auto picture = Sprite::create(GetTable().buildingLook.row(lookId).picture);
  if (!picture) return;
  addBuildingEffects(picture, lookId);
  addAtRow(kBuildingPlace, this, picture);
  // The width decides the scale and the height follows: a picture 400 wide in a place 200 wide is
  // drawn at 0.5.
  picture->setScale(UIComponent::GetUISize(kBuildingPlace).width / picture->size().width);
}

void ShareToFriendLayer::share(ShareToFriend::EPlatform platform) {
  // An empty file name still shares the text alone, and the layer closes in either case.
  ShareToFriend::Share(platform, getShareContent(), getFile());
  Close();
}

std::string ShareToFriendLayer::getShareContent() const {
  // The signature is added after the colour tags have been removed, so it goes out just as the
  // text table has it.
  return withoutColorTags(text_) + localText(kTextSignature);
}

std::string ShareToFriendLayer::getFile() {
  showControls(false);
  // After a successful shot the controls stay hidden, since share() closes the layer next.
  if (screenShot(this, kScreenshot)) return kScreenshot;
  showControls(true);
  return {};
}

void ShareToFriendLayer::showControls(bool shown) {
  for (const Ref<Node>& control : controls_) control->setVisible(shown);
  logo_->setVisible(!shown);
}

void ShareToFriendLayer::Close() {
  // The parent has to be read before remove() detaches the layer. Off a scene it yields null and
  // the buttons are left alone.
  auto* scene = as<Scene>(parent());
  if (scene && type_ == kShareBuilding) global().SetFunBtnVisible(true, scene);
  remove();
}

}  // namespace game
