#pragma once
#include "engine/assets/Assets.h"
#include "settings/GameTitle.h"

namespace App {

class SceneSettings;

/// The global catalogues, each loaded when it is first asked for and kept for the rest of the run.
class SettingsManager {
public:
    static engine::Ref<App::SceneSettings> SceneSettings();
    /// Chooses what differs between titles; only the first call counts.
    static void Initialize(GameTitle title);
};

}
