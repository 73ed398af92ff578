#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"
#include "world/vehicles/IVehicleComponent.h"

namespace engine {
class Blueprint;
class Collider;
}

namespace App {

class CrumpleMesh;
class FragmentableObject;
class Poolable;

/// A window or the like that is swapped for pooled fragments when it is hit hard enough, blown up or dented.
class FragmentablePart : public engine::Component, public IRepairable {
    ENGINE_TYPE(FragmentablePart)
public:
    static constexpr float MAX_ANGLE_FORCE_MODIFIER = 4;

    /// The piece that `collider` belongs to: on its own object, which is "Breakable" and on the layer `Impact`.
    static engine::Ref<FragmentablePart> TryGetFragmentablePart(const engine::Ref<engine::Collider>& collider);

    // All of these do nothing once it is broken
    virtual void Explode(engine::Vector3 direction, float forceMultiplier);
    virtual void Explode(engine::Vector3 explosionPosition, float explosionForce, float radius);
    virtual void Hit(engine::Vector3 position, engine::Vector3 explosionDirection, float damage);
    /// The fragments fall without a push.
    void Disintegrate();

    void Repair() override;
    bool IsFinished() const { return isFinished; }
    const engine::Held<engine::Blueprint>& Blueprint() const { return blueprint; }

protected:
    void OnObjectCreated() override;
    /// Hides the piece and puts its fragments in its place; nothing when there are none to be had.
    engine::Ref<FragmentableObject> Spawn();

    bool isFinished = false;

private:
    void OnDeform();
    void ReportBreak();
    void ShowImpactEffect(engine::Vector3 position, engine::Vector3 direction);
    void RemoveCracks();

    engine::Held<engine::Blueprint> blueprint; ///< a `FragmentableObject`
    float maxHealth = 50;
    float throwForceMultiplier = 1; ///< exactly 1 takes it from the tilt of the fragments
    bool destroyBroken = false;
    engine::Held<engine::Blueprint> impactDecalOverride;  ///< of a hit that it survives
    engine::Held<engine::Blueprint> impactEffectOverride; ///< of the hit that breaks it
    engine::Vector3 spawnPosition;                        ///< of the fragments, in the piece's space
    engine::Vector3 spawnScale = engine::Vector3::One;
    engine::Quaternion spawnRotation;
    engine::Ref<CrumpleMesh> crumpleMesh; ///< may be missing
    float currentHealth = 0;
    engine::List<engine::LifeRef<Poolable>> m_Cracks; ///< effects of the hits that it survived
};

}
