#pragma once

namespace App {

/// Where an equipped dog walks. At most one dog holds each slot.
enum class DogSlot : int32_t { None = 0, Primary = 1, Secondary = 2, Tertiary = 3 };

}
