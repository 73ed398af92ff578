#pragma once
#include "engine/assets/Assets.h"
#include "engine/audio/AudioClip.h"
#include "engine/math/Rotation.h"
#include "foundation/records/VehicleType.h"
#include "world/vehicles/VehicleComponent.h"

namespace engine {
class Blueprint;
}

namespace App {

class TransformableObjectSpawnManager;
class TransitionEffectBase;

/// One form that a vehicle can turn into.
struct TransformableSettings {
    ENGINE_RECORD(TransformableSettings)
    std::string m_VehicleID;
    engine::AssetLink<engine::Blueprint> m_TransitionEffect; ///< a `TransitionEffectBase`; may be unset
};

struct TransformableObjectData {
    ENGINE_RECORD(TransformableObjectData)
    engine::List<TransformableSettings> m_AvailableSettings;
};

struct TransformationSound {
    ENGINE_RECORD(TransformationSound)
    engine::Held<engine::AudioClip> m_AudioClip; ///< may be missing
};

/// Tells the instances of transformable vehicles apart; 0 is none.
using TransformableID = uint64_t;

/// Turns its vehicle into one of a list of others. Each form is a vehicle of its own, hidden while it is not in use.
class TransformableObject : public VehicleComponent {
    ENGINE_TYPE(TransformableObject)
public:
    using VehicleComponent::Initialize;
    /// Each time a pilot takes the vehicle. The first callback hides this form, the second unseats him.
    void Initialize(std::function<void(const std::string& vehicleID)> onPlayEffect, std::function<void()> onEffectEnd,
                    const engine::Ref<App::VehicleComponents>& hub, const engine::Ref<engine::Sceneling>& owner);
    /// Refused while one runs, and for a form that cannot be had.
    void Switch(const std::string& vehicleID);
    /// Both are false while a transformation runs; the first also until all forms are spawned.
    bool IsAvailableTransformableObjects() const;
    bool IsAvailableExitVehicle() const { return !m_IsTransformable || m_CanShowTransformableButtons; }
    bool IsTransformable() const { return m_IsTransformable; }
    void SetIsTransformable(bool isTransformable) { m_IsTransformable = isTransformable; }
    TransformableID ID() const { return m_ID; }
    const engine::Ref<App::VehicleComponents>& VehicleComponents() const { return vehicle; }
    /// Of its vehicle's settings; empty once that is released.
    std::string VehicleID() const;

    TransformableObjectData m_TransformableObjectData;

protected:
    /// Whether the switch has started.
    virtual bool Switch_Internal(const std::string& vehicleID);
    /// Asked when the effect has played; a refusal brings this form back.
    virtual bool CanSwitch() const;
    virtual void ResetState() { m_ToVehicleID.clear(); }

private:
    void OnInitialize() override;
    void OnDespawn() override;
    bool TryPlayEffect(const TransformableSettings& target);
    engine::Ref<TransitionEffectBase> FindAndInstanceTransitionEffect(const TransformableSettings& target);
    void OnPlayEffectEnd(engine::Vector3 position);
    void TrySwitch();
    void ExecuteSwitch();

    bool m_IsTransformable = false;
    TransformationSound m_TransformationSound;

    engine::Ref<TransformableObjectSpawnManager> m_TransformableObjectManager;
    engine::Ref<engine::Sceneling> m_Owner; ///< the pilot
    std::function<void(const std::string&)> m_OnPlayEffect;
    std::function<void()> m_OnPlayEffectEnd;
    engine::Ref<TransitionEffectBase> m_InstancedTransitionEffect;
    std::string m_ToVehicleID; ///< empty when idle
    engine::Vector3 m_InitPosition;
    engine::Quaternion m_InitRotation;
    bool m_CanShowTransformableButtons = true;
    TransformableID m_ID = 0;
};

/// Seats the pilot in a form of one kind: that kind's manager, or the pilot's driver.
class ITransformableObjectInitializer {
public:
    virtual ~ITransformableObjectInitializer() = default;
    virtual VehicleType DriverType() const = 0;
    virtual engine::Ref<App::TransformableObject> TransformableObject() const = 0;
    virtual void Initialize(const engine::Ref<engine::Sceneling>& owner,
                            const engine::Ref<VehicleComponents>& vehicle) = 0;
    /// `source` is empty when the form that he comes from is not in its own list.
    virtual void Activate(const engine::Ref<engine::Sceneling>& owner, const engine::Ref<VehicleComponents>& vehicle,
                          const TransformableSettings& source) = 0;
};

enum class TransformableObjectType : int32_t { Transformer = 1, Car = 2, Animal = 3 };

struct VehicleTypeExt {
    static constexpr TransformableObjectType Convert(VehicleType type) {
        return type == VehicleType::Animal        ? TransformableObjectType::Animal
               : type == VehicleType::Transformer ? TransformableObjectType::Transformer
                                                  : TransformableObjectType::Car;
    }
};

}
