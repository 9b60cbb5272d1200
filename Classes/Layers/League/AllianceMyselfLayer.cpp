/*
 * Shows the player's own league: its figures and declaration, the list of its members, and a panel
 * comparing levels that stays as long as an area is pressed. Captions, list and area are built
 * once in init, while update() clears info_ and writes it anew from the container's league. The
 * declaration is edited in a pop-up; once the server accepts the text, it goes into the
 * container's league and the page is updated from there.
 */
#include "Classes/Layers/League/AllianceMyselfLayer.h"

#include "Classes/Core/ServerLink.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Texts/TypedText.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Layers/League/AllianceCreateLayer.h"
#include "Classes/Layers/League/AllianceMemberLayer.h"
#include "Classes/Rules/LeagueFunHelper.h"
#include "Classes/Rules/LeagueLevels.h"
#include "analytics/Analytics.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kCloseEditor = 1112,
  kGround = 1128,
  kFigure = 1129,
  kDeclarationBox = 1130,
  kEditDeclaration = 1131,
  kEditorPanel = 1132,
  kEditorTitle = 1133,
  kEditorOk = 1134,
  kLevelPanelPlace = 1213,
  kLevelPanel = 1214,
  kThisLevel = 1215,
  kNextLevel = 1216,
  kFirstLevelFigure = 1217,
  kLevelArea = 1221,
  kFirstCaption = 1254,
  kLastCaption = 1259,
  kEditorHint = 1269,
  kEditorField = 1270,
  kDeclaration = 1307,
  kExperience = 10109,
  kExperienceNeeded = 10110,
};
constexpr int kInfoZ = 100, kLevelPanelTag = 100;
constexpr float kFigureStep = 28;
// In the page's coordinates; the members' list fills it exactly.
constexpr Rect kListBox{295, 30, 530, 320};
constexpr Size kMemberSize{525, 120};

// The experience at which the league rises.
std::string goalOf(const LeagueDetailInfo& league, std::string (*write)(int)) {
  const leagueRecord& level = GetTable().league.row(league.level());
  // The top level has no goal, so a text stands for it. Otherwise `write` sets the form: the panel
  // passes std::to_string for the plain number, the page getBigNumString.
  return isTopLevel(level) ? localText("highest_level") : write(level.levelUpExp);
}

}  // namespace

void MenuItemQuikInfo::selected() {
  MenuItem::selected();
  // The target may not be set yet, and calling an empty std::function would throw.
  if (target_) target_(true);
}

void MenuItemQuikInfo::unselected() {
  MenuItem::unselected();
  if (target_) target_(false);
}

void AllianceMyselfQuikLayer::setNowLvl(const LeagueDetailInfo& league) {
  Rows(this).add(kLevelPanel)->setCover(Cover::Box);
  createLabel(kThisLevel, league.level());
  // Without this test createLabel would look up a row of the table beyond the top level.
  if (!isTopLevel(GetTable().league.row(league.level()))) createLabel(kNextLevel, league.level() + 1);
  addAfterCaption(kExperience, this, std::to_string(league.exp()));
  addAfterCaption(kExperienceNeeded, this, goalOf(league, std::to_string));
}

void AllianceMyselfQuikLayer::createLabel(int captionRow, int level) {
  // The line's height comes from the level's caption and is then given to the figures, so that the
  // same four rows, 1217 to 1220, serve for both levels.
  const float y = addAfterCaption(captionRow, this, std::to_string(level))->position().y;
  const leagueRecord& terms = GetTable().league.row(level);
  int row = kFirstLevelFigure;
  // The order must be that of the rows counted up from kFirstLevelFigure, or figures land under
  // the wrong captions.
  for (const int figure : {memberLimit(terms), scienceLimit(terms), holdersOfAPost(terms), shopLimit(terms)})
    addAfterCaption(row++, this, std::to_string(figure))->setY(y);
}

bool AllianceDecLayer::init(const std::string& declaration, int priority) {
  makeModal(*this, priority);
  const Rows rows(this);
  setSize(rows.add(kEditorPanel)->size());
  rows.addAll({kEditorTitle, kEditorHint}, this);
  rows.add(kEditorOk, {.onTap = [this] { touchModifyDec(); }});
  field_ = addDeclarationField(*this, kEditorField, asOneLine(declaration));
  rows.add(kCloseEditor, addMenu(this), {.onTap = [this] { remove(); }});
  return true;
}

