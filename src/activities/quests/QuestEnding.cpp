#include "activities/quests/QuestEnding.h"
#include "activities/quests/Quest.h"
#include "activities/quests/QuestProvider.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/core/Describe.h"
#include "engine/scene/Scene.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/Sidestepper.h"
#include "world/characters/Speech.h"

ENGINE_DESCRIBE(App::QuestEnding) {
    ENGINE_FIELD(m_Speaker);
    ENGINE_FIELD(m_Clip);
    ENGINE_FIELD(m_WonTextID);
    ENGINE_FIELD(m_LostTextID);
    ENGINE_FIELD(m_Eye);
}

namespace App {

using engine::Ref;

/// He may be far away from the hero, and not there.
Ref<engine::Sceneling> QuestEnding::FindSpeaker() const {
    const auto speaker = QuestProvider::Find(m_Speaker);
    if (!speaker) return {};
    if (!speaker->IsSpawned) speaker->Leave(); // he may be fading out
    return speaker->Sceneling();
}

/// Whoever speaks after a fight must not lie behind himself.
static void RemoveFallen(engine::Vector3 eye) {
    constexpr float Reach = 50; // metres
    engine::List<Ref<EnemyAgent>> people;
    engine::Scenes::FindAll(people);
    for (const auto& one : people)
        if (one->IsSpawned() && !one->IsAlive() && !one->GetVehicle() && Distance(one->Position(), eye) < Reach)
            one->Despawn();
}

void QuestEnding::Show(bool isWon) {
    if (m_Home || (!isWon && m_Speaker.empty())) return; // it shows what he has achieved
    if (m_Eye) RemoveFallen(m_Eye->Position());
    m_Shown = FindSpeaker();
    m_Home = Sceneling()->Parent();
    Sceneling()->SetParent(m_Home->Parent()); // the quest is over, and no longer active
    if (m_Shown) {
        m_WasPresent = m_Shown->IsActiveSelf();
        m_Shown->SetActive(true);
        if (const auto body = m_Shown->FindComponent<Sidestepper>(); body && m_Eye) body->Face(m_Eye->Position());
        m_Gestures.emplace(m_Shown);
        const auto figure = !m_Clip.empty() ? m_Shown->FindInChildren<engine::ClipPlayer>() : nullptr;
        if (figure)
            figure->Play(m_Clip);
        else
            m_Gestures->Show(isWon ? Gestures::Kind::Explain : Gestures::Kind::Refuse);
        m_News = isWon ? m_WonTextID : m_LostTextID;
        if (isWon && !m_News) m_News = Speech::TakeNews(m_Shown, m_Home->FindInParents<Quest>(true)->QuestID());
        m_FramesUntilNews = 2; // the picture shows with the next one, and nobody hears what is said outside of it
    }
    Sceneling()->SetActive(true);
}

void QuestEnding::OnFrame(float) {
    if (m_News && m_FramesUntilNews-- <= 0) Speech::SayToTheEnd(m_Shown, std::exchange(m_News, 0));
}

void QuestEnding::Hide() {
    if (!m_Home) return;
    Sceneling()->SetActive(false);
    Sceneling()->SetParent(std::exchange(m_Home, {}));
    m_Gestures.reset();
    if (const auto speaker = std::exchange(m_Shown, {})) speaker->SetActive(m_WasPresent);
}

}
