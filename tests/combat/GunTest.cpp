/*
 * Plays out gunfights through simulated input and checks their outcome: rounds spent, health lost,
 * where guns, view and crosshair point. A typical test draws a gun, places a dummy, turns the view
 * to it, then holds or taps inputs while the simulation is stepped, and at last reads hero, gun
 * and victim. Inputs, steps and readings depend on their order: a value to compare with is read
 * before the shot, and a gun gets time to rise before its direction is measured. Held buttons and
 * sticks are let go by the tests themselves, so that one pass of a loop does not feed the next.
 */
#include "Arena.h"
#include "engine/animation/Animator.h"
#include "engine/core/Payload.h"
#include "engine/input/InputAxis.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/ui/Canvas.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/hints/HintsBarManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/records/GunType.h"
#include "foundation/save/SaveEntities.h"
#include "frontend/hud/HUDHitIndicator.h"
#include "support/Devices.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/damage/HitZone.h"
#include "world/combat/guns/AimAssist.h"
#include "world/combat/guns/AimingController.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/melee/HitHandler.h"
#include "world/hits/Hits.h"
#include "world/weapons/VirtualTarget.h"

namespace {

class Guns : public Arena {
protected:
    // The cast gives the interface with the clip, the reserve and the left-hand grip, which these
    // tests read.
    Ref<IWeapon> DrawGun(GunType type) { return Draw(type).As<IWeapon>(); }
    static Vector3 Chest(const Ref<EnemyAgent>& agent) {
        return agent->PlayerAnimatorHandler()->Animator()->Bone(HumanBone::Chest)->Position();
    }
    Ref<engine::Camera> View() const { return director->Camera(); }
    // An angle as seen from the camera, so the same miss counts for less the farther away the
    // point is: 1 m aside at 12 m from the camera is about 4.8 degrees.
    float DegreesOff(Vector3 point) const {
        return Angle(director->VirtualTarget()->GetDirection(), point - View()->Sceneling()->Position());
    }

