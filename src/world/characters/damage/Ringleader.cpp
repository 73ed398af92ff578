#include "world/characters/damage/Ringleader.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "foundation/records/DamageTypes.h"
#include "world/characters/Speech.h"
#include "world/characters/damage/Health.h"

ENGINE_DESCRIBE(App::Ringleader) { ENGINE_FIELD(m_BoastID); }

namespace App {

/// Fists, guns, vehicles and a steady ray hurt him as anybody.
static bool IsFromPower(DamageTypes kind) {
    switch (kind) {
    case DamageTypes::None: // a fall, or what flies about
    case DamageTypes::Ability:
    case DamageTypes::Explosion:
    case DamageTypes::Acid:
    case DamageTypes::Internal: return true;
    default: return false;
    }
}

float Ringleader::Bear(float damage, DamageTypes kind, float maxHealth) {
    constexpr float Most = 1 / 3.0f, Boast = 5; // of all his health, seconds
    constexpr double Strike = 7;                // seconds from the first blow to the last fall
    if (!IsFromPower(kind)) return damage;
    if (engine::Time::Now() > m_Struck + Strike) {
        m_Struck = engine::Time::Now();
        m_Borne = 0;
    }
    const float left = std::max(Most * maxHealth - m_Borne, 0.0f);
    if (damage > left && left > 0 && m_BoastID != 0)
        CallLater(Boast, [this] {
            const auto health = FindComponent<Health>();
            if (health && !health->Dead()) Speech::SayRarely(Sceneling(), m_BoastID);
        });
    m_Borne += std::min(damage, left);
    return std::min(damage, left);
}

}
