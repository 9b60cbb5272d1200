// What the scripted player does between his fights. Each chore looks whether it is worth doing, goes there,
// does it once and leaves its screen closed. It answers whether it did anything.
#pragma once

namespace desktop {

class Hands;

// Closes the frame of the building that he is in, if any.
bool leaveBuilding(Hands& hands);

// In the city.
bool collectHarvest(Hands& hands);
bool levySilver(Hands& hands);
bool drinkTea(Hands& hands);
bool castForFree(Hands& hands);
bool recruit(Hands& hands);
bool build(Hands& hands);
bool forge(Hands& hands);
bool teachSkill(Hands& hands);

// With the heroes.
bool arrangeLineup(Hands& hands);
bool equip(Hands& hands);
bool strengthen(Hands& hands);
bool evolveHero(Hands& hands);

// With the bag, the missions and the friends.
bool openGifts(Hands& hands);
bool composeHero(Hands& hands);
bool sellSpares(Hands& hands);
bool claimGrowthAward(Hands& hands);
bool takeMail(Hands& hands);
bool sendGift(Hands& hands);

}  // namespace desktop
