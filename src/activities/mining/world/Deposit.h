#pragma once
#include "activities/mining/saves/DepositSaveEntity.h"
#include "activities/mining/saves/MinerSaveEntity.h"
#include "activities/mining/world/BoringEffect.h"
#include "engine/core/Payload.h"
#include "world/interaction/InteractiveObject.h"

namespace App {

class DepositManager;
class MinerAgent;

/// A pooled model of a mineral.
class MineralInstance final : public engine::Component, public IToggleActive {
    ENGINE_TYPE(MineralInstance)
public:
    void ToggleActive(bool isActive) override;

    int mineralTypeId = 0;
};

/// A heap of one mineral that miners dig out; it shows one saved deposit.
class Deposit final : public InteractiveObject, public IToggleActive, public IUpdatableComponent {
    ENGINE_TYPE(Deposit)
public:
    const DepositSavePtr& DepositSave() const { return m_Save; }
    const engine::List<engine::Ref<MinerAgent>>& activeMiners() const { return m_Miners; }

    void SetData(const DepositSavePtr& save);
    /// Shows the save again after offline work changed it.
    void Synchronize();
    /// One pick hit: takes up to `value` units.
    void MineOre(int value);
    void AttachMiner(const MinerSavePtr& minerSave);
    void ReleaseMiner(const MinerSavePtr& minerSave);
    void ReleaseMiners();
    void GenerateMinerals();
    void ReleaseMinerals();
    void RefreshProgress();
    void CollapseDeposit();
    void StartCooldownRoutine(std::function<void()> refresh);
    void ReleaseMinedAmountText(const engine::Ref<MinedAmountText>& text) { minedAmountTextPool.Return(text); }
    void ResetDeposit();

    void ToggleActive(bool isActive) override;
    bool CanUpdate() const override { return Sceneling()->IsActive() && minedAmountTextPool.activeItemCount() > 0; }
    /// Turns the floating texts to the camera.
    void Update(float) override;

private:
    void OnInitialized() override;
    void OnDeinitialized() override;
    void OnObjectDestroyed() override;
    void OnInteract(const InteractiveAction&) override;
    void OnExecuteAction(const InteractiveAction&) override {}
    void OnRevive(const engine::Payload& sender, const engine::Payload&);
    void PlayMiningSound() const;

    engine::Ref<engine::Sceneling> gravelMound; ///< its height shows the progress
    engine::Ref<engine::Sceneling> minerals;    ///< each child takes one model
    engine::Ref<engine::Sceneling> textEffectCanvas;
    engine::Held<engine::Blueprint> minedAmountTextBlueprint;

    DepositSavePtr m_Save;
    engine::List<engine::Ref<MinerAgent>> m_Miners;
    engine::List<engine::Ref<MineralInstance>> m_Models;
    GenericPool<MinedAmountText> minedAmountTextPool;
    engine::Ref<DepositManager> depositManager;
    float gravelMoundStartScaleY = 1;
    engine::RunletHandle cooldownRoutine;
};

}
