/*
 * Runs the leagues: founding and joining them, posts, donations and the shop. league() is the
 * caller's own league and null if he has none, so calls that need one test it first and then ask
 * Rights what his post allows. Whoever joins or leaves is entered through world().leagues and then
 * told by tellLeague. A donation passes checkDonation, is paid through the ledger, and feeds the
 * league's funds, its experience and finally its technologies through research.
 */
#include "peer/calls/LeagueCalls.h"

#include "Classes/Data/TableHelper.h"
#include "Classes/Rules/LeagueFunHelper.h"
#include "Classes/Rules/LeagueLevels.h"
#include "Classes/Rules/Prices.h"
#include "Classes/Rules/Privileges.h"
#include "Classes/Util/Charset.h"
#include "peer/Server.h"
#include "peer/calls/Reply.h"

namespace peer {
namespace {

using Rights = game::LeagueFunHelper;

// The letter that welcome sends: it greets the new member and says that daily donations earn
// contribution to spend in the league shop.
constexpr const char* kWelcomeLetter = "欢迎入盟！每日捐献可得联盟贡献，贡献可在联盟商店换取物资。";

// Shared by founding and later changes, so that both hold a declaration to the same rules.
ErrorCodes checkDeclaration(const std::string& text) {
  if (text.empty()) return ERR_LEAGUE_DECLARATION_EMPTY;
  if (game::calculateUtf8StringLength(text.c_str()) > game::kLongestDeclaration)
    return ERR_LEAGUE_DECLARATION_LENGTH_LIMIT;
  return game::IsHaveIllegalChar(text) ? ERR_STRING_HAVE_ILLEGAL_CHAR : ERR_OK;
}

// The fields that the list and the details share.
template <typename Info>
void describe(World& world, const DBLeague& league, Info& info) {
  const PlayerState* chief = world.findPlayer(league.chiefid());
  info.set_id(league.id());
  info.set_name(league.name());
  info.set_chiefid(league.chiefid());
  // A chief whom the world does not find is shown with an empty name, and the league stays in the
  // list.
  info.set_chiefname(chief ? chief->name() : "");
  info.set_declaration(league.declaration());
  info.set_level(league.level());
  info.set_rank(world.leagues.rankOf(league));
  info.set_exp(league.exp());
  info.set_maxmembercount(memberLimit(league));
}

// Leagues are ranked by their experience, so a rise in level takes none away.
void addExperience(DBLeague& league, int gained) {
  // The thresholds are totals: with 100 at level 1 and 300 at level 2, a league that goes from 90
  // to 340 rises to level 3 and keeps all 340. The loop can pass several levels and ends where the
  // table has no next row. The sum is made in 64 bits and then saturated to fit the field.
  league.set_exp(saturate(int64_t{league.exp()} + gained));
  while (GetTable().league.find(league.level() + 1) &&
         league.exp() >= rowOf(GetTable().league, league.level()).levelUpExp)
    league.set_level(league.level() + 1);
}

}  // namespace

// Dereferences the league and the membership, so it may be called only once league() is known not
// to be null.
int LeagueCalls::post() { return memberOf(*league(), player().id())->post(); }

// Sends the league id that the record holds at this moment, so it must follow the change. A member
// without a link is passed over.
void LeagueCalls::tellLeague(const PlayerState& member) {
  if (PlayerLink* link = server().linkOf(member)) link->pushValue(LeagueChanged, 0, member.record.leagueid());
}

// Applications are stored with the leagues and not with the player, so finding his means going
// through all of them.
std::vector<int> LeagueCalls::applications() {
  std::vector<int> ids;
  for (const auto& [id, each] : world().leagues.all) {
    if (findBy(each.applicants().ids(), player().id())) ids.push_back(id);
  }
  return ids;
}

LeagueMsg LeagueCalls::GetLeagueMsg(Int) {
  auto reply = replyWith<LeagueMsg>();
  for (const DBLeague* each : world().leagues.ranked()) {
    LeagueInfo& info = *reply.add_leagues();
    describe(world(), *each, info);
    info.set_membercount(each->members_size());
  }
  for (const int id : applications()) reply.add_applyleagueids(id);
  return reply;
}

LeagueDetailMsg LeagueCalls::GetLeagueDetailMsg(Int) {
  if (!league()) return replyWith<LeagueDetailMsg>(ERR_LEAGUE_NOT_EXIST);
  auto reply = replyWith<LeagueDetailMsg>();
  LeagueDetailInfo& info = *reply.mutable_league();
  describe(world(), *league(), info);
  *info.mutable_sciences() = league()->sciences();
  info.set_silverfunds(league()->silverfunds());
  info.set_goldfunds(league()->goldfunds());
  for (const DBLeagueMember& member : league()->members()) {
    const PlayerState* state = world().findPlayer(member.id());
    // A member without a player is left out, so the list can be shorter than the league's member
    // count.
    if (!state) continue;
    LeagueMemberInfo& shown = *info.add_members();
    shown.set_id(member.id());
    shown.set_post(member.post());
    // Today's score comes from the day counters in the member's own record, while the total is
    // kept by the league.
    shown.set_todayscore(game::donationScore(state->exData(DayDonateSilver), state->exData(DayDonateGold)));
    shown.set_totalscore(member.totalscore());
    *shown.mutable_info() = state->friendInfo();
  }
  for (const uint64_t id : league()->applicants().ids()) {
    const PlayerState* state = world().findPlayer(id);
    if (!state) continue;
    LeagueApplicant& shown = *info.add_applicants();
    shown.set_id(id);
    *shown.mutable_info() = state->friendInfo();
  }
  return reply;
}

ErrorCodes LeagueCalls::CreateLeague(Text name, Text declaration) {
  if (league()) return ERR_LEAGUE_IS_LEAGUE_MEMBER;
  if (name.empty()) return ERR_LEAGUE_NAME_EMPTY;
  if (game::calculateUtf8StringLength(name.c_str()) > game::kLongestName) return ERR_LEAGUE_NAME_LENGTH_LIMIT;
  if (game::IsHaveIllegalChar(name)) return ERR_STRING_HAVE_ILLEGAL_CHAR;
  if (const ErrorCodes error = checkDeclaration(declaration)) return error;
  if (world().leagues.find(name)) return ERR_LEAGUE_SAME_NAME_EXIST;
  // The terms of founding come from this table, so an empty one is refused before they are read.
  if (GetTable().league.empty()) return ERR_LEAGUE_NOT_EXIST;
  const game::leagueRecord& terms = game::foundingTerms();
  // The charge is the last step that can fail; once it succeeds the league is founded.
  if (const ErrorCodes error = booked().charge(terms.foundCostType, terms.foundCostAmount)) return error;
  world().leagues.found(player(), name, declaration);
  tellLeague(player());
  return ERR_OK;
}

ErrorCodes LeagueCalls::RequestJoinLeague(Int leagueId) {
  DBLeague* chosen = world().leagues.find(leagueId);
  if (!chosen) return ERR_LEAGUE_NOT_EXIST;
  if (league()) return ERR_LEAGUE_IS_LEAGUE_MEMBER;
  // Asking the same league again takes the application back and succeeds. That is why it comes
  // before the limits, which must not hinder a withdrawal.
  if (eraseBy(*chosen->mutable_applicants()->mutable_ids(), player().id())) return ERR_OK;
  if (std::ssize(applications()) >= MaxLeagueApply) return ERR_LEAGUE_APPLICANTS_LIMIT;
  // Also covers the immediate admission below, since welcome does not test for room itself.
  if (chosen->members_size() >= memberLimit(*chosen)) return ERR_LAEGUE_ISFULL;
  chosen->mutable_applicants()->add_ids(player().id());
  const PlayerState* chief = world().findPlayer(chosen->chiefid());
  // A welcoming chief needs no decision, so the player joins within this call.
  if (chief && chief->isWelcoming) welcome(*chosen, *chief);
  return ERR_OK;
}

void LeagueCalls::welcome(DBLeague& chosen, const PlayerState& chief) {
  world().leagues.admit(chosen, player());
  tellLeague(player());
  player().addMail(chief.name(), "", kWelcomeLetter, world().now()).set_senderid(chief.id());
  pushChange(MailChanged);
}

ErrorCodes LeagueCalls::AcceptLeagueRequest(PlayerId id, Int accept) {
  if (!league()) return ERR_LEAGUE_NOT_EXIST;
  if (!Rights::haveAcceptMember(post())) return ERR_LEAGUE_POST_LIMIT;
  PlayerState* applicant = world().findPlayer(id);
  // The applicant may have joined a league since he applied; this gives that reason before his
  // application is looked for.
  if (applicant && world().leagues.of(*applicant)) return ERR_LEAGUE_IS_LEAGUE_MEMBER;
  if (!applicant || !findBy(league()->applicants().ids(), id)) return ERR_LEAGUE_ISNOT_APPLICANT;
  if (!accept) {
    world().leagues.withdrawApplication(*league(), *applicant);
    return ERR_OK;
  }
  // Tested only when accepting, so a full league can still turn applicants away.
  if (league()->members_size() >= memberLimit(*league())) return ERR_LAEGUE_ISFULL;
  world().leagues.admit(*league(), *applicant);
  tellLeague(*applicant);
  return ERR_OK;
}

ErrorCodes LeagueCalls::ModifyLeagueDeclaration(Text declaration) {
  if (!league()) return ERR_LEAGUE_NOT_EXIST;
  if (!Rights::haveModifyDec(post())) return ERR_LEAGUE_POST_LIMIT;
  if (const ErrorCodes error = checkDeclaration(declaration)) return error;
  league()->set_declaration(declaration);
  return ERR_OK;
}

ErrorCodes LeagueCalls::QuitLeague(Int) {
  if (!league()) return ERR_LEAGUE_NOT_EXIST;
  // Leaving comes before tellLeague, which reads the league id from the record.
  world().leagues.dismiss(player());
  tellLeague(player());
  return ERR_OK;
}

// The common gate for expelling, promoting and demoting; right compares the caller's post with the
// target's. After ERR_OK both the league and the membership exist, and the callers dereference
// them without another test. Nobody can use these calls on himself.
ErrorCodes LeagueCalls::checkAuthority(uint64_t id, bool (*right)(int viewer, int target)) {
  if (!league()) return ERR_LEAGUE_NOT_EXIST;
  if (id == player().id()) return ERR_LEAGUE_CANNOT_KICKSELF;
  const DBLeagueMember* member = memberOf(*league(), id);
  if (!member) return ERR_LEAGUE_NOT_MEMBER;
  return right(post(), member->post()) ? ERR_OK : ERR_LEAGUE_POST_LIMIT;
}

ErrorCodes LeagueCalls::KickoutLeague(PlayerId id) {
  if (const ErrorCodes error = checkAuthority(id, Rights::haveKickOut)) return error;
  PlayerState& expelled = *world().findPlayer(id);
  world().leagues.dismiss(expelled);
  tellLeague(expelled);
  return ERR_OK;
}

ErrorCodes LeagueCalls::LeaguePromotion(PlayerId id) {
  if (const ErrorCodes error = checkAuthority(id, Rights::haveProm)) return error;
  DBLeagueMember& member = *memberOf(*league(), id);
  const int post = Rights::postAbove(member.post());
  // The post of chief is handed over, not shared: the old chief becomes a plain member and chiefid
  // moves on, so holders need not be counted. For other posts the number of holders is limited by
  // the league's level, and a full post returns before anything is written.
  if (post == LeagueChief) {
    memberOf(*league(), league()->chiefid())->set_post(LeagueMember);
    league()->set_chiefid(id);
  } else if (std::ranges::count(league()->members(), post, &DBLeagueMember::post) >=
             game::holdersOfAPost(rowOf(GetTable().league, league()->level()))) {
    return ERR_LEAGUE_POST_FULL;
  }
  member.set_post(post);
  server().pushChange(*world().findPlayer(id), LeaguePostChanged);
  return ERR_OK;
}

ErrorCodes LeagueCalls::LeagueDemotion(PlayerId id) {
  if (const ErrorCodes error = checkAuthority(id, Rights::haveDemote)) return error;
  DBLeagueMember& member = *memberOf(*league(), id);
  // No holders are counted here, so a demotion is not refused because the lower post is full.
  member.set_post(Rights::postBelow(member.post()));
  server().pushChange(*world().findPlayer(id), LeaguePostChanged);
  return ERR_OK;
}

// Tests both currencies for what the player owns and for what his post still lets him give today.
// LeagueDonation relies on this, as its payments report no error.
ErrorCodes LeagueCalls::checkDonation(int silver, int gold) {
  if (!league()) return ERR_LEAGUE_NOT_EXIST;
  if (const ErrorCodes error = checkFunds(player(), PDT_MONEY, silver)) return error;
  if (const ErrorCodes error = checkFunds(player(), PDT_GOLD, gold)) return error;
  if (silver > Rights::donationLeft(post(), PDT_MONEY, player().exData(DayDonateSilver)))
    return ERR_LEAGUE_DONATE_MONEY_FULL;
  const int goldLeft = Rights::donationLeft(post(), PDT_GOLD, player().exData(DayDonateGold));
  return gold > goldLeft ? ERR_LEAGUE_DONATE_GOLD_FULL : ERR_OK;
}

ErrorCodes LeagueCalls::LeagueDonation(Int technologyId, Int silver, Int gold) {
  if (const ErrorCodes error = checkDonation(silver, gold)) return error;
  const game::leaguetecRecord* technology = GetTable().technology.find(technologyId);
  // A technology whose branch is a valid PlungerTecType is not the league's and cannot be funded
  // here.
  const bool ofLeague = technology && !PlungerTecType_IsValid(technology->branch);
  LeagueScience* science = ofLeague ? scienceOf(*league(), technology->tecType) : nullptr;
  // Without a science only the id that stands for the league itself is accepted; science then
  // stays null to the end.
  if (!science && technologyId != constant(kDonationToLeagueItself)) return ERR_LEAGUE_DONATE_ILLEGAL_SCIENCE;

  const int score = game::donationScore(silver, gold);
  booked().pay(PDT_MONEY, silver);
  booked().pay(PDT_GOLD, gold);
  // The same score is credited to the player to spend, to his total as a member, to the league's
  // experience and, where it can be used, to the chosen technology.
  booked().gain(PDT_LEAGUESCORE, score);
  booked().count(DayDonateSilver, silver);
  booked().count(DayDonateGold, gold);
  DBLeagueMember& member = *memberOf(*league(), player().id());
  member.set_totalscore(member.totalscore() + score);
  league()->set_silverfunds(saturate(int64_t{league()->silverfunds()} + silver));
  league()->set_goldfunds(saturate(int64_t{league()->goldfunds()} + gold));
  addExperience(*league(), score);
  // Settled before the loop, because research may change the id of the science. The loop visits
  // the others with 0, since funds they already hold may now suffice for a level that the league's
  // rise has opened.
  const bool isUsed = science && !game::isTopLevel(rowOf(GetTable().technology, science->id()));
  // The league may have risen, and with it what its technologies may reach.
  for (LeagueScience& each : *league()->mutable_sciences())
    research(each, isUsed && &each == science ? score : 0);
  // The league keeps a donation that no technology can use any more, and the client counts on that.
  return science && !isUsed ? ERR_LEAGUE_DONATE_MAX_LEVEL_ERR : ERR_OK;
}

ErrorCodes LeagueCalls::LeagueShopBuy(Int offerId) {
  if (!league()) return ERR_LEAGUE_NOT_EXIST;
  const game::storeRecord* offer = GetTable().store.find(offerId);
  if (!offer || !isLeagueOffer(*offer)) return ERR_SHOP_ITEM_NOT_EXIST;
  // Shelves count from 0: with 2 open, offers with shop 0 and 1 can be bought and shop 2 cannot.
  if (game::openShelves(league()->sciences()) <= offer->shop) return ERR_CONDITION_INCONFORMITY;
  if (player().attribute(PDT_LEAGUESCORE) < offer->price) return ERR_CURRENCY_SHORTAGE;
  if (game::isSoldOut(*offer, player().exData(offer->buyExData))) return ERR_EXCEED_THE_UP_LIMIT;

  booked().pay(PDT_LEAGUESCORE, offer->price);
  // This counter holds what may still be bought, so a purchase lowers it.
  booked().count(offer->buyExData, -1);
  AwardList goods;
  addAward(goods, offer->itemId, offer->count);
  pushed().grant(goods);
  return ERR_OK;
}

// Adds the funds and then buys as many levels as they cover, keeping the rest. With costs of 100
// and then 200, a science that holds 60 and gets 270 goes from 330 to 230 to 30 and rises twice.
// Where nextLevelOf gives null the funds stay for a later call.
void LeagueCalls::research(LeagueScience& science, int funds) {
  science.set_hasdonatedfunds(science.hasdonatedfunds() + funds);
  while (const game::leaguetecRecord* next = nextLevelOf(*league(), science)) {
    // The price of a rise stands in the row of the present level, so it is read before the id
    // moves on.
    const int needed = rowOf(GetTable().technology, science.id()).costAmount;
    if (science.hasdonatedfunds() < needed) break;
    science.set_hasdonatedfunds(science.hasdonatedfunds() - needed);
    science.set_id(next->id);
    for (PlayerLink* link : server().links()) {
      // A link may have no character yet, which has to be ruled out before its player is read.
      // Members are told of each level separately.
      const bool isMember = link->hasCharacter() && link->player().record.leagueid() == league()->id();
      if (isMember) link->pushValue(LeagueScienceLevelup, 0, next->id);
    }
  }
}

}  // namespace peer
