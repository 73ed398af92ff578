#include "world/vehicles/effects/SireneController.h"
#include "engine/core/Describe.h"
#include "foundation/util/extensions/CollectionExtensions.h"

ENGINE_DESCRIBE(App::SireneController) { ENGINE_FIELD(clips); }

namespace App {

void SireneController::Run() {
    if (audioSource && !clips.IsEmpty()) {
        // Changing the clip ends its playback, and only activation starts it.
        const bool wasPlaying = audioSource->IsPlaying();
        audioSource->SetClip(GetRandomElement(clips));
        if (wasPlaying && !audioSource->IsPlaying()) audioSource->Play();
    }
    Sceneling()->SetActive(true);
}

}
