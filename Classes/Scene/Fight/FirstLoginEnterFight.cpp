// A new player's opening: scripted fights between films and stories, and then the naming of his character.
#include "Classes/Core/Hooks/Fight.h"
#include "Classes/Core/Hooks/Login.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Layers/Common/Maps/MapScene.h"
#include "Classes/Layers/Common/Texts/ShowText.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Common/Toolkit/VideoPlayerLayer.h"
#include "Classes/Scene/Fight/Barrage.h"
#include "Classes/Scene/Fight/EnterFight.h"
#include "Classes/Scene/Fight/FightLayer.h"
#include "Classes/Scene/Fight/FightScenes.h"
#include "engine/base/Files.h"
#include "engine/scene/Actions.h"

namespace game {
namespace {

namespace act = engine::act;
using engine::Ref;
using SharedResult = std::shared_ptr<const FubenResult>;

enum Row { kSpeechPanel = 21090, kSpeechIcon = 21091, kSpeechText = 21092 };
constexpr int kClosingStory = 6;
constexpr int kNamingZ = 10000;

constexpr int kSpeechZ = 300;
constexpr float kSecondsPerCharacter = 0.15f;
constexpr engine::Size kSpeechBox{300, 0};
constexpr double kReadingSeconds = 1.5;
constexpr double kBarrageSeconds = 5.2;

// What a unit says, and what the crowd then shouts.
struct Cue {
  // `step` counts the rows of the opening table from 0, and `heroIndex` is what FightLayer::unit
  // is asked for.
  int step, heroIndex;
  // Picks which hook of the Hero delivers the speech, so one table can serve different moments.
  std::function<Actions()> Hero::*moment;
  int icon, speech;
  std::vector<int> barrage;
};
// In place of an icon: that of the unit's first skill.
constexpr int kOwnSkillIcon = -1;
// Read the first entry as: in fight 0, unit 6 says text 2085 before its card, beside its own
// skill's icon, and four shouted lines follow after the card. An empty last list leaves
// afterCardHook alone.
const Cue kCues[] = {{0, 6, &Hero::beforeCardHook, kOwnSkillIcon, 2085, {2086, 2087, 2088, 2090}},
                     {1, 3, &Hero::reviveHook, 1718, 2094, {}},
                     {1, 2, &Hero::beforeCardHook, 785, 2093, {2095, 2096, 2097, 2098}},
                     {2, 2, &Hero::beforeCardHook, 700, 2100, {2101, 2102, 2103, 2104}}};

// The fight waits while the words type themselves out, at its own speed.
Actions speech(FightLayer& fight, int icon, int textId) {
  // The panel is built at once, because the length of the wait is taken from the finished words.
  // Only the returned actions put it on the layer, start the typing and remove it again.
  const Rows rows;
  const auto panel = rows.make(kSpeechPanel);
  // Without a picture the panel simply shows the words alone.
  if (const auto picture = createFittedIcon(icon)) addAtRow(kSpeechIcon, panel, picture);
  const auto words = ShowText::create(localText(textId), kSecondsPerCharacter, kSpeechBox);
  words->setTimeline(&fight.timeline());
  addAtRow(kSpeechText, panel, words);
  return {act::call([panel, words](engine::Node& layer) {
            layer.add(panel, kSpeechZ);
            words->startShowByTime();
          }),
          act::wait(words->getNeedTime() + kReadingSeconds), act::on(panel, act::removeSelf())};
}

Actions barrage(const std::vector<int>& textIds) {
  // The returned list holds just this call, so the fight does not wait for the shouting. The lines
  // time their own 5.2 seconds and then remove themselves.
  return {act::call([textIds](engine::Node& layer) {
    const auto lines = Barrage::create(textIds);
    layer.add(lines, kSpeechZ);
    lines->startShow();
    lines->run(act::seq{act::wait(kBarrageSeconds), act::removeSelf()});
  })};
}

void installCues(FightLayer& fight, int step) {
  for (const Cue& cue : kCues) {
    Hero* hero = cue.step == step ? fight.unit(cue.heroIndex) : nullptr;
    if (!hero) continue;
    const int firstSkill = GetTable().hero.row(hero->getHeroDataId()).defaultSkill[0];
    const int icon = cue.icon == kOwnSkillIcon ? GetTable().skill.row(firstSkill).icon : cue.icon;
    // The fight is held by reference, so the hook must not outlive it; icon and text are copied.
    hero->*cue.moment = [&fight, icon, text = cue.speech] { return speech(fight, icon, text); };
    // A reference to the cue is enough, since kCues lasts as long as the program.
    if (!cue.barrage.empty()) hero->afterCardHook = [&cue] { return barrage(cue.barrage); };
  }
}

// An empty record for a file that is missing or damaged.
SharedResult readStoredFight(std::string_view file) {
  const auto result = std::make_shared<FubenResult>();
  // A missing file reads as an empty string. A failed parse can leave some fields filled, hence
  // the Clear.
  if (!result->ParsePartialFromString(engine::files().read(file).value_or(""))) result->Clear();
  return result;
}

FightStep preloadStep(std::vector<SharedResult> results) {
  return [results = std::move(results)](const NextFightStep& next) {
    std::vector<const FightResult*> records;
    // These plain pointers stay good after this step has been destroyed, because the fight steps
    // still waiting in the chain share the same results.
    for (const SharedResult& result : results) records.push_back(&result->fightreturn());
    const auto scene = MapScene::create();
    // The factory is empty and the FightLayer ignored: this pass is about the resources of all the
    // fights, and the fights themselves are created by their own steps.
    scene->add(FightResourceLoadingLayer::createWithFightResults(records, {}, [next](FightLayer*) {
      ReplaceScene(MapScene::create());
      next();
    }));
    ReplaceScene(scene);
  };
}

FightStep filmStep(std::string file) {
  return [file = std::move(file)](const NextFightStep& next) {
    const auto scene = MapScene::create();
    const auto player = VideoPlayerLayer::create();
    scene->add(player);
    ReplaceScene(scene);
    // Set before playing starts, so that a film which ends at once still moves the chain on.
    player->setOverCallBack(next);
    player->playFile(file);
  };
}

void addStoryStep(int storyId) {
  // A negative id adds no step, while 0 still counts as a story.
  if (storyId < 0) return;
  addPendingFightCallback([storyId](const NextFightStep& next) {
    // The story gets an empty map under it in place of whatever the step before left on the
    // screen.
    ReplaceScene(MapScene::create());
    fight_step::story(storyId)(next);
  });
}

FightStep fightStep(SharedResult result, int step) {
  return [result = std::move(result), step](const NextFightStep& next) {
    // The end callback drops both its arguments, so the opening goes on whatever the fight
    // reports.
    const auto fight = FightLayer::create(
        FightLayer::kNoStage, result.get(), [next](int, bool) { next(); }, false);
    fight->setInfoLabelVisible(false);
    // The hooks must be in place before the fight's scene takes over, or an early cue could be
    // missed.
    installCues(*fight, step);
    ReplaceScene(createFightScene(fight, FightMenuKind::Scripted));
  };
}

void namingStep(const NextFightStep& next) {
  if (engine::Scene* scene = engine::director().top()) scene->add(hook::createNameLayer(), kNamingZ);
  // The chain does not wait for the name: resources are released while the naming layer is still
  // up.
  next();
}

const FillHooks fill([] { hook::firstLoginEnterFight = FirstLoginEnterFight; });

}  // namespace

void FirstLoginEnterFight() {
  std::vector<SharedResult> results;
  // All records are read up front, because the preloading step takes them together.
  for (const showconfigRecord& row : GetTable().opening) results.push_back(readStoredFight(row.fightFile));

  // Steps left from another chain would otherwise run ahead of the opening.
  clearPendingFightCallbacks();
  if (!results.empty()) addPendingFightCallback(preloadStep(results));
  int step = 0;
  for (const showconfigRecord& row : GetTable().opening) {
    const std::string film = TableHelper::VideoPath(row.playVideo);
    // A row without a film, or whose file is not there, goes straight to its story or fight.
    if (row.playVideo >= 1 && engine::files().exists(film)) addPendingFightCallback(filmStep(film));
    addStoryStep(row.storyBefore);
    // `step` is both the index into the results and the number the cues are matched with. It fits
    // because both loops walk the same table in the same order.
    addPendingFightCallback(fightStep(results[step], step));
    addStoryStep(row.storyAfter);
    ++step;
  }
  addPendingFightCallback(fight_step::story(kClosingStory));
  addPendingFightCallback(namingStep);
  addPendingFightCallback(fight_step::releaseResources);
  runPendingFightCallbacks();
}

}  // namespace game
