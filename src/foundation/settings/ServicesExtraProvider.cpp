/*
 * Chooses from an authored list the services blueprint for the running game's title and puts it
 * into the scene. A title without an entry gets the first one, with an error in the log.
 */
#include "foundation/settings/ServicesExtraProvider.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/scene/Scene.h"
#include "foundation/app/scene/GameData.h"
#include "foundation/settings/IGameConfig.h"

ENGINE_DESCRIBE(App::ServicesExtraType) {
    ENGINE_FIELD(GameTitle);
    ENGINE_FIELD(ServicesExtraBlueprint);
}
ENGINE_DESCRIBE(App::ServicesExtraProvider) { ENGINE_FIELD(servicesExtras); }

namespace App {

void ServicesExtraProvider::Initialize(const engine::Ref<IDataProvider>& dataProvider) {
    CreateConfig(dataProvider->Data()->GameConfig()->GameTitle());
}

void ServicesExtraProvider::CreateConfig(GameTitle title) {
    // An empty list means that there are no extra services and is not logged. Leaving here also
    // guarantees that First() below has an entry to return.
    if (servicesExtras.IsEmpty()) return;
    const ServicesExtraType* extra = servicesExtras.Find([&](const auto& one) { return one.GameTitle == title; });
    if (!extra) {
        extra = &servicesExtras.First();
        engine::Log::Error("ServicesExtra selector missing definition for gameTitle = {0} creating instead first "
                           "defined ServicesExtra for game = {1}.",
                           engine::EnumText(title), engine::EnumText(extra->GameTitle));
    }
    // The new instance is not kept, and Deinitialize does nothing, so this provider does not
    // remove it again.
    extra->ServicesExtraBlueprint->Instantiate();
}

}
