/*
 * Answers whether the cloud can be used: a synchronizer must exist and the player's setting be on.
 */
#pragma once
#include "foundation/save/SaveEntities.h"

namespace App {

struct CloudUtils {
    static bool IsCloudEnable() { return true; }
    static bool IsCloudAvailable(const SaveEntities& saves) {
        return saves.CloudDataSynchronizer() && saves.settingsSave.CloudSaveEnabled.Value();
    }
};

}
