#include "support/ProvingGround.h"
#include "support/NewProfile.h"
#include "agents/EnemyAgent.h"
#include "devtools/DirectStart.h"
#include "engine/assets/Assets.h"
#include "engine/core/Jobs.h"
#include "engine/core/Log.h"
#include "engine/math/Random.h"
#include "engine/platform/local/StandIn.h"
#include "engine/render/Camera.h"
#include "engine/scene/Blueprint.h"
#include "engine/storage/Preferences.h"
#include "population/HumanSpawner.h"
#include "population/VehicleSpawner.h"
#include "weapons/VirtualTarget.h"

namespace support {

using namespace engine;

void PrepareNewProfile() {
    if (!Window::IsOpen()) Window::Open({.width = 640, .height = 360, .isHeadless = true});
    Loop::SetDrawing(false);
    Assets::SetWaiting(true);
    Jobs::SetSynchronous(true); // so that a run repeats exactly
    for (Preferences* store : {&Preferences::Shared(), &StandIn::Store()}) store->DeletePrefix("");
    Preferences::Shared().SetInt("SaveRoot>settingsSave|Param:memoryRam", 4500); // a mid-range device
    [[maybe_unused]] static const bool hasStarted = (Loop::RunStartUp(), true);
    Random::Seed(7);
}

ProvingGround::ProvingGround(const char* scene) : m_FailuresBefore(Log::Failures()) {
    PrepareNewProfile();
    EXPECT_TRUE(App::StartInScene(scene));
    director = Scenes::Find<App::CityGameplayDirector>();
    director->GetManager<App::HumanSpawner>()->SetCanSpawn(false);
    director->GetManager<App::HumanSpawner>()->DespawnAll();
    director->GetManager<App::VehicleSpawner>()->SetCanSpawn(false);
    hero = director->Player();
    StepSeconds(0.6f); // input is locked briefly after the menu closes
}

ProvingGround::~ProvingGround() {
    Input::ReleaseAll();
    Loop::ShutDown();
    EXPECT_EQ(Log::Failures(), m_FailuresBefore);
}

Ref<App::Agent> ProvingGround::SpawnPerson(Vector3 offset, float yaw, const char* id) {
    const auto person = std::make_shared<Ref<App::Agent>>();
    director->GetManager<App::HumanSpawner>()->SpawnForce(
        id, Origin + offset, Quaternion::Euler(0, yaw, 0), false,
        [person](const Ref<App::EnemyAgent>& agent) { *person = agent; });
    EXPECT_TRUE(StepUntil([&] { return bool(*person); }, 2)) << id;
    return *person;
}

Ref<Sceneling> ProvingGround::Place(const char* address, Vector3 offset, float yaw) {
    const auto object = AssetLink<Blueprint>{address}.Load()->Instantiate(director->Sceneling());
    object->SetPose(Origin + offset, Quaternion::Euler(0, yaw, 0));
    return object;
}

void ProvingGround::LookAt(Vector3 point) {
    constexpr float DegreesPerCount = 0.4f;
    const bool isOnTarget = StepUntil(
        [&] {
            const Vector3 to = point - director->Camera()->Sceneling()->Position(),
                          view = Quaternion::Look(director->VirtualTarget()->GetDirection()).EulerAngles();
            const Vector2 error{DeltaAngle(view.y, std::atan2(to.x, to.z) * ToDegrees),
                                -DeltaAngle(view.x, -std::atan2(to.y, to.Flat().Length()) * ToDegrees)};
            if (error.Length() < 0.3f) return true;
            Input::SimulateMouseMovement(error * (0.15f / DegreesPerCount));
            return false;
        },
        10); // a power may still hold the camera
    EXPECT_TRUE(isOnTarget);
}

}
