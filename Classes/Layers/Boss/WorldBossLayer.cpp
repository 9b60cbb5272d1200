/*
 * Draws the world boss panel from the boss stored in the player model and starts fights and
 * purchases from it. Everything that depends on the boss hangs below one container, which resetBK
 * throws away and rebuilds; the frame stays outside it and survives. One timer rewrites the
 * countdowns every second, another asks the server for the boss every ten seconds, stores the
 * answer in the model and then redraws. Hooks let other code find, redraw or use the panel
 * wherever it stands.
 */
#include "Classes/Layers/Boss/WorldBossLayer.h"

#include "Classes/Core/Durations.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/Boss.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/NoticeNames.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Boss/BuyEncourage.h"
#include "Classes/Layers/Common/Dialogs/BuyLayer.h"
#include "Classes/Layers/Common/Items/HeroCard.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/ProgressBarNode.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/My_Buy.h"
#include "Classes/Object/Player/Payment.h"
#include "Classes/Object/Player/PlayerFights.h"
#include "Classes/Rules/Limits.h"
#include "Classes/Rules/Prices.h"
#include "Classes/Scene/Fight/EnterFight.h"
#include "Classes/Util/Charset.h"
#include "Classes/Util/ClientTime.h"
#include "analytics/Analytics.h"
#include "engine/base/Notices.h"
#include "engine/scene/Director.h"

