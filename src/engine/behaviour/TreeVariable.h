#pragma once
#include "engine/core/Records.h"
#include "engine/math/Vector.h"

namespace engine {

/// A task parameter. Content writes a constant (`0.5`) or binds it to a blackboard variable (`"$Speed"`).
/// `T` is float, bool, Vector3 or a Ref; references can only be bound.
template <class T>
struct TreeVariable {
    T value{};    ///< used while it is not bound
    Name binding; ///< empty for a constant
};

template <class T>
struct CustomValue<TreeVariable<T>> {
    /// The kind that a tree must declare for a variable bound to this parameter.
    static constexpr const char* name = std::is_same_v<T, float>     ? "Float"
                                        : std::is_same_v<T, bool>    ? "Bool"
                                        : std::is_same_v<T, Vector3> ? "Vector"
                                                                     : "Object";

    static std::string ToText(const TreeVariable<T>& variable) {
        if (!variable.binding.IsEmpty()) return "\"$" + variable.binding.Text() + "\"";
        if constexpr (detail::IsRef<T>)
            return "null";
        else
            return Records::Store(variable.value);
    }
    static void FromText(TreeVariable<T>& variable, std::string_view text) {
        const JsonDocument document{std::string(text)};
        const Json json = document.Root();
        variable.binding = {};
        if (json.IsText() && json.Text().starts_with('$'))
            variable.binding = json.Text().substr(1);
        else if constexpr (std::is_same_v<T, float>)
            variable.value = json.Float();
        else if constexpr (std::is_same_v<T, bool>)
            variable.value = json.Bool();
        else if constexpr (std::is_same_v<T, Vector3>) {
            if (!json.IsList() || json.Count() != 3) json.Fail("3 numbers or a \"$variable\" should stand here");
            variable.value = {json[0].Float(), json[1].Float(), json[2].Float()};
        } else if (json.Is() != Json::Kind::Null)
            json.Fail("a \"$variable\" should stand here");
    }
};

}
