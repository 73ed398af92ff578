/*
 * Switches a list of objects on when the player enters a box and off when he leaves it. The box is
 * taken from the collider on creation, and a timer spaces out the checks.
 */
#include "world/player/OBBHideObjects.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/characters/PlayerAgent.h"

ENGINE_DESCRIBE(App::OBBHideObjects) { ENGINE_FIELD(ObjectsToHide); }

namespace App {

void OBBHideObjects::OnObjectCreated() {
    m_gameplayDirector = ServiceLocator::Get<GameplayDirector>();
    const auto box = FindComponent<engine::BoxCollider>();
    m_obb = {engine::Bounds::Around(box->Center(), box->Size()), box};
    m_timer.Run(TIMER_FREQUENCY);
}

void OBBHideObjects::OnFrame(float) {
    // Without a player the timer is not restarted, so the check follows as soon as he exists.
    if (!m_timer.Done() || !m_gameplayDirector || !m_gameplayDirector->Player()) return;
    m_timer.Run(TIMER_FREQUENCY);
    const bool isInside = m_obb.IsInside(m_gameplayDirector->Player()->Position());
    // `m_visible` starts as true, so a first check from outside hides the objects.
    if (isInside == m_visible) return;
    m_visible = isInside;
    for (int i = 0; i < ObjectsToHide.Count(); ++i)
        if (ObjectsToHide[i]) ObjectsToHide[i]->SetActive(isInside);
}

}
