/*
 * Plays the shelf click through a CameraSounds found among the children, and describes
 * CameraManager to the engine without listing any fields.
 */
#include "player/CameraManager.h"
#include "agents/CameraSounds.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "settings/SettingsManager.h"
#include "settings/catalogues/SoundSettings.h"
#include "vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::CameraManager) {}

namespace App {

void CameraManager::PlaySlideSound() {
    // The search runs anew on every call, and a hierarchy without CameraSounds makes the call
    // silent.
    if (const auto sounds = Sceneling()->FindInChildren<CameraSounds>()) sounds->PlayOneShot(SettingsManager::SoundSettings()->ShopSettings.Slide, 1);
}

void CameraManager::SetVehicleCamera(const engine::Ref<VehicleComponents>&) { engine::NotBuiltYet(); }

}
