/*
 * Tries the hero's ways through the air: falling, jumping, gliding and flying, with the energy
 * they cost and what ends them. Tests place him with Put, hold keys while time passes, and read
 * Place and Velocity, which like Put are in the coordinates of the ground; the view is turned by
 * the ground's rotation to match. Several repeat everything at different frame rates, so state
 * such as held keys, energy and flight has to be brought back within each round.
 */
#include "foundation/records/GunType.h"
#include "player/City.h"
#include "world/characters/EnergyScript.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/player/FlyController.h"
#include "world/player/GlideController.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/RopeController.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/vehicles/aircraft/WingsController.h"

using namespace App;
using engine::KeyCode;

namespace {

class InTheAir : public HighGround {
protected:
    // Keeps the key down for a tenth of a second, so that a frame can see it before it is
    // released.
    void Press(KeyCode key) {
        Hold(key);
        Wait(0.1f);
        Hold(key, false);
    }
    // Initialised after the base class, which has made the hero by then.
    engine::Ref<GlideController> glide = hero->GlideController();
    engine::Ref<FlyController> fly = hero->FlyController();
    engine::Ref<EnergyScript> energy = hero->EnergyManager();
};

}

TEST_F(InTheAir, GlidesFromHighPlacesOnly) {
    struct Case {
        float height;
        bool glides;
    };
    for (const Case& each : {Case{2, false}, {40, true}}) {
        SCOPED_TRACE(each.height);
        Put({0, each.height, -95});
        Hold(KeyCode::W);
        float fastest = 0, longest = 0;
        Wait(7, [&] {
            if (!glide->Running()) return;
            // Adds up all the time he glides, a sixtieth of a second for each frame, even if he
            // glides in several stretches.
            longest += 1 / 60.f;
            fastest = std::max(fastest, Velocity().z);
        });
        Hold(KeyCode::W, false);
        // From 40 metres more than two seconds are expected. From 2 metres not a single frame may
        // count, which the next check demands.
        EXPECT_EQ(longest > 2, each.glides);
        if (!each.glides)
            EXPECT_EQ(longest, 0);
        else
            EXPECT_TRUE(fastest > 20 && fastest < 32) << fastest;
        Wait(1);
        EXPECT_TRUE(hero->CharacterControl()->Grounded());
        EXPECT_FALSE(glide->Running());
    }
}

// A view that stays beside the house behind him would sit in his neck, one that looks over its edge above him.
TEST_F(InTheAir, IsSeenFromBehindWhenHeLeapsOffARoof) {
    Box({0, 8, 0}, {12, 16, 12});
    const auto rig = engine::Scenes::Find<ThirdPersonCamera>();
    // The two steeper views have to keep farther from his chest, 1.8 metres instead of 1.2.
    for (const auto& [pitch, away] : {std::pair{0.0f, 1.2f}, {8, 1.2f}, {30, 1.8f}, {41, 1.8f}}) {
        Put({0, 16, 1});
        rig->SetRotation(ground->Rotation() * engine::Quaternion::Euler(pitch, 0, 0));
        Wait(0.5f);
        Hold(KeyCode::W);
        // Start values that any real measurement undercuts: a distance in metres, and a height in
        // the picture where 0 is the lower edge and 1 the upper.
        float nearest = 9, lowest = 1;
        bool hasGlided = false;
        Wait(2.5f, [&] {
            const engine::Vector3 chest = hero->Position() + engine::Vector3::Up;
            const engine::Vector3 head = hero->Animator()->Bone(engine::HumanBone::Head)->Position();
            lowest = std::min(lowest, director->Camera()->WorldToViewport(head).y);
            nearest = std::min(nearest, Distance(director->Camera()->Sceneling()->Position(), chest));
            hasGlided |= glide->Running();
        });
        Hold(KeyCode::W, false);
        EXPECT_TRUE(hasGlided);
        EXPECT_GT(nearest, away) << pitch;
        EXPECT_GT(lowest, 0.1f) << pitch; // of the picture's height
        // Lets him come down before he is put back on the roof.
        Wait(2);
    }
}

