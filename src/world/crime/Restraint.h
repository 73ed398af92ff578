#pragma once
#include "engine/scene/Sceneling.h"

namespace App {

class Agent;
class EnemyAgent;
class GameplayDirector;
class PlayerAgent;

// When the police hold back.

/// Officers, their cars and the machines that come to their help. They do not hurt each other.
bool IsOfLaw(const engine::Ref<engine::Sceneling>& one);
/// The hero stands still before the police, and neither shoots nor does anything else.
bool HasGivenUp(const GameplayDirector& director);
/// At one star they want to arrest the hero, and later if he gives up: an officer keeps his gun down until he sees
/// another.
bool ArrestsByHand(const EnemyAgent& officer);
/// What is left of a shot's damage. From officers one star is a warning to the hero, and each further one is more
/// serious; gangsters mean it, and everybody more with each of his levels. No single shot or blast of theirs takes more
/// than a sixth of his health. Other shooters and victims get the damage as it is.
float DamageFrom(const engine::Ref<engine::Sceneling>& shooter, Agent& victim, float damage);
/// He fires or uses a power, or has just done so: nobody near by overlooks that.
bool IsLoud(const PlayerAgent& hero);
/// Whether gangsters are after the hero. What he does to them then is their own affair.
bool IsInGangFight(const GameplayDirector& director);

}
