/*
 * Finds the hero through the agent beside this component and weighs his level and stars against
 * the thresholds that the engine fills in.
 */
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

engine::Ref<PlayerAgent> Toughness::Hero() const {
    const auto agent = FindComponent<Agent>();
    return agent && agent->GameplayDirector() ? agent->GameplayDirector()->Player() : nullptr;
}

// Both thresholds must be reached. With m_FromStars at 0, or without a crime manager, the stars do
// not count. With level 10 and 2 stars asked for, a hero of level 12 gives false at one star and
// true at two.
bool Toughness::WithstandsPowers(const PlayerAgent& hero) const {
    const auto crimes = m_FromStars > 0 ? hero.GameplayDirector()->GetManager<CrimeManager>() : nullptr;
    return hero.ExperienceManager()->Level() >= m_FromLevel && (!crimes || crimes->StarCount() >= m_FromStars);
}

float Toughness::Bear(float damage, DamageTypes, float) { return damage; }

}
