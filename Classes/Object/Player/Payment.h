// Paying with silver, gold and the other PlayerDataTypes. A lack is told in one way, whatever it was for.
#pragma once

#include "DataContract.pb.h"

namespace game {

// Whatever costs something passes this door before it is booked and sent. It is closed, and the player is
// told, while nobody knows whether his last deed was carried out, as he would pay twice, and while the server
// may not know him. An item that is paid is named, so that he can be told what has become of it.
bool mayPay(int item = -1);
void toastNotEnough(int attribute);
// Whether he may pay and has that much of it; if not, he is told.
bool affordsOrToast(int attribute, int price);
// Takes it and refreshes the resource bar.
void spend(int attribute, int price);
// Both: false, and nothing is taken, when he has less.
bool payOrToast(int attribute, int price);

}  // namespace game
