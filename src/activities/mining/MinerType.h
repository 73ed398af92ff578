#pragma once
#include "engine/assets/Assets.h"
#include "engine/ui/Sprite.h"
#include "foundation/records/BoringContract.h"
#include "foundation/settings/Setting.h"

namespace engine {

class Blueprint;
class TextFile;

}

namespace App {

/// One level of a kind of miner.
struct BoringMinerUpgrade {
    ENGINE_RECORD(BoringMinerUpgrade)
    int upgradeCost = 0; ///< to the next level
    int hireCost = 0;
    BoringContract contract; ///< for how long one is hired
    int power = 0;           ///< ore in one blow
    int speed = 0;
};

class MinerType final : public engine::Asset {
    ENGINE_TYPE(MinerType)
public:
    APP_SETTING(int, id, Id)                                                           ///< stored progress holds it
    APP_SETTING(engine::List<BoringMinerUpgrade>, boringMinerUpgrades, BoringUpgrades) ///< by level, at least one
    engine::AssetLink<engine::TextFile> minerBalanceCsv;                               ///< for authors
    APP_SETTING(engine::AssetLink<engine::Blueprint>, minerBlueprintRef, MinerBlueprintRef)
    engine::AssetLink<engine::Sprite> minerIconRef;

    int GetMinerEffectiveness(int level) const { return boringMinerUpgrades[level].power; }
    /// Inside the call, once.
    void LoadIcon() {
        if (!m_Icon) m_Icon = minerIconRef.Load();
    }
    void ReleaseKeyloadsData() { m_Icon = {}; }
    const engine::Held<engine::Sprite>& MinerIcon() const { return m_Icon; }

private:
    engine::Held<engine::Sprite> m_Icon;
};

}
