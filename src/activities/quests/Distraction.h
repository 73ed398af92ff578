#pragma once

namespace App {

class GameplayDirector;
class PlayerAgent;

/// What keeps the hero from reading: a window would take his thumbs off the buttons.
enum class Distraction {
    None,
    Fight, ///< or the police
    Way,   ///< he climbs, dives, drives fast, or watches his power
    Flight ///< he must land
};

Distraction DistractionOf(const GameplayDirector& director);
/// He flies, dives, climbs, falls or drives fast.
bool IsOnHisWay(const PlayerAgent& hero);

}
