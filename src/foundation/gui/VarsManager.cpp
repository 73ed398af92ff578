/*
 * Runs the registered writers that copy the game's state into the vars; Initialize has to supply
 * the app and the vars before the first Refresh.
 */
#include "foundation/gui/VarsManager.h"
#include "engine/core/Describe.h"
#include "engine/scene/Profiled.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/gui/GlobalVars.h"
#include "foundation/gui/MvcApp.h"

ENGINE_DESCRIBE(App::VarsManager) {}

namespace App {

// Made on first use, so that writers can be added during static initialisation.
static std::vector<VarsManager::Writer>& Writers() {
    static std::vector<VarsManager::Writer> writers;
    return writers;
}

bool VarsManager::Add(Writer writer) {
    Writers().push_back(std::move(writer));
    return true;
}

void VarsManager::Refresh() {
    const auto& director = app->GameplayDirector();
    const engine::Ref<PlayerAgent> player = director ? director->Player() : engine::Ref<PlayerAgent>();
    // The scene type is asked for each writer on each refresh, so a change of scene takes effect
    // without registering again.
    for (const Writer& writer : Writers())
        if (writer.isUsed(app->GetSceneType()))
            engine::Profiled(this, writer.name, [&] { writer.write(*vars, *app, player); });
}

}
