/*
 * Judges frame by frame whether the start has stalled, from a log sink that notes errors and a sum
 * of idle seconds. The constructor clears the error flag and installs the sink. IsStuck adds time
 * only once an error is noted and nothing is loading or compiling, and after a screen with a
 * selectable has been seen its answer stays false.
 */
#include "foundation/app/startup/DamageGuard.h"
#include "engine/assets/LoadingPriority.h"
#include "engine/core/Log.h"
#include "engine/platform/Window.h"
#include "engine/render/WarmUp.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Selectable.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/gui/ViewsManager.h"

namespace App {

// Atomic, so that a message logged on another thread can set it while the main loop reads it.
static std::atomic<bool> s_HasError;

DamageGuard::DamageGuard() {
    s_HasError = false;
    engine::Log::SetSink([](engine::LogLevel level, const std::string&) {
        if (level == engine::LogLevel::Error) s_HasError = true;
    });
}

bool DamageGuard::IsStuck(double seconds) {
    // Frames spent loading add nothing, but the time counted before is kept and goes on from
    // there.
    if (m_HasStarted || engine::IsReadingAssets() || engine::IsLoadingScene() || engine::WarmUp::IsCompiling())
        return false;
    const auto views = engine::Scenes::Find<ViewsManager>();
    const engine::Ref<IView> screen = views ? views->GetActiveView() : engine::Ref<IView>();
    const bool hasLayers = engine::Layers::Find("Impact") >= 0; // without that file all seems well until he plays
    m_HasStarted = hasLayers && screen && screen->GetTransform()->FindInChildren<engine::Selectable>();
    constexpr double Limit = 10, MostOfAFrame = 0.1; // seconds: a slow phone may need that long for a few frames
    // A frame of 8 s counts as 0.1 s, so one long hitch cannot use up the limit: it takes more
    // than a hundred counted frames to pass 10 s.
    if (s_HasError) m_Waited += std::min(seconds, MostOfAFrame);
    return !m_HasStarted && m_Waited > Limit;
}

void DamageGuard::Tell() {
    constexpr int TextID = 4250;
    const std::string& text = LocalizationManager::GetLocalizedText(TextID);
    engine::Window::ShowMessage(!text.empty() ? text // the texts may be damaged, too
                                              : "The game is damaged and cannot start. Install it again: your progress "
                                                "stays.");
}

}
