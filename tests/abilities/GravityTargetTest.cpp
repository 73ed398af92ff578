#include "engine/animation/Animator.h"
#include "engine/physics/Collider.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/catalogues/HouseSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "support/PowerStage.h"
#include "world/abilities/effects/TurnableToStone.h"
#include "world/abilities/gravity/GravityTargetManager.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/gameplay/GameHelper.h"
#include "world/interaction/RestPlaceInteractiveObject.h"
#include "world/player/progression/SkillsManager.h"
#include "world/population/HumanSpawner.h"
#include "world/vehicles/drivers/CarDriver.h"
#include "world/weapons/PlayerWeaponsComponent.h"
#include "world/weapons/WeaponBase.h"

namespace {

using namespace engine;
using namespace support;
using App::BodyHold, App::GravityState, App::GravityTarget, App::TargetType;

class GravityTargetTest : public PowerStage {
protected:
    Ref<Body> MakeCrate(Vector3 offset) {
        const auto crate = Sceneling::Create("crate");
        crate->SetPosition(Origin + offset);
        crate->AddComponent<BoxCollider>();
        const auto body = crate->AddComponent<Body>();
        body->SetMass(50);
        body->SetDrag(0.2f);
        return body;
    }
    /// He takes 100 points at its end.
    Ref<App::TurnableToStone> Petrify(const Ref<App::Agent>& victim) {
        const auto stone =
            Place("Assets/powers/templates/StoneEffect.blueprint.json", {})->FindComponent<App::TurnableToStone>();
        stone->Initialize(App::Agent::StaticType(), victim->Sceneling());
        stone->TurnToStone(100);
        return stone;
    }
};

TEST_F(GravityTargetTest, OverlappingHoldsRestoreTheOriginalInAnyOrder) {
    const auto crate = MakeCrate({5, 0.5f, 0});
    const auto collider = crate->FindComponent<Collider>();
    BodyHold first(crate->Sceneling()), second(crate->Sceneling());
    first.SetDrag(crate, 1).DisableColliders().BlockDespawn().SetParent(hero->Sceneling());
    second.SetDrag(crate, 2).DisableColliders().BlockDespawn();
    first.Release();
    EXPECT_EQ(crate->Drag(), 2);
    EXPECT_FALSE(collider->IsEnabled());
    EXPECT_FALSE(crate->Sceneling()->Parent());
    EXPECT_TRUE(BodyHold::IsDespawnBlocked(crate->Sceneling()));
    second = {};
    EXPECT_EQ(crate->Drag(), 0.2f);
    EXPECT_TRUE(collider->IsEnabled());
    EXPECT_FALSE(BodyHold::IsHeld(crate->Sceneling()));
}

TEST_F(GravityTargetTest, AHoldDoesNotUndoTheRagdollThatBeganUnderIt) {
    person = SpawnVictim({3, 0, 3});
    BodyHold hold(person->Sceneling());
    hold.DisableColliders().BlockStandUp();
    person->RagdollHelper()->SetRagdolled(true);
    StepSeconds(4);
    EXPECT_TRUE(IsPersonDown());
    hold.Release();
    EXPECT_FALSE(person->CapsuleCollider()->IsEnabled());
    EXPECT_TRUE(StepUntil([&] { return !IsPersonDown(); }, 5));
}

TEST_F(GravityTargetTest, LiftedBodiesHoverAtTheSameHeightAtEveryFrameRate) {
    Slot("Ability.LiftObjects");
    for (const int framesPerSecond : FrameRates) {
        const FrameRate rate(framesPerSecond);
        person = SpawnVictim({2, 0, 5});
        FillEnergy();
        Press(PowerKey);
        StepSeconds(1.5f);
        StepSeconds(4, [&] { ASSERT_NEAR(PersonHeight(), 4.5f, 2) << framesPerSecond; });
        EXPECT_FALSE(IsPersonHurt());
        StepSeconds(4);
        EXPECT_NEAR(person->Health()->GetCurrentHealth(), 0.7f, 0.001f) << "one impact counts, however he bounces";
        person->Despawn();
    }
}

TEST_F(GravityTargetTest, APropThatItsUserForgetsInMidAirComesDownAsItWas) {
    const auto crate = MakeCrate({5, 0.5f, 0});
    auto target = GravityTarget::Create(TargetType::Vehicle, crate->Sceneling(), {});
    target->Lift(1);
    for (int step = 0; step < 100; ++step) {
        target->Update(0.02f);
        Loop::Step(0.02);
    }
    EXPECT_EQ(target->State(), GravityState::ZeroGravity);
    EXPECT_GT(crate->Position().y, Origin.y + 2);
    target.reset();
    StepSeconds(3.5f);
    EXPECT_LT(crate->Position().y, Origin.y + 1);
    EXPECT_EQ(crate->Drag(), 0.2f);
}

TEST_F(GravityTargetTest, StoneKillsCitizensAndLetsTheHeroGoAtTheFirstHit) {
    person = SpawnVictim({1.5f, 0, 3});
    Petrify(person);
    const auto onHero = Petrify(hero);
    StepSeconds(1);
    Screenshot("stone");
    const float whole = hero->Health()->GetCurrentHealthNumeric();
    hero->Health()->ApplyDamage(10, App::DamageTypes::Internal, {}, {}, 0);
    EXPECT_FALSE(onHero->IsFrozen());
    EXPECT_TRUE(hero->Animator()->IsEnabled());
    EXPECT_FALSE(hero->Rigidbody()->IsKinematic());
    onHero->TurnToStone(100);
    StepSeconds(3.2f);
    EXPECT_EQ(hero->Health()->GetCurrentHealthNumeric(), whole - 110);
    EXPECT_TRUE(IsPersonDead());
    StepSeconds(1);
    EXPECT_FALSE(person->IsSpawned());
}

TEST_F(GravityTargetTest, WhoGetsOutOfATankAsStoneWalksAndShootsOnceItIsOver) {
    const auto tank = SpawnVehicle("Vehicle.Tank", {0, 0.1f, 8});
    hero->GetDriver(tank)->RunDirectlySitting(tank, false);
    StepSeconds(0.5f);
    const auto stone = Petrify(hero);
    Press(KeyCode::F);
    ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }, 1));
    const auto walk = [&] {
        const Vector3 start = hero->Position();
        Hold(KeyCode::W);
        StepSeconds(1);
        Hold(KeyCode::W, false);
        return Distance(hero->Position(), start);
    };
    EXPECT_LT(walk(), 0.1f);
    hero->WeaponInventory()->SwitchWeapon(App::SettingsManager::WeaponSettings()->Find("Weapon.Pistol"));
    ASSERT_TRUE(StepUntil([&] { return !stone->IsFrozen(); }, 3));
    EXPECT_GT(walk(), 1);
    const auto pistol = hero->FindComponent<App::WeaponsComponent>()->CurrentWeapon().As<App::IWeapon>();
    ASSERT_TRUE(pistol);
    const int rounds = pistol->GetAmmo();
    Press(AttackKey, 0.5f);
    EXPECT_LT(pistol->GetAmmo(), rounds);
}

