#pragma once

namespace App {

class SaveEntities;

/// What a device can draw well, until the player chooses for himself.
struct OptionsPresets {
    /// When a scene's interface starts. A new version presets each option once, and never one that the player has set.
    static void CheckOptionsValues(SaveEntities& saves);
    /// Textures, shadows and resolution for a graphics quality of 0..3.
    static void QualityTextureSetting(int level, int memoryRam);
};

}
