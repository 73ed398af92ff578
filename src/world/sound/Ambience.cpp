#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/physics/Collider.h"
#include "foundation/settings/catalogues/VehicleSettings.h"

namespace App {
namespace {

/// The ambient sound of an area: the source beside it fades in while the listener is in its places.
class Ambience final : public engine::Component {
    ENGINE_TYPE(Ambience)

    void OnFrame(float deltaTime) override {
        const auto listener = engine::AudioListener::Active();
        if (!listener) return;
        const bool isIn = m_IsElsewhere != Contains(listener->Sceneling()->Position());
        const auto source = FindComponent<engine::AudioSource>();
        source->SetVolume(
            engine::MoveTowards(source->Volume(), isIn ? m_Volume : 0, m_Volume * deltaTime / m_FadeTime));
        if (m_Cutoff <= 0) return;
        const auto muffler = listener->Sceneling()->FindOrAdd<engine::AudioLowPass>();
        muffler->m_Cutoff = m_Cutoff;
        muffler->SetEnabled(isIn);
    }

    bool Contains(engine::Vector3 place) const {
        const engine::Vector3 fromHere = place - Sceneling()->Position();
        return engine::Bounds::Around({}, m_Size).Contains(fromHere) ||
               std::ranges::any_of(m_Boxes, [&](const auto& box) { return box.Bounds().Contains(fromHere); }) ||
               std::ranges::any_of(
                   m_Places, [&](const auto& collider) { return collider && collider->WorldBounds().Contains(place); });
    }

    engine::Vector3 m_Size;                               ///< metres around its object, along the axes of the world
    engine::List<BoxSettings> m_Boxes;                    ///< more of them, placed from its object
    engine::List<engine::Ref<engine::Collider>> m_Places; ///< and more, such as waters
    bool m_IsElsewhere = false;                           ///< outside of all these instead
    float m_Volume = 0.5f;                                ///< at its loudest
    float m_FadeTime = 2;                                 ///< seconds
    float m_Cutoff = 0; ///< hertz; above 0 it muffles all that is heard there, as water does
};

}
}

ENGINE_DESCRIBE(App::Ambience) {
    ENGINE_FIELD(m_Size);
    ENGINE_FIELD(m_Boxes);
    ENGINE_FIELD(m_Places);
    ENGINE_FIELD(m_IsElsewhere);
    ENGINE_FIELD(m_Volume);
    ENGINE_FIELD(m_FadeTime);
    ENGINE_FIELD(m_Cutoff);
}
