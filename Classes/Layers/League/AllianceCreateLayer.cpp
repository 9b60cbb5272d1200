/*
 * Takes a name and a declaration for a new league, shows what founding costs and sends the request
 * once the texts pass the local checks. The declaration field and its word check are free
 * functions, so they can serve other layers as well.
 */
#include "Classes/Layers/League/AllianceCreateLayer.h"

#include "Classes/Core/Toast.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Data/TableHelper.h"
#include "Classes/Layers/Common/Items/ItemIcon.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Object/Player/SocialDeeds.h"
#include "Classes/Rules/LeagueLevels.h"
#include "Classes/Rules/Limits.h"
#include "engine/base/Utf8.h"

namespace game {
namespace {

using namespace engine;

enum TextId { kTextPlaceholder = 1754, kTextForbiddenName = 1840, kTextForbiddenDeclaration = 1841 };

// Only the filter's verdict counts: the filtered text is dropped, so a bad text is refused as a
// whole instead of being altered.
bool checkWords(std::string_view text, TextId complaint) {
  std::string filtered;
  const bool isForbidden = TableHelper::strFilter(text, filtered, TableHelper::kFilterNames);
  if (isForbidden) toast(complaint);
  return !isForbidden;
}

}  // namespace

bool checkDeclarationWords(std::string_view text) { return checkWords(text, kTextForbiddenDeclaration); }

Ref<TextFieldCtrl> addDeclarationField(Layer& parent, int row, std::string_view text) {
  Ref<TextFieldCtrl> field = TextFieldCtrl::create();
  field->setSize(UIComponent::GetUISize(row));
  field->setPosition(UIComponent::GetUIPoint(row));
  // The priority is read once, so the parent must have its own before this call.
  field->setTouchPriority(parent.touchPriority());
  field->setPlaceHolder(localText(kTextPlaceholder));
  // The initial text is cut to the same limit that setMaxLen then puts on typing.
  field->setText(utf8::prefix(text, kLongestDeclaration));
  field->setMaxLen(kLongestDeclaration);
  parent.add(field);
  return field;
}

bool AllianceCreateLayer::init(BeaconContainLayer& container) {
  BeaconChildLayer::init(container);
  rows_.addAll({kNameCaption, kDeclarationCaption, kCostCaption, kNameHint}, this);
  nameBox_ = rows_.add<EditBox>(kNameBox);
  declaration_ = addDeclarationField(*this, kDeclaration, "");
  const leagueRecord& terms = foundingTerms();
  addAtRow(kCostIconPlace, this, createIconSprite(GetTable().item.row(terms.foundCostType).icon));
  rows_.add(kCost, {.text = std::to_string(terms.foundCostAmount)});
  rows_.add(kCreate, {.onTap = [this] { touchCreate(); }});
  return true;
}

void AllianceCreateLayer::touchCreate() {
  const std::string name = nameBox_->text(), declaration = declaration_->getText();
  if (declaration.empty()) return toastError(ERR_LEAGUE_DECLARATION_EMPTY);
  // The length is counted in characters, not bytes: five characters of three bytes each count as
  // 5, not 15.
  if (utf8::length(name) > size_t{kLongestName}) return toastError(ERR_LEAGUE_NAME_LENGTH_LIMIT);
  // The name is tested first and a failure ends the test, so at most one complaint appears.
  if (!checkWords(name, kTextForbiddenName) || !checkDeclarationWords(declaration)) return;
  CreateLeague(name, declaration, [] {
    // The container is looked up when the reply arrives, as it and this page may be gone by then.
    if (BeaconContainLayer* container = BeaconContainLayer::sharedMediator()) container->onCreateLeague();
  });
}

}  // namespace game
