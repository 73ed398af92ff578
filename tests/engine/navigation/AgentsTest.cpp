/*
 * Lets agents walk over the yard of the fixture, and in two tests over a city mesh loaded from the
 * assets, and checks where they are after a simulated time. A destination set on an agent is
 * searched while the loop steps, so most tests set it, step the loop by 0.05 s at a time and then
 * read distance, velocity or position. Carving also runs beside the loop, so tests that depend on
 * holes call Navigation::FinishCarving before they look. Mesh, obstacles and agents share one
 * global navigation, which is why agents are destroyed at once between the cases of a loop.
 */
#include "Ground.h"
#include "engine/assets/Assets.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"

using namespace engine;

namespace {
struct Agents : GroundTest {};
}

TEST_F(Agents, WalkRoundTheWallAndStopThere) {
    const auto agent = Agent({-10, 1, -10});
    ASSERT_TRUE(agent->SetDestination({-10, 1, 10}));
    EXPECT_TRUE(agent->IsPathPending());
    // The status reads Complete even while the search is pending, so it does not tell whether a
    // path is ready. The infinite distance below does.
    EXPECT_EQ(agent->PathStatus(), NavStatus::Complete);
    EXPECT_TRUE(std::isinf(agent->RemainingDistance())); // nobody has arrived while the search runs
    Loop::Step(0.05);
    EXPECT_FALSE(agent->IsPathPending());
    // It is about 28 m to the end of the wall at x = 16 and as much back. At 3.5 m/s the 56 m take
    // 16 s.
    EXPECT_NEAR(agent->RemainingDistance(), 56, 3);
    const float time = Until(40, [&] { return agent->RemainingDistance() <= agent->StoppingDistance(); });
    EXPECT_NEAR(time, 56 / 3.5f, 2);
    EXPECT_LT(Distance(agent->Sceneling()->Position(), {-10, 1, 10}), 0.1f);
    Run(0.5f);
    EXPECT_EQ(agent->Velocity(), Vector3::Zero);
    // Arriving ends the movement but not the path: it is still there half a second later.
    EXPECT_TRUE(agent->HasPath());
}

TEST_F(Agents, KeepToTheGroundAlongTheEdgeOfASlope) {
    const float rise = std::tan(8 * std::numbers::pi_v<float> / 180);
    const auto heightAt = [&](float z) { return 3 + z * rise; };
    // The box is 1 m thick around y = 2.5, so its top is at about 3 in the middle. A negative
    // pitch points up, so the ground rises with z by the tangent of 8 degrees.
    geometry.AddBox(Matrix4::Pose({38, 2.5f, 0}, Quaternion::Euler(-8, 0, 0)), {4, 1, 30}, Grass);
    Use(Build());
    const auto agent = Agent({38, heightAt(-12), -12});
    Run(0.1f);
    for (int i = 0; i < 200; ++i) {
        const Vector3 from = agent->NextPosition();
        // Each round asks for a point 0.2 m to the side and 0.1 m ahead. Sideways the edge soon
        // stops him, so he slides along it: 200 rounds offer 20 m, from z = -12 to 8, and more
        // than 7 has to be reached.
        const auto edge = Navigation::Nearest(from + Vector3{0.2f, 0, 0.1f}, 1, agent->Filter());
        ASSERT_TRUE(edge) << from.z;
        agent->SetNextPosition(edge.position);
        ASSERT_NEAR(agent->NextPosition().y, heightAt(agent->NextPosition().z), 0.3f) << agent->NextPosition().z;
    }
    EXPECT_GT(agent->NextPosition().z, 7);
}

TEST_F(Agents, CarryBodiesAlongAtFullSpeed) {
    for (const double frame : {1 / 30.0, 1 / 144.0}) { // fewer and more frames than physics steps
        const auto agent = Agent({-10, 1, -10});
        const auto body = agent->Sceneling()->AddComponent<Body>();
        body->SetKinematic(true);
        agent->Sceneling()->AddComponent<CapsuleCollider>()->SetCenter({0, 1, 0});
        agent->SetDestination({10, 1, -10});
        for (double time = 0; time < 3; time += frame) Loop::Step(frame);
        // 3 s at 3.5 m/s are 10.5 m, less what getting up to speed costs, so he should be near x =
        // 0 at either frame rate.
        EXPECT_NEAR(agent->Sceneling()->Position().x, 0, 0.8f);
        EXPECT_NEAR(body->Position().x, agent->Sceneling()->Position().x, 0.2f);
        agent->Sceneling()->DestroyNow();
    }
}

