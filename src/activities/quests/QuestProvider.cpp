/*
 * Shows a quest giver, fades him in and out, and presents his offer. Presence has two stages:
 * Spawn and Despawn set IsSpawned and the registration, while OnLateFrame moves the fade on and
 * calls Leave once he is invisible. An action on him leads to ShowOffer, which gets the quests
 * through the manager's callback and announces them; a chosen quest goes back to the manager. A
 * separate icon component polls his state for the maps.
 */
#include "activities/quests/QuestProvider.h"
#include "activities/quests/TutorialServiceManager.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/QuestProviderSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/map/MapIcon.h"
#include "world/projectiles/EffectsManager.h"
#include "world/projectiles/effects/GameplayEffect.h"

ENGINE_DESCRIBE(App::QuestProvider) {
    ENGINE_FIELD(questProviderID);
    ENGINE_FIELD(limitOffer);
    ENGINE_FIELD(maxOffersCount);
    ENGINE_FIELD(isDespawnOnQuestsCompleted);
    ENGINE_FIELD(isActivateEffect);
}

namespace App {

using engine::Ref;

// Searches the scene anew at each call and returns the first giver with this ID, or nothing.
Ref<QuestProvider> QuestProvider::Find(const std::string& id) {
    engine::List<Ref<QuestProvider>> givers;
    engine::Scenes::FindAll(givers, true);
    const auto* giver = givers.Find([&](const Ref<QuestProvider>& one) { return one->ProviderID() == id; });
    return giver ? *giver : nullptr;
}

void QuestProvider::Initialize(const Ref<QuestManager>& manager, const Ref<QuestProviderSettingsItem>& settings,
                               bool isBlocked, QuestListCallback getQuests) {
    Settings = settings;
    questManager = manager;
    getQuestList = std::move(getQuests);
    ReloadName();
    Initialize(manager->GameplayDirector());
    SetIsBlockedByQuest(isBlocked);
    // Taken last, after the blocking has shown or hidden him. If he is active, the manager's next
    // Despawn takes effect; if he is blocked, it has nothing to do.
    IsSpawned = Sceneling()->IsActive();
}

void QuestProvider::ReloadName() { m_Name = LocalizationManager::GetLocalizedText(Settings->NameID()); }

void QuestProvider::SetIsBlockedByQuest(bool isBlocked) {
    const bool wasBlocked = std::exchange(isBlockedByQuest, isBlocked);
    if (isBlocked) {
        // Despawn alone would let him fade, so Leave follows and removes him at once. Despawn also
        // returns early for a giver who isn't spawned, hence the separate Unregister.
        Despawn();
        Unregister(); // the director registers whatever is active when the scene starts
        Leave();
    } else {
        Appear();
    }
    // Sent on the change from blocked to free, not when a free giver is set free again, as
    // GetQuestList may do.
    if (wasBlocked && !isBlocked) ServiceLocator::SendMessage(MessageID::Minimap::Activated, this, this);
}

void QuestProvider::Spawn() {
    // Stands before the early return because the scan calls Spawn repeatedly: the marker thus
    // follows the start and end of quests while he stays.
    ShowEffect(isActivateEffect && !ActiveQuest());
    if (std::exchange(IsSpawned, true)) return;
    Appear();
    Register();
}

void QuestProvider::Appear() {
    // If he is still fading out, this turns the fade around from where it is; Begin is left to a
    // figure that was switched off.
    m_IsLeaving = false;
    if (Sceneling()->IsActive()) return;
    SetActive(true);
    m_Figure.Begin(Sceneling());
}

/// Also while the game stands still: whoever has just come may be in a dialogue.
void QuestProvider::OnLateFrame(float) {
    const auto camera = GameplayDirector() ? GameplayDirector()->Camera() : nullptr;
    if (!camera) return;
    const float duration = Veil::ArrivalTime(Distance(camera->Sceneling()->Position(), Position()));
    // The part of the fade that belongs to this frame, negative while he leaves. With a duration
    // of 0.5 seconds and a frame of 0.02 it is 0.04 or -0.04.
    const float share = (m_IsLeaving ? -1 : 1) * engine::Time::UnscaledDelta() / duration;
    m_Figure.GoOn(Sceneling(), share);
    if (gameplayEffect) m_Marker.GoOn(gameplayEffect->Sceneling(), share);
    if (m_IsLeaving && m_Figure.density <= 0) Leave();
}

// The object stays active until the fade ends, but he can't be used any more. Repeated calls from
// the scan change nothing.
void QuestProvider::Despawn() {
    if (!std::exchange(IsSpawned, false)) return;
    Unregister();
    m_IsLeaving = true;
}

void QuestProvider::Leave() {
    m_IsLeaving = false;
    m_Figure.density = 1; // whoever shows him for a moment shows him solid
    SetActive(false);
    ShowEffect(false);
}

// Compares the wish with the effect it holds, so repeated calls are harmless. If no effect could
// be had, the reference stays empty and the next Spawn tries again.
void QuestProvider::ShowEffect(bool isShown) {
    if (isShown == bool(gameplayEffect)) return;
    if (!isShown) return std::exchange(gameplayEffect, {})->Deactivate();
    const auto& effects = GameplayDirector()->EffectsManager();
    if (effects) gameplayEffect = effects->GetEffect(effects->objectiveEffectBlueprint);
    if (!gameplayEffect) return;
    gameplayEffect->Activate(Position());
    m_Marker.Begin(gameplayEffect->Sceneling());
}

// True if no single quest is open and no line contains an open one, so also for a giver without
// quests.
bool QuestProvider::IsQuestsCompleted() const {
    const auto isOpen = [&](const std::string& id) { return !questManager->GetIsQuestFinished(id); };
    return !Settings->SingleQuests().Find(isOpen) &&
           !Settings->QuestLines().Find([&](const QuestLine& line) { return line.Quests().Find(isOpen) != nullptr; });
}

bool QuestProvider::AwaitsEndOfLesson() const {
    const auto quest = ActiveQuest();
    return quest && TutorialServiceManager::IsTutorialQuest(GameplayDirector(), quest->QuestID());
}

// A quest started while the last one settles would cancel its result, since the manager's
// StartQuest stops the delay.
bool QuestProvider::IsOfferedTo(const Agent&) const { return !questManager->IsSettling() && !AwaitsEndOfLesson(); }

void QuestProvider::OnExecuteAction(const InteractiveAction&) {
    if (IsSpawned && IsOfferedTo(*GameplayDirector()->Player())) ShowOffer(); // his button may stay a moment longer
}

void QuestProvider::ShowOffer() {
    Quests availableQuests;
    getQuestList(this, availableQuests);
    // A limited offer has room for at least one quest, even if maxOffersCount is 0.
    const int limit = limitOffer ? std::max(maxOffersCount, 1) : availableQuests.Count();
    offer.Clear();
    // The limit counts what is already in the offer, so duplicates take no room: A, A, B with a
    // limit of 2 gives A and B.
    for (const auto& quest : availableQuests)
        if (offer.Count() < limit) offer.AddUnique(quest);
    ServiceLocator::SendMessage(MessageID::Quest::Offer, this);
}

void QuestProvider::StartQuest(const std::string& questID) {
    questManager->StartQuest(questID);
    // Hides the marker without waiting for the next scan, which shows it again if no quest is
    // active.
    ShowEffect(false);
}

// Searches the offer made by the last ShowOffer, not all of his quests.
Ref<Quest> QuestProvider::GetQuest(const std::string& questID) const {
    const auto* quest = offer.Find([&](const Ref<Quest>& one) { return one->QuestID() == questID; });
    return quest ? *quest : nullptr;
}

/// Shows a giver on the maps, wherever he stands, while he has something to offer. It stands beside him, since he is
/// deactivated while the player is far away.
class QuestProviderMapIcon final : public engine::Component {
    ENGINE_TYPE(QuestProviderMapIcon)
private:
    static constexpr float Interval = 0.5f; ///< seconds

    void OnFirstFrame() override {
        CallRepeating(0, Interval, [this, icon = FindComponent<Zt::Map::MapIcon>()] {
            const auto& director = m_Giver->GameplayDirector();
            if (!director || !director->Saves()) return; // the scene begins or ends
            Sceneling()->SetPosition(m_Giver->Position());
            // The same conditions as for his presence, but without the distance. Settings are
            // tested first, since the later checks read them and he may not be initialised yet.
            icon->SetEnabled(m_Giver->Settings && !m_Giver->IsBlockedByQuest() && !m_Giver->AwaitsEndOfLesson() &&
                             !(m_Giver->IsDespawnOnQuestsCompleted() && m_Giver->IsQuestsCompleted()) &&
                             m_Giver->Settings->IsOnlyForTutorial() == TutorialServiceManager::IsTutorial(director));
        });
    }

    Ref<QuestProvider> m_Giver;
};

}

ENGINE_DESCRIBE(App::QuestProviderMapIcon) { ENGINE_FIELD(m_Giver); }
