#pragma once
#include "engine/scene/Blueprint.h"
#include "engine/scene/Layers.h"

namespace App {

class ProjectileImpactScheme;
class SmartPooler;
class WeaponBase;
class WeaponSettingsItem;
struct WhoIsResult;

/// The base of damage scripts on launched and thrown objects, which live outside the projectile pools.
class DamageBase : public engine::Component {
    ENGINE_TYPE(DamageBase)
public:
    /// Right after the object was made or taken from the pool. The weapon may be missing.
    void Initialize(const engine::Ref<WeaponBase>& weapon);
    /// False for objects with one of the ignored tags.
    bool DoDamageCheck(const engine::Ref<engine::Sceneling>& object) const;
    /// Portals, other bullets, and whatever lies on the layers of the mask.
    static bool IsIgnoredCollision(const engine::Ref<engine::Collider>& collider, engine::LayerMask layerMask);
    engine::Held<engine::Blueprint> ResolveImpactBlueprint(const engine::Ref<engine::Collider>& collider,
                                                           const engine::Held<engine::Blueprint>& explosion,
                                                           const engine::Held<ProjectileImpactScheme>& scheme,
                                                           const WhoIsResult& whoIs) const;
    engine::Held<engine::Blueprint> ResolveImpactBlueprint(const engine::Contact& collision,
                                                           const engine::Held<engine::Blueprint>& explosion,
                                                           const engine::Held<ProjectileImpactScheme>& scheme) const;

    const engine::Ref<engine::Sceneling>& Owner() const { return m_Owner; } ///< the shooter
    void SetOwner(const engine::Ref<engine::Sceneling>& owner) { m_Owner = owner; }
    const engine::Ref<WeaponBase>& Weapon() const { return m_Weapon; }
    const engine::Ref<App::WeaponSettingsItem>& WeaponSettingsItem() const { return m_WeaponSettingsItem; }

    engine::Held<engine::Blueprint> Effect; ///< shown when it goes off; may be missing
    int Damage = 20;                        ///< for scripts that do not ask their weapon
    bool cyclic = false;                    ///< goes off again and again, and stays
    int CountInSec = 0;                     ///< repeats a second; 0 is none
    engine::List<engine::Name> TargetTag{"Enemy"};
    engine::List<engine::Name> IgnoreTag;
    engine::Ref<SmartPooler> smartPooler; ///< the scene's unless set
    bool emitImpactParticles = true;

protected:
    virtual void OnInitialize() {}
    /// From the pool, in the template's own rotation; nothing without a template.
    engine::Ref<engine::Sceneling> PopEffect(const engine::Held<engine::Blueprint>& blueprint,
                                             engine::Vector3 position);

    bool isInitialized = false;

private:
    engine::Ref<engine::Sceneling> m_Owner;
    engine::Ref<WeaponBase> m_Weapon;
    engine::Ref<App::WeaponSettingsItem> m_WeaponSettingsItem;
};

}
