#include <gmock/gmock.h>
#include <google/protobuf/text_format.h>

#include "Protocol/DefaultReply.h"
#include "tests/Protocol/Hex.h"

namespace net {
namespace {

using google::protobuf::DescriptorPool;

std::unique_ptr<Message> newRecord(const std::string& name) {
  const auto* type = DescriptorPool::generated_pool()->FindMessageTypeByName(name);
  if (!type) throw std::invalid_argument("no record " + name);
  return std::unique_ptr<Message>(
      google::protobuf::MessageFactory::generated_factory()->GetPrototype(type)->New());
}

TEST(Records, EncodeAsThePeersExpect) {
  const struct {
    const char *type, *content, *bytes;
  } cases[] = {
      {"KeyCountPair", "ObjectId: 5 Count: 2 Level: 0", "08 05 10 02 18 00"},
      {"MailOperations", "Ops { Op: Open Id: 5 Param: -1 }",
       "0A 0F 08 01 10 05 18 FF FF FF FF FF FF FF FF FF 01"},
      {"MailBox", "LastSysMailId: 7 Mails {}", "0A 00 10 07"},
      {"Int32Array", "Values: [1, -1]", "08 01 08 FF FF FF FF FF FF FF FF FF 01"},
      {"AwardList", "ItemList { Type: 1 Count: 100 Level: 0 }", "0A 06 08 01 10 64 18 00"},
      {"StringFloatPair", "Key: 'a' Value: 1.5", "0A 01 61 15 00 00 C0 3F"},
      {"DatedIdList.Item", "Time: 100 Id: 42", "08 64 10 2A"},
      {"DBPlayerMessage", "Error: ERR_ACCOUNT_FREEZED", "10 F4 03"},
      {"ServiceDesc", "ServiceName: 'Game' Id: 1010 PacketId: 300", "0A 04 47 61 6D 65 10 F2 07 18 AC 02"},
      {"ServerList", "Servers { Name: 'a' Address: 'b' State: SS_RECOMMEND }",
       "0A 08 0A 01 61 12 01 62 18 05"},
  };
  for (const auto& c : cases) {
    const auto record = newRecord(c.type);
    ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(c.content, record.get())) << c.type;
    EXPECT_EQ(toHex(record->SerializeAsString()), c.bytes) << c.type;
  }
}

TEST(Records, EverySchemaIsRegisteredUnderItsBareName) {
  for (const char* name :
       {"DataContract.proto", "Common.proto", "GameKwType.proto", "LoginKwType.proto", "ChatKwType.proto",
        "DirectoryKwType.proto", "AreaKwType.proto", "AuthKwType.proto", "GameMasterKwType.proto"}) {
    EXPECT_NE(DescriptorPool::generated_pool()->FindFileByName(name), nullptr) << name;
  }
}

TEST(Records, EnvelopesAreNamedAfterMethodAndParameters) {
  const auto* file = DescriptorPool::generated_pool()->FindFileByName("DirectoryKwType.proto");
  std::vector<std::string> names;
  for (int i = 0; i < file->message_type_count(); ++i) names.push_back(file->message_type(i)->full_name());
  EXPECT_THAT(names,
              testing::ElementsAre("DataContract.__RPC_Directory_GetServerList_ARG_string_str__",
                                   "DataContract.__RPC_Directory_GetUniqueNumber_RET_uint64__",
                                   "DataContract.__RPC_Directory_GetUniqueNumber_ARG_int32_placeholder__",
                                   "DataContract.__RPC_Directory_GetVersion_RET_string__",
                                   "DataContract.__RPC_Directory_GetVersion_ARG_string_str__",
                                   "DataContract.__RPC_Directory_SendMessage_ARG_string_msg__"));
  EXPECT_EQ(findMethod("Game", "FightHome")->arguments().GetDescriptor()->name(),
            "__RPC_Game_FightHome_ARG_uint64_id_Int32Array_HeroList__");
}

TEST(Methods, AreFoundWithinTheirService) {
  EXPECT_STREQ(findMethod("Area", 5000)->name, "SetDataToArea");
  EXPECT_STREQ(findMethod("Auth", 5000)->name, "GetPublicKey");
  EXPECT_EQ(findMethod("Login", "ChangePassword")->id, 2004u);
  EXPECT_EQ(findMethod("GameMaster", "ChangePassword")->id, 10005u);
  EXPECT_EQ(findMethod("Game", 1104), nullptr);
  EXPECT_EQ(findMethod("Chat", "CityCollect"), nullptr);
}

TEST(DefaultReply, IsCompleteForEveryCall) {
  for (const Method& method : allMethods()) {
    if (method.kind != MethodKind::Call) continue;
    EXPECT_TRUE(defaultReply(method)->IsInitialized()) << method.name;
    EXPECT_TRUE(refusal(method, ERR_NOT_LOGIN)->IsInitialized()) << method.name;
  }
}

TEST(DefaultReply, RefusesInTheFormOfTheResult) {
  const struct {
    const char* method;
    int error;
    const char *granted, *refused;
  } cases[] = {
      {"CityCollect", ERR_NOT_LOGIN, "08 00", "08 05"},
      {"BuyObjects", ERR_NOT_LOGIN, "08 00", "08 05"},
      {"BuyObjects", 300, "08 00", "08 AC 02"},
      {"SortBag", ERR_NOT_LOGIN, "08 01", "08 00"},
      {"UseItem", ERR_NOT_LOGIN, "08 00", "08 FF FF FF FF FF FF FF FF FF 01"},
      {"GetActivityData", ERR_NOT_LOGIN, "", ""},
  };
  for (const auto& c : cases) {
    const Method& method = *findMethod("Game", c.method);
    EXPECT_EQ(toHex(defaultReply(method)->SerializeAsString()), c.granted) << c.method;
    EXPECT_EQ(toHex(refusal(method, c.error)->SerializeAsString()), c.refused) << c.method;
  }
  const auto nested = refusal(*findMethod("Game", "SouthernerIntrusion"), ERR_NOT_LOGIN);
  EXPECT_EQ(dynamic_cast<const ActiveFubenResult&>(*nested).fubenresult().error(), ERR_NOT_LOGIN);
}

TEST(DefaultReply, FillsGapsInsideListsAndKeepsWhatIsSet) {
  GotGiftMsg gift;
  gift.mutable_items()->add_itemlist()->set_count(3);
  fillRequiredFields(gift);
  EXPECT_EQ(gift.ShortDebugString(), "Error: ERR_OK Items { ItemList { Type: 0 Count: 3 Level: 0 } }");
}

}  // namespace
}  // namespace net
