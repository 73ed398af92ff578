/*
 * Hands out quest marks from a pool and tells the HUD radar about them by message. A mark's own
 * active flag is the record of its use: adding takes an inactive mark, places it under its target
 * and registers it, and removing reverses that.
 */
#include "world/map/QuestMarkManager.h"
#include "engine/core/Describe.h"
#include "engine/render/Renderer.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"

ENGINE_DESCRIBE(App::QuestMark) {
    ENGINE_FIELD(hudRadarBlueprint);
    ENGINE_FIELD(CustomScale);
}
ENGINE_DESCRIBE(App::QuestMarkManager) { ENGINE_FIELD(questMarkBlueprint); }

namespace App {

using engine::Ref;

void QuestMarkManager::CreateCache() {
    // Destroyed marks must go first, or they would count towards Capacity and not be replaced.
    m_cache.RemoveAll([](const Ref<QuestMark>& mark) { return !mark; });
    while (questMarkBlueprint && m_cache.Count() < Capacity) {
        const auto mark = questMarkBlueprint->Instantiate(Sceneling())->FindComponent<QuestMark>();
        mark->Sceneling()->SetActive(false);
        m_cache.Add(mark);
    }
}

void QuestMarkManager::DestroyCache() {
    // The member is emptied before the messages go out, so a handler that calls back finds no
    // half-destroyed pool.
    for (const auto& mark : std::exchange(m_cache, {})) {
        if (!mark) continue;
        if (mark->Sceneling()->IsActiveSelf()) ServiceLocator::SendMessage(MessageID::GUI::RadarItemUnregistered, mark);
        mark->Sceneling()->Destroy();
    }
}

Ref<QuestMark> QuestMarkManager::FindAvaiable() {
    if (IsInitialized()) CreateCache(); // replaces marks that were destroyed with their parents
    for (const auto& mark : m_cache)
        if (!mark->Sceneling()->IsActiveSelf()) return mark;
    return {};
}

void QuestMarkManager::AddQuestMark(engine::Vector3 position, const Ref<engine::Sceneling>& newParent,
                                    float scaleMultiplier) {
    // Marks without a parent are not checked for duplicates.
    for (const auto& mark : m_cache)
        if (newParent && mark && mark->Sceneling()->Parent() == newParent && mark->Sceneling()->IsActiveSelf()) return;
    const Ref<QuestMark> mark = FindAvaiable();
    if (!mark) return;
    mark->Sceneling()->SetParent(newParent ? newParent : Sceneling());
    mark->Sceneling()->SetPosition(position);
    // HUDPosition adds this to the parent's position, so it needs the new parent: position (10, 5,
    // 3) over a parent at (10, 0, 3) gives (0, 5, 0).
    mark->Offset = position - mark->Sceneling()->Parent()->Position();
    mark->CustomScale = scaleMultiplier;
    // Activated and announced last, when the mark is complete.
    mark->Sceneling()->SetActive(true);
    ServiceLocator::SendMessage(MessageID::GUI::RadarItemRegistered, mark);
}

void QuestMarkManager::AddQuestMark(const Ref<engine::Renderer>& renderer, float yOffset, float scaleMultiplier) {
    const engine::Bounds box = renderer->WorldBounds();
    AddQuestMark(box.Center() + engine::Vector3::Up * (box.Extents().y + yOffset), renderer->Sceneling(),
                 scaleMultiplier);
}

void QuestMarkManager::RemoveQuestMark(const Ref<engine::Sceneling>& fromParent) {
    for (const auto& mark : m_cache)
        if (mark && mark->Sceneling()->Parent() == fromParent) UnregisterQuestMark(mark);
}

void QuestMarkManager::ResetQuestMarks() {
    for (const auto& mark : m_cache)
        if (mark) UnregisterQuestMark(mark);
}

void QuestMarkManager::UnregisterQuestMark(const Ref<QuestMark>& mark) {
    if (mark->Sceneling()->IsActiveSelf()) ServiceLocator::SendMessage(MessageID::GUI::RadarItemUnregistered, mark);
    // Back under the manager, so that the mark does not perish with its former target.
    mark->Sceneling()->SetParent(Sceneling());
    mark->Sceneling()->SetActive(false);
}

}
