#pragma once
#include "engine/scene/Blueprint.h"
#include "world/characters/damage/HitData.h"
#include "world/vehicles/VehicleComponent.h"
#include "world/vehicles/damage/DynamicDropoffPart.h"

namespace engine {
class AudioSource;
class Material;
class Renderer;
}

namespace App {

class BaseUnderwaterTrigger;
class Deformation;
class DestroySceneling;
class Explosion;
class Health;

/// Moves one child of a fire effect to where it fits this vehicle.
struct VehicleFireCustomPosition {
    ENGINE_RECORD(VehicleFireCustomPosition)
    int ChildID = 0;
    engine::Vector3 LocalPosition;
    engine::Quaternion LocalRotation;
    engine::Vector3 LocalScale = engine::Vector3::One;
};

/// Makes a badly damaged vehicle burn and a destroyed one explode. A car becomes its own burned wreck; every other
/// kind is replaced by a wreck template.
class VehicleExplosion final : public UpdatableVehicleComponent, public IRepairable {
    ENGINE_TYPE(VehicleExplosion)
public:
    /// Seconds before a wreck is taken away, in which its last smoke rises.
    static constexpr float BurnOutTime = 4;

    bool IsExploded() const { return m_IsExploded; } ///< since the last repair
    bool IsFireInitialized() const { return isInitialized && firesInitialized; }
    bool IsInFire();
    /// Shows the fire that fits the hit points.
    void Process();
    /// Puts the fire out until new damage arrives.
    void CoolDownFire();
    void Repair() override;
    /// An impulse along the player's facing, in newton seconds.
    void AddForceVehicle(float power);
    /// Before initialisation, for a vehicle whose model is attached at run time.
    void SetParts(const engine::Ref<engine::Sceneling>& smallFire, const engine::Ref<engine::Sceneling>& largeFire,
                  const engine::Held<engine::Blueprint>& wreck, const engine::Ref<engine::Sceneling>& wreckPlace);

private:
    struct ComponentMemory {
        engine::Ref<engine::Component> Component;
        bool DefaultState = true;
    };
    struct MaterialBackup {
        engine::Ref<engine::Renderer> renderer;
        engine::List<engine::Held<engine::Material>> materials;
    };
    using Object = engine::Ref<engine::Sceneling>;

    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnSpawn() override;
    void OnDespawn() override;
    void OnUpdate(float) override;
    void CollectDropoffParts();
    void LoadFire(Object& fire, const engine::AssetLink<engine::Blueprint>& reference, const Object& place,
                  const engine::List<VehicleFireCustomPosition>& children);
    void ShowFires(bool isSmall, bool isLarge);
    void Explode();
    Object CreateBurnedWreck(engine::Vector3 velocity);
    void BecomeDynamicWreck(engine::Vector3 velocity);
    engine::Runlet BurnOut();
    void ApplyBurnedMaterial(const engine::Held<engine::Material>& burned);
    void PushAlongPlayer(const Object& object, float impulse) const;

    bool forceDynamicWreck = false; ///< also when it is no car
    engine::List<AdditionalPart> additionalDropOffParts;
    engine::Held<engine::Blueprint> burnedVehicleBlueprint;
    Object engineFire1, engineFire2; ///< small and large; authored, or made from the references
    Object wreckPosition;            ///< the vehicle's own unless set
    Object tankTower;
    engine::AssetLink<engine::Blueprint> engineFire1_reference, engineFire2_reference;
    Object fire1_position, fire2_position;
    engine::List<VehicleFireCustomPosition> fire1_subParticlesSettings, fire2_subParticlesSettings;
    bool ControlOnlyFires = false;    ///< burns but never explodes
    bool AddForceVehicleBool = false; ///< with `Car`: the wreck is pushed along the player's facing
    bool Car = false;

    engine::Ref<Health> health;
    // Each may be missing
    engine::Ref<BaseUnderwaterTrigger> underwaterTrigger;
    engine::Ref<Deformation> deformation;
    engine::Ref<DestroySceneling> destroyer;
    engine::Ref<engine::AudioSource> audioSource;

    engine::Ref<Explosion> explosion;
    HitData explosionData;
    engine::List<ComponentMemory> componentStatesMemory;
    engine::List<DynamicDropoffPart> dynamicDropoffParts;
    engine::List<MaterialBackup> materialBackup; ///< empty unless it is burned
    engine::List<engine::InstanceLoad> m_FireLoads;
    double fireCooledAt = -1; ///< game time; -1 is never
    bool firesInitialized = false;
    bool isExplosionInitialized = false; ///< the fire stage was evaluated since the last repair
    bool useWreckBlueprint = false;
    bool m_IsExploded = false;
};

}
