/*
 * Covers scene changes with one screen that outlives the scenes, and stops game time and hearing
 * meanwhile. Show resets the progress and remembers the active scene; Hide gives time and hearing
 * back at once, while its runlet keeps the screen up for some frames and for the length of the
 * finishing sound. HideWhenUnloaded puts this off until a named scene is gone, which OnFrame
 * checks whenever waitTimer is done. A new Show stops a hiding that is under way.
 */
#include "foundation/gui/controls/LoadingScreen.h"
#include "engine/assets/LoadingPriority.h"
#include "engine/audio/AudioListener.h"
#include "engine/core/Culture.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawing.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/DontDestroyOnLoadManager.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/controls/PlayersGuideControl.h"
#include "foundation/util/time/TimeScaleManager.h"

ENGINE_DESCRIBE(App::LoadingScreen) {
    ENGINE_FIELD(imageProgress);
    ENGINE_FIELD(textProgress);
    ENGINE_FIELD(guideControl);
    ENGINE_FIELD(progressSound);
    ENGINE_FIELD(finishedSound);
}

namespace App {

using engine::Ref;

Ref<LoadingScreen> LoadingScreen::s_Instance;

void LoadingScreen::OnObjectCreated() {
    // A later copy removes itself, so s_Instance stays with the first one, which survives scene
    // changes.
    if (s_Instance) return Sceneling()->Destroy();
    DontDestroyOnLoadManager::DontDestroyOnLoad(this);
    audioSource = FindComponent<engine::AudioSource>();
    s_Instance = this;
}

void LoadingScreen::Initialize(GameTitle gameTitle) {
    if (guideControl) guideControl->Initialize(gameTitle);
}

void LoadingScreen::SetProgress(float value) {
    // Compared before the new value is stored, so that repeating the same progress stays silent.
    if (value != progress) PlaySound(progressSound);
    progress = engine::Clamp01(value);
    if (imageProgress) imageProgress->SetFillAmount(progress);
    if (textProgress) textProgress->SetText(engine::Format("{0:P0}", progress));
}

void LoadingScreen::PlaySound(const engine::Held<engine::AudioClip>& clip) {
    if (!clip || !audioSource) return;
    audioSource->SetClip(clip);
    audioSource->Play();
}

void LoadingScreen::SetListening(bool isOn) {
    // Looked up on each call, since Hide may meet another camera than Show did.
    const Ref<engine::Camera> camera = ServiceLocator::GetCamera();
    if (const auto listener = camera ? camera->FindComponent<engine::AudioListener>() : Ref<engine::AudioListener>())
        listener->SetEnabled(isOn);
}

void LoadingScreen::Show(bool showGuide) {
    hideRunlet.Stop(); // or it would take this showing away
    hideRunlet = {};
    isSettled = false;
    SetProgress(0);
    waitTimer.Stop();
    unloadingScene.clear();
    // ResumeTime compares this with the scene active at the end, to tell a screen shown within one
    // scene from a change of scene.
    coveredScene = engine::Scenes::Active();
    Sceneling()->SetActive(true);
    TimeScaleManager::SetTimeScale(true);
    SetListening(false);
    if (showGuide && guideControl) guideControl->Show();
}

/// Time follows the open screen: he may have paused a new scene already, or an additive load may end in a menu. Only
/// the main menu's scene starts running behind any screen.
void LoadingScreen::ResumeTime() const {
    const auto views = ServiceLocator::Get<ViewsManager>(false);
    if (views && (coveredScene == engine::Scenes::Active() || !IsMenuScene(SceneHelper::GetActiveSceneType())))
        views->RefreshTimeScale();
    else
        TimeScaleManager::SetTimeScale(false);
}

void LoadingScreen::Hide() {
    ResumeTime();
    // While a hiding runs, another Hide only refreshes the time scale; a second runlet would play
    // the sound again.
    if (hideRunlet) return;
    SetListening(true);
    hideRunlet = StartRunlet(Hide_Runlet());
}

engine::Runlet LoadingScreen::Hide_Runlet() {
    SetProgress(1);
    waitTimer.Stop();
    // SetProgress may just have put progressSound on the same audio source, so the finishing clip
    // has to come after it to be the one heard.
    PlaySound(finishedSound);
    // In real time, since the next screen may pause the game. A scene needs some frames to start its first quest, whose
    // opening would else begin with a glimpse of the HUD.
    constexpr int SettlingFrames = 8, DrawnAhead = 4; // the sky's occlusion takes some, too
    const double end = engine::Time::UnscaledNow() + (finishedSound ? finishedSound->Length() : 0);
    for (int frame = 0; frame < SettlingFrames || engine::Time::UnscaledNow() < end; ++frame) {
        // False for frames 0 to 3 and true from frame 4 on, so OnFrame stops reporting the scene
        // as covered some four frames before the screen goes. A long sound only adds settled
        // frames.
        isSettled = frame >= SettlingFrames - DrawnAhead;
        co_await engine::NextFrame();
    }
    unloadingScene.clear();
    if (guideControl) guideControl->Hide();
    Sceneling()->SetActive(false);
}

bool LoadingScreen::IsSceneUnloaded(std::string_view sceneName) {
    // A scene that is still listed but not loaded counts as gone.
    for (const Ref<engine::Scene>& scene : engine::Scenes::All())
        if (scene->IsLoaded() && scene->Name() == sceneName) return false;
    return true;
}

void LoadingScreen::HideWhenUnloaded(const std::string& sceneName) {
    if (IsSceneUnloaded(sceneName)) return Hide();
    waitTimer.Run(1);
    unloadingScene = sceneName;
}

// The flag belongs to the drawing as a whole and would stay set after the screen is gone.
void LoadingScreen::OnObjectDisabled() { engine::Drawing::SetCovered(false); }

void LoadingScreen::OnFrame(float) {
    engine::Drawing::SetCovered(!isSettled && IsMenuScene(SceneHelper::GetActiveSceneType()));
    engine::RaiseLoadingPriority();
    // HideWhenUnloaded and the retry below start this timer; Show and the hiding runlet stop it,
    // which ends the polling.
    if (!waitTimer.Done()) return;
    if (IsSceneUnloaded(unloadingScene))
        Hide();
    else
        waitTimer.Run(1);
}

}
