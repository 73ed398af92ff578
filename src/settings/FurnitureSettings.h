/*
 * Gives furniture its own item type, which adds nothing to SettingsItem, and an asset that
 * collects such items.
 */
#pragma once
#include "settings/SettingsAsset.h"

namespace App {

class FurnitureSettingsItem final : public SettingsItem { ENGINE_TYPE(FurnitureSettingsItem) };
class FurnitureSettings final : public SettingsAsset<FurnitureSettingsItem> { ENGINE_TYPE(FurnitureSettings) };

}
