/*
 * Checks how the hero's powers are slotted, paid for, started and ended, by pressing keys and
 * stepping a staged scene. Most tests put a power into a slot, set the energy, press or hold its
 * key and look at the power after a known time. The fixture adds a count of refused activations
 * and views of the current and the saved slots.
 */
#include "engine/physics/Collider.h"
#include "foundation/save/PlayerSaveEntity.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "support/Devices.h"
#include "support/PowerStage.h"
#include "world/abilities/effects/QvSharkController.h"
#include "world/abilities/powers/AbilityBeam.h"
#include "world/abilities/powers/SmallPowers.h"
#include "world/ai/machines/animals/Animal.h"
#include "world/animals/FarmingAnimalsSpawner.h"
#include "world/characters/EnergyScript.h"
#include "world/player/progression/SkillsManager.h"

namespace {

using namespace engine;
using namespace support;
using Ids = List<std::string>;

// Shares the hero's ability manager among the helpers. The count of refusals starts at 0 in each
// test, since the framework builds a new fixture for each.
class AbilityManagerTest : public PowerStage {
protected:
    AbilityManagerTest() : manager(hero->AbilityManager()) {
        // Counts refusals through the manager's own callback, so a test can tell a refused press
        // from one that was never noticed.
        manager->AbilityActivationFailed = [this](const Ref<App::Ability>&) { ++refusals; };
    }
    Ids Slots() const {
        Ids ids;
        manager->StoreAbility(ids);
        return ids;
    }
    const Ids& Saved() const { return hero->Saves()->SelectedAbilities.Array; }
    // Fills up first, so the result does not depend on what was spent before: with 100 when full,
    // SetEnergy(25) consumes 75. The points must not exceed the full amount.
    void SetEnergy(float points) {
        FillEnergy();
        hero->EnergyManager()->ConsumeEnergy(Energy() - points);
    }

    Ref<App::AbilityManager> manager;
    int refusals = 0;
};

TEST_F(AbilityManagerTest, SlotsSwapSaveAndForgetUnlearnedPowers) {
    EXPECT_EQ(Slots(), (Ids{"Ability.LaserBeam", "Ability.LiftObjects", ""}))
        << "a place is left for the first new one";
    EXPECT_TRUE(manager->SetAbility("Ability.Tornado", 2, true));
    const auto tornado = manager->Tertiary();
    // The same power in the same slot changes nothing and is answered with false. Slot 3 is
    // refused below because the slots run from 0 to 2.
    EXPECT_FALSE(manager->SetAbility("Ability.Tornado", 2, true));
    EXPECT_FALSE(manager->SetAbility("Ability.Shield", 3, true));
    // The tornado moves from slot 2 to slot 0 and the laser beam takes its old place. The next
    // check shows that the same object moved and was not built anew.
    EXPECT_TRUE(manager->SetAbility("Ability.Tornado", 0, true));
    EXPECT_EQ(manager->Primary(), tornado);

    // A lent power stays out of the save, also when something else is saved meanwhile.
    manager->SetAbility("Ability.Healing", 0, false);
    manager->SetAbility("Ability.Shield", 1, true);
    // Slot 0 still names the tornado although healing occupies it at the moment.
    EXPECT_EQ(Saved(), (Ids{"Ability.Tornado", "Ability.Shield", "Ability.LaserBeam"}));
    manager->RestoreAbility(Saved());
    EXPECT_EQ(Slots(), Saved());

    hero->SkillsManager()->ResetSkills();
    // The laser beam does not depend on the skills that were reset. It keeps slot 2 and does not
    // move up into an emptied one.
    EXPECT_EQ(Slots(), (Ids{"", "", "Ability.LaserBeam"}));
}

TEST_F(AbilityManagerTest, PressesAreRefusedWithoutEnergyWhileRunningAndDuringTheCooldown) {
    Slot("Ability.ShockWave"); // 25 energy, runs 1 s, cools down 3 s
    SetEnergy(25);
    // Energy equal to the cost of 25 does not count as ready here.
    EXPECT_FALSE(manager->IsAbilityCooldownEffectReady(power));
    SetEnergy(20);
    Press(PowerKey);
    EXPECT_FALSE(power->IsRunning());
    FillEnergy();
    Press(PowerKey);
    EXPECT_TRUE(power->IsRunning());
    Press(PowerKey);
    StepSeconds(3);
    Press(PowerKey);
    EXPECT_FALSE(power->IsRunning());
    // The three are the press with 20 energy, the one while running and the one after 3 seconds.
    // One second of running and three of cooldown end only after 4, which the next step reaches.
    EXPECT_EQ(refusals, 3);
    StepSeconds(1);
    EXPECT_TRUE(manager->IsAbilityCooldownEffectReady(power));

    Slot("Ability.Storm"); // its record names no minimum, only its cost of 40
    SetEnergy(20);
    Press(PowerKey);
    EXPECT_FALSE(power->IsRunning());
    EXPECT_EQ(refusals, 4);
}

TEST_F(AbilityManagerTest, AHeldPowerPaysByTheSecondAtEveryFrameRateAndStopsWhenEnergyRunsOut) {
    Slot("Ability.Healing");
    // The same two seconds must cost the same at every rate, so the cost has to follow elapsed
    // time and not the number of frames.
    for (const int framesPerSecond : FrameRates) {
        const FrameRate rate(framesPerSecond);
        StepSeconds(0.5f);
        FillEnergy();
        const float full = Energy();
        Hold(PowerKey);
        StepSeconds(2);
        EXPECT_NEAR(Energy(), full - 2 * power->GetEnergyConsumation(), 0.5f) << framesPerSecond;
        Hold(PowerKey, false);
        StepFrames();
        EXPECT_FALSE(power->IsRunning());
    }
    StepSeconds(0.5f);
    // Still running after 0.3 s and stopped by 0.7 s, 10 points fit a cost of roughly 14 to 33 per
    // second. A cost outside that range needs other times here.
    SetEnergy(10);
    Hold(PowerKey);
    StepSeconds(0.3f);
    EXPECT_TRUE(power->IsRunning());
    StepSeconds(0.4f);
    EXPECT_FALSE(power->IsRunning());
}

TEST_F(AbilityManagerTest, ABeamLastsWhileItsButtonIsHeldAndIsReadyAgainAtOnce) {
    const auto beam = Slot("Ability.LaserBeam")->FindInChildren<App::Beam>(true);
    // The second round presses right after the release, so a cooldown of more than the 0.3 s
    // allowed would make it fail.
    for (int press = 0; press < 2; ++press) {
        Hold(PowerKey);
        EXPECT_TRUE(StepUntil([&] { return beam->IsActive(); }, 0.3f));
        Hold(PowerKey, false);
        StepFrames();
        EXPECT_FALSE(power->IsRunning() || beam->IsActive());
    }
}

TEST_F(AbilityManagerTest, WhatIsStillHeldWhenHeGetsOutOfAVehicleFiresNoPower) {
    Slot("Ability.LaserBeam");
    Seat(hero, SpawnVehicle("Vehicle.Car", {3, 0, 0}));
    Hold(Pad::Right);
    StepSeconds(0.5f);
    Press(Pad::Y);
    ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }));
    // The button has been down since the ride. A whole second on foot shows that holding it on
    // does not count as a press.
    StepSeconds(1);
    EXPECT_FALSE(power->IsRunning());
    Hold(Pad::Right, false);
    // The release must be seen in a frame of its own before the button goes down again, or there
    // would be no new press.
    StepFrames(2);
    Hold(Pad::Right);
    EXPECT_TRUE(StepUntil([&] { return power->IsRunning(); }, 0.3f)) << "pressed again";
}

