#pragma once
#include "engine/core/Ref.h"

namespace App {

class VehicleComponents;

/// What the world has to know of the quest that runs.
class IRunningQuest {
public:
    virtual ~IRunningQuest() = default;
    virtual bool HasQuest() const = 0;
    /// The id of the item that its objective wants bought, or empty.
    virtual std::string GetItemTicket() const = 0;
    virtual bool UsesVehicle(const engine::Ref<VehicleComponents>& vehicle) const = 0;
};

}
