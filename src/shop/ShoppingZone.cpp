/*
 * Describes the zone's slider reference, including the full type that the header only
 * forward-declares.
 */
#include "shop/ShoppingZone.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "shop/GunSliderControl.h"

ENGINE_DESCRIBE(App::ShoppingZone) { ENGINE_FIELD(sliderControl); }

bool App::ShoppingZone::IsPlayerIn() const { return engine::NotBuiltYet(); }
