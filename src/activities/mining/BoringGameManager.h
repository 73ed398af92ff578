#pragma once
#include "activities/mining/BoringSounds.h"
#include "activities/mining/GenericPool.h"
#include "activities/mining/saves/MinerSaveEntity.h"
#include "engine/core/Payload.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "world/interaction/InteractiveObject.h"

namespace App {

class Agent;
class BoringGameSaveEntity;
class BoringTutorial;
class CellManager;
class DepositManager;
class MinerAgent;
class MinerReservation;

/// Builds the mine from the save when its scene runs, and hires, fires and upgrades the miners.
class BoringGameManager final : public GameplayManager {
    ENGINE_TYPE(BoringGameManager)
public:
    using Miner = engine::Ref<MinerAgent>;

    /// Rises by half the base price with every blast.
    int TunnelBlastCost() const;
    bool CanBlastOreCell() const;
    void BlastOreCell();
    void UpdateTunnelBlastCostMultiplier() { ++tunnelBlastCostMultiplier; }

    /// Rehires a saved miner; any other save only names the kind to hire. A `depositId` below 0 leaves him idle.
    void HireMiner(MinerSavePtr minerSave, int depositId);
    void FireMiner(MinerSavePtr minerSave);
    void UpgradeMiner(const MinerSavePtr& minerSave);
    Miner CreateMiner(const MinerSavePtr& minerSave);
    Miner FindMiner(const MinerSavePtr& minerSave) const;
    engine::List<Miner> GetMiners() const;
    /// A fired miner who has not walked out yet, else one from the pool.
    Miner GetFreeMiner(const engine::Ref<MinerType>& minerType);
    engine::Ref<MinerReservation> GetMinerReservation(engine::Vector3 destination);
    void ReleaseMinerReservation(const engine::Ref<MinerReservation>& reservation);

    /// `index` counts from 1.
    void PlayCountDownSound(int index) const;
    void PlayAssignSound() const { PlaySound(BoringClipType::Assign, PlayerPosition()); }
    void PlayDepositUpgradeSound() const { PlaySound(BoringClipType::UpgradeDeposit, PlayerPosition()); }
    void PlayBlastSound() const { PlaySound(BoringClipType::Blast, PlayerPosition()); }

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnRun() override;
    void OnObjectDestroyed() override;
    void InitialisePools();
    void LoadMiners();
    engine::Runlet MoveMinersToDestination(engine::Ref<CellManager> cells, engine::List<Miner> miners);
    void ReturnToCache(const engine::Ref<Agent>& agent);
    void OnTutorialComplete(const engine::Payload&, const engine::Payload& data);
    void OnPaused();
    void OnResumed();
    void PlaySound(BoringClipType type, engine::Vector3 position) const;
    engine::Vector3 PlayerPosition() const;

    engine::Ref<engine::Sceneling> minerSpawnPosition; ///< where hired miners appear
    // Texts
    int notEnoughMoneyMessage = 4099, minerHiredMessage = 11222, minerFiredMessage = 11237;
    int minerUpgradedMessage = 11223, tooManyMinersMessage = 11235;

    engine::Ref<BoringGameSaveEntity> m_Save; ///< from the run step until the scene ends
    engine::Ref<BoringTutorial> boringTutorial;
    engine::Ref<DepositManager> depositManager;
    engine::Ref<BoringSounds> boringSounds;            ///< may be missing
    int tunnelBlastCostMultiplier = 0;                 ///< blasts so far
    std::map<int, GenericPool<MinerAgent>> minerPools; ///< by the kind's id
    GenericPool<MinerReservation> destinationReservationPool;
    engine::RunletHandle moveToDestinationsRoutine;
    engine::List<engine::Held<engine::AudioClip>> countdownSoundsHandles;
};

/// The desk that opens the manager screen.
class BoringManagerInteractiveObject final : public InteractiveObject {
    ENGINE_TYPE(BoringManagerInteractiveObject)
private:
    void OnInitialized() override { Register(); }
    void OnInteract(const InteractiveAction&) override;
    void OnExecuteAction(const InteractiveAction&) override {}
};

}
