/*
 * Picks default options from the amount of memory and applies the chosen quality level to the
 * engine. Defaults are handed out only after a version change, and the save history records which
 * options already had theirs. The quality level is applied on every call.
 */
#include "foundation/settings/OptionsPresets.h"
#include "engine/render/Device.h"
#include "engine/render/Quality.h"
#include "foundation/save/SaveEntities.h"

namespace App {

// While no device is open, a graphics processor is assumed.
static bool HasGraphicsProcessor() { return !engine::Device::IsOpen() || !engine::Device::IsSoftware(); }

/// A device exactly on a threshold gets none.
static std::optional<int> PresetFor(int memoryRam) {
    static constexpr int Thresholds[] = {4000, 4900, 8000}; // MB
    if (std::ranges::count(Thresholds, memoryRam) > 0) return {};
    // The level is the number of thresholds exceeded: 3000 MB give 0, 6000 give 2 and 8192 give 3.
    return int(std::ranges::count_if(Thresholds, [&](int threshold) { return memoryRam > threshold; }));
}

void OptionsPresets::CheckOptionsValues(SaveEntities& saves) {
    SettingsSaveEntity& options = saves.settingsSave;
    HistorySaveEntity& history = saves.historySave;
    if (history.IsChangedVersion()) {
        // True only when the option was not yet recorded, so a later version does not overwrite
        // the player's choice.
        const auto isNew = [&](const char* option) { return history.optionsSettingsHistory.TryAdd(option); };
        // If the flag was already set, both options are recorded without a new value, which keeps
        // what was saved.
        if (std::exchange(history.optionsViewDisplayed, true)) isNew("graphicQuality"), isNew("sightSetting");
        // -1 fails each test below before `isNew` runs, so nothing is recorded and a later version
        // can still set the defaults.
        const int level = PresetFor(options.memoryRam).value_or(-1);
        static constexpr float sight[] = {0, 0.5f, 0.7f, 1};
        if (level >= 0 && isNew("graphicQuality")) options.graphicQuality = level;
        if (level > 0 && isNew("sightSetting")) options.sightSetting = sight[level];
        if (level > 0 && isNew("enableDayNight")) options.enableDayNight = true;
        if (level > 1 && isNew("enableDestructionCars")) options.enableDestructionCars = true;
        if (level > 1 && isNew("enableShadows")) options.enableShadows = true;
        options.Save();
        history.Save();
    }
    // Outside the branch, because the saved level has to reach the engine without a version change
    // too.
    QualityTextureSetting(options.graphicQuality, options.memoryRam);
}

void OptionsPresets::QualityTextureSetting(int level, int memoryRam) {
    static constexpr struct {
        int memory, mipLimit, anisotropy, shadowResolution;
        float shadowDistance, resolutionScale;
    } rows[] = {{2000, 2, 1, 512, 30, 0.75f},
                {2900, 1, 1, 512, 30, 0.9f},
                {4000, 0, 1, 1024, 30, 1},
                {4000, 0, 8, 2048, 45, 1}};
    // An unknown level leaves the engine's quality as it is.
    if (level < 0 || level >= int(std::size(rows))) return;
    const auto& row = rows[level];
    // Too little memory for the level lowers its costs: level 2 with 3000 MB gets a mip limit of 1
    // and shadows of 512 in place of 1024.
    const bool isShort = memoryRam < row.memory;
    engine::Quality& quality = engine::Quality::Current();
    quality.mipLimit = row.mipLimit + isShort;
    quality.anisotropy = isShort ? 1 : row.anisotropy;
    // Levels 0 and 1 are already at 512 and are not halved.
    quality.shadowResolution = isShort && level > 1 ? row.shadowResolution / 2 : row.shadowResolution;
    quality.shadowDistance = row.shadowDistance;
    // A software rasteriser transforms vertices on the main thread, which limits the frame rate before its pixels do.
    quality.geometryScale = HasGraphicsProcessor() ? 1 : 0.2f;
    // Bloom takes several passes over the whole screen.
    quality.hasImageEffects = level >= (HasGraphicsProcessor() ? 1 : 3);
    quality.resolutionScale = row.resolutionScale;
    quality.smoothsEdges = level > 0;
}

}
