#pragma once
#include "engine/scene/Component.h"

namespace App {

enum class DamageTypes : int32_t;

/// On the hero: a chain of explosions leaves him seconds to get away.
class LastChance final : public engine::Component {
    ENGINE_TYPE(LastChance)
public:
    /// What is left of the damage.
    float Bear(float damage, DamageTypes kind, float maxHealth);

private:
    float m_AtOnce = 0.4f;     ///< share of all hit points that blasts take at once
    float m_EachSecond = 0.2f; ///< share that they take from then on
    float m_Borne = 0;         ///< share
    double m_LastBlast = 0;    ///< game time
};

}
