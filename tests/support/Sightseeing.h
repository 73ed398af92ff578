/*
 * Sets up an expensive view of the city and counts what drawing it costs. The constructor raises
 * the settings, lets the city run for 15 seconds, starts the rain and hands the main camera to two
 * loop callbacks. Draw then steps and measures frames, and the destructor takes the callbacks out
 * and puts the engine's quality back.
 */
#pragma once
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/OptionsPresets.h"
#include "foundation/settings/QualityManager.h"
#include "support/Steps.h"
#include "world/characters/PlayerAgent.h"
#include "world/weather/WeatherManager.h"

namespace support {

/// The city at the highest quality, as a GPU draws it, with shadows, traffic and rain, seen from anywhere.
class Sightseeing {
public:
    engine::Vector3 eye{303, 22.2f, 247}, target{300, 23, 300};

    Sightseeing() {
        const auto director = engine::Scenes::Find<App::GameplayDirector>();
        director->Saves()->settingsSave.enableShadows = true;
        director->Saves()->settingsSave.sightSetting = 1;
        App::QualityManager::Prepare(3, true);
        App::OptionsPresets::QualityTextureSetting(3, 16000);
        engine::Quality::Current().geometryScale = 1;
        engine::Scenes::Find<App::PlayerAgent>()->Sceneling()->SetPosition({303, 20.2f, 262});
        StepSeconds(15);
        engine::Scenes::Find<App::Weathers::WeatherManager>()->StartRain();
        if (!engine::Window::IsOpen()) engine::Window::Open({.width = 640, .height = 360, .isHeadless = true});
        // Reads eye and target anew on each call, so a test moves the view by assigning them. As
        // it captures this, both callbacks have to be removed, by the same names, before the
        // object goes away.
        const auto pose = [this](float) {
            engine::Camera::Main()->Sceneling()->SetPose(eye, engine::Quaternion::Look(target - eye));
        };
        engine::Loop::Add(engine::Phase::AfterLate, "view", pose, 1000);
        engine::Loop::Add(engine::Phase::Input, "view early", pose, 1000);
    }
    ~Sightseeing() {
        engine::Loop::SetDrawing(false);
        engine::Loop::Remove("view");
        engine::Loop::Remove("view early");
        engine::Quality::Current() = m_Before;
    }
    Sightseeing(const Sightseeing&) = delete;

    /// The more expensive of two frames, as the minimap is drawn in every other one.
    static engine::FrameStats Draw(int settlingFrames) {
        engine::Loop::SetDrawing(true);
        StepFrames(settlingFrames);
        engine::FrameStats figures = engine::Device::LastFigures();
        StepFrames(1);
        // Only the draw calls take the larger value: 400 and then 450 give 450. The other figures
        // stay those of the last settling frame.
        figures.drawCalls = std::max(figures.drawCalls, engine::Device::LastFigures().drawCalls);
        engine::Loop::SetDrawing(false);
        return figures;
    }

private:
    // Copied before the constructor's body runs, so it holds the values from before geometryScale
    // is changed.
    const engine::Quality m_Before = engine::Quality::Current();
};

}
