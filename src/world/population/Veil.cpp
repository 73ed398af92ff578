/*
 * Swaps an object's materials for translucent copies while its density is below 1, and keeps the
 * copies for the next time. `Show` puts them on once, through `Translucent`, and from then on only
 * changes their alpha. While they are being collected, the first `m_Used` pairs are those met so
 * far and the rest are left from last time.
 */
#include "world/population/Veil.h"
#include "engine/effects/Particles.h"
#include "engine/render/Drawing.h"

namespace App {

using engine::Held, engine::Material;

void Veil::Show(const engine::Ref<engine::Sceneling>& object, float density) {
    if (density >= 1) return Lift();
    if (!m_Look.IsActive()) {
        m_Used = 0;
        m_Look.Apply(object, [this](const Held<Material>& own) { return Translucent(own); });
        // Leftovers belong to materials no longer worn: of five pairs with three used, the last
        // two go.
        m_Materials.resize(m_Used);
    }
    for (const auto& [own, drawn] : m_Materials) {
        // Starts from the own colour each time, so repeated calls do not add up: alpha 0.8 at
        // density 0.5 gives 0.4.
        engine::Color color = own->MainColor();
        color.a *= density;
        drawn->SetMainColor(color);
    }
}

void Veil::Extinguish(const engine::Ref<engine::Sceneling>& object) {
    engine::List<engine::Ref<engine::Particles>> fumes;
    object->FindAllInChildren(fumes);
    for (const auto& one : fumes) one->Stop(false);
}

void Veil::Prepare(const engine::Ref<engine::Sceneling>& object) {
    Show(object, 0);
    Lift();
}

Held<Material> Veil::Translucent(const Held<Material>& given) {
    constexpr int Queue = 3010;
    const Held<Material>& own = given ? given : engine::Drawing::DefaultMaterial(); // as the coarse figures wear
    const auto known = std::ranges::find(m_Materials, own, &Pair::own);
    const size_t place = size_t(known - m_Materials.begin());
    // Parts that wear the same material share one copy.
    if (place < m_Used) return known->drawn;
    if (known != m_Materials.end()) {
        known->drawn->Values() = own->Values(); // its glow changes with the hour
        std::swap(*known, m_Materials[m_Used]);
        return m_Materials[m_Used++].drawn;
    }
    const Held<Material> drawn = own->Copy();
    if (own->Queue() < Queue) {
        drawn->SetQueue(Queue);
        drawn->EnableKeyword("HOLLOW");
    }
    const engine::RenderState state = own->State() ? *own->State() : own->Shader()->StateOf(0);
    if (state.blend == engine::Blend::Opaque) // others, such as light, keep theirs
        drawn->SetState(engine::RenderState{.blend = engine::Blend::Alpha, .writesDepth = false});
    drawn->EnableKeyword("CUTOUT", false);
    // Goes in before the leftovers, which keeps the used pairs together at the front.
    m_Materials.insert(m_Materials.begin() + std::ptrdiff_t(m_Used++), {own, drawn});
    return drawn;
}

}
