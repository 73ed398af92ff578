/*
 * Runs the city's rain and desert weather on a proving ground and reads the results from the
 * shared weather data, the environment and the particle counts. Most tests either let the rain go
 * through its phases, from Beginning over Running and Drying to None, or stop that progress and
 * set the puddles by hand. The director's save data, the hero and the weather zones act as inputs.
 * The last test needs no scene: it feeds single pixels to the sampling job.
 */
#include "engine/effects/Particles.h"
#include "engine/physics/Body.h"
#include "engine/physics/Wheel.h"
#include "engine/render/Environment.h"
#include "foundation/save/SaveEntities.h"
#include "support/Vehicles.h"
#include "world/weather/DesertWeatherManager.h"
#include "world/weather/WeatherManager.h"
#include "world/weather/WeatherParticles.h"
#include "world/weather/WheelParticleEffector.h"

using namespace support;
using namespace App::Weathers;
using engine::Ref, engine::Vector3;
using Phase = WeatherManager::WeatherPhase;
using Zt::WeatherSystem::WeatherData;

namespace {

/// The city's weather on the proving ground.
struct Weather : VehicleGround {
    Weather() {
        const auto managers = Place("Assets/weather/Weather.blueprint.json", -Origin);
        // Marks the ground under this spot as a surface that can get wet. The probe test later
        // looks down at the same spot.
        engine::Physics::CastRay(Origin + Vector3{3, 1, 3}, Vector3::Down)
            .object->AddComponent<Zt::WeatherSystem::WeatherSurface>();
        rain = managers->FindInChildren<WeatherManager>();
        desert = managers->FindInChildren<DesertWeatherManager>();
        director->Register(Ref<App::IGameplayManager>(rain));
        director->Register(Ref<App::IGameplayManager>(desert));
        data = rain->FindComponent<CustomWeatherController>()->WeatherData();
    }
    bool Reaches(Phase phase, float seconds) const {
        // Steps coarsely, at 10 frames a second, for as long as this wait lasts, because phases
        // can take up to a minute.
        const FrameRate slow(10);
        return StepUntil([&] { return rain->CurrentWeatherPhase() == phase; }, seconds);
    }
    static int Splashes(const char* kind) {
        const auto effect = engine::Assets::Load<Zt::WeatherSystem::WeatherParticleDataDataform>(kind);
        return effect->ParticleSystem() ? effect->ParticleSystem()->Count() : 0;
    }
    void Flood() const {
        // The progress is stopped first, since the phases change the puddles themselves and would
        // overwrite the values set here.
        rain->OnStopProgressState();
        data->SetPuddles(1);
        data->SetWaterPuddlesMax(2);
    }

