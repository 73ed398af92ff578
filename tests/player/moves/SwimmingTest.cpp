/*
 * Checks when swimming starts and ends and what depends on it: drifting up, diving by the look of
 * the camera, weapons, oxygen and flying. The tests move the hero into or out of the water with
 * Put, let time pass and then read the state, since the controllers need running frames to react.
 * Heights are local to the ground, so the surface is at 10 and a place at y 6 lies four metres
 * deep.
 */
#include "engine/render/Environment.h"
#include "foundation/app/Tags.h"
#include "foundation/records/GunType.h"
#include "player/City.h"
#include "world/characters/damage/Health.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/player/FlyController.h"
#include "world/player/SwimController.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/rendering/water/WaterSystem.h"
#include "world/vehicles/boats/WatersManager.h"
#include "world/water/WaterManager.h"
#include "world/weapons/PlayerWeaponsComponent.h"
#include "world/weapons/WeaponBase.h"

using namespace App;
using engine::KeyCode;

namespace {

/// The ground lies in the sea, 10 metres below its surface.
class Swimming : public City {
protected:
    Swimming() {
        ground->SetPosition({100, 7.6f, 60});
        // Its top is at 10.5, half a metre above the surface, so a hero put at 11 drops onto it.
        Box({0, 5, 0}, {40, 11, 20}); // a place to stand in the dry
    }
    engine::Ref<SwimController> swim = hero->SwimController();
};

}

TEST_F(Swimming, BeginsWhereHeCannotStand) {
    struct Case {
        float depth;
        bool swims;
    };
    for (const Case& each : {Case{0.5f, false}, {1.3f, false}, {1.9f, true}}) {
        SCOPED_TRACE(each.depth);
        Put({0, 11, 0});
        // The box is one metre high, so its top lies at 10 less the depth, exactly where he is put
        // next: 8.1 for a depth of 1.9.
        const auto floor = Box({0, 9.5f - each.depth, 90}, {10, 1, 10});
        Put({0, 10 - each.depth, 90});
        Wait(1.5f);
        EXPECT_EQ(swim->Running(), each.swims);
        floor->DestroyNow();
    }
    Put({0, 6, 60});
    Wait(12);
    EXPECT_TRUE(swim->Running());
    EXPECT_NEAR(Place().y, 8.5f, 0.1f); // drifted up, and rests with his head in the air
}

TEST_F(Swimming, GoesWhereThePlayerLooksAndComesOutUpright) {
    Box({0, 7, -16}, {40, 1, 20}, -20); // a beach
    Put({0, 8.5f, -36});
    Wait(6);
    ASSERT_TRUE(swim->Running());
    const auto swimTowards = [&](float pitch) {
        engine::Scenes::Find<ThirdPersonCamera>()->SetRotation(ground->Rotation() *
                                                               engine::Quaternion::Euler(pitch, 0, 0));
        Hold(KeyCode::W);
        Wait(2, [&] {
            // The check runs all through the swim, but only counts while the camera itself is in
            // the water.
            if (!Zt::Water::WaterSystem::WaterCheck(director->Camera()->Sceneling()->Position())) return;
            EXPECT_TRUE(director->Camera()->Effects().underwater > 0 &&
                        engine::Environment::Current().fogDensity > 0.02f)
                << "the first pictures of a dive, too, are blue";
        });
        Hold(KeyCode::W, false);
    };
    swimTowards(15);
    EXPECT_FALSE(swim->IsUnderwater()) << "a slight look down leads along the surface";
    swimTowards(45);
    EXPECT_TRUE(swim->IsUnderwater());
    Wait(8);
    EXPECT_GT(hero->Sceneling()->Up().y, 0.99f) << "he drifts up and rests upright, though the player still looks down";
    EXPECT_FALSE(swim->IsUnderwater());
    swimTowards(45);
    swimTowards(-60);
    EXPECT_FALSE(swim->IsUnderwater());
    // Leaves the camera looking almost level, so that W alone now carries him along to the beach.
    swimTowards(5);
    Hold(KeyCode::W);
    Wait(14);
    Hold(KeyCode::W, false);
    Wait(0.5f);
    EXPECT_FALSE(swim->Running());
    EXPECT_TRUE(hero->CharacterControl()->Grounded() && hero->Rigidbody()->UsesGravity());
    EXPECT_GT(hero->Sceneling()->Up().y, 0.9999f);
}

TEST_F(Swimming, EndsWhenHeTakesOffAlsoIfHeLooksSlightlyDown) {
    Put({0, 8.5f, 60});
    Wait(3);
    ASSERT_TRUE(swim->Running() && !swim->IsUnderwater());
    engine::Scenes::Find<ThirdPersonCamera>()->SetRotation(ground->Rotation() * engine::Quaternion::Euler(5, 0, 0));
    hero->FlyController()->Run();
    Wait(1);
    EXPECT_TRUE(hero->FlyController()->Running() && !swim->Running());
    EXPECT_GT(Place().y, 10) << "above the water";
}

TEST_F(Swimming, PutsAwayWhatHeHoldsAndTakesItUpAgainOnLand) {
    for (const GunType type : {GunType::Bat, GunType::Pistol}) {
        SCOPED_TRACE(int(type));
        // Empty hands give no weapon, which counts as not held.
        const auto isHeld = [&] {
            const auto weapon = hero->Weapons()->CurrentWeapon();
            return weapon && weapon->GetGunType() == type;
        };
        Put({0, 11, 0});
        hero->WeaponInventory()->SwitchToUnarmed(type);
        Wait(1);
        EXPECT_TRUE(isHeld());
        Put({0, 6, 60});
        Wait(1.5f);
        EXPECT_TRUE(swim->Running() && !isHeld());
        Put({0, 11, 0});
        Wait(1.5f);
        EXPECT_TRUE(isHeld());
    }
}

TEST_F(Swimming, UsesOxygenThatAlsoRecoversOnLand) {
    Put({0, -1, 60}); // so deep that he is below for three seconds
    const float healthy = hero->Health()->GetCurrentHealthNumeric();
    Wait(3);
    EXPECT_NEAR(swim->currentOxygen, 92, 1.7f);
    // He drifts upwards while he waits, so he is put back down before his oxygen is made to run
    // out.
    Put({0, -1, 60});
    swim->currentOxygen = 0.5f;
    Wait(1);
    // Oxygen stops at exactly 0, and the lack of it costs 20 to 40 health within the second.
    EXPECT_EQ(swim->currentOxygen, 0);
    EXPECT_NEAR(hero->Health()->GetCurrentHealthNumeric(), healthy - 30, 10);
    Put({0, 11, 0});
    Wait(1);
    EXPECT_FALSE(swim->Running());
    // More than 30 regained in one second, starting from 0.
    EXPECT_GT(swim->currentOxygen, 30);
}

TEST_F(Swimming, IsNotForTunnelsBelowTheSurface) {
    // As a trigger it does not keep him out, so he can be put inside. It covers z 55 to 65; the
    // first place, at z 40, is still open water.
    const auto tunnel = Box({0, 3, 60}, {10, 6, 10});
    tunnel->FindComponent<engine::Collider>()->SetTrigger(true);
    tunnel->SetTag(Tags::UnderwaterBlocker);
    WaterManager::Initialize(director->GetManager<WatersManager>());
    Put({0, 3, 40}); // he has swum in it before
    Wait(0.5f);
    Put({0, 0, 60});
    Wait(1.5f);
    EXPECT_FALSE(swim->Running() || swim->IsUnderwater());
    hero->FlyController()->Run();
    Wait(0.5f);
    EXPECT_TRUE(hero->FlyController()->Running());
}
