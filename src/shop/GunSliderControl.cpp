/*
 * Gives the engine an empty field description for the carousel component and holds the bodies of
 * its two camera getters.
 */
#include "shop/GunSliderControl.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::GunSliderControl) {}

namespace App {

engine::Vector3 GunSliderControl::GetTargetCameraPosition() const { return engine::NotBuiltYet(); }
engine::Quaternion GunSliderControl::GetTargetCameraRotation() const { return engine::NotBuiltYet(); }

}