    Ref<WeatherManager> rain;
    Ref<DesertWeatherManager> desert;
    engine::Held<WeatherData> data;
};

TEST_F(Weather, ANewGameOpensWithADrizzleThatDriesUp) {
    EXPECT_TRUE(director->Saves()->MonitoringDataSaveEntity.IsFirstRainCompleted.Value());
    const float dryClouds = engine::Environment::Current().clouds;
    // Each limit counts from the moment the previous phase was reached, not from the start of the
    // test.
    ASSERT_TRUE(Reaches(Phase::Beginning, 9));
    EXPECT_GT(engine::Environment::Current().clouds, engine::Lerp(dryClouds, 1, 0.45f)) << "before the first drops";
    ASSERT_TRUE(Reaches(Phase::Running, 16));
    EXPECT_FLOAT_EQ(data->Raining(), 0.4f);
    // The puddles grow from 11/30 here to 21/30 when drying begins, a third more during the
    // shower, and are gone at the end.
    EXPECT_NEAR(data->Puddles(), 11 / 30.0f, 0.02f);
    ASSERT_TRUE(Reaches(Phase::Drying, 46));
    EXPECT_EQ(data->Raining(), 0);
    EXPECT_NEAR(data->Puddles(), 21 / 30.0f, 0.02f);
    ASSERT_TRUE(Reaches(Phase::None, 61));
    EXPECT_EQ(data->Puddles(), 0);
    EXPECT_EQ(rain->CurrentState(), WeatherManager::ProgressState::CountDown);
}

TEST_F(Weather, TheLowestQualityEndsAShowerAtOnce) {
    rain->StartRain();
    ASSERT_TRUE(Reaches(Phase::Running, 30));
    director->Saves()->settingsSave.graphicQuality = 0;
    StepFrames(2);
    EXPECT_EQ(data->Raining(), 0);
    EXPECT_EQ(data->Puddles(), 0);
    rain->StartRain();
    EXPECT_FALSE(Reaches(Phase::Beginning, 10));
    director->Saves()->settingsSave.graphicQuality = 1;
    // Raising the quality is enough for rain to begin; StartRain() is not called again.
    EXPECT_TRUE(Reaches(Phase::Beginning, 10));
}

TEST_F(Weather, AProbeReadsThePuddleBelowIt) {
    const auto probe = engine::Sceneling::Create("probe")->AddComponent<Zt::WeatherSystem::TestWeatherSampling>();
    // The view direction is vertical, so the rotation gets Forward as its up vector; the usual up
    // would be parallel to the view.
    probe->Sceneling()->SetPose(Origin + Vector3{3, 1, 3}, engine::Quaternion::Look(Vector3::Down, Vector3::Forward));
    probe->useRaycast = true;
    // The dry value has to be taken before the flood, as the test compares only the two readings
    // and not absolute numbers.
    rain->OnStopProgressState();
    StepSeconds(0.2f);
    const auto dry = probe->result;
    Flood();
    StepSeconds(0.2f);
    EXPECT_LT(probe->result, dry) << "0 is the middle of a puddle";
}

TEST_F(Weather, TheDesertEndsTheRainAndHasItsOwnAir) {
    const float fog = engine::Environment::Current().fogDensity;
    // Rain must be on its way first, or there would be nothing for the desert to end.
    ASSERT_TRUE(Reaches(Phase::Beginning, 9));
    // Moves the zones under both managers instead of the hero: the rain has to learn of the desert
    // as well as the desert itself.
    const auto moveDesert = [&](Vector3 position) {
        for (const auto& manager : {rain->Sceneling(), desert->Sceneling()})
            manager->FindInChildren<WeatherZone>()->Sceneling()->SetPosition(position);
    };
    moveDesert(Origin);
    EXPECT_TRUE(Reaches(Phase::Drying, 3));
    StepSeconds(2);
    EXPECT_EQ(desert->ShownEffects(), 4);
    EXPECT_GT(engine::Environment::Current().fogDensity, 2 * fog);
    moveDesert(Origin * 4);
    // Effects and fog fade out, so the old density is expected only after some seconds and within
    // a small tolerance.
    StepSeconds(4.5f);
    EXPECT_EQ(desert->ShownEffects(), 0);
    EXPECT_NEAR(engine::Environment::Current().fogDensity, fog, 1e-4f);

    moveDesert(Origin);
    ASSERT_TRUE(StepUntil([&] { return desert->ShownEffects() == 4; }, 3));
    hero->Sceneling()->SetActive(false); // as when he dies there: no collider leaves
    moveDesert(Origin * 4);
    EXPECT_TRUE(StepUntil([&] { return desert->ShownEffects() == 0; }, 1));
}

TEST_F(Weather, FeetSplashOnlyInPuddles) {
    rain->OnStopProgressState();
    const auto hasSplashed = [] { return Splashes("Assets/weather/step.asset") > 0; };
    // The key stays down through both halves, so the puddles alone make the difference between no
    // splash and a splash.
    Hold(engine::KeyCode::W);
    EXPECT_FALSE(StepUntil(hasSplashed, 2));
    Flood();
    EXPECT_TRUE(StepUntil(hasSplashed, 4));
}

TEST_F(Weather, WheelsSprayBesideTheCar) {
    Flood();
    const auto car = SpawnVehicle("Vehicle.Car", {10, 0, 0});
    engine::List<Ref<engine::Wheel>> wheels; // the locator knew no manager when this scene started
    car->Sceneling()->FindAllInChildren(wheels);
    for (const auto& wheel : wheels)
        rain->FindComponent<App::WheelEffectsManager>()->Equip(
            wheel->Sceneling()->FindOrAdd<App::WheelParticleEffector>());
    Seat(hero, car);
    Hold(engine::KeyCode::W);
    // The wait ends on the very step in which spray is first counted, so the drops are still near
    // the wheels and at least one should be found.
    ASSERT_TRUE(StepUntil([] { return Splashes("Assets/weather/spray.asset") > 0; }, 6));
    std::vector<engine::Particles::Flying> drops;
    engine::Assets::Load<Zt::WeatherSystem::WeatherParticleDataDataform>("Assets/weather/spray.asset")
        ->ParticleSystem()
        ->FindFlying(drops);
    EXPECT_LT(Distance(drops.at(0).position, car->Sceneling()->Position()), 3);
}

struct CityWeather : ProvingGround {
    CityWeather() : ProvingGround("SceneSettings.City") {}
};

TEST_F(CityWeather, RunsOverStreetsThatHoldPuddles) {
    EXPECT_EQ(director->GetManager<WeatherManager>()->CurrentState(), WeatherManager::ProgressState::Run);
    EXPECT_TRUE(App::WheelEffectsManager::Instance());
    // The second ray starts a little to the side of the hero, so that it meets the street and not
    // him. Triggers are skipped because a zone's volume could otherwise be hit before the ground.
    for (const Vector3 above : {Vector3{300, 24, 270}, hero->Position() + Vector3{0, 1, 1}, Vector3{545, 24, 520}})
        EXPECT_TRUE(Zt::WeatherSystem::WeatherParticleController::TryGetColliderSurface(
            engine::Physics::CastRay(above, Vector3::Down, 10, {.hitsTriggers = false}).collider))
            << above.x;
}

}

