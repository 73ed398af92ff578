#include "world/weapons/thrown/ToxicPuddle.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "world/population/DestroySceneling.h"

ENGINE_DESCRIBE(App::ToxicPuddle) { ENGINE_FIELD(puddleAnimator); }

namespace App {

void ToxicPuddle::Hit(engine::Vector3 position, engine::Quaternion rotation,
                      const engine::Ref<engine::Sceneling>& parent) {
    if (m_IsLaid) GoHome();
    m_IsLaid = true;
    iniParentTransform = Sceneling()->Parent();
    if (const auto despawner = parent ? parent->FindInParents<DestroySceneling>() : nullptr) {
        m_Host = BodyHold(despawner->Sceneling(), [this] { GoHome(); });
        m_Host.BlockDespawn();
    }
    Sceneling()->SetParent(parent);
    Sceneling()->SetPose(position, rotation);
    Sceneling()->SetActive(true);
    puddleAnimator->SetBool("PuddleOn", true);
    StartRunlet(Dry());
}

engine::Runlet ToxicPuddle::Dry() {
    co_await engine::Seconds(7);
    puddleAnimator->SetBool("PuddleOn", false);
    co_await engine::NextFrame();
    GoHome();
}

void ToxicPuddle::GoHome() {
    m_IsLaid = false;
    m_Host.Release();
    Sceneling()->SetActive(false);
    Sceneling()->SetParent(iniParentTransform);
    Sceneling()->SetLocalPosition({});
    Sceneling()->SetLocalRotation({});
}

}
