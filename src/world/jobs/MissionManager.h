#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/core/Event.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "world/map/MapIcon.h"

namespace App {

class IAdvertisementProvider;
class MissionLabel;
class MissionTimer;
class PlayerSaveEntity;
class ResultWithRewardAdsViewContext;
class ViewsManager;

enum class MissionJobType : int32_t { None, Transport, FoodTruck, Police, FireTruck, GarbageTruck };

struct MissionData {
    int ID = 0; ///< the key; 0 while none runs
    MissionJobType Type = MissionJobType::None;
};

/// Keeps the one running job mission: its key, caption, countdown and reward. An operation that takes a key does
/// nothing, and answers false, unless that is the running mission's.
class MissionManager final : public GameplayManager {
    ENGINE_TYPE(MissionManager)
public:
    using Callback = std::function<void()>;

    /// Returns the new key. A running mission is replaced: its callback runs, but neither event is raised for it.
    /// `afterStop` runs once, however the new mission ends.
    int StartMission(MissionJobType jobType, const std::string& jobText, int jobLevel, Callback afterStop);
    /// Pays the reward on success. Without a text it shows the standard one.
    bool FinishMission(int key, bool isSuccess, const std::optional<std::string>& customText = {},
                       const Zt::Map::NativeMapIcon& mapIcon = {});

    const MissionData& Mission() const { return m_Mission; }
    int ActiveMissionKey() const { return m_Mission.ID; }
    bool CompareMission(int key) const { return key == m_Mission.ID && key > 0; }
    /// Also between two missions.
    bool IsJobOn(MissionJobType type) const { return m_JobsOn.contains(type); }
    /// The job of one vehicle has been switched on or off.
    void SetJobOn(MissionJobType type, bool isOn);

    bool SetJobText(int key, const std::string& jobText);
    /// In game money; the hero's job-reward attribute raises it.
    bool SetRewards(int key, int reward);
    int GetRewards() const { return rewards; }
    /// At zero the mission fails, and then `onTimeOut` runs.
    bool SetRemainTime(int key, float seconds, Callback onTimeOut = {});
    /// Moves the icon to another target.
    Zt::Map::NativeMapIcon SetTargetNativeMapIcon(Zt::Map::NativeMapIcon& mapIcon,
                                                  const engine::Held<Zt::Map::MapIconDataform>& settings,
                                                  const engine::Ref<engine::Sceneling>& parent);

    /// With the key. Raised after the payment, while `GetRewards` still answers it.
    engine::Event<int>& MissionFinished() { return missionFinished; }
    engine::Event<int>& MissionFailed() { return missionFailed; }

private:
    void OnInitialize() override;
    void ShowCaption(const std::string& text, float hideAfter);
    bool TryShowResultDialog(int key, const std::string& caption);
    void OnCloseDialog(const ResultWithRewardAdsViewContext& context);
    void Pay();
    void AnnounceSuccess(int key);

    // Each may be missing
    engine::Ref<MissionLabel> missionLabel;
    engine::Ref<MissionTimer> missionTimer;
    engine::Ref<IAdvertisementProvider> advertisementProvider;
    engine::Ref<ViewsManager> viewsManager;
    engine::Held<engine::AudioClip> m_SuccessSound;

    PlayerSaveEntity* playerSave = nullptr;
    engine::Event<int> missionFinished, missionFailed;
    int counter = 0; ///< the last key issued
    int rewards = 0; ///< game money; 0 once paid
    Callback AfterStopMissionCallback;
    MissionData m_Mission;
    std::multiset<MissionJobType> m_JobsOn; ///< two vehicles can have the same
};

}
