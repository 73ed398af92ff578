#include "gui/PlayersGuideControl.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::PlayersGuide::Page) {
    type.Field("ImageRef", &Page::ImageRef);
    type.Field("TitleID", &Page::TitleID);
    type.Field("DescriptionID", &Page::DescriptionID);
}
ENGINE_DESCRIBE(App::PlayersGuide) { type.Field("pages", &PlayersGuide::pages); }
ENGINE_DESCRIBE(App::PlayersGuideControl) {}

namespace App {

void PlayersGuideControl::Initialize(GameTitle) { engine::NotBuiltYet(); }
void PlayersGuideControl::Show(const engine::List<PlayersGuide::Page>*, bool) { engine::NotBuiltYet(); }
void PlayersGuideControl::Hide() { engine::NotBuiltYet(); }

}
