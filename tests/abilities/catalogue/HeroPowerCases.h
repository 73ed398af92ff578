/*
 * Describes powers as rows of data: where the person and car stand, what the crosshair is on, how
 * the power is set off and which question proves that it worked. The small functions above the
 * tables are shared by the rows as questions or as steps. Each is handed the PowerStage and keeps
 * no state of its own, so a row can be used repeatedly. What a row leaves out takes the defaults
 * of PowerCase, such as a person 9 ahead and the crosshair on the ground at his feet.
 */
#pragma once
#include "abilities/catalogue/PowerCase.h"
#include "engine/core/Payload.h"
#include "engine/scene/Scene.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "world/abilities/AbilityEffect.h"
#include "world/abilities/powers/SmallPowers.h"

namespace power_cases {

using Aim = PowerCase::Aim;

inline bool PersonIsHurt(PowerStage& s) { return s.IsPersonHurt(); }
/* All three must hold in the same frame; a hero who has lost any health fails the row. */
inline bool PersonIsBlownOver(PowerStage& s) {
    return s.IsPersonHurt() && s.IsPersonDown() && s.hero->Health()->GetCurrentHealth() == 1;
}
/* There may be no crystal yet, so a null result just means not frozen so far. The target is
   compared so that ice on something else does not count. */
inline bool PersonIsInIce(PowerStage& s) {
    const auto crystal = engine::Scenes::Find<App::IceCrystalAbilityEffect>();
    return crystal && crystal->Target == s.person->Sceneling();
}
/* The share is of maximum health, not of what is left: two calls with 0.5 use up a full bar. */
inline void HurtHero(PowerStage& s, float share) {
    const auto health = s.hero->Health();
    health->ApplyDamage(health->MaxHealth() * share, App::DamageTypes::Internal, {}, {}, 0);
}
inline void HalveHero(PowerStage& s) { HurtHero(s, 0.5f); }
/* Halving a full hero leaves 0.5, so 0.53 asks for a real gain beyond that. */
inline bool HeroIsHealed(PowerStage& s) { return s.hero->Health()->GetCurrentHealth() > 0.53f; }
inline void PressAttack(PowerStage&) { support::Press(PowerStage::AttackKey); }

/* LifeDrain halves the hero beforehand, since a gain could not be seen at full health.
   FrozenSpikes is set off by the wound itself: 0.92 off a full hero leaves 0.08. */
inline const PowerCases RaysAndFrost{
    {.id = "Ability.LaserBeam",
     .effect = [](PowerStage& s) { return s.IsPersonDead(); },
     .aim = Aim::Person,
     .pictureAt = 0.6f},
    {.id = "Ability.LightningBeam", .effect = PersonIsHurt, .aim = Aim::Person, .pictureAt = 0.6f},
    {.id = "Ability.FrostBeam", .effect = PersonIsInIce, .aim = Aim::Person, .pictureAt = 1.5f},
    {.id = "Ability.PlasmaBeam",
     .effect = [](PowerStage& s) { return s.IsCarHurt(); },
     .aim = Aim::Car,
     .pictureAt = 0.6f},
    {.id = "Ability.LifeDrain",
     .effect = [](PowerStage& s) { return s.IsPersonHurt() && HeroIsHealed(s); },
     .aim = Aim::Person,
     .prepare = HalveHero},
    {.id = "Ability.FrostBomb", .effect = PersonIsBlownOver, .pictureAt = 1.15f},
    {.id = "Ability.IceArrows", .effect = PersonIsHurt},
    {.id = "Ability.FreezingMine", .effect = PersonIsInIce, .pictureAt = 0.7f},
    {.id = "Ability.FrostRoad",
     .effect = [](PowerStage& s) { return s.power->IsRunning(); },
     .aim = Aim::Nothing,
     .personAt = {-6, 0, 9},
     .pictureAt = 1.5f,
     .trigger = [](PowerStage&) { support::Hold(engine::KeyCode::LeftShift), support::Hold(engine::KeyCode::S); }},
    {.id = "Ability.FrozenSpikes",
     .effect = PersonIsHurt,
     .aim = Aim::Nothing,
     .personAt = {1, 0, 3},
     .pictureAt = 0.4f,
     .trigger = [](PowerStage& s) { HurtHero(s, 0.92f); }},
};

/* The Shield and AbsorbShield questions strike as they ask, so asking again means another blow.
   CatchAndThrow starts the person at 1.2 and wants his hips beyond 8, a flight of at least 6.8. */
inline const PowerCases HeroMoves{
    {.id = "Ability.HellGate",
     .effect = [](PowerStage& s) { return s.IsPersonHurt() && s.PersonHeight() > 3; },
     .pictureAt = 3.5f},
    {.id = "Ability.GroundSlam",
     .effect = PersonIsBlownOver,
     .aim = Aim::Nothing,
     .personAt = {1, 0, 3},
     .pictureAt = 0.35f},
    {.id = "Ability.ShockWave",
     .effect = PersonIsBlownOver,
     .aim = Aim::Nothing,
     .personAt = {1, 0, 4},
     .pictureAt = 0.25f},
    {.id = "Ability.Teleport",
     .effect = [](PowerStage& s) { return s.hero->Position().z > s.Origin.z + 6 && s.IsPersonHurt(); },
     .pictureAt = 0.3f},
    {.id = "Ability.Shield",
     .effect = [](PowerStage& s) { return HalveHero(s), s.hero->Health()->GetCurrentHealth() == 1; }},
    {.id = "Ability.AbsorbShield",
     .effect = [](PowerStage& s) { return s.power.Cast<App::AbilityAbsorbShield>()->AbsorbDamage(1); }},
    {.id = "Ability.Healing", .effect = HeroIsHealed, .prepare = HalveHero},
    {.id = "Ability.LiftObjects",
     .effect = [](PowerStage& s) { return s.PersonHeight() > 3 && s.car->Position().y > s.Origin.y + 2; },
     .pictureAt = 1.5f},
    {.id = "Ability.ThrowObject",
     .effect = [](PowerStage& s) { return s.person->Health()->GetCurrentHealth() <= 0.5f; },
     .aim = Aim::Person,
     .carAt = {7, 0, 12},
     .pictureAt = 1.2f,
     .follow = [](PowerStage&) { support::Press(PowerStage::PowerKey); }},
    {.id = "Ability.Tornado",
     .effect = [](PowerStage& s) { return s.PersonHeight() > 3; },
     .personAt = {0, 0, 18},
     .carAt = {4, 0, 20},
     .pictureAt = 5},
    {.id = "Ability.CatchAndThrow",
     .effect = [](PowerStage& s) { return s.PersonHips().z > s.Origin.z + 8; },
     .aim = Aim::Nothing,
     .personAt = {0, 0, 1.2f},
     .pictureAt = 1.5f,
     .follow = PressAttack},
    {.id = "Ability.CatchAndFight",
     .effect = [](PowerStage& s) { return s.IsPersonDead(); },
     .aim = Aim::Nothing,
     .personAt = {0, 0, 7},
     .pictureAt = 1.5f,
     .prepare = [](PowerStage& s) { s.Place(PowerStage::Pole, {0, 0, 0.9f}); },
     .follow = PressAttack},
};

}