TEST_F(Agents, StoppedOnesKeepTheirPathAndGoOnFromTheirBody) {
    const auto agent = Agent({-10, 1, -10});
    const auto body = agent->Sceneling();
    agent->SetDestination({10, 1, -10});
    Run(1);
    agent->SetStopped(true);
    // The push leads 5 m off his path and 0.2 m into the air, so any write to the position while
    // he is stopped would show.
    const Vector3 pushed = body->Position() + Vector3{0, 0.2f, -5};
    body->SetPosition(pushed);
    Run(1);
    EXPECT_EQ(body->Position(), pushed); // not even its height is written
    EXPECT_TRUE(agent->HasPath());
    agent->SetStopped(false);
    Run(0.2f);
    // In 0.2 s he walks at most 0.7 m. A larger distance would mean that he jumped back to the
    // path instead of starting where the body is.
    EXPECT_LT(Distance(body->Position(), pushed), 1);
    Until(15, [&] { return agent->RemainingDistance() <= 0; });
    EXPECT_LT(Distance(body->Position(), {10, 1, -10}), 0.1f);
}

TEST_F(Agents, WhoStandsKnowsHowFarTheNextGoalIs) {
    const auto agent = Agent({-10, 1, -10});
    agent->SetDestination({-8, 1, -10});
    Until(5, [&] { return agent->RemainingDistance() <= 0.1f; });
    agent->SetStopped(true);
    for (const float distance : {1.5f, 8.0f}) { // the first drags the end of the path along, the second needs a search
        // The goal lies straight to the side of where he stands, so the distance left has to equal
        // the offset, although he is stopped.
        agent->SetDestination({-8, 1, -10 - distance});
        Loop::Step(0.05);
        EXPECT_NEAR(agent->RemainingDistance(), distance, 0.3f);
    }
    agent->SetNextPosition({10, 1, -10});
    EXPECT_TRUE(std::isinf(agent->RemainingDistance())) << "he has not arrived while the new way is searched";
}

TEST_F(Agents, WithMovingOffAdvanceAPositionOfTheirOwn) {
    const auto agent = Agent({-10, 1, -10});
    agent->SetMoving(false);
    agent->SetTurning(false);
    agent->SetDestination({10, 1, -10});
    Run(1);
    // With moving off the sceneling is not written; only NextPosition advances, by nearly 3.5 m in
    // this second.
    EXPECT_EQ(agent->Sceneling()->Position(), (Vector3{-10, 1, -10}));
    EXPECT_GT(agent->NextPosition().x, -8.5f);
    agent->SetNextPosition({-9, 1, -10}); // the body came only this far
    EXPECT_NEAR(agent->NextPosition().x, -9, 0.01f);
    Run(0.1f);
    // Two steps at 3.5 m/s make 0.35 m, from -9 to -8.65. Setting the position therefore must not
    // cost him his speed.
    EXPECT_NEAR(agent->NextPosition().x, -8.65f, 0.1f);
    EXPECT_NEAR(agent->DesiredVelocity().x, 3.5f, 0.01f);
}

TEST_F(Agents, KeepTheirPathWhenTheMeshIsReplaced) {
    const auto agent = Agent({-10, 1, -10});
    agent->SetDestination({-10, 1, 10});
    Run(2);
    const float before = agent->Sceneling()->Position().x;
    // Both boxes change the ground near the way but leave the way itself free, so the old path can
    // go on.
    geometry.AddBox(At({0, 2, -12}), {1, 2, 1});
    geometry.AddBox(At({-8, 2, 12}), {1, 2, 1});
    Use(Build());
    EXPECT_TRUE(agent->HasPath());
    Loop::Step(0.05);
    EXPECT_TRUE(agent->HasPath());
    EXPECT_FALSE(agent->IsPathPending());
    // One step after the swap he still has to be at speed: a stop to search again would show here.
    EXPECT_GT(agent->Velocity().Length(), 3);
    EXPECT_GT(agent->Sceneling()->Position().x, before);
    Until(30, [&] { return agent->RemainingDistance() <= 0; });
    EXPECT_LT(Distance(agent->Sceneling()->Position(), {-10, 1, 10}), 0.1f);
}

