/*
 * Switches between the views of one CameraManager and checks the picture that results as well as
 * what the view before has left behind. The tests choose a view with one of the manager's Set
 * methods, step the loop until it has settled, and then compare the manager's own position and
 * direction, since that object carries the eye. The canvas test stands apart: it drives a
 * CanvasCamera of its own through pairs of Activate and Deactivate.
 */
#include "engine/render/Camera.h"
#include "player/camera/Shot.h"
#include "world/player/camera/CameraBase.h"
#include "world/player/camera/CanvasCamera.h"
#include "world/player/camera/ChaseCameras.h"
#include "world/player/camera/GarageCamera.h"
#include "world/player/camera/ShopCameras.h"
#include "world/vehicles/WreckHelper.h"
#include "world/vehicles/boards/PlayerSkateboardController.h"
#include "world/weapons/RecoilWithCamera.h"

// Whoever is shown last is the only one who moves the picture, and nobody leaves traces.
TEST_F(Shot, ExactlyOneCameraIsActive) {
    engine::List<Ref<CameraBase>> all;
    cameras->Sceneling()->FindAllInChildren(all);
    const auto point = Sceneling::Create("point");
    point->SetPose({20, 6, 20}, Quaternion::Euler(10, 70, 0));
    const auto wreck = point->AddComponent<WreckHelper>();
    const auto eye = cameras->FindComponent<engine::Camera>();
    // The far plane before any switch. Cases with seesFar must exceed it and the others must not,
    // so a view that looks farther has to give the old distance back when the next one takes over.
    const float far = eye->Far();
    struct Case {
        const char* name;
        std::function<void()> set;
        bool seesFar = false, isWreck = false;
    };
    // The order is part of the test: each case starts from what the one before has left. The menu
    // is set twice in a row, the wingsuit and the loot camera get an empty reference, and the
    // player's camera comes first and last, so that it is also reached from another view.
    for (const Case& each : {Case{"player", [&] { cameras->SetPlayerCamera(); }},
                             {"menu", [&] { cameras->SetMenuCamera(); }, true},
                             {"again", [&] { cameras->SetMenuCamera(); }, true},
                             {"aeroplane", [&] { cameras->SetAircraftCamera(point); }},
                             {"wreck", [&] { cameras->SetWreckCamera(wreck); }, false, true},
                             {"garage", [&] { cameras->SetGarageCamera(point); }, true},
                             {"wingsuit without anybody in it", [&] { cameras->SetWingsuitCamera(true, {}); }},
                             {"loot", [&] { cameras->SetLootCamera({}); }},
                             {"lock", [&] { cameras->SetLockpickingCamera(point); }},
                             {"player", [&] { cameras->SetPlayerCamera(); }}}) {
        SCOPED_TRACE(each.name);
        each.set();
        Wait(0.1f);
        int active = 0;
        // Adds 1 only for a camera that is both active and enabled, so two cameras at once give 2
        // and none gives 0.
        for (const auto& camera : all) active += camera->IsActive() && camera->IsEnabled();
        EXPECT_EQ(active, 1);
        EXPECT_EQ(eye->Far() > far, each.seesFar);
        // The third person rig may work only while the camera that shows the player is active;
        // otherwise two of them would move the eye.
        EXPECT_EQ(rig->IsEnabled(), bool(cameras->GetCamera<VistorCamera>()->IsActive()));
        EXPECT_EQ(cameras->RunningWreckCamera(), each.isWreck);
    }
    EXPECT_EQ(cameras->VISTORCamera()->Mode(), VistorCameraMode::Player);
}

TEST_F(Shot, TheMenuIsSeenFromWhereItAlwaysWas) {
    // The manager is taken down before the move and initialised after it, so that it starts from
    // the new pose, which is where the menu is expected.
    cameras->Deinitialize();
    cameras->Sceneling()->SetPose({3, 4, 5}, Quaternion::Euler(5, 60, 0));
    cameras->Initialize(stage);
    cameras->SetPlayerCamera();
    Wait(0.5f);
    // Shows that the player's camera has really moved away. Without this the last check could pass
    // though the menu's camera had done nothing.
    EXPECT_GT((Eye() - Vector3(3, 4, 5)).Length(), 2);
    cameras->SetMenuCamera();
    Wait(0.5f);
    EXPECT_EQ(Eye(), Vector3(3, 4, 5));
}

// Machines move in physics steps and are shown in between: a camera behind them must not tremble.
TEST_F(Shot, ChasesSteadilyAtAnyFrameRate) {
    // A child of the hero, so it moves with him, 6 metres behind and 2 above.
    const auto point = Sceneling::Create("point", hero->Sceneling());
    point->SetLocalPosition({0, 2, -6});
    cameras->SetAircraftCamera(point);
    hero->SetVelocity({0, 0, 60});
    // Time for the camera's lag to settle before the distance is measured.
    Wait(2);
    float least = 1000, most = 0;
    for (int i = 0; i < 200; ++i) {
        // One frame of 25 ms, then two of about 7 ms, over and over, so that frames and physics
        // steps keep falling differently.
        Loop::Step(i % 3 ? 1 / 144.0 : 1 / 40.0);
        const float behind = Hero().z - Eye().z;
        least = std::min(least, behind);
        most = std::max(most, behind);
    }
    EXPECT_LT(most - least, 0.05f);
    // The point is 6 metres behind him, and at 60 metres per second a lag of 0.09 s adds 5.4,
    // which makes 11.4.
    EXPECT_NEAR(most, 6 + 60 * 0.09f, 0.5f);
}

