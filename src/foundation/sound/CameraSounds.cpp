/*
 * Finds the audio source under the child "Sounds" once, at creation, and plays one-shot clips
 * through it. The static Play looks the component up in the service locator and stays silent when
 * it gets none.
 */
#include "foundation/sound/CameraSounds.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "foundation/app/messaging/ServiceLocator.h"

ENGINE_DESCRIBE(App::CameraSounds) {}

namespace App {

void CameraSounds::OnObjectCreated() {
    if (const auto child = Sceneling()->FindDeep("Sounds")) audioSource = child->FindComponent<engine::AudioSource>();
}

void CameraSounds::Play(const engine::Held<engine::AudioClip>& clip) {
    if (const auto sounds = ServiceLocator::Get<CameraSounds>(false)) sounds->PlayOneShot(clip, 1);
}

void CameraSounds::PlayOneShot(const engine::Held<engine::AudioClip>& clip, float volumeScale) {
    if (clip && audioSource) audioSource->PlayOneShot(clip, volumeScale);
}

}