TEST_F(Agents, JoinTheMeshWhenTheHoleBelowThemCloses) {
    const auto car = Sceneling::Create("car");
    car->SetPosition({5, 2, 15});
    const auto obstacle = car->AddComponent<NavObstacle>();
    obstacle->SetShape(NavShape::Box, {}, {8, 2, 8});
    obstacle->SetCarving(true);
    Loop::Step(0.05);
    Navigation::FinishCarving();
    // The hole reaches 4 m from its middle to each side, and the agent's radius comes on top.
    EXPECT_GT(Navigation::Nearest({5, 1, 15}, 99).distance, 4);
    NavPath path;
    ASSERT_TRUE(Navigation::FindPath({5, 1, 8}, {5, 1, 22}, {}, path));
    // The straight line would be 14 m, so a longer path shows that it leads round the hole.
    EXPECT_GT(path.Length(), 15);

    const auto agent = Agent({5, 1, 15});
    EXPECT_FALSE(agent->IsOnMesh());
    EXPECT_FALSE(agent->SetDestination({0, 1, 15}));
    car->Destroy();
    // The order matters: the loop has to step for the removal to be noticed, then the carving has
    // to finish, and only the next step lets the agent find the ground that came back.
    Run(0.1f);
    Navigation::FinishCarving();
    Loop::Step(0.05);
    EXPECT_TRUE(agent->IsOnMesh());
    EXPECT_EQ(agent->Sceneling()->Position(), (Vector3{5, 1, 15}));
    EXPECT_TRUE(agent->SetDestination({0, 1, 15}));
}

TEST_F(Agents, PathsLeadRoundWhatIsShovedButNotRoundWhatDrivesOff) {
    const auto car = Sceneling::Create("car");
    car->SetPosition({5, 2, 15});
    const auto obstacle = car->AddComponent<NavObstacle>();
    obstacle->SetShape(NavShape::Box, {}, {4, 2, 4});
    obstacle->SetCarving(true);
    // Over 40 frames of 0.05 s the first speed shoves the car by 1 m and the second drives it 6 m.
    for (const auto& [speed, isRoundIt] : {std::pair(0.5f, true), {3.0f, false}}) { // metres per second
        for (int i = 0; i < 40; ++i) {
            car->SetPosition(car->Position() - Vector3{0, 0, speed * 0.05f});
            Loop::Step(0.05);
        }
        Navigation::FinishCarving();
        // Asked at ground level below the car. A carved hole puts the nearest ground more than 1 m
        // away; without one there is ground right there.
        EXPECT_EQ(Navigation::Nearest(car->Position() - Vector3::Up, 99).distance > 1, isRoundIt) << speed;
    }
}

