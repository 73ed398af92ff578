/*
 * Drives vehicles into street props, breakable scenery, occupied seats and loose debris, couples a
 * trailer to a pickup, and checks when cars and people are drawn faded or solid. A test places its
 * objects, sets a vehicle moving by Launch or a held key, steps simulated time and then reads
 * positions, health or active flags. The trailer tests need the hero seated in the pickup first,
 * since the keys reach it through him. The fade tests watch whether materials write depth and
 * follow the same object through several lives or states.
 */
#include "engine/core/Json.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedRenderer.h"
#include "vehicles/Cars.h"
#include "world/ai/ambient/AIActivityManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/population/HumanSpawner.h"
#include "world/population/VehicleSpawner.h"
#include "world/props/BreakableItem.h"
#include "world/vehicles/trailers/Trailer.h"
#include "world/vehicles/trailers/TrailerHitch.h"

namespace cars {

using Street = CarTest;

// A light or slow vehicle must be stopped by the prop and a fast one must go through it, so one
// flag decides both the state of the prop and how far the car gets.
TEST_F(Street, PropsGiveWayToEnoughMomentumAndTheCarRollsOn) {
    struct Case {
        const char *prop, *vehicle;
        float speed;
        bool breaks;
    };
    float x = 0;
    for (const auto& [name, id, speed, breaks] : {Case{"lamp", "Vehicle.Car", 2.5f, false},
                                                  {"lamp", "Vehicle.Car", 12, true},
                                                  {"hydrant", "Vehicle.Car", 12, true},
                                                  {"barrier", "Vehicle.Car", 12, true},
                                                  {"mailbox", "Vehicle.Car", 12, true},
                                                  {"tree", "Vehicle.Car", 2.5f, false},
                                                  {"tree", "Vehicle.Car", 12, true},
                                                  {"tree", "Vehicle.Truck", 12, true},
                                                  {"tree", "Vehicle.Firetruck", 12, true}}) {
        SCOPED_TRACE(std::string(name) + " " + id);
        // Each of the nine cases has a lane of its own, from x = 4 to x = 36, because a prop and
        // its pieces are not removed after their case.
        x += 4;
        const auto prop =
            Place(("Assets/vehicles/street/" + std::string(name) + ".blueprint.json").c_str(), {x, 0, -5});
        List<Ref<IGameplayObject>> parts;
        prop->FindAllInChildren(parts);
        // A prop can hold several gameplay parts, so its whole tree is registered and not just one
        // component.
        for (const auto& part : parts) director->Register(part);
        // Turned by 180 the car heads for -z, where the prop stands at -5. At 2.5 it would need
        // two seconds from 0, so a slow car starts halfway, at -2.5, and reaches the prop within
        // the one second that is stepped.
        const auto car = SpawnVehicle(id, {x, 0, speed < 5 ? -2.5f : 0}, 180);
        Launch(car, speed);
        StepSeconds(1);
        // A broken prop is either gone, which empties the reference, or has a body that is no
        // longer kinematic. The order matters: the component is looked up only while the prop
        // still exists.
        EXPECT_EQ(!prop || !prop->FindComponent<engine::Body>()->IsKinematic(), breaks);
        EXPECT_EQ(car->Position().z < Origin.z - 4.2f, breaks);
        // An up vector with y over 0.9 allows a tilt of about 25 degrees, so a car that climbs the
        // prop or rolls over fails.
        EXPECT_GT(car->Sceneling()->Up().y, 0.9f);
        car->Despawn();
    }
}

TEST_F(Street, MomentumAloneBreaksSceneryForEveryVehicle) {
    // The distance runs from the origin of the vehicle to the object, so the long ones, tank and
    // bus, start 7 and 8 away, while the slow car starts at 2.6 to touch the fence within the
    // second.
    for (const auto& [thing, id, distance, speed, breaks] :
         {std::tuple{"fence", "Vehicle.Car", 2.6f, 0.8f, false}, // 1000 kg m/s of 1500
          {"fence", "Vehicle.Car", 4.0f, 8.0f, true},
          {"crate", "Vehicle.Motorbike", 3.0f, 12.0f, true},
          {"barrel", "Vehicle.Tank", 7.0f, 8.0f, true},
          {"pine", "Vehicle.Car", 3.0f, 3.0f, false},
          {"pine", "Vehicle.Bus", 8.0f, 8.0f, true}}) {
        SCOPED_TRACE(std::string(thing) + ", " + id + ", " + std::to_string(int(speed)));
        const auto object =
            Place(("Assets/templates/breakable/" + std::string(thing) + ".blueprint.json").c_str(), {0, 0, 0});
        director->Register(object->FindComponent<IGameplayObject>());
        // Looked up before the impact: breaking shows as this child being switched off, and the
        // reference stays at hand for the check.
        const auto whole = object->FindChild("whole");
        const auto vehicle = SpawnVehicle(id, {0, 0, -distance});
        Launch(vehicle, speed);
        StepSeconds(1);
        EXPECT_EQ(!whole->IsActive(), breaks);
        vehicle->Despawn();
        object->Destroy();
        // The next case uses the same spot, so some frames pass between the removal of this object
        // and the next placing.
        StepFrames(2);
    }
}

// Both turns of the seat are tried, so the car hits it once from the front and once from behind.
// The sitter gets a second to take the seat before the car appears.
TEST_F(Street, AVehicleThatRamsASeatHurtsWhoeverSitsOnIt) {
    const auto activities = director->GetManager<AIActivityManager>();
    // The lounger is given its activity point here as a child. Each kind needs one, because the
    // sitter is assigned to whatever AIActivityPoint is found below the seat.
    for (const char* kind : {R"({"base": "Assets/templates/rest/bench.blueprint.json"})",
                             R"({"base": "Assets/templates/rest/cafe_table.blueprint.json"})",
                             R"({"base": "Assets/templates/rest/lounger.blueprint.json", "children": {"guest": {
                                    "position": [0, 0.37, 0.08], "components": {"StreetActivityPoint": {
                                        "m_BehaviorID": "AIBehaviour.Street", "m_Acts": ["Sunbathe"]}}}}})"})
        for (const float turn : {0.0f, 180.0f}) {
            SCOPED_TRACE(kind + std::to_string(turn));
            const auto seat = engine::Blueprint::Read(engine::JsonDocument(kind).Root(), "seat")
                                  ->Instantiate(Origin + Vector3{0, 0, 10}, engine::Quaternion::Euler(0, turn, 0));
            const auto sitter = SpawnPerson({4, 0, 4}).As<EnemyAgent>();
            ASSERT_TRUE(activities->AssignActivityPoint(seat->FindInChildren<AIActivityPoint>(), sitter));
            StepSeconds(1);
            const auto car = SpawnVehicle("Vehicle.Car", {0, 0, 3});
            Launch(car, 10);
            // The car has 7 to go at a speed of 10, about 0.7 s, which leaves about as long again
            // for the hit to do its harm.
            StepSeconds(1.5f);
            EXPECT_LT(sitter->Health()->GetCurrentHealth(), 0.8f);
            EXPECT_TRUE(sitter->RagdollHelper()->Ragdolled());
            car->Despawn();
            sitter->Despawn();
        }
}