TEST_F(GravityTargetTest, WhoTeleportsAsStoneWalksOnceBothAreOver) {
    Slot("Ability.Teleport");
    const auto stone = Petrify(hero);
    StepSeconds(2.6f);
    Press(PowerKey);
    ASSERT_TRUE(power->IsRunning());
    ASSERT_TRUE(StepUntil([&] { return !stone->IsFrozen(); }, 1));
    EXPECT_TRUE(power->IsRunning()) << "the stone ends first";
    ASSERT_TRUE(StepUntil([&] { return !power->IsRunning(); }, 3));
    EXPECT_FALSE(hero->Rigidbody()->IsKinematic());
}

TEST_F(GravityTargetTest, WhoTurnsToStoneOnABenchStaysSeated) {
    const auto bench = Place("Assets/templates/rest/bench.blueprint.json", {3, 0, 0})
                           ->FindComponent<App::RestPlaceInteractiveObject>();
    bench->Initialize({}, director, App::SettingsManager::FurnitureSettings()->Find("Furniture.Bench"));
    bench->Rest(App::RestType::SitDown);
    StepSeconds(1);
    const Vector3 seat = hero->Position();
    const auto stone = Petrify(hero);
    ASSERT_TRUE(StepUntil([&] { return !stone->IsFrozen(); }, 4));
    StepSeconds(1);
    EXPECT_TRUE(bench->IsResting());
    EXPECT_LT(Distance(hero->Position(), seat), 0.05f);
    bench->StopRest();
    EXPECT_FALSE(hero->Rigidbody()->IsKinematic());
}

TEST_F(GravityTargetTest, ATornadoWhirlsACrowdAndCarsAtSaneSpeedsAtEveryFrameRate) {
    const Vector3 eye{0, 0, 22};
    int falls = 0;
    for (const int framesPerSecond : FrameRates) {
        SCOPED_TRACE(framesPerSecond);
        const FrameRate rate(framesPerSecond);
        List<Ref<Body>> bodies;
        for (int i = 0; i < 6; ++i)
            bodies.Add(
                SpawnVictim(eye + Vector3{float(i) - 2.5f, 0, -3})->RagdollHelper()->pelvis->FindComponent<Body>());
        car = SpawnCar(eye + Vector3{2, 0, 3});
        bodies.Add(car->FindComponent<Body>());
        ASSERT_TRUE(Slot("Ability.Tornado")->Activate(Origin + eye));
        float fastest = 0, highest = 0;
        StepSeconds(9, [&] {
            for (const auto& body : bodies) {
                ASSERT_TRUE(body->Position().IsFinite());
                fastest = std::max(fastest, body->Velocity().Length());
                highest = std::max(highest, body->Position().y - Origin.y);
            }
        });
        EXPECT_LT(fastest, 60);
        EXPECT_GT(highest, 4);
        EXPECT_LT(highest, 40);
        if (car->FindComponent<Body>()->Position().y - Origin.y > 3) { // or it has rolled round on its nose
            ++falls;
            EXPECT_TRUE(StepUntil([&] { return car->FindComponent<App::Health>()->GetCurrentHealth() < 0.8f; }, 5));
        }
        DespawnCar();
        director->GetManager<App::HumanSpawner>()->DespawnAll();
        ASSERT_TRUE(StepUntil([&] { return power->CanActivate(); }, 20));
    }
    EXPECT_GE(falls, 2);
}

