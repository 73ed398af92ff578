/*
 * Describes the tips component to the engine with an empty field list and holds the bodies of its
 * methods.
 */
#include "gui/PlayersGuideControl.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::PlayersGuideControl) {}

namespace App {

void PlayersGuideControl::Initialize(GameTitle) { engine::NotBuiltYet(); }
void PlayersGuideControl::Show(const engine::List<PlayersGuide::Page>*, bool) { engine::NotBuiltYet(); }
void PlayersGuideControl::Hide() { engine::NotBuiltYet(); }

}
