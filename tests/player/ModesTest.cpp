/*
 * Checks how a running character mode limits what else a character may do. A small component with
 * settable answers plays the mode, first on a plain agent to question the handler directly, then
 * on the hero to see the effect on aiming, vehicles, walking and jumping. The last test covers the
 * automatic walk, which gives way to the player's keys.
 */
#include "engine/core/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/navigation/NavObstacle.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "player/City.h"
#include "world/characters/HumanAgent.h"
#include "world/player/CharacterModesHandler.h"
#include "world/player/PlayerNavigator.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/VistorCamera.h"
#include "world/vehicles/VehicleComponents.h"

using namespace App;
using Mode = CharacterMode;

namespace {

/// One of whatever mode is wanted.
struct Doing final : AgentComponent, ICharacterModeVehicleDriver {
    ENGINE_TYPE(Doing)
public:
    App::CharacterMode CharacterMode() const override { return mode; }
    bool Running() const override { return isRunning; }
    void Stop() override { isRunning = false; }
    // Stop does not look at this, so whoever wants to respect a refusal must ask first.
    bool CanStop() const override { return canStop; }
    // The assignment is also the answer: with canRun false the call returns false and clears
    // isRunning as well.
    bool Run(bool, bool, bool) override { return isRunning = canRun; }
    Mode mode = Mode::Swim;
    bool isRunning = false, canStop = true, canRun = false;
};
// An agent who is not the hero, and who counts as standing without any ground beneath him.
struct Somebody final : HumanAgent {
    ENGINE_TYPE(Somebody)
public:
    bool IsGrounded() const override { return true; }
};

}

ENGINE_DESCRIBE(Doing) {}
ENGINE_DESCRIBE(Somebody) {}

TEST_F(HighGround, RunningModesMatchMasks) {
    const auto object = engine::Sceneling::Create("somebody");
    const auto agent = object->AddComponent<Somebody>();
    const auto modes = object->AddComponent<CharacterModesHandler>();
    const auto first = object->AddComponent<Doing>(), second = object->AddComponent<Doing>();
    // Both Doing components are in place before this. The next test adds one later and has to
    // initialize the handler again.
    agent->Initialize(director, {}, {});

    // Covers several modes at once; the cases below expect Swim inside it and Car outside.
    constexpr Mode grenade = Mode(0x6448007);
    struct Case {
        Mode runs, mask;
        bool isIn;
    };
    // Uncontrolled matches the mask Tank, so a match does not need equal values. Default does not
    // match while Glide runs.
    for (const Case& each : {Case{Mode::Car, grenade, false},
                             {Mode::Swim, grenade, true},
                             {Mode::Uncontrolled, Mode::Tank, true},
                             {Mode::Uncontrolled, Mode::Uncontrolled, true},
                             {Mode::Glide, Mode::Default, false},
                             {Mode::Glide, Mode::Uncontrolled, false}}) {
        // The first component stands idle in Swim meanwhile, so the Car case also shows that a
        // mode which is not running does not count.
        second->mode = each.runs;
        second->isRunning = true;
        EXPECT_EQ(modes->ContainsRunningProvidersFlags(each.mask), each.isIn)
            << int(each.runs) << ' ' << int(each.mask);
    }
    // The second still runs Glide from the last case, so the mask matches through it even though
    // Car is not in the mask.
    first->isRunning = true;
    first->mode = Mode::Car;
    EXPECT_TRUE(modes->ContainsRunningProvidersFlags(Mode::Glide | Mode::Default)); // one of two is enough
    first->canStop = false;
    // The answer is true although one driver refused and runs on.
    EXPECT_TRUE(modes->StopRunningVehicleDrivers());
    EXPECT_TRUE(first->isRunning && !second->isRunning);
    // Unlike the call before, this one must also end the driver whose CanStop still says no.
    // Nobody has canRun set yet, so starting fails as well.
    modes->TryStopAll();
    EXPECT_FALSE(modes->IsRunningAnyVehicleDrivers() || modes->TryRunVehicleDrivers(false));
    // The first still cannot start, so success means that the handler went on to the second.
    second->canRun = true;
    EXPECT_TRUE(modes->TryRunVehicleDrivers(false));
    second->Stop();

    EXPECT_TRUE(modes->ContainsRunningProvidersFlags(Mode::Default)); // nobody holds who is not the hero
    EXPECT_FALSE(modes->ContainsRunningProvidersFlags(Mode::Uncontrolled));
    // For the hero, the controller's flag decides which of the two is reported when nothing else
    // runs.
    for (const bool isFree : {true, false}) {
        hero->PlayerController()->controlled = isFree;
        EXPECT_EQ(hero->CharacterModesHandler()->ContainsRunningProvidersFlags(Mode::Default), isFree);
        EXPECT_EQ(hero->CharacterModesHandler()->ContainsRunningProvidersFlags(Mode::Uncontrolled), !isFree);
    }
    agent->Deinitialize();
}

