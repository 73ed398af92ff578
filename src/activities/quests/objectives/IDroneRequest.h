#pragma once
#include <string>

namespace App {

/// An objective that asks for one kind of drone.
class IDroneRequest {
public:
    virtual ~IDroneRequest() = default;
    virtual const std::string& RequestedDrone() const = 0; ///< a vehicle id
};

}
