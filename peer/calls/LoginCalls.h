/*
 * Maps each way of signing in to one lookup. The channel calls differ in where the identifying
 * argument stands; they pick it out and pass it to byChannel with a fixed channel name. A login
 * and its OnPause counterpart use the same name, so the same id leads to the same lookup. The
 * calls about the character need a signed-in account first.
 */
#pragma once

#include "peer/PlayerLink.h"

namespace peer {

// Every road into the game: accounts, devices, channels, and the creation of a character.
class LoginCalls : public virtual PlayerLink {
 public:
  ErrorCodes NewUserByMac(Text device) override;
  ErrorCodes NewUserByUserNamePwd(Text userName, Text digest) override;
  ErrorCodes LoginByMac(Text device) override;
  ErrorCodes LoginByUserNamePwd(Text userName, Text digest, Text device) override;
  ErrorCodes ChangePassword(Text userName, Text digest, Text newDigest) override;
  ErrorCodes BindingUser(Text device, Text userName, Text code, Text digest) override;

  // Here the id is the third argument, while Login91OnPause has it first; take care to pass on the
  // right one when changing either.
  ErrorCodes Login91ByUserNamePwd(const unsigned&, Text, Text id, Text) override {
    return byChannel("91", id);
  }
  ErrorCodes Login91OnPause(Text id, Text) override { return byChannel("91", id); }
  ErrorCodes LoginFacebookByUserNamePwd(const unsigned&, Text id, Text) override {
    return byChannel("Facebook", id);
  }
  ErrorCodes LoginFacebookOnPause(Text id, Text) override { return byChannel("Facebook", id); }
  ErrorCodes LoginWDJByUserNamePWD(const unsigned&, Text id, Text) override { return byChannel("WDJ", id); }
  ErrorCodes LoginWDJOnPause(Text id, Text) override { return byChannel("WDJ", id); }
  ErrorCodes LoginUCBySid(const unsigned&, Text session) override { return byChannel("UC", session); }
  ErrorCodes LoginUCOnPause(Text session) override { return byChannel("UC", session); }
  // Goes through Login360ByOnPause, so the channel name for both stands in one place.
  QH360AccountMessage Login360ByAuthCode(const unsigned&, Text code) override;
  ErrorCodes Login360ByOnPause(Text code) override { return byChannel("360", code); }
  ErrorCodes LoginCommonAndroid(Text token) override { return byChannel("Android", token); }
  ErrorCodes LoginCommonAndroidOnPause(Text token) override { return byChannel("Android", token); }

  UserInfoMsg GetUserInfo(const int& platform) override;
  UserInfoMsg CreateCharacter(Text name, const int& gender) override;
  SetCharNameResult SetCharacterName(Text name) override;
  void AskLogout(const int&) override { signOut(); }

 private:
  ErrorCodes enter(const Accounts::Found& found);
  ErrorCodes byChannel(const char* channel, Text id);
  ErrorCodes checkName(Text name);
  // Looks for an existing character first, then at the gender, and at the name last.
  ErrorCodes checkNewCharacter(Text name, int gender);
  // Works without a character too: hasplayer is then false and the player's info stays unset.
  UserInfoMsg userInfoReply(ErrorCodes error);
};

}  // namespace peer
