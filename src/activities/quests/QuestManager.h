#pragma once
#include "activities/quests/Distraction.h"
#include "activities/quests/Quest.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/app/gameplay/IGameplayManager.h"
#include "foundation/app/gameplay/IRunningQuest.h"

namespace App {

class FieldsManager;
class ObjectiveBuy;
class PlayerSaveEntity;
class QuestProviderSettingsItem;
class QuestSettingsItem;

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
    /// What the completed quest taught.
    virtual int GetCurrentQuestExperience() const = 0;
    /// Begins the quest that was just lost again: near its place, in good health and with nobody after him.
    virtual void TryAgain() = 0;
};

/// Who has the last word about a quest of that giver, who may be missing.
std::string LastSpeakerOf(const QuestSettingsItem& quest, const engine::Ref<IQuestProvider>& giver);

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
    int GetCurrentQuestExperience() const override { return m_Experience; }
    int GetQuestReward() const;
    /// A word in place of the goal: from the end of a quest until its screen comes, or who calls in place of that
    /// screen; else nothing.
    std::string Outcome() const;
    /// The hero is far away from the giver, and from what the screen would show: he plays on, and reads the result
    /// meanwhile.
    bool IsResultCalledIn() const { return !m_Call.empty(); }
    void TryAgain() override;
    /// As soon as nobody looks.
    void TakeAwayUnseen(const engine::Ref<VehicleComponents>& vehicle);
    /// He has woken up elsewhere, and the quest has not yet fetched him.
    bool IsHeroAway() const { return m_HasLeftVehicleBehind; }

    engine::Ref<Quest> GetQuest(const std::string& questID) const;
    bool GetIsQuestFinished(const std::string& questID) const;
    /// What the giver has on offer; once all its quests are finished they become available again.
    void GetQuestList(const engine::Ref<QuestProvider>& provider, Quests& results);
    void MakeQuestAvailable(const engine::Ref<Quest>& quest);
    /// A quest that is as good as done is paid before the giver offers the next one. False if there is none.
    bool CompleteBefore(const engine::Ref<QuestProvider>& giver);
    bool HasQuest() const override { return bool(m_CurrentQuest); }
    std::string GetItemTicket() const override;
    bool AsksForShots() const override;
    std::optional<engine::Vector3> PlaceOfFight() const override;
    bool IsLesson() const override;
    bool CallsPolice() const override { return false; }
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
    bool IsBlocked(const QuestProviderSettingsItem& provider) const;
    bool ShouldBePresent(const QuestProvider& provider, engine::Vector3 playerPosition) const;
    /// Whether the running quest sends the hero to somebody who is not there yet.
    bool IsExpected(const QuestProvider& provider, engine::Vector3 playerPosition) const;
    /// Keeps what runs, for the time after a visit to another scene or after a restart of the game.
    void RememberQuest() const;
    void RememberPlace() const;
    static void ForgetQuest();
    void TryResumeQuest();
    void Start(const std::string& questID, int firstStep);
    void TryStartSpecialQuest();
    void PostponeLesson();
    void KeepHintsFromFights(bool isInFight);
    void TryReturnToVehicle();
    /// False when the drive is done, or has no place to go on from.
    bool ReturnToDrive(const GameplayObjective& objective);
    void FishOut();
    engine::Runlet TakeAway(engine::Ref<VehicleComponents> vehicle);
    bool HasLivingGangsters() const;
    bool IsHeroInGame() const;
    bool IsLessonQuest(const Quest& quest) const;

    /// Without a step it is another try.
    void Begin(const engine::Ref<Quest>& quest, std::optional<int> firstStep);
    void PutHeroAt(const engine::Sceneling& place) const;
    void OnCurrentQuestStateChanged();
    void RefreshQuestInfo() const;
    engine::Runlet Settle(bool isSuccess);
    bool IsFarFromResult() const;
    void FinishCurrentQuest(bool isCalledIn);
    void CallIn();
    bool HasHeardLastWords(const QuestSettingsItem& settings) const;
    void FailCurrentQuest();
    void OnQuestNPCKilled(const engine::Payload&, const engine::Payload&);
    void OnFirstLevelUp(const engine::Payload&, const engine::Payload&);
    void OnHudChanged(const engine::Payload&, const engine::Payload&) { RefreshQuestInfo(); }
    void OnLanguageChanged(const engine::Payload&, const engine::Payload&);
    void ReturnStars() const;
    void OnPlayerRespawned(const engine::Payload&, const engine::Payload&) { m_HasLeftVehicleBehind = true; }

    engine::AssetLink<engine::AudioClip> completedSound; ///< may be empty
    engine::Ref<engine::Sceneling> questsContainer;      ///< missing in scenes without quests
    engine::List<engine::Ref<QuestProvider>> questProviders;
    bool EnableLogs = false; ///< has no effect

    engine::Ref<Quest> m_CurrentQuest, m_LostQuest; ///< the second one until another begins
    PlayerSaveEntity* playerSave = nullptr;
    Quests questList;                    ///< those that a giver lists and this title supports
    engine::RunletHandle m_Settling;     ///< while the outcome waits for its screen
    Distraction m_HeldUpBy{};            ///< for longer than every outcome waits
    float npcDespawnDistanceSqr = 10000; ///< square metres within which givers are present
    float scanTimer = 0;                 ///< seconds until the next scan of the givers
    std::string m_Call;                  ///< while somebody calls about the last quest
    engine::CallHandle m_EndOfCall;
    int m_Experience = 0; ///< that the last completed quest brought
    engine::Event<const engine::Ref<Quest>&> questChanged;
    engine::Ref<FieldsManager> fieldsManager; ///< may be missing
    bool isRequiredStartSpecialQuest = false;
    float m_LastBusy = -1000;  ///< when hints would have got between his thumbs and the game
    bool m_HasResumed = false; ///< or there was nothing to resume
    std::string specialQuestID;
    engine::Ref<QuestProvider> m_NextGiver; ///< speaks once the result of the last quest is read
    float m_SunkFor = 0;                    ///< seconds with the quest's vehicle
    bool m_HasLeftVehicleBehind = false;    ///< the hero wakes up in another part of the city
};

}
