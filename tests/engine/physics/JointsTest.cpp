/*
 * Checks joints by letting the simulation settle and comparing poses, speeds and joint forces with
 * values worked out by hand. The single-joint tests hang one box on another or on the world, load
 * it with torque, weight or a drive, and expect it to stop at a limit or balance point. The last
 * test drops whole ragdolls in a heap and watches for joints that open and bodies that never come
 * to rest.
 */
#include "Fixture.h"
#include "Ragdoll.h"

class Joints : public PhysicsTest {
protected:
    static float AngleAbout(const Sceneling& object, int axis) {
        // Maps an angle from 0..360 to -180..180, so that a limb turned back by 20 degrees reads
        // -20 and not 340.
        const float angle = object.EulerAngles()[axis];
        return angle > 180 ? angle - 360 : angle;
    }
};

TEST_F(Joints, LimbsTurnWithinTheirLimits) {
    struct Case {
        const char* name;
        Vector3 torque;
        int axis;
        float from, to;
    };
    // Twist -20..60 about x, swing 30 about y and 45 about z
    const Case cases[] = {
        {"twist forward", {1, 0, 0}, 0, 55, 65}, {"twist back", {-1, 0, 0}, 0, -25, -15},
        {"swing right", {0, 1, 0}, 1, 25, 35},   {"swing left", {0, -1, 0}, 1, -35, -25},
        {"other swing", {0, 0, 1}, 2, 40, 50},   {"other way", {0, 0, -1}, 2, -50, -40},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        const Ref<Body> trunk = FallingBox("trunk", {0, 5, 0}),
                        limb = FallingBox("limb", {0, 6.2f, 0}, {0.4f, 1, 0.4f});
        trunk->SetKinematic(true);
        limb->SetUsesGravity(false);
        const Ref<CharacterJoint> joint = limb->Sceneling()->AddComponent<CharacterJoint>();
        // The anchor is 0.6 below the limb's centre, at y = 6.2 - 0.6 = 5.6. That is midway
        // between the trunk's top at 5.5 and the limb's bottom at 5.7, so the boxes start 0.2
        // apart.
        joint->SetAnchor({0, -0.6f, 0});
        joint->SetConnectedBody(trunk);
        joint->SetLimits(-20, 60, 30, 45);
        for (int i = 0; i < 100; ++i) {
            // The torque is applied anew before each of the 100 steps, to keep the limb pressed
            // against its limit while the angle is read.
            limb->AddTorque(test.torque);
            Loop::Step(0.02);
        }
        const float angle = AngleAbout(*limb->Sceneling(), test.axis);
        EXPECT_GT(angle, test.from);
        EXPECT_LT(angle, test.to);
        ExpectNear(limb->Sceneling()->PointToWorld({0, -0.6f, 0}), {0, 5.6f, 0}, 0.02f);
        // The next case builds its pair in the same place, so this one has to be gone at once.
        trunk->Sceneling()->DestroyNow();
        limb->Sceneling()->DestroyNow();
    }
}

TEST_F(Joints, FixedJointsHoldAndRelease) {
    Floor();
    const Ref<Body> hook = FallingBox("hook", {0, 10, 0}), load = FallingBox("load", {0, 8, 0}, Vector3::One, 50);
    const Ref<FixedJoint> toWorld = hook->Sceneling()->AddComponent<FixedJoint>();
    const Ref<FixedJoint> joint = load->Sceneling()->AddComponent<FixedJoint>();
    joint->SetConnectedBody(hook);
    Run(2);
    EXPECT_NEAR(load->Position().y, 8, 0.05f);
    EXPECT_NEAR(joint->Force().y, 50 * 9.81f, 5);
    // With no connected body this joint holds the hook to the world, and it carries the hook's 1
    // kg as well as the load's 50.
    EXPECT_NEAR(toWorld->Force().y, 51 * 9.81f, 5);
    hook->Sceneling()->SetActive(false); // whoever hangs on something that is gone falls
    Run(0.5);
    // Free fall for 0.5 s covers about 1.2 m, from 8 to roughly 6.8.
    EXPECT_LT(load->Position().y, 7.2f);
    // The joint goes before the hook returns, so the load drops to the floor and rests at half its
    // height, while the hook is held at 10 again.
    joint->Destroy();
    hook->Sceneling()->SetActive(true);
    Run(2);
    EXPECT_NEAR(load->Position().y, 0.5f, 0.05f);
    EXPECT_NEAR(hook->Position().y, 10, 0.01f);
}