TEST_F(GravityTargetTest, WhoeverStepsOutOfALiftedCarFallsToTheGround) {
    Slot("Ability.LiftObjects");
    car = SpawnCar({0, 0, 8});
    person = SpawnVictim({4, 0, 12});
    Seat(person, car->FindComponent<App::VehicleComponents>());
    FillEnergy();
    Press(PowerKey);
    ASSERT_TRUE(StepUntil([&] { return car->Position().y > Origin.y + 3; }, 5));
    person->CarDriver()->Stop();
    EXPECT_TRUE(StepUntil([&] { return !person->GetVehicle(); }, 5));
    DespawnCar(); // or he may come to lie on it
    EXPECT_TRUE(StepUntil([&] { return PersonHeight() < 1.3f; }, 5));
}

TEST_F(GravityTargetTest, WhoeverIsThrownOutOfACarGetsUpBesideIt) {
    car = SpawnCar({0, 0, 8});
    person = SpawnVictim({4, 0, 12});
    Seat(person, car->FindComponent<App::VehicleComponents>());
    EXPECT_EQ(App::GameHelper::TryKickOffDriver(car), person->Sceneling());
    EXPECT_TRUE(StepUntil([&] { return !person->RagdollHelper()->Ragdolled(); }, 8));
    EXPECT_GT(Distance(person->Position().Flat(), car->Position().Flat()), 1.2f);
}

TEST_F(GravityTargetTest, WhoeverFallsBackIntoACarGetsUp) {
    car = SpawnCar({0, 0, 8});
    person = SpawnVictim({4, 0, 12});
    Seat(person, car->FindComponent<App::VehicleComponents>());
    App::GameHelper::TryKickOffDriver(car);
    StepSeconds(0.3f);
    person->RagdollHelper()->pelvis->SetPosition(car->Position() + Vector3::Up * 0.8f);
    person->RagdollHelper()->SetRagdollVelocity({});
    EXPECT_TRUE(StepUntil([&] { return !person->RagdollHelper()->Ragdolled(); }, 12));
}

TEST_F(GravityTargetTest, WhirlsLiftTrucksOnceTheirSkillHasGrown) {
    const Vector3 eye{0, 0, 18};
    for (const char* name : {"Tornado", "BlackHole"}) {
        Slot(std::string("Ability.") + name);
        for (const bool isSkilled : {false, true}) {
            SCOPED_TRACE(testing::Message() << name << isSkilled);
            director->Saves()->playerSave.SkillPoints.SetValue(2);
            while (isSkilled && hero->SkillsManager()->TryUpgrade(std::string("Skill.") + name)) continue;
            const auto truck = SpawnVehicle("Vehicle.Truck", eye + Vector3{3, 0, 0});
            ASSERT_TRUE(StepUntil([&] { return power->CanActivate(); }, 30));
            FillEnergy();
            ASSERT_TRUE(power->Activate(Origin + eye));
            const auto isSwallowed = [&] { return !truck || !truck->IsSpawned(); };
            const bool isLifted = StepUntil([&] { return isSwallowed() || truck->Position().y > Origin.y + 2; }, 6);
            EXPECT_EQ(isLifted, isSkilled);
            power->Deactivate();
            if (!isSwallowed()) truck->Despawn();
        }
    }
}

TEST_F(GravityTargetTest, ParkedHelicoptersAndHorsesRiseToo) {
    Slot("Ability.LiftObjects");
    for (const char* id : {"Vehicle.Helicopter", "Vehicle.Horse"}) {
        SCOPED_TRACE(id);
        const auto vehicle = SpawnVehicle(id, {0, 0, 10});
        StepSeconds(0.5f);
        const float ground = vehicle->Position().y;
        FillEnergy();
        Press(PowerKey);
        EXPECT_TRUE(StepUntil([&] { return vehicle->Position().y > ground + 1; }, 4));
        const auto lies = [&] { // a helicopter perhaps on its rotor
            return vehicle->Position().y < ground + 3 && vehicle->Rigidbody()->Velocity().Length() < 0.1f;
        };
        EXPECT_TRUE(StepUntil([&] { return !power->IsRunning() && lies(); }, 12));
        vehicle->Despawn();
        StepSeconds(3.2f); // until the power is ready again
    }
}

}
