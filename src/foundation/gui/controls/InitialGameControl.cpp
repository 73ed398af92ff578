/*
 * Fills a start screen with a short title and shows progress on a bar and as a percentage.
 * Initialize has to run first: it looks the parts up by name below this object and hides the guide
 * until ShowGuide. Calls for a part that was not found do nothing.
 */
#include "foundation/gui/controls/InitialGameControl.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/gui/controls/PlayersGuideControl.h"
#include "foundation/settings/IGameConfig.h"

ENGINE_DESCRIBE(App::InitialGameControl) { ENGINE_FIELD(gameTitle); }

namespace App {

void InitialGameControl::Initialize(const engine::Ref<IGameConfig>& gameConfig) {
    guideControl = FindInChildren<PlayersGuideControl>(true);
    if (guideControl) {
        guideControl->Initialize(gameTitle);
        guideControl->Sceneling()->SetActive(false);
    }
    const auto find = [&]<class T>(const char* name, engine::Ref<T>& into) {
        if (const auto child = Sceneling()->FindDeep(name)) into = child->template FindComponent<T>();
    };
    find("ImageProgress", imageProgress);
    find("TextProgress", textProgress);
    find("TextTitle", textTitle);
    if (textTitle) textTitle->SetText(GetShortTitle(gameConfig));
}

std::string InitialGameControl::GetShortTitle(const engine::Ref<IGameConfig>& gameConfig) {
    const std::string title = gameConfig->TitleName();
    // The last separator counts, so "A - B - Company" gives "A - B". A title without one, or whose
    // last one is at the very start, stays whole rather than becoming empty.
    const size_t end = title.rfind(" - ");
    return end == std::string::npos || end == 0 ? title : title.substr(0, end);
}

void InitialGameControl::Activate() {
    SetProgress(0);
    Sceneling()->SetActive(true);
}

void InitialGameControl::SetProgress(float progress) {
    if (imageProgress) {
        // The bar's own fill serves as the memory of the last value, which spares formatting the
        // text again.
        if (imageProgress->FillAmount() == progress) return;
        imageProgress->SetFillAmount(progress);
    }
    if (textProgress) textProgress->SetText(engine::Format("{0:P0}", engine::Clamp01(progress)));
}

void InitialGameControl::ShowGuide() {
    if (guideControl) guideControl->Show();
}

}
