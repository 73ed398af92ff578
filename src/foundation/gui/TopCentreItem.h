#pragma once
#include "engine/scene/Component.h"

namespace App {

/// On what stands in the upper corners of the screen. The items of the top centre keep clear of it while it is shown.
class TopCornerItem final : public engine::Component {
    ENGINE_TYPE(TopCornerItem)
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
};

/// On a text or bar at the top centre of the screen. Those that are shown stand below each other in their order,
/// wherever they hang in the tree.
class TopCentreItem final : public engine::Component {
    ENGINE_TYPE(TopCentreItem)
public:
    static constexpr float Margin = 12, Gap = 6; ///< canvas units

    /// Once a frame. `scale` is the pixels of a canvas unit.
    static void Arrange(float scale);

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    /// With the gap below it, in canvas units; 0 while nothing on it is shown. Then its plate hides too.
    float NeededHeight() const;

    int m_Order = 0; ///< the lowest is at the top
};

}
