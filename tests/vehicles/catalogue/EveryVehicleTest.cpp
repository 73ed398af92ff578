// Two lives of every vehicle in the catalogue that the hero can board. A new one needs a row only if it is unusual.
#include "engine/audio/AudioMixer.h"
#include "vehicles/rides/Rides.h"
#include "world/ai/AIScanner.h"
#include "world/ai/AIUtils.h"
#include "world/crime/CrimeManager.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/vehicles/damage/WreckDestroyer.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"

using namespace support;
using App::VehicleType, engine::KeyCode, engine::Vector3;

namespace {

// Limits and keys for one vehicle. Fields that a row leaves out keep the defaults, so {13} means
// 13 seconds, S to brake, A to turn, and the usual grip and turning time.
struct Handling {
    float seconds;              ///< for 100 m from rest, at most
    KeyCode brake = KeyCode::S; ///< held until it is slow
    KeyCode left = KeyCode::A;  ///< without a key the mouse turns it
    // A cosine of 0.95 allows a slide of about 18 degrees, one of 0.7 about 45.
    float grip = 0.95f;         ///< least cosine between its heading and its way, soon after a turn
    float turnSeconds = 3;      ///< for 45 degrees, at most
};

const std::map<VehicleType, Handling> ByKind = {
    {VehicleType::Car, {13}},
    {VehicleType::Bike, {9, KeyCode::Space}},
    {VehicleType::Bicycle, {18}},
    {VehicleType::Skateboard, {15}},
    {VehicleType::Gyroboard, {20}},
    {VehicleType::Unicycle, {26}},
    {VehicleType::Tank, {12}},
    {VehicleType::Mech, {22, KeyCode::None}},
    {VehicleType::Transformer, {13, KeyCode::None}},
    {VehicleType::Animal, {14, KeyCode::None}},
    {VehicleType::Mount, {11}},
    {VehicleType::Helicopter, {10, KeyCode::None, KeyCode::None, 0.7f}},
    {VehicleType::Glider, {12, KeyCode::None, KeyCode::None, 0.7f}},
    {VehicleType::Airplane, {10, KeyCode::S, KeyCode::A, 0.9f, 8}},
    {VehicleType::Ship, {20, KeyCode::S, KeyCode::A, 0.7f, 6}},
};
// A row here replaces the row of the kind as a whole; nothing is merged. The kayak therefore has
// to repeat its grip of 0.7, and it gets the default 3 seconds for the turn, not the 6 of other
// ships.
const std::map<std::string, Handling> ById = {
    {"Vehicle.Scooter", {12}},
    {"Vehicle.Bus", {15}},
    {"Vehicle.Kayak", {30, KeyCode::S, KeyCode::A, 0.7f}},
    {"Vehicle.PaddleBoat", {35, KeyCode::S, KeyCode::A, 0.7f}},
    {"car.LawnTractor", {30}},
    {"car.Tractor_600x", {20}},
    {"car.Harvester_L500", {20}},
};

/// Nobody boards these. A drone exists for one flight from its station, and has its own tests.
bool HasNoSeat(const App::VehicleSettingsItem& settings) {
    return settings.IsAIVehicle() || IsAIVehicle(settings.Category()) || settings.Type() == VehicleType::Trailer ||
           settings.Type() == VehicleType::Drone;
}

/// From itself, or from the screen of whoever rides it.
bool IsHeard(const engine::Ref<App::VehicleComponents>& vehicle) {
    // A playing source counts if it is loud enough and either shares the root of the vehicle or
    // lies under a screen, where sounds for the rider may be played.
    return std::ranges::any_of(engine::AudioMixer::Sources(), [&](const engine::AudioSource* source) {
        const auto object = source->Sceneling();
        return source->IsPlaying() && source->Volume() > 0.03f &&
               (object->Root() == vehicle->Sceneling()->Root() ||
                object->Path().find("/screens/") != std::string::npos);
    });
}

/// Each frame rate takes a quarter of the catalogue; with EVERY_RATE set it takes all. VEHICLE picks one id.
class EveryVehicle : public Rides, public testing::WithParamInterface<int> {
protected:
    // The track is absolute and not relative to Origin; ships pass their own scene and water.
    explicit EveryVehicle(const char* scene = "SceneSettings.ProvingGround", Vector3 track = Origin + Track)
        : Rides(scene), m_Track(track) {
        director->GetManager<App::CrimePolicePursuitManager>()->SetPursuitEnabled(false);
    }

