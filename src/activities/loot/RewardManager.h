#pragma once
#include "activities/loot/RewardManagerBase.h"
#include "engine/core/List.h"

namespace App {

class PlayerRespawner;
class ResultWithRewardAdsViewContext;
class VehicleSettingsItem;
class VehicleSpawner;

/// A slot of the reward selection.
enum class RewardState : int32_t { Unavailable = 0, Locked = 1, Ready = 2, Finished = 3 };

/// What the player gets for quests and hacks, and for the adverts that the respawn screen offers.
class RewardManager final : public RewardManagerBase {
    ENGINE_TYPE(RewardManager)
public:
    /// Lost items, a weapon, a vehicle; each advert unlocks the next.
    using Slots = std::array<RewardState, 3>;

    void AssignQuestReward(int amount) { AddGameMoney(amount); }
    /// Pays it, and opens the result dialog, which offers as much again for an advert.
    void AssignHackingReward(int reward, const std::string& adInGameID);
    /// A handler for the provider's result event.
    void OnSkipFarmingAdResult(AdsShowResultType result);

    // --- The reward selection

    engine::Event<int, RewardState> DataChanged; ///< the slot and its new state
    const Slots& RewardData() const { return rewardData; }
    /// What the player got since he came back last, in words.
    const engine::List<std::string>& Rewards() const { return rewards; }
    void OnRewardSelectionActivated();
    void OnRewardSelectionDeactivated();
    void OnRewardSelectionRefreshRequest();
    void RewardRequest(int slot);
    bool HasAnyRewardCompleted() const { return std::ranges::count(rewardData, RewardState::Finished) > 0; }
    /// Those that have to wait until the selection closes.
    void AssignWaitingRewards();
    /// After each respawn.
    void ResetRewardStates();

private:
    void OnInitialize() override;
    void CollectReward(int reward);
    void LoadInitialRewards();
    int FirstReward() const; ///< a death that cost nothing has nothing to give back
    void SetState(int slot, RewardState state);
    void SetStateForAll(RewardState state);
    void OnRewardSelectionAdResult(AdsShowResultType result);
    void AssignRandomWeapon();
    engine::Ref<VehicleSettingsItem> GetRandomVehicleReward() const;
    void AssignVehicle(const VehicleSettingsItem& settings);

    float armyRewardChance = 0.01f;         ///< 0..1
    engine::List<std::string> armyVehicles; ///< vehicle ids
    std::string fallbackVehicleName = "Rare Car";
    std::string weaponText = "{0} + Ammo", ammoOnlyText = "Ammo for {0}";

    Slots rewardData{};
    engine::Ref<PlayerRespawner> playerRespawner;
    engine::Ref<VehicleSpawner> vehicleSpawner; ///< may be missing
    int currentRewardIndex = -1;                ///< the slot whose advert is playing
    engine::Ref<VehicleSettingsItem> vehicleReward;
    engine::List<std::string> rewards;
};

}
