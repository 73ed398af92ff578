/*
 * Describes both GUI classes to the engine; cameraFarMultiplier is the one field listed.
 */
#include "gui/MvcApp.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::GUIBehaviour) {}
ENGINE_DESCRIBE(App::MvcApp) { type.Field("cameraFarMultiplier", &MvcApp::cameraFarMultiplier); }

namespace App {

void MvcApp::OnInitilize() { engine::NotBuiltYet(); }

}
