#pragma once

namespace App {

class Agent;
class EnemyAgent;
class GameplayDirector;

// When the police hold back.

/// At one star they want to arrest the hero: an officer keeps his gun down until he sees another.
bool ArrestsByHand(const EnemyAgent& officer);
/// Whether gangsters are after the hero. What he does to them then is their own affair.
bool IsInGangFight(const GameplayDirector& director);

}
