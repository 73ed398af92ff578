#pragma once
#include "world/characters/damage/MaterialOverride.h"

namespace App {

/// Draws somebody or something translucent, in its own colours, while it comes or goes.
class Veil {
public:
    /// 0 is invisible, 1 solid.
    void Show(const engine::Ref<engine::Sceneling>& object, float density);
    void Lift();

private:
    engine::Held<engine::Material> Translucent(const engine::Held<engine::Material>& own);

    MaterialOverride m_Look;
    std::vector<std::pair<engine::Held<engine::Material>, engine::Held<engine::Material>>> m_Materials; ///< own, drawn
};

}
