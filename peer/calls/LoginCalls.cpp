/*
 * Turns requests to sign up or sign in into calls on the world's account store, and answers for
 * the character behind the account. The login calls, by device, by name or by channel, meet in
 * enter, which signs in the account that was found. An account can be signed in before it has a
 * character, so the code tests hasCharacter before it creates one or fills in the player's part of
 * a reply. Creation and renaming share checkName, so both keep the same rules for a name.
 */
#include "peer/calls/LoginCalls.h"

#include "Classes/Data/TableHelper.h"
#include "Classes/Rules/Limits.h"
#include "Classes/Rules/Prices.h"
#include "Classes/Util/Charset.h"

namespace peer {

ErrorCodes LoginCalls::NewUserByMac(Text device) { return world().accounts.addDevice(device); }

ErrorCodes LoginCalls::NewUserByUserNamePwd(Text userName, Text digest) {
  return world().accounts.addUser(userName, digest).error;
}

ErrorCodes LoginCalls::LoginByMac(Text device) { return enter(world().accounts.byDevice(device)); }

ErrorCodes LoginCalls::LoginByUserNamePwd(Text userName, Text digest, Text) {
  return enter(world().accounts.byUser(userName, digest));
}

ErrorCodes LoginCalls::ChangePassword(Text userName, Text digest, Text newDigest) {
  return world().accounts.changePassword(userName, digest, newDigest);
}

ErrorCodes LoginCalls::BindingUser(Text device, Text userName, Text, Text digest) {
  return world().accounts.bind(device, userName, digest);
}

QH360AccountMessage LoginCalls::Login360ByAuthCode(const unsigned&, Text code) {
  QH360AccountMessage reply;
  reply.set_error(Login360ByOnPause(code));
  reply.set_qh360account(code);
  return reply;
}

UserInfoMsg LoginCalls::GetUserInfo(const int&) { return userInfoReply(ERR_OK); }

UserInfoMsg LoginCalls::CreateCharacter(Text name, const int& gender) {
  const ErrorCodes error = checkNewCharacter(name, gender);
  if (error == ERR_OK) world().createCharacter(*account(), name, gender);
  return userInfoReply(error);
}

// The name is checked before the gold is charged, and the record changes only once the charge has
// gone through, so a refusal at either step costs nothing. The reply carries the name in force
// afterwards: after a refusal, the old one.
SetCharNameResult LoginCalls::SetCharacterName(Text name) {
  ErrorCodes error = checkName(name);
  if (error == ERR_OK) error = booked().charge(PDT_GOLD, game::kRenamingGold);
  if (error == ERR_OK) player().record.set_name(name);
  SetCharNameResult reply;
  reply.set_error(error);
  reply.set_strcharname(player().name());
  return reply;
}

ErrorCodes LoginCalls::enter(const Accounts::Found& found) {
  // Without an account the session stays as it was, and the caller learns the reason from the
  // error.
  if (found.account) signIn(*found.account);
  return found.error;
}

ErrorCodes LoginCalls::byChannel(const char* channel, Text id) {
  return enter(world().accounts.byChannel(channel, id));
}

ErrorCodes LoginCalls::checkName(Text name) {
  // Finds no character other than a space both in an empty name and in one made of spaces alone.
  if (name.find_first_not_of(' ') == std::string::npos) return ERR_EMPTY_NAME;
  if (world().findPlayer(name)) return ERR_NAME_IN_USE;
  if (game::calculateUtf8StringLength(name.c_str()) > game::kLongestName) return ERR_CHAR_NAME_LENGTH_ERR;
  return game::IsHaveIllegalChar(name) ? ERR_STRING_HAVE_ILLEGAL_CHAR : ERR_OK;
}

ErrorCodes LoginCalls::checkNewCharacter(Text name, int gender) {
  if (hasCharacter()) return ERR_CHAR_EXIST;
  return PlayerGenderDefine_IsValid(gender) ? checkName(name) : ERR_ARGUMNET_ERROR;
}

UserInfoMsg LoginCalls::userInfoReply(ErrorCodes error) {
  UserInfoMsg reply;
  reply.set_error(error);
  reply.set_hasplayer(hasCharacter());
  reply.set_servertime(world().now());
  if (hasCharacter()) {
    reply.set_lastrecoverphytime(player().record.lastrecoverphytime());
    *reply.mutable_info() = player().userInfo();
    reply.mutable_info()->set_online(true);
  }
  return reply;
}

}  // namespace peer
