#pragma once
#include "engine/math/Math.h"
#include "engine/scene/Component.h"

namespace engine {

/// A box that nothing is seen through, such as the inside of a house. Cameras skip the renderers that lie wholly behind
/// occluders, so the box must not reach beyond the opaque geometry it stands for.
class Occluder final : public Builtin {
    ENGINE_TYPE(Occluder)
public:
    bool RunsOnDisplay() const override { return true; }
    static std::span<Occluder* const> All();

    Bounds LocalBounds() const { return Bounds::Around(m_Center, m_Size); }
    void SetSize(Vector3 size) { m_Size = size; }

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnMarkedDestroyed() override { Occluder::OnObjectDisabled(); }

    Vector3 m_Center, m_Size = Vector3::One; ///< in the object's space
};

}
