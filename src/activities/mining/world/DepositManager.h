#pragma once
#include "activities/mining/world/Deposit.h"
#include "foundation/app/gameplay/GameplayManager.h"

namespace engine {
class Image;
}

namespace App {

class BoringMiniMap;

/// Creates and finds the deposits, pools their effects and models, and keeps the assignments that the player has
/// marked but not confirmed.
class DepositManager final : public GameplayManager, public IReleaseEffects {
    ENGINE_TYPE(DepositManager)
public:
    const engine::List<engine::Ref<Deposit>>& Deposits() const { return depositPool.activeItems(); }
    engine::Ref<Deposit> FindDepositById(int id) const;
    /// The origin for an unknown id.
    engine::Vector3 GetDepositPosition(int id) const;
    int GetMinerCount(int id) const;

    DepositSavePtr SaveRandomDeposit(const BoringGame::CellData& cell);
    void GenerateDeposit(const DepositSavePtr& save) { depositPool.Get()->SetData(save); }
    void LoadDeposits();
    void SaveDeposits() const;
    static int GetNewDepositId();
    static BoringCoordinate GetRandomDepositCoordinates(const BoringGame::CellData& cell);
    void ResetAllDeposits();

    // Assignments to the selected deposit
    void SelectDeposit(int id) { selectedDeposit = FindDepositById(id); }
    void AddMinerToAssign(const MinerSavePtr& miner);
    void RemoveMinerToAssign(const MinerSavePtr& miner);
    void AssignSelectedMiners();
    void AssignMinerDirectly(const MinerSavePtr& miner);
    void RemoveMinerDirectly(const MinerSavePtr& miner);
    /// Counts the marked miners too, and tells the player when it is.
    bool DepositIsFull();
    bool AssignmentHasChanged() const { return !minersToAssign.IsEmpty() || !minersToRelease.IsEmpty(); }
    void ClearAssignmentHashSets();
    void RefreshAssignButton(const engine::Ref<engine::Image>& image, int minerControlItemsCount,
                             int selectedMineId) const;

    void ExcavationEffect(engine::Vector3 at) { m_Effects.Execute(BoringEffectPools::Excavation, at, this); }
    void MiningEffect(engine::Vector3 at) { m_Effects.Execute(BoringEffectPools::Mining, at, this); }
    void CollapseEffect(engine::Vector3 at) { m_Effects.Execute(BoringEffectPools::Collapse, at, this); }
    void ReviveEffect(engine::Vector3 at) { m_Effects.Execute(BoringEffectPools::Revive, at, this); }
    void ReleasePoolItem(const engine::Ref<BoringEffect>& effect) override { m_Effects.Release(effect); }
    engine::Ref<MineralInstance> GetMineral(int mineralId) { return mineralPools.at(mineralId).Get(); }
    void ReleaseMinerals(const engine::List<engine::Ref<MineralInstance>>& models);
    /// Never the same twice in a row.
    engine::Held<engine::AudioClip> GetRandomMiningSound();

    engine::Ref<BoringMiniMap> miniMap; ///< may be missing
    engine::Ref<Deposit> selectedDeposit;
    engine::Event<> BeforeMinersReasigned, OnMinersReasigned;

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    bool WorksSelectedDeposit(const MinerSavePtr& miner) const;

    int depositFullMessage = 0; ///< text
    engine::Held<engine::Blueprint> depositBlueprint;
    /// Each may be missing.
    engine::Held<engine::Blueprint> excavationEffectBlueprint, miningEffectBlueprint, collapseEffectBlueprint,
        reviveEffectBlueprint;

    GenericPool<Deposit> depositPool;
    BoringEffectPools m_Effects;
    std::map<int, GenericPool<MineralInstance>> mineralPools; ///< by mineral id
    engine::List<MinerSavePtr> minersToAssign, minersToRelease;
    engine::List<engine::Held<engine::AudioClip>> miningSoundHandles;
    int m_LastSound = -1;
};

}
