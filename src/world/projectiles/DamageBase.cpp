/*
 * Gives damage components their shared state and helpers: the weapon and its settings, tag and
 * collision filters, the choice of impact effect, and pooled effects. Initialize has to run first,
 * since it stores the weapon, lets the subclass prepare in OnInitialize, and only then marks the
 * component as ready. The ResolveImpactBlueprint overloads add this component's
 * emitImpactParticles to what the caller passes and leave the choice to ImpactBlueprintHelper.
 */
#include "world/projectiles/DamageBase.h"
#include "engine/physics/Collider.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "world/abilities/portal/PortalTransition.h"
#include "world/population/SmartPooler.h"
#include "world/weapons/ProjectileImpactScheme.h"
#include "world/weapons/WeaponBase.h"

ENGINE_DESCRIBE(App::DamageBase) {
    ENGINE_FIELD(Effect);
    ENGINE_FIELD(Damage);
    ENGINE_FIELD(cyclic);
    ENGINE_FIELD(CountInSec);
    ENGINE_FIELD(TargetTag);
    ENGINE_FIELD(IgnoreTag);
    ENGINE_FIELD(emitImpactParticles);
}

namespace App {

using engine::Blueprint, engine::Held, engine::Ref;

// A null weapon leaves the settings null too, so subclasses must test both before use.
// OnInitialize can already read the weapon, but isInitialized is still false while it runs, so
// contact checks that test the flag stay off until it returns.
void DamageBase::Initialize(const Ref<WeaponBase>& weapon) {
    m_Weapon = weapon;
    m_WeaponSettingsItem = weapon ? weapon->Settings() : nullptr;
    OnInitialize();
    isInitialized = true;
}

bool DamageBase::DoDamageCheck(const Ref<engine::Sceneling>& object) const {
    return !IgnoreTag.Contains(object->Tag());
}

// The mask lists layers to skip, not layers to hit.
bool DamageBase::IsIgnoredCollision(const Ref<engine::Collider>& collider, engine::LayerMask layerMask) {
    const auto object = collider->Sceneling();
    return object->FindComponent<PortalTransition>() || layerMask.Has(object->Layer()) || object->Tag() == Tags::Bullet;
}

Held<Blueprint> DamageBase::ResolveImpactBlueprint(const Ref<engine::Collider>& collider,
                                                   const Held<Blueprint>& explosion,
                                                   const Held<ProjectileImpactScheme>& scheme,
                                                   const WhoIsResult& whoIs) const {
    return ImpactBlueprintHelper::ResolveImpactBlueprint(collider, explosion, scheme, whoIs, emitImpactParticles);
}

Held<Blueprint> DamageBase::ResolveImpactBlueprint(const engine::Contact& collision, const Held<Blueprint>& explosion,
                                                   const Held<ProjectileImpactScheme>& scheme) const {
    return ImpactBlueprintHelper::ResolveImpactBlueprint(collision, explosion, scheme, emitImpactParticles);
}

Ref<engine::Sceneling> DamageBase::PopEffect(const Held<Blueprint>& blueprint, engine::Vector3 position) {
    // Looked up on first use and then kept; a pool that was set beforehand stays in place.
    if (!smartPooler) smartPooler = ServiceLocator::Get<SmartPooler>();
    return blueprint && smartPooler ? smartPooler->Pop(blueprint, position, blueprint->Root()->LocalRotation())
                                    : nullptr;
}

}
