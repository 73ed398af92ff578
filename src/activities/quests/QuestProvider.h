#pragma once
#include "activities/quests/QuestManager.h"
#include "world/interaction/InteractiveObject.h"
#include "world/population/Veil.h"

namespace App {

class QuestProviderSettingsItem;

/// A quest giver in the world. Using it opens its offer. The quest manager spawns it while the player is near.
class QuestProvider final : public InteractiveObject, public INavigationItem, public IQuestProvider {
    ENGINE_TYPE(QuestProvider)
public:
    using Quests = engine::List<engine::Ref<Quest>>;
    using QuestListCallback = std::function<void(const engine::Ref<QuestProvider>&, Quests&)>;

    /// Also one who is not there, since the hero is far away.
    static engine::Ref<QuestProvider> Find(const std::string& id);

    using InteractiveObject::Initialize;
    void Initialize(const engine::Ref<QuestManager>& manager, const engine::Ref<QuestProviderSettingsItem>& settings,
                    bool isBlocked, QuestListCallback getQuests);
    void ReloadName();
    void Spawn();
    void Despawn(); ///< he can't be used any more, and fades out
    void Leave();   ///< at once
    void ShowOffer();
    /// Until the quest that unlocks it is finished.
    bool IsBlockedByQuest() const { return isBlockedByQuest; }
    void SetIsBlockedByQuest(bool isBlocked);
    bool IsQuestsCompleted() const;
    bool AwaitsEndOfLesson() const; ///< he offers nothing
    bool IsDespawnOnQuestsCompleted() const { return isDespawnOnQuestsCompleted; }
    const std::string& ProviderID() const { return questProviderID; }
    int MaxOfferCount() const { return maxOffersCount; }

    engine::Vector3 NavigationPosition() const override { return Position(); }
    bool ShowOnMap() const override { return true; }
    const Quests& Offer() const override { return offer; }
    engine::Ref<Quest> ActiveQuest() const override { return questManager->ActiveQuest(); }
    const std::string& Name() const override { return m_Name; }
    void StartQuest(const std::string& questID) override;
    void AbandonActiveQuest() override { questManager->AbandonActiveQuest(); }
    engine::Ref<Quest> GetQuest(const std::string& questID) const override;

    engine::Ref<QuestProviderSettingsItem> Settings;
    bool IsSpawned = false;

private:
    /// Brings the figure or the marker into view, and out of it when the share is negative.
    struct Arrival {
        void Begin(const engine::Ref<engine::Sceneling>& object) { veil.Show(object, density = 0); }
        void GoOn(const engine::Ref<engine::Sceneling>& object, float share) {
            const float before = std::exchange(density, engine::Clamp01(density + share));
            if (density != before) veil.Show(object, density);
        }
        Veil veil;
        float density = 1;
    };

    void OnLateFrame(float seconds) override;
    /// First comes the result of the quest before. During a lesson he could only abandon it, and be left without a
    /// goal.
    bool IsOfferedTo(const Agent&) const override;
    void OnExecuteAction(const InteractiveAction&) override;
    void ShowEffect(bool isShown);
    void Appear();

    std::string questProviderID; ///< in the quest provider settings
    bool limitOffer = false;
    int maxOffersCount = 3;
    bool isDespawnOnQuestsCompleted = false;
    bool isActivateEffect = false; ///< the common marker stands on it while no quest runs

    std::string m_Name;
    engine::Ref<QuestManager> questManager;
    Quests offer;
    QuestListCallback getQuestList;
    bool isBlockedByQuest = false;
    engine::Ref<GameplayEffect> gameplayEffect;
    Arrival m_Figure, m_Marker;
    bool m_IsLeaving = false; ///< he fades out
};

}
