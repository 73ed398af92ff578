#pragma once
#include "foundation/app/BaseBehaviour.h"
#include "world/characters/damage/HitData.h"
#include "world/characters/damage/IHitZoneOwner.h"

namespace engine {
class Body;
class Collider;
enum class HumanBone : uint8_t;
}

namespace App {

class DropOff;
class FragmentablePart;
enum class SurfaceType : int32_t;

/// Makes the collider on its object vulnerable: colliders without one are not hurt by weapons.
class HitZone : public BaseBehaviour {
    ENGINE_TYPE(HitZone)
public:
    using HitDelegate = std::function<bool(const engine::Ref<HitZone>&, const HitData&)>;

    void Initialize(const engine::Ref<IHitZoneOwner>& owner, SurfaceType surface, HitDelegate hit);
    /// Whether it was handled: else the weapon shows its impact itself.
    bool Hit(const HitData& data);

    SurfaceType Surface() const { return m_Surface; }
    const engine::Ref<engine::Collider>& Collider() const { return m_Collider; } ///< these two may be missing
    const engine::Ref<engine::Body>& Rigidbody() const { return m_Rigidbody; }
    const engine::Ref<IHitZoneOwner>& Owner() const { return m_Owner; }

protected:
    virtual void OnInitialize(const engine::Ref<IHitZoneOwner>&) {}
    virtual void OnSuccessfulHit(const HitData&) {}

private:
    bool m_IsStandalone = false; ///< works without a manager
    bool m_SurfaceOverride = false;
    SurfaceType m_CustomSurface{}; ///< overrides the manager's
    SurfaceType m_Surface{};
    engine::Ref<engine::Collider> m_Collider;
    engine::Ref<engine::Body> m_Rigidbody;
    engine::Ref<IHitZoneOwner> m_Owner;
    HitDelegate m_Hit;
};

class BodyPartHitZone final : public HitZone {
    ENGINE_TYPE(BodyPartHitZone)
public:
    BodyPartHitZone();
    engine::HumanBone Bone; ///< `LastBone` is none
};

class VehicleHitZone : public HitZone {
    ENGINE_TYPE(VehicleHitZone)
};

/// On a part that can fall off: then it neither protects nor damages the vehicle.
class DropOffVehicleHitZone final : public VehicleHitZone {
    ENGINE_TYPE(DropOffVehicleHitZone)
public:
    const engine::Ref<App::DropOff>& DropOff() const { return m_DropOff; }
    bool IsDroppedOff() const;

private:
    engine::Ref<App::DropOff> m_DropOff;
};

/// On a part that can shatter.
class FragmentableHitZone final : public HitZone {
    ENGINE_TYPE(FragmentableHitZone)
public:
    const engine::Ref<App::FragmentablePart>& FragmentablePart() const { return m_FragmentablePart; }

private:
    void OnInitialize(const engine::Ref<IHitZoneOwner>& owner) override;
    void OnSuccessfulHit(const HitData& data) override;

    engine::Ref<App::FragmentablePart> m_FragmentablePart;
};

}
