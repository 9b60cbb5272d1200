// The player's flags that several areas test and that the schema does not name.
#pragma once

namespace game::ex_flag {

// The player has watched the city open.
inline constexpr int kCityOpened = 9;
// The main screen shows its button for the heroes.
inline constexpr int kHeroesUnlocked = 301;
inline constexpr int kStrengtheningUnlocked = 302;
inline constexpr int kSignInAwardDue = 303;
// The player may open the city.
inline constexpr int kCityUnlocked = 309;

}  // namespace game::ex_flag
