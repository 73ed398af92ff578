#include "player/City.h"
#include "world/characters/EnergyScript.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/player/FlyController.h"
#include "world/player/GlideController.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/camera/ClimbCameraFix.h"
#include "world/vehicles/aircraft/WingsController.h"

using namespace App;
using engine::KeyCode;

namespace {

class InTheAir : public City {
protected:
    void Press(KeyCode key) {
        Hold(key);
        Wait(0.1f);
        Hold(key, false);
    }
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
    for (const Case& each : {Case{8, false}, {90, true}}) {
        SCOPED_TRACE(each.height);
        Put({0, each.height, -95});
        Hold(KeyCode::W);
        float fastest = 0, longest = 0;
        Wait(7, [&] {
            if (!glide->Running()) return;
            longest += 1 / 60.f;
            fastest = std::max(fastest, Velocity().z);
        });
        Hold(KeyCode::W, false);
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

TEST_F(InTheAir, EachFallEndsOnceWithTheWeightOfItsHeight) {
    const auto falls = std::make_shared<std::vector<float>>();
    hero->CharacterControl()->Landed.Add([falls](float speed) { falls->push_back(speed); });
    for (const int rate : support::FrameRates) {
        SCOPED_TRACE(rate);
        const support::FrameRate frames(rate);
        Put({0, 2, -80});
        Wait(1);
        Put({0, 12, -80});
        Wait(2);
        const auto dust = engine::Scenes::FindByName("landing_dust");
        EXPECT_TRUE(dust && Distance(dust->Position(), hero->Position()) < 2);
        Hold(KeyCode::W); // his steps are no falls
        Wait(1.5f);
        Hold(KeyCode::W, false);
        ASSERT_EQ(falls->size(), 2u);
        EXPECT_LT(falls->front(), 10);
        EXPECT_GT(falls->back(), 15);
        falls->clear();
    }
}

TEST_F(InTheAir, FliesUntilHeLandsPressesAgainOrIsTired) {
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
    Hold(KeyCode::LeftControl);
    Wait(3.8f);
    Hold(KeyCode::LeftControl, false);
    EXPECT_FALSE(fly->Running());
    EXPECT_TRUE(hero->CharacterControl()->Grounded() && hero->Rigidbody()->UsesGravity());
    Wait(1);

    rises();
    Hold(KeyCode::LeftControl);
    ASSERT_TRUE(support::StepUntil([&] { return !fly->Running(); }, 6));
    Hold(KeyCode::LeftControl, false);
    Wait(0.3f);
    Press(KeyCode::X);
    EXPECT_FALSE(fly->Running()) << "he pressed to land, a moment after his feet touched the ground";
    Press(KeyCode::X);
    EXPECT_TRUE(fly->Running());
    Wait(1);
    Press(KeyCode::X);
    Wait(2);

    rises();
    Hold(KeyCode::W);
    Wait(1.5f);
    Hold(KeyCode::W, false);
    ASSERT_GT(hero->Rigidbody()->Velocity().Flat().Length(), 8);
    const engine::Vector3 end = Place();
    Press(KeyCode::X);
    EXPECT_FALSE(fly->Running());
    Wait(4);
    EXPECT_LT((Place() - end).Flat().Length(), 9) << "he lands where he wants to";

    rises();
    energy->ConsumeEnergy(energy->CurrentEnergy() - 4);
    Wait(0.1f);
    EXPECT_FALSE(fly->Running());
    Wait(4);
    energy->ConsumeEnergy(energy->CurrentEnergy() - 25);
    Press(KeyCode::X);
    EXPECT_FALSE(fly->Running()); // not before he has rested
}

TEST_F(InTheAir, TakesOffBelowALowRoof) {
    for (const float height : {1.9f, 2.4f}) // as of a bus shelter
        for (const int rate : support::FrameRates) {
            SCOPED_TRACE(rate);
            SCOPED_TRACE(height);
            const support::FrameRate frames(rate);
            energy->ConsumeEnergy(-100);
            Put({});
            const auto roof = Box({0, height + 0.1f, 0}, {4, 0.2f, 4});
            Press(KeyCode::X);
            Wait(3);
            EXPECT_TRUE(fly->Running());
            Hold(KeyCode::W);
            Wait(1.5f);
            Hold(KeyCode::W, false);
            EXPECT_TRUE(fly->Running());
            EXPECT_GT(Place().z, 3);
            Hold(KeyCode::LeftControl);
            EXPECT_TRUE(support::StepUntil([&] { return !fly->Running(); }, 4));
            Hold(KeyCode::LeftControl, false);
            roof->Destroy();
            Wait(1);
        }
}

TEST_F(InTheAir, LooksUpAgainAfterADive) {
    const auto view = engine::Scenes::Find<ClimbCameraFix>()->Sceneling()->Parent();
    const auto pitch = [&] { return engine::DeltaAngle(0, view->EulerAngles().x); };
    for (const bool flies : {true, false}) {
        SCOPED_TRACE(flies ? "flight" : "on foot");
        Put({0, flies ? 20.0f : 0.0f, 0});
        if (flies) Press(KeyCode::X);
        view->SetEulerAngles({60, view->EulerAngles().y, 0});
        Wait(0.2f);
        EXPECT_NEAR(pitch(), 60, 1);
        if (flies) {
            Hold(KeyCode::W);
            EXPECT_TRUE(support::StepUntil([&] { return !fly->Running(); }, 8));
            EXPECT_GT(pitch(), 50);
        }
        Wait(1.5f);
        Hold(KeyCode::W, false);
        EXPECT_NEAR(pitch(), flies ? 20 : 60, 2);
    }
}

TEST_F(InTheAir, FliesAwayFromAFistFight) {
    Press(KeyCode::MouseLeft);
    Wait(1);
    ASSERT_TRUE(hero->AdvancedFightController()->Running()); // his fists stay up
    Press(KeyCode::X);
    EXPECT_TRUE(fly->Running());
    EXPECT_FALSE(hero->AdvancedFightController()->Running());
    Wait(1);
    EXPECT_GT(Place().y, 2);
}

TEST_F(InTheAir, FliesAcrossTheCityWithoutRest) {
    Put({0, 60, -50});
    Press(KeyCode::X);
    Hold(KeyCode::W);
    Wait(3);
    const float start = energy->GetCurrentEnergy(), z = Place().z;
    for (int frame = 0; frame < 480; ++frame) engine::Loop::Step(1.0 / 240); // no rest between physics steps either
    const float reach = (Place().z - z) / (start - energy->GetCurrentEnergy());
    EXPECT_TRUE(fly->Running() && reach > 500 && reach < 1500) << reach; // metres with all his energy
    Hold(KeyCode::W, false);
}

TEST_F(InTheAir, WingsPushWithEachBeatAndGlideForNothing) {
    WingsAnimationSettings wing;
    wing.startGlideTimeMin = wing.startGlideTimeMax = 2;
    wing.glideDelayMin = wing.glideDelayMax = 1;
    wing.Begin();
    int pushes = 0, glides = 0;
    Wait(6, [&] {
        pushes += wing.CanAddForce();
        glides += wing.Glide();
    });
    EXPECT_NEAR(pushes, 180, 3);
    EXPECT_NEAR(glides, 120, 3);
}
