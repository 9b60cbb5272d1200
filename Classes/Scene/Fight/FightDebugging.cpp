// The battlefield's aids for developers.
#include "Classes/Core/Global.h"
#include "Classes/Core/RenderHelpers.h"
#include "Classes/Core/SceneTags.h"
#include "Classes/Core/SoundSystem.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Scene/Fight/EditorsLayer.h"
#include "Classes/Scene/Fight/FightLayer.h"
#include "Classes/Util/Format.h"
#include "engine/base/Files.h"

namespace game {
namespace {

constexpr int kTestLogTag = 1002;
constexpr int kBackTag = 1003;

// Appends one line, ended with CR LF, to the log. Nothing here empties that file, so the records
// of successive calls follow one another in it.
template <class... Arguments>
void appendFightLog(std::string_view format, const Arguments&... arguments) {
  engine::files().append("attack.log", formatText(format, arguments...) + "\r\n");
}

// Prints a list of buffs depth first. Buffs that an entry sets off in turn come right below it,
// one tab deeper and without a title: an entry at depth 0 has one tab, its `newbuff` entries have
// two, and theirs three.
void printBuffs(const google::protobuf::RepeatedPtrField<BuffResult>& list, std::string_view title,
                int depth = 0) {
  if (!list.empty() && !title.empty()) appendFightLog("%s", title);
  for (const BuffResult& entry : list) {
    appendFightLog("%s heroIndex:%d,buffId:%d,hitType:%d,damage:%d", std::string(depth + 1, '\t'),
                   entry.heroindex(), entry.buffid(), entry.hittype(), entry.damage());
    printBuffs(entry.newbuff(), "", depth + 1);
  }
}

// Keeps the order of the record: the buffs that open the phase, then for each hero's turn the
// buffs before moving, the cells, the buffs after moving, the skills and the buffs after the
// attack.
void printPhase(const google::protobuf::RepeatedPtrField<BuffResult>& opening,
                const google::protobuf::RepeatedPtrField<HeroAction>& turns) {
  printBuffs(opening, "roundbegin Buff");
  for (const HeroAction& turn : turns) {
    printBuffs(turn.movebeginlist(), "movebeginlist Buff");
    for (const TerrainCell& cell : turn.movelist()) {
      appendFightLog("Move heroId:%d,row:%d,col:%d", turn.heroid(), cell.row(), cell.col());
    }
    printBuffs(turn.moveendlist(), "moveendlist Buff");
    for (const HeroSkill& cast : turn.skilllist()) {
      appendFightLog("Skill heroId:%d,skillId:%d", cast.heroid(), cast.skillid());
      // Depth 1 gives these entries two tabs, which sets them below their skill; the empty title
      // adds no line.
      printBuffs(cast.bufflist(), "", 1);
    }
    printBuffs(turn.attackendlist(), "attackend Buff");
  }
}

}  // namespace

void FightLayer::printLog(const FubenResult* result) {
  const FightResult& record = result->fightreturn();
  // The leading line break leaves a blank line between this record and the one before it.
  if (record.has_fightid()) appendFightLog("\r\nFightId:%d", record.fightid());
  for (const HeroInfo& info : record.herolist()) {
    appendFightLog("Hero %s,id:%d,hp:%d,maxHP:%d,row:%d,col:%d",
                   GetTable().hero.row(info.dataid()).name.utf8(), info.dataid(), info.hp(), info.hpmax(),
                   info.row(), info.col());
  }
  printBuffs(record.fightstartlist(), "fightstart Buff");
  for (const Round& round : record.roundlist()) {
    appendFightLog("Round %d", round.currentround());
    for (const HeroInfo& info : round.herolist()) appendFightLog("add hero index %d", info.heroid());
    // A round has three phases of the same shape, each with its own opening buffs and turns; an
    // empty phase prints nothing.
    printPhase(round.roundbegin1(), round.actionlist1());
    printPhase(round.roundbegin2(), round.actionlist2());
    printPhase(round.roundbegin3(), round.actionlist3());
    printBuffs(round.roundend(), "roundend Buff");
  }
}

void FightLayer::showTestLog() {
  std::string lines;
  // The map is sorted by key, so the lines stand in rising order of the units' numbers.
  for (const auto& [index, hero] : heroesByIndex_) lines += hero->getTestLog() + "\n";
  // Takes away the text of an earlier call; otherwise labels would pile up on each other.
  removeChild(kTestLogTag);
  addAt(*this, engine::Label::create(lines, {.font = getDefaultFont(), .size = 13, .box = size()}), {},
        {0, 0}, scene_z::kTop, kTestLogTag);
}

void FightLayer::buffTest() { engine::director().push(EditorsLayer::scene()); }

void FightLayer::valueChanged(float zoom) { scaleContainer(size().center(), zoom, false); }

void FightLayer::onBackClick() {
  // The child with this tag is also the guard against a second run: it is removed before the
  // completion is called, so a repeated call returns here.
  if (!child(kBackTag)) return;
  stopActions();
  removeChild(kBackTag);
  // Calls a copy, so the function object lives on even if running it replaces `completion_` or
  // frees the layer.
  if (const Completion completion = completion_) completion(stageId_, isWin_);
}

void FightLayer::playEffect(int soundId) { playSound(soundId); }

void FightLayer::playMusic(int soundId) { global().sound().playMusic(soundId, true, false); }

}  // namespace game
