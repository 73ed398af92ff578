#pragma once
#include "engine/scene/Component.h"
#include "foundation/records/DamageTypes.h"
#include "world/vehicles/IVehicleComponent.h"
#include "world/vehicles/damage/IDeformable.h"

namespace engine {
class Body;
class BoxCollider;
class MeshRenderer;
class Wheel;
}

namespace App {

class CrumpleMesh;
class DeformationController;
class DropOff;
class FragmentablePart;
class Health;

/// Kills the occupants of a crushed or exploding vehicle.
class CharactersInVehicle final : public engine::Component {
    ENGINE_TYPE(CharactersInVehicle)
public:
    void Kill() { Kill(FindVehicle()); }
    /// Also those who are just getting in or out.
    static void Kill(const engine::Ref<VehicleComponents>& vehicle);
    void KickOffDriver();
    void KickOffPassenger();

private:
    engine::Ref<VehicleComponents> FindVehicle() const;
};

/// What crashes do to a vehicle as a whole; there is one variant for each quality.
class VehicleDeformationBase : public engine::Component, public IRepairable, public IDeformable {
    ENGINE_TYPE(VehicleDeformationBase)
public:
    void Initialize(const engine::Ref<VehicleComponents>& vehicle) final;
    void Deinitialize() final;
    void Repair() final {
        if (isInitialized) OnRepair();
    }
    /// Switches the door handles.
    void EnableDoors(bool enable);
    /// Reserves the driver's door for nobody.
    void LockTheDoor();

protected:
    virtual void OnInitialize() {}
    virtual void OnDeinitialize() {}
    virtual void OnRepair() {}

    engine::Ref<VehicleComponents> vehicleComponents; ///< missing on wrecks
    engine::Ref<CharactersInVehicle> charactersInVehicle;
    engine::Ref<Health> health;
    bool isWreck = false;
    bool isTankCollision = false;
    bool isMediumCollision = false;
    bool isInitialized = false;
};

/// Turns dents into lost hit points, and throws the driver out or drops a wheel when the body is crushed there.
class Deformation final : public VehicleDeformationBase {
    ENGINE_TYPE(Deformation)
public:
    /// A tank rolls over it. Only the first call counts until it is repaired.
    void Crash(bool destroyWheels);
    void Explode(engine::Vector3 centerOfExplosion);
    void DestroyWheels(bool onlyColiders);
    static void WheelOff(const engine::Ref<engine::Sceneling>& wheel, const engine::Ref<engine::Wheel>& wheelCollider);
    void ActivateAllGlass(bool activate);
    void SetWheelDropLimit(float metres) { m_WheelDropLimit = metres; }

    // For content and tools
    static void FlatCollider(const engine::Ref<engine::BoxCollider>& collider, float sizeY);
    static void FlatColliderProgressively(const engine::Ref<engine::BoxCollider>& collider);
    static float GetVolume(engine::Vector3 vector3) { return vector3.x * vector3.y * vector3.z; }
    /// Onto the forward line of the target.
    static engine::Vector3 ProjectPoint(const engine::Ref<engine::Sceneling>& target, engine::Vector3 aPoint);

private:
    /// A vertex of the body that is watched.
    struct Anchor {
        int index = -1;
        engine::Vector3 origin; ///< undeformed, in the mesh's space
    };
    struct DeformationData {
        engine::Ref<CrumpleMesh> crumpleMesh;
        float colliderVolume = 0; ///< cubic metres
    };
    struct ColliderBackup {
        engine::Ref<engine::BoxCollider> collider;
        engine::Vector3 center, size;
    };

    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnRepair() override;
    void OnContactEnter(const engine::Contact& contact) override;
    void CollectColliders();
    void CreateAnchors();
    Anchor CreateAnchor(engine::Vector3 point, const std::string& name) const;
    float Displacement(const Anchor& anchor) const;
    void OnDeform(const engine::Ref<CrumpleMesh>& mesh);
    void EvaluateDamage();
    void KickOutDriver();
    void FlatColliders();

    bool applyToHealth = true; ///< recomputed at every dent: only a driven vehicle loses hit points
    float healthSensitivity = 1;
    engine::Ref<engine::Sceneling> body; ///< its mesh carries the anchors
    engine::List<engine::Ref<engine::Sceneling>> wheels;
    engine::List<engine::Ref<engine::Wheel>> wheelColliders; ///< parallel to `wheels`
    float sitPointAnchorOffset = 1;                          ///< metres ahead of the seat
    float sitPointKickOutSensitivity = 0.1f;                 ///< metres that the seat anchor may move
    engine::List<engine::Ref<DropOff>> kickOutRelated;       ///< fall off when the driver is thrown out
    engine::Ref<FragmentablePart> windshield;                ///< may be missing
    bool canDebug = false;
    float lateDamageDelay = 0.3f;    ///< seconds from the last dent to the evaluation
    float damageCoeficient = 0.065f; ///< bending of a fully damaged part

    engine::Ref<DeformationController> deformationController;
    engine::Ref<engine::Body> m_Rigidbody;
    engine::Ref<engine::MeshRenderer> bodyRenderer;
    engine::List<DeformationData> deformationsData;
    engine::List<ColliderBackup> collidersBackup;
    engine::List<float> wheelRadiuses;
    engine::List<Anchor> m_WheelAnchors;
    float m_WheelDropLimit = 1; ///< metres that a wheel's anchor may move
    Anchor m_SeatAnchor;
    float mainColliderVolume = 0;        ///< cubic metres
    float lastTotalDamagePercentage = 0; ///< share of the hit points that the dents so far are worth
    engine::Vector3 velocityBeforeLastDamage;
    engine::CallHandle m_Evaluation;
    bool isKickedOut = false;
    bool isTankSquashAreaCollision = false;
};

/// For low quality: no mesh work; what is run over is scaled flat.
class DeformationLowQuality final : public VehicleDeformationBase {
    ENGINE_TYPE(DeformationLowQuality)
private:
    void OnInitialize() override { localScaleBackup = Sceneling()->LocalScale(); }
    void OnRepair() override;
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;
    engine::Runlet SquashLater(DamageTypes damageType);

    float yScaleSquashed = 0.5f;
    engine::Vector3 localScaleBackup = engine::Vector3::One;
};

}
