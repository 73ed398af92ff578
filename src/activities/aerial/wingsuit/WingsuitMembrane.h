#pragma once
#include "engine/animation/Skeleton.h"
#include "engine/math/Math.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

namespace engine {
class Animator;
class Material;
}

namespace App::AerialMinigames::Wingsuit {

/// The cloth of a wingsuit between the arms, the body and the legs of the figure above it.
class WingsuitMembrane final : public engine::Component {
    ENGINE_TYPE(WingsuitMembrane)
public:
    /// Sews one on.
    static engine::Ref<WingsuitMembrane> Create(const engine::Ref<engine::Animator>& figure,
                                                const engine::Held<engine::Material>& cloth);
    void SetColor(engine::Color color) { m_Color = color; }

private:
    void OnLateFrame(float) override;
    engine::Vector3 At(engine::HumanBone bone) const;

    engine::Ref<engine::Animator> m_Figure;
    engine::Held<engine::Mesh> m_Mesh;
    engine::Color m_Color = engine::Color::White;
};

}