TEST_F(InTheAir, EachFallEndsOnceWithTheWeightOfItsHeight) {
    // The handler stays with the hero after this function has returned, so it shares the list
    // instead of referring to a local one.
    const auto falls = std::make_shared<std::vector<float>>();
    hero->CharacterControl()->Landed.Add([falls](float speed) { falls->push_back(speed); });
    for (const int rate : support::FrameRates) {
        SCOPED_TRACE(rate);
        const support::FrameRate frames(rate);
        // A low fall, then a high one. With a gravity of 9.81 they would end at about 6.3 and 15.3
        // metres per second, on either side of the limits 10 and 13.
        Put({0, 2, -80});
        Wait(1);
        Put({0, 12, -80});
        Wait(2);
        const auto dust = engine::Scenes::FindByName("landing_dust");
        EXPECT_TRUE(dust && Distance(dust->Position(), hero->Position()) < 2);
        Hold(KeyCode::W); // his steps are no falls
        Wait(1.5f);
        Hold(KeyCode::W, false);
        // Must hold before the first and the last entry are read, and shows that no landing was
        // told twice.
        ASSERT_EQ(falls->size(), 2u);
        EXPECT_LT(falls->front(), 10);
        EXPECT_GT(falls->back(), 13);
        falls->clear();
    }
}

// In a jump he begins to glide just above the ground.
TEST_F(InTheAir, LandsWithTheSpeedOfHisJump) {
    for (const int rate : support::FrameRates)
        for (const KeyCode gait : {KeyCode::None, KeyCode::W, KeyCode::LeftShift}) {
            SCOPED_TRACE(std::to_string(rate) + " " + std::to_string(int(gait)));
            const support::FrameRate frames(rate);
            Put({0, 0, -80});
            Hold(gait);
            Wait(1);
            // His speed on the ground with the same key, the most he may have after landing.
            const float before = Velocity().z;
            Hold(KeyCode::Space);
            EXPECT_TRUE(support::StepUntil([&] { return !hero->CharacterControl()->Grounded(); }, 1));
            Hold(KeyCode::Space, false);
            float inTheAir = 0;
            EXPECT_TRUE(support::StepUntil([&] {
                // Not overwritten in the frame in which he lands, so it keeps the last speed he
                // had in the air.
                if (!hero->CharacterControl()->Grounded()) inTheAir = Velocity().z;
                return hero->CharacterControl()->Grounded();
            }));
            // The key is still held, so he neither stumbles when he touches the ground nor gets a
            // push from the short glide.
            Wait(0.5f, [&] {
                EXPECT_GT(Velocity().z, inTheAir - 0.3f);
                EXPECT_LT(Velocity().z, before + 0.1f);
            });
            Hold(gait, false);
        }
}

TEST_F(InTheAir, FliesUntilHeLandsPressesAgainOrIsTired) {
    // Brings him up from the ground. A negative amount gives energy back, so each flight starts
    // rested whatever the one before has cost.
    const auto rises = [&] {
        energy->ConsumeEnergy(-100);
        Press(KeyCode::X);
        Hold(KeyCode::Space);
        Wait(1.5f);
        Hold(KeyCode::Space, false);
        EXPECT_TRUE(fly->Running());
        EXPECT_GT(Place().y, 5);
    };
    rises();
    // The first end: he sinks until he touches the ground, and his body has to fall by its own
    // weight again.
    Hold(KeyCode::LeftControl);
    Wait(3.8f);
    Hold(KeyCode::LeftControl, false);
    EXPECT_FALSE(fly->Running());
    EXPECT_TRUE(hero->CharacterControl()->Grounded() && hero->Rigidbody()->UsesGravity());

    rises();
    // The second end: the same key as for the start. The wait lets him drop to the ground before
    // he rises again.
    Press(KeyCode::X);
    EXPECT_FALSE(fly->Running());
    Wait(4);

    rises();
    // The third end. Consuming all but 4 leaves exactly 4: with 60 left, 56 are taken.
    energy->ConsumeEnergy(energy->CurrentEnergy() - 4);
    Wait(0.1f);
    EXPECT_FALSE(fly->Running());
    Wait(4);
    // 25 is more than the 4 that ended his flight, yet too little to begin one, so he cannot
    // flicker between both.
    energy->ConsumeEnergy(energy->CurrentEnergy() - 25);
    Press(KeyCode::X);
    EXPECT_FALSE(fly->Running()); // not before he has rested
}

