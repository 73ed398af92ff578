#pragma once
#include "engine/assets/Assets.h"
#include "settings/GameTitle.h"

namespace App {

class FurnitureSettings;
class LootBoxSettingsAsset;
class SceneSettings;
class SoundSettings;
class VehicleSettings;

/// The global catalogues, each loaded when it is first asked for and kept for the rest of the run.
class SettingsManager {
public:
    static engine::Ref<App::SceneSettings> SceneSettings();
    static engine::Ref<LootBoxSettingsAsset> LootBoxSettings();
    static engine::Ref<App::SoundSettings> SoundSettings();
    static engine::Ref<App::VehicleSettings> VehicleSettings();
    static engine::Ref<App::FurnitureSettings> FurnitureSettings();
    /// Chooses what differs between titles; only the first call counts.
    static void Initialize(GameTitle title);
};

}
