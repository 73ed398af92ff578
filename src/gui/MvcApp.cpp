#include "gui/MvcApp.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::GUIBehaviour) {}
ENGINE_DESCRIBE(App::MvcApp) {}

namespace App {

void MvcApp::OnInitilize() { engine::NotBuiltYet(); }

}
