/*
 * Checks the rules of single powers: how far they reach, how damage falls with distance, which
 * aims let them start, and whether they hold at different frame rates. Most tests go through Cast,
 * which slots a power, waits until it is ready, aims and presses, and then step the stage until an
 * effect shows or time runs out. Lost gives the damage taken by anything with health. The
 * lightning storm is started by a held attack instead, while the boss powers and the coiled snake
 * are called directly.
 */
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "foundation/app/Layers.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "support/PowerStage.h"
#include "world/abilities/effects/TurnableToStone.h"
#include "world/abilities/powers/HellGate.h"
#include "world/abilities/showcase/WaterSnake.h"
#include "world/abilities/summons/AbilityTurnToStone.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/characters/ragdoll/BodyHold.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/vehicles/VehicleComponents.h"

namespace {

using namespace engine;
using namespace support;

class PowerRules : public PowerStage {
protected:
    // The frame rate object lives only as long as this call, so a test that sweeps frame rates
    // still aims at 60, and the rates differ only in how the power itself runs.
    void AimAt(Vector3 offset) {
        const FrameRate steadyHand(60);
        LookAt(Origin + offset);
        StepSeconds(0.1f);
    }
    // Slot comes first because `power` means the slotted ability. Energy is filled right before
    // the press, so earlier casts cannot starve this one. Whether the power really started is left
    // to the caller, as some aims are meant to fail.
    void Cast(const char* id, Vector3 aim) {
        Slot(id);
        ASSERT_TRUE(StepUntil([&] { return !power->IsRunning() && !power->IsCooldown(); }, 30));
        AimAt(aim);
        FillEnergy();
        Press(PowerKey);
    }
    // Health lost in points, counted from the maximum, so 0 means unhurt or fully healed.
    static float Lost(const Ref<Sceneling>& object) {
        const auto health = object->FindComponent<App::Health>();
        return health->MaxHealth() - health->GetCurrentHealthNumeric();
    }
};

TEST_F(PowerRules, GroundHitKillsNearAndHurtsFarByDistance) {
    // The victims stand 2, 5 and 11 from the hero and the car 6, so one blow is measured at four
    // distances.
    const auto near = SpawnVictim({0, 0, 2}), far = SpawnVictim({-5, 0, 0}), outside = SpawnVictim({0, 0, -11});
    car = SpawnCar({6, 0, 0});
    Cast("Ability.GroundHit", {0, 0, 10});
    StepSeconds(1.6f);
    EXPECT_FALSE(near->Health()->Dead()) << "during the wind-up";
    // The blow must land between 1.6 and 1.9 seconds after the cast.
    StepSeconds(0.3f);
    EXPECT_TRUE(near->Health()->Dead());
    EXPECT_NEAR(Lost(far->Sceneling()), 66, 0.1f); // a tenth from its first level
    // The sum comes to 99, so the car may lose between 96 and 102.
    EXPECT_NEAR(Lost(car), 3 * 66 * 3 / 6.0f, 3);
    EXPECT_EQ(Lost(outside->Sceneling()), 0);
    EXPECT_EQ(Lost(hero->Sceneling()), 0);
}

TEST_F(PowerRules, GolemDamageFallsOffWithDistance) {
    const auto near = SpawnVictim({2, 0, 6}), far = SpawnVictim({-5, 0, 6});
    Cast("Ability.Golem", {0, 0, 6});
    // Distances are taken from where the golem really stands, not from the point aimed at.
    const Vector3 golem = power->Sceneling()->Position();
    ASSERT_TRUE(StepUntil([&] { return Lost(near->Sceneling()) > 0; }, 3));
    // If the golem stands exactly at the aim, the near victim is 2 away and loses 100 * (1 - 2 /
    // 9.9), about 80, and the far one, 5 away, about 49. The wait above watches only the near one,
    // so both must be struck together.
    for (const auto& victim : {near, far})
        EXPECT_NEAR(Lost(victim->Sceneling()), 100 * (1 - Distance(victim->Position(), golem) / 9.9f),
                    1); // and a little further than unlearned
}

TEST_F(PowerRules, AimDecidesWhetherAPowerStarts) {
    constexpr Vector3 Wall{0, 5, 42}, Sky{30, 40, -40}, Ground{0, 0, 12}, FarGround{-60, 0, 0};
    const std::tuple<const char*, Vector3, bool> cases[] = {
        {"Ability.Earthquake", Wall, false}, {"Ability.Earthquake", Sky, true},   {"Ability.Dragon", Wall, false},
        {"Ability.Dragon", FarGround, true}, {"Ability.Golem", Sky, false},       {"Ability.HellGate", Wall, false},
        {"Ability.Meteor", Ground, true},    {"Ability.Meteor", FarGround, true}, {"Ability.Meteor", Sky, false},
        {"Ability.GroundBurst", Sky, false}, {"Ability.WormHole", Wall, false},   {"Ability.AcidSphere", Ground, false},
        {"Ability.Shark", Ground, false},    {"Ability.Voodoo", Ground, false},   {"Ability.ThrowingAxe", Sky, false},
        {"Ability.Portal", Sky, false}};
    for (const auto& [id, aim, starts] : cases) {
        // Powers come up several times in a row, as the meteor does. Cast waits for the last use
        // to end, so a running power is not mistaken for a new start.
        Cast(id, aim);
        // Read straight after the press, so a refused aim has to show at once.
        EXPECT_EQ(power->IsRunning(), starts) << id;
    }
}

/// He looks along the street, and the crosshair is far behind whom he fights.
TEST_F(PowerRules, WhatIsCastInABrawlStrikesTheBrawlers) {
    for (const char* id : {"Ability.FrostBomb", "Ability.IceArrows", "Ability.FreezingMine", "Ability.Earthquake",
                           "Ability.Golem", "Ability.StoneFall", "Ability.FallingRock", "Ability.Dragon",
                           "Ability.Meteor", "Ability.Tornado", "Ability.Storm", "Ability.BlackHole"}) {
        // He stands about 3 from the hero, while the aim lies 60 to the left.
        person = SpawnVictim({-3, 0, 1});
        Cast(id, {-60, 0, 0});
        // Being gone counts as struck, since a black hole leaves nobody to be hurt.
        EXPECT_TRUE(StepUntil([&] { return !person->IsSpawned() || IsPersonHurt() || IsPersonDown(); }, 7)) << id;
        // Striking this close must not knock the hero himself down.
        EXPECT_FALSE(hero->RagdollHelper()->Ragdolled()) << id;
        if (person->IsSpawned()) person->Despawn();
    }
}

TEST_F(PowerRules, FastPowersHitAtEveryFrameRate) {
    for (const char* id :
         {"Ability.SkullDash", "Ability.ThrowingAxe", "Ability.BlackHole", "Ability.Meteor", "Ability.AcidSphere"})
        for (const int fps : FrameRates) {
            SCOPED_TRACE(std::string(id) + " at " + std::to_string(fps));
            const FrameRate rate(fps);
            // Puts the hero back, because a dash in an earlier round moves him from the origin.
            hero->Sceneling()->SetPose(Origin, {});
            person = SpawnVictim({0, 0, 9});
            const auto isHit = [&] { return !person->IsSpawned() || IsPersonHurt(); };
            Slot("Ability.Shark"); // a fresh power, without a cooldown
            Cast(id, {0, 1.1f, 9});
            EXPECT_TRUE(StepUntil(isHit, 5));
            // Watches the hips on each step for a second after the hit: a ragdoll thrown too hard
            // can end up with positions that are no longer finite numbers. The ASSERT leaves only
            // the lambda, not the test.
            StepSeconds(1, [&] { ASSERT_TRUE(PersonHips().IsFinite()); });
            person->Despawn();
        }
}

TEST_F(PowerRules, AnAcidSphereHoldsWhomItCatches) {
    for (const int fps : FrameRates) {
        SCOPED_TRACE(fps);
        const FrameRate rate(fps);
        hero->Sceneling()->SetPose(Origin, {});
        person = SpawnVictim({0, 0, 9});
        Slot("Ability.Shark"); // a fresh power, without a cooldown
        Cast("Ability.AcidSphere", {0, 1.1f, 9});
        const auto bubble = power->Sceneling()->FindChild("bubble/sphere");
        // Gives the sphere time to reach and catch him, so that the distance is measured only once
        // he should be inside.
        StepSeconds(1);
        float farthest = 0; // metres from its middle
        // Keeps the largest distance over the rest of the power's run, so even a brief slip out of
        // the bubble fails the test.
        while (power->IsRunning()) {
            StepFrames();
            farthest = std::max(farthest, Distance(PersonHips(), bubble->Position()));
        }
        EXPECT_LT(farthest, 0.8f);
        person->Despawn();
    }
}

TEST_F(PowerRules, StrikesAgainOnTheSecondUse) {
    for (const char* id : {"Ability.Meteor", "Ability.StoneFall", "Ability.FallingRock", "Ability.GroundBurst",
                           "Ability.WaterSnake", "Ability.WaterBending"})
        for (const float x : {-6.0f, 6.0f}) {
            // Cast repeats this slotting and waiting. It is done here too so that the victim
            // appears only after the previous strike is over and cannot be hit by what is left of
            // it.
            Slot(id);
            ASSERT_TRUE(StepUntil([&] { return !power->IsRunning() && !power->IsCooldown(); }, 30));
            person = SpawnVictim({x, 0, 9});
            // The second round aims 12 to the right of the first, so a power that struck its old
            // place again would miss.
            Cast(id, {x, 0, 8.5f});
            EXPECT_TRUE(StepUntil([&] { return IsPersonDown() || IsPersonDead(); }, 4)) << id << " at " << x;
            person->Despawn();
        }
}

TEST_F(PowerRules, AGroundBurstComesAtTheEdgeOfARoof) {
    constexpr float Height = 45;
    const auto house = Sceneling::Create("house");
    // The box is placed by its middle, so half the height puts the roof at exactly 45. It reaches
    // 6 to each side, which leaves the victim 2 from the edge.
    house->SetPosition(Origin + Vector3{0, Height / 2, 0});
    house->SetLayer(App::Layers::Ground);
    house->AddComponent<BoxCollider>()->SetSize({12, Height, 12});
    hero->SetPosition(Origin + Vector3{0, Height + 0.1f, 0});
    person = SpawnVictim({0, Height, 4});
    Cast("Ability.GroundBurst", {0, Height + 0.1f, 4});
    EXPECT_TRUE(StepUntil([&] { return IsPersonDown() || IsPersonDead(); }, 3));
}

TEST_F(PowerRules, AHellGateOpensWhereItIsSeen) {
    const auto house = Sceneling::Create("house");
    house->SetLayer(App::Layers::Climbable);
    house->AddComponent<BoxCollider>()->SetSize({6, 10, 6});
    const Vector3 aim{-100, 0, 0};
    // Each case tells how high the hero stands, how wide the house is scaled and where the gate
    // should open. The aim is 100 to the left each time. The gate is expected 14 away on the
    // street and on the wide roof, but at the aim itself from the edge of a roof.
    struct {
        const char* from;
        float roof, width;
        Vector3 gate;
    } cases[]{
        {"the street", 0, 1, {-14, 0, 0}}, {"the edge of a roof", 10, 1, aim}, {"a wide roof", 10, 6, {-14, 9.9f, 0}}};
    for (const auto& each : cases) {
        house->SetLocalScale({each.width, 1, 1});
        // Puts the roof 0.1 below the given height. At 0 the house is wholly under the street; at
        // 10 it reaches up to 9.9. Width 1 leaves the hero 1 from the edge, while width 6 carries
        // the roof 18 to the left, past the expected gate.
        house->SetPosition(Origin + Vector3{0, each.roof - 5.1f, 0});
        hero->SetPosition(Origin + Vector3{-2, each.roof, 0});
        Cast("Ability.HellGate", aim);
        const auto gate = Scenes::Find<App::HellGate>();
        ASSERT_TRUE(gate) << each.from;
        EXPECT_LT(Distance(gate->Sceneling()->Position(), Origin + each.gate), 5) << each.from;
    }
}

TEST_F(PowerRules, WhatFallsReachesItsTargetBeforeAHouse) {
    const auto house = Sceneling::Create("house");
    house->SetPosition(Origin + Vector3{0, 0, 20});
    house->SetLayer(App::Layers::Climbable);
    // The depth of 12 around z = 20 puts the front at 14, only 4 behind the victim, so a slanting
    // fall from beyond would hit the house.
    house->AddComponent<BoxCollider>()->SetSize({40, 60, 12});
    person = SpawnVictim({0, 0, 10});
    for (const char* id : {"Ability.Meteor", "Ability.StoneFall", "Ability.FallingRock"}) {
        Cast(id, {0, 0, 10});
        StepSeconds(0.3f);
        EXPECT_EQ(Lost(person->Sceneling()), 0) << id << " struck before it could be seen";
        EXPECT_TRUE(StepUntil([&] { return IsPersonHurt(); }, 4)) << id;
        // A fresh victim for each power, or the check for no loss would see the last one's wounds.
        person->Despawn();
        person = SpawnVictim({0, 0, 10});
    }
    house->Destroy();
}

TEST_F(PowerRules, AStormSparesTheCarThatHeDrives) {
    Cast("Ability.Storm", {0, 0, 6});
    const auto other = SpawnCar({-2, 0, 6}), own = SpawnCar({2, 0, 6});
    // He gets in only after casting, so the storm is already under way when the car becomes his.
    Seat(hero, own->FindComponent<App::VehicleComponents>());
    ASSERT_TRUE(StepUntil([&] { return Lost(other) > 0; }, 3));
    // Read once the other car has been struck, which proves that the storm is at work. Comparing
    // with this value and not with 0 leaves out whatever hit his car before.
    const float before = Lost(own);
    StepSeconds(2);
    EXPECT_EQ(Lost(own), before);
}

TEST_F(PowerRules, HolesSwallowCars) {
    for (const char* id : {"Ability.BlackHole", "Ability.WormHole"}) {
        Slot(id); // ends the hole before
        const auto vehicle = SpawnVehicle("Vehicle.Hatchback", {1.5f, 0, 9});
        Cast(id, {0, 0, 7.5f});
        // The reference may turn null when the car is destroyed, so that is asked before
        // IsSpawned.
        EXPECT_TRUE(StepUntil([&] { return !vehicle || !vehicle->IsSpawned(); }, 8)) << id;
    }
}

TEST_F(PowerRules, AWormHoleWakesTreesButNoCrates) {
    Cast("Ability.WormHole", {0, 0, 7.5f});
    // Tree and crate are set down after the cast, half a unit to either side of the hole, so they
    // differ in kind and not in reach.
    const auto tree = Place("Assets/city/TreeRound.blueprint.json", {0.5f, 0, 7.5f});
    const auto crate = Place("Assets/templates/breakable/crate.blueprint.json", {-0.5f, 0, 7.5f});
    EXPECT_TRUE(StepUntil([&] { return !tree->IsActive(); }, 3));
    // The crate's unbroken part must still be showing.
    EXPECT_TRUE(crate->FindDeep("whole")->IsActive());
}

TEST_F(PowerRules, VoodooGetsTheDriverOutOfHisCar) {
    const auto vehicle = SpawnVehicle("Vehicle.Hatchback", {0, 0, 10});
    person = SpawnPerson({4, 0, 10}).As<App::HumanAgent>();
    // Moves him from beside the car into it, so the cast at the car has to find the person inside.
    Seat(person, vehicle);
    Cast("Ability.Voodoo", {0, 0, 10});
    StepSeconds(3);
    EXPECT_TRUE(IsPersonHurt());
    // Hurting him is not enough: the car must also end up without a driver.
    EXPECT_TRUE(StepUntil([&] { return !vehicle->GetCurrentDriver(); }, 5));
}

TEST_F(PowerRules, GreatLeapEndsOnTheGroundAtEveryFrameRate) {
    for (const int fps : FrameRates) {
        const FrameRate rate(fps);
        Cast("Ability.GreatLeap", {0, 0, 10});
        float top = 0;
        // Takes the highest point over all steps, since the peak lies somewhere within the six
        // seconds. It must come to between 14 and 20 at each frame rate.
        StepSeconds(6, [&] { top = std::max(top, hero->Position().y - Origin.y); });
        EXPECT_NEAR(top, 17, 3) << fps;
        EXPECT_TRUE(hero->PlayerAnimatorHandler()->GroundedState().Running()) << fps;
        // Coming down from that height must not hurt him.
        EXPECT_EQ(Lost(hero->Sceneling()), 0) << fps;
    }
}

TEST_F(PowerRules, LightningStormAnswersAHeldAttackInAFistFight) {
    person = SpawnVictim({0, 0, 2});
    Slot("Ability.LightningStorm");
    StepSeconds(1);
    // Slotting alone must not start it, nor does this test press the power key.
    EXPECT_FALSE(power->IsRunning());
    Hold(AttackKey);
    const auto hasBegun = [&] {
        person->Health()->HealToMaximum(); // or he may be beaten before it comes
        return power->IsRunning();
    };
    ASSERT_TRUE(StepUntil(hasBegun, 15)); // every other blow brings it
    Hold(AttackKey, false);
    Hold(KeyCode::S); // in vain: this power holds him where he is
    const Vector3 start = hero->Position();
    // The victim must be electrified within 1.5 seconds of the start.
    EXPECT_TRUE(StepUntil([&] { return person->HumanFireManager()->IsElectrified(); }, 1.5f));
    Screenshot("power-Ability.LightningStorm");
    // Flat leaves out the height, so being lifted does not count as walking away.
    EXPECT_LT(Distance(hero->Position().Flat(), start.Flat()), 0.5f);
    Hold(KeyCode::S, false);
    EXPECT_TRUE(StepUntil([&] { return !power->IsRunning(); }, 3));
    // He was last healed in the check that saw the power begin, so what he lacks now was lost
    // during the storm.
    EXPECT_GT(person->Health()->GetCurrentHealth(), 0.8f) << "it leaves the fight to his fists";
}

TEST_F(PowerRules, BossPowersWorkWithoutTheHeroAsOwner) {
    const auto caster = SpawnVictim({0, 0, 28});
    // Goes past the hero's slot: it loads the blueprint, makes an ability and initializes it with
    // the caster as owner before activating it at the point.
    const auto activate = [&](const char* id, Vector3 point) {
        const auto settings = App::SettingsManager::AbilitySettings()->Find(id);
        const auto ability = settings->BlueprintRef().Load()->Instantiate()->FindComponent<App::Ability>();
        ability->Initialize(director, caster->Sceneling(), caster, settings, {});
        EXPECT_TRUE(ability->Activate(point)) << id;
    };
    const auto prepared = SpawnVictim({4, 0, 28}), far = SpawnVictim({0, 0, 14});
    // Both are made ready for stone, so only the distance from the caster, 4 against 14, can
    // decide who freezes.
    for (const auto& each : {prepared, far})
        App::ServiceLocator::Get<App::TurnToStoneManager>()->InitializeTurnToStone(App::Agent::StaticType(),
                                                                                   each->Sceneling());
    activate("Ability.TurnToStone", {});
    EXPECT_TRUE(prepared->FindInChildren<App::TurnableToStone>()->IsFrozen());
    EXPECT_FALSE(far->FindInChildren<App::TurnableToStone>()->IsFrozen());

    // Aims at the far victim, whom the stone spell has just spared.
    activate("Ability.MeteorAI", far->Position());
    EXPECT_TRUE(StepUntil([&] { return far->Health()->Dead(); }, 3));
}

TEST_F(PowerRules, CoiledSnakeSlidesToItsTargetAndGoes) {
    const auto snake = Place("Assets/abilities/spells/WaterSerpentCoiled.blueprint.json", {4, 0, 4});
    const Vector3 target = Origin + Vector3{-8, 0, 14};
    // The tests below measure the drawn body, because its bounds show where the snake is seen.
    const auto body = snake->FindInChildren<MeshRenderer>();
    // Wants a world position, unlike Place, which is given an offset. The way is 12 to the left
    // and 10 ahead, about 15.6.
    snake->FindComponent<App::WaterSnake>()->WaterBend(target, {});
    StepSeconds(1.3f);
    Screenshot("coiled-snake");
    // Under way it must be stretched along the ground and not still coiled up.
    EXPECT_GT(body->WorldBounds().Size().Flat().Length(), 2.5f);
    EXPECT_GT(body->WorldBounds().Center().y, Origin.y + 0.2f) << "sunk into the ground";
    // Arrival means that some part of the body's bounds comes within 1 of the target, wherever its
    // middle is.
    EXPECT_TRUE(StepUntil([&] { return Distance(body->WorldBounds().ClosestPoint(target), target) < 1; }, 3));
    Screenshot("coiled-snake-arrived");
    EXPECT_TRUE(StepUntil([&] { return Distance(snake->FindChild("splash")->Position(), target) < 0.01f; }, 1));
    // The reference turns false once the snake has been destroyed, so it has to clear itself away.
    EXPECT_TRUE(StepUntil([&] { return !snake; }, 5));
}

}
