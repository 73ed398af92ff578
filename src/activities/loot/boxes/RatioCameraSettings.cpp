/*
 * Chooses where the loot camera stands, first by the shape of the screen and then by the number of
 * items. Both lookups return pointers into the authored settings, or null when nothing fits.
 */
#include "activities/loot/boxes/RatioCameraSettings.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"

ENGINE_DESCRIBE(App::CameraPositionByItemsCount) {
    ENGINE_FIELD(lootCount);
    ENGINE_FIELD(cameraPosition);
}
ENGINE_DESCRIBE(App::RatioSpawningCameraSettings) {
    ENGINE_FIELD(ratio);
    ENGINE_FIELD(cameraPositionByLootCount);
    ENGINE_FIELD(cameraPositionByLootBoxCount);
}
ENGINE_DESCRIBE(App::RatioCameraSettingsProviderSettings) { ENGINE_FIELD(spawningCameraPositionSettings); }
ENGINE_DESCRIBE(App::RatioCameraSettingsProvider) { ENGINE_FIELD(settings); }

namespace App {

const CameraPositionByItemsCount* RatioSpawningCameraSettings::FindCameraPositionByLootCount(int count) const {
    // With entries for 1, 3 and 5, a count of 3 takes its own and a count of 4 takes that of 5.
    if (const auto* exact = cameraPositionByLootCount.Find([&](const auto& each) { return each.lootCount == count; }))
        return exact;
    // The search for the largest would return the end of an empty list, which must not be
    // dereferenced.
    if (cameraPositionByLootCount.IsEmpty()) return nullptr;
    return &*std::ranges::max_element(cameraPositionByLootCount, {}, &CameraPositionByItemsCount::lootCount);
}

// Takes an exact match only, so callers must expect null.
const CameraPositionByItemsCount* RatioSpawningCameraSettings::GetCameraPositionByLootBoxCount(int count) const {
    return cameraPositionByLootBoxCount.Find([&](const auto& each) { return each.lootCount == count; });
}

const RatioSpawningCameraSettings* RatioCameraSettingsProvider::RatioCameraSettings() const {
    const auto camera = engine::Camera::Main();
    // Without a main camera the search runs with Undefine.
    const Ratio ratio = camera ? RatioSettingsProvider().GetRatio(camera->Aspect()) : Ratio::Undefine;
    return settings->spawningCameraPositionSettings.Find([&](const auto& each) { return each.ratio == ratio; });
}

}
