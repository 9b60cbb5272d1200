// What a new player does, for the legs that begin in a new home.
#pragma once

#include <functional>
#include <string_view>

#include "host/desktop/tour/Tour.h"

namespace desktop {

inline constexpr int kNoGuideStep = -1;

// Goes from the launch to the choice of the first hero, by the three steps below.
void arrive(Tour& tour, std::string_view firstHero = "关羽");
void beginNewGame(Tour& tour);
void nameLord(Tour& tour);
void chooseFirstHero(Tour& tour, std::string_view name);

// The step that the guide shows, or kNoGuideStep.
int guideStep(Tour& tour);
// Taps or drags where the guide points, or presses its button, until it goes on. Fails if it does not.
void obeyGuide(Tour& tour);
// A moment of whatever lies between two lessons: stories, fights, results and notices. False when there was
// nothing of the kind.
bool sitThrough(Tour& tour);
// Lets a fight with reinforcements go on without any, until its result is put away.
void fightToTheEnd(Tour& tour);
// The round button that closes the page in front, or null.
const engine::Node* frontmostCloseButton();
// Waits for the next lesson and obeys it to its end. `onStep` runs before each step is obeyed.
void followLesson(Tour& tour, const std::function<void(int step)>& onStep = {});
// Goes from the first hero to the first feast, after which the tavern is still open.
void followTutorial(Tour& tour, const std::function<void(int step)>& onStep = {});

}  // namespace desktop
