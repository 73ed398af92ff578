#pragma once
#include "engine/scene/Component.h"

namespace App {

/// A lamp in the baked lighting.
class VoxelLight final : public engine::Component {
    ENGINE_TYPE(VoxelLight)
public:
    float m_strenght = 1;
    engine::Color m_color = engine::Color::White;
    /// After a change: tells the lighting.
    void UpdateData();
};

}
