/*
 * Takes a pooled prop through its cycle: `Initialize` stores the way back, `Spawn` puts it into a
 * hand, and `Deactivate` detaches it and returns it.
 */
#include "world/interaction/HandPropsManager.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "world/population/Veil.h"

ENGINE_DESCRIBE(App::HandProp) { ENGINE_FIELD(m_Bone); }
ENGINE_DESCRIBE(App::HandPropsManager) {}

namespace App {

void HandProp::Initialize(const std::string& assetGUID, const engine::Ref<GameplayDirector>&,
                          const ReturnToCache& returnToCache) {
    m_AssetGuid = assetGUID;
    m_ReturnToCache = returnToCache;
    m_IsActive = false;
    Veil().Prepare(Sceneling()); // it fades with whoever holds it
}

void HandProp::Spawn(const engine::Animator& person) {
    // Without that bone the prop stays inactive and unattached.
    if (const auto bone = person.Bone(m_Bone)) Attach(bone);
}

void HandProp::Attach(const engine::Ref<engine::Sceneling>& holder) {
    m_IsActive = true;
    SetActive(true);
    Sceneling()->SetParent(holder);
    Sceneling()->SetLocalPose({}, {}, engine::Vector3::One);
}

// The callback comes last, when the prop is already hidden, detached and marked inactive, as the
// pool may hand it out again from then on.
void HandProp::Deactivate() {
    SetActive(false);
    m_IsActive = false;
    Sceneling()->SetParent({});
    m_ReturnToCache(this);
}

}
