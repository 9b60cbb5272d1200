/*
 * Checks that reading, emptying and deleting mails touch only the mail with the given id, and that
 * an id no mail has, such as 4, changes nothing.
 */
#include "tests/Classes/Object/Player/RecordText.h"
#include "tests/support/PlayerGame.h"

namespace game {
namespace {

TEST(Mail, ReadingTakingAndDeletingChangeOnlyThatMail) {
  PlayerGame game;
  GamePlayer& player = *GetPlayer();
  player.InitMail(recordFrom<MailListMsg>(R"(Mails {
      Mails { Id: 1 }
      Mails { Id: 2 Attachments { Objects { ObjectId: 0 } Objects { ObjectId: 9 } } }
      Mails { Id: 3 Readed: 2 Attachments { Objects { ObjectId: 1 } } } })"));

  player.MailReaded(2);
  player.MailReaded(4);
  EXPECT_FALSE(player.CheckMailAllReaded());
  player.ResetMailItems(2, recordFrom<ReceiveMailItemsResult>("Attachments { Objects { ObjectId: 9 } }"));
  // An empty result leaves an empty attachment list.
  player.ResetMailItems(3, {});
  player.DeleteMail(1);
  player.DeleteMail(4);
  // Deleting the unread mail 1 is enough to make this true.
  EXPECT_TRUE(player.CheckMailAllReaded());
  EXPECT_EQ(player.getMailList().ShortDebugString(),
            "Mails { Id: 2 Attachments { Objects { ObjectId: 9 } } Readed: 1 } "
            "Mails { Id: 3 Attachments { } Readed: 2 }");
  // The argument is a position: two mails are left, so 2 is past the end.
  EXPECT_EQ(player.GetMail(2), nullptr);
}

}  // namespace
}  // namespace game
