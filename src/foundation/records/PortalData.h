#pragma once
#include "foundation/app/scene/PlaceData.h"

namespace App {

class GameplayDirectorBase;

/// Where a portal leaves from and where it arrives.
struct PortalData {
    PortalData() = default;
    PortalData(std::shared_ptr<PlaceData> from, std::shared_ptr<PlaceData> to)
        : From(std::move(from)), To(std::move(to)) {}
    /// To the default spawn of a scene.
    PortalData(const std::string& fromSceneID, const std::string& toSceneID)
        : PortalData(std::make_shared<PlaceData>(fromSceneID, ""), std::make_shared<PlaceData>(toSceneID, "")) {}
    /// The same; the way back leads to this pose.
    PortalData(const std::string& fromSceneID, const std::string& toSceneID, engine::Vector3 position,
               engine::Quaternion rotation)
        : PortalData(fromSceneID, toSceneID) {
        From->Init(fromSceneID, position, rotation);
    }

    std::shared_ptr<PlaceData> From, To;
};

/// The exit of an activity scene: to the place that was left last, or to the city.
struct DefaultReturnPortalData : PortalData {
    explicit DefaultReturnPortalData(const GameplayDirectorBase& director);
};

}
