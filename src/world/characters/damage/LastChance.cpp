#include "world/characters/damage/LastChance.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "foundation/records/DamageTypes.h"

ENGINE_DESCRIBE(App::LastChance) {
    ENGINE_FIELD(m_AtOnce);
    ENGINE_FIELD(m_EachSecond);
}

namespace App {

float LastChance::Bear(float damage, DamageTypes kind, float maxHealth) {
    if (kind != DamageTypes::Explosion || maxHealth <= 0) return damage;
    const double now = engine::Time::Now();
    m_Borne = std::max(m_Borne - m_EachSecond * float(now - m_LastBlast), 0.0f);
    m_LastBlast = now;
    const float share = std::clamp(damage / maxHealth, 0.0f, std::max(m_AtOnce - m_Borne, 0.0f));
    m_Borne += share;
    return share * maxHealth;
}

}
