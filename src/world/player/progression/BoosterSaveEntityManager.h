#pragma once
#include "engine/core/List.h"
#include "engine/core/Ref.h"
#include "foundation/settings/ReuseActionController.h"

namespace App {

class BoosterSaveData;
class BoosterSettingItem;
class BoostersSaveEntity;
class PlayerSaveEntity;

/// The boosters that the player owns and their time, which runs by the world's clock and also while nobody plays.
class BoosterSaveEntityManager {
public:
    using Record = std::shared_ptr<BoosterSaveData>;
    explicit BoosterSaveEntityManager(const engine::Ref<PlayerSaveEntity>& playerSave) : m_PlayerSave(playerSave) {}

    /// Adds it to his own and saves them.
    void Collect(const engine::Ref<BoosterSettingItem>& setting) { AddAndSave(setting, false); }
    Record AddAndSave(const engine::Ref<BoosterSettingItem>& setting, bool activate);
    /// Its time begins.
    void Activate(BoosterSaveData& record, bool save);
    /// Running or not.
    int GetCount(std::string_view id) const;
    /// Takes those whose time is over from the player.
    engine::List<Record> CheckExpiredBoosters();
    /// How long it still runs. Only for one that was activated.
    ReuseActionResult CheckBooster(const BoosterSaveData& record);

    static bool IsExpired(BoosterSaveData& record);

private:
    BoostersSaveEntity& Entity() const;

    engine::Ref<PlayerSaveEntity> m_PlayerSave;
    ReuseActionController m_ReuseActionController{DateTimeType::Utc};
};

}
