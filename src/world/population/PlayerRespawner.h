#pragma once
#include "engine/core/Event.h"
#include "engine/core/Payload.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

class CityPlayerSpawner;
class CrimeManager;
class SaveEntities;

/// Puts the hero back into the city some seconds after he died or was arrested, for a penalty that can be won back
/// until the next time.
class PlayerRespawner final : public GameplayManager, public IUpdatableComponent {
    ENGINE_TYPE(PlayerRespawner)
public:
    enum class RespawnType : int32_t { Busted, Dead };

    engine::Event<> AfterRespawn; ///< he stands at the new place

    int LostMoney() const { return m_LostMoney; }
    void SetLostMoney(int value) { m_LostMoney = value; }
    float LostArmor() const { return m_LostArmor; }
    void SetLostArmor(float value) { m_LostArmor = value; }
    RespawnType RespawnReason() const { return m_RespawnReason; }
    void SetRespawnReason(RespawnType value) { m_RespawnReason = value; }

    bool HasLostItems(bool isLostArmor, bool isLostMoney) const {
        return (isLostArmor && m_LostArmor != 0) || (isLostMoney && m_LostMoney != 0);
    }
    void ReturnLostItems(bool isReturnLostArmor, bool isReturnLostMoney);
    /// In place of what he wears by now.
    void ReturnLostArmor();
    void ReturnLostMoney();

    bool CanUpdate() const override { return IsInitialized(); }
    void Update(float deltaTime) override;

protected:
    void OnInitialize() override;
    void OnDeinitialize() override;

private:
    void OnPlayerDied(const engine::Payload&, const engine::Payload&);
    void Respawn();
    bool CanRemovePlayerItems() const;
    void DropArmor();
    void DropMoney();

    static constexpr float Pause = 3; ///< seconds before the screen, and again before he is back

    int MoneyDeadPenalty = 200;
    int m_LostMoney = 0; ///< at the last respawn, and not given back yet
    float m_LostArmor = 0;
    RespawnType m_RespawnReason = RespawnType::Busted;
    engine::Ref<CrimeManager> crimeManager;
    DurationTimer showDeathScreenTimer, respawnTimer;
    engine::Ref<SaveEntities> saveEntities;
    engine::Ref<CityPlayerSpawner> playerSpawner;
};

}
