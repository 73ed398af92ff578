/*
 * Drives thrown and planted weapons mainly through the keys a player uses: a test selects a kind,
 * aims, presses a key and follows the thing until it is gone. It checks the ammunition spent, the
 * harm to people, cars and the thrower, and that a despawned victim or car keeps nothing of it.
 * Long waits between rounds matter, since the helper that finds a thrown object returns one from
 * the whole scene and would otherwise pick up a leftover. The final test repeats this in the city
 * with a pickup and the sea.
 */
#include "Range.h"
#include "engine/audio/AudioSource.h"
#include "engine/effects/LightningBeam.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/GunType.h"
#include "foundation/save/SaveEntities.h"
#include "world/characters/damage/HumanFireManager.h"
#include "world/combat/StickyRocketController.h"
#include "world/combat/guns/GrenadeThrowController.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/population/VehicleSpawner.h"
#include "world/projectiles/Damage.h"
#include "world/projectiles/effects/ImpactEffect.h"
#include "world/projectiles/effects/SpawnTimed.h"
#include "world/weapons/thrown/Explosive.h"
#include "world/weapons/thrown/Grenade.h"
#include "world/weapons/thrown/Molotov.h"
#include "world/weapons/thrown/Spear.h"
#include "world/weapons/thrown/StickyRocket.h"

using namespace App;
using namespace support;
using engine::KeyCode, engine::Ref, engine::Vector3;

class ThrownTest : public Range {
protected:
    using Range::Range;

    // This is the entry in the player's save that a throw takes its ammunition from, so tests set
    // and read the stock here.
    Ref<GunSaveEntity> Entry(GunType type) { return director->Saves()->playerSave.GetGunSave(type); }

    // Each call sets the stock anew, by default to 3, so what earlier throws spent does not carry
    // over to the next selection.
    void Select(GunType type, int count = 3) {
        Entry(type)->Ammo.SetValue(count);
        hero->WeaponInventory()->SwitchToGranade(type);
    }

    /// Presses the key and waits until the hand has let go.
    void Throw() {
        Press(KeyCode::G);
        // A throw that hangs is reported after 2 seconds, but the calling test goes on.
        EXPECT_TRUE(StepUntil([&] { return !hero->GrenadeThrowController()->Running(); }, 2));
    }

    /// The one that is in the world.
    template <class T>
    static Ref<T> Thrown() {
        // The result is empty when there is none, and the tests use that to see that a thing has
        // gone.
        return engine::Scenes::Find<T>();
    }

    // An offset from Origin, so it can be passed straight to Photo or compared with the places
    // given to Target.
    static Vector3 Hips(const Ref<Agent>& person) { return Ragdoll(person)->hipsBone->Position() - Origin; }
};

