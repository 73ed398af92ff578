/*
 * Keeps the two copies of a paired gun together. `PairWeapon` makes the second copy when its
 * object is created and hangs it, hidden, under itself; `WeaponPair` polls the original every
 * frame and follows it.
 */
#include "world/weapons/WeaponPair.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

ENGINE_DESCRIBE(App::PairWeapon) {
    ENGINE_FIELD(gunType);
    ENGINE_FIELD(gun);
    ENGINE_FIELD(projectileOuter);
    ENGINE_FIELD(replacementBlueprint);
}
ENGINE_DESCRIBE(App::WeaponPair) {}

namespace App {

void PairWeapon::OnObjectCreated() {
    if (!replacementBlueprint) return engine::Log::Warning("Replacement blueprint is unassigned");
    if (gun) return;
    const auto self = Sceneling();
    const auto copy = replacementBlueprint->Instantiate(self->Parent());
    // Both objects still share a parent here, so equal local values mean an equal pose. After the
    // next line they would be relative to the gun itself.
    copy->SetLocalPose(self->LocalPosition(), self->LocalRotation(), self->LocalScale());
    copy->SetParent(self);
    projectileOuter = copy->FindChild("ProjectileOuter");
    if (!projectileOuter) return engine::Log::Warning("Weapon pair does not contain ProjectileOuter transform");
    gun = copy;
    gun->SetActive(false);
}

void WeaponPair::SetWeaponPair(const engine::Ref<engine::Sceneling>& original) {
    pair = original;
    Sceneling()->SetActive(true);
    wasSetUp = true;
}

void WeaponPair::OnFrame(float) {
    // Before `SetWeaponPair` has run, the empty `pair` would look like a destroyed original and
    // destroy this object.
    if (!wasSetUp) return;
    if (!pair)
        Sceneling()->Destroy();
    else if (!pair->IsActiveSelf())
        Sceneling()->SetActive(false);
}

}
