/*
 * Takes one truck through its four weapons in a single long scenario, where the right mouse button
 * goes on to the next weapon. Each stage builds on the last: ammunition, reloading, the chosen
 * target and the bodies left lying carry over, so the steps can't be reordered freely. The
 * launcher lambda asks for the current weapon at each call and so follows every switch.
 */
#include "Armoury.h"
#include "engine/effects/Particles.h"
#include "world/weapons/mounted/SleightGiftEmitterWeapon.h"
#include "world/weapons/mounted/WeaponController.h"
#include "world/weapons/mounted/WeaponLauncher.h"

namespace {

using namespace App;
using namespace support;
using engine::KeyCode, engine::Vector3;

class GunTruck : public Armoury {};

TEST_F(GunTruck, ItsDriverFiresEachWeaponInTurn) {
    const auto truck = SpawnVehicle("Vehicle.GunTruck", {3, 0, 0});
    const auto weapons = truck->FindInChildren<WeaponController>();
    const auto launcher = [&] { return weapons->GetCurrentWeapon().As<WeaponLauncher>(); };
    ASSERT_EQ(weapons->WeaponLists.Count(), 4);
    Press(Trigger, 0.3f);
    EXPECT_EQ(launcher()->GetAmmo(), 100); // nobody is at the wheel
    Seat(hero, truck);
    StepSeconds(1.5f);

    const auto person = Dummy({3, 0, 20});
    EXPECT_TRUE(FireUntil([&] { return person->Health()->GetCurrentHealth() < 1; }, 5, [&] { return Hips(person); }));
    Hold(Trigger);
    Photo("truck_gun", {9, 3.5f, -5}, {3, 1.5f, 6});
    EXPECT_TRUE(FireUntil([&] { return launcher()->Reloading; }, 15));
    EXPECT_TRUE(StepUntil([&] { return launcher()->GetAmmo() == 100; }, 3));
    person->Despawn();

    Press(KeyCode::MouseRight);
    const auto aside = Dummy({8, 0, 35});
    // The lock has to be on before the trigger is pressed, so a failure here ends the test.
    ASSERT_TRUE(StepUntil([&] { return launcher()->Target() == aside->Sceneling(); }, 3));
    Screenshot("truck_lock");
    Press(Trigger);
    EXPECT_TRUE(StepUntil([&] { return !aside->IsAlive(); }, 3)); // the missile has turned to him
    // The first body stays where it fell until all three are despawned. It lies about 35 from the
    // truck and the new man stands about 38 away, so a launcher that merely took the nearest would
    // keep the dead one.
    const auto next = Dummy({-2, 0, 38});
    EXPECT_TRUE(StepUntil([&] { return launcher()->Target() == next->Sceneling(); }, 3)) << "not the body before him";
    EXPECT_TRUE(FireUntil([&] { return !next->IsAlive(); }, 5, [&] { return Hips(next); }));
    StepSeconds(1); // another missile may be in the air
    const auto last = Dummy({5, 0, 40});
    EXPECT_TRUE(StepUntil([&] { return launcher()->Target() == last->Sceneling(); }, 3)) << "nor whom he aimed at";
    for (const auto& person : {aside, next, last}) person->Despawn();
    EXPECT_TRUE(FireUntil([&] { return launcher()->Reloading; }, 8));
    StepSeconds(1);
    EXPECT_LT(launcher()->Sceneling()->FindDeep("TurretPodModel")->LocalPosition().z, -0.3f); // back in its rack
    Photo("truck_load", {9, 3.5f, -5}, {3, 1.5f, 6});

    Press(KeyCode::MouseRight);
    const auto car = SpawnVehicle("Vehicle.Car", {3, 0, 22}, 90);
    EXPECT_TRUE(FireUntil([&] { return car->Health()->GetCurrentHealth() < 1; }, 8,
                          [&] { return car->Position() + Vector3::Up * 0.6f; }));
    StepSeconds(0.2f);
    Photo("truck_frost", {9, 3.5f, -5}, {3, 1.5f, 6});

    Press(KeyCode::MouseRight);
    Press(Trigger, 1);
    const auto shower = weapons->FindInChildren<GiftEmitterGameplayEffect>();
    // The next line dereferences the effect, hence ASSERT rather than EXPECT.
    ASSERT_TRUE(shower);
    EXPECT_TRUE(shower->FindInChildren<engine::Particles>()->IsPlaying());
    Photo("truck_gifts", {9, 3.5f, -5}, {3, 1.5f, 6});
    EXPECT_TRUE(StepUntil([&] { return !weapons->FindInChildren<GiftEmitterGameplayEffect>(); }, 5));

    Press(KeyCode::MouseRight);
    // Four presses over four weapon lists bring the index round to 0.
    EXPECT_EQ(weapons->CurrentWeapon, 0);
    EXPECT_EQ(truck->Health()->GetCurrentHealth(), 1);
}

}