namespace game {
namespace {

using namespace engine;

enum Text { kTextDead = 1433, kTextOver = 1434, kTextNoLineup = 1435, kTextFraction = 1450 };
enum Z { kFrameZ = -1, kClockZ = 10, kHealthZ = 100, kEncourageZ = 1000 };
constexpr int kContainerTag = 1;
constexpr int kButtonPriority = -1;
constexpr int kNoBoss = -1;
constexpr int kPlacesShown = 5;
constexpr int kHealthBarCap = 4;
constexpr float kHealthMargin = 0.05f;
constexpr Point kCardCorner{40, 400};
constexpr Point kCornerOnScene{134, 60};
constexpr double kRefreshSeconds = 10;

// Before each of his two daily hours, and after the last: the text for a banner and for a toast.
struct Announcement {
  int untilHour, bannerText, toastText;
};
// The rows must stay in ascending order of untilHour, because the lookup is a binary search. The
// closing 24 guarantees a match for every hour from 0 to 23.
constexpr Announcement kAnnouncements[] = {
    {kFirstBossHour, 1728, 2135}, {kSecondBossHour, 1726, 2133}, {24, 1727, 2134}};

const Handlers<WorldBossLayer> handlers{{"WorldBossLayer::Enterfight", &WorldBossLayer::Enterfight},
                                        {"WorldBossLayer::BuyBossCd", &WorldBossLayer::BuyBossCd},
                                        {"WorldBossLayer::BuyGuwu", &WorldBossLayer::BuyGuwu},
                                        {"WorldBossLayer::Close", &WorldBossLayer::Close}};

// In the activity centre, or else on the scene itself.
WorldBossLayer* shownPanel() {
  const Node* centre = sceneChild(scene_tag::kActivityCentre);
  WorldBossLayer* panel = centre ? centre->child<WorldBossLayer>(scene_tag::kWorldBoss) : nullptr;
  return panel ? panel : sceneChild<WorldBossLayer>(scene_tag::kWorldBoss);
}

// Each hook looks the panel up at the moment of the call, so with no panel open the first answers
// false and the others do nothing.
const FillHooks fill([] {
  hook::isWorldBossShown = [] { return shownPanel() != nullptr; };
  hook::redrawWorldBoss = [] {
    if (WorldBossLayer* panel = shownPanel()) panel->resetBK();
  };
  hook::enterWorldBossFight = [] {
    if (WorldBossLayer* panel = shownPanel()) panel->Enterfight();
  };
});

const WorldBoss& theBoss() { return GetPlayer()->getWorldBoss(); }

void storeBoss(const WorldBoss& boss) {
  // An answer without a boss leaves the model as it was, so the panel keeps showing the last known
  // one.
  if (boss.bossindex() != kNoBoss) GetPlayer()->InitWorldBoss(boss);
}

// A boss without maximum health yields 0 instead of a division by zero. The factor 1.0 forces
// floating-point division, so 250 of 1000 gives 0.25 and not 0.
double shareOfHealth(int amount) { return theBoss().maxhp() > 0 ? 1.0 * amount / theBoss().maxhp() : 0; }

Ref<Label> addClock(Node& ground, Point corner) {
  const auto clock = Label::create({}, {.size = 20, .color = {255, 0, 0}});
  addAt(ground, clock, corner, {0, 0}, kClockZ);
  return clock;
}

void offerCoolDown(int seconds) {
  const int price = WorldBossLayer::coolDownPrice(seconds);
  create_buy(My_Buy(BT_BOSS_CD, PDT_GOLD, price, 0, 1, -1), formatText(localText("buy_bosscd"), price));
}

}  // namespace

// Unlike shownPanel, this ignores a panel inside the activity centre.
bool WorldBossLayer::IsLayerExit() { return sceneChild(scene_tag::kWorldBoss) != nullptr; }

std::string WorldBossLayer::GetNoticeText(int kind) {
  if (GetPlayer()->worldBossOpen) return {};
  int hour = 0;
  getDetailTime(global().now(), nullptr, nullptr, nullptr, &hour, nullptr, nullptr);
  // Picks the first row whose untilHour is greater than the hour. At exactly kFirstBossHour the
  // first row no longer matches, and the text for the second visit is taken.
  const auto next = std::ranges::upper_bound(kAnnouncements, hour, {}, &Announcement::untilHour);
  return localText(kind == kBannerNotice ? next->bannerText : next->toastText);
}

std::string WorldBossLayer::fun(std::string_view text) {
  std::string lines(text);
  // The search resumes at the line break just written, which cannot match again, so the loop moves
  // on through the text and ends.
  for (size_t at = 0; (at = lines.find("\\n", at)) != std::string::npos;) lines.replace(at, 2, "\n");
  return lines;
}

int WorldBossLayer::coolDownPrice(int seconds) { return bossRestPrice(seconds); }

bool WorldBossLayer::init(int touchPriority) {
  Layer::init();
  setTouchPriority(touchPriority);
  // Builds the labels and the button that updateTime uses without a null check, so it has to come
  // before the clock timer can tick.
  resetBK();
  schedule("clocks", 1, [this] { updateTime(); });
  schedule("refresh", kRefreshSeconds, [this] { updateLayer(); });
  notices().observe(this, notice::kSignedInAgain, [this] { updateLayer(); });
  return true;
}

// The activity centre frames and closes its pages; on the scene itself the panel has to do both.
void WorldBossLayer::onEnter() {
  Layer::onEnter();
  // The frame check keeps a panel that enters the scene again from getting a second frame and
  // close button.
  if (frame_ || !as<Scene>(parent())) return;
  setPosition(director().visibleOrigin() + kCornerOnScene);
  setCover(Cover::Screen);
  frame_ = rows_.add(kFrame, {.z = kFrameZ});
  rows_.add(kCloseButton, frame_, {.priority = kButtonPriority});
}

void WorldBossLayer::Close() {
  // Holds a reference because the hook may take the panel off the scene and drop its last owner,
  // while remove still has to run on it.
  const Ref<WorldBossLayer> self = this;
  if (frame_) hook::closeMainPage(scene_tag::kWorldBoss);
  remove();
}

void WorldBossLayer::resetBK() {
  if (container_) container_->remove();
  container_ = rows_.add(kContainer, {.tag = kContainerTag});
  addPortrait(theBoss());
  addHealth(theBoss());
  addRanking(theBoss());
  addOwnDamage(theBoss());
  // Must be set before addClocks, which calls updateTime, and that switches this button on or off.
  speedUp_ = rows_.add<Button>(kCoolDownButtons, container_, {.priority = kButtonPriority});
  addClocks();
  rows_.addAll({kAttackButtons, kEncourageButtons}, container_, {.priority = kButtonPriority});
}

void WorldBossLayer::addPortrait(const WorldBoss& boss) {
  // Added before the table lookup, so the introduction appears even when the boss has no row and
  // the card and name are left out.
  rows_.add(kIntroduction, container_, {.text = fun(localText("jianjie"))});
  const battleactiveRecord* row = GetTable().worldBoss[boss.bosstableid()];
  if (!row) return;
  const auto card = create_hero_card(kHeroCardRow, row->heroId, 0, kUntoldHeroLevel);
  card->setPosition(kCardCorner);
  container_->add(card);
  rows_.add(kName, container_, {.text = GBK2Utf8(row->name)});
}

void WorldBossLayer::addHealth(const WorldBoss& boss) {
  const UIComponentRecord& look = GetTable().component.row(kHealthBar);
  const auto bar = ProgressBarNode::create(look.image, kHealthBarCap, look.image2);
  bar->updatePercent(static_cast<float>(shareOfHealth(boss.hp())));
  addAtRow(kHealthBar, container_, bar);

  const auto ground = rows_.add(kHealthGround, container_);
  const std::string figures = localText(kTextFraction, boss.hp(), boss.maxhp());
  const auto health = rows_.add(kHealth, ground, {.text = localText("blood") + figures, .z = kHealthZ});
  if (ground->size().width <= 0) return;
  // Stretches the ground to the text's width plus a margin of 5 percent of its own. The text is a
  // child and would stretch too, so it gets the inverse scale: a text of 300 on a ground of 200
  // gives 1.55 for the ground and about 0.65 for the text. The return above avoids dividing by a
  // width of zero.
  ground->setScaleX(health->size().width / ground->size().width + kHealthMargin);
  health->setScaleX(1 / ground->scaleX());
}

void WorldBossLayer::addRanking(const WorldBoss& boss) {
  rows_.add(kRankingCaption, container_, {.text = localText("damage")});
  // The places use consecutive row numbers from kFirstPlace, 6019 to 6023. A sixth would run into
  // kDamage at 6024, so kPlacesShown cannot grow without new rows.
  for (int i = 0; i < std::min(boss.damagelist_size(), kPlacesShown); ++i) {
    const WorldBossPlayerDamage& attacker = boss.damagelist(i);
    const auto place = rows_.add(kFirstPlace + i, container_, {.text = std::to_string(i + 1)});
    const auto name = rows_.add(kAttacker, place, {.text = attacker.name()});
    const auto ground = rows_.add(kDamageGround, place);
    // The room for a name is the distance from its left edge to that of the damage ground, so a
    // long name does not run into the figures.
    shrinkToFit(*name, ground->boundingBox().x - name->boundingBox().x);
    rows_.add(kDamage, ground, {.text = localText("shanghaitongji") + std::to_string(attacker.damage())});
    char share[32];
    std::snprintf(share, sizeof share, "%.2f%%", 100 * shareOfHealth(attacker.damage()));
    rows_.add(kShare, ground, {.text = share});
  }
}

void WorldBossLayer::addOwnDamage(const WorldBoss& boss) {
  const auto ground = rows_.add(kOwnGround, container_);
  rows_.add(kOwnDamage, ground,
            {.text = localText("myshanghaitongji") + std::to_string(boss.selfdamage()), .z = kClockZ});
  const auto rank = rows_.add<Label>(kOwnRank, ground, {.z = kClockZ});
  // The rank counts from zero, so 0 is shown as 1, behind the text that the row brings along. A
  // negative rank adds nothing. Widening to 64 bits keeps the addition from overflowing.
  if (boss.selfrank() >= 0) rank->setText(rank->text() + std::to_string(int64_t{boss.selfrank()} + 1));
}

void WorldBossLayer::addClocks() {
  const auto caption = rows_.add(kTimeCaption, container_, {.text = localText("activetime")});
  timeLeft_ = addClock(*rows_.add(kTimeGround, caption), {3, 1});
  rows_.add(kCoolDownCaption, container_, {.text = localText("strTimelengque"), .z = kClockZ});
  coolDown_ = addClock(*rows_.add(kCoolDownGround, container_, {.z = kClockZ}), {3, 0});
  updateTime();
}

// Both times are moments, and getDiffSecond is positive while they lie ahead. The button works
// only during a cool-down and while the boss is still there, as ending the wait is of no use
// afterwards.
void WorldBossLayer::updateTime() {
  timeLeft_->setText(countdownText(theBoss().time()));
  coolDown_->setText(countdownText(theBoss().cdtime()));
  speedUp_->setEnabled(global().getDiffSecond(theBoss().cdtime()) > 0 &&
                       global().getDiffSecond(theBoss().time()) > 0);
}

void WorldBossLayer::updateLayer() {
  // Storing comes before redrawing because resetBK reads the boss from the model and not from the
  // reply. An answer without a boss changes neither.
  server().GetWorldBoss(0, onReply(this, storeBoss, [this](const WorldBoss& boss) {
                          if (boss.bossindex() != kNoBoss) resetBK();
                        }));
}

// The checks run in order, and the first that fails decides what the player sees. A boss who is
// dead or gone is reported before the cool-down, so no gold is asked for a fight that cannot
// happen. During a cool-down the purchase is offered in place of the fight.
void WorldBossLayer::Enterfight() {
  if (theBoss().hp() < 1) return toast(kTextDead);
  if (global().getDiffSecond(theBoss().time()) < 1) return toast(kTextOver);
  if (GetPlayer()->GetBagItemsCount(HEROUSED) == 0) return toast(kTextNoLineup);
  if (const int rest = global().getDiffSecond(theBoss().cdtime()); rest > 0) return offerCoolDown(rest);
  if (!mayPay()) return;
  // Reports the error code of refused fights as well as of successful ones, whereas play goes on
  // only with ERR_OK.
  const auto report = [](const FubenResult& reply) {
    analytics::AnalyticsSdk::onEvent("worldboss-fight", {{"result", std::to_string(reply.error())}});
  };
  const auto play = [](const FubenResult& reply) {
    if (reply.error() != ERR_OK) return;
    EnterFight(reply.fightreturn().fightid(), &reply, nullptr, true);
    // The result tells by how much his wounds have grown.
    server().GetWorldBoss(0, storeBoss);
  };
  PlayerFights::FightWorldBoss(theBoss().bossindex(), onReply(this, report, play));
}

// Repeats the button's two conditions because its state is refreshed only once a second and may
// lag behind. The price is worked out from the seconds left at the click.
void WorldBossLayer::BuyBossCd() {
  const int rest = global().getDiffSecond(theBoss().cdtime());
  if (rest > 0 && global().getDiffSecond(theBoss().time()) > 0) offerCoolDown(rest);
}

void WorldBossLayer::BuyGuwu() {
  // The tag lookup allows one encouragement layer on the scene at a time, so a second click does
  // not stack another.
  if (!sceneChild(scene_tag::kBuyEncouragement))
    showOnScene(BuyEncourage::create(kButtonPriority), kEncourageZ, scene_tag::kBuyEncouragement);
}

}  // namespace game