TEST_F(Shot, TheGarageKeepsItsCameraBetweenFloorAndCeiling) {
    const auto point = Sceneling::Create("point");
    point->SetPose({200, 291, 195}, {});
    const auto garage = cameras->SetGarageCamera(point);
    // The target is at height 290, 5 metres to the side of the point. From there the point lies 20
    // metres below, 2 above and 30 above, at about -76, 22 and 81 degrees: the first and the last
    // are beyond the limits of -5 and 45.
    for (const float height : {270.f, 292.f, 320.f}) {
        point->SetPosition({200, height, 195});
        cameras->SetGarageCamera(point)->SetCamera({200, 290, 200}, 6, false);
        // Brings the angle into the range around zero: 355 becomes -5 and can be compared with the
        // limits.
        const float pitch = engine::DeltaAngle(0, garage->Sceneling()->EulerAngles().x);
        EXPECT_GE(pitch, -5.01f) << height;
        EXPECT_LE(pitch, 45.01f) << height;
        // Limiting the pitch must not change the distance that was asked for.
        EXPECT_NEAR((Eye() - Vector3(200, 290, 200)).Length(), 6, 0.01f);
    }
}

TEST_F(Shot, TheRecoilOfALastShotDoesNotTurnAScreensCamera) {
    cameras->SetPlayerCamera();
    const auto recoil = rig->FindInChildren<RecoilWithCamera>();
    recoil->Initialize();
    recoil->ApplyRecoil();
    // One frame with the recoil under way, so that some of it is left when time stops.
    Loop::Step(1 / 60.0);
    engine::Time::SetScale(0); // as screens do
    const auto point = Sceneling::Create("point");
    point->SetPose({200, 291, 195}, {});
    cameras->SetGarageCamera(point)->SetCamera({200, 290, 200}, 6, false);
    // Taken after the garage camera is set and before the next frame, which is the one in which
    // the rest of the recoil could turn the view.
    const Vector3 view = cameras->Sceneling()->Forward();
    Loop::Step(1 / 60.0);
    // Allows less than one degree, as the cosine of 0.8 degrees is about 0.9999.
    EXPECT_GT(Dot(cameras->Sceneling()->Forward(), view), 0.9999f);
    // The time scale belongs to the whole program and would stay at zero for the tests that
    // follow.
    engine::Time::SetScale(1);
}

TEST_F(Shot, LooksWhereTheSkateboardGoes) {
    const auto board = hero->Sceneling();
    const auto control = board->AddComponent<PlayerSkateboardController>();
    const auto wall = Sceneling::Create("wall");
    cameras->SetSkateboardCamera(board);
    Wait(2);
    const auto behind = [&] { return (Eye() - Hero()).Flat().Length(); };
    const auto view = [&] { return cameras->Sceneling()->Forward(); };
    EXPECT_NEAR(behind(), 5, 0.1f);
    EXPECT_GT(view().z, 0.99f);

    // The wall's middle is 3 metres behind him and it is 0.4 thick, so its near side is at 2.8.
    // The camera, 5 metres away before, has to be in front of it after a single frame.
    wall->SetPosition(Hero() + Vector3(0, 1, -3));
    wall->AddComponent<engine::BoxCollider>()->SetSize({4, 4, 0.4f});
    Loop::Step(1 / 60.0);
    EXPECT_LT(behind(), 2.9f); // at once
    wall->DestroyNow();
    Loop::Step(1 / 60.0);
    // With the wall gone the way back to 5 metres takes time: one frame may gain only a little on
    // 2.8.
    EXPECT_LT(behind(), 3.2f); // not so back
    Wait(1);

    control->Direction = -1;
    Wait(2);
    EXPECT_LT(view().z, -0.99f);
    // In the air the view follows the velocity, here 45 degrees down along x, and no longer the
    // direction of the board.
    control->InAir = true;
    hero->SetVelocity({15, -15, 0});
    Wait(2);
    EXPECT_GT(view().x, 0.7f);
    EXPECT_LT(view().y, -0.4f); // to where it lands
    // This outweighs the velocity, which is still aslant: the view ends almost straight down.
    control->IsVertJumping = true;
    control->VertNormal = {0, 0, 1};
    Wait(2);
    EXPECT_LT(view().y, -0.99f);
}

TEST_F(Shot, CanvasesReturnToHowTheyWereShown) {
    const auto eye = Sceneling::Create("canvas camera");
    eye->AddComponent<engine::Camera>();
    const auto camera = eye->AddComponent<CanvasCamera>();
    const auto canvas = engine::Canvas::Create(), other = engine::Canvas::Create();
    const Ref<engine::Object> first = canvas, second = other;
    const int count = engine::Camera::All().Count();
    // The first canvas is activated twice by the same sender. The second time it is already shown
    // by this camera, and that state must not be remembered as the one to return to.
    for (const auto& [shown, sender] : {std::pair{canvas, first}, {canvas, first}, {other, second}})
        camera->Activate(shown, sender, false, true, false);
    EXPECT_EQ(engine::Camera::All().Count(), count); // a manager looks after the rest
    EXPECT_EQ(other->GetCamera(), eye->FindComponent<engine::Camera>());
    // Each Deactivate names the sender of its Activate. The other canvas goes back to its overlay
    // first, then the first one is shown and released once more.
    camera->Deactivate(second, false, false);
    EXPECT_EQ(other->Mode(), engine::CanvasMode::Overlay);
    camera->Activate(canvas, first, false, false, false);
    camera->Deactivate(first, false, false);
    EXPECT_EQ(canvas->Mode(), engine::CanvasMode::Overlay);
    EXPECT_FALSE(canvas->GetCamera());
    EXPECT_FALSE(eye->IsActive());
}
