#pragma once
#include "engine/scene/Component.h"

namespace App {

class PlayerAgent;
enum class DamageTypes : int32_t;

/// Opponents who last. They grow with the hero's level, and of the tougher ones a power takes only a part of their
/// health, so that they stand up again. The hero's dogs have it, too: they stand where his powers strike.
class Toughness final : public engine::Component {
    ENGINE_TYPE(Toughness)
public:
    /// What is left of the damage, if he has so many hit points in all.
    float Bear(float damage, DamageTypes kind, float maxHealth);
    /// A gang's leader is nobody's prey.
    bool IsLeader() const { return m_MostOfPower < 0.5f; }

private:
    engine::Ref<PlayerAgent> Hero() const;
    /// Whether one power may not finish him.
    bool WithstandsPowers(const PlayerAgent& hero) const;

    float m_MostOfPower = 1 / 3.0f; ///< that one power takes, of all his health; 1 if it may finish him
    int m_FromLevel = 0;            ///< of the hero: below it one power may finish him
    int m_FromStars = 0;            ///< the same with the stars of the hero
    bool m_GrowsWithHero = true;
    int m_BoastID = 0; ///< the text with which he gets up; 0 for none
};

}
