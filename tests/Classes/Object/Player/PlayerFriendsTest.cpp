/*
 * Checks how a player's friend lists react to accepted requests, gifts, lent heroes and collected
 * buildings. The fixture seeds three friends and a received-gift list that names friend 2 twice;
 * each test changes that state through the player and reads the lists back as ids, since their
 * order matters too. The invitation code test stands apart and converts between codes and numbers.
 */
#include "Classes/Data/Table.h"
#include "Classes/Util/InviteCode.h"
#include "tests/Classes/Object/Player/RecordText.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

using testing::ElementsAre;

class Friends : public testing::Test {
 protected:
  static constexpr uint64_t kGuan = 5'000'000'001;

  Friends() {
    player.InitFriends(recordFrom<FriendListMsg>(R"(
        Info { info { Id: 5000000001 Name: "Guan" } }
        Info { info { Id: 2 Name: "Zhang" } }
        Info { info { Id: 3 Name: "Zhao" } }
        ReceiveGiftIdList: [2, 3, 2])"));
  }

  static std::vector<uint64_t> idsOf(const FriendListMsg& list) {
    std::vector<uint64_t> ids;
    for (const FriendInfo& entry : list.info()) ids.push_back(entry.info().id());
    return ids;
  }

  PlayerGame game;
  GamePlayer& player = *GetPlayer();
};

TEST_F(Friends, AnAcceptedRequestMovesToTheEndOfTheListOnce) {
  player.InitFriendRequest(recordFrom<FriendListMsg>("Info { info { Id: 7 } } Info { info { Id: 8 } }"));
  player.AddFriend(player.GetRequestFriend(uint64_t{7}));
  // The type of the argument picks the lookup: uint64_t{7} is an id, a plain int a position.
  // Position 0 is request 7 again and must not add him twice; position 2 is past the two requests
  // and adds nobody.
  player.AddFriend(player.GetRequestFriend(0));
  player.AddFriend(player.GetRequestFriend(2));
  player.DeleteRequestFriend(7);
  player.DeleteFriend(2);
  player.DeleteFriend(99);

  EXPECT_THAT(idsOf(player.getFriends()), ElementsAre(kGuan, 3, 7));
  EXPECT_THAT(idsOf(player.getFriendRequest()), ElementsAre(8));
  EXPECT_EQ(player.GetFriendbyName("Zhao"), player.GetFriend(1));
  EXPECT_EQ(player.GetFriendbyName("zhao"), nullptr);
}

TEST_F(Friends, GiftsAreSentOnceAndTakenOneByOne) {
  player.AddFriendSendPhysical(kGuan);
  player.AddFriendSendPhysical(kGuan);
  EXPECT_THAT(player.getFriends().sendgiftidlist(), ElementsAre(kGuan));
  EXPECT_FALSE(player.CheckHasSendPhysical(2));

  // Takes away one entry, not every gift of that friend: [2, 3, 2] becomes [3, 2].
  player.DeleteFriendReceivePhysical(2);
  EXPECT_THAT(player.getFriends().receivegiftidlist(), ElementsAre(3, 2));
  EXPECT_FALSE(player.CheckHasReceivePhysical(kGuan));
}

TEST_F(Friends, FriendsLendTheirHeroesBeforeStrangersAndTheStrongerFirst) {
  player.InitFightFriends(recordFrom<FriendListMsg>(R"(
      Info { info { Id: 10 } }
      Info { info { Id: 11 } hero { ExData { Values: 5 } } }
      Info { info { Id: 2 } hero { ExData { Values: 1 } } }
      Info { info { Id: 12 } hero { ExData { Values: 60 } } }
      Info { info { Id: 3 } hero { ExData { Values: 9 } } })"));
  EXPECT_FALSE(player.NeedUpdate(kUpdateFightFriends));
  EXPECT_THAT(idsOf(player.getFightFriends()), ElementsAre(3, 2, 12, 11, 10));
  // Positions 5 and -1 lie outside the five entries and change nothing; 1 removes friend 2.
  for (int position : {5, -1, 1}) player.DeleteFightFriend(position);
  EXPECT_THAT(idsOf(player.getFightFriends()), ElementsAre(3, 12, 11, 10));

  player.DeleteFriend(3);
  game.peer().pushChange(game.peer().player(), FriendChanged);
  game.settle();
  // No longer a friend, 3 is sorted among the strangers by his 9, between 60 and 5.
  EXPECT_THAT(idsOf(player.getFightFriends()), ElementsAre(12, 3, 11, 10));
}

TEST_F(Friends, EachBuildingOfAFriendIsCollectedOnceADay) {
  GetTable().constant.loadNamed("id=13 value=5");
  player.freshFriendCollectListMsg(kGuan, 4);
  player.freshFriendCollectListMsg(kGuan, 6);
  player.freshFriendCollectListMsg(2, 4);
  EXPECT_THAT(game.takeToasts(), testing::IsEmpty());
  player.freshFriendCollectListMsg(kGuan, 4);
  EXPECT_THAT(game.takeToasts(), ElementsAre("Collect Count Is Limited "));
  // The limit of 5 less three collections; the refused one does not count.
  EXPECT_EQ(player.GetCanCollectFriendCount(), 2);

  const struct {
    uint64_t friendId;
    int building;
    // A building of -1 or an unknown friend is reported as collected, so neither is offered for
    // collecting.
    bool collected;
  } cases[] = {{kGuan, 6, true}, {2, 6, false}, {3, 4, false}, {3, -1, true}, {99, 4, true}};
  for (const auto& [friendId, building, collected] : cases) {
    EXPECT_EQ(player.CheckBuildingHasCollected(friendId, building), collected) << friendId << ' ' << building;
  }
}

TEST_F(Friends, AnInvitationCodeNamesItsPlayer) {
  EXPECT_EQ(b24toi(player.GetInviteCode().c_str()), player.GetUUID());
  EXPECT_EQ(player.GetWhoInviteMe(), "");
  player.SetWhoInviteMe(24);
  EXPECT_EQ(player.GetWhoInviteMe(), "cb");
}

}  // namespace
}  // namespace game