void AllianceDecLayer::touchModifyDec() {
  const std::string text = field_->getText();
  // Text that fails the check is not sent, and the editor stays open with it.
  if (!checkDeclarationWords(text)) return;
  // The handler owns a copy of the text and only a weak pointer to the editor: an accepted
  // declaration is stored even if the editor was closed meanwhile. After a refusal the editor
  // stays open.
  server().ModifyLeagueDeclaration(text, [text, editor = Weak<Node>(this)](const ErrorCodes& error) {
    if (!acceptedOrToast(error)) return;
    if (BeaconContainLayer* container = BeaconContainLayer::sharedMediator()) {
      container->league().set_declaration(text);
      container->updatePage();
    }
    if (editor) editor->remove();
    analytics::AnalyticsSdk::onEvent("league-declaration");
  });
}

bool AllianceMyselfLayer::init(BeaconContainLayer& container) {
  BeaconChildLayer::init(container);
  rows_.add(kGround);
  for (int row = kFirstCaption; row <= kLastCaption; ++row) rows_.add(row);
  // A layer of its own for what changes, so that an update can clear it without touching the
  // captions and the list.
  info_ = Layer::create();
  info_->setSize(size());
  add(info_, kInfoZ);

  const auto levelArea = MenuItemQuikInfo::create();
  levelArea->setSize(UIComponent::GetUISize(kLevelArea));
  levelArea->setSelectTarget(guard(this, [this](bool pressed) { touchQuikInfo(pressed); }));
  addAtRow(kLevelArea, addMenu(this), levelArea);

  // Count and rows are read from the container's league at the time of use, so refresh() is enough
  // after a change. The container is held by reference and must outlive the list.
  members_ = ListView::create(
      {.size = kListBox.size(), .entrySize = kMemberSize, .priority = touchPriority()},
      [&container] { return container.league().members_size(); },
      [&container](Node& entry, int index) {
        entry.add(make<AllianceMemberLayer>(container, container.league().members(index), entry.size()));
      });
  addAt(*this, members_, kListBox.origin(), {});
  return true;
}

void AllianceMyselfLayer::update() {
  loadLeagueInfo();
  members_->refresh();
}

void AllianceMyselfLayer::loadLeagueInfo() {
  // The figures are added anew each time; without this they would pile up over the old ones.
  info_->removeAll();
  const LeagueDetailInfo& league = container().league();
  float drop = 0;
  for (const std::string& figure :
       {league.name(), std::to_string(league.level()), std::to_string(league.rank()),
        formatText("%d/%d", league.members_size(), league.maxmembercount()),
        TableHelper::getBigNumString(league.exp()) + "/" + goalOf(league, TableHelper::getBigNumString)}) {
    const auto label = addWithinBox(kFigure, info_, figure);
    // The five figures share one row of the layout and are lowered in turn by 0, 28, 56, 84 and
    // 112.
    label->setY(label->position().y - drop);
    drop += kFigureStep;
  }

  rows_.add(kDeclarationBox, info_);
  addWithinBox(kDeclaration, info_, league.declaration(), {.box = UIComponent::GetUISize(kDeclarationBox)});
  const LeagueMemberInfo* own = container().getMyLeagueInfo();
  // A player not found among the members has no post to judge by and gets no button. As the button
  // hangs on info_, it comes and goes with his post at the next update.
  if (!own || !LeagueFunHelper::haveModifyDec(own->post())) return;
  // The declaration is read at the tap, so the editor starts from the text as it is then.
  rows_.add(kEditDeclaration, info_, {.onTap = [this] {
              container().showPopUp(
                  make<AllianceDecLayer>(container().league().declaration(), container().popUpPriority()));
            }});
}

void AllianceMyselfLayer::touchQuikInfo(bool pressed) {
  // Done for a press as well as a release, so that two presses in a row cannot leave two panels.
  removeChild(kLevelPanelTag);
  if (!pressed) return;
  const auto panel = AllianceMyselfQuikLayer::create();
  // The panel is made afresh for each press and so shows the level and experience of that moment.
  panel->setNowLvl(container().league());
  addAtRow(kLevelPanelPlace, this, panel, kInfoZ, kLevelPanelTag);
}

}  // namespace game
