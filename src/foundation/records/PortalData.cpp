/*
 * Builds the way out of the current scene.
 */
#include "foundation/records/PortalData.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/settings/IGameConfig.h"

namespace App {

DefaultReturnPortalData::DefaultReturnPortalData(const GameplayDirectorBase& director)
    : PortalData(director.Scene()->GameData()->CurrentScene(), director.GameConfig()->CitySceneID()) {
    // The base has already aimed To at the city, which stays when no place is found.
    if (auto last = director.FindTeleportPlaceDataByScene({}, true)) To = std::move(last);
}

}
