#pragma once
#include "engine/scene/Component.h"

namespace App {

/// On a text or bar at the top centre of the screen. Those that are shown stand below each other in their order,
/// wherever they hang in the tree, and end above the aim. Gauges are always shown; of the banners only one is at a
/// time.
class TopCentreItem final : public engine::Component {
    ENGINE_TYPE(TopCentreItem)
public:
    static constexpr float Margin = 12, Gap = 6; ///< canvas units

    /// Once a frame. `scale` is the pixels of a canvas unit; `lowest` is where the last one has to end, from the top in
    /// shares of the screen's height.
    static void Arrange(float scale, float lowest);
    /// Where the next one would begin, in pixels from the lower edge.
    static float Bottom() { return s_Bottom; }
    /// A more important banner is in its place. Whoever shows it for some seconds does not count these.
    bool IsOutranked() const { return m_IsOutranked; }
    /// Such as a task whose time runs out.
    void SetIsGauge(bool isGauge) { m_IsGauge = isGauge; }
    /// Keeps that many canvas units free for what hangs on it.
    void SetRoomBelow(float height) { m_RoomBelow = height; }

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    /// With the gap below it, in canvas units; 0 while nothing on it is shown. Then its plate hides too.
    float NeededHeight() const;
    static void ChooseBanner();

    static inline float s_Bottom = 0;

    int m_Order = 0; ///< the lowest is at the top
    int m_Rank = 0;  ///< of a banner: the highest is shown; 0 for gauges
    float m_RoomBelow = 0;
    bool m_IsGauge = false, m_IsOutranked = false;
    bool m_IsLasting = true; ///< gives way to what is shown for a moment when there is no room for all
};

}
