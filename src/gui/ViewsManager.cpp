/*
 * Describes the screen switcher with no fields and holds the body of `ShowView`.
 */
#include "gui/ViewsManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::ViewsManager) {}

namespace App {

bool ViewsManager::ShowView(PanelType, const engine::Payload&, bool) { return engine::NotBuiltYet(); }

}
