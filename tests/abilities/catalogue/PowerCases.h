// The rows of the test over the whole catalogue, by family.
#pragma once
#include "abilities/catalogue/PowerCase.h"
#include "engine/core/Payload.h"
#include "engine/scene/Scene.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "world/abilities/AbilityEffect.h"
#include "world/abilities/powers/SmallPowers.h"
#include "world/abilities/summons/AbilityThrowingAxe.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/player/PlayerAnimatorHandler.h"

namespace power_cases {

using Aim = PowerCase::Aim;

// True from the first wound on, however small, so it suits powers that neither kill nor throw the
// victim down.
inline bool IsHurt(PowerStage& s) { return s.IsPersonHurt(); }
// A dead victim also ends the later comparison of his body early, so rows with this question check
// less of what the power gives back.
inline bool IsKilled(PowerStage& s) { return s.IsPersonDead(); }
// Being down is not enough: a victim who merely fell, without a wound, does not count.
inline bool IsKnockedDown(PowerStage& s) { return s.IsPersonDown() && s.IsPersonHurt(); }
// For powers that remove the victim altogether. The Ref is still used after the despawn, so
// questions about his body must allow for one that is no longer in the world.
inline bool IsGone(PowerStage& s) { return !s.person->IsSpawned(); }
/// And the hero is not hurt by his own blast.
inline bool IsBlownOver(PowerStage& s) { return IsKnockedDown(s) && s.hero->Health()->GetCurrentHealth() == 1; }
// Without a crystal this is simply false, and the question is put again next frame. Comparing the
// target keeps ice around the car or anything else from passing.
inline bool IsInIce(PowerStage& s) {
    const auto crystal = engine::Scenes::Find<App::IceCrystalAbilityEffect>();
    return crystal && crystal->Target == s.person->Sceneling();
}
// The share is taken from maximum health, so the result depends on where the hero starts. SetScene
// heals him first, which makes 0.5 leave half a bar.
inline void HurtHero(PowerStage& s, float share) {
    const auto health = s.hero->Health();
    health->ApplyDamage(health->MaxHealth() * share, App::DamageTypes::Internal, {}, {}, 0);
}
inline void HalveHero(PowerStage& s) { HurtHero(s, 0.5f); }
// The bar lies just above the 0.5 that HalveHero leaves, so the row must use HalveHero as its
// preparation; a full hero would pass at once.
inline bool HeroIsHealed(PowerStage& s) { return s.hero->Health()->GetCurrentHealth() > 0.53f; }
inline void PressAttack(PowerStage&) { support::Press(PowerStage::AttackKey); }
// Runs as a follow step: the throw must be over and cooled down before the second press can call
// the axe back. The frames stepped here do not put the row's own question, so the knockdown has to
// be seen before this step or still hold after it. A failed ASSERT leaves only this function, not
// the test.
inline void RecallAxe(PowerStage& s) {
    const auto axe = s.power.As<App::AbilityThrowingAxe>();
    ASSERT_TRUE(support::StepUntil([&] { return !axe->IsRunning() && !axe->IsCooldown(); }));
    EXPECT_EQ(axe->Way(), App::AbilityThrowingAxe::AxeWay::Hand);
    support::Press(PowerStage::PowerKey);
    EXPECT_TRUE(support::StepUntil([&] { return axe->Way() == App::AbilityThrowingAxe::AxeWay::None; }, 3));
}

// Every row aims at a body rather than the ground. LifeDrain needs wound and healing in the same
// frame, with the hero halved beforehand so that there is something to heal.
inline const PowerCases Beams{
    {.id = "Ability.LaserBeam", .effect = IsKilled, .aim = Aim::Person, .pictureAt = 0.6f},
    {.id = "Ability.LightningBeam", .effect = IsHurt, .aim = Aim::Person, .pictureAt = 0.6f},
    {.id = "Ability.FrostBeam", .effect = IsInIce, .aim = Aim::Person, .pictureAt = 1.5f},
    {.id = "Ability.PlasmaBeam",
     .effect = [](PowerStage& s) { return s.IsCarHurt(); },
     .aim = Aim::Car,
     .pictureAt = 0.6f},
    {.id = "Ability.LifeDrain",
     .effect = [](PowerStage& s) { return s.IsPersonHurt() && HeroIsHealed(s); },
     .aim = Aim::Person,
     .prepare = HalveHero},
};

// The last two rows replace the button. FrostRoad holds a key, which stays down until End releases
// all input; FrozenSpikes answers to a wound, 0.92 off a full hero, which leaves him 0.08.
inline const PowerCases Ice{
    {.id = "Ability.FrostBomb", .effect = IsBlownOver, .pictureAt = 1.15f},
    {.id = "Ability.IceArrows", .effect = IsHurt},
    {.id = "Ability.FreezingMine", .effect = IsInIce, .pictureAt = 0.7f},
    {.id = "Ability.FrostRoad",
     .effect = [](PowerStage& s) { return s.power->IsRunning(); },
     .aim = Aim::Nothing,
     .personAt = {-6, 0, 9},
     .pictureAt = 1.5f,
     .trigger = [](PowerStage&) { support::Hold(engine::KeyCode::S); }},
    {.id = "Ability.FrozenSpikes",
     .effect = IsHurt,
     .aim = Aim::Nothing,
     .personAt = {1, 0, 3},
     .pictureAt = 0.4f,
     .trigger = [](PowerStage& s) { HurtHero(s, 0.92f); }},
};

// The questions here concern the person, and for GroundSlam also the hero; the car is only part of
// the scene. The picture time also sets the interruptions: with 4.55, GreatLeap's victim despawns
// after 4.55 seconds, while the hero dies or boards a vehicle after half of that, 2.275.
inline const PowerCases Earth{
    {.id = "Ability.GroundHit",
     .effect = IsKilled,
     .aim = Aim::Nothing,
     .personAt = {1, 0, 2.5f},
     .carAt = {-4, 0, 5},
     .pictureAt = 2.15f},
    {.id = "Ability.GroundSlam", .effect = IsBlownOver, .aim = Aim::Nothing, .personAt = {1, 0, 3}, .pictureAt = 0.35f},
    {.id = "Ability.Earthquake", .effect = IsKilled, .personAt = {0, 0, 8}, .carAt = {5, 0, 8}, .pictureAt = 2.8f},
    {.id = "Ability.GroundBurst", .effect = IsKilled, .pictureAt = 1.1f},
    {.id = "Ability.GreatLeap",
     .effect = IsKnockedDown,
     .aim = Aim::Nothing,
     .personAt = {1.5f, 0, 4},
     .carAt = {-4, 0, 5},
     .pictureAt = 4.55f},
    {.id = "Ability.Golem", .effect = IsKnockedDown, .personAt = {0, 0, 7}, .carAt = {5, 0, 7}, .pictureAt = 1.3f},
    {.id = "Ability.StoneFall", .effect = IsKilled, .personAt = {0, 0, 8}, .carAt = {5, 0, 8}, .pictureAt = 1.1f},
    {.id = "Ability.FallingRock", .effect = IsKilled, .personAt = {0, 0, 8}, .carAt = {7, 0, 8}, .pictureAt = 0.75f},
};

// HellGate wants the wound and a height above 3 in one and the same frame, so a victim hurt only
// after coming down would not pass.
inline const PowerCases Fire{
    {.id = "Ability.HellGate",
     .effect = [](PowerStage& s) { return s.IsPersonHurt() && s.PersonHeight() > 3; },
     .pictureAt = 3.5f},
    {.id = "Ability.Dragon", .effect = IsKilled, .personAt = {0, 0, 6}, .carAt = {5, 0, 6}, .pictureAt = 3.9f},
    {.id = "Ability.Meteor", .effect = IsKilled, .personAt = {0, 0, 10}, .carAt = {6, 0, 10}, .pictureAt = 1.2f},
    {.id = "Ability.SkullDash", .effect = IsKnockedDown, .aim = Aim::Person, .pictureAt = 0.8f},
};

// Shark takes the victim out of the world, so the per-frame body checks stop for him and his body
// is not compared afterwards.
inline const PowerCases Water{
    {.id = "Ability.WaterBending", .effect = IsKilled, .personAt = {0, 0, 12}, .pictureAt = 1.6f},
    {.id = "Ability.WaterSnake", .effect = IsKilled, .personAt = {0, 0, 14}, .pictureAt = 0.85f},
    {.id = "Ability.Shark", .effect = IsGone, .aim = Aim::Person, .pictureAt = 2.7f},
};

// The question is already put during the 5 seconds before Tornado's picture, and one frame above 3
// is enough. Storm needs the victim down, hurt and electrified together.
inline const PowerCases Storms{
    {.id = "Ability.Tornado",
     .effect = [](PowerStage& s) { return s.PersonHeight() > 3; },
     .personAt = {0, 0, 7},
     .carAt = {4, 0, 7},
     .pictureAt = 5},
    {.id = "Ability.Storm",
     .effect = [](PowerStage& s) { return IsKnockedDown(s) && s.person->HumanFireManager()->IsElectrified(); },
     .personAt = {0, 0, 7},
     .carAt = {4, 0, 7},
     .pictureAt = 1.8f},
    {.id = "Ability.ShockWave", .effect = IsBlownOver, .aim = Aim::Nothing, .personAt = {1, 0, 4}, .pictureAt = 0.25f},
};

// Several of these powers need a second input, given by the follow step after the picture: the
// power key throws the object, the attack key acts on whoever was caught. CatchAndFight also needs
// its pole standing 0.9 ahead before the power is slotted. LiftObjects wants person and car in the
// air at the same time.
inline const PowerCases Gravity{
    {.id = "Ability.LiftObjects",
     .effect = [](PowerStage& s) { return s.PersonHeight() > 3 && s.car->Position().y > s.Origin.y + 2; },
     .pictureAt = 1.5f},
    {.id = "Ability.ThrowObject",
     .effect = [](PowerStage& s) { return s.person->Health()->GetCurrentHealth() <= 0.5f; },
     .aim = Aim::Person,
     .carAt = {7, 0, 12},
     .pictureAt = 1.2f,
     .follow = [](PowerStage&) { support::Press(PowerStage::PowerKey); }},
    {.id = "Ability.CatchAndThrow",
     .effect = [](PowerStage& s) { return s.PersonHips().z > s.Origin.z + 8; },
     .aim = Aim::Nothing,
     .personAt = {0, 0, 1.2f},
     .pictureAt = 1.5f,
     .follow = PressAttack},
    {.id = "Ability.CatchAndFight",
     .effect = IsKilled,
     .aim = Aim::Nothing,
     .personAt = {0, 0, 7},
     .pictureAt = 1.5f,
     .prepare = [](PowerStage& s) { s.Place(PowerStage::Pole, {0, 0, 0.9f}); },
     .follow = PressAttack},
    {.id = "Ability.ThrowingAxe", .effect = IsKnockedDown, .aim = Aim::Person, .pictureAt = 0.76f, .follow = RecallAxe},
    {.id = "Ability.BlackHole", .effect = IsGone, .pictureAt = 1},
    {.id = "Ability.AcidSphere",
     .effect = [](PowerStage& s) { return s.IsPersonHurt() && s.PersonHeight() > 2; },
     .carAt = {12, 0, 10},
     .pictureAt = 4},
};

// Teleport is judged by the hero's own place, past 6 along z, as well as by the wound. Hook's
// victim starts at x 0 and must die more than 4 to the left.
inline const PowerCases Travel{
    {.id = "Ability.Teleport",
     .effect = [](PowerStage& s) { return s.hero->Position().z > s.Origin.z + 6 && s.IsPersonHurt(); },
     .pictureAt = 0.3f},
    {.id = "Ability.WormHole", .effect = IsGone, .personAt = {0, 0, 6}, .pictureAt = 0.2f},
    {.id = "Ability.Hook",
     .effect = [](PowerStage& s) { return s.IsPersonDead() && s.PersonHips().x < PowerStage::Origin.x - 4; },
     .aim = Aim::Person,
     .pictureAt = 0.7f,
     .follow =
         [](PowerStage& s) {
             // Turn first, then press: the second press acts with the crosshair already on the
             // left side, where the question expects the victim.
             s.LookAt(PowerStage::Origin + engine::Vector3{-6, 0, 9});
             support::Press(PowerStage::PowerKey);
         }},
};

// Shield's question deals half a bar and passes only if the hero still has 1, so protection must
// be up when it is first put; a blow that lands leaves him at 0.5. AbsorbShield likewise offers
// damage each time it is asked. Voodoo must take more than 0.8 of a full victim.
inline const PowerCases Magic{
    {.id = "Ability.Shield",
     .effect = [](PowerStage& s) { return HalveHero(s), s.hero->Health()->GetCurrentHealth() == 1; }},
    {.id = "Ability.AbsorbShield",
     .effect = [](PowerStage& s) { return s.power.Cast<App::AbilityAbsorbShield>()->AbsorbDamage(1); }},
    {.id = "Ability.Healing", .effect = HeroIsHealed, .prepare = HalveHero},
    {.id = "Ability.ToxicFart",
     .effect = [](PowerStage& s) { return s.IsPersonHurt() && s.person->PlayerAnimatorHandler()->Choke() == 1; },
     .aim = Aim::Nothing,
     .personAt = {1.2f, 0, 2},
     .pictureAt = 1.5f},
    {.id = "Ability.RemoteAttack", .effect = IsHurt, .personAt = {1.5f, 0, 6}, .pictureAt = 1.05f},
    {.id = "Ability.Voodoo",
     .effect = [](PowerStage& s) { return s.person->Health()->GetCurrentHealth() < 0.2f; },
     .personAt = {1.5f, 0, 6},
     .pictureAt = 1},
};

}
