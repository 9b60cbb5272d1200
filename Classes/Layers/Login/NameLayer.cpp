/*
 * Lets a new player type or draw a name, checks it and asks the server to create the character.
 * The reply decides what follows: success enters the game, a character that exists already leads
 * to a second request for the player's data, and other errors leave the page open. On entering,
 * the page removes itself, loads the reply into the player and starts the fetch of his state.
 */
#include "Classes/Layers/Login/NameLayer.h"

#include <cstdlib>

#include "Classes/Core/Global.h"
#include "Classes/Core/Hooks/App.h"
#include "Classes/Core/Hooks/Login.h"
#include "Classes/Core/InfoLog.h"
#include "Classes/Core/ServerLink.h"
#include "Classes/Core/SettingKeys.h"
#include "Classes/Core/Toast.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Reply.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Limits.h"
#include "Classes/Util/Charset.h"
#include "analytics/Analytics.h"
#include "engine/base/Settings.h"

namespace game {
namespace {

using namespace engine;

constexpr Size kTitleBox{400, 0};

// Offers the page through a hook, so that whoever opens it need not know this class.
const FillHooks fill([] { hook::createNameLayer = [] { return NameLayer::create(0); }; });

constexpr int kTextNameTooLong = 1424;
constexpr int kRegisteredAccountType = 1;
constexpr int kOwnUserInfo = 0;

// The random and OK buttons get no onTap in init, unlike the gender buttons; their methods are
// offered here by name.
const Handlers<NameLayer> handlers{{"NameLayer::Random_Name", &NameLayer::Random_Name},
                                   {"NameLayer::OK", &NameLayer::OK}};

struct NamePart {
  int key = 0;
  // Nothing for an empty table, or one with a gap at the key.
  std::optional<std::string> text;
};

// Draws a key from 0 to size - 1, so a table of 500 rows gives 0 to 499; the rows are expected
// under just these keys. The test for an empty table also keeps the remainder from dividing by
// zero.
template <class NameTable>
NamePart drawFrom(const NameTable& table) {
  if (table.size() == 0) return {};
  const int key = static_cast<int>(lrand48() % static_cast<long>(table.size()));
  const auto* row = table[key];
  return {key, row ? std::optional<std::string>(row->name.utf8()) : std::nullopt};
}

// A device on which an earlier character has come further reports this step again.
void reportCharacterCreated() {
  // Only a stored step at or past this one is set back, to one below it. A lower step stays as it
  // is.
  if (settings().integer(setting::kStartUpStep) >= kStepCharacterCreated)
    settings().setInteger(setting::kStartUpStep, kStepCharacterCreated - 1);
  global().statBehavior(kStepCharacterCreated);
}

}  // namespace

bool NameLayer::init(int priority) {
  Layer::init();
  makeModal(*this, 0);

  const Rows rows(this);
  rows.add(kBackdrop);
  const auto panel = rows.add(kPanel);
  rows.addAll({kPlaque, kNameCaption}, panel);
  rows.add(kTitle, {.box = kTitleBox});
  rows.add(kNameHint);

  const int controls = priority - 1;
  rows.addAll({kRandomButton, kOkButton}, panel, {.priority = controls});
  nameBox_ = rows.add<EditBox>(kNameBox, panel, {.priority = controls});
  rows.add(kMaleGround, panel);
  rows.add(kMaleButton, panel, {.priority = controls, .onTap = [this] { OnClickMale(); }});
  maleMark_ = rows.add(kMaleMark, panel);
  rows.add(kFemaleGround, panel);
  rows.add(kFemaleButton, panel, {.priority = controls, .onTap = [this] { OnClickFemale(); }});
  femaleMark_ = rows.add(kFemaleMark, panel);
  rows.add(kGenderCaptions, panel);
  // Shows one mark and hides the other, so it has to wait until both have been added.
  setGender(kFemale);
  return true;
}

void NameLayer::setGender(Gender gender) {
  gender_ = gender;
  maleMark_->setVisible(gender == kMale);
  femaleMark_->setVisible(gender == kFemale);
}

void NameLayer::Random_Name() {
  const NamePart surname = drawFrom(GetTable().surname);
  const NamePart given = gender_ == kMale ? drawFrom(GetTable().maleName) : drawFrom(GetTable().femaleName);
  // If either part is missing, the box keeps the text it had instead of getting half a name.
  if (!surname.text || !given.text) return;
  logInfo(formatText("index=%d,%d,Gender=%d", surname.key, given.key, static_cast<int>(gender_)));
  nameBox_->setText(*surname.text + *given.text);
}

bool NameLayer::IsValidName(const std::string& name) {
  if (name.empty() || IsHaveIllegalChar(name)) {
    toastError(name.empty() ? ERR_EMPTY_NAME : ERR_STRING_HAVE_ILLEGAL_CHAR);
    return false;
  }
  // The limit applies to the length that calculateUtf8StringLength counts, not to the bytes in the
  // string. A name of exactly kLongestName passes.
  const int length = calculateUtf8StringLength(name.c_str());
  logInfo(formatText("lens=%d", length));
  if (length <= kLongestName) return true;
  toast(kTextNameTooLong);
  return false;
}

void NameLayer::OK() {
  if (!IsValidName(nameBox_->text())) return;
  server().CreateCharacter(nameBox_->text(), gender_, onReply(this, &NameLayer::onCreateCharacterResult));
}

void NameLayer::onCreateCharacterResult(const UserInfoMsg& reply) {
  if (reply.error() == ERR_OK) return enterGame(reply);
  // Any error but this one leaves the page and the typed name in place for another try.
  if (reply.error() != ERR_CHAR_EXIST) return toastError(reply.error());
  // An earlier press went through and its answer was lost; no name would ever be accepted again.
  server().GetUserInfo(kOwnUserInfo, onReply(this, [this](const UserInfoMsg& user) {
                         user.error() == ERR_OK&& user.hasplayer() ? enterGame(user)
                                                                   : toastError(ERR_CHAR_EXIST);
                       }));
}

// Both ways to success end here, with the reply to the creation or to the later request for the
// user's data. Nothing after Close reads a member, so the page may go away at that point. The
// player is filled before the fetch starts.
void NameLayer::enterGame(const UserInfoMsg& reply) {
  reportCharacterCreated();
  Close();
  GetPlayer()->InitUserInfo(reply);
  hook::enterPlayerFetch();
  if (!global().analyticsAccount) return;
  global().analyticsAccount->setAccountType(kRegisteredAccountType);
  analytics::AnalyticsSdk::onEvent("char-created");
}

}  // namespace game
