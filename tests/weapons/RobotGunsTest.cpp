/*
 * Boards a robot and tries its two guns, one on each mouse button. For each gun a car is placed to
 * one side, the button is held until the car is damaged, and the pose is checked while the gun
 * still fires. After release the gun must return to its rest rotation.
 */
#include "engine/animation/Animator.h"
#include "vehicles/heavy/Heavy.h"
#include "world/weapons/IWeapon.h"
#include "world/weapons/mounted/WeaponController.h"

namespace {

using RobotGuns = support::HeavyGround;

TEST_F(RobotGuns, TheRobotFacesTheCrosshairFiresEitherGunAndLevelsItAgain) {
    using engine::KeyCode;
    const auto robot = Board("Robot");
    const auto animator = robot->FindComponent<engine::Animator>();
    float x = 12;
    for (const auto& [button, list, hand] : {std::tuple{KeyCode::MouseLeft, "rightGun", engine::HumanBone::RightHand},
                                             {KeyCode::MouseRight, "leftGun", engine::HumanBone::LeftHand}}) {
        SCOPED_TRACE(list);
        const auto gun = robot->Sceneling()
                             ->FindDeep(list)
                             ->FindComponent<App::WeaponController>()
                             ->GetCurrentWeapon()
                             ->GetSceneling();
        // The sign flips at each use, so the first car stands at x -12 and the second at 12, and
        // the robot has to turn between them.
        const auto car = SpawnVehicle("Vehicle.Car", {x = -x, 0, 22});
        LookAt(car->Position() + engine::Vector3::Up * 0.7f);
        support::Hold(button);
        EXPECT_TRUE(support::StepUntil([&] { return Life(car) < 1; }, 3));
        // Height is left out of the direction to the car, so only the heading counts.
        EXPECT_LT(Angle(robot->Sceneling()->Forward(), (car->Position() - robot->Position()).Flat()), 10);
        const engine::Vector3 neck = animator->Bone(engine::HumanBone::Head)->Position();
        EXPECT_LT(Angle(animator->Bone(hand)->Position() - neck, car->Position() - neck), 45); // he points at it
        support::Screenshot(list);
        support::Hold(button, false);
        support::StepFrames(2);
        EXPECT_EQ(gun->LocalRotation(), engine::Quaternion::Identity);
    }
}

}
