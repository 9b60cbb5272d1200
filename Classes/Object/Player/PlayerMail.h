#pragma once

#include <cstdint>

#include "Classes/Object/Player/PlayerData.h"

namespace game {

// The player's mail box. Nothing happens for an id that no mail has.
class PlayerMail {
 public:
  void InitMail(const MailListMsg& reply);
  MailBox& getMailList() { return playerData().mailBox; }
  int GetMailSize() const { return playerData().mailBox.mails_size(); }
  // Null beyond the box.
  Email* GetMail(int position) const;
  bool CheckMailAllReaded() const;

  void MailReaded(uint64_t id);
  void DeleteMail(uint64_t id);
  // Leaves the mail what the server says is still attached.
  void ResetMailItems(uint64_t id, const ReceiveMailItemsResult& result);
  // The server's push: there is new mail to fetch.
  void mailChanged();
};

}  // namespace game
