#include "engine/math/Gradient.h"
#include "engine/core/Error.h"
#include "engine/math/Authored.h"
#include "engine/math/Math.h"

namespace engine {
namespace {

template <class Key, class V>
V At(const std::vector<Key>& keys, V Key::*value, float time, bool isStepped, V empty) {
    if (keys.empty()) return empty;
    const auto next = std::lower_bound(keys.begin(), keys.end(), time, [](const Key& key, float t) { return key.time < t; });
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
    std::vector<detail::Row> rows;
    for (const auto& [time, c] : gradient.m_Colors) rows.push_back({{}, {time, c.r, c.g, c.b}});
    for (const auto& [time, opacity] : gradient.m_Opacities) rows.push_back({{}, {time, opacity}});
    if (gradient.m_IsStepped) rows.push_back({"Steps"});
    return detail::WriteRows(rows);
}

void CustomValue<Gradient>::FromText(Gradient& gradient, std::string_view json) {
    std::vector<Gradient::ColorKey> colors;
    std::vector<Gradient::OpacityKey> opacities;
    bool isStepped = false;
    for (const detail::Row& row : detail::ReadRows(json)) {
        const auto& n = row.numbers;
        if (std::any_of(n.begin(), n.end(), [](float v) { return !std::isfinite(v); })) Raise("a gradient has no null");
        if (row.word == "Steps") isStepped = true;
        else if (n.size() == 4) colors.push_back({n[0], {n[1], n[2], n[3]}});
        else if (n.size() == 2) opacities.push_back({n[0], n[1]});
        else Raise("a gradient is made of [time, red, green, blue], [time, opacity] and \"Steps\"");
    }
    gradient = Gradient(std::move(colors), std::move(opacities), isStepped);
}

}