TEST_F(AbilityManagerTest, ABeamEndsInAWall) {
    Slot("Ability.LaserBeam");
    person = SpawnVictim({0, 0, 8});
    const auto wall = Sceneling::Create("wall");
    // Halfway to the person, who stands at 8, and across the line of the beam.
    wall->SetPosition(Origin + Vector3{0, 2, 4});
    wall->AddComponent<BoxCollider>()->SetSize({6, 4, 0.4f});
    LookAt(PersonHips());
    Hold(PowerKey);
    StepSeconds(1);
    EXPECT_FALSE(IsPersonHurt());
    // The key stays held and the aim unchanged, so the hurt that follows proves that only the wall
    // had stopped the beam.
    wall->SetActive(false);
    StepSeconds(0.5f);
    EXPECT_TRUE(IsPersonHurt());
}

TEST_F(AbilityManagerTest, TheHitThatEmptiesTheAbsorbShieldGoesThroughAndEndsItForGood) {
    const auto shield = Slot("Ability.AbsorbShield").Cast<App::AbilityAbsorbShield>();
    EXPECT_FALSE(shield->AbsorbDamage(1));
    Press(PowerKey);
    // The shield takes 1000 and 1500, together 2500, but not a further 600. Its capacity must
    // therefore lie between 2500 and 3100 for these numbers to work.
    EXPECT_TRUE(shield->AbsorbDamage(1000));
    EXPECT_TRUE(shield->AbsorbDamage(1500));
    EXPECT_FALSE(shield->AbsorbDamage(600));
    EXPECT_FALSE(shield->IsRunning());
    // With its conditions no longer valid, the emptied shield cannot simply be started again.
    EXPECT_FALSE(shield->HasValidConditions());
}

