// What a player sees of traffic and people, wherever he is in the city and however good his device.
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/Layers.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "support/Chauffeur.h"
#include "support/Faint.h"
#include "support/Vehicles.h"
#include "world/characters/EnemyAgent.h"
#include "world/crime/CrimePolicePursuitManager.h"
#include "world/population/HumanSpawner.h"
#include "world/population/VehicleSpawner.h"
#include "world/population/vehicles/DistantTraffic.h"

using namespace App;
using namespace support;
using engine::KeyCode, engine::List, engine::Ref, engine::Vector3;

namespace {

// City streets with the pursuit off and both people and vehicles allowed to spawn. StartWatching()
// hangs Watch() on the loop; each run compares the objects present with those of the run before
// and passes every difference that no distant shape explains to Judge(), which counts it as seen
// or unseen.
struct Streets : VehicleGround {
    Streets() : VehicleGround("SceneSettings.City") { Open(); }
    // The loop's callback holds this fixture's address, so it has to be taken off before the
    // fixture is gone.
    ~Streets() override { engine::Loop::Remove("watch"); }

    void Open() {
        director->GetManager<CrimePolicePursuitManager>()->SetPursuitEnabled(false);
        director->GetManager<HumanSpawner>()->SetCanSpawn(true);
        director->GetManager<VehicleSpawner>()->SetCanSpawn(true);
    }
    // The level is saved before the loop shuts down, so that the new start finds it. Open() has to
    // run again because the managers it set up belonged to the scene that was left.
    void StartAtQuality(int level) {
        director->Saves()->settingsSave.graphicQuality = level;
        director->Saves()->settingsSave.Save();
        engine::Loop::ShutDown();
        StartIn("SceneSettings.City");
        Open();
    }

    List<Vehicle> Vehicles() const {
        List<Vehicle> vehicles;
        director->GetManager<VehicleSpawner>()->GetSpawnedVehicles(vehicles);
        return vehicles;
    }

    /// From now on, counts what comes and goes before the player's eyes.
    void StartWatching() {
        // With nothing remembered, Judge() returns at once, so the first look only records what is
        // already there and counts none of it as having appeared.
        m_Present.clear();
        noticed = unnoticed = 0;
        engine::Loop::Add(engine::Phase::AfterLate, "watch", [this](float) { Watch(); }, 1000);
    }

    // A test also asks for some unnoticed changes: without them, zero noticed ones could simply
    // mean that nothing came or went.
    int noticed = 0, unnoticed = 0;

private:
    struct Seen {
        std::string what;
        Vector3 place;
        bool isFaint;
    };

    void Watch() {
        std::map<uint64_t, Seen> now;
        // Takes last frame's shapes and leaves the member empty for this frame's. A car that
        // appears is checked against the old shapes, one that vanishes against the new ones, since
        // the shape it replaces or leaves behind exists only on that side of the change.
        const std::vector<Vector3> before = std::exchange(m_Shapes, {});
        for (const auto& shape : director->GetManager<DistantTraffic>()->Sceneling()->Children())
            if (shape->IsActive()) m_Shapes.push_back(shape->Position());
        for (const auto& vehicle : Vehicles()) Note(now, vehicle->Sceneling(), vehicle->Settings()->ID());
        for (const auto& person : director->GetManager<HumanSpawner>()->SpawnedEnemies())
            Note(now, person->Sceneling(), "a person");
        for (const auto& [id, one] : now)
            if (!m_Present.contains(id) && !IsAt(before, one)) Judge(one, "appeared");
        for (const auto& [id, one] : m_Present)
            if (!now.contains(id) && !IsAt(m_Shapes, one)) Judge(one, "vanished");
        // Only now may the memory be replaced: both loops above compare with it, and Judge() looks
        // whether it is empty.
        m_Present = std::move(now);
    }