TEST_F(Agents, PassWhoeverStandsWhereTheirWayBends) {
    const auto house = Sceneling::Create("house")->AddComponent<NavObstacle>();
    house->Sceneling()->SetPosition({5, 2, 15});
    house->SetShape(NavShape::Box, {}, {8, 2, 8});
    house->SetCarving(true);
    const auto bystander = Sceneling::Create("bystander");
    // Carving is not switched on for him, so the path may lead straight through him and the agent
    // has to steer round. His middle is at y = 2 in the cases below, as he is 2 m tall and stands
    // on ground at 1.
    bystander->AddComponent<NavObstacle>()->SetShape(NavShape::Cylinder, {}, {0.7f, 2, 0.7f});
    Run(1); // the house is carved once it has stood still
    Navigation::FinishCarving();
    // The house covers x from 1 to 9 and z from 11 to 19. With 0.4 m of agent radius the way bends
    // at about {0.6, 10.6}, which is where the bystander stands in the first case.
    const struct {
        Vector3 bystander, from, to;
        float speed;
    } cases[]{{{0.6f, 2, 10.6f}, {3, 1, 8}, {3, 1, 22}, 3},
              {{0.6f, 2, 10.3f}, {3, 1, 8}, {3, 1, 22}, 3},
              {{0.2f, 2, 10.2f}, {4, 1, 8}, {2, 1, 24}, 1.2f}};
    for (const auto& [place, from, to, speed] : cases) {
        bystander->SetPosition(place);
        const auto agent = Agent(from);
        agent->SetSpeed(speed);
        agent->SetDestination(to);
        // Until returns at least its limit when the condition never came true, so a result below
        // 25 means that he arrived.
        EXPECT_LT(Until(25, [&] { return agent->RemainingDistance() < 0.5f; }), 25) << place.x << ", " << place.z;
        agent->Sceneling()->DestroyNow();
    }
}

TEST_F(Agents, WarpWhileDisabledButRefuseDestinations) {
    const auto agent = Agent({-10, 1, -10});
    agent->SetEnabled(false);
    EXPECT_FALSE(agent->SetDestination({0, 1, -10}));
    agent->SetMoving(false);
    EXPECT_TRUE(agent->Warp({10, 1, 20}));
    agent->SetEnabled(true);
    EXPECT_EQ(agent->NextPosition(), (Vector3{10, 1, 20}));
    EXPECT_TRUE(agent->SetDestination({0, 1, 20}));
    // No ground is near at a height of 90. The failed warp is not without effect: the agent is off
    // the mesh afterwards.
    EXPECT_FALSE(agent->Warp({10, 90, 20}));
    EXPECT_FALSE(agent->IsOnMesh());
}

TEST_F(Agents, PassTheirAreaCostsOnToCopies) {
    // The top of the road is 2 cm above the grass, so the ground there counts as road. It covers x
    // from -10 to 10 and z from -20 to -10.
    geometry.AddBox(At({0, 0.52f, -15}), {20, 1, 10}, Road);
    Use(Build());
    const auto agent = Agent({0, 1, -25});
    agent->SetAreaCost(Road, std::numeric_limits<float>::infinity());
    const auto copy = agent->Sceneling()->Clone()->FindComponent<NavAgent>();
    NavPath path;
    for (const auto& each : {agent, copy}) {
        ASSERT_TRUE(each->FindPath({0, 1, -5}, path));
        // Straight across it would be 20 m. The infinite cost closes the road, and the way past
        // its corners is about 32 m long.
        EXPECT_GT(path.Length(), 27); // round the road
    }
}

TEST_F(Agents, OfUnknownTypesDoNoHarm) {
    const auto agent = Agent({-10, 1, -10});
    EXPECT_THROW(agent->SetAgentType(9), Error);
    // The refused type must leave the agent as usable as before.
    EXPECT_TRUE(agent->SetDestination({10, 1, -10}));
    const auto lost = Sceneling::Create("lost");
    // He has to be inactive while the field is written, so that he is first switched on with the
    // bad type. Writing through the field goes past the setter, which would throw.
    lost->SetActive(false);
    *static_cast<int*>(NavAgent::StaticType().FindField("m_AgentType")->In(lost->AddComponent<NavAgent>().Get())) =
        9; // as content may have it
    lost->SetActive(true);
    Run(0.1f);
    lost->Destroy();
    Run(0.1f);
    EXPECT_GT(agent->Sceneling()->Position().x, -10);
}

TEST_F(Agents, FollowReadyPathsAndDestinationsThatChangeEveryFrame) {
    const auto agent = Agent({-10, 1, -10});
    NavPath path;
    ASSERT_TRUE(agent->FindPath({10, 1, -10}, path));
    ASSERT_TRUE(agent->SetPath(path));
    // A path handed over ready needs no search.
    EXPECT_FALSE(agent->IsPathPending());
    Run(1);
    EXPECT_GT(agent->Sceneling()->Position().x, -8);

    Vector3 hunted{15, 1, -20};
    for (int i = 0; i < 300; ++i) {
        // 0.1 m a frame is 2 m/s against the agent's 3.5. Because the destination changes in every
        // frame, a search that starts afresh each time and never finishes would leave him far
        // behind.
        hunted.z += 0.1f; // through the gate, slower than the agent
        agent->SetDestination(hunted);
        Loop::Step(0.05);
    }
    EXPECT_LT(Distance(agent->Sceneling()->Position(), hunted), 3);
}

