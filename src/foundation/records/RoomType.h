/*
 * Numbers the rooms explicitly, so reordering them changes no value.
 */
#pragma once

namespace App {

enum class RoomType : int32_t { None = 0, Kitchen = 1, LivingRoom = 2 };

}