    // A stick or trigger is let go by a second call with 0.
    static void Move(engine::AxisSource axis, float value) { engine::Input::SimulateStick(axis, value); }
};

TEST_F(Guns, EveryGunPointsAtTheCrosshairAndLiesInBothHands) {
    const FrameRate frames(30);
    const auto leftHand = hero->PlayerAnimatorHandler()->Animator()->Bone(HumanBone::LeftHand);
    for (const GunType type : GunTypeDefinition::GunTypes) {
        const auto item = SettingsManager::WeaponSettings()->FindWeaponSettingsItemByGunType(type);
        // A type without a settings entry is passed over, so the list may name more types than are
        // set up as weapons.
        if (!item) continue;
        SCOPED_TRACE(item->ID());
        const auto gun = DrawGun(type);
        ASSERT_TRUE(gun);
        Hold(Aim);
        // Time for the arms to come up; measured at once, the gun would still be on its way.
        StepSeconds(0.6f);
        Portrait("aim_" + item->ID());
        const auto held = gun->GetSceneling();
        // The line to the virtual target starts at the gun and not at the camera, so this checks
        // the model in his hands rather than the view.
        EXPECT_LT(Angle(held->Forward(), director->VirtualTarget()->Sceneling()->Position() - held->Position()), 8);
        // A gun without a grip for the left hand is checked for its direction alone.
        if (const auto grip = gun->GetLeftHandPosition())
            EXPECT_LT(Distance(leftHand->Position(), grip->Position()), 0.22f);
        Hold(Aim, false);
    }
}

TEST_F(Guns, OneTapOnALoweredGunFiresOneShotAtAnyFrameRate) {
    const auto pistol = DrawGun(GunType::Pistol);
    // With 5000 hit points one victim lasts through all the rates, which is why each loss is
    // compared with the one before the shot and not with zero.
    const auto victim = Dummy({0, 0, 8}, 5000);
    for (const int rate : FrameRates) {
        SCOPED_TRACE(rate);
        // The shot of the previous rate has left the gun raised. The tap must meet a lowered one,
        // so the test waits for it to sink.
        ASSERT_TRUE(StepUntil([&] { return hero->ShotController()->AimState() == AimState::LowGun; }, 8));
        Portrait("lowered");
        LookAt(Chest(victim));
        const FrameRate frames(rate);
        const int ammo = pistol->GetAmmo();
        const float lost = Lost(victim->Health());
        // One millisecond is shorter than a frame at any rate below 1000 a second. The shot still
        // has to come, and only once: an unchanged count would mean a lost tap, two rounds gone a
        // repeated one.
        Press(Attack, 0.001f);
        StepSeconds(1.2f);
        EXPECT_EQ(pistol->GetAmmo(), ammo - 1);
        EXPECT_GT(Lost(victim->Health()), lost);
    }
}

TEST_F(Guns, ShotsDoNotCheckHisRunAndHeAimsAtAWalk) {
    DrawGun(GunType::Pistol);
    LookAt(Origin + Vector3{0, 1, 40});
    const auto speed = [&] { return hero->Rigidbody()->Velocity().Flat().Length(); };
    for (const KeyCode gait : {KeyCode::W, KeyCode::LeftShift}) {
        Hold(gait);
        StepSeconds(1);
        // The lowest speed counts, not the last one: watch runs while the time is stepped, so a
        // short check of his pace during or after the shot is caught too.
        float slowest = speed();
        const auto watch = [&] { slowest = std::min(slowest, speed()); };
        Hold(Attack);
        StepSeconds(0.1f, watch);
        Hold(Attack, false);
        StepSeconds(0.5f, watch);
        // Well above the 1.4 of the aiming walk measured below, so falling into that walk for a
        // moment would already fail.
        EXPECT_GT(slowest, 4);
        Hold(gait, false);
        StepSeconds(0.5f);
    }
    Hold(Aim);
    Hold(KeyCode::W);
    StepSeconds(1);
    EXPECT_NEAR(speed(), 1.4f, 0.1f);
}

TEST_F(Guns, ATriggerHeldSinceBeforeTheGunCameFiresOnlyAnAutomaticOne) {
    const auto pistol = SettingsManager::WeaponSettings()->FindWeaponSettingsItemByGunType(GunType::Pistol);
    for (const bool isAutomatic : {false, true}) {
        SCOPED_TRACE(isAutomatic);
        // Bare hands first, so that the trigger is down before there is a gun it could belong to.
        hero->WeaponInventory()->SwitchToUnarmed(GunType::Unknown);
        StepSeconds(1);
        // Flips the flag in the settings entry before the gun is drawn, so that one weapon plays
        // both kinds.
        pistol->m_IsAutomat = isAutomatic;
        Hold(Attack);
        StepFrames(2);
        const auto gun = DrawGun(GunType::Pistol);
        StepSeconds(0.5f);
        // The expectation follows the flag: the semi-automatic gun ignores a trigger that was
        // already down, the automatic one has begun to fire.
        EXPECT_EQ(gun->GetAmmo() < gun->GetClipSize(), isAutomatic);
        // Let go and pulled anew, the trigger has to fire either kind; having ignored the old pull
        // must not block the gun for good.
        Hold(Attack, false);
        StepFrames(2);
        const int clip = gun->GetAmmo();
        Press(Attack);
        StepSeconds(0.5f);
        EXPECT_LT(gun->GetAmmo(), clip);
    }
}

TEST_F(Guns, WhoIsShotGivesWayForAnInstantInWhateverHeDoes) {
    DrawGun(GunType::Pistol);
    const auto victim = Dummy({0, 0, 4}, 5000);
    // The shot comes along z, so a head more than 0.1 m farther along z than the hips has been
    // thrown back by it.
    const auto leansBack = [&, head = victim->Animator()->Bone(HumanBone::Head)] {
        return head->Position().z > victim->RagdollHelper()->hipsBone->Position().z + 0.1f;
    };
    LookAt(Chest(victim));
    const auto arm = victim->Animator()->Bone(HumanBone::RightUpperArm);
    // Kept from before the hit, to tell below how far the flinch turns his arm: less than 6
    // degrees is allowed.
    const Vector3 aim = arm->Forward();
    Press(Attack, 0.02f);
    EXPECT_TRUE(StepUntil(leansBack, 1));
    Portrait("flinch", {2.2f, 1.4f, 0}, victim);
    EXPECT_LT(Angle(arm->Forward(), aim), 6) << "his own shots would miss";
    // The flinch has to show without the hit handler running, since it must not take over from
    // what he is doing.
    EXPECT_FALSE(victim->HitHandler()->Running());
    // The instant of the test's name: within 0.4 s of the checks above he has to be upright again.
    EXPECT_TRUE(StepUntil([&] { return !leansBack(); }, 0.4f));
}

TEST_F(Guns, AHeldTriggerFiresOnAfterABlow) {
    const auto pistol = DrawGun(GunType::Pistol);
    const auto attacker = Dummy({0, 0, 1});
    Hold(Attack);
    StepSeconds(0.5f);
    for (int i = 0; i < 3; ++i) {
        // The blow goes straight to the handler, without a swing by the dummy. It is asserted,
        // because a refused hit would prove nothing about the trigger.
        ASSERT_TRUE(hero->HitHandler()->HandleHit({}, attacker->Sceneling()));
        // Read after the blow, so that only rounds fired since then count; the trigger has been
        // down all the time and is not pulled anew.
        const int ammo = pistol->GetAmmo();
        StepSeconds(0.8f);
        EXPECT_LT(pistol->GetAmmo(), ammo);
    }
    Hold(Attack, false);
}

TEST_F(Guns, HeldTriggerEmptiesTheClipReloadsAndTheRoundsSurviveASwitch) {
    auto uzi = DrawGun(GunType::Uzi);
    // Clip and reserve are added up because a reload only moves rounds from one to the other: the
    // sum falls by shots alone.
    const int rounds = uzi->GetAmmo() + uzi->GetAmmoReserve(), clip = uzi->GetClipSize();
    Hold(Attack);
    ASSERT_TRUE(StepUntil([&] { return uzi->GetAmmo() == 0; }));
    StepSeconds(0.4f);
    Portrait("reload");
    // The clip has just been empty, so this count can only be met after the reload, with the
    // trigger still held.
    ASSERT_TRUE(StepUntil([&] { return uzi->GetAmmo() == clip - 3; }));
    Hold(Attack, false);
    StepFrames();
    const int left = uzi->GetAmmo() + uzi->GetAmmoReserve();
    // One whole clip and three more rounds are gone. With a clip of 30 and 90 in reserve, 120 - 30
    // - 3 leaves 87; one round either way is allowed, as the gun may fire once more before the
    // release takes effect.
    EXPECT_NEAR(left, rounds - clip - 3, 1);

    Draw(GunType::Bat);
    EXPECT_FALSE(hero->ShotController()->Running());
    hero->WeaponInventory()->SwitchToGun(GunType::Uzi);
    StepSeconds(1);
    // Fetched again after the switch: the count of rounds has to survive, whether or not the
    // weapon is the same object.
    uzi = hero->Weapons()->CurrentWeapon().As<IWeapon>();
    EXPECT_EQ(uzi->GetAmmo() + uzi->GetAmmoReserve(), left);
}

TEST_F(Guns, AnEmptyOneStaysInHandUntilThePlayerTakesAnother) {
    const auto uzi = DrawGun(GunType::Uzi);
    uzi->SetAmmo(0);
    uzi->SetAmmoReserve(0);
    // Three seconds of pulling with nothing in clip or reserve leave ample time for a change of
    // weapon, which must not come by itself.
    Press(Attack, 3);
    EXPECT_EQ(hero->WeaponInventory()->GetCurrentRunningGunType(), GunType::Uzi);
}

TEST_F(Guns, CyclingVisitsEveryOwnedWeaponAndBareHands) {
    Draw(GunType::Shotgun);
    const auto inventory = hero->WeaponInventory();
    const auto owned = inventory->GetAvailableWeapons();
    std::set<GunType> seen;
    // As many switches as he owns weapons. The set drops duplicates, so its size matches only if
    // none came up twice: of five owned, five switches must show five types and end at the
    // shotgun, where they began.
    for (int i = 0; i < owned.Count(); ++i) {
        inventory->SwitchGun();
        StepFrames(4);
        seen.insert(inventory->GetCurrentRunningGunType());
    }
    EXPECT_EQ(int(seen.size()), owned.Count());
    // The switches follow each other after four frames; only after the last one does the weapon in
    // his hands get time to catch up before it is checked.
    StepSeconds(0.5f);
    EXPECT_EQ(hero->Weapons()->CurrentWeapon()->GetGunType(), GunType::Shotgun);
}

TEST_F(Guns, FromTheHipTheCrosshairStandsAboveTheHerosHead) {
    DrawGun(GunType::Pistol);
    LookAt(Chest(Dummy({0, 0, 12}, 5000)));
    Press(Attack);
    Screenshot("hip");
    // The crown is taken as 0.25 m above the head bone. Both points are compared on the screen,
    // where the greater y is the higher one.
    const Vector3 crown = hero->Animator()->Bone(HumanBone::Head)->Position() + Vector3::Up * 0.25f;
    EXPECT_GT(director->Crosshair()->Position().y, View()->WorldToScreen(crown).y);
}

TEST_F(Guns, CrosshairPassesPeopleBesideTheLineOfFire) {
    const auto victim = Dummy({0, 0, 24}, 5000, 180, "Gangster.Rico"); // of a kind, only two come at once
    DrawGun(GunType::Pistol);
    Hold(Aim);
    StepSeconds(0.6f);
    // Two bystanders, 0.85 m to the side and both nearer than the victim at 24 m, so the aim has
    // to go past them.
    for (const float z : {5.0f, 9.0f}) Dummy({0.85f, 0, z}, 5000);
    LookAt(Chest(victim));
    StepFrames(3);
    // If the target had settled on a bystander, it would lie some 15 m or more short of the
    // victim.
    EXPECT_LT(Distance(director->VirtualTarget()->Sceneling()->Position(), Chest(victim)), 0.8f);
    Press(Attack);
    StepSeconds(0.5f);
    EXPECT_GT(Lost(victim->Health()), 0);
}

TEST_F(Guns, FromSteeplyAboveTheyAimAtWhoeverStandsAtArmsLengthUnderTheCrosshair) {
    constexpr float Breast = 1.25f; // metres
    DrawGun(GunType::Pistol);
    LookAt(hero->Position() + Vector3{0.9f, 0, 0.9f});
    for (const float aside : {-0.12f, 0.12f}) { // at the edges of his body
        SCOPED_TRACE(aside);
        const engine::Ray aim = director->VirtualTarget()->Aim();
        // Steeper than about 44 degrees downwards, or the view would not be the one under test. It
        // also keeps the divisor in the next step away from zero.
        ASSERT_LT(aim.direction.y, -0.7f);
        // Follows the ray down to breast height: the drop divided by the fall per metre is the
        // length to go. From 2.65 m above his feet with a direction.y of -0.8, that is (1.25 -
        // 2.65) / -0.8 = 1.75 m. Origin is taken off because Dummy wants a place relative to it.
        const Vector3 under = aim.At((hero->Position().y + Breast - aim.origin.y) / aim.direction.y) - Origin;
        // Shifted along the camera's right, so the victim stands 12 cm beside the ray as the
        // player sees it, and flattened to put him on the ground.
        const auto victim = Dummy((under + View()->Sceneling()->Right() * aside).Flat(), 5000);
        StepFrames(3);
        Screenshot("gun_steep");
        EXPECT_EQ(Identify(director->VirtualTarget()->Hit().collider).agent, Ref<Agent>(victim));
        victim->Despawn();
    }
}

TEST_F(Guns, RaisingTheGunAndAimingLeaveTheCrosshairOnItsTarget) {
    DrawGun(GunType::Pistol);
    const auto victim = Dummy({0, 0, 10}, 5000);
    ASSERT_TRUE(StepUntil([&] { return hero->ShotController()->AimState() == AimState::LowGun; }, 8));
    // Radians times distance give the miss in metres at the target, near enough for small angles:
    // half a degree at 13 m is 0.0087 * 13, or 0.11 m, within the 0.15 allowed below.
    const auto metresOff = [&] {
        return DegreesOff(Chest(victim)) * engine::ToRadians * Distance(View()->Sceneling()->Position(), Chest(victim));
    };
    LookAt(Chest(victim));
    // The camera has to stand more than 0.3 m to the +x side of the hero, who would otherwise
    // cover a target straight ahead of him.
    const auto isBesideHim = [&] { return View()->Sceneling()->Position().x > hero->Position().x + 0.3f; };
    EXPECT_TRUE(isBesideHim()) << "he would hide his target before the first shot";
    Press(Attack);
    StepSeconds(1);
    Screenshot("gun_up");
    EXPECT_LT(metresOff(), 0.15f);
    EXPECT_TRUE(isBesideHim());
    // The view from the hip; aiming must narrow it by more than 10, and letting go must bring it
    // back.
    const float wide = View()->FieldOfView();
    Hold(Aim);
    StepSeconds(1);
    Screenshot("gun_aimed");
    EXPECT_LT(metresOff(), 0.15f);
    EXPECT_LT(View()->FieldOfView(), wide - 10);
    Hold(Aim, false);
    StepSeconds(1);
    EXPECT_LT(metresOff(), 0.15f);
    EXPECT_NEAR(View()->FieldOfView(), wide, 0.1f);
}

TEST_F(Guns, ScopeOpensOnAClickZoomsAndLeavesTheViewAsItWas) {
    const auto scope = hero->FindComponent<AimingController>();
    const auto body = hero->Sceneling()->FindInChildren<engine::SkinnedRenderer>();
    const float wide = View()->FieldOfView();
    const auto showsWalkingKeys = [] {
        return ServiceLocator::Get<HintsBarManager>()->HasHint(TargetHintBar::Bottom, {.InputActionName = "Joystick"});
    };
    // The ways out of the scope: a second click, another gun, his death. Death has to stay last,
    // since nothing revives the hero for a further pass.
    const std::function<void()> exits[] = {[&] { Press(Aim); }, [&] { Draw(GunType::Pistol); },
                                           [&] { hero->Health()->Kill({}, DamageTypes::None, 0); }};
    for (const auto& leave : exits) {
        const auto victim = Dummy({0, 0, 25}, 5000); // each shot may kill: it can cut off a limb
        DrawGun(GunType::M98);
        StepSeconds(1.5f);
        LookAt(Chest(victim));
        if (!scope->IsAiming()) Press(Aim); // the request outlives a change of guns
        StepSeconds(0.6f);
        ASSERT_TRUE(scope->IsAiming());
        EXPECT_LT(DegreesOff(Chest(victim)), 2);
        EXPECT_FALSE(body->IsEnabled());
        EXPECT_FALSE(showsWalkingKeys());
        // The 2 degrees allowed above are almost 0.9 m at 25 m, too coarse for a shot at the
        // chest, so the view is set once more through the scope.
        LookAt(Chest(victim));
        const float narrow = View()->FieldOfView();
        engine::Input::SimulateWheel({0, 1});
        StepFrames(3);
        EXPECT_LT(View()->FieldOfView(), narrow);
        Screenshot("scope");
        Press(Attack);
        StepSeconds(0.5f);
        EXPECT_GT(Lost(victim->Health()), 0);
        victim->Despawn();

        leave();
        // Whichever way he left, the field of view, his body and the hint for walking must all be
        // back, as they were before the scope opened.
        StepSeconds(1);
        EXPECT_FALSE(scope->IsAiming());
        EXPECT_NEAR(View()->FieldOfView(), wide, 0.5f);
        EXPECT_TRUE(body->IsEnabled());
        EXPECT_TRUE(showsWalkingKeys());
    }
}

TEST_F(Guns, AGamepadsShoulderButtonsOnlyZoomInAScope) {
    DrawGun(GunType::M98);
    StepSeconds(1.5f);
    const auto input = ServiceLocator::GetInput();
    for (const bool isScoped : {true, false}) { // a pull of the trigger opens the scope, and the next one closes it
        Move(engine::AxisSource::LeftTrigger, 1);
        StepFrames(3);
        Move(engine::AxisSource::LeftTrigger, 0);
        StepSeconds(1);
        ASSERT_EQ(hero->FindComponent<AimingController>()->IsAiming(), isScoped);
        // Each button is paired with the address of the action it sets off outside a scope, so
        // that the loop reads the live state of that action.
        for (const auto& [button, action] :
             {std::pair{KeyCode::JoystickButton10, &input->Grenade}, {KeyCode::JoystickButton9, &input->Sprint}}) {
            const float before = View()->FieldOfView();
            Hold(button);
            StepFrames(1);
            // In the scope the button must move the field of view and not reach its action;
            // outside it is the other way round. Comparing both with isScoped covers the two
            // passes.
            EXPECT_EQ(action->GetButton(), !isScoped);
            StepSeconds(0.3f);
            EXPECT_EQ(std::abs(View()->FieldOfView() - before) > 0.5f, isScoped);
            Hold(button, false);
            // The zoom has to settle before the next button takes its own reading as the starting
            // point.
            StepSeconds(1);
        }
    }
}

TEST_F(Guns, GamepadFiresAndIsHelpedToAimButTheMouseIsNot) {
    const auto pistol = DrawGun(GunType::Pistol);
    const auto victim = Dummy({0, 0, 12}, 5000);
    // At full from the start, so that the mouse part would show it if the help were given there
    // too.
    director->Saves()->settingsSave.aimAssistLevel = int(AimAssist::AimAssistLevel::Full);
    LookAt(Chest(victim) + Vector3{1, 0, 0});
    Hold(Aim);
    StepSeconds(1.5f);
    EXPECT_GT(DegreesOff(Chest(victim)), 3);
    Hold(Aim, false);
    StepSeconds(0.5f);

    Move(engine::AxisSource::RightStickX, 0.6f); // a touch of the stick tells the game which device is in use
    StepFrames(2);
    Move(engine::AxisSource::RightStickX, 0);
    Move(engine::AxisSource::LeftTrigger, 1);
    // The help has to draw the view in by itself: the stick is back at 0 and only the left trigger
    // is pulled.
    EXPECT_TRUE(StepUntil([&] { return DegreesOff(Chest(victim)) < 2; }, 2.5f)) << DegreesOff(Chest(victim));
    StepSeconds(0.5f);
    Move(engine::AxisSource::RightTrigger, 1);
    StepSeconds(0.5f);
    EXPECT_LT(pistol->GetAmmo(), pistol->GetClipSize());
    EXPECT_GT(Lost(victim->Health()), 0);

    Move(engine::AxisSource::RightTrigger, 0);
    Move(engine::AxisSource::LeftTrigger, 0);
    StepSeconds(1);
    // The counterpart: he fires with the right trigger alone, and the view must stay beside the
    // victim.
    LookAt(Chest(victim) + Vector3{0.8f, 0, 0});
    Move(engine::AxisSource::RightTrigger, 1);
    StepSeconds(1.5f);
    EXPECT_GT(DegreesOff(Chest(victim)), 2) << "only while he aims";
    Move(engine::AxisSource::RightTrigger, 0);
}

TEST_F(Guns, AGamepadIsHelpedToAimThroughTheScope) {
    director->Saves()->settingsSave.aimAssistLevel = int(AimAssist::AimAssistLevel::Full);
    DrawGun(GunType::M98);
    StepSeconds(1);
    const auto pullAim = [&] { // opens the scope, and closes it
        Move(engine::AxisSource::LeftTrigger, 1);
        StepFrames(3);
        Move(engine::AxisSource::LeftTrigger, 0);
        StepSeconds(0.5f);
    };
    for (const float distance : {6.0f, 15.0f, 27.0f}) {
        SCOPED_TRACE(distance);
        const auto victim = Dummy({0, 0, distance}, 5000);
        LookAt(Chest(victim) + Vector3{0.6f, 0, 0});
        // The turns to the right and to the left roughly cancel out, so the view stays about 0.6 m
        // off the chest; the 0 lets go of the stick.
        for (const float turn : {0.6f, -0.6f, 0.0f}) { // a touch of the stick tells the game which device is in use
            Move(engine::AxisSource::RightStickX, turn);
            StepFrames(2);
        }
        // Distance from the chest to the nearest point of the aiming ray: the dot product tells
        // how far along the ray that point lies. Unlike an angle, the limit of 0.3 m means the
        // same at 6 m as at 27 m.
        const auto off = [&] { // metres
            const engine::Ray aim = director->VirtualTarget()->Aim();
            return Distance(Chest(victim), aim.At(Dot(Chest(victim) - aim.origin, aim.direction)));
        };
        pullAim();
        ASSERT_TRUE(hero->AimingController()->IsAiming());
        StepSeconds(1);
        EXPECT_LT(off(), 0.3f);
        // The same pull closes the scope, so the next distance begins without one.
        pullAim();
        EXPECT_FALSE(hero->AimingController()->IsAiming());
        victim->Despawn();
    }
}

TEST_F(Guns, AnAttackCutShortByACarOrAFallCanBeMadeAgainAfterwards) {
    const auto car = SpawnVehicle("Vehicle.Car", {8, 0.1f, 0});
    // He must be on his feet, no ragdoll and out of the car before the next attack is a fair
    // trial.
    const auto isFree = [&] {
        return hero->PlayerAnimatorHandler()->GroundedState().Running() && !hero->RagdollHelper()->Ragdolled() &&
               !hero->GetVehicle();
    };
    // Each runs 0.2 s into an attack: a fall, or a seat in the car for a second and then the key
    // that lets him out.
    const std::function<void()> interruptions[] = {[&] { RagdollHelper::TryDoRagdoll(hero->Sceneling(), false); },
                                                   [&] {
                                                       Seat(hero, car);
                                                       StepSeconds(1);
                                                       Portrait("seated", {-2.5f, 1.5f, 1.5f});
                                                       Press(KeyCode::F);
                                                   }};
    for (const GunType type : {GunType::Unknown, GunType::Uzi, GunType::Sword})
        for (const auto& interrupt : interruptions) {
            // The pointer difference is the index of the interruption: 0 for the fall, 1 for the
            // car.
            SCOPED_TRACE(testing::Message() << int(type) << " " << &interrupt - interruptions);
            if (type != GunType::Unknown) Draw(type);
            Press(Attack, 0.2f);
            interrupt();
            StepSeconds(1);
            ASSERT_TRUE(StepUntil(isFree, 12));
            StepSeconds(1);
            ResetHero();
            // Fists and sword get a victim within arm's reach; the gun gets one at 6 m and needs
            // the view turned to him.
            const auto victim = Dummy({0, 0, type == GunType::Uzi ? 6 : 1.1f}, 5000);
            if (type == GunType::Uzi) LookAt(Chest(victim));
            Press(Attack, 0.6f);
            StepSeconds(1);
            EXPECT_GT(Lost(victim->Health()), 0);
            victim->Despawn();
        }
}

TEST_F(Guns, WhoeverGetsOutWithTheTriggerHeldShootsUnlessItWasHisAccelerator) {
    struct Case {
        const char* vehicle;
        bool isGamepad, firesOn;
    };
    for (const int framesPerSecond : {10, 144})
        for (const auto& [name, isGamepad, firesOn] :
             {Case{"Car", true, false}, {"Skateboard", true, false}, {"Horse", true, true}, {"Car", false, true}}) {
            SCOPED_TRACE(testing::Message() << name << " " << isGamepad << " " << framesPerSecond);
            const FrameRate rate(framesPerSecond);
            ResetHero();
            const auto gun = DrawGun(GunType::Uzi);
            const auto vehicle = SpawnVehicle(std::string("Vehicle.") + name, {8, 0.1f, 0});
            // He is seated directly, so the message of his entering is sent by hand.
            hero->GetDriver(vehicle)->RunDirectlySitting(vehicle, false);
            ServiceLocator::SendMessage(MessageID::Vehicle::Enter, hero->GetDriver(vehicle));
            const auto pull = [&](bool isPulled) {
                isGamepad ? Move(engine::AxisSource::RightTrigger, isPulled) : Hold(Attack, isPulled);
                StepFrames(2);
            };
            pull(true);
            StepSeconds(1);
            Press(isGamepad ? Pad::Y : KeyCode::F);
            ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle(); }, 5));
            // The clip is filled first, so that a shot shows as a missing round whatever was fired
            // before. False means that none came within two seconds.
            const auto fires = [&] {
                gun->SetAmmo(gun->GetClipSize());
                return StepUntil([&] { return gun->GetAmmo() < gun->GetClipSize(); }, 2);
            };
            EXPECT_EQ(fires(), firesOn);
            // Let go and pulled anew, the trigger belongs to the gun in every case, including
            // those where the old pull had to be ignored.
            pull(false);
            pull(true);
            EXPECT_TRUE(fires());
            pull(false);
            vehicle->Despawn();
        }
}

TEST_F(Guns, ProvokedGunmanRaisesHisGunAndShoots) {
    const auto gunman = SpawnPerson({0, 0, 13}, 180, "Gangster.Tim").Cast<EnemyAgent>(); // single shots may all miss
    StepSeconds(1);
    // One point of damage with the hero as its source is enough to provoke him.
    gunman->Health()->ApplyDamage(1, DamageTypes::Shot, hero->Sceneling(), {}, 0);
    EXPECT_TRUE(StepUntil([&] { return Lost(hero->Health()) > 0; }, 10));
    Portrait("gunman", {2.9f, 1.5f, 1.6f}, gunman);
    EXPECT_EQ(gunman->ShotController()->AimState(), AimState::UpGun);
    const auto gun = gunman->WeaponsComponent->CurrentWeapon()->Sceneling();
    // Measured from the gun to a point 1 m above the hero's position.
    EXPECT_LT(Angle(gun->Forward(), hero->Position() + Vector3::Up - gun->Position()), 25) << "recoil included";
}

}
