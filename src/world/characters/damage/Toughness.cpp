#include "world/characters/damage/Toughness.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/DamageTypes.h"
#include "world/characters/Agent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/Speech.h"
#include "world/characters/damage/Health.h"
#include "world/crime/CrimeManager.h"
#include "world/player/progression/ExperienceManager.h"

ENGINE_DESCRIBE(App::Toughness) {
    ENGINE_FIELD(m_MostOfPower);
    ENGINE_FIELD(m_FromLevel);
    ENGINE_FIELD(m_FromStars);
    ENGINE_FIELD(m_GrowsWithHero);
    ENGINE_FIELD(m_BoastID);
}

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

/// Times the hit points that he has beside a beginner.
static float GrowthOf(int level) {
    constexpr int Young = 6, Grown = 20;
    constexpr float Early = 0.1f, Late = 0.05f; // for each level up to the first of them, and up to the second
    return 1 + Early * float(std::clamp(level, 1, Young) - 1) + Late * float(std::clamp(level, Young, Grown) - Young);
}

engine::Ref<PlayerAgent> Toughness::Hero() const {
    const auto agent = FindComponent<Agent>();
    return agent && agent->GameplayDirector() ? agent->GameplayDirector()->Player() : nullptr;
}

bool Toughness::WithstandsPowers(const PlayerAgent& hero) const {
    const auto crimes = m_FromStars > 0 ? hero.GameplayDirector()->GetManager<CrimeManager>() : nullptr;
    return hero.ExperienceManager()->Level() >= m_FromLevel && (!crimes || crimes->StarCount() >= m_FromStars);
}

float Toughness::Bear(float damage, DamageTypes kind, float maxHealth) {
    constexpr float Boast = 5;   // seconds
    constexpr double Strike = 7; // seconds from the first blow to the last fall
    const auto hero = Hero();
    if (hero && m_GrowsWithHero) damage /= GrowthOf(hero->ExperienceManager()->Level());
    if (!IsFromPower(kind) || (hero && !WithstandsPowers(*hero))) return damage;
    if (engine::Time::Now() > m_Struck + Strike) {
        m_Struck = engine::Time::Now();
        m_Borne = 0;
    }
    const float left = std::max(m_MostOfPower * maxHealth - m_Borne, 0.0f);
    if (damage > left && left > 0 && m_BoastID != 0)
        CallLater(Boast, [this] {
            const auto health = FindComponent<Health>();
            if (health && !health->Dead()) Speech::SayRarely(Sceneling(), m_BoastID);
        });
    m_Borne += std::min(damage, left);
    return std::min(damage, left);
}

}