    // Runs the boardable part of the catalogue, either the ships or all the rest, and gives each
    // vehicle that is due its limits and its two lives.
    void TryAll(bool ships) {
        engine::List<engine::Ref<App::SettingsItem>> catalogue;
        App::SettingsManager::VehicleSettings()->GetSettings(catalogue);
        for (int turn = 0; const auto& item : catalogue) {
            const auto& settings = *item.As<App::VehicleSettingsItem>();
            if (HasNoSeat(settings) || (settings.Type() == VehicleType::Ship) != ships) continue;
            // The counter moves on only for vehicles that passed the filter above, so the shares
            // stay even. With four rates, vehicles 0, 4 and 8 fall to the first one.
            const bool isDue = FrameRates[turn++ % std::size(FrameRates)] == GetParam() || std::getenv("EVERY_RATE");
            // A chosen id ignores the share and runs at every rate.
            if (std::getenv("VEHICLE") ? settings.ID() != std::getenv("VEHICLE") : !isDue) continue;
            SCOPED_TRACE(settings.ID());
            // The id is looked up before the kind. A kind without any row makes the lookup throw,
            // so a new kind needs one in ByKind.
            m_Handling = ById.contains(settings.ID()) ? ById.at(settings.ID()) : ByKind.at(settings.Type());
            // A fatal failure ends the loop, since a vehicle left on the track would spoil the
            // ones after it.
            ASSERT_NO_FATAL_FAILURE(Live(settings.ID()));
        }
    }

private:
    // Water lies below the ground level of its scene, so the height of the track tells ships from
    // the rest.
    bool IsAfloat() const { return m_Track.y < Origin.y; }
    /// Clear of any hull and any blast.
    void StandBeside(Vector3 place) {
        // Sets him 25 to the side, just above the ground or 1 below the level of the track in
        // water. Health and crime are reset too, so that nothing adds up from vehicle to vehicle.
        hero->SetPosition(Vector3{place.x, m_Track.y + (IsAfloat() ? -1 : 0.05f), place.z + 25});
        hero->Rigidbody()->SetVelocity({});
        hero->Health()->HealToMaximum();
        director->CrimeManager()->SetCrime(0);
    }
    // He must be off the vehicle, on his feet, back at his normal size and able to walk.
    void ExpectInControl() {
        ASSERT_TRUE(StepUntil([&] { return !hero->GetVehicle() && !hero->RagdollHelper()->Ragdolled(); }, 12));
        EXPECT_LT(Distance(hero->Sceneling()->Scale(), Vector3::One), 1e-3f);
        StepSeconds(0.5f);
        const Vector3 before = hero->Position();
        Press(KeyCode::S, 1.2f);
        // The second try is still measured from the first place, so he must get away from there in
        // either direction.
        if (Distance(before, hero->Position()) < 0.7f) Press(KeyCode::W, 1.2f); // the vehicle was in his way
        EXPECT_GT(Distance(before, hero->Position()), 0.7f);
    }
    // Expects a heading near 90, due east; below 45 means that it has turned 45 degrees to the
    // left. Without a key the mouse moves at 150 counts per second, scaled by the frame time.
    void TurnLeft(const Vehicle& vehicle) {
        Hold(m_Handling.left);
        const auto hasTurned = [&] {
            if (m_Handling.left == KeyCode::None) engine::Input::SimulateMouseMovement({float(-150 * s_FrameTime), 0});
            return Yaw(vehicle) < 45;
        };
        EXPECT_TRUE(StepUntil(hasTurned, m_Handling.turnSeconds)) << Yaw(vehicle);
        if (GetParam() == 60) Screenshot(vehicle->Settings()->ID());
        Hold(m_Handling.left, false);
    }
    /// A glider turns to where he looks as soon as he is on it.
    void LookAhead(const Vehicle& vehicle) {
        // The point is far to the east and slightly above, so it keeps its course along the track.
        if (vehicle->type == VehicleType::Glider) LookAt(vehicle->Position() + Vector3{100, 2, 0});
    }
    void Live(const std::string& id);

