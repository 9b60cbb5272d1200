/*
 * Finds the stages that drop an item, keeps those whose condition the player meets, and lists them
 * in a pop-up where a tap jumps to the stage. The creation does the checks first and yields no
 * layer, only a toast, when nothing can be listed. The initialisation then picks one stage to
 * stand out, the last that can still be entered today, and scrolls towards it. The rows are filled
 * on demand from the stage ids and that mark, so both must be set before the list is made.
 */
#include "Classes/Layers/Hero/HeroDropLayer.h"

#include <algorithm>

#include "Classes/Core/Hooks/Campaign.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Toolkit/Handlers.h"
#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Object/Fight/FightRules.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Stages.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

using namespace engine;

// Both sides of each axis together. The list is placed at half of it, {10, 25}, which leaves equal
// borders.
constexpr Size kListMargins{20, 50};
constexpr float kRowHeight = 60;
constexpr float kScrollPerRow = 70;
constexpr double kScrollSeconds = 0.15;
constexpr float kIconScale = 0.5f, kIconY = 25;
constexpr Color kExhaustedColor{255, 0, 0}, kOpenColor{255, 255, 255}, kMarkedColor{0, 255, 0};
constexpr double kBlinkSeconds = 2;
constexpr int kBlinks = 4;

const Handlers<HeroDropLayer> handlers{{"HeroDropLayer::close", &HeroDropLayer::close}};

// Null for an unknown item as well as for one without a drop list; the callers treat both as
// "drops nowhere".
const dropleaderRecord* dropListOf(int itemId) {
  const itemRecord* item = GetTable().item[itemId];
  return item ? GetTable().dropList.find(item->dropList) : nullptr;
}

// A negative limit means no limit, and a stage without a counter is open too. Otherwise the count
// must be below the limit: with 5 entries a day, 4 used leave one and 5 leave none.
bool hasEntriesLeft(int stageId) {
  const fubenRecord& stage = GetTable().stage.row(stageId);
  return stage.dailyEntries < 0 || stage.entriesExData == kNone ||
         entriesToday(GetPlayer()->GetExData(stage.entriesExData)) < stage.dailyEntries;
}

}  // namespace

bool HeroDropLayer::checkDrop(int itemId) {
  const dropleaderRecord* drops = dropListOf(itemId);
  // The stage list may hold kNone as filler, so a list that exists can still name no stage.
  if (drops && std::ranges::any_of(drops->stage, [](int id) { return id != kNone; })) return true;
  toast(kTextDropsNowhere);
  return false;
}

std::vector<int> HeroDropLayer::getopenTollGate(int itemId) {
  const dropleaderRecord* drops = dropListOf(itemId);
  if (!drops) return {};
  std::vector<int> open;
  for (const int id : drops->stage) {
    // Filler and unknown ids are not found in the table and drop out here.
    const fubenRecord* stage = GetTable().stage.find(id);
    if (stage && GetPlayer()->meetsCondition(stage->openCondition)) open.push_back(id);
  }
  std::ranges::sort(open);
  return open;
}

Ref<HeroDropLayer> HeroDropLayer::create(int itemId, int touchPriority) {
  // Two different refusals: first for an item that no stage drops, then for one whose stages are
  // all still closed to the player.
  if (!checkDrop(itemId)) return nullptr;
  std::vector<int> stages = getopenTollGate(itemId);
  if (!stages.empty()) return make<HeroDropLayer>(std::move(stages), touchPriority);
  toast(kTextNoStageOpen);
  return nullptr;
}

bool HeroDropLayer::init(std::vector<int> stages, int touchPriority) {
  Layer::init();
  stages_ = std::move(stages);
  // There is no break on purpose: later hits overwrite earlier ones. With stages 101, 102 and 103,
  // of which 103 is used up, the mark ends on index 1.
  for (int index = 0; index < std::ssize(stages_); ++index) {
    if (hasEntriesLeft(stages_[index])) marked_ = index;
  }

  setTouchPriority(touchPriority);
  setCover(Cover::Box);
  setSize(rows_.add(kBackground)->size());
  rows_.add(kTitle);
  // The close button comes only when a hero card is on the scene. Its priority is one lower than
  // the list's, so that it gets the touch first.
  if (sceneChild(scene_tag::kHeroCard)) rows_.add(kClose, {.priority = touchPriority - 1});

  const Size window{size().width - kListMargins.width, size().height - kListMargins.height};
  const auto list = ListView::create(
      {.size = window, .entrySize = {window.width, kRowHeight}}, [this] { return std::ssize(stages_); },
      [this](Node& row, int index) { fillRow(row, index); });
  list->setTouchPriority(touchPriority);
  list->onEntryTapped([this](int index) { hook::jumpToStage(stages_[index]); });
  list->setPosition(kListMargins.center());
  add(list);

  // An offset of -hidden shows the top and 0 the end. With 200 hidden, mark 2 gives 140 - 200 =
  // -60, while mark 5 would give 150 and is held at 0. Without a mark the list starts at the top.
  // If everything fits, nothing scrolls.
  if (const float hidden = list->contentSize().height - window.height; hidden > 0) {
    const float above = kScrollPerRow * static_cast<float>(std::max(marked_, 0));
    list->setOffset({0, std::min(above - hidden, 0.0f)}, kScrollSeconds);
  }
  return true;
}

void HeroDropLayer::fillRow(Node& row, int index) const {
  const fubenRecord& stage = GetTable().stage.row(stages_[index]);
  if (const auto icon = createIconSprite(stage.icon)) {
    icon->setScale(kIconScale);
    addAt(row, icon, {icon->size().width / 2, kIconY});
  }
  // The mark is tested first, since the marked stage has entries left too and would otherwise look
  // like the other open ones.
  const Color color = index == marked_           ? kMarkedColor
                      : hasEntriesLeft(stage.id) ? kOpenColor
                                                 : kExhaustedColor;
  rows_.add(kChapterName, &row, {.text = GetTable().chapter.row(stage.sceneId).name.utf8(), .color = color});
  rows_.add(kStageName, &row, {.text = stageName(stage).utf8(), .color = color});
  if (index == marked_) row.run(act::blink(kBlinkSeconds, kBlinks));
}

}  // namespace game
