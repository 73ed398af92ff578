/*
 * Fixes the numbers of three temperaments, stored in 32 bits.
 */
#pragma once

namespace App {

enum class AITemperament : int32_t { Brave = 0, Fearful = 1, Policeman = 2 };

}
