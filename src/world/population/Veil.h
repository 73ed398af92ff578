#pragma once
#include "world/characters/damage/MaterialOverride.h"

namespace App {

/// Draws somebody or something translucent, in its own colours, while it comes or goes.
class Veil {
public:
    /// 0 is invisible, 1 solid.
    void Show(const engine::Ref<engine::Sceneling>& object, float density);
    void Lift() { m_Look.Restore(); }
    /// For one who comes and goes often: showing him later needs no new memory.
    void Prepare(const engine::Ref<engine::Sceneling>& object);

private:
    engine::Held<engine::Material> Translucent(const engine::Held<engine::Material>& own);

    struct Pair {
        engine::Held<engine::Material> own, drawn;
    };
    MaterialOverride m_Look;
    std::vector<Pair> m_Materials; ///< kept for the next time
    size_t m_Used = 0;             ///< that many of them are in use
};

}
