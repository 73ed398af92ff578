#pragma once
#include "engine/core/List.h"
#include "foundation/app/BaseBehaviour.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/projectiles/effects/MeshEffect.h"

namespace engine {
class Body;
class Collider;
class Material;
}

namespace App {

/// Something broken: its children are the pieces. It takes the place of the whole thing, flies apart or crumbles, and
/// goes back to its cache once nobody looks.
class FragmentableObject final : public BaseBehaviour {
    ENGINE_TYPE(FragmentableObject)
public:
    static constexpr float DESPAWN_DISTANCE = 10; ///< metres to the camera
    static constexpr float DESPAWN_TIME = 10;     ///< seconds

    struct Fragment {
        bool IsEmpty() const { return !Transform; }
        void Reset();
        void Fall();
        void ClearEffect();

        engine::Ref<engine::Sceneling> Transform;
        engine::Ref<engine::Body> Rigidbody;
        engine::Ref<engine::Collider> Collider;
        engine::Vector3 PositionOrg; ///< in the object
        engine::Quaternion RotationOrg;
        engine::Vector3 ScaleOrg;
        engine::Ref<engine::Renderer> Renderer;
        engine::List<engine::Held<engine::Material>> Materials;
        EffectData Fire;
        engine::Vector3 m_SpawnPosition; ///< where it began to fall
    };
    using ReturnToCache = std::function<void(const engine::Ref<FragmentableObject>&)>;

    /// Once, by its cache.
    void Initialize(ReturnToCache returnToCache);
    /// Whole again. A scale near zero keeps its own.
    void Spawn(engine::Vector3 position, engine::Quaternion rotation, engine::Vector3 scale);
    void Spawn();
    void Despawn();
    /// All pieces fly; an upwards modifier of 0 or less stands for its own.
    void Explode(float force, engine::Vector3 position, float radius, float upwardsModifier);
    /// All pieces fall at once, pushed together.
    void Disintegrate(engine::Vector3 force);
    /// One piece after the other falls, in any order.
    void Disintegrate(float duration);
    void StartBurn(float burnTime, bool showBurnedObject);
    void Burn(float burnTime, bool showBurnedObject) { StartBurn(burnTime, showBurnedObject); }

    float TotalMass() const { return totalMass; }
    const engine::Ref<engine::Sceneling>& BurnedObject() const { return burnedObject; }

private:
    void OnFrame(float deltaTime) override;
    void LoadFragments();
    bool CanDespawn() const;
    engine::Runlet Crumble(float duration);

    float totalMass = 70;                                ///< kg
    engine::Held<engine::Blueprint> burnEffectBlueprint; ///< for each piece; without one it does not burn
    engine::Held<engine::Material> burnedMaterial;       ///< may be missing
    float explosionUpwardsMod = 10;
    bool useMeshColliders = false;               ///< the pieces' own shapes, in place of boxes
    engine::Ref<engine::Sceneling> burnedObject; ///< a child that stays when it has burnt; no piece

    engine::List<Fragment> fragments;
    bool isSpawned = false;
    DurationTimer burnTimer, despawnTimer;
    engine::RunletHandle routine;
    float fragmentMass = 0;
    ReturnToCache returnToCache;
    engine::Ref<SmartPooler> pooler;
};

/// Keeps what was broken, so that its pieces are made only once.
class FragmentableObjectCache final : public BaseBehaviour {
    ENGINE_TYPE(FragmentableObjectCache)
public:
    struct Container {
        engine::Held<engine::Blueprint> Blueprint;
        engine::Ref<FragmentableObject> Object;
    };

    /// Not shown yet; nothing when the template is no such object.
    engine::Ref<FragmentableObject> Get(const engine::Held<engine::Blueprint>& blueprint);
    /// An idle one, without taking it.
    const Container* GetContainer(const engine::Held<engine::Blueprint>& blueprint) const;

private:
    void TakeBack(const engine::Ref<FragmentableObject>& object);

    engine::List<Container> cached, used;
};

}
