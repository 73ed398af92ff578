/*
 * Turns grid cells into world positions, neighbouring cells and readable names. Grid y becomes
 * world z throughout.
 */
#include "activities/mining/CellData.h"
#include "activities/mining/BoringGameSettings.h"
#include "engine/core/Text.h"

namespace App::BoringGame {

engine::Vector3 CellData::CellPosition() const {
    return engine::Vector3{float(coordinate.x), 0, float(coordinate.y)} * BoringGameSettings::CellCoordFactor;
}

// The result is a new cell and this one is unchanged. From (3, 4), offset (1, -1) gives (4, 3), or
// (2, 5) when inverse.
CellData CellData::GenerateCellData(CandidateDirection direction, bool isOre, bool isInverse) const {
    const int sign = isInverse ? -1 : 1;
    return {isOre ? CellType::Ore : CellType::Room,
            {coordinate.x + sign * direction.NewOreOffset.x, coordinate.y + sign * direction.NewOreOffset.y}};
}

std::string CellData::BlueprintName() const {
    static constexpr std::array Names{"Room", "Gate", "Ore", "ReadOnly"};
    return engine::Format("{0} ( {1}, {2} )", Names[size_t(t) % Names.size()], coordinate.x, coordinate.y);
}

}
