#pragma once
#include "engine/scene/Component.h"

namespace App {

/// On a text or bar at the top centre of the screen. Those that are shown stand below each other in their order,
/// wherever they hang in the tree, and end above the aim.
class TopCentreItem final : public engine::Component {
    ENGINE_TYPE(TopCentreItem)
public:
    static constexpr float Margin = 12, Gap = 6; ///< canvas units

    /// Once a frame. `scale` is the pixels of a canvas unit; `lowest` is where the last one has to end, from the top in
    /// shares of the screen's height.
    static void Arrange(float scale, float lowest);
    /// Where the next one would begin, in pixels from the lower edge.
    static float Bottom() { return s_Bottom; }
    /// Keeps that many canvas units free for what hangs on it.
    void SetRoomBelow(float height) { m_RoomBelow = height; }

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    /// With the gap below it, in canvas units; 0 while nothing on it is shown. Then its plate hides too.
    float NeededHeight() const;

    static inline float s_Bottom = 0;

    int m_Order = 0; ///< the lowest is at the top
    float m_RoomBelow = 0;
    bool m_IsLasting = true; ///< gives way to what is shown for a moment when there is no room for all
};

}
