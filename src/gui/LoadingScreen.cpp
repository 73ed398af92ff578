/*
 * Covers scene changes with a progress screen that outlives them. Show resets the progress,
 * switches the time scale and mutes the camera's listener; Hide reverses these and lets a runlet
 * play the closing sound before the object is switched off. HideWhenUnloaded delays Hide until a
 * scene is gone. The handles waiting and hideRunlet keep these runs from getting in each other's
 * way.
 */
#include "gui/LoadingScreen.h"
#include "app/messaging/ServiceLocator.h"
#include "app/scene/DontDestroyOnLoadManager.h"
#include "engine/audio/AudioListener.h"
#include "engine/core/Culture.h"
#include "engine/core/Describe.h"
#include "engine/render/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "util/time/TimeScaleManager.h"

ENGINE_DESCRIBE(App::LoadingScreen) {
    type.Field("imageProgress", &LoadingScreen::imageProgress);
    type.Field("textProgress", &LoadingScreen::textProgress);
    type.Field("progressSound", &LoadingScreen::progressSound);
    type.Field("finishedSound", &LoadingScreen::finishedSound);
}

namespace App {

using engine::Ref;

Ref<LoadingScreen> LoadingScreen::s_Instance;

void LoadingScreen::OnObjectCreated() {
    // The first instance stays; a later one destroys itself before it can claim s_Instance.
    if (s_Instance) return Sceneling()->Destroy();
    DontDestroyOnLoadManager::DontDestroyOnLoad(this);
    audioSource = FindComponent<engine::AudioSource>();
    s_Instance = this;
}

void LoadingScreen::Initialize(GameTitle) {}

void LoadingScreen::SetProgress(float value) {
    // Compared before the new value is stored, so repeating the same progress makes no sound.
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
    const Ref<engine::Camera> camera = ServiceLocator::GetCamera();
    if (const auto listener = camera ? camera->FindComponent<engine::AudioListener>() : Ref<engine::AudioListener>()) listener->SetEnabled(isOn);
}

void LoadingScreen::Show(bool) {
    SetProgress(0);
    // Ends a wait left from an earlier HideWhenUnloaded, which would otherwise close the screen
    // just opened.
    waiting.Stop();
    Sceneling()->SetActive(true);
    TimeScaleManager::SetTimeScale(true);
    SetListening(false);
}

void LoadingScreen::Hide() {
    TimeScaleManager::SetTimeScale(false);
    // A hide under way is not started twice.
    if (hideRunlet) return;
    SetListening(true);
    hideRunlet = StartRunlet(Hide_Runlet());
}

engine::Runlet LoadingScreen::Hide_Runlet() {
    SetProgress(1);
    waiting.Stop();
    PlaySound(finishedSound);
    // Keeps the object active while the sound plays, since the source sits on it. Without a clip
    // it closes at once.
    if (finishedSound) co_await engine::Seconds(finishedSound->Length());
    Sceneling()->SetActive(false);
}

void LoadingScreen::HideWhenUnloaded(const Ref<engine::Scene>& scene) {
    // No scene means nothing to wait for.
    if (!scene) return Hide();
    waiting = StartRunlet(HideWhenUnloaded_Runlet(scene));
}

// The scene is taken by value, so the runlet holds its own reference across waits. It looks once a
// second, so the screen may close up to about a second late.
engine::Runlet LoadingScreen::HideWhenUnloaded_Runlet(Ref<engine::Scene> scene) {
    while (scene) co_await engine::RealSeconds(1);   // game time stands still meanwhile
    Hide();
}

}
