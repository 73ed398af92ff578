#pragma once
#include "activities/quests/Quest.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/app/gameplay/IGameplayManager.h"
#include "foundation/app/gameplay/IRunningQuest.h"

namespace App {

class FieldsManager;
class ObjectiveBuy;
class PlayerSaveEntity;
class QuestProviderSettingsItem;

/// A quest giver, as the offer screen sees it.
class IQuestProvider {
public:
    virtual ~IQuestProvider() = default;
    virtual const engine::List<engine::Ref<Quest>>& Offer() const = 0;
    virtual engine::Ref<Quest> ActiveQuest() const = 0;
    virtual const std::string& Name() const = 0;
    virtual void StartQuest(const std::string& questID) = 0;
    virtual void AbandonActiveQuest() = 0;
    /// Of the offer; may be nothing.
    virtual engine::Ref<Quest> GetQuest(const std::string& questID) const = 0;
};

class IQuestManager {
public:
    virtual ~IQuestManager() = default;
    virtual engine::Ref<Quest> ActiveQuest() const = 0;
    /// Replaces the running quest.
    virtual void StartQuest(const std::string& questID) = 0;
    virtual void AbandonActiveQuest() = 0;
    /// Releases the completed quest, once the player has seen its result.
    virtual void FinishActiveQuest() = 0;
    virtual engine::Ref<IQuestProvider> GetActiveQuestProvider() const = 0;
    virtual int GetCurrentQuestReward() const = 0;
};

/// Owns the scene's quests and their givers, and runs one quest at a time. Only the set of finished quests is saved.
class QuestManager final : public GameplayManager,
                           public IQuestManager,
                           public IRunningQuest,
                           public IUpdatableComponent {
    ENGINE_TYPE(QuestManager)
public:
    using Quests = engine::List<engine::Ref<Quest>>;
    static constexpr float QUEST_FINISHED_DELAY = 2; ///< seconds between the outcome and its screen

    /// Nothing while none runs. A completed one stays until its screen closes.
    const engine::Ref<Quest>& CurrentQuest() const { return m_CurrentQuest; }
    engine::Ref<Quest> ActiveQuest() const override { return m_CurrentQuest; }
    void StartQuest(const std::string& questID) override;
    void AbandonActiveQuest() override;
    void FinishActiveQuest() override;
    engine::Ref<IQuestProvider> GetActiveQuestProvider() const override;
    int GetCurrentQuestReward() const override { return GetQuestReward(); }
    int GetQuestReward() const;

    engine::Ref<Quest> GetQuest(const std::string& questID) const;
    bool GetIsQuestFinished(const std::string& questID) const;
    /// What the giver has on offer; once all its quests are finished they become available again.
    void GetQuestList(const engine::Ref<QuestProvider>& provider, Quests& results);
    void MakeQuestAvailable(const engine::Ref<Quest>& quest);
    bool HasQuest() const override { return bool(m_CurrentQuest); }
    /// The quest is won or lost, and its result comes in a moment.
    bool IsSettling() const { return bool(m_Settling); }
    std::string GetItemTicket() const override;
    bool UsesVehicle(const engine::Ref<VehicleComponents>& vehicle) const override;
    engine::Ref<ObjectiveBuy> FindCurrentObjectiveBuy() const;
    const engine::List<engine::Ref<QuestProvider>>& QuestProviders() const { return questProviders; }
    /// At every state change of the running quest's objectives.
    engine::Event<const engine::Ref<Quest>&>& QuestChanged() { return questChanged; }

    // For authors
    bool ValidateQuests();
    void AutoFix();

    bool CanUpdate() const override { return IsInitialized(); }
    void Update(float deltaTime) override;

    /// What he offers now.
    void LoadAvailableQuests(const QuestProvider& provider, Quests& results) const;

private:
    using IDs = engine::List<std::string>;

    void OnInitialize() override;
    void OnDeinitialize() override;
    Quests AllQuests() const;
    void InitializeQuests(const engine::Ref<QuestProvider>& provider, const QuestLine* line, const IDs& ids,
                          const Quests& all);
    void RepairQuestLine(const IDs& ids);
    bool IsBlocked(const std::string& unlockingQuest) const;
    bool ShouldBePresent(const QuestProvider& provider, engine::Vector3 playerPosition) const;
    void TryStartSpecialQuest();

    void OnCurrentQuestStateChanged();
    void RefreshQuestInfo() const;
    void RefreshWaysOut();
    void PayCurrentQuest();
    engine::Runlet Settle(bool isSuccess);
    void FinishCurrentQuest();
    void FailCurrentQuest();
    void OnQuestNPCKilled(const engine::Payload&, const engine::Payload&);
    void OnFirstLevelUp(const engine::Payload&, const engine::Payload&);
    void OnViewChanged(const engine::Payload&, const engine::Payload&) { RefreshQuestInfo(); }
    void OnLanguageChanged(const engine::Payload&, const engine::Payload&);

    engine::AssetLink<engine::AudioClip> completedSound; ///< may be empty
    engine::Ref<engine::Sceneling> questsContainer;      ///< missing in scenes without quests
    engine::List<engine::Ref<QuestProvider>> questProviders;
    bool EnableLogs = false; ///< has no effect

    engine::Ref<Quest> m_CurrentQuest;
    PlayerSaveEntity* playerSave = nullptr;
    Quests questList;                    ///< those that a giver lists and this title supports
    engine::RunletHandle m_Settling;     ///< while the outcome waits for its screen
    float npcDespawnDistanceSqr = 10000; ///< square metres within which givers are present
    float scanTimer = 0;                 ///< seconds until the next scan of the givers
    engine::Event<const engine::Ref<Quest>&> questChanged;
    engine::Ref<FieldsManager> fieldsManager; ///< may be missing
    bool m_AreWaysOutLocked = false;
    bool isRequiredStartSpecialQuest = false;
    std::string specialQuestID;
};

}
