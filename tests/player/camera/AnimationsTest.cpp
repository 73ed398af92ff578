/*
 * Plays scripted camera shots and checks who holds the camera before, during and after them. The
 * fixture builds shots between two points; while a shot plays, the player's rig is disabled, and
 * when it ends the camera goes back to the hero. Endings are added up in one static counter that
 * the fixture resets. The last test sends fighters into a trigger zone and checks whether it swaps
 * one running shot for another.
 */
#include "activities/prison/CameraSwitchTrigger.h"
#include "activities/prison/PrisonFightManager.h"
#include "engine/render/Camera.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "player/camera/Shot.h"
#include "world/player/camera/CameraAnimations.h"

namespace {

/// Two points that a shot goes between, and something to look at.
struct Scripted : Shot {
    Scripted() {
        finished = 0;
        cameras->SetPlayerCamera();
        Wait(0.5f);
        eye = cameras->FindComponent<engine::Camera>();
    }
    template <class T>
    Ref<T> Add(float seconds) {
        const auto object = Sceneling::Create("shot");
        // Inactive while it is set up: otherwise PlayOnEnable could act before it is cleared.
        object->SetActive(false);
        const auto shot = object->AddComponent<T>();
        shot->PlayOnEnable = false;
        shot->Duration = seconds;
        // The counter is static, so the callback captures nothing and can still run after the
        // fixture is gone.
        shot->OnAnimationFinished.Add([] { ++finished; });
        object->SetActive(true);
        return shot;
    }
    Ref<Sceneling> Point(Vector3 place) {
        const auto point = Sceneling::Create("point");
        point->SetPosition(place);
        return point;
    }
    Ref<CameraSimpleLerp> Travel(float seconds) {
        const auto shot = Add<CameraSimpleLerp>(seconds);
        shot->pointA = Point({0, 20, 0});
        shot->pointB = Point({10, 20, 0});
        // A linear curve makes the way easy to predict: in a shot of 1 second the camera is at x =
        // 5 after 0.5.
        shot->animationCurve = engine::Curve::Through({{0, 0}, {1, 1}});
        return shot;
    }
    Ref<engine::Camera> eye;
    static inline int finished = 0; ///< shots that end with their scene still count
};

}

TEST_F(Scripted, ShotsGiveTheCameraBackAsItWas) {
    const Vector3 before = Eye();
    const float angle = eye->FieldOfView();
    const auto first = Travel(1), second = Travel(2);
    second->LookAtTarget = Point({5, 0, 0});
    second->dynamicZooming = true;
    first->Play();
    Wait(0.5f);
    EXPECT_NEAR(Eye().x, 5, 0.3f);
    EXPECT_FALSE(rig->IsEnabled());
    second->Play(); // while the first one still runs
    // The second shot began at 0.5 and lasts until 2.5. At 1.5 it is halfway, at x = 5 and
    // straight above its target, and the first has been counted once. At 2.6 the second has ended
    // too, and stopping it again must not add to the count.
    Wait(1);
    EXPECT_EQ(finished, 1);
    EXPECT_LT(eye->FieldOfView(), angle);
    EXPECT_GT(engine::Dot(eye->Sceneling()->Forward(), Vector3::Down), 0.8f);
    Wait(1.1f);
    second->Stop(); // over already
    EXPECT_EQ(finished, 2);
    Wait(0.5f);
    EXPECT_LT((Eye() - before).Length(), 0.01f);
    EXPECT_NEAR(eye->FieldOfView(), angle, 0.001f);
    EXPECT_TRUE(rig->IsEnabled());
}

// It neither flies through him nor looks past him.
TEST_F(Scripted, TheCameraKeepsSightOfTheHeroWhoTurnedMeanwhile) {
    constexpr float HalfPicture = 45; // degrees
    const float distance = rig->Distance();
    const auto shot = Travel(0.5f);
    for (const float turn : {60.f, 110.f, 170.f}) {
        SCOPED_TRACE(turn);
        shot->Play();
        Wait(0.2f);
        rig->SetRotation(engine::Quaternion::Euler(8, rig->Rotation().EulerAngles().y + turn, 0));
        Wait(0.2f);
        for (int frame = 0; frame < 30; ++frame) {
            Wait(0.02f);
            // The shot ends about 0.1 seconds into these samples; until the rig is enabled again
            // the picture still belongs to the shot.
            if (!rig->IsEnabled()) continue;
            const Vector3 toHero = rig->AnchorPosition() - Eye();
            EXPECT_GT(toHero.Length(), distance / 2) << frame;
            EXPECT_LT(Angle(toHero, eye->Sceneling()->Forward()), HalfPicture) << frame;
        }
        EXPECT_TRUE(rig->IsEnabled());
    }
}

