/*
 * Holds two tables of test rows, each pairing a power's id with a predicate that tells from the
 * stage whether the power did its work. A row also gives offsets for the person and the car, the
 * way of aiming and, where one cast is not the whole story, a follow-up that uses the power again.
 * The predicates read the stage when they are called and keep nothing themselves, so rows can
 * share them. Fields that a row leaves out keep their PowerCase defaults.
 */
#pragma once
#include "abilities/catalogue/PowerCase.h"
#include "world/abilities/summons/AbilityThrowingAxe.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/player/PlayerAnimatorHandler.h"

namespace power_cases {

using Aim = PowerCase::Aim;

inline bool IsKilled(PowerStage& s) { return s.IsPersonDead(); }
/* Lying down is not enough: he must also have lost health, so a mere stumble does not count. */
inline bool IsKnockedDown(PowerStage& s) { return s.IsPersonDown() && s.IsPersonHurt(); }
/* Asks whether he is still spawned, not whether he died, for powers that leave no body to look at. */
inline bool IsGone(PowerStage& s) { return !s.person->IsSpawned(); }

/* Follow-up for the axe: waits for the throw to end, then presses the power key again and expects
   the axe's way to go from Hand to None. */
inline void RecallAxe(PowerStage& s) {
    const auto axe = s.power.As<App::AbilityThrowingAxe>();
    ASSERT_TRUE(support::StepUntil([&] { return !axe->IsRunning() && !axe->IsCooldown(); }));
    /* Without this check, a way that was None all along would satisfy the wait below and prove
       nothing. */
    EXPECT_EQ(axe->Way(), App::AbilityThrowingAxe::AxeWay::Hand);
    support::Press(PowerStage::PowerKey);
    EXPECT_TRUE(support::StepUntil([&] { return axe->Way() == App::AbilityThrowingAxe::AxeWay::None; }, 3));
}

/* Designated initializers must keep the order in which PowerCase declares its fields. Cars stand
   well to the side of the person: the meteor's victim is 18 ahead, its car level with him but 6 to
   the right. */
inline const PowerCases Elements{
    {.id = "Ability.GroundHit",
     .effect = IsKilled,
     .aim = Aim::Nothing,
     .personAt = {1, 0, 2.5f},
     .carAt = {-4, 0, 5},
     .pictureAt = 2.15f},
    {.id = "Ability.Earthquake", .effect = IsKilled, .personAt = {0, 0, 13}, .carAt = {5, 0, 14}, .pictureAt = 2.8f},
    {.id = "Ability.GroundBurst", .effect = IsKilled, .pictureAt = 1.1f},
    {.id = "Ability.GreatLeap",
     .effect = IsKnockedDown,
     .aim = Aim::Nothing,
     .personAt = {1.5f, 0, 4},
     .carAt = {-4, 0, 5},
     .pictureAt = 4.55f},
    {.id = "Ability.Dragon", .effect = IsKilled, .personAt = {0, 0, 16}, .carAt = {5, 0, 16}, .pictureAt = 3.9f},
    {.id = "Ability.Golem", .effect = IsKnockedDown, .personAt = {0, 0, 14}, .carAt = {5, 0, 14}, .pictureAt = 1.3f},
    {.id = "Ability.Meteor", .effect = IsKilled, .personAt = {0, 0, 18}, .carAt = {6, 0, 18}, .pictureAt = 1.2f},
    {.id = "Ability.StoneFall", .effect = IsKilled, .personAt = {0, 0, 14}, .carAt = {5, 0, 14}, .pictureAt = 1.1f},
    {.id = "Ability.SkullDash", .effect = IsKnockedDown, .aim = Aim::Person, .pictureAt = 0.8f},
    {.id = "Ability.WaterBending", .effect = IsKilled, .personAt = {0, 0, 12}, .pictureAt = 1.6f},
    {.id = "Ability.WaterSnake", .effect = IsKilled, .personAt = {0, 0, 14}, .pictureAt = 0.85f},
};

/* Rows with their own lambda need more than the shared predicates tell. The acid sphere, for one,
   must both hurt the person and lift him above a height of 2. */
inline const PowerCases Summons{
    {.id = "Ability.BlackHole", .effect = IsGone, .personAt = {0, 0, 16}, .carAt = {7, 0, 16}, .pictureAt = 1},
    {.id = "Ability.AcidSphere",
     .effect = [](PowerStage& s) { return s.IsPersonHurt() && s.PersonHeight() > 2; },
     .carAt = {12, 0, 10},
     .pictureAt = 4},
    {.id = "Ability.FallingRock", .effect = IsKilled, .personAt = {0, 0, 14}, .carAt = {7, 0, 14}, .pictureAt = 0.75f},
    {.id = "Ability.ThrowingAxe", .effect = IsKnockedDown, .aim = Aim::Person, .pictureAt = 0.76f, .follow = RecallAxe},
    {.id = "Ability.WormHole", .effect = IsGone, .personAt = {0, 0, 6}, .pictureAt = 0.2f},
    {.id = "Ability.ToxicFart",
     .effect = [](PowerStage& s) { return s.IsPersonHurt() && s.person->PlayerAnimatorHandler()->Choke() == 1; },
     .aim = Aim::Nothing,
     .personAt = {1.2f, 0, 2},
     .pictureAt = 1.5f},
    {.id = "Ability.RemoteAttack",
     .effect = [](PowerStage& s) { return s.IsPersonHurt(); },
     .personAt = {1.5f, 0, 6},
     .pictureAt = 1.05f},
    {.id = "Ability.Voodoo",
     .effect = [](PowerStage& s) { return s.person->Health()->GetCurrentHealth() < 0.2f; },
     .personAt = {1.5f, 0, 6},
     .pictureAt = 1},
    {.id = "Ability.Storm",
     .effect = [](PowerStage& s) { return IsKnockedDown(s) && s.person->HumanFireManager()->IsElectrified(); },
     .personAt = {0, 0, 15},
     .carAt = {4, 0, 15},
     .pictureAt = 1.8f},
    {.id = "Ability.Shark", .effect = IsGone, .aim = Aim::Person, .pictureAt = 2.7f},
    {.id = "Ability.Hook",
     .effect = [](PowerStage& s) { return s.IsPersonDead() && s.PersonHips().x < PowerStage::Origin.x - 4; },
     .aim = Aim::Person,
     .pictureAt = 0.7f,
     .follow =
         [](PowerStage& s) {
             /* The second use names the other end of the rope, 6 to the left. The effect wants the
                hips beyond 4 to the left, so dying where he stood is not enough. */
             s.LookAt(PowerStage::Origin + engine::Vector3{-6, 0, 9});
             support::Press(PowerStage::PowerKey);
         }},
};

}
