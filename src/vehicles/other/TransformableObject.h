#pragma once
#include "engine/scene/Component.h"

namespace App {

class VehicleComponents;

struct TransformableSettings {
    ENGINE_RECORD(TransformableSettings)
    std::string m_VehicleID;
};

struct TransformableObjectData {
    ENGINE_RECORD(TransformableObjectData)
    engine::List<TransformableSettings> m_AvailableSettings;
};

/// Turns its vehicle into one of a list of others.
class TransformableObject final : public engine::Component {
    ENGINE_TYPE(TransformableObject)
public:
    void Initialize(std::function<void(const std::string& vehicleID)> onPlayEffect, std::function<void()> onEffectEnd,
                    const engine::Ref<VehicleComponents>& vehicle, const engine::Ref<engine::Sceneling>& owner);
    void Switch(const std::string& vehicleID);
    /// Both are false while a transformation runs.
    bool IsAvailableTransformableObjects() const;
    bool IsAvailableExitVehicle() const;

    TransformableObjectData m_TransformableObjectData;
};

/// A driver that can stay seated while its vehicle changes form.
class ITransformableObjectInitializer {
public:
    virtual ~ITransformableObjectInitializer() = default;
    virtual engine::Ref<App::TransformableObject> TransformableObject() const = 0;
    virtual void Initialize(const engine::Ref<engine::Sceneling>& owner,
                            const engine::Ref<VehicleComponents>& vehicle) = 0;
    virtual void Activate(const engine::Ref<engine::Sceneling>& owner, const engine::Ref<VehicleComponents>& vehicle,
                          const TransformableSettings& source) = 0;
};

}
