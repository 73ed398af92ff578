/*
 * Holds the takeover logic that piloted walkers share and leaves two decisions to subclasses: how
 * the movement controller is switched, and which component of the owner is its driver. Whether the
 * walker is in use follows from Owner alone, so no second flag has to be kept in step with it.
 */
#pragma once
#include "world/combat/guns/GunIKMappingController.h"
#include "world/vehicles/VehicleManagerBase.h"
#include "world/vehicles/heavy/Walker.h"
#include "world/vehicles/transforming/TransformableObject.h"

namespace engine {
class AudioSource;
}

namespace App {

class CabinDriver;

/// The sounds of a robot or a ridden animal.
class TransformerSounds final : public engine::Component {
    ENGINE_TYPE(TransformerSounds)
public:
    engine::Ref<engine::AudioSource> Engine, FootSteps, Effects, Idle;
    AudioClips FootStepClips;
    engine::Held<engine::AudioClip> EnterVehicleAudioClip, ExitVehicleAudioClip; ///< may be missing
};

/// Hands a robot or an animal to its pilot, also as one form of a transformable vehicle.
class WalkerManager : public VehicleManagerBase, public ITransformableObjectInitializer {
    ENGINE_TYPE(WalkerManager)
public:
    using Object = engine::Ref<engine::Sceneling>;
    using VehicleManagerBase::Initialize;

    bool IsActive() const override { return bool(Owner); }
    void Activate(const Object& owner, bool isEnterInTransform);
    void Deactivate(bool isExitInTransform);
    /// A transformation out of this form is playing.
    bool IsMorphing() const { return m_IsMorphing; }

    engine::Ref<App::TransformableObject> TransformableObject() const override;
    void Initialize(const Object& owner, const engine::Ref<VehicleComponents>& hub) override;
    // Doesn't take the walker over itself: it only passes the hub to the owner's driver and
    // activates that driver.
    void Activate(const Object& owner, const engine::Ref<VehicleComponents>& hub,
                  const TransformableSettings&) override;

    // Set by Activate and emptied by Deactivate. Writing to it elsewhere changes what IsActive
    // returns without switching the controller or the sounds.
    Object Owner;

protected:
    virtual void SetControllerActive(bool isActive) = 0;
    virtual engine::Ref<CabinDriver> DriverOf(const Object& owner) const = 0;

    engine::List<AttackButtonMappingInfo> m_WeaponButtonMappingInfos;

private:
    const AttackButtonMappingInfo* FindPressedFireButton_Internal() const override;
    const engine::List<AttackButtonMappingInfo>* GetWeaponButtonMappingInfos_Internal() const override {
        return &m_WeaponButtonMappingInfos;
    }
    void OnPlayTransformEffect(const std::string& vehicleID);
    void OnPlayEffectEnd();

    // Set when the transform effect starts; cleared by the next takeover or by Deactivate.
    bool m_IsMorphing = false;
};

}
