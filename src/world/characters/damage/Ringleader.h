#pragma once
#include "engine/scene/Component.h"

namespace App {

enum class DamageTypes : int32_t;

/// Leads a gang. One power costs him a third of his health at most, so that he is still there to fight for himself. The
/// hero's dogs have it, too: they stand where his powers strike.
class Ringleader final : public engine::Component {
    ENGINE_TYPE(Ringleader)
public:
    /// What is left of the damage, if he has so many hit points in all.
    float Bear(float damage, DamageTypes kind, float maxHealth);

private:
    int m_BoastID = 0;       ///< the text with which he gets up; 0 for none
    double m_Struck = -1000; ///< game time
    float m_Borne = 0;       ///< hit points since then
};

}
