/*
 * Loads one scene at a time in a runlet, behind a popup with a bar. The new scene is held back
 * until the bar has run its course and the popup has been told to close. The bar moves by a clock
 * of its own, and the real progress merely speeds it up or slows it down.
 */
#include "activities/slots/lobby/SceneLoader.h"
#include "activities/slots/lobby/Sliders.h"
#include "activities/slots/popups/GuiController.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "engine/scene/Scene.h"

ENGINE_DESCRIBE(App::Slots::SceneLoader) { ENGINE_FIELD(LoadGroupBlueprint); }

namespace App::Slots {

std::string SceneLoader::GetCurrentSceneName() { return engine::Scenes::Active()->Name(); }

void SceneLoader::ReLoadCurrentScene() { LoadScene(engine::Scenes::Active()->Address()); }

void SceneLoader::LoadScene(std::string scene, std::function<void(float)> progress, Callback completion) {
    // A request made during a load is dropped, and its completion is not called.
    if (!m_Loading) m_Loading = StartRunlet(Load(std::move(scene), std::move(progress), std::move(completion)));
}

Runlet SceneLoader::Load(std::string scene, std::function<void(float)> progress, Callback completion) {
    constexpr int Steps = 25;
    const auto LoadGroup = SlotGuiController::Instance->ShowPopUp(LoadGroupBlueprint);
    const auto simpleSlider = LoadGroup ? LoadGroup->FindInChildren<SimpleSlider>() : Ref<SimpleSlider>();
    if (simpleSlider) simpleSlider->SetValue(0);
    while (LoadGroup && !LoadGroup->IsVisible()) co_await engine::NextFrame();

    engine::SceneLoad load = engine::Scenes::Load(scene);
    // Without this the new scene could take over while the bar is still filling.
    load.AllowActivation(false);
    const double start = engine::Time::UnscaledNow();
    double estimate = 0.25; // seconds
    // Runs for at least 25 steps, and beyond them until the load reaches 0.9, which counts as
    // ready. A failure ends it at once.
    for (int step = 1; !load.HasFailed() && (step <= Steps || load.Progress() < 0.9f); ++step) {
        const float loadProgress = std::min(float(step) / Steps, 1.0f);
        if (simpleSlider) simpleSlider->SetValue(loadProgress);
        if (progress) progress(loadProgress);
        // Once half the estimate has passed, each step adjusts it: 0.25 s becomes 0.275 s while
        // the load is below half, and about 0.227 s after that.
        if (engine::Time::UnscaledNow() - start >= estimate / 2)
            estimate = std::clamp(load.Progress() < 0.5f ? estimate * 1.1 : estimate / 1.1, 0.2, 3.0);
        co_await engine::RealSeconds(estimate / Steps);
    }
    if (LoadGroup) LoadGroup->CloseWindow();
    // After a failure the popup is closed, but the scene is not activated and the completion is
    // not called.
    if (load.HasFailed()) co_return;
    engine::Log::Info("-------------> Load time: {0}", engine::Time::UnscaledNow() - start);
    load.AllowActivation(true);
    if (completion) completion();
}

}