TEST_F(HighGround, RunningModesRestrictWhichMayStart) {
    const auto doing = hero->Sceneling()->AddComponent<Doing>();
    const auto control = hero->PlayerController();
    hero->CharacterModesHandler()->Initialize(hero); // finds it too

    const auto camera = director->CameraManager()->VISTORCamera();
    // Tank has to come last: it is the only one that allows aiming, and the call after the loop
    // needs aiming to be on in order to end it.
    for (const Mode mode : {Mode::Swim, Mode::Bicycle, Mode::Tank}) {
        doing->mode = mode;
        doing->isRunning = true;
        control->TryActivateAimingShooting(false);
        EXPECT_EQ(control->IsAimingShooting(), mode == Mode::Tank);
        EXPECT_EQ(camera->Mode() == VistorCameraMode::PlayerAimingShooting, mode == Mode::Tank);
    }
    control->TryActivateAimingShooting(false); // the same button ends it
    EXPECT_FALSE(control->IsAimingShooting());

    // Out of the vehicle with the first press, in again with the second.
    for (const bool isIn : {false, true}) {
        // The mode still runs from the loop above, so the first press has something to leave;
        // canRun matters for the second.
        doing->canRun = true;
        ServiceLocator::GetInput()->Vehicle.TryInvokeAction();
        Wait(0.1f);
        EXPECT_EQ(doing->isRunning, isIn);
    }
    doing->mode = Mode::Car;
    Hold(engine::KeyCode::W);
    Wait(0.5f);
    EXPECT_LT(Velocity().Length(), 0.1f); // his feet rest
    Hold(engine::KeyCode::W, false);
    // The jump is asked for and let go while the mode runs. A request kept for later would lift
    // him after the mode ends.
    Hold(engine::KeyCode::Space);
    Wait(0.1f);
    Hold(engine::KeyCode::Space, false);
    doing->isRunning = false;
    Wait(0.3f);
    EXPECT_LT(Place().y, 0.1f); // nor does he jump once he is out
}

TEST_F(HighGround, AutoWalkEndsOnPlayerInput) {
    const auto door = engine::Sceneling::Create("door", ground);
    const auto navigator = hero->PlayerNavigator();
    struct Case {
        float after;
        bool isForced, isLed;
    };
    // A gentle interruption is ignored at 0.1 seconds but works at 0.6, while a forced one works
    // at once. The first case leaves him walking, so the second order comes on top of a running
    // one.
    for (const Case& each : {Case{0.1f, false, true}, {0.1f, true, false}, {0.6f, false, false}}) {
        navigator->NavigateTo(door);
        EXPECT_TRUE(navigator->Navigating() && hero->NavMeshAgent()->IsEnabled() &&
                    !hero->NavMeshObstacle()->IsEnabled());
        Wait(each.after);
        navigator->Interrupt(each.isForced);
        EXPECT_EQ(navigator->Navigating(), each.isLed);
        EXPECT_EQ(hero->NavMeshObstacle()->IsEnabled(), !each.isLed);
    }
    navigator->NavigateTo(door);
    // Waits out the time in which gentle interruptions are ignored, so that the key can end the
    // walk.
    Wait(0.6f);
    Hold(engine::KeyCode::W);
    Wait(0.3f);
    EXPECT_FALSE(navigator->Navigating());
    EXPECT_GT(Velocity().z, 1);
}
