/*
 * Sets up the usable objects below it at initialisation and takes them off offer at the end.
 * Places to rest get this object as their provider, which refuses healing and crime reduction, so
 * resting there only changes the pose.
 */
#include "world/interaction/PublicRestPlaces.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/HouseSettings.h"
#include "world/interaction/RestPlaceInteractiveObject.h"

ENGINE_DESCRIBE(App::PublicRestPlaces) { ENGINE_FIELD(FurnitureSettingsID); }

namespace App {

void PublicRestPlaces::OnInitialize() {
    m_interactives.Clear();
    Sceneling()->FindAllInChildren(m_interactives, true);
    for (const auto& object : m_interactives) {
        if (const auto place = object.As<RestPlaceInteractiveObject>()) {
            // Set before Initialize, which looks for a camera position itself only if none is
            // given.
            place->CameraPosition = place->Sceneling()->FindDeep("CameraPosition");
            place->Initialize(this, GameplayDirector(),
                              SettingsManager::FurnitureSettings()->Find(FurnitureSettingsID));
        } else {
            object->Initialize(GameplayDirector());
        }
        // Must follow Initialize, because registering does nothing before it.
        object->Register();
        GameplayDirector()->Register(engine::Ref<IGameplayObject>(object));
    }
}

void PublicRestPlaces::OnDeinitialize() {
    for (const auto& object : m_interactives)
        if (object) object->Unregister();
}

}
