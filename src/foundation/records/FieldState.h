/*
 * Numbers the states a field can be in, with Enclosure set apart at 99.
 */
#pragma once
#include <cstdint>

namespace App {

enum class FieldState : int32_t {
    Grassy = 0,
    Cutted = 1,
    Bought = 2,
    Ploughed = 3,
    Planted = 4,
    Watered = 5,
    Growing = 6,
    Grown = 7,
    Harvested = 8,
    Resetting = 9,
    Dead = 10,
    Enclosure = 99
};

}
