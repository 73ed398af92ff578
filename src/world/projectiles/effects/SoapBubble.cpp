/*
 * Lifts an enemy inside a bubble, keeps the bubble around his hips and lets him fall when it
 * bursts. `Catch` spawns the bubble and hands the victim to a `GravityTarget`; the physics step
 * then moves him, while the late frame ages, places and scales the bubble. It bursts when its time
 * is up or the victim's `GravityTarget` is no longer active. `m_Victim` links these steps, and
 * while it is empty both callbacks do nothing.
 */
#include "world/projectiles/effects/SoapBubble.h"
#include "engine/core/Describe.h"
#include "foundation/app/Tags.h"
#include "world/abilities/gravity/GravityTargetKinds.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/weapons/WeaponDamageHelper.h"

ENGINE_DESCRIBE(App::SoapBubble) { ENGINE_FIELD(m_BurstEffect); }

namespace App {

using engine::Ref, engine::Vector3;

constexpr float SoapBubbleLife = 5, SoapBubbleInflation = 0.4f; ///< seconds
// That is 0.6 * 9.81, about 5.9 m/s upwards.
constexpr float SoapBubbleRise = 0.6f;                          ///< times 9.81 m/s

bool SoapBubble::Holds(const Ref<Agent>& person) { return person && person->Sceneling()->FindInChildren<SoapBubble>(); }

void SoapBubble::Catch(const engine::Held<engine::Blueprint>& bubble, const Ref<Agent>& victim,
                       const Ref<engine::Sceneling>& attacker, const Ref<WeaponSettingsItem>& weapon) {
    const auto person = victim.As<EnemyAgent>();
    // The cast lets only an `EnemyAgent` through, which is why the hero needs no test of his own.
    if (!bubble || !person || person->Health()->IsBoss || person->IsProtectedByQuest() || !HipsOf(person) ||
        Holds(person))
        return;
    const auto object = SpawnTimed(bubble, PositionOf(person), {}, 0);
    const auto self = object ? object->FindComponent<SoapBubble>() : nullptr;
    if (!self) return;
    StickTo(object, person->Sceneling());
    // The instance may come from the pool with the age of its last use. Left above 5 s, it would
    // burst in its first late frame.
    self->m_Age = 0;
    self->m_Start = PositionOf(person).y;
    self->m_Victim = GravityTarget::Create(TargetType::Human, person->Sceneling(), {});
    // By value: he lands after the bubble has gone.
    self->m_Victim->CollisionHit = [attacker, weapon](GravityTarget& fallen, const engine::Contact&) {
        constexpr int Falls = 4; // times the damage of one hit
        fallen.CollisionHit = {};
        const auto health = HealthOf(fallen.Owner());
        WeaponDamageHelper::ApplyDamage(health, weapon, attacker,
                                        Falls * WeaponDamageHelper::GetDamage(weapon, health));
    };
    self->m_Victim->Lift(SoapBubbleRise);
    Scream(person);
}

void SoapBubble::OnPhysicsStep(float step) {
    constexpr float Least = 1; // metres; who was falling hardly rises at first
    if (!m_Victim || !m_Victim->IsActive()) return;
    m_Victim->Update(step);
    // Lifting is repeated until he has gained a metre: with hips caught at a height of 10 m, he is
    // lifted again on each step until they reach 11 m.
    if (m_Victim->State() == GravityState::ZeroGravity && PositionOf(m_Victim->Owner()).y < m_Start + Least)
        m_Victim->Lift(SoapBubbleRise);
}

void SoapBubble::OnLateFrame(float deltaTime) {
    if (!m_Victim) return;
    m_Age += deltaTime;
    if (!m_Victim->IsActive() || m_Age > SoapBubbleLife) return Burst();
    constexpr float Wobble = 0.05f, Rate = 6; // share of its size, radians a second
    // At an age of 0.2 s the size is 0.5 and the swing about 0.047, so the bubble is scaled to
    // about 0.52 sideways and 0.48 in height. It widens as it flattens.
    const float size = std::min(m_Age / SoapBubbleInflation, 1.0f), swing = Wobble * std::sin(Rate * m_Age);
    Sceneling()->SetPosition(PositionOf(m_Victim->Owner()));
    Sceneling()->SetRotation({});
    Sceneling()->SetLocalScale(Vector3{1 + swing, 1 - swing, 1 + swing} * size);
}

// Needs a victim: the only caller has checked `m_Victim` before.
void SoapBubble::Burst() {
    constexpr float OnTheGround = 3; // seconds
    SpawnTimed(m_BurstEffect, Sceneling()->Position());
    // The member is emptied before the bubble is returned, so `OnObjectDisabled` finds nothing
    // left to reset.
    if (const auto victim = std::exchange(m_Victim, {}); victim->IsActive()) {
        victim->As<HumanGravityTarget>()->SetAutoStandUp(OnTheGround);
        victim->Fall(OnTheGround);
    }
    ReturnOrDestroy(Sceneling());
}

}
