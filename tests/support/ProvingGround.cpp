/*
 * Starts the game for a test on a fresh profile, keeps the streets free of chance passers-by and
 * ends it again. The constructor prepares the profile and then calls `StartIn`, which sets
 * `director` and `hero`; the other methods rely on both. People and objects are placed relative to
 * `Origin`, not to where the hero is by then.
 */
#include "support/ProvingGround.h"
#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "support/NewProfile.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/characters/EnemyAgent.h"
#include "world/population/HumanSpawner.h"
#include "world/population/VehicleSpawner.h"
#include "world/weapons/VirtualTarget.h"

namespace support {

using namespace engine;

// The failures are counted before anything starts, so those logged while the scene loads fail the
// test, too.
ProvingGround::ProvingGround(const char* scene, bool isFromMenu) : m_FailuresBefore(Log::Failures()) {
    PrepareNewProfile();
    StartIn(scene, isFromMenu);
    // Stopped before the others are removed, so that nobody takes their place. `SpawnPerson` gets
    // round this with `SpawnForce`.
    director->GetManager<App::HumanSpawner>()->SetCanSpawn(false);
    director->GetManager<App::HumanSpawner>()->DespawnAll();
    director->GetManager<App::VehicleSpawner>()->SetCanSpawn(false);
}

void ProvingGround::StartIn(const char* scene, bool isFromMenu) {
    // On failure this returns at once, and `director` and `hero` keep their former values.
    ASSERT_TRUE(isFromMenu ? StartScene(scene) : StartSceneAtOnce(scene));
    director = Scenes::Find<App::CityGameplayDirector>();
    hero = director->Player();
    StepSeconds(0.6f); // input is locked briefly after a scene has loaded
}

// The profile is not prepared again, so what was saved is still there. References from before the
// restart, other than the two members, have to be fetched anew.
void ProvingGround::Restart() {
    Loop::ShutDown();
    StartIn("SceneSettings.ProvingGround");
}

void ProvingGround::ReachMoneyGoals() {
    for (const char* goal : {"earn_money", "spending_money"})
        App::ServiceLocator::SendMessage(App::MessageID::Achievements::AddProgress, {}, goal, 1'000'000);
}

ProvingGround::~ProvingGround() {
    Input::ReleaseAll();
    // Before the comparison, so that failures during the shutdown count as well.
    Loop::ShutDown();
    EXPECT_EQ(Log::Failures(), m_FailuresBefore);
}

Ref<App::Agent> ProvingGround::SpawnPerson(Vector3 offset, float yaw, const char* id) {
    // Shared with the callback, which may come only after the wait below has given up and this
    // method has returned.
    const auto person = std::make_shared<Ref<App::Agent>>();
    const auto spawner = director->GetManager<App::HumanSpawner>();
    // Whoever belongs to no quest would be moved instead of somebody new being made.
    List<Ref<App::EnemyAgent>> others;
    for (const auto& other : spawner->SpawnedEnemies())
        if (other && other->Blackboard()->GetValue<std::string>(App::EnemyBlackboardKey::QuestID).empty())
            others.Add(other);
    // Only those without a quest are marked, so the reset below takes no real quest from anybody.
    for (const auto& other : others)
        other->Blackboard()->SetValue(App::EnemyBlackboardKey::QuestID, std::string("stays"));
    spawner->SpawnForce(id, Origin + offset, Quaternion::Euler(0, yaw, 0), false,
                        [person](const Ref<App::EnemyAgent>& agent) { *person = agent; });
    for (const auto& other : others) other->Blackboard()->ResetToDefault(App::EnemyBlackboardKey::QuestID);
    // After 2 seconds without an answer the test fails, but goes on with an empty reference.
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
            // A point above the camera has a negative pitch, so the sign is turned for the mouse:
            // from a level view to 10 degrees up, y is 10.
            const Vector2 error{DeltaAngle(view.y, std::atan2(to.x, to.z) * ToDegrees),
                                -DeltaAngle(view.x, -std::atan2(to.y, to.Flat().Length()) * ToDegrees)};
            if (error.Length() < 0.3f) return true;
            // Each step asks for 15% of the remaining error, so the view closes in without
            // overshooting: 20 degrees ask for 3, which are 7.5 counts.
            Input::SimulateMouseMovement(error * (0.15f / DegreesPerCount));
            return false;
        },
        10); // a power may still hold the camera
    EXPECT_TRUE(isOnTarget);
}

}