TEST_F(Scripted, TheFirstPictureShowsTheTargetEvenIfTimeStandsStill) {
    const auto shot = Travel(1);
    shot->LookAtTarget = Point(Eye() + eye->Sceneling()->Forward() * 50);
    shot->pointA->SetPosition(Eye() + eye->Sceneling()->Right() * 20);
    // No frame passes between Play() and the check. Point A is 20 to the side and the target 50
    // ahead, so the camera must have turned by about 22 degrees already; the old direction would
    // give 0.93.
    shot->Play();
    const Vector3 way = shot->LookAtTarget->Position() - Eye();
    EXPECT_GT(engine::Dot(eye->Sceneling()->Forward(), way.Unit()), 0.999f);
}

TEST_F(Scripted, CirclingEndsOnlyWhenToldToAndOutlivesItsPivot) {
    const auto shot = Add<CameraRotateAround>(0.2f);
    shot->Loop = true;
    shot->rotationSpeed = 90;
    shot->pivotPoint = Point({50, 5, 50});
    shot->Play();
    const Vector3 start = Eye();
    // 2 seconds at 90 degrees per second make half a circle, so the distance is its diameter, 20.
    // The Duration of 0.2 has passed ten times by then without ending the loop.
    Wait(2);
    EXPECT_NEAR((Eye() - start).Length(), 20, 0.3f); // on the other side
    EXPECT_TRUE(shot->IsPlaying());
    ServiceLocator::SendMessage(MessageID::GameEvents::StopAllCamerasAnimations, stage);
    EXPECT_EQ(finished, 1);
    shot->Play();
    shot->pivotPoint->Destroy();
    Wait(0.5f);
    EXPECT_EQ(finished, 2);
    EXPECT_LT((Eye() - Hero()).Length(), 5); // back with the hero
    const auto other = Travel(5);
    other->Play();
    other->Sceneling()->SetActive(false);
    EXPECT_EQ(finished, 3);
    // A shot on an inactive object must not take the camera from the hero.
    other->Play();
    Wait(0.5f);
    EXPECT_LT((Eye() - Hero()).Length(), 5);
}

TEST_F(Scripted, FightersSwitchTheCameraAsTheyWalkIn) {
    const auto manager = Sceneling::Create("manager")->AddComponent<PrisonFightManager>();
    const auto zone = Sceneling::Create("zone");
    zone->SetPosition({50, 5, 50});
    zone->AddComponent<engine::BoxCollider>()->SetTrigger(true);
    const auto trigger = zone->AddComponent<CameraSwitchTrigger>();
    trigger->TargetInitiatorTags.Add("Enemy");
    const auto before = Travel(60);
    trigger->NextCamera = Travel(60);
    // The defaults describe a first fighter with the right tag and no fight going on; a row names
    // just what differs from that.
    struct Case {
        const char* name;
        const char* tag = "Enemy";
        bool isFighter = true, isSecond = false, isPlayer = false, ignoresPlayer = false, isFighting = false,
             switches = false;
    };
    for (const Case& each : {Case{.name = "fighter", .switches = true},
                             {.name = "somebody", .isFighter = false},
                             {.name = "guard", .tag = "Vehicle"},
                             {.name = "second one", .isSecond = true},
                             {.name = "player", .isPlayer = true, .switches = true},
                             {.name = "player, ignored", .isPlayer = true, .ignoresPlayer = true},
                             {.name = "during the fight", .isFighting = true}}) {
        SCOPED_TRACE(each.name);
        before->Play();
        manager->IsFighting = each.isFighting;
        trigger->IgnorePlayer = each.ignoresPlayer;
        const auto who = Sceneling::Create("who");
        if (each.isPlayer)
            who->AddComponent<PlayerFighter>();
        else if (each.isFighter)
            who->AddComponent<BaseFighter>()->SecondaryFighter = each.isSecond;
        who->SetTag(each.tag);
        who->SetPosition({50, 5, 50});
        // The collider and the body come last, when tag, place and fighter are set, so the contact
        // finds him complete.
        who->AddComponent<engine::BoxCollider>();
        who->AddComponent<engine::Body>();
        Wait(0.1f);
        EXPECT_EQ(trigger->NextCamera->IsPlaying(), each.switches);
        EXPECT_EQ(before->IsPlaying(), !each.switches);
        trigger->NextCamera->Stop();
        who->DestroyNow();
    }
}
