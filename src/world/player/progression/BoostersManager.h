#pragma once
#include "engine/core/Payload.h"
#include "world/characters/AgentComponent.h"
#include "world/player/progression/BoosterSaveEntityManager.h"

namespace App {

class CameraSounds;

/// Lets the player's boosters run one after the other, and tells him when one begins or ends.
class BoostersManager final : public SimpleAgentComponent<PlayerAgent> {
public:
    explicit BoostersManager(PlayerSaveEntity& save) : m_BoosterSaveEntityManager(&save) {}

    bool IsInitialized() const { return isInitialized; }
    /// Anew from what the player owns. Boosters run in the city only.
    void ReloadBoosters(bool sendNotifyMessage);

private:
    using Record = BoosterSaveEntityManager::Record;

    AgentComponentInitOrder OnGetInitOrder() const override { return AgentComponentInitOrder::VeryLowPriority; }
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnReloadBooster(const engine::Payload&, const engine::Payload&) { ReloadBoosters(false); }
    void OnShopClosed(const engine::Payload&, const engine::Payload&) { ReloadBoosters(true); }
    void SendNotification(const engine::List<Record>& activeBefore, const engine::List<Record>& expired);

    BoosterSaveEntityManager m_BoosterSaveEntityManager;
    engine::Ref<App::CameraSounds> m_CameraSounds;
};

}
