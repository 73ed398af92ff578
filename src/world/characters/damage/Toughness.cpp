#include "world/characters/damage/Toughness.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/records/DamageTypes.h"
#include "world/characters/Agent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/Speech.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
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
    constexpr float Boast = 5;                // seconds
    constexpr double Strike = 3, Pause = 1.5; // seconds that one power takes at least, and between its blows at most
    const auto hero = Hero();
    const bool isPower = IsFromPower(kind), isDeadly = isPower && damage >= maxHealth; // at any level
    if (hero && m_GrowsWithHero && !isDeadly) damage /= GrowthOf(hero->ExperienceManager()->Level());
    if (!isPower || m_MostOfPower >= 1 || (hero && !WithstandsPowers(*hero))) return damage;
    const double now = engine::Time::Now();
    const auto ragdoll = FindComponent<RagdollHelper>();
    const bool isOnHisFeet = !ragdoll || !ragdoll->Ragdolled(); // else the last one has not let go of him
    if (now > m_Struck + Strike && now > m_LastBlow + Pause && isOnHisFeet) {
        m_Struck = now;
        m_Borne = 0;
    }
    m_LastBlow = now;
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