// A sample of 0 is the middle of a puddle and 255 is dry. With map 102 and puddles 0.8, the masks
// 51, 60, 64 and 102 give 0, 9, 35 and 255, which traces the soft edge. Sharpness 0 turns that
// edge into a hard step: mask 60 then gives 0 instead of 9.
TEST(WeatherSampling, TurnsMapAndMaskIntoPuddleEdges) {
    const struct {
        uint8_t map, mask;
        float puddles, sharpness;
        int sample;
    } cases[] = {{0, 0, 0, 0.1f, 255},     {255, 200, 0, 0.1f, 0},    {102, 51, 0.8f, 0.1f, 0},
                 {102, 60, 0.8f, 0.1f, 9}, {102, 64, 0.8f, 0.1f, 35}, {102, 102, 0.8f, 0.1f, 255},
                 {102, 60, 0.8f, 0, 0},    {0, 0, 0, 0, 255}};
    for (const auto& c : cases) {
        const engine::Picture map{1, 1, {c.map, 0, 0, 0}}, mask{1, 1, {c.mask, 0, 0, 0}};
        const Zt::WeatherSystem::SampleWeatherMapJob job{
            map, mask, {1, 1, 0, 0}, {1, 1, 0, 0}, {c.puddles, 1, c.sharpness, 0}};
        // The fraction of -1e-9 is 1 - 1e-9, which a float rounds to 1. In a picture one pixel
        // wide that would be index 1, just past the end, so the job has to bring it back to pixel
        // 0.
        EXPECT_EQ(job.Sample({-1e-9f, 0, -1e-9f, 1}), c.sample)
            << int(c.map) << ' ' << int(c.mask); // wraps to exactly 1
    }
}