TEST_F(Street, DebrisUnderTheWheelsDoesNotThrowTheCar) {
    const auto car = SpawnVehicle("Vehicle.CarC", {10, 0, -22});
    for (int i = 0; i < 8; ++i) {
        // Eight flat shards lie one apart from z = -16 to -9, with the first 6 ahead of the car.
        // They are 0.75 off its centre line, so that wheels and not just the belly run over them.
        const auto shard = Wall({9.25f, 0, -16 + float(i)}, {0.4f, 0.02f, 0.4f});
        shard->AddComponent<engine::Body>()->SetMass(0.5f);
    }
    Seat(hero, car);
    Launch(car, 15);
    Hold(KeyCode::W);
    float rise = 0;
    // The peak is kept from the whole run, because a jolt is over long before the last reading. It
    // starts at 0, so falling never counts.
    StepSeconds(1.3f, [&] { rise = std::max(rise, car->Rigidbody()->Velocity().y); });
    Hold(KeyCode::W, false);
    EXPECT_LT(rise, 0.8f);
    // It was launched at 15 with the throttle held, so the debris may not cost it more speed than
    // the engine adds.
    EXPECT_GT(Speed(car), 15);
}

// Backs up for at most 4 seconds until the hitch is within reach. The hero must already sit in the
// car. The key is released on failure as well, so it doesn't stay held for the rest of the test.
bool ReversesToATrailer(const Ref<VehicleComponents>& car) {
    Hold(KeyCode::S);
    const bool isThere = StepUntil([&] { return car->playerTrailerControl->CanConnect(); }, 4);
    Hold(KeyCode::S, false);
    return isThere;
}

