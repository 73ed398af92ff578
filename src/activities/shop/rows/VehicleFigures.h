#pragma once
#include "engine/assets/Asset.h"
#include "engine/core/List.h"

namespace App {

struct VehicleFigure {
    ENGINE_RECORD(VehicleFigure)
    std::string id;
    int kilometresPerHour = 0, health = 0;
};

/// What buyers compare.
class VehicleFigures final : public engine::Asset {
    ENGINE_TYPE(VehicleFigures)
public:
    /// Empty for those that do not move by themselves.
    std::string TextFor(const std::string& vehicleID, std::string_view separator) const;

private:
    engine::List<VehicleFigure> m_Figures;
};

}
