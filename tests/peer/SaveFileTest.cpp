#include "Saved.pb.h"
#include "tests/peer/PeerFixture.h"

namespace peer::test {
namespace {

const std::string kDigest(32, 'a');

class SaveFile : public PeerFixture {
 protected:
  // Stops the running server, starts another on the same file, and connects.
  Client& restart() {
    running.reset();
    running.emplace(Options{.scenario = "build/pack/scenario.txt", .saveFile = file});
    return connect(running->gameAddress(), net::SimpleEncrypter::kName);
  }

  std::string fileBytes() const {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
  }

  std::string worldBytes() {
    saved::World world;
    running->world().save(world);
    return world.SerializeAsString();
  }

  const std::filesystem::path file = folder.path / "server.world";
  std::optional<Server> running;
};

TEST_F(SaveFile, AccountsAndCharactersAreThereAtTheNextStart) {
  Client& first = restart();
  ask(first, &Client::NewUserByMac, "42");
  ask(first, &Client::LoginByMac, "42");
  EXPECT_EQ(ask(first, &Client::SetCharacterName, "大耳").error(), ERR_OK);
  ask(first, &Client::NewUserByUserNamePwd, "newcomer", kDigest);
  ask(first, &Client::LoginByUserNamePwd, "newcomer", kDigest, "42");
  EXPECT_EQ(ask(first, &Client::CreateCharacter, "新主公", PGD_MALE).error(), ERR_OK);
  const uint64_t device = running->world().nextDeviceNumber();
  const std::string world = worldBytes();

  Client& second = restart();
  EXPECT_TRUE(worldBytes() == world);
  EXPECT_GT(running->world().nextDeviceNumber(), device);
  EXPECT_EQ(ask(second, &Client::LoginByUserNamePwd, "newcomer", std::string(32, 'b'), "42"), ERR_WRONG_PWD);
  EXPECT_EQ(ask(second, &Client::LoginByUserNamePwd, "newcomer", kDigest, "42"), ERR_OK);
  EXPECT_EQ(ask(second, &Client::GetUserInfo, 2).info().name(), "新主公");
  EXPECT_EQ(ask(second, &Client::LoginByMac, "42"), ERR_OK);
  EXPECT_EQ(ask(second, &Client::GetUserInfo, 2).info().name(), "大耳");
  // The scenario's player is taken for good.
  EXPECT_EQ(ask(second, &Client::LoginUCBySid, 1, "third"), ERR_OK);
  EXPECT_EQ(ask(second, &Client::GetUserInfo, 0).hasplayer(), 0);

  EXPECT_EQ(fileBytes().find(kDigest), std::string::npos);
  using std::filesystem::perms;
  EXPECT_EQ(std::filesystem::status(file).permissions(), perms::owner_read | perms::owner_write);
}

TEST_F(SaveFile, ADamagedOneIsSetAsideAndTheScenarioBeginsAgain) {
  restart();
  running->command("attribute PDT_GOLD 7");
  running.reset();
  const std::string whole = fileBytes();
  for (const size_t length : {size_t{0}, whole.size() / 2, whole.size() - 1}) {
    folder.write(file.filename(), whole.substr(0, length));
    restart();
    EXPECT_EQ(running->player().attribute(PDT_GOLD), 1200);
    EXPECT_EQ(std::filesystem::file_size(file.string() + ".damaged"), length);
  }
}

}  // namespace
}  // namespace peer::test
