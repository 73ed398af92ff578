/*
 * Three moods for an animal, each with a fixed integer value.
 */
#pragma once

namespace App {

enum class AnimalEmotion : int32_t { Happy = 0, VeryHappy = 1, Sad = 2 };

}