    FrameRate m_Rate{GetParam()};
    Vector3 m_Track; ///< 300 m are free to the east of it
    Handling m_Handling{};
};

// One vehicle in two lives. It rests, is boarded, covers 100 m, turns, brakes and is left; then it
// is wrecked, and the same object is spawned again for a short second drive. Later steps build on
// the heading and place that earlier ones leave.
void EveryVehicle::Live(const std::string& id) {
    StandBeside(m_Track);
    StepFrames();
    const auto vehicle = SpawnVehicle(id, m_Track - Origin, 90);
    const auto forwardSpeed = [&] { return Dot(vehicle->Rigidbody()->Velocity(), vehicle->Sceneling()->Forward()); };
    // A ship needs longer to settle in the water before its rest can be judged.
    StepSeconds(IsAfloat() ? 5 : 2);
    Vector3 start = vehicle->Position();
    float drift = 0;
    // Keeps the greatest distance, because a jitter that swings back would not show at the end.
    StepSeconds(1, [&] { drift = std::max(drift, Distance(start, vehicle->Position())); });
    EXPECT_LT(drift, IsAfloat() ? 0.05f : 0.01f) << "creeps or jitters while parked";

    ASSERT_TRUE(Board(vehicle));
    LookAhead(vehicle);
    StepSeconds(vehicle->type == VehicleType::Helicopter ? 3 : 0.5f); // that rises first
    EXPECT_LT(vehicle->Rigidbody()->Velocity().Flat().Length(), IsAfloat() ? 0.5f : 0.1f) << "creeps under its rider";
    Hold(KeyCode::W);
    bool isHeard = false;
    const auto hasArrived = [&] {
        // Collected over the whole run, as a sound may pause in a single frame. It comes before
        // the return so that the last frame counts too.
        isHeard |= IsHeard(vehicle);
        return vehicle->Position().x - start.x > 100;
    };
    EXPECT_TRUE(StepUntil(hasArrived, m_Handling.seconds))
        << vehicle->Position().x - start.x << " m at " << Speed(vehicle);
    EXPECT_TRUE(isHeard);
    // What the mouse turns goes where the camera looks.
    const Vector3 ahead =
        m_Handling.left == KeyCode::None ? director->Camera()->Sceneling()->Forward().Flat().Unit() : Vector3::Right;
    // If the camera looks 0.02 off due east, the expected drift over 100 m is 2, and 6 to either
    // side of that is allowed.
    EXPECT_NEAR(vehicle->Position().z, start.z + ahead.z * 100, 6) << "pulls to one side";
    if (vehicle->type == VehicleType::Airplane) { // it turns on the ground; flight has its own tests
        Hold(KeyCode::W, false);
        Hold(KeyCode::S);
        // It has to be slow enough to turn by its wheels.
        EXPECT_TRUE(StepUntil([&] { return forwardSpeed() < 8; }, 15));
        Hold(KeyCode::S, false);
    }
    TurnLeft(vehicle);
    StepSeconds(0.6f);
    // Near standstill the quotient would divide by almost nothing, so it is judged only above 2.
    if (Speed(vehicle) > 2) EXPECT_GT(forwardSpeed() / Speed(vehicle), m_Handling.grip) << "slides";
    Hold(KeyCode::W, false);
    // Kinds without a brake key simply slow down once W is released.
    Hold(m_Handling.brake);
    EXPECT_TRUE(StepUntil([&] { return forwardSpeed() < 1; }, 10));
    Hold(m_Handling.brake, false);
    ASSERT_EQ(vehicle->driver, hero->Sceneling());
    Press(KeyCode::F);
    ASSERT_NO_FATAL_FAILURE(ExpectInControl());

    // He has to be well away before the vehicle blows up, or the blast would hurt him.
    StandBeside(vehicle->Position());
    vehicle->Kill();
    // The wreck effects get time to begin, so that the despawn has something to clean up.
    StepSeconds(0.3f);
    vehicle->Despawn();
    engine::List<engine::Ref<App::WreckDestroyer>> wrecks; // would lie in the way of the next vehicle
    engine::Scenes::FindAll(wrecks);
    for (const auto& wreck : wrecks) wreck->Sceneling()->Destroy();
    StandBeside(m_Track);
    // Pose, activation and spawn follow in this order, so that the new life begins at rest on the
    // track.
    vehicle->Sceneling()->SetPose(m_Track, engine::Quaternion::Euler(0, 90, 0));
    vehicle->Sceneling()->SetActive(true);
    vehicle->Spawn();
    StepSeconds(1.5f);
    EXPECT_EQ(vehicle->health->GetCurrentHealth(), 1);
    ASSERT_TRUE(Board(vehicle));
    LookAhead(vehicle);
    start = vehicle->Position();
    Hold(KeyCode::W);
    // The second life only has to show that it still drives; the limits were checked in the first.
    EXPECT_TRUE(StepUntil([&] { return vehicle->Position().x - start.x > 5; }, 6));
    Hold(KeyCode::W, false);
    // This time he is thrown off while it still moves, the other way out beside the key.
    vehicle->GetCurrentDriver()->HandleKickOutOffVehicle(true, false);
    ExpectInControl();
    vehicle->Despawn();
}

/// Roofs, glass and open seats alike.
TEST_F(Rides, LookoutsSeeTheHeroInWhateverHeRides) {
    constexpr int Sides = 12;
    constexpr float Away = 15, TankGun = 2.2f; // metres
    director->GetManager<App::CrimePolicePursuitManager>()->SetPursuitEnabled(false);
    const auto lookout = Park("PoliceMotorbike", Track + Vector3{0, 0, Away});
    const auto scanner = lookout->FindInChildren<App::AIScanner>(true);
    ASSERT_TRUE(scanner);
    engine::List<engine::Ref<App::SettingsItem>> catalogue;
    App::SettingsManager::VehicleSettings()->GetSettings(catalogue);
    for (const auto& item : catalogue) {
        const auto& settings = *item.As<App::VehicleSettingsItem>();
        if (HasNoSeat(settings) || settings.Type() == VehicleType::Ship) continue;
        const auto ride = SpawnVehicle(settings.ID(), Track, 90);
        const auto driver = hero->GetDriver(ride);
        ASSERT_TRUE(driver) << settings.ID();
        // Seats him directly, without the walk to the door.
        driver->RunDirectlySitting(ride, false);
        StepSeconds(0.5f);
        int police = 0, army = 0;
        for (int side = 0; side < Sides; ++side) {
            // Places the lookout on a circle, 30 degrees apart and facing the middle. At side 3
            // the yaw is 90, so it stands 15 to the west and looks east.
            const auto yaw = engine::Quaternion::Euler(0, 360.0f / Sides * float(side), 0);
            const Vector3 place = Origin + Track + yaw * Vector3{0, 0, -Away};
            lookout->Sceneling()->SetPose(place, yaw);
            StepFrames();
            bool isVehicleHit = false;
            police += scanner->Hit(isVehicleHit);
            // The lookout is lifted by 50 so that it can't block the second line of sight, which
            // starts at the height of a tank gun above the same place.
            lookout->Sceneling()->SetPose(place + Vector3::Up * 50, yaw);
            StepFrames();
            army += App::AIUtils::CanSeePlayer(place + Vector3::Up * TankGun, hero, 28, 1, isVehicleHit);
        }
        // One of the twelve directions may be blocked, for instance by a post or a roof edge.
        EXPECT_GE(police, Sides - 1) << settings.ID();
        EXPECT_GE(army, Sides - 1) << settings.ID();
        driver->HandleKickOutOffVehicle(true, false);
        ride->Despawn();
    }
}

struct EveryShip : EveryVehicle {
    // Open water in another scene, with the same room to the east that the track of the base
    // needs.
    EveryShip() : EveryVehicle("SceneSettings.City", {500, 17.6f, -30}) {}
};

INSTANTIATE_TEST_SUITE_P(FrameRates, EveryVehicle, testing::ValuesIn(FrameRates));
INSTANTIATE_TEST_SUITE_P(FrameRates, EveryShip, testing::ValuesIn(FrameRates));

TEST_P(EveryVehicle, RestsTravelsTurnsIsLeftWreckedAndReused) { TryAll(false); }
TEST_P(EveryShip, RestsTravelsTurnsIsLeftWreckedAndReused) { TryAll(true); }

}
