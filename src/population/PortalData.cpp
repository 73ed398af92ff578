/*
 * Builds the portal that leads out of the current scene and back to where the player should
 * return.
 */
#include "population/PortalData.h"
#include "app/gameplay/GameplayDirectorBase.h"
#include "settings/IGameConfig.h"

namespace App {

DefaultReturnPortalData::DefaultReturnPortalData(const GameplayDirectorBase& director)
    : PortalData(director.Scene()->GameData()->CurrentScene(), director.GameConfig()->CitySceneID()) {
    // The city scene set above stays the destination when the search finds no place.
    if (auto last = director.FindTeleportPlaceDataByScene({}, true)) To = std::move(last);
}

}
