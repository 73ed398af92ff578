#include "shop/ShoppingZone.h"
#include "engine/core/Describe.h"
#include "shop/GunSliderControl.h"

ENGINE_DESCRIBE(App::ShoppingZone) { ENGINE_FIELD(sliderControl); }
