/*
 * Shows five stars with one lit, sends requests for one or ten draws, and plays the results. A tap
 * goes through askFor to the model, and the results come in through the hook animateAstrology to
 * Animate. From there showDraw leads itself on by timers, one item and one move of the light per
 * draw, until finish. A blocker child marks that a show is running: while it is there, followModel
 * leaves the light alone, so state notices can't disturb the show.
 */
#include "Classes/Layers/Activity/Astrology.h"

#include "Classes/Core/Hooks/Activity.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Layers/Activity/ActivityLayer.h"
#include "Classes/Layers/Activity/ActivityParts.h"
#include "Classes/Layers/Activity/ExchangePieceLayer.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Toolkit/BlockLayer.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/LayerManager.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Rules/FixedIds.h"
#include "engine/base/Notices.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kRoot = 8000,
  kOneButton = 8002,
  kTenButton = 8003,
  // Each of these three is followed by those of the other stars.
  kFirstFace = 8004,
  // The five names take rows 8009 to 8013 and the prices 8015 to 8019, so the title's 8014 falls
  // between the two runs.
  kFirstName = 8009,
  kFirstPrice = 8015,
  kTitle = 8014,
  kPriceSign = 8020,
  kExchangeButton = 8101,
  kFreeBadge = 8209,
  kHint = 21040,
};
// In the root, a face's tag is its star's number.
enum Tag { kRootTag = 1, kBlockerTag = 10, kFreeBadgeTag = 28, kHintTag = 100, kFirstResultTag = 10000 };
enum Z { kBlockerZ = -100, kRootZ = 1, kOnSceneZ = 500, kResultZ = 10000 };
enum Priority { kBlockerPriority = -7510, kResultPriority = -501, kButtonPriority = -1 };
enum Text { kTextNoData = 1402, kTextBagFull = 1723, kTextHint = 1883 };

constexpr int kStars = 5, kResultsPerRow = 5;
constexpr float kFaceWidth = 80;
constexpr Color kVeilColor{127, 127, 127};
constexpr int kVeilOpacity = 127;
constexpr Point kShowPlace{480, 320};
constexpr double kSecondsBeforeItem = 0.6, kSecondsBeforeLight = 1;
constexpr std::string_view kItemKey = "item", kLightKey = "light";

const Handlers<Astrology> handlers{{"Astrology::One", &Astrology::One},
                                   {"Astrology::Ten", &Astrology::Ten},
                                   {"Astrology::ExChangePiece", &Astrology::ExChangePiece},
                                   {"Astrology::Click_Close", &Astrology::Click_Close}};

const FillHooks fill([] {
  hook::animateAstrology = [](const std::vector<int>& items, const std::vector<int>& positions) {
    const ActivityLayer* centre = ActivityLayer::GetMySelf();
    auto* page = centre ? centre->child<Astrology>(scene_tag::kAstrology)
                        : sceneChild<Astrology>(scene_tag::kAstrology);
    if (page) page->Animate(items, positions);
  };
});

}  // namespace

bool Astrology::init() {
  Layer::init();
  root_ = rows_.add(kRoot, {.z = kRootZ, .tag = kRootTag});
  rows_.addAll({kOneButton, kTenButton, kExchangeButton}, root_, {.priority = kButtonPriority});
  for (int star = 0; star < kStars; ++star) {
    rows_.add(kFirstName + star, root_);
    rows_.add(kPriceSign, rows_.add(kFirstPrice + star, root_));
    const auto face = rows_.add(kFirstFace + star, root_, {.tag = star});
    // Faces are brought to one width, so a picture 160 wide is scaled by 0.5. The test keeps a
    // picture without width from dividing by zero.
    if (face->size().width > 0) face->setScale(kFaceWidth / face->size().width);
  }
  // The faces must exist by now, because reset_face finds them in the root by the tags 0 to 4.
  followModel();
  rows_.add(kTitle, root_);
  rows_.add(kHint, root_, {.text = localText(kTextHint), .tag = kHintTag});
  notices().observe(this, notice::kStateRead, [this] { followModel(); });
  return true;
}

void Astrology::followModel() {
  // The draws that are being shown move the light themselves.
  if (child(kBlockerTag)) return;
  reset_face(GetPlayer()->GetExData(ex_data::kAstrologyStar));
  root_->removeChild(kFreeBadgeTag);
  if (!GetPlayer()->hasExFlag(ex_flag::kFreeStarDrawUsed))
    rows_.add(kFreeBadge, root_, {.tag = kFreeBadgeTag});
}

