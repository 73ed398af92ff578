#pragma once

namespace App {

/// The food businesses.
enum class FastFoodDeliveryType : int32_t { HotDog = 0, Candy = 1, Burger = 2, Italian = 3, Mix = 4 };

}