    /// A real car and the distant shape of one take each other's place.
    static bool IsAt(const std::vector<Vector3>& shapes, const Seen& one) {
        // Note() stores places a metre up, so a shape at the car's own height may be about 2.8 m
        // off along the ground: the root of 3² - 1².
        constexpr float Near = 3; // metres
        return std::ranges::any_of(shapes, [&](Vector3 place) { return Distance(place, one.place) < Near; });
    }
    // Faintness is stored with the place, because a vanished object can no longer be asked: it is
    // judged by how it looked in the last frame it was there.
    static void Note(std::map<uint64_t, Seen>& present, const Ref<engine::Sceneling>& object, const std::string& what) {
        present[object->Id()] = {what, object->Position() + Vector3::Up, support::IsFaint(*object)};
    }
    void Judge(const Seen& one, const char* deed) {
        if (m_Present.empty() || one.isFaint) return;
        const Vector3 view = engine::Camera::Main()->WorldToViewport(one.place);
        const Vector3 eye = engine::Camera::Main()->Sceneling()->Position();
        // The suffixes are matched with their case, so an ID ending in "Motorcycle" is small, and
        // one ending in "Bike" needs its capital B.
        const bool isSmall = one.what == "a person" || one.what.ends_with("board") || one.what.ends_with("cycle") ||
                             one.what.ends_with("Bike");
        const float noticeable = isSmall ? 66 : 79; // metres; farther away it is a few pixels high
        // Only the sides of the picture are tested, not its top and bottom, so a thing overhead or
        // underfoot still counts as visible. Distance is measured from the hero, but the line of
        // sight starts at the camera.
        const bool isVisible =
            view.z > 0 && view.x > 0 && view.x < 1 && Distance(one.place, hero->Position()) < noticeable &&
            !engine::Physics::CastLine(eye, one.place, {.layers = LayerMasks::Obstacles, .hitsTriggers = false});
        ++(isVisible ? noticed : unnoticed);
        if (isVisible)
            ADD_FAILURE() << one.what << " " << deed << " " << Distance(one.place, hero->Position()) << " m away";
    }

    std::map<uint64_t, Seen> m_Present;
    std::vector<Vector3> m_Shapes; ///< of the distant traffic
    FrameRate m_Rate{30};
};

struct Quality : Streets, testing::WithParamInterface<int> {};
// The end of the range is left out, so the levels are 0, 1 and 2, the indices of Wanted.
INSTANTIATE_TEST_SUITE_P(Levels, Quality, testing::Range(0, 3));

TEST_P(Quality, TrafficIsThereSoonAfterTheHeroArrives) {
    constexpr float Wanted[] = {3, 4, 5}; // driven cars within 100 m, fewer than usual
    constexpr int Samples = 10;           // a second apart
    // Level 1 makes do with the scene the fixture has already started; the others need a restart.
    if (GetParam() != 1) StartAtQuality(GetParam());
    for (const Vector3 place : {Vector3{705, 20.3f, 759}, {595, 20.3f, 539}, {308, 20.3f, 700}}) {
        hero->SetPosition(place);
        StepSeconds(20);
        int near = 0, moving = 0;
        for (int i = 0; i < Samples; ++i) {
            for (const auto& car : Vehicles()) {
                if (!car->driver || car->IsStreetVehicle() || Distance(car->Position(), place) > 100) continue;
                ++near;
                moving += Speed(car) > 1;
            }
            StepSeconds(1);
        }
        EXPECT_GE(near, Wanted[GetParam()] * Samples) << "at " << place.x;
        // Halving drops the remainder: of 31 sightings at least 16 must be moving. A car is
        // counted anew in each sample.
        EXPECT_GT(moving, near / 2) << "at " << place.x;
    }
}

TEST_F(Streets, NothingAppearsOrVanishesInPlainView) {
    hero->SetPosition({552, 20.3f, 756});
    LookAt({860, 22, 756});
    StepSeconds(10);
    StartWatching();
    Hold(KeyCode::W);
    for (int second = 0; second < 30; ++second) {
        const float x = hero->Position().x;
        StepSeconds(1);
        LookAt({880, 22, 756});
        // He walks towards greater x, so less than a metre gained in a second means that something
        // blocks him. He then steps back and to the right before he walks on.
        if (hero->Position().x > x + 1) continue;
        Hold(KeyCode::W, false); // round people who talk to each other
        Press(KeyCode::S, 0.3f);
        Press(KeyCode::D, 0.7f);
        Hold(KeyCode::W);
    }
    Hold(KeyCode::W, false);
    EXPECT_GT(hero->Position().x, 650);
    EXPECT_GT(unnoticed, 5);
    EXPECT_EQ(noticed, 0);

    Chauffeur chauffeur({545, 20, 640}, {1060, 20, 600});
    chauffeur.FindRoom();
    hero->SetPosition(chauffeur.Position() + Vector3::Up * 4);
    const Vehicle car = SpawnVehicle("Vehicle.Car", chauffeur.Position() - Origin, chauffeur.Yaw());
    Seat(hero, car);
    // The street round the new place gets ten seconds to fill unwatched; StartWatching() then sets
    // both counts back to zero for the drive.
    engine::Loop::Remove("watch");
    StepSeconds(10);
    StartWatching();
    StepSeconds(30, [&] { chauffeur.Drive(*car, 18); });
    EXPECT_GT(unnoticed, 5);
    EXPECT_EQ(noticed, 0);
}

}
