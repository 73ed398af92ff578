#pragma once
#include "activities/quests/ObjectiveSettings.h"
#include "engine/core/Payload.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/BaseBehaviour.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

class Agent;
class BaseGameplayObjectiveDecorator;
class EffectsManager;
class EnemyAgent;
class EnemySpawnPoint;
class GameplayDirector;
class GameplayEffect;
class ObjectiveData;
class PlayerAgent;

/// A target that the map and the HUD can lead to.
class INavigationItem {
public:
    virtual ~INavigationItem() = default;
    virtual engine::Vector3 NavigationPosition() const = 0;
    virtual bool ShowOnMap() const = 0;
};

/// One step of a quest or job. Its object is active exactly while it runs. Subclasses watch the world and call `Finish`
/// or `Fail`; the owner reacts inside that call, so the objective is already deactivated when it returns.
class GameplayObjective : public BaseBehaviour, public INavigationItem {
    ENGINE_TYPE(GameplayObjective)
public:
    enum class State : int32_t { Inactive, Active, Finished, Failed };

    void Initialize(const engine::Ref<GameplayDirector>& director, std::string questID);
    /// `objectiveChanged` is called at every state change until it is deactivated. `data` outlives that.
    void Activate(ObjectiveData& data, std::function<void()> objectiveChanged);
    /// Also called on objectives that are not running, or never ran.
    void Deactivate(ObjectiveDeactiveType deactiveType);
    void ResetState();
    void Finish();
    void Fail() { SetState(State::Failed); }

    State CurrentState() const { return currentState; }
    bool IsActive() const { return currentState == State::Active; }
    bool IsDisabled() const { return isDisabled; }
    engine::Vector3 NavigationPosition() const final { return GetNavigationPosition(); }
    bool ShowOnMap() const final { return isVisbleOnMap; }
    virtual engine::Vector3 GetNavigationPosition() const { return Position(); }
    /// The quest's vehicles carry an arrow while the player does not drive them.
    virtual bool HighlightEffectVisible() const { return false; }
    engine::Vector3 GetEffectPosition() const { return GetNavigationPosition() + effectOffset; }
    float RemainingTime() const; ///< seconds; 0 without a time limit
    bool HideTimeLimit() const { return hideTimeLimit; }
    bool ShowQuestMarks() const { return questMarkSettings.showQuestMarks; }

    std::string ShortDecription() const { return GetShortDescription(); }
    std::string LongDescription() const { return GetLongDescription(); }
    const std::string& Header() const { return header; }
    int HeaderTextID() const { return dialogHeaderTextID; }
    void SetShortDescription(std::string text) { SetText(shortDescription, std::move(text)); }
    void SetLongDescription(std::string text) { SetText(longDescription, std::move(text)); }
    void SetHeader(std::string text) { SetText(header, std::move(text)); }
    const engine::List<AudioData>& AudioDataItems() const { return m_AudioDataItems; }
    const engine::List<engine::Ref<EnemySpawnPoint>>& EnemySpawnPoints() const { return enemySpawnPoints; }
    engine::Ref<PlayerAgent> Player() const;
    const engine::Ref<EffectsManager>& EffectManager() const { return m_EffectManager; }

    /// After a change of language.
    void ReloadTexts();

    // For authors
    bool Validate() { return OnValidateObjective(); }
    void AutoFix() { OnAutoFix(); }

    std::function<void()> TextChanged;

protected:
    virtual void OnInitialized() {}
    virtual void OnActivated() {}
    virtual void OnDeactivated(ObjectiveDeactiveType) {}
    virtual void OnReset() {}
    virtual void OnStateChanged() {}
    virtual void OnUpdate(float) {}
    virtual void FillTexts() {} ///< writes names and counts into the authored texts, while it is active
    virtual void OnAutoFix() {}
    virtual std::string GetShortDescription() const { return shortDescription; }
    virtual std::string GetLongDescription() const { return longDescription; }
    virtual bool OnValidateObjective() { return ValidateAISpawnPoints(); }
    /// Rewinds to the last checkpoint when that is asked for and possible, else fails.
    virtual void OnTimeIsUp();

    void OndescriptionChanged() const;
    void AddQuestMark(const engine::Ref<engine::Sceneling>& target) const;
    void RemoveQuestMark(const engine::Ref<engine::Sceneling>& target) const;
    /// Above his head; removed when he despawns.
    void QuestMarkNPC(const engine::Ref<Agent>& npc);
    /// The position itself when no mesh is near.
    static engine::Vector3 GetValidNavMeshPosition(engine::Vector3 position, float maxDistance,
                                                   uint32_t areaMask = ~0u);
    static std::string GetText(int textID);
    float DistanceToPlayer(engine::Vector3 position) const; ///< infinite without a player
    /// He is dead or arrested, and could not be put back to a checkpoint.
    bool IsHeroDown() const;

    QuestMarkSettings questMarkSettings;
    std::string shortDescriptionOrg, longDescriptionOrg; ///< as authored, for subclasses that format them
    std::string questID;
    ObjectiveData* data = nullptr; ///< nothing before the first activation
    engine::Ref<GameplayDirector> gameplayDirector;

private:
    void OnFrame(float deltaTime) final;
    void SetState(State state);
    void SetText(std::string& field, std::string text);
    void LoadTexts();
    void ManageData() const;
    void StartEffect();
    void PrepareTutorial();
    void TryShowTutorial();
    void OnTutorialMessage(const engine::Payload& sender, const engine::Payload& data);
    void OnMarkedNPCDespawned(const engine::Ref<Agent>& npc);

    // In ObjectiveEnemies.cpp
    bool ValidateAISpawnPoints() const;
    engine::Runlet SpawnEnemies();
    bool ShouldSpawnByDistance(EnemySpawnPoint& point) const;
    void SpawnEnemy(const engine::Ref<EnemySpawnPoint>& point);
    void ConfigureEnemy(const engine::Ref<EnemyAgent>& enemy, EnemySpawnPoint& point) const;
    void ReleaseDistanceDrivenEnemies() const;

    bool isDisabled = false; ///< its quest leaves it out
    bool isVisbleOnMap = true;
    float timeLimit = 0; ///< seconds; 0 for none
    bool hideTimeLimit = false;
    bool isRestartToCheckpointOnTimesUp = false;
    engine::List<engine::Ref<engine::Sceneling>> objectsToActivate, objectsToDeactivate;
    int shortDescriptionID = 0; ///< text: the line on the HUD
    int longDescriptionID = 0;  ///< text: pages of dialogue that open at activation
    int dialogHeaderTextID = 0; ///< text: the speaker of each page
    engine::List<PlatformTextOverride> textPlatformOverrides;
    engine::List<AudioData> m_AudioDataItems; ///< one for each page
    bool disableDefaultEffect = false;        ///< `customEffect`, or none, in place of the common marker
    engine::Held<engine::Blueprint> customEffect;
    engine::Vector3 effectOffset;
    DataManagement dataManagement;
    QuestTutorialSettings tutorialSettings;
    bool distanceDrivenSpawn = false; ///< its enemies spawn and despawn by distance

    State currentState = State::Inactive;
    std::function<void()> stateChanged;
    DurationTimer timer, tutorialTimer{TimeType::Unscaled};
    std::string shortDescription, longDescription, header;
    engine::List<engine::Ref<EnemySpawnPoint>> enemySpawnPoints;
    engine::List<engine::Ref<BaseGameplayObjectiveDecorator>> objectiveDecorators;
    engine::Ref<EffectsManager> m_EffectManager;
    engine::Ref<GameplayEffect> effect;
    engine::Ref<Agent> m_MarkedNPC;
};

}