// A position outside 0 to 4 veils all five stars, and PushItem then skips the star's animation.
void Astrology::reset_face(int position) {
  lit_ = position;
  for (int star = 0; star < kStars; ++star) {
    LayerManager::LayerDeleteColor(root_->child(star));
    if (star != position) LayerManager::LayerChangeColor(root_->child(star), kVeilColor, kVeilOpacity);
  }
}

void Astrology::askFor(int count) {
  requested_ = count;
  ErrorTishi(GetPlayer()->DoAstrology(0, count));
}

void Astrology::ErrorTishi(int code) {
  if (code == GamePlayer::kAstrologyBagFull) toast(kTextBagFull);
  if (code == GamePlayer::kAstrologyTooDear) toastNotEnough(PDT_MONEY);
  if (code == GamePlayer::kAstrologyUnknown) toast(kTextNoData);
}

void Astrology::ExChangePiece() {
  auto* centre = as<ActivityLayer>(parent());
  if (!centre || centre->state() != ActivityLayer::State::Expanded) return;
  centre->ShowChildBK(true);
  centre->AddSecondLayer(ExchangePieceLayer::create());
}

void Astrology::Click_Close() { hook::closeMainPage(scene_tag::kAstrology); }

void Astrology::Animate(const std::vector<int>& items, const std::vector<int>& positions) {
  root_->removeChild(kHintTag);
  root_->removeChild(kFreeBadgeTag);
  // The old results are removed by the old count, so this must come before items_ is replaced.
  for (int index = 0; index < std::ssize(items_); ++index) root_->removeChild(kFirstResultTag + index);
  items_ = items;
  positions_ = positions;
  // Timers of a show still running are dropped, or its next step would go on beside the new one,
  // working on the new lists.
  unscheduleAll();
  if (!child(kBlockerTag)) add(BlockLayer::create(kBlockerPriority), kBlockerZ, kBlockerTag);
  showDraw(0);
}

void Astrology::showDraw(int index) {
  // More draws than were asked for would keep the blocker up for as long as a server likes.
  if (index >= std::ssize(items_) || index >= 2 * kResultsPerRow) return finish();
  // A draw takes 1.6 seconds: the item comes after 0.6 and the light moves 1 second later, so ten
  // draws take 16.
  once(kItemKey, kSecondsBeforeItem, [this, index] {
    PushItem(index);
    once(kLightKey, kSecondsBeforeLight, [this, index] {
      if (index < std::ssize(positions_)) reset_face(positions_[index]);
      showDraw(index + 1);
    });
  });
}

void Astrology::finish() {
  // Asked for ten and given six, the player is told why the draws stopped: a full bag if CARRY is
  // full, otherwise too little money.
  if (std::ssize(items_) < requested_)
    GetPlayer()->IsBagFull(CARRY) ? toast(kTextBagFull) : toastNotEnough(PDT_MONEY);
  // The blocker goes first, because followModel returns at once while it is there.
  removeChild(kBlockerTag);
  followModel();
}

Point Astrology::getpositionByindex(int index) {
  // Index 7 gives 72 + 2 * 95 = 262 across and the lower row's 210.
  constexpr int kLeft = 72, kStep = 95, kUpperRow = 303, kLowerRow = 210;
  return {kLeft + index % kResultsPerRow * kStep, index < kResultsPerRow ? kUpperRow : kLowerRow};
}

void Astrology::PushItem(int index) {
  const auto icon = ItemNodeWithTouch::create(items_[index], kResultPriority);
  addAt(*root_, icon, root_->toLocal(kShowPlace), {0.5, 0.5}, kResultZ, kFirstResultTag + index);
  readyToFly(items_[index], icon, index);
  icon->run(act::seq{act::together{act::rotateBy(0.2, 360), act::scaleTo(0.2, 3)}, act::wait(0.5),
                     act::together{act::moveTo(0.3, getpositionByindex(index)), act::scaleTo(0.3, 1)},
                     act::call([index] { flyGroup(index); })});
  if (lit_ < 0 || lit_ >= kStars) return;
  constexpr float kShrink = 0.9f;
  // The growth by 1 / 0.9 is undone by the last step, which keeps the scale set in init. The three
  // steps take 0.9 seconds together and so end before the light moves.
  root_->child(lit_)->run(
      act::seq{act::scaleBy(0.2, 1 / kShrink), act::blink(0.5, 5), act::scaleBy(0.2, kShrink)});
}

void refresh_Astrology() {
  // The page that is open now is closed before the tag is claimed; a negative tag means that none
  // is open.
  if (const int open = hook::openMainPageTag(); open >= 0) hook::closeMainPage(open);
  hook::claimMainPage(scene_tag::kAstrology);
  showOnScene(Astrology::create(), kOnSceneZ, scene_tag::kAstrology);
}

}  // namespace game
