// What screens and the model ask of the global state: the server's clock, grid pictures, dialogs, pop-ups.
#include <algorithm>

#include "Classes/Core/Durations.h"
#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/City.h"
#include "Classes/Core/Hooks/Common.h"
#include "Classes/Core/Hooks/Fight.h"
#include "Classes/Core/Hooks/Guide.h"
#include "Classes/Core/Hooks/MainScreen.h"
#include "Classes/Core/Hooks/Mission.h"
#include "Classes/Core/Hooks/Model.h"
#include "Classes/Core/Hooks/Share.h"
#include "Classes/Core/MyDirectoryProxy.h"
#include "Classes/Core/PopUpHold.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/SettingKeys.h"
#include "Classes/Core/Toast.h"
#include "Classes/Core/VideoPlayerLayerImpl.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Util/ClientTime.h"
#include "DataContract.pb.h"
#include "engine/base/Settings.h"
#include "engine/draw/Animation.h"
#include "engine/draw/Sprite.h"

namespace game {
namespace {

using engine::Node;
using engine::Ref;

// Dictionary texts.
constexpr int kTextUseAlthoughFull = 1712;
constexpr int kTextBagFull = 1753;  // "the %s bag is full"
constexpr int kTextHostConfig = 1889;

constexpr float kDefaultFrameSeconds = 1;
constexpr size_t kLongestReport = 127;

void setChildVisible(const Node* parent, int tag, bool visible) {
  if (Node* child = parent ? parent->child(tag) : nullptr) child->setVisible(visible);
}

// The frames of a grid picture, row by row; none when the picture is missing or too small for the grid.
std::vector<Ref<engine::Picture>> cutGrid(std::string_view path, int frameCount, int columns) {
  const auto picture = engine::pictures().get(path);
  if (!picture || frameCount < 1 || columns < 1) return {};
  const int rows = (frameCount - 1) / columns + 1;
  const float width = std::floor(picture->fullSize().width / columns);
  const float height = std::floor(picture->fullSize().height / rows);
  if (width < 1 || height < 1) return {};
  std::vector<Ref<engine::Picture>> frames;
  for (int i = 0; i < frameCount; ++i) {
    const int column = i % columns, row = i / columns;
    frames.push_back(picture->part({column * width, row * height, width, height}));
  }
  return frames;
}

std::string bagWord(int bagType) {
  switch (bagType) {
    case CARRY:
      return localText("carry");
    case HERO:
      return localText("hero");
    case EQUIP:
      return localText("equip");
    case PIECE:
      return localText("piece");
    default:
      return "";
  }
}

// False when the game has no screen for that kind.
bool openPopUp(const PopUp& popUp) {
  const auto open = [](const auto& screen, auto... arguments) {
    screen(arguments...);
    return static_cast<bool>(screen);
  };
  switch (popUp.kind) {
    case PopUpKind::MissionComplete:
      return open(hook::showMissionComplete, popUp.argument);
    case PopUpKind::Story:
      return open(hook::showStory, popUp.argument);
    case PopUpKind::Guide:
      return open(hook::showGuide, popUp.argument, touch_priority::kQueuedGuide);
    case PopUpKind::Share:
      return open(hook::showShareLayer);
  }
  return false;
}

}  // namespace

// Times come from the server: the sums are made wide and wrap instead of overflowing.
void Global::setSubTimeServerAndClient() {
  serverOffset_ = static_cast<int>(int64_t{serverTime_} - getCurrentClientTime());
}

int Global::now() const { return static_cast<int>(int64_t{getCurrentClientTime()} + serverOffset_); }

int Global::getDiffSecond(int64_t time) const {
  constexpr int64_t kFarthest = std::numeric_limits<int>::max();
  return static_cast<int>(std::clamp(time, now() - kFarthest, now() + kFarthest) - now());
}

std::string Global::getDiffTime(int64_t time) const { return countdownText(time); }

std::string Global::getTimeText(int64_t time) const { return ageText(time); }

Ref<engine::Animation> Global::createAnimateByImage(std::string_view path, int frameCount, int columns,
                                                    float delay, bool cache) {
  auto frames = cutGrid(path, frameCount, columns);
  if (frames.empty()) {
    toast("Image Path is error");
    return nullptr;
  }
  const auto animation =
      engine::Animation::create(std::move(frames), delay > 0 ? delay : kDefaultFrameSeconds);
  if (cache) engine::animations().add(path, animation);
  return animation;
}

Ref<engine::Sprite> Global::getFirstLittleImage(std::string_view path, int frameCount, int columns,
                                                float scale) {
  const auto frames = cutGrid(path, frameCount, columns);
  if (frames.empty()) {
    toast("the buildres.txt is error");
    return nullptr;
  }
  const auto sprite = engine::Sprite::create(frames.front());
  sprite->setScale(scale > 0 ? scale : 1);
  return sprite;
}

void Global::SetFunBtnVisible(bool visible, engine::Scene* scene) {
  if (!scene) scene = engine::director().running();
  if (!scene) return;
  // They would lie over the land on which a new building is being placed.
  if (visible && hook::isPlacingBuilding()) return;
  if (const Node* main = scene->child(scene_tag::kMainLayer)) {
    for (const int tag : head_up_tag::kOnMainScreen) setChildVisible(main, tag, visible);
    setChildVisible(main, scene_tag::kChatStrip, visible);
  } else if (const Node* campaign = scene->child(scene_tag::kCampaignMap)) {
    const Node* background = campaign->child(head_up_tag::kCampaignBackground);
    for (const int tag : head_up_tag::kOnCampaignMap) setChildVisible(background, tag, visible);
    setChildVisible(campaign, scene_tag::kChatStrip, visible);
  }
}

Ref<Node> Global::createFullBagDlg(int bagType, int touchPriority) {
  return hook::createConfirmDialog(localText(kTextBagFull, bagWord(bagType)), touchPriority,
                                   [bagType] { hook::openBag(bagType); });
}

Ref<Node> Global::createFullResDlg(int resourceType, int touchPriority) {
  return hook::createConfirmDialog(localText(kTextUseAlthoughFull, resourceName(resourceType)), touchPriority,
                                   {});
}

void Global::showQueueUi() {
  // A pop-up that goes with its scene at a new sign-in must not open the next one over the boot screen. An
  // answer that is awaited may bring a show of its own.
  if (popUpShowing || booting || waitingCount_ > 0 || PopUpHold::isHeld()) return;
  // A mission's notice comes before the level that it gave, and a story after that.
  const bool noticeIsNext = !popUpQueue.empty() && popUpQueue.front().kind == PopUpKind::MissionComplete;
  if ((!noticeIsNext && hook::celebrateLevel()) || popUpQueue.empty()) return;
  const PopUp next = popUpQueue.front();
  popUpQueue.pop_front();
  popUpShowing = true;
  // Nothing else would ever close one that has no screen.
  if (!openPopUp(next)) popUpClosed();
}

void Global::queuePopUp(PopUpKind kind, int argument) {
  popUpQueue.push_back({kind, argument});
  showQueueUi();
}

void Global::popUpClosed() {
  popUpShowing = false;
  showQueueUi();
}

void Global::groupStagesByChapter() {
  chapterStages.clear();
  for (const fubenRecord& stage : GetTable().stage) chapterStages[stage.sceneId].push_back(stage.id);
}

void Global::statBehavior(int step) {
  if (!directoryProxy_ || engine::settings().integer(setting::kStartUpStep) >= step) return;
  engine::settings().setInteger(setting::kStartUpStep, step);
  const std::string report = reportTag + "," + uniqueNumber + "," + std::to_string(step);
  directoryProxy_->SendMessage(report.substr(0, kLongestReport));
}

void Global::setLocation(float latitude, float longitude) { hook::setPlayerLocation(latitude, longitude); }

void Global::HandleVideoPlayFinished() {
  if (playingVideo) playingVideo->moviePlaybackFinished();
}

std::string Global::getConfigStr() const { return localText(kTextHostConfig); }

}  // namespace game
