#pragma once
#include "engine/math/Shapes.h"
#include "engine/scene/Component.h"

namespace App {

/// On an object of the interface below which all moves with the world: cards and buttons do not count there.
class FloatingItem final : public engine::Component {
    ENGINE_TYPE(FloatingItem)
public:
    bool IsMarker() const { return m_IsMarker; }

private:
    bool m_IsMarker = false; ///< less important things keep clear of it
};

/// Where buttons, cards and texts lie on the screen now, for what floats over the world and has to stay legible. All in
/// pixels from the lower left.
struct OccupiedPlaces {
    /// The shortest way on which a rectangle gets clear of them and of `others`, within the screen. None that is longer
    /// than `reach`.
    static std::optional<engine::Vector2> WayOut(const engine::Rect& rect, float reach,
                                                 std::span<const engine::Rect> others = {});
    static std::span<const engine::Rect> Markers();
};

}