TEST_F(ThrownTest, EachKindIsThrownByTheKeyAndGetsItsVictimTwiceInARow) {
    using Person = Ref<Agent>;
    const auto isDown = [](const Person& person) { return Ragdoll(person)->Ragdolled() && Points(person) < 100; };
    struct Case {
        const char* name;
        GunType type;
        float distance;
        std::function<bool(const Person&)> isHit;
    };
    // Being hit means something else for each kind. The gravity grenade has to pull its victim
    // from 14 to under 12, and the star has to take more than 40 of his 100 points.
    const Case cases[] = {
        {"grenade", GunType::Grenade, 14, isDown},
        {"electric", GunType::ElectricGrenade, 14, isDown},
        {"gravity", GunType::GravityGrenade, 14,
         [](const Person& person) { return Ragdoll(person)->Ragdolled() && Hips(person).z < 12; }},
        {"molotov", GunType::Molotov, 18,
         [](const Person& person) { return person->FindComponent<HumanFireManager>()->IsBurning(); }},
        {"trap", GunType::BearTrap, 12, isDown},
        {"star", GunType::Shuriken, 12, [](const Person& person) { return Points(person) < 60; }},
    };
    for (const Case& kind : cases) {
        Select(kind.type);
        // The second round shows that the kind works again after its first use. The stock is not
        // refilled in between, so it reads 2 after the first throw and 1 after the second.
        for (int round = 1; round <= 2; ++round) {
            SCOPED_TRACE(testing::Message() << kind.name << " " << round);
            const auto person = Target({0.2f, 0, kind.distance});
            LookAt(person->Position() + Vector3{0, 1.3f, 0});
            Throw();
            EXPECT_EQ(Entry(kind.type)->Ammo.Value(), 3 - round);
            if (round == 1) Photo(std::string("thrown_") + kind.name + "_1", {2.5f, 1.7f, 1.5f}, {0, 1.2f, 0.6f});
            EXPECT_TRUE(StepUntil([&] { return kind.isHit(person); }, 30));
            StepSeconds(kind.type == GunType::Molotov ? 1 : 0.15f);
            // The camera moves closer for the small things: with 0.3 its offset of 6, 3, -7
            // shrinks to 1.8, 0.9, -2.1.
            const float away = kind.type == GunType::BearTrap || kind.type == GunType::Shuriken ? 0.3f : 1;
            if (round == 1)
                Photo(std::string("thrown_") + kind.name + "_2", Hips(person) + Vector3{6, 3, -7} * away, Hips(person));
            // After this time the grenade must be gone from the world and must no longer hold the
            // body.
            StepSeconds(12);
            EXPECT_FALSE(Thrown<IGrenade>());
            EXPECT_FALSE(BodyHold::IsHeld(person->Sceneling()));
            // Somebody who was killed may have despawned during the wait.
            if (person->IsSpawned()) person->Despawn();
        }
    }
    // The hero throws from a distance of 12 or more, so none of his own weapons may have counted
    // as an attack on him.
    EXPECT_FALSE(hero->Health()->AttackedRecently(1000));
}

TEST_F(ThrownTest, EachKindHarmsACarAndLeavesItAsItWasWhenItDespawns) {
    for (const GunType type : {GunType::Grenade, GunType::ElectricGrenade, GunType::GravityGrenade, GunType::Molotov,
                               GunType::ProximityMine, GunType::BearTrap}) {
        SCOPED_TRACE(int(type));
        const auto car = SpawnVehicle("Vehicle.Car", {0, 0, 13}, 90);
        // The molotov alone gets a driver, because it should set the person inside on fire as
        // well. For the others the reference stays empty and the steps with a driver are skipped.
        const auto driver = type == GunType::Molotov ? SpawnPerson({20, 0, 0}) : Ref<Agent>();
        if (driver) Seat(driver, car);
        Select(type);
        LookAt(car->Position() + Vector3{0, 1.5f, 0});
        Throw();
        if (type == GunType::ProximityMine || type == GunType::BearTrap) {
            StepSeconds(2);
            // Mines and traps lie and wait, so the car is put next to them. One that has already
            // gone off needs no help, and the car stays where it is.
            if (const auto lying = Thrown<Explosive>(); lying && !lying->IsExploded())
                car->Sceneling()->SetPosition(lying->Sceneling()->Position() + Vector3{1.3f, 0.5f, 0.8f});
        }
        EXPECT_TRUE(StepUntil([&] { return car->Health()->GetCurrentHealth() < 0.99f; }, 8));
        EXPECT_LT(Speed(car), 50);
        if (driver) EXPECT_TRUE(car->driver && driver->FindComponent<HumanFireManager>()->IsBurning());
        car->Despawn();
        StepSeconds(12);
        // The reference still leads to the car after its despawn, so the state in which it would
        // be used again can be read: full health, gravity on and no explosive left among its
        // children.
        EXPECT_EQ(car->Health()->GetCurrentHealth(), 1);
        EXPECT_TRUE(car->Rigidbody()->UsesGravity());
        EXPECT_FALSE(car->FindInChildren<Explosive>(true));
        EXPECT_FALSE(Thrown<IGrenade>());
        // A blast may have hurt the hero too, and the next kind should find him whole.
        hero->Health()->HealToMaximum();
    }
}

