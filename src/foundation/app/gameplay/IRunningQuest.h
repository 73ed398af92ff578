#pragma once
#include "engine/core/Ref.h"
#include "engine/math/Vector.h"
#include <optional>

namespace App {

class VehicleComponents;

/// What the world has to know of the quest that runs.
class IRunningQuest {
public:
    virtual ~IRunningQuest() = default;
    virtual bool HasQuest() const = 0;
    /// The id of the item that its objective wants bought, or empty.
    virtual std::string GetItemTicket() const = 0;
    /// So nobody minds that the hero fires in the street, or beats a gangster.
    virtual bool AsksForShots() const { return false; }
    /// Where he fights or holds out for it: whoever falls there wakes up near it.
    virtual std::optional<engine::Vector3> PlaceOfFight() const { return {}; }
    /// It teaches a beginner, whom the police let learn.
    virtual bool IsLesson() const { return false; }
    /// It has set the police on him, so an arrest costs him no money.
    virtual bool CallsPolice() const { return false; }
    virtual bool UsesVehicle(const engine::Ref<VehicleComponents>& vehicle) const = 0;
};

}
