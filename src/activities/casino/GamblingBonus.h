#pragma once

namespace App {

/// Winnings raised by the player's gambling bonus. The tables' scenes have no hero, so it comes from the saved skills.
int WithGamblingBonus(int winnings);

}
