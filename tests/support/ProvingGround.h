#pragma once
#include "engine/scene/Scene.h"
#include "support/Steps.h"
#include "world/characters/PlayerAgent.h"
#include "world/gameplay/CityGameplayDirector.h"

namespace support {

/// The hero of a new profile on the proving ground, with all managers and the HUD. Nothing is drawn, and the test
/// fails if a callback does.
class ProvingGround : public testing::Test {
protected:
    /// Where the hero starts, facing +z.
    static constexpr engine::Vector3 Origin{300, 20, 300};

    /// From the menu, music plays, too.
    explicit ProvingGround(const char* scene = "SceneSettings.ProvingGround", bool isFromMenu = false);
    ~ProvingGround() override;

    /// Starts the game from what is stored, and sets the members below.
    void StartIn(const char* scene, bool isFromMenu = false);
    /// Ends it and starts it again.
    void Restart();

    /// Before a test spends or earns a lot: the achievements for that would pay in the middle of it.
    static void ReachMoneyGoals();

    /// Takes somebody from the pool and stands him at an offset from `Origin`.
    engine::Ref<App::Agent> SpawnPerson(engine::Vector3 offset, float yaw = 180, const char* id = "Civil.Ben");
    /// Instantiates a template below the director, at an offset from `Origin`.
    engine::Ref<engine::Sceneling> Place(const char* address, engine::Vector3 offset, float yaw = 0);
    /// Moves the mouse until the crosshair is on a point of the world.
    void LookAt(engine::Vector3 point);

    engine::Ref<App::CityGameplayDirector> director;
    engine::Ref<App::PlayerAgent> hero;

private:
    int m_FailuresBefore = 0;
};

}