TEST_F(InTheAir, NeitherFliesNorRopesWithHisFistsUp) {
    Press(KeyCode::MouseLeft);
    Wait(1);
    ASSERT_TRUE(hero->AdvancedFightController()->Running());
    Press(KeyCode::X);
    Press(KeyCode::C);
    EXPECT_FALSE(fly->Running() || hero->RopeController()->Running());
    hero->WeaponInventory()->SwitchToUnarmed(GunType::Pistol); // a gun in his hand ends the fist fight
    Wait(0.5f);
    // The same key that did nothing before now works, which shows that it was the fists that kept
    // him down.
    Press(KeyCode::X);
    EXPECT_TRUE(fly->Running());
}

// What stops him is the air alone.
TEST_F(InTheAir, FliesWhereThePlayerLooksAndStopsSoonAfterwards) {
    const auto rig = engine::Scenes::Find<ThirdPersonCamera>();
    for (const int rate : support::FrameRates)
        for (const float pitch : {-30.0f, 10.0f}) {
            SCOPED_TRACE(rate);
            SCOPED_TRACE(pitch);
            const support::FrameRate frames(rate);
            energy->ConsumeEnergy(-100);
            Put({0, 40, -95});
            // Started directly, so that neither a key nor a climb from the ground affects the
            // measurement.
            fly->Run();
            rig->SetRotation(ground->Rotation() * engine::Quaternion::Euler(pitch, 0, 0));
            Hold(KeyCode::W);
            Wait(2.5f);
            Hold(KeyCode::W, false);
            EXPECT_NEAR(Velocity().Length(), 28, 2);
            // A positive pitch looks down while a positive y goes up, hence the minus. At 10
            // degrees down the unit vector's y is about -0.17, and the result is 10 again.
            EXPECT_NEAR(-std::asin(Velocity().Unit().y) * engine::ToDegrees, pitch, 3);
            const engine::Vector3 end = Place();
            Wait(2);
            // At 28 metres per second he would cover 56 metres in this time if nothing slowed him.
            EXPECT_LT(Distance(Place(), end), 9);
            fly->Stop();
        }
}

TEST_F(InTheAir, FliesAcrossTheCityWithoutRest) {
    Put({0, 60, -50});
    Press(KeyCode::X);
    Hold(KeyCode::W);
    // Lets him reach his full speed first, so that the start does not spoil the ratio.
    Wait(3);
    const float start = energy->GetCurrentEnergy(), z = Place().z;
    for (int frame = 0; frame < 480; ++frame) engine::Loop::Step(1.0 / 240); // no rest between physics steps either
    // The way divided by the energy it took: 56 metres for 0.07 would give 800. If nothing were
    // consumed the result would be infinite and fail the upper limit.
    const float reach = (Place().z - z) / (start - energy->GetCurrentEnergy());
    EXPECT_TRUE(fly->Running() && reach > 500 && reach < 1500) << reach; // metres with all his energy
    Hold(KeyCode::W, false);
}

TEST_F(InTheAir, WingsPushWithEachBeatAndGlideForNothing) {
    WingsAnimationSettings wing;
    // Equal limits leave nothing to chance, so the frames can be counted.
    wing.startGlideTimeMin = wing.startGlideTimeMax = 2;
    wing.glideDelayMin = wing.glideDelayMax = 1;
    wing.Begin();
    int pushes = 0, glides = 0;
    // Six seconds are 360 frames at 60 per second: about half of them may push and a third glide.
    Wait(6, [&] {
        pushes += wing.CanAddForce();
        glides += wing.Glide();
    });
    EXPECT_NEAR(pushes, 180, 3);
    EXPECT_NEAR(glides, 120, 3);
}