TEST_F(Street, ATrailerIsHitchedFollowsAndIsLeftBehind) {
    const auto car = SpawnVehicle("Vehicle.Pickup", {4, 0, 0}, 180);
    // Both face -z, so a trailer at z = 7 is behind the pickup and reversing closes the gap.
    const auto trailer = SpawnVehicle("Vehicle.Trailer", {4, 0, 7}, 180);
    Seat(hero, car);
    StepSeconds(1);
    EXPECT_FALSE(car->playerTrailerControl->CanConnect());
    ASSERT_TRUE(ReversesToATrailer(car));
    Press(KeyCode::G);
    ASSERT_EQ(trailer->trailer->ConnectedVehicle(), car);

    Hold(KeyCode::W);
    StepSeconds(2.5f);
    // A second of steering swings the pair round. The two seconds after it let the trailer fall in
    // line again before the angle between them is measured.
    Press(KeyCode::D, 1);
    StepSeconds(2);
    EXPECT_GT(Speed(trailer), 8);
    EXPECT_LT(Angle(car->Sceneling()->Forward(), trailer->Sceneling()->Forward()), 15);
    EXPECT_GT(trailer->Sceneling()->Up().y, 0.95f);
    // The same key connects and releases. W is still held, so the pickup drives on while the
    // trailer is left to roll out.
    Press(KeyCode::G);
    StepSeconds(3);
    EXPECT_FALSE(trailer->trailer->IsConnected());
    EXPECT_GT(Distance(car->Position(), trailer->Position()), 10);
}

TEST_F(Street, ATornOffTrailerIsOnTheHitchUntilItIsReleased) {
    const auto car = SpawnVehicle("Vehicle.Pickup", {4, 0, 0}, 180);
    const auto trailer = SpawnVehicle("Vehicle.Trailer", {4, 0, 7}, 180);
    Seat(hero, car);
    ASSERT_TRUE(ReversesToATrailer(car));
    Press(KeyCode::G);
    ASSERT_TRUE(trailer->trailer->IsConnected());

    // Twelve to the rear is far more than the hitch can span, so the link breaks without the key.
    trailer->SetPosition(trailer->Position() + Vector3{0, 0, 12});
    StepSeconds(0.2f);
    EXPECT_FALSE(trailer->trailer->IsConnected());
    // The trailer and the control of the pickup keep separate states: the trailer is already free,
    // but the control holds on to it until G is pressed.
    EXPECT_TRUE(car->playerTrailerControl->CanDisconnect());
    Press(KeyCode::G);
    EXPECT_FALSE(car->playerTrailerControl->CanDisconnect());
}

TEST_F(Street, ATrailerThatWasDespawnedAtTheHitchIsOutOfReachInItsNextLife) {
    const auto car = SpawnVehicle("Vehicle.Pickup", {4, 0, 0}, 180);
    const auto trailer = SpawnVehicle("Vehicle.Trailer", {4, 0, 7}, 180);
    Seat(hero, car);
    ASSERT_TRUE(ReversesToATrailer(car));

    // It is despawned while within reach, so the control has to drop a trailer that it could have
    // connected a moment ago.
    trailer->Despawn();
    StepFrames(3);
    // It is moved 15 away before it is activated and spawned, so any reach that remains can only
    // be left over from its former life.
    trailer->SetPosition(Origin + Vector3{-15, 0, 0});
    trailer->Sceneling()->SetActive(true);
    trailer->Spawn();
    StepFrames(3);
    EXPECT_FALSE(car->playerTrailerControl->CanConnect());
}