TEST_F(Joints, SpringJointsStretch) {
    const Ref<Body> ball = FallingBox("ball", {0, 8, 0}, Vector3::One, 2);
    const Ref<SpringJoint> band = ball->Sceneling()->AddComponent<SpringJoint>();
    band->SetConnectedAnchor({0, 10, 0});
    band->SetDistances(0, 2);
    band->SetSpring(100, 5);
    Run(10);
    // The band pulls only beyond its greatest distance of 2, at y = 8. Below that, 19.62 N of
    // weight stretch a spring of 100 N/m by 0.196, so the ball rests near 7.8.
    EXPECT_NEAR(ball->Position().y, 8 - 2 * 9.81f / 100, 0.01f);
    EXPECT_NEAR(band->Force().y, 2 * 9.81f, 0.3f);
    band->SetSpring(1e8f, 1e6f); // none is too stiff
    // The sideways push turns the ball into a pendulum, whose distance from the anchor must stay 2
    // although the spring is extremely stiff.
    ball->SetVelocity({3, 0, 0});
    Run(3);
    EXPECT_NEAR(Distance(ball->Position(), {0, 10, 0}), 2, 0.02f);
}

TEST_F(Joints, DriveAndSlideAlongOneAxis) {
    const Ref<Body> lift = FallingBox("lift", {0, 5, 0}, Vector3::One, 10);
    const Ref<ConfigurableJoint> joint = lift->Sceneling()->AddComponent<ConfigurableJoint>();
    for (int i = 0; i < 3; ++i) joint->SetAbout(i, {Motion::Locked});
    joint->SetAlong(0, {Motion::Locked});
    joint->SetAlong(2, {Motion::Locked});
    joint->SetAlong(1, {Motion::Limited, -1, 2});
    Run(2);
    // The limits count from the starting height of 5, so the lift sinks by 1 to its lower limit.
    ExpectNear(lift->Position(), {0, 4, 0}, 0.02f);
    joint->SetAlong(1, {Motion::Limited, -1, 2, 0, 0, {5000, 500, 1.5f}});
    Run(3);
    // The drive aims 1.5 above the start, at 6.5. A spring of 5000 gives way under the weight of
    // 98.1 N by about 0.02.
    ExpectNear(lift->Position(), {0, 6.5f - 98.1f / 5000, 0}, 0.02f);
    joint->SetAbout(1, {Motion::Free, 0, 0, 0, 0, {0, 100, 0, 90, 1000}}); // turns by itself
    Run(1);
    // The drive's speed of 90 is in degrees per second, while the body reports radians.
    EXPECT_NEAR(lift->AngularVelocity().y, Pi / 2, 0.05f);
    EXPECT_GT(lift->Sceneling()->Up().y, 0.999f);
}

TEST_F(Joints, RagdollsFallAndLieStill) {
    Floor();
    Box("kerb", {0.6f, 0.1f, 0}, {0.5f, 0.2f, 8});
    std::vector<Ragdoll> people;
    for (int i = 0; i < 5; ++i)
        people.emplace_back(Vector3{0, 1 + i * 0.8f, i * 0.4f}, Quaternion::Euler(i * 40, i * 70, 0));
    // This one lies apart from the heap. It must be the last one added, since further growth of
    // the vector could leave the reference dangling.
    const Ragdoll& alone = people.emplace_back(Vector3{9, 1, 0}, Quaternion::Euler(20, 0, 10));
    people[0].bones[0]->AddForce({300, 400, 0}, Push::Impulse);
    float fastest = 0, longest = 0;
    for (int i = 0; i < 400; ++i) {
        Loop::Step(0.02);
        for (const Ragdoll& person : people) longest = std::max(longest, person.Torn());
        // Only the last 49 steps count towards the speed at rest, whereas the joint gaps are
        // measured from the first step, through the push and the falls.
        if (i > 350)
            for (const Ragdoll& person : people) fastest = std::max(fastest, person.Fastest());
    }
    printf("widest gap in a joint %.3f m, speed at rest %.3f m/s\n", longest, fastest);
    EXPECT_LT(longest, 0.1f);
    EXPECT_LT(fastest, 0.12f); // a heap of five takes its time
    EXPECT_TRUE(alone.bones[0]->IsAsleep());
    for (const Ragdoll& person : people)
        for (const Ref<Body>& bone : person.bones) EXPECT_GT(bone->Position().y, 0);
}