TEST_F(AbilityManagerTest, AHeldPowerEndsWhenTheHeroTakesOff) {
    Slot("Ability.Healing");
    Hold(PowerKey);
    StepSeconds(0.3f);
    ASSERT_TRUE(power->IsRunning());
    Press(KeyCode::X);
    // The power key is still down, so the end comes from taking off and not from a release.
    EXPECT_TRUE(StepUntil([&] { return !power->IsRunning(); }, 2));
    Hold(PowerKey, false);
}

TEST_F(AbilityManagerTest, ABlowAtTheGroundHoldsTheHeroNoLongerThanItsClip) {
    // The one point pays for the upgrade below.
    hero->Saves()->SkillPoints.SetValue(1);
    ASSERT_TRUE(hero->SkillsManager()->TryUpgrade("Skill.Concentration")); // the powers themselves last longer
    // Each power comes with the seconds for which its blow may hold the hero.
    for (const auto& [id, blow] : {std::pair{"Ability.GroundHit", 2.0f}, {"Ability.GroundSlam", 0.5f}}) {
        SCOPED_TRACE(id);
        Slot(id);
        StepFrames(2);
        Press(PowerKey);
        const Vector3 start = hero->Position();
        const auto walked = [&] { return Distance(hero->Position().Flat(), start.Flat()); };
        Hold(KeyCode::W);
        StepSeconds(blow);
        // He pushes forward throughout the blow and must hardly move. In the 1.5 s after it he has
        // to get more than 2 units away.
        EXPECT_LT(walked(), 0.5f);
        StepSeconds(1.5f);
        EXPECT_GT(walked(), 2);
        // The power outlasts the blow, which shows that his standing still was not tied to its
        // running time.
        EXPECT_TRUE(power->IsRunning());
        Hold(KeyCode::W, false);
    }
}

TEST_F(AbilityManagerTest, ASharkThatIsReplacedUnusedLeavesNothingInTheScene) {
    Slot("Ability.Shark");
    // The frames let each change of slot take effect. No key is pressed in between, so the shark
    // is never used.
    StepFrames(2);
    Slot("Ability.Shield");
    StepFrames(2);
    EXPECT_FALSE(Scenes::Find<App::QvSharkController>(true));
}

TEST_F(AbilityManagerTest, AThrownPersonHurtsWhomHeHits) {
    Slot("Ability.ThrowObject");
    int hurt = 0;
    // From some angles he touches the ground in the same moment. Farther away his feet do before, and nobody is hurt.
    for (float aside = 2.5f; aside < 5; aside += 0.25f) {
        // Both are set up anew for each of the ten throws, from 2.5 to 4.75 aside, and despawned
        // after it, so no throw affects the next.
        const auto victim = SpawnVictim({aside, 0, 12}), missile = SpawnVictim({0, 0, 8});
        FillEnergy();
        LookAt(missile->Position() + Vector3::Up);
        // The first press picks up the missile; the second, after the turn towards the victim,
        // throws it.
        Press(PowerKey);
        StepSeconds(1.5f);
        LookAt(victim->Position() + Vector3::Up);
        Press(PowerKey);
        StepSeconds(1);
        for (const auto& person : {victim, missile}) {
            // Counts a person with half the health left, so one who is unhurt or was hit harder
            // adds nothing. The thrown one is hurt too, which makes 2 per throw and 20 in all; 18
            // leaves room for one miss.
            hurt += std::abs(person->Health()->GetCurrentHealth() - 0.5f) < 0.01f;
            person->Despawn();
        }
    }
    EXPECT_GE(hurt, 18) << "of ten throws, one may miss";
}

TEST_F(AbilityManagerTest, TelekinesisPassesOverAnimalsAndTakesNothingForThem) {
    Slot("Ability.ThrowObject");
    const auto spawner = director->GetManager<App::FarmingAnimalsSpawner>();
    const Vector3 place = Origin + Vector3{0, 0, 7};
    Ref<App::Animal> cow;
    spawner->StartRunlet(spawner->SpawnAnimal("Animal.Cow", 0, place, {},
                                              [&](const auto& animal) { (cow = animal)->Spawn(place, {}, true); }));
    // The cow arrives through a callback of a spawn that runs over several frames, so the test
    // waits for it.
    ASSERT_TRUE(StepUntil([&] { return bool(cow); }, 10));
    FillEnergy();
    const float energy = Energy();
    LookAt(cow->Position() + Vector3::Up);
    Press(PowerKey);
    // With nothing to grab, the press neither starts the power nor costs energy.
    EXPECT_FALSE(power->IsRunning());
    EXPECT_EQ(Energy(), energy);
    // The person stands behind the cow in the same direction, and the aim is not changed. The
    // second press must reach past the animal and only now take energy.
    person = SpawnVictim({0, 0, 11});
    Press(PowerKey);
    EXPECT_TRUE(StepUntil([&] { return IsPersonDown(); }, 1));
    EXPECT_LT(Energy(), energy);
}

}
