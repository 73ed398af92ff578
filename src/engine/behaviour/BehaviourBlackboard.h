#pragma once
#include "engine/core/Name.h"
#include "engine/core/Payload.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace engine {

/// The named variables that an object's behaviour trees and the code around them share: floats, bools, vectors and
/// object references. A variable may be written before any tree declares it.
class BehaviourBlackboard final : public Component {
    ENGINE_TYPE(BehaviourBlackboard)
public:
    using Value = std::variant<Payload, Vector3>;

    void SetVariableValue(Name name, Value value) {
        if (Value* old = const_cast<Value*>(Find(name)))
            *old = std::move(value);
        else
            m_Values.emplace_back(name, std::move(value));
    }

    template <class T>
    void Set(Name name, const T& value) {
        if constexpr (std::is_same_v<T, Vector3>)
            SetVariableValue(name, value);
        else
            SetVariableValue(name, Payload(value));
    }
    /// `T` is float, bool, Vector3 or a Ref. Zero or empty when the variable is unset or of another kind.
    template <class T>
    T Get(Name name) const {
        T result{};
        if (const Value* value = Find(name)) Read(*value, result);
        return result;
    }

private:
    void OnObjectCreated() override {
        constexpr int Usual = 16; // many are written for the first time in the middle of the play
        m_Values.reserve(Usual);
    }

    const Value* Find(Name name) const {
        const auto found = std::ranges::find(m_Values, name, &std::pair<Name, Value>::first);
        return found == m_Values.end() ? nullptr : &found->second;
    }
    static void Read(const Value& value, Vector3& result) {
        if (const auto* vector = std::get_if<Vector3>(&value)) result = *vector;
    }
    template <class T>
    static void Read(const Value& value, Ref<T>& result) {
        if (const auto* payload = std::get_if<Payload>(&value)) result = payload->As<T>();
    }
    template <class T>
    static void Read(const Value& value, T& result) {
        if (const auto* payload = std::get_if<Payload>(&value)) result = payload->ValueOr(T());
    }

    std::vector<std::pair<Name, Value>> m_Values; ///< too few for a map
};

}