TEST_F(Street, VehiclesFadeInWhenTheyComeAndStaySolidWhereverTheyAreMoved) {
    Vehicle car;
    const auto spawn = [&] {
        director->GetManager<VehicleSpawner>()->SpawnVehicle("Vehicle.Car", Origin + Vector3{0, 0.2f, 6}, {},
                                                             [&](const Vehicle& spawned) { car = spawned; });
        EXPECT_TRUE(StepUntil([&] { return bool(car); }, 3));
        StepFrames(2);
    };
    // Fading is drawn without depth writes, so a material that writes depth, or one without a
    // state, counts as solid. One mesh stands for the whole car.
    const auto isSolid = [&] {
        const auto& drawn = car->FindInChildren<engine::MeshRenderer>()->SharedMaterial()->State();
        return !drawn || drawn->writesDepth;
    };
    spawn();
    EXPECT_FALSE(isSolid());
    StepSeconds(1);
    EXPECT_TRUE(isSolid());
    Seat(hero, car);
    Launch(car, 40);
    // At 40 one step of 0.3 s moves the car by 12. Neither this leap nor the direct move below may
    // look like a new arrival.
    engine::Loop::Step(0.3);
    EXPECT_TRUE(isSolid()) << "after a long frame";
    car->Sceneling()->SetPosition(Origin + Vector3{0, 0.2f, 60});
    StepFrames();
    EXPECT_TRUE(isSolid()) << "back on the road";

    hero->FindComponent<CarDriver>()->ResetStates();
    const Vehicle first = car;
    first->Despawn();
    spawn();
    // What follows is about leftovers of an earlier life, so it means something only if the
    // spawner hands back the same object.
    ASSERT_EQ(car, first);
    EXPECT_FALSE(isSolid()) << "it comes anew";
    car->Kill();
    StepSeconds(1);
    car->Despawn();
    spawn();
    StepSeconds(1);
    EXPECT_TRUE(isSolid()) << "it blew up as it came";
    car->Kill();
    // The wait has to end inside the fade: the wreck must still be spawned and yet no longer
    // solid.
    StepSeconds(44.8f);
    EXPECT_TRUE(car->IsSpawned() && !isSolid()) << "a wreck fades out";
}

TEST_F(Street, PeopleFadeInWithTheirCoarseFiguresAndGetOutOfCarsSolid) {
    Ref<EnemyAgent> person;
    director->GetManager<HumanSpawner>()->SpawnForce("Civil.Ann", Origin + Vector3{0, 0, 6}, {}, false,
                                                     [&](const auto& spawned) { person = spawned; });
    ASSERT_TRUE(person);
    List<Ref<engine::SkinnedRenderer>> figures;
    person->Component::Sceneling()->FindAllInChildren(figures, true);
    const auto countSolid = [&] {
        return std::ranges::count_if(figures, [](const auto& figure) {
            const auto drawn = figure->SharedMaterial();
            return !drawn || !drawn->State() || drawn->State()->writesDepth;
        });
    };
    // With a single figure the coarse ones would go unchecked.
    ASSERT_GT(figures.Count(), 1);
    StepFrames(2);
    EXPECT_EQ(countSolid(), 0);
    StepSeconds(1);
    EXPECT_EQ(countSolid(), figures.Count());
    const auto car = SpawnVehicle("Vehicle.Car", {6, 0, 0});
    Seat(person, car);
    StepSeconds(0.5f);
    car->KickOffCurrentDriver(true, false, false);
    EXPECT_FALSE(person->GetVehicle());
    // Every frame is checked, since a short fade after he leaves the car could be over before a
    // single late check.
    for (int frame = 0; frame < 30; ++frame) {
        StepFrames();
        EXPECT_EQ(countSolid(), figures.Count());
    }
    person->Health()->Kill({}, DamageTypes::None, 0);
    StepSeconds(44.6f);
    EXPECT_TRUE(person->IsSpawned());
    EXPECT_EQ(countSolid(), 0) << "a body fades out";
}
}
