#pragma once
#include "world/characters/damage/MaterialOverride.h"

namespace App {

/// Draws somebody or something translucent, in its own colours, while it comes or goes.
class Veil {
public:
    /// 0 is invisible, 1 solid.
    void Show(const engine::Ref<engine::Sceneling>& object, float density);
    void Lift() { m_Look.Restore(); }
    /// Seconds in which somebody comes into view so many metres from the eye. Nobody notices what slowly appears in the
    /// distance; near by one would see through him for too long.
    static float ArrivalTime(float distance) { return engine::Lerp(0.8f, 3, engine::InverseLerp(20, 40, distance)); }
    /// Seconds in which a body or a wreck fades before it is taken away.
    static constexpr float DepartureTime = 3;
    /// Ends its fires; the smoke that is in the air drifts away.
    static void Extinguish(const engine::Ref<engine::Sceneling>& object);
    /// For one who comes and goes often: showing him later needs no new memory.
    void Prepare(const engine::Ref<engine::Sceneling>& object);

private:
    engine::Held<engine::Material> Translucent(const engine::Held<engine::Material>& given);

    struct Pair {
        engine::Held<engine::Material> own, drawn;
    };
    MaterialOverride m_Look;
    std::vector<Pair> m_Materials; ///< kept for the next time
    size_t m_Used = 0;             ///< that many of them are in use
};

}
