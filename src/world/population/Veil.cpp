#include "world/population/Veil.h"

namespace App {

using engine::Held, engine::Material;

void Veil::Show(const engine::Ref<engine::Sceneling>& object, float density) {
    if (density >= 1) return Lift();
    if (!m_Look.IsActive()) {
        m_Materials.clear();
        m_Look.Apply(object, [this](const Held<Material>& own) { return Translucent(own); });
    }
    for (const auto& [own, drawn] : m_Materials) {
        engine::Color color = own->MainColor();
        color.a *= density;
        drawn->SetMainColor(color);
    }
}

void Veil::Lift() {
    m_Look.Restore();
    m_Materials.clear();
}

Held<Material> Veil::Translucent(const Held<Material>& own) {
    constexpr int Queue = 3010;
    if (!own) return own;
    for (const auto& [known, drawn] : m_Materials)
        if (known == own) return drawn;
    const Held<Material> drawn = own->Copy();
    if (own->Queue() < Queue) {
        drawn->SetQueue(Queue);
        drawn->EnableKeyword("HOLLOW");
    }
    drawn->SetState(engine::RenderState{.blend = engine::Blend::Alpha, .writesDepth = false});
    drawn->EnableKeyword("CUTOUT", false);
    return m_Materials.emplace_back(own, drawn).second;
}

}
