#pragma once

namespace App {

/// Of fighters in the prison's club.
enum class FightDifficulty : int32_t { Easy = 0, Moderate = 1, Hard = 2, Pro = 3, Legendary = 4 };

}
