/*
 * Builds one row for a player who lends a hero, with the hero's icon, both levels, the name and
 * marks for friendship and troop type. The ground is made first, because it gives the node its
 * size and carries all the other parts. The row is filled once in init and does not follow later
 * changes of the lender's data.
 */
#include "Classes/Scene/Fight/Fightfriend.h"

#include "Classes/Core/Hooks/Bag.h"
#include "Classes/Core/Hooks/Hero.h"
#include "Classes/Data/LocalText.h"
#include "Classes/Data/Table.h"
#include "Classes/Layers/Common/Items/ItemNodeWithTouch.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Rules/Kinds.h"
#include "engine/draw/GlyphLabel.h"

namespace game {
namespace {

using namespace engine;

enum Row {
  kRowGround = 2019,
  kRowName = 8082,
  kRowFriendMark = 8091,
  kRowHeroLevel = 8151,
  kRowLevelCaption = 8152
};
constexpr int kRowFirstTroop = 8201;
constexpr int kNameTag = 123;
constexpr int kIconPriority = -7502;
constexpr Point kIconPlace{9, 12};
constexpr char kDigits[] = "ui/layers/CommonRes/number_blue.png";
constexpr Size kDigitSize{27, 39};
constexpr float kDigitScale = 0.8f;

// Serves the hero and the lender alike. A list too short to hold PDT_LEVEL gives level 0 instead
// of a read past its end.
int levelOf(const UserInfo& player) {
  return player.attributes().values_size() > PDT_LEVEL ? player.attributes().values(PDT_LEVEL) : 0;
}

}  // namespace

bool Fightfriend::init(const FriendInfo* lender) {
  if (!lender) return false;
  const Rows rows(this);
  const auto ground = rows.add(kRowGround);
  setSize(ground->size());

  const int itemId = static_cast<int>(lender->hero().tableid());
  const int heroLevel = levelOf(lender->hero());
  const auto icon = ItemNodeWithTouch::create(itemId, kIconPriority, ItemNode::kNone, heroLevel);
  icon->setScale(0.61f, 0.62f);
  // The tap comes long after init, so the handler keeps its own copy of the lender.
  icon->setTarget(this, [lender = *lender] {
    hook::showLentHero(lender);
    hook::closeItemDetails();
  });
  addAt(*ground, icon, kIconPlace, {});
  rows.add(kRowHeroLevel, ground, {.text = localText("lvaaa") + std::to_string(heroLevel)});

  // The caption's box is kept because the number starts at its right edge, centred on its height.
  const Rect caption = rows.add(kRowLevelCaption, ground, {.text = localText("guanqiaaaa")})->boundingBox();
  if (const auto level =
          GlyphLabel::create(std::to_string(levelOf(lender->info())), kDigits, kDigitSize, '/')) {
    level->setScale(kDigitScale);
    addAt(*ground, level, {caption.right(), caption.center().y}, {0, 0.5});
  }

  const auto name = rows.add(kRowName, ground, {.text = lender->info().name(), .tag = kNameTag});
  // The name may run from its own left edge to the ground's right one: on a ground 300 wide, a
  // name at x 100 gets 200.
  shrinkToFit(*name, ground->size().width - name->boundingBox().x);
  if (GetPlayer()->GetFriend(lender->info().id())) rows.add(kRowFriendMark, ground);
  // The hero's item leads to its hero row, which holds the troop type. Troop rows follow one
  // another from 8201, so kFootmen takes 8201 and the type after it 8202; a type outside the range
  // gets no mark.
  const int troop = GetTable().hero.row(GetTable().item.row(itemId).linkId).troopType;
  if (troop >= kFootmen && troop <= kEngineers) rows.add(kRowFirstTroop + troop - kFootmen, ground);
  return true;
}

}  // namespace game
