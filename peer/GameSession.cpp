/*
 * Builds the session that serves one client of the game connection. It joins the families of calls
 * and the default services around the account kept in PlayerLink. admission() decides from the
 * sign-in and the character whether a method may be called, and afterRequest() brings missions and
 * invited levels up to date. makeGameSession() hands the result out as a plain Session.
 */
#include "peer/GameSession.h"

#include "AreaKwServiceDefaults.h"
#include "AuthKwServiceDefaults.h"
#include "GameMasterKwServiceDefaults.h"
#include "peer/Session.h"
#include "peer/calls/ActivityCalls.h"
#include "peer/calls/ActivityCentreCalls.h"
#include "peer/calls/BagCalls.h"
#include "peer/calls/BuildingCalls.h"
#include "peer/calls/CampaignCalls.h"
#include "peer/calls/ChatCalls.h"
#include "peer/calls/CityServiceCalls.h"
#include "peer/calls/CraftCalls.h"
#include "peer/calls/DrawCalls.h"
#include "peer/calls/FightCalls.h"
#include "peer/calls/FriendCalls.h"
#include "peer/calls/HeroCalls.h"
#include "peer/calls/LadderCalls.h"
#include "peer/calls/LeagueCalls.h"
#include "peer/calls/LoginCalls.h"
#include "peer/calls/MailCalls.h"
#include "peer/calls/MarketCalls.h"
#include "peer/calls/MiniGameCalls.h"
#include "peer/calls/MissionCalls.h"
#include "peer/calls/NearbyCalls.h"
#include "peer/calls/PurchaseCalls.h"
#include "peer/calls/RaidCalls.h"
#include "peer/calls/ResearchCalls.h"
#include "peer/calls/StateCalls.h"
#include "peer/calls/TrainingCalls.h"
#include "peer/rules/Invitations.h"
#include "peer/rules/Missions.h"

namespace peer {
namespace {

// Compared with the method's name alone, without its service. These pass for an account that has
// no character yet.
constexpr std::array<std::string_view, 4> kCallsWithoutCharacter = {"GetUserInfo", "CreateCharacter",
                                                                    "DoCommand", "AskLogout"};

// PlayerLink brings the default replies of Login, Game and Chat, so the defaults of Area, Auth and
// GameMaster are added here.
class GameSession final : public Session,
                          public ActivityCalls,
                          public ActivityCentreCalls,
                          public BagCalls,
                          public BuildingCalls,
                          public CampaignCalls,
                          public ChatCalls,
                          public CraftCalls,
                          public CityServiceCalls,
                          public DrawCalls,
                          public FightCalls,
                          public FriendCalls,
                          public HeroCalls,
                          public LadderCalls,
                          public LeagueCalls,
                          public LoginCalls,
                          public MailCalls,
                          public MiniGameCalls,
                          public MarketCalls,
                          public MissionCalls,
                          public NearbyCalls,
                          public PurchaseCalls,
                          public ResearchCalls,
                          public RaidCalls,
                          public StateCalls,
                          public TrainingCalls,
                          public net::AreaKwServiceDefaults,
                          public net::AuthKwServiceDefaults,
                          public net::GameMasterKwServiceDefaults {
 public:
  GameSession(Server& server, Listener& listener, const std::string& identity)
      : Session(server, listener, identity) {
    // The qualified names pick one base each, since a plain Init() would be ambiguous among them.
    LoginKwServiceProvider::Init();
    GameKwServiceProvider::Init();
    ChatKwServiceProvider::Init();
    AreaKwServiceProvider::Init();
    AuthKwServiceProvider::Init();
    GameMasterKwServiceProvider::Init();
  }

  // Listener::pump() drops a session as soon as this is false, so a client that signs out or is
  // kicked loses its session at the end of that round.
  bool signedIn() const override { return account() != nullptr; }
  Server& server() override { return server_; }
  void pushBeforeReply() override { sendHeldPushes(); }

 private:
  // The order decides the error. Without an account hasCharacter() is false as well, so the
  // sign-in is tested first, or such a client would hear ERR_CHAR_NOT_EXIST instead of
  // ERR_NOT_LOGIN.
  ErrorCodes admission(const net::Method& method) const override {
    // The string_view makes this compare characters and not pointers.
    if (method.service == std::string_view("Login")) return ERR_OK;
    if (!signedIn()) return ERR_NOT_LOGIN;
    const bool allowed = hasCharacter() || std::ranges::count(kCallsWithoutCharacter, method.name) > 0;
    return allowed ? ERR_OK : ERR_CHAR_NOT_EXIST;
  }

  // player() must not be called without a character, and the request itself may have signed the
  // client out.
  void afterRequest() override {
    if (!hasCharacter()) return;
    Missions(world(), player(), this).review();
    recountInvitedLevels(server(), player());
  }
};

}  // namespace

// Returning the base class spares the callers the headers of the families.
std::shared_ptr<Session> makeGameSession(Server& server, Listener& listener, const std::string& identity) {
  return std::make_shared<GameSession>(server, listener, identity);
}

}  // namespace peer