TEST_F(ThrownTest, AMolotovFliesToTheCrosshairAndBurnsOnlyWhatStaysThere) {
    // Aims, throws and waits for the bottle to break, then returns that place as an offset from
    // Origin. The bottle is still in the world afterwards, so a caller has to let it burn out
    // before the next throw.
    const auto throwAt = [&](Vector3 point, int rate) {
        LookAt(Origin + point);
        StepSeconds(0.1f);
        // The rate applies from here to the end of this function. The aim has settled before that,
        // at the rate in force outside.
        const FrameRate frames(rate);
        Throw();
        const auto bottle = Thrown<Molotov>();
        // The body becomes kinematic when the bottle breaks, which is how the test notices the
        // moment.
        EXPECT_TRUE(StepUntil([&] { return bottle->FindComponent<engine::Body>()->IsKinematic(); }, 1)) << "it broke";
        const auto glass = bottle->FindInChildren<MolotovSoundBreak>()->FindComponent<engine::AudioSource>();
        EXPECT_TRUE(glass->IsPlaying());
        return bottle->Position() - Origin;
    };
    for (const int rate : FrameRates) {
        SCOPED_TRACE(rate);
        Select(GunType::Molotov);
        const auto car = SpawnVehicle("Vehicle.Car", {5, 0, 16});
        EXPECT_GT(throwAt({0, 0, 25}, rate).z, 12);
        EXPECT_TRUE(StepUntil([&] { return car->Health()->GetCurrentHealth() < 1; }, 1));
        // The car is moved 19 further away, out of the fire. Its health is read after the move and
        // must not drop in the next 2 seconds.
        car->Sceneling()->SetPosition(Origin + Vector3{5, 0, 35});
        const float left = car->Health()->GetCurrentHealth();
        StepSeconds(2);
        EXPECT_EQ(car->Health()->GetCurrentHealth(), left);
        EXPECT_FALSE(hero->FindComponent<HumanFireManager>()->IsBurning());
        car->Despawn();
        // Thrown could find the old bottle in the next pass if it were still there.
        StepSeconds(10);
    }
    const auto wall = Wall(0.5f);
    EXPECT_GT(throwAt({-0.8f, 3, 0.5f}, 60).z, 0.2f) << "right before a wall";
    wall->Destroy();
    StepSeconds(10);
    Target({0, 0, 12});
    EXPECT_GT(throwAt({0, 1.6f, 12}, 60).y, 0.5f) << "it breaks on somebody";
    // The bottle broke higher than 0.5 on the person, but the part with the sound has to end up on
    // the ground, within 0.1.
    const float height = Thrown<Molotov>()->FindInChildren<MolotovSoundBreak>()->Sceneling()->Position().y - Origin.y;
    EXPECT_NEAR(height, 0, 0.1f) << "and burns on the ground";
}

TEST_F(ThrownTest, ATrapSparesTheMotorbikeThatItsThrowerRides) {
    Select(GunType::BearTrap);
    LookAt(Origin + Vector3{0, 0, 5});
    Throw();
    StepSeconds(2);
    // The motorbike arrives through a callback that may come some frames later, so the test waits
    // until this is filled.
    Vehicle motorbike;
    director->GetManager<VehicleSpawner>()->SpawnVehicle("Vehicle.Motorbike", Origin, {},
                                                         [&](const Vehicle& spawned) { motorbike = spawned; });
    ASSERT_TRUE(StepUntil([&] { return bool(motorbike); }, 2));
    hero->GetDriver(motorbike)->RunDirectlySitting(motorbike, false);
    const Vector3 place = Thrown<Explosive>()->Sceneling()->Position();
    StepSeconds(9); // it looks for somebody new every few seconds
    // Had the trap gone for the rider, it would have left its place. It may shift by less than
    // 0.1.
    EXPECT_LT(Distance(Thrown<Explosive>()->Sceneling()->Position(), place), 0.1f);
}

