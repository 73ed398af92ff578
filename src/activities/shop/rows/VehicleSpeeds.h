#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/List.h"

namespace App {

struct VehicleSpeed {
    ENGINE_RECORD(VehicleSpeed)
    std::string id;
    int kilometresPerHour = 0;
};

/// What buyers compare.
class VehicleSpeeds final : public engine::Asset {
    ENGINE_TYPE(VehicleSpeeds)
public:
    /// Empty for those that are not bought for their speed.
    std::string TextFor(const std::string& vehicleID) const;

private:
    engine::List<VehicleSpeed> m_Speeds;
};

}
