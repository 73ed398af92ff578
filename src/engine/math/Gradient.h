#pragma once
#include "engine/math/Vector.h"

namespace engine {

template <class T>
struct CustomValue;

/// A colour over 0..1; colour and opacity have keys of their own. An empty one is white.
/// Content writes rows [time, red, green, blue] and [time, opacity], and "Steps" where colours do not blend.
class Gradient {
public:
    struct ColorKey {
        float time;
        Color color;
    };
    struct OpacityKey {
        float time, opacity;
    };

    Gradient() = default;
    Gradient(std::vector<ColorKey> colors, std::vector<OpacityKey> opacities = {}, bool isStepped = false);

    Color At(float time) const;

private:
    friend CustomValue<Gradient>;
    std::vector<ColorKey> m_Colors;      ///< by time; their opacity is not used
    std::vector<OpacityKey> m_Opacities; ///< by time
    bool m_IsStepped = false;            ///< no blending: each key's colour extends back to the previous key
};

template <>
struct CustomValue<Gradient> {
    static constexpr const char* name = "gradient";
    static std::string ToText(const Gradient& gradient);
    static void FromText(Gradient& gradient, std::string_view json);
};

}
