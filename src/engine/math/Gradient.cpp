#include "engine/math/Gradient.h"
#include "engine/core/Json.h"
#include "engine/math/Math.h"

namespace engine {
namespace {

template <class Key, class V>
V At(const std::vector<Key>& keys, V Key::* value, float time, bool isStepped, V empty) {
    if (keys.empty()) return empty;
    const auto next =
        std::lower_bound(keys.begin(), keys.end(), time, [](const Key& key, float t) { return key.time < t; });
    if (next == keys.end()) return keys.back().*value;
    if (next == keys.begin() || isStepped) return (*next).*value;
    return Lerp(next[-1].*value, (*next).*value, InverseLerp(next[-1].time, next->time, time));
}

constexpr auto ByTime = [](const auto& a, const auto& b) { return a.time < b.time; };

}

Gradient::Gradient(std::vector<ColorKey> colors, std::vector<OpacityKey> opacities, bool isStepped)
    : m_Colors(std::move(colors)), m_Opacities(std::move(opacities)), m_IsStepped(isStepped) {
    std::stable_sort(m_Colors.begin(), m_Colors.end(), ByTime);
    std::stable_sort(m_Opacities.begin(), m_Opacities.end(), ByTime);
}

Color Gradient::At(float time) const {
    Color color = engine::At(m_Colors, &ColorKey::color, time, m_IsStepped, Color::White);
    color.a = engine::At(m_Opacities, &OpacityKey::opacity, time, m_IsStepped, 1.0f);
    return color;
}

std::string CustomValue<Gradient>::ToText(const Gradient& gradient) {
    JsonWriter json;
    const auto row = [&](std::initializer_list<float> numbers) {
        json.BeginList();
        for (float number : numbers) json.Float(number);
        json.EndList();
    };
    json.BeginList();
    for (const auto& [time, c] : gradient.m_Colors) row({time, c.r, c.g, c.b});
    for (const auto& [time, opacity] : gradient.m_Opacities) row({time, opacity});
    if (gradient.m_IsStepped) json.Text("Steps");
    json.EndList();
    return json.Take();
}

void CustomValue<Gradient>::FromText(Gradient& gradient, std::string_view json) {
    const JsonDocument document{std::string(json)};
    if (!document.Root().IsList()) document.Root().Fail("a gradient is a list of keys");
    std::vector<Gradient::ColorKey> colors;
    std::vector<Gradient::OpacityKey> opacities;
    bool isStepped = false;
    for (Json row : document.Root()) {
        if (row.IsText() && row.Text() == "Steps")
            isStepped = true;
        else if (row.Count() == 4)
            colors.push_back({row[0].Float(), {row[1].Float(), row[2].Float(), row[3].Float()}});
        else if (row.Count() == 2)
            opacities.push_back({row[0].Float(), row[1].Float()});
        else
            row.Fail("a gradient is made of [time, red, green, blue], [time, opacity] and \"Steps\"");
    }
    gradient = Gradient(std::move(colors), std::move(opacities), isStepped);
}

}