TEST_F(ThrownTest, AThrowThatIsInterruptedCostsNothing) {
    // Selecting another kind refills that kind's stock and not the grenades', so the final count
    // of 3 holds for both cases without hiding a lost grenade.
    const std::pair<const char*, std::function<void()>> interruptions[] = {
        {"another kind", [&] { Select(GunType::Molotov); }},
        {"a fall", [&] { hero->RagdollHelper()->SetRagdolled(true); }},
    };
    for (const auto& [name, interrupt] : interruptions) {
        SCOPED_TRACE(name);
        Select(GunType::Grenade);
        Press(KeyCode::G);
        // The throw has to be under way here, or the interruption would prove nothing.
        ASSERT_TRUE(hero->GrenadeThrowController()->Running());
        interrupt();
        StepSeconds(1.2f);
        EXPECT_FALSE(hero->GrenadeThrowController()->Running());
        EXPECT_FALSE(Thrown<Grenade>());
        EXPECT_EQ(Entry(GunType::Grenade)->Ammo.Value(), 3);
    }
}

TEST_F(ThrownTest, AMineWaitsUntilSomebodyCloseByLeavesAndHurtsItsThrowerToo) {
    Select(GunType::ProximityMine);
    LookAt(Origin + Vector3{0, 0, 8});
    for (int round = 0; round < 2; ++round) {
        Throw();
        const auto mine = Thrown<Explosive>();
        StepSeconds(3);
        const Vector3 place = mine->Sceneling()->Position() - Origin;
        // The mine must lie near enough to the hero, since he is expected to be hurt by it as
        // well.
        ASSERT_LT(place.Length(), 7.5f);
        // The mine's height is dropped so that the person stands on the ground, 2 to its side.
        const auto person = Target(place.Flat() + Vector3{2, 0, 0});
        StepSeconds(2);
        EXPECT_TRUE(mine->IsActivated());
        // He has stood there for 2 seconds: the mine is activated but waits.
        EXPECT_FALSE(mine->IsExploded());
        Photo("thrown_mine_1", place + Vector3{-1, 1, -1}, place);

        const float before = Points(hero);
        // He moves from 2 to 2.5 away from the mine, and leaving is what sets it off.
        person->Sceneling()->SetPosition(person->Position() + Vector3{0.5f, 0, 0});
        ASSERT_TRUE(StepUntil([&] { return mine->IsExploded(); }, 1));
        EXPECT_FALSE(person->IsAlive());
        EXPECT_LT(Points(hero), before);
        StepSeconds(0.3f);
        Photo("thrown_mine_2", place + Vector3{8, 3, -7}, place);
        // Shortly after the blast his hips are still in the air, higher than those of somebody
        // standing.
        EXPECT_GT(Hips(person).y, 1.2f);
        StepSeconds(3);
        EXPECT_FALSE(Thrown<Explosive>());
        person->Despawn();
        // The second round compares the hero's points again and should start from full health.
        hero->Health()->HealToMaximum();
    }
}

TEST_F(ThrownTest, StickyRocketsArePlantedLaunchedAndLostWithTheirHost) {
    const auto rockets = hero->StickyRocketController();
    Select(GunType::StickyRocket);
    const auto person = Target({1.2f, 0, 2.5f});
    LookAt(person->Position() + Vector3{0, 1.2f, 0});
    StepFrames(2);
    ASSERT_TRUE(rockets->CanStick());
    Photo("thrown_sticky_1", {0.2f, 1.6f, 1}, {1.2f, 1.1f, 2.5f});
    Press(KeyCode::G);
    StepFrames(2);
    EXPECT_TRUE(rockets->CanLaunch());
    person->Despawn();
    // The rocket was stuck to the person who has just despawned, so it has to vanish with him and
    // leave nothing to launch.
    StepFrames(3);
    EXPECT_FALSE(rockets->CanLaunch());

    const auto flyer = Target({1.2f, 0, 2.5f});
    // Whoever takes the place of the despawned person must not wear his rocket.
    EXPECT_FALSE(Thrown<StickyRocket>());
    StepSeconds(1);
    Press(KeyCode::V);
    StepSeconds(1);
    const auto car = SpawnVehicle("Vehicle.Car", {-2.2f, 0, 4.5f});
    // The aim is 2.1 behind the middle of the car, at the end nearer to the hero.
    LookAt(car->Position() + Vector3{0, 0.5f, -2.1f});
    StepSeconds(0.5f);
    Press(KeyCode::V);
    EXPECT_EQ(Shown<StickyRocket>(), 2);
    // The stock was 3: one was lost with the first person, one is on the second and one on the
    // car.
    EXPECT_EQ(rockets->AvailableRocketCount(), 0);
    EXPECT_FALSE(rockets->CanStick());

    Press(KeyCode::N);
    StepSeconds(0.6f);
    Photo("thrown_sticky_2", {5, 2, -2}, {-1, 1.5f, 5});
    StepSeconds(1.5f);
    // He began with his hips near 1.2, 1, 2.5 and the car at -2.2, 0, 4.5. Both must have been
    // carried more than 3 from there.
    EXPECT_GT((Hips(flyer) - Vector3{1.2f, 1, 2.5f}).Length(), 3);
    EXPECT_GT((car->Position() - Origin - Vector3{-2.2f, 0, 4.5f}).Length(), 3);
    EXPECT_TRUE(StepUntil([&] { return !Thrown<StickyRocket>(); }, 2));
    EXPECT_LT(Points(flyer), 100);
    EXPECT_LT(car->Health()->GetCurrentHealth(), 1);
    EXPECT_FALSE(BodyHold::IsHeld(flyer->Sceneling()));
}

