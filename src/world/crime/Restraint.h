#pragma once
#include "engine/scene/Sceneling.h"

namespace App {

class Agent;
class EnemyAgent;
class GameplayDirector;

// When the police hold back.

/// Officers, their cars and the machines that come to their help. They do not hurt each other.
bool IsOfLaw(const engine::Ref<engine::Sceneling>& one);
/// At one star they want to arrest the hero: an officer keeps his gun down until he sees another.
bool ArrestsByHand(const EnemyAgent& officer);
/// How much a bullet hurts the hero, times its damage. From officers one star is a warning, and each further one is
/// more serious; gangsters mean it, and everybody more with each of his levels. 1 for all other shooters and victims.
float ForceOf(const engine::Ref<engine::Sceneling>& shooter, const Agent& victim);
/// Whether gangsters are after the hero. What he does to them then is their own affair.
bool IsInGangFight(const GameplayDirector& director);

}
