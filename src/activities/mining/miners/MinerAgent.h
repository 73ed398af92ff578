#pragma once
#include "activities/mining/GenericPool.h"
#include "activities/mining/saves/MinerSaveEntity.h"
#include "world/characters/HumanAgent.h"

namespace App {

class BoringGameManager;
class Deposit;
class MinerControl;
class MinerReservation;
class MinerWalker;

struct MinersNames {
    static const std::array<const char*, 60> NAMES;
    static const char* Of(int index) { return NAMES[size_t(index) % NAMES.size()]; }
};

/// A miner in the scene: he works his deposit, roams without one, and walks out when he is fired.
class MinerAgent final : public HumanAgent, public IToggleActive {
    ENGINE_TYPE(MinerAgent)
public:
    const MinerSavePtr& MinerSave() const { return m_Save; }
    int DepositId() const { return m_Save->DepositId; }
    bool HasDeposit() const { return m_Save->HasDeposit() && deposit; }
    bool IsGrounded() const override { return true; }

    void SetData(const MinerSavePtr& save);
    void UpdateMinerSpeeds();
    void AttachToDeposit(int depositId);
    void ReleaseFromDeposit();
    void StartWalking();
    void MiningOnLoad(engine::Vector3 depositPosition, const engine::Ref<MinerReservation>& reservation);
    void RoamOnLoad(const engine::Ref<MinerReservation>& reservation);
    /// Refunds his hire and upgrades, and sends him to the exit.
    void Fire();
    void SetAsPreviewMiner();
    void ToggleActive(bool isActive) override { SetActive(isActive); }
    /// The animation event of the pick's strike.
    void OnPickConnect();
    void ConsumeContractTime();

    bool isFired = false; ///< until he has walked out or is hired anew

private:
    void OnInitialize() override;
    void OnUpdate(float) override;
    void OnDespawn() override { isFired = false; }
    void MineOrIdle();
    engine::Runlet MineCycle();
    engine::Runlet IdleCycle();

    MinerSavePtr m_Save;
    engine::Ref<MinerControl> control;
    engine::Ref<MinerWalker> walker;
    engine::Ref<Deposit> deposit;
    engine::RunletHandle miningOrIdleRoutine, consumeRoutine;
    float mineWait = 0; ///< seconds between two strokes
    bool isInitialised = false;
};

}
