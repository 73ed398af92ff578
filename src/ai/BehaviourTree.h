#pragma once
#include "app/ConstantName.h"
#include "engine/core/Map.h"
#include "engine/core/Payload.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace App {

/// The variables of a behaviour tree, by their names in content.
class BehaviourBlackboard final : public engine::Component {
    ENGINE_TYPE(BehaviourBlackboard)
public:
    using Value = std::variant<engine::Payload, engine::Vector3>;

    void SetVariableValue(engine::Name name, Value value) { m_Values.Set(name, std::move(value)); }
    /// Nothing, or zero, where the variable is unset or of another kind.
    template <class T>
    T GetVariableValue(engine::Name name) const {
        const Value* value = m_Values.Find(name);
        const T* found = value ? std::get_if<T>(value) : nullptr;
        return found ? *found : T();
    }

private:
    engine::Map<engine::Name, Value> m_Values;
};

/// Runs the tree that is somebody's mind.
class BehaviourTreeOwner final : public engine::Component {
    ENGINE_TYPE(BehaviourTreeOwner)
public:
    void SendEvent(engine::Name event);
};

struct BTBlackboardVariables {
    static inline constinit const ConstantName Destination{"Destination"}, MyVehicle{"MyVehicle"},
        PassengerVehicle{"PassengerVehicle"}, VictimToInspect{"VictimToInspect"}, FearPosition{"FearPosition"},
        IdleTime{"IdleTime"}, CrouchTime{"CrouchTime"}, Wait{"Wait"}, Speed{"Speed"}, Despawn{"Despawn"},
        TargetVehicle{"TargetVehicle"};
};

struct BTEvents {
    static inline constinit const ConstantName TargetChanged{"TargetChanged"}, FearTriggered{"FearTriggered"};
};

}