TEST_F(Agents, WalkOnTheCheapestWayAfterTheyWerePushedAside) {
    geometry.AddBox(At({0, 0.52f, -15}), {20, 1, 10}, Road);
    Use(Build());
    for (const float roadCost : {1.0f, 5.0f}) {
        const auto agent = Agent({-5, 1, -8});
        agent->SetAreaCost(Road, roadCost);
        agent->SetDestination({8, 1, -8});
        Loop::Step(0.05);
        const Ref<Sceneling> body = agent->Sceneling();
        while (body->Position().z > -25) { // to the other side of the road
            // Each frame shoves him 1 m away from his goal, right across the road, until the road
            // lies between him and it.
            body->SetPosition(body->Position() - Vector3::Forward);
            Loop::Step(0.05);
        }
        // The watch on the road starts only after this half second, so crossing it while he was
        // pushed does not count.
        Run(0.5f);
        bool isOnRoad = false;
        const float time = Until(12, [&] {
            isOnRoad |= Navigation::Nearest(body->Position(), 0.5f).area == Road;
            return agent->RemainingDistance() <= 0;
        });
        EXPECT_LT(time, 12);
        // At cost 1 the way straight across is cheapest. At cost 5 the 10 m of road count as 50,
        // and the detour of less than 30 m wins.
        EXPECT_EQ(isOnRoad, roadCost < 2);
        body->DestroyNow();
    }
}

TEST_F(Agents, NeitherTurnBackAndForthNorGetCaughtOnTheWayThroughTheCity) {
    Navigation::Configure(*Assets::Load<NavSettings>("Assets/Settings/Navigation.asset"));
    Use(Assets::Load<NavMesh>("Assets/navigation/SmallCity (Simple)_ways.navmesh"));
    const struct {
        Vector3 from, to;
        float speed;
    } ways[]{{{551.8f, 20.1f, 352.7124f}, {588.1075f, 20.1f, 288.2f}, 3.5f},
             {{658.0648f, 20.1f, 207.9352f}, {638.2f, 20.1f, 264.464f}, 3.5f},
             {{289.7757f, 20.1f, 633.6766f}, {344.788f, 20.1f, 541.8f}, 1.2f},
             {{490, 20.1f, 357.795f}, {490, 20.1f, 427.708f}, 3.5f}, // along a kerb
             {{661.8f, 20.1f, 677.5061f}, {716.3974f, 20.1f, 651.8f}, 3.5f},
             {{560.6f, 20.1f, 743.68f}, {592.0637f, 20.1f, 738.0027f}, 1.2f}};
    for (const auto& way : ways) {
        const auto agent = Agent(way.from);
        agent->SetSpeed(way.speed);
        agent->SetAreaCost(Navigation::FindArea("Road"), 12);
        ASSERT_TRUE(agent->SetDestination(way.to));
        // Without this step the search would still be pending, and the infinite distance would
        // make the limit infinite too.
        Loop::Step(0.05);
        // A fifth more than the time at full speed, and 2 s to start and stop: 70 m at 3.5 m/s
        // allow 26 s. Turning back and forth uses that up.
        const float limit = 1.2f * agent->RemainingDistance() / way.speed + 2;
        EXPECT_LT(Until(limit, [&] { return agent->RemainingDistance() <= 0; }), limit) << way.from.x;
        agent->Sceneling()->DestroyNow();
    }
}

