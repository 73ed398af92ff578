/*
 * Picks default options from the device's memory and applies the chosen graphics level to the
 * engine's quality settings.
 */
#include "gui/menus/OptionsPresets.h"
#include "engine/render/Device.h"
#include "engine/render/Quality.h"
#include "engine/render/SoftSkin.h"
#include "save/SaveEntities.h"

namespace App {

void OptionsPresets::CheckOptionsValues(SaveEntities& saves) {
    SettingsSaveEntity& options = saves.settingsSave;
    HistorySaveEntity& history = saves.historySave;
    if (history.IsChangedVersion()) {
        // TryAdd succeeds once for each name, so a default is set a single time and later choices
        // of the player stay.
        const auto isNew = [&](const char* option) { return history.optionsSettingsHistory.TryAdd(option); };
        // Once the options view has been displayed, these two are marked as handled without being
        // set.
        if (std::exchange(history.optionsViewDisplayed, true)) isNew("graphicQuality"), isNew("sightSetting");
        const int level = options.memoryRam < 4000   ? 0
                          : options.memoryRam < 4900 ? 1
                          : options.memoryRam < 8000 ? 2
                                                     : 3;
        static constexpr float sight[] = {0, 0.5f, 0.7f, 1};
        if (isNew("graphicQuality")) options.graphicQuality = level;
        // The level is tested first, so a weak device does not use up the entry. Memory of 6000
        // gives level 2 and a sight of 0.7.
        if (level > 0 && isNew("sightSetting")) options.sightSetting = sight[level];
        if (level > 0 && isNew("enableDayNight")) options.enableDayNight = true;
        if (level > 1 && isNew("enableDestructionCars")) options.enableDestructionCars = true;
        if (level > 1 && isNew("enableShadows")) options.enableShadows = true;
        options.Save();
        history.Save();
    }
    // Runs on each call, whether or not the version changed.
    QualityTextureSetting(options.graphicQuality, options.memoryRam);
}

void OptionsPresets::QualityTextureSetting(int level, int memoryRam) {
    static constexpr struct {
        int memory, mipLimit, anisotropy, shadowResolution;
        float shadowDistance, resolutionScale;
    } rows[] = {{2000, 2, 1, 512, 40, 0.75f},
                {2900, 1, 1, 512, 60, 0.9f},
                {4000, 0, 1, 1024, 90, 1},
                {4000, 0, 8, 2048, 110, 1}};
    // An unknown level leaves the current quality as it is.
    if (level < 0 || level >= int(std::size(rows))) return;
    const auto& row = rows[level];
    // Too little memory softens the chosen level: level 3 with 3500 gets mip limit 1, anisotropy 1
    // and shadows of 1024. Levels 0 and 1 keep their shadow resolution.
    const bool isShort = memoryRam < row.memory;
    engine::Quality& quality = engine::Quality::Current();
    quality.mipLimit = row.mipLimit + isShort;
    quality.anisotropy = isShort ? 1 : row.anisotropy;
    quality.shadowResolution = isShort && level > 1 ? row.shadowResolution / 2 : row.shadowResolution;
    quality.shadowDistance = row.shadowDistance;
    const bool hasGraphicsProcessor = !engine::Device::IsOpen() || !engine::SoftSkin::IsWanted();
    quality.resolutionScale = hasGraphicsProcessor
                                  ? row.resolutionScale
                                  : std::min(row.resolutionScale, 0.75f); // a quarter faster, and hardly seen
}

}