TEST_F(ThrownTest, TheSpearCarriesItsVictimUntilItIsPutAwayAndKillsWhenThrown) {
    // Taking the spear needs time, so the weapon in hand is read 1.5 seconds later. The cast gives
    // an empty reference if it is something else.
    const auto takeSpear = [&] {
        hero->WeaponInventory()->SwitchToMeleeWeapon(GunType::Spear);
        StepSeconds(1.5f);
        return hero->MeleeWeaponController()->GetWeapon().As<Spear>();
    };
    Entry(GunType::Spear)->Buyed.SetValue(true);
    const auto spear = takeSpear();
    ASSERT_TRUE(spear);
    Photo("thrown_spear_1", {3, 1.5f, 1.5f}, {0, 1.1f, 0.3f});
    const auto near = Target({0, 0, 1.5f});
    // Being carried on the spear may change the weight of the body, so it is noted now and
    // compared after he has been let go.
    const float mass = Ragdoll(near)->GetTotalBodyMass();
    StepFrames(3);
    Press(KeyCode::MouseLeft);
    ASSERT_TRUE(StepUntil([&] { return spear->IsStingedEnemy(); }, 2));
    StepSeconds(1.5f);
    Photo("thrown_spear_2", {4, 1.8f, 2}, {0, 1.3f, 0.5f});
    Press(KeyCode::W, 1);
    StepSeconds(6);
    // The hero has walked on, so the victim is measured from him and not from the origin. Adding
    // Origin turns the offset back into a world position.
    EXPECT_LT((Hips(near) + Origin - hero->Position()).Length(), 3);
    EXPECT_GT(Hips(near).y, 0.5f);

    // Putting the spear away is what drops the victim. He has to lie low but alive, with his old
    // mass.
    hero->WeaponInventory()->SwitchToUnarmed(GunType::Unknown);
    StepSeconds(4);
    EXPECT_TRUE(near->IsAlive() && Ragdoll(near)->VeryRagdolled()); // he lies there for good
    EXPECT_LT(Hips(near).y, 0.5f);
    EXPECT_NEAR(Ragdoll(near)->GetTotalBodyMass(), mass, 0.01f);
    near->Despawn();

    // The hero is no longer where he began, so the next target is placed 14 ahead of his present
    // position.
    const auto far = Target(hero->Position() - Origin + Vector3{0, 0, 14});
    takeSpear();
    LookAt(far->Position() + Vector3{0, 1.1f, 0});
    StepSeconds(0.3f);
    Press(KeyCode::MouseLeft);
    StepSeconds(0.4f);
    Photo("thrown_spear_3", hero->Position() - Origin + Vector3{4, 1.5f, 1},
          hero->Position() - Origin + Vector3{0, 1.2f, 1});
    ASSERT_TRUE(StepUntil([&] { return !far->IsAlive(); }, 3));
    StepSeconds(1);
    Photo("thrown_spear_4", Hips(far) + Vector3{3, 1.5f, -1}, Hips(far));
    // Two spears show once one has been thrown. After another 15 seconds one is left and the body
    // is free.
    EXPECT_EQ(Shown<SpearWeapon>(), 2);
    StepSeconds(15);
    EXPECT_EQ(Shown<SpearWeapon>(), 1);
    EXPECT_FALSE(BodyHold::IsHeld(far->Sceneling()));
}

