#pragma once
#include "engine/core/List.h"
#include "engine/core/Type.h"

namespace App {

struct BoostersPresetData {
    ENGINE_RECORD(BoostersPresetData)
    std::string boosterID;
};

/// The boosters of a title.
struct BoostersPreset {
    ENGINE_RECORD(BoostersPreset)
    bool m_IsAvailable = false;
    engine::List<BoostersPresetData> boosters;
    bool IsAvailable() const { return m_IsAvailable; }

    /// For authors: adds what the catalogue has enabled and the list lacks.
    void ImportAllBoosters();
};

}
