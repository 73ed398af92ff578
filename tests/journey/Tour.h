#pragma once
#include "engine/animation/Animator.h"
#include "engine/input/Input.h"
#include "engine/physics/Body.h"
#include "engine/scene/Scene.h"
#include "foundation/app/loading/SceneLoadManager.h"
#include "foundation/app/loading/StandaloneSceneLoader.h"
#include "foundation/app/scene/GameScene.h"
#include "foundation/gui/controls/LoadingScreen.h"
#include "support/NewProfile.h"
#include "support/Steps.h"
#include "support/Tutorial.h"
#include "world/characters/PlayerAgent.h"
#include "world/gameplay/CityGameplayDirector.h"
#include "world/player/CharacterControl.h"
#include "world/player/ClimbController.h"
#include "world/player/SwimController.h"
#include "world/player/camera/CameraManager.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehiclesManager.h"

/// Somebody plays: along a street, over the roofs, up the tower, and through air and sea to the island. He has keys and
/// a mouse, looks where he wants to go, and does it the same way each time.
class Tour {
public:
    struct Leg {
        const char* name;
        std::vector<engine::KeyCode> keys; ///< held all the way
        engine::Vector3 to;                ///< in the city, from its middle crossing
        enum End { Near, Facing, OnTop, Landed, Swimming } end = Near;
        float look = 6, aside = 0; ///< degrees down, and to the right of the wall
        float shownAfter = -1;     ///< seconds; then a picture is worth keeping
    };
    static const std::vector<Leg>& Legs() {
        using enum engine::KeyCode;
        static const std::vector<Leg> legs{
            {"start", {}, {8, 0, -90}, Leg::Facing, 6, 0, 0.4f},
            {"to the street", {}, {1.3f, 0, -46}, Leg::Facing},
            {"off", {W}, {1.3f, 0, -46}},
            {"run", {W, LeftShift}, {1.3f, 0, -2}, Leg::Near, 6, 0, 3},
            {"crossing", {W}, {48, 0, 1}},
            {"round the corner", {W}, {55, 0, -11.5f}},
            {"to the house", {}, {45, 0, -12}, Leg::Facing},
            {"house", {W}, {45, 25, -12}, Leg::OnTop, 12, 40, 8},
            {"roof", {W}, {42, 0, -12}},
            {"jump", {W, Space}, {28, 0, -12}, Leg::Landed, 14, 0, 0.7f},
            {"to the street", {}, {24, 0, 3}, Leg::Facing},
            {"down", {W}, {24, 0, 3}, Leg::Landed},
            {"square", {W}, {26.6f, 0, 19}},
            {"to the tower", {}, {26.6f, 0, 60}, Leg::Facing},
            {"tower", {W}, {26.6f, 100, 60}, Leg::OnTop, 16, 35, 28},
            {"platform", {W}, {28, 0, 29}},
            {"to the sea", {}, {26, 0, -130}, Leg::Facing},
            {"glide", {W, LeftShift}, {26, 0, -130}, Leg::Swimming, 12, 0, 5},
            {"swim", {W}, {20, 0, -225}, Leg::Landed, 4, 0, 14},
            {"arrival", {W}, {8, 0, -240}, Leg::Near, 4, 0, 2},
        };
        return legs;
    }

    /// In the city that runs, or in one that is there for this tour only.
    Tour() : m_HasOwnCity(!engine::Scenes::Find<App::CityGameplayDirector>()) {
        if (m_HasOwnCity) {
            support::EraseProfile();
            support::PrepareRun();
            if (!support::StartSceneAtOnce("SceneSettings.City")) engine::Raise("The city does not load");
            support::PassTutorialQuests();
        }
        director = engine::Scenes::Find<App::CityGameplayDirector>();
        hero = director->Player();
    }
    ~Tour() {
        engine::Input::ReleaseAll();
        if (!m_HasOwnCity) return;
        engine::Loop::ShutDown();
        engine::Jobs::SetSynchronous(false);
    }

    static inline const double& Frame = support::s_FrameTime;
    engine::Vector3 Place() const { return hero->Position() - Middle; }
    engine::Vector3 View() const { return director->CameraManager()->Sceneling()->EulerAngles(); }

    /// Whether he gets there. `eachFrame` is told the seconds since the leg began, and `step` stands in for the loop's.
    bool Go(
        const Leg& leg, const std::function<void(float)>& eachFrame = {},
        const std::function<void(float)>& step = [](float) { engine::Loop::Step(Frame); }) const {
        for (const auto key : {engine::KeyCode::W, engine::KeyCode::LeftShift, engine::KeyCode::Space})
            engine::Input::Simulate(key, std::ranges::count(leg.keys, key) > 0);
        float time = 0;
        while (time < 0.3f || !IsOver(leg, time)) {
            Look(leg);
            step(time);
            time += Frame;
            if (eachFrame) eachFrame(time);
            if (time > 20 && leg.end == Leg::Near) ClearTheWay(); // a car would wait as long as he pushes
            if (time > 120) break;
        }
        return time <= 120;
    }

    /// Without the cars that stop for him, or come between him and the camera.
    void ClearTheWay() const {
        App::VehiclesManager::Vehicles all;
        director->GetManager<App::VehiclesManager>()->GetAllSpawnedVehiles(all);
        for (const auto& vehicle : all)
            if (Distance(vehicle->Position(), hero->Position()) < 6) vehicle->Despawn();
    }

    engine::Ref<App::CityGameplayDirector> director;
    engine::Ref<App::PlayerAgent> hero;

    /// In the game's own way: until that scene runs and the loading screen is gone.
    static void Arrive(std::string_view scene) {
        const auto isThere = [&] {
            const auto loader = App::StandaloneSceneLoader::Instance();
            return engine::Scenes::Active()->Name() == scene && loader && loader->IsIdle() &&
                   !App::LoadingScreen::Instance()->Sceneling()->IsActive();
        };
        while (!isThere()) engine::Loop::Step(Frame);
    }

private:
    static constexpr engine::Vector3 Middle{300, 20, 300};
    const bool m_HasOwnCity;

    bool IsOver(const Leg& leg, float time) const {
        switch (leg.end) {
        case Leg::Near: return (leg.to - Place()).Flat().Length() < 1.5f;
        case Leg::Facing: return time > 0.5f && std::abs(Off(leg).x) < 3;
        case Leg::OnTop: return Place().y > leg.to.y && hero->CharacterControl()->Grounded();
        case Leg::Landed: return time > 1 && hero->CharacterControl()->Grounded() && !hero->SwimController()->Running();
        case Leg::Swimming: return hero->SwimController()->Running();
        }
        return true;
    }
    /// Degrees between the view and where he wants to look, to the right and down.
    engine::Vector2 Off(const Leg& leg) const {
        const engine::Vector3 way = (leg.to - Place()).Flat(), view = View();
        const float yaw = way.Length() < 1
                              ? 0
                              : engine::DeltaAngle(view.y, std::atan2(way.x, way.z) * engine::ToDegrees +
                                                               (hero->ClimbController()->Running() ? leg.aside : 0));
        return {yaw, engine::DeltaAngle(view.x, leg.look)};
    }
    /// The hand on the mouse: quick while far off, at rest once he sees where he is going.
    void Look(const Leg& leg) const {
        const auto by = [](float off) { return engine::Clamp(off * 0.08f, -4.0f, 4.0f) / 0.4f * float(Frame * 60); };
        engine::Input::SimulateMouseMovement({by(Off(leg).x), -by(Off(leg).y)});
    }
};
