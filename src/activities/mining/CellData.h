#pragma once
#include "engine/math/Vector.h"

namespace App {

enum class CellType : int32_t { Room = 0, Gate = 1, Ore = 2, ReadOnly = 3 };

/// A place on the mine's grid; world x is its x and world z its y. Deposits count in quarter cells.
struct BoringCoordinate {
    int x = 0, y = 0;
    bool IsEqualTo(BoringCoordinate other) const { return *this == other; }
    bool operator==(const BoringCoordinate&) const = default;
};

/// The direction to one of a cell's eight neighbours.
struct CandidateDirection {
    BoringCoordinate NewOreOffset;
    engine::Vector3 Direction() const {
        return engine::Vector3{float(NewOreOffset.x), 0, float(NewOreOffset.y)}.Unit();
    }
};

struct CandidateDirections {
    using Four = std::array<CandidateDirection, 4>;
    static constexpr Four Cardinal{{{{0, 1}}, {{1, 0}}, {{0, -1}}, {{-1, 0}}}};  ///< N, E, S, W
    static constexpr Four Ordinal{{{{1, 1}}, {{1, -1}}, {{-1, -1}}, {{-1, 1}}}}; ///< NE, SE, SW, NW
};

namespace BoringGame {

struct CellData {
    CellType t = CellType::Room;
    BoringCoordinate coordinate;

    CellType TypeOfCell() const { return t; }
    engine::Vector3 CellPosition() const;
    std::array<int, 3> GetSaveArray() const { return {int(t), coordinate.x, coordinate.y}; }
    /// The neighbour in that direction, or in the opposite one.
    CellData GenerateCellData(CandidateDirection direction, bool isOre, bool isInverse) const;
    void MineCell() { t = CellType::Gate; }
    void LockCell() { t = CellType::ReadOnly; }
    bool operator==(const CellData&) const = default;
    std::string BlueprintName() const;
};

}

}
