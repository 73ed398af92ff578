/*
 * Takes damage off the hit points and carries out death. `ApplyDamage` wraps
 * `ApplyDamage_Internal` to log what the player loses; the inner step sends the damage through
 * immunity, blocker, resistance and armour, then tells the damage listeners and, if nothing is
 * left, calls `Die`. `Kill` goes to `Die` without those filters. `m_Deaths` lets nested calls from
 * listeners be told apart from the outer one.
 */
#include "world/characters/damage/Health.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/loop/OfRun.h"
#include "engine/loop/Time.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/AttributeData.h"
#include "foundation/records/ChallengeTypeExt.h"
#include "foundation/services/achievements/AchievementsIds.h"
#include "foundation/settings/catalogues/ChallengeSettings.h"
#include "world/abilities/Ability.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Armor.h"
#include "world/weapons/IDamageBlocker.h"

ENGINE_DESCRIBE(App::Health) { ENGINE_FIELD(maxHealth); }

namespace App {

using engine::Payload;
using engine::Ref;
using engine::Sceneling;

// Fills up the hit points at each call, not just the first. The agent must be found before the
// armour and the maximum, as both are asked of it.
void Health::Init() {
    initialized = true;
    damageBlocker = FindComponent<IDamageBlocker>();
    Agent = FindComponent<App::Agent>();
    const auto animator = Agent ? Agent->Animator() : nullptr;
    if (Agent) armor = Agent->GetAgentComponent<Armor>();
    currentHealth = GetMaxHealth();
    // Only a human skeleton offers hips; for all else the object itself is the point to aim at.
    targetBone = animator && animator->IsHuman() ? animator->Bone(engine::HumanBone::Hips) : nullptr;
    if (!targetBone) targetBone = Sceneling();
}

// `initialized` stays true, so a later read does not run `Init` again.
void Health::Deinitialize() {
    onDamageListeners.Clear();
    onDieListeners.Clear();
    onResetHealListeners.Clear();
}

float Health::GetMaxHealth() const {
    // With `maxHealth` 500 and an attribute value of 0.2 this gives 600.
    return maxHealth * (1 + AgentExtensions::GetAttributeValuePercentual(Agent, AttributeType::MaxHealth));
}

float Health::Resisted(float damage, DamageTypes kind) const {
    static constexpr std::pair<DamageTypes, AttributeType> Resistances[] = {
        {DamageTypes::Punch, AttributeType::MeleeDamageResist},
        {DamageTypes::Shot, AttributeType::BulletDamageResist},
        {DamageTypes::Laser, AttributeType::LaserDamageResists},
        {DamageTypes::Burn, AttributeType::FlameDamageResists},
        {DamageTypes::Acid, AttributeType::AcidDamageResists},
        {DamageTypes::Electricity, AttributeType::LightingDamageResists}};
    // A value of 0.25 turns 100 damage into 75, and one above 1 gives 0, not healing. Kinds
    // without an entry, such as explosions, pass unchanged.
    for (const auto& [resisted, attribute] : Resistances)
        if (kind == resisted)
            return std::max(0.0f, damage - damage * AgentExtensions::GetAttributeValuePercentual(Agent, attribute));
    return damage;
}

/// For the log: who or what hurt the player. Once a second for a cause that goes on, such as a fire.
static void TellWhoHurtPlayer(float loss, DamageTypes kind, const Ref<engine::Sceneling>& aggressor,
                              const std::source_location& cause) {
    constexpr double Interval = 1; // seconds
    static engine::OfRun<std::map<std::pair<std::string, DamageTypes>, double>> s_Told;
    const std::string name = aggressor ? aggressor->Name() : "nobody";
    // A new cause starts one interval in the past, so it is told at once, even at time 0. Told at
    // 10, it is silent at 10.4 and told again from 11; losses in between are not added up.
    const auto told = s_Told->try_emplace({name, kind}, -Interval).first;
    if (engine::Time::Now() < told->second + Interval) return;
    told->second = engine::Time::Now();
    const std::string_view file = cause.file_name();
    engine::Log::Info("The hero loses {0} hit points: {1} by {2} ({3}:{4})", loss, engine::EnumText(kind), name,
                      file.substr(file.rfind('/') + 1), int(cause.line()));
}

void Health::ApplyDamage(float damage, DamageTypes kind, const Ref<engine::Sceneling>& aggressor, const Payload& weapon,
                         float crimeMultiplier, std::source_location cause) {
    // Comparing before and after keeps damage out of the log that was blocked or used up by the
    // armour.
    const float before = currentHealth;
    ApplyDamage_Internal(damage, kind, aggressor, weapon, crimeMultiplier);
    if (currentHealth < before && AgentExtensions::IsPlayer(Agent))
        TellWhoHurtPlayer(before - currentHealth, kind, aggressor, cause);
}

void Health::ApplyDamage_Internal(float damage, DamageTypes kind, const Ref<engine::Sceneling>& aggressor,
                                  const Payload& weapon, float crimeMultiplier) {
    if (IsLaserImmunity && kind == DamageTypes::Laser) return;
    if (IsBlockingDamage(damage) || Dead()) return;
    damage = Resisted(damage, kind);
    // After the resistance, so the armour is spent only on what that lets through.
    if (armor) damage = armor->AbsorbDamage(damage);
    currentHealth -= damage;
    lastDamageTime = engine::Time::Now();
    SetEnabled(true);
    if (std::ranges::find(WasShotDamageTypes, kind) != WasShotDamageTypes.end()) WasShot = true;

    // With 30 left, 50 damage gives -20, which is not yet `Dead`. If a listener now deals more,
    // the inner call runs `Die` and raises the count, and the outer one must stop or the death
    // would count twice. At exactly 0 the inner call is refused and the outer one goes on.
    const int deaths = m_Deaths;
    onDamageListeners.RaiseReverse(damage, kind, aggressor, crimeMultiplier);
    // A listener may have hurt it once more, and that killed it already.
    if (currentHealth > 0 || m_Deaths != deaths) return;
    CountDeath(kind);
    Die(aggressor, kind, crimeMultiplier);
    // Deaths by others are not reported from here and count for no challenge.
    if (!aggressor || (aggressor->Tag() != Tags::Player && aggressor->Tag() != Tags::Dog)) return;
    TryReportAgentDead(aggressor);
    CountForChallenges(weapon);
}

// Count and hit points are set before the listeners run, so they find it dead and further damage
// or `Kill` from them does nothing.
void Health::Die(const Ref<engine::Sceneling>& killer, DamageTypes kind, float crimeMultiplier) {
    ++m_Deaths;
    currentHealth = 0;
    DeathDamageType = kind;
    onDieListeners.RaiseReverse(this, killer, kind, crimeMultiplier);
}

void Health::CountDeath(DamageTypes kind) {
    // Vehicles, props and the player himself count for no achievement.
    if (!Agent || AgentExtensions::IsPlayer(Agent)) return;
    const auto count = [&](const char* achievement) {
        ServiceLocator::SendMessage(MessageID::Achievements::AddProgress, this, achievement, 1);
    };
    count(AchievementsIds::kill_people);
    if (kind == DamageTypes::Acid) count(AchievementsIds::kill_people_acid);
    // Laser and burns share one achievement, on top of the general one above.
    if (kind == DamageTypes::Laser || kind == DamageTypes::Burn) count(AchievementsIds::kill_people_fire);
    if (kind == DamageTypes::Punch) count(AchievementsIds::beat_people);
}

void Health::CountForChallenges(const Payload& weapon) {
    const bool isHuman = AgentExtensions::IsHuman(Agent);
    const auto count = [&](ChallengeType deed) {
        ServiceLocator::SendMessage(MessageID::Challenges::AddProgress, this, deed);
    };
    // A weapon that is neither gun type nor ability, such as an empty payload, counts for nothing.
    if (const auto gun = weapon.Value<GunType>())
        count(ChallengeTypeExt::ToPeopleChallengeType(*gun, isHuman));
    else if (const auto ability = weapon.As<Ability>())
        count(ChallengeTypeExt::ToAbilityChallengeType(ability, isHuman));
}

void Health::TryReportAgentDead(const Ref<engine::Sceneling>& killer) {
    const int layer = Sceneling()->Layer();
    if (layer == Layers::Player || layer == Layers::Enemy)
        ServiceLocator::SendMessage(MessageID::Agent::Died, this, Agent, killer);
}

void Health::ApplyDamageFromPlayer(float damage, DamageTypes kind) {
    // Goes straight to the inner step, so nothing is logged; the empty payload keeps it out of the
    // challenges.
    ApplyDamage_Internal(damage, kind, Agent->GameplayDirector()->Player()->Sceneling(), {}, 0);
}

void Health::Kill(const Ref<engine::Sceneling>& killer, DamageTypes kind, float crimeMultiplier,
                  std::source_location cause) {
    if (Dead() || IsBoss) return;
    if (AgentExtensions::IsPlayer(Agent)) TellWhoHurtPlayer(currentHealth, kind, killer, cause);
    // Unlike in `ApplyDamage_Internal`, the death is reported whoever the killer is, and no
    // achievement or challenge is counted.
    Die(killer, kind, crimeMultiplier);
    TryReportAgentDead(killer);
}

void Health::Squash(bool isCritical, DamageTypes kind, std::source_location cause) {
    IsSquashed = true;
    const float current = GetCurrentHealthNumeric();
    // Not critical, with 450 of 500 left: 250 damage, down to 200. With 150 left it is already
    // below 40 % and the damage is 0.
    ApplyDamage(isCritical ? current : std::max(0.0f, current - 0.4f * GetMaxHealth()), kind, {}, {}, 0, cause);
}

/// Takes nothing from who still has more than his maximum, because a booster ended.
void Health::Heal(float amount) {
    // At a maximum of 500, healing 50 takes 480 to 500 and leaves 600 as it is.
    if (!Dead()) currentHealth = std::clamp(currentHealth + amount, 0.0f, std::max(currentHealth, GetMaxHealth()));
}

// The hit points are set first, so the listeners see the new value. `DeathDamageType` stays as it
// was.
void Health::ResetHealth(float fraction) {
    currentHealth = GetMaxHealth() * fraction;
    onResetHealListeners.RaiseReverse();
}

// Unlike `ResetHealth`, it tells no listeners, and it also clears the traces of the last life.
void Health::ResetStates() {
    currentHealth = GetMaxHealth();
    DeathDamageType = DamageTypes::None;
    lastDamageTime = -1;
    WasShot = false;
}

float Health::GetCurrentHealthNumeric() {
    // Without this, a health nobody has initialised would still hold 0 and pass for dead.
    if (!initialized) Init();
    return currentHealth;
}

// The exact comparison works because `Die` stores 0; a negative rest during the damage listeners
// is not dead yet.
bool Health::Dead() { return GetCurrentHealthNumeric() == 0; }
/// Never above 1, though a booster that ends leaves more than there can be.
float Health::GetCurrentHealth() { return Dead() ? 0 : std::clamp(currentHealth / GetMaxHealth(), 0.0f, 1.0f); }
bool Health::AttackedRecently(float interval) const {
    // At time 12 with an interval of 5, a hit at 8 counts and one at exactly 7 does not.
    return lastDamageTime >= 0 && engine::Time::Now() - interval < lastDamageTime;
}
bool Health::IsBlockingDamage(float damage) const { return damageBlocker && damageBlocker->IsDamageBlocked(damage); }

const Ref<engine::Sceneling>& Health::GetTargetBone() {
    if (!initialized) Init();
    return targetBone;
}

}