TEST_F(ThrownTest, AnElectricGrenadeSendsABoltAtEachPersonInReachEveryTime) {
    Target({-4, 0, 14}, "Civil.Ben");
    Target({3, 0, 10}, "Civil.Ann");
    Target({12, 0, 14}, "Civil.Milo");
    for (int use = 0; use < 2; ++use) {
        // Measured from the discharge at z 14, the three people are 4, 5 and 12 away. The first
        // two are in reach, which makes two bolts.
        SpawnTimed(Template("thrown/discharge").Load(), Origin + Vector3{0, 0, 14});
        StepSeconds(0.3f);
        Photo("thrown_chain", {0, 3, 4}, {0, 1, 14});
        EXPECT_EQ(Shown<engine::LightningBeam>(), 2) << use;
        StepSeconds(4);
        // The bolts have to be gone before the second use, which must again show exactly two and
        // not add to old ones.
        EXPECT_EQ(Shown<engine::LightningBeam>(), 0) << use;
    }
}

TEST_F(ThrownTest, TheBombOnTheProvingGroundGoesOffWhenACarRunsIntoIt) {
    // The bomb belongs to the scene and is not placed by the test. The reference becomes empty
    // when it goes off.
    const auto bomb = engine::Scenes::Find<VehicleDamageExplosion>();
    ASSERT_TRUE(bomb);
    const auto car = SpawnVehicle("Vehicle.Car", bomb->Sceneling()->Position() - Origin + Vector3{0, 0, -6});
    // The car starts 6 before the bomb at a speed of 10 and needs a little over half a second to
    // reach it.
    car->Rigidbody()->SetVelocity({0, 0, 10});
    EXPECT_TRUE(StepUntil([&] { return !bomb; }, 2));
    EXPECT_LT(car->Health()->GetCurrentHealth(), 1);
}

class ThrownInTheCity : public ThrownTest {
protected:
    // The scene name travels through the constructor that ThrownTest inherits from Range.
    ThrownInTheCity() : ThrownTest("SceneSettings.City") {}
};

TEST_F(ThrownInTheCity, AGrenadeIsPickedUpAndOnlySplashesInTheSea) {
    const int before = Entry(GunType::Grenade)->Ammo.Value();
    // The pickup is taken by being near it, so no key is pressed and the test just waits for the
    // stock to grow.
    hero->Sceneling()->SetPosition(Origin + Vector3{14, 0.2f, -68});
    ASSERT_TRUE(StepUntil([&] { return Entry(GunType::Grenade)->Ammo.Value() > before; }, 2));
    Photo("thrown_pickups", {19, 1.6f, -63}, {26, 0.7f, -66});
    Throw();
    ASSERT_TRUE(Thrown<Grenade>());
    Thrown<Grenade>()->Sceneling()->SetPosition(Origin + Vector3{0, -5, -150});
    // The speed of the throw is cleared, or the grenade would fly on from the place under water
    // where it has just been put.
    Thrown<Grenade>()->FindComponent<engine::Body>()->SetVelocity({});
    ASSERT_TRUE(StepUntil([&] { return !Thrown<Grenade>(); }, 3));
    StepSeconds(0.3f);
    Photo("thrown_splash", {6, 1, -140}, {0, -1, -150});
    engine::List<Ref<Explosion>> explosions; // every vehicle carries one
    engine::Scenes::FindAll(explosions);
    // Position tells them apart: none may be within 20 of where the grenade sank, whatever else is
    // active in the city.
    for (const auto& each : explosions)
        EXPECT_GT(Distance(each->Sceneling()->Position(), Origin + Vector3{0, -5, -150}), 20);
    EXPECT_EQ(Shown<ImpactEffectBase>(), 1);
}