TEST_F(Agents, TurnToTheOtherSideOfABystanderWhereAWallEndsTheirs) {
    Navigation::Configure(*Assets::Load<NavSettings>("Assets/Settings/Navigation.asset"));
    Use(Assets::Load<NavMesh>("Assets/navigation/SmallCity (Simple)_ways.navmesh"));
    const auto bystander = Sceneling::Create("bystander");
    // As he stands in the way without carving it, paths do not avoid him. His middle is 1 m above
    // the ways at 20.1.
    bystander->AddComponent<NavObstacle>()->SetShape(NavShape::Cylinder, {}, {0.7f, 2, 0.7f});
    const struct {
        Vector3 bystander, from, to;
        float speed = 1.2f;
    } cases[]{{{848.61f, 21.1f, 568.1f}, {845.79f, 20.1f, 567.92f}, {857.85f, 20.1f, 571.31f}},
              {{594.25f, 21.1f, 451.09f}, {594.58f, 20.1f, 448.99f}, {601.69f, 20.1f, 459.02f}},
              {{643.16f, 21.1f, 720.9f}, {642.9f, 20.1f, 722.99f}, {641.7f, 20.1f, 716.57f}, 4},
              {{656.31f, 21.1f, 782.29f}, {658.09f, 20.1f, 776.61f}, {656.31f, 20.1f, 788.23f}},
              {{771.8f, 21.1f, 793.6f}, {767.73f, 20.1f, 800.66f}, {775.25f, 20.1f, 790.51f}},
              {{341.87f, 21.1f, 232.4f}, {338.44f, 20.1f, 230.42f}, {347.17f, 20.1f, 232.61f}},
              {{341.87f, 21.1f, 232.4f}, {338.44f, 20.1f, 230.42f}, {347.17f, 20.1f, 232.61f}, 4},
              {{753.31f, 21.1f, 559.46f}, {753.6f, 20.1f, 554.4f}, {753.6f, 20.1f, 569.76f}, 4}};
    // Each case puts the same bystander somewhere else and sends a new agent past him; the one
    // before is destroyed first, so that nobody else is in the way.
    for (const auto& [place, from, to, speed] : cases) {
        bystander->SetPosition(place);
        const auto agent = Agent(from);
        agent->SetSpeed(speed);
        agent->SetAreaCost(Navigation::FindArea("Road"), 12);
        ASSERT_TRUE(agent->SetDestination(to));
        EXPECT_LT(Until(20, [&] { return agent->RemainingDistance() < 0.5f; }), 20) << place.x;
        agent->Sceneling()->DestroyNow();
    }
}

TEST_F(Agents, CrowdsPassTheGateAroundObstaclesThatMove) {
    const auto cart = Sceneling::Create("cart");
    cart->AddComponent<NavObstacle>()->SetShape(NavShape::Box, {}, {2, 2, 2});
    std::vector<Ref<NavAgent>> crowd;
    // The agents alternate between the two sides, in columns from x = 5 to 23 and rows from 8 to
    // 18 m off the wall. Each wants to reach the mirrored spot, so both halves meet in the gate.
    for (int i = 0; i < 60; ++i) {
        const int side = i % 2 ? 1 : -1;
        crowd.push_back(Agent({5.0f + i % 10 * 2, 1, side * (8.0f + i / 10 * 2)}));
        crowd.back()->SetDestination({5.0f + i % 10 * 2, 1, -side * (8.0f + i / 10 * 2)});
    }
    float deepest = 0;
    const float time = Until(60, [&] {
        // The cart swings between x = 17 and 23, just behind the gate, which is open from 16 to
        // 24. Until runs this lambda before each step, so the cart moves once a frame.
        cart->SetPosition({20 + 3 * std::sin(float(Time::Now())), 2, 5});
        // Every pair is measured in every frame, so a short overlap on the way counts as much as
        // one at the end.
        for (size_t a = 0; a < crowd.size(); ++a)
            for (size_t b = 0; b < a; ++b)
                deepest = std::max(
                    deepest, 0.8f - Distance(crowd[a]->Sceneling()->Position(), crowd[b]->Sceneling()->Position()));
        return std::ranges::all_of(crowd, [](const auto& agent) { return agent->RemainingDistance() < 0.5f; });
    });
    EXPECT_LT(time, 60);
    EXPECT_LT(deepest, 0.3f); // of 0.8 m that two of them are wide
}
