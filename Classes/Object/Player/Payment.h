// Paying with silver, gold and the other PlayerDataTypes. A lack is told in one way, whatever it was for.
#pragma once

namespace game {

void toastNotEnough(int attribute);
// Whether the player has that much of it; if not, he is told.
bool affordsOrToast(int attribute, int price);
// Takes it and refreshes the resource bar.
void spend(int attribute, int price);
// Both: false, and nothing is taken, when he has less.
bool payOrToast(int attribute, int price);

}  // namespace game
