/*
 * Drives the start screen through child objects looked up by name. Initialize has to run first, as
 * the later calls write to what it found; a missing child is skipped.
 */
#include "gui/InitialGameControl.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "settings/IGameConfig.h"

ENGINE_DESCRIBE(App::InitialGameControl) {}

namespace App {

void InitialGameControl::Initialize(const engine::Ref<IGameConfig>& gameConfig) {
    // The type of the reference passed in decides which component is sought.
    const auto find = [&]<class T>(const char* name, engine::Ref<T>& into) {
        if (const auto child = Sceneling()->FindDeep(name)) into = child->template FindComponent<T>();
    };
    find("ImageProgress", imageProgress);
    find("TextProgress", textProgress);
    find("TextTitle", textTitle);
    if (textTitle) textTitle->SetText(gameConfig->TitleName());
}

void InitialGameControl::Activate() {
    // Reset before it is shown, so old progress does not flash up.
    SetProgress(0);
    Sceneling()->SetActive(true);
}

void InitialGameControl::SetProgress(float progress) {
    if (imageProgress) imageProgress->SetFillAmount(progress);
    // Clamped for the text only: 1.2 reads as 100 percent.
    if (textProgress) textProgress->SetText(engine::Format("{0:P0}", engine::Clamp01(progress)));
}

}
