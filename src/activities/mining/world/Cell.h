#pragma once
#include "activities/mining/CellData.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayManager.h"

namespace engine {
struct RayHit;
}

namespace App {

class CellManager;
class DepositSaveEntity;
class OreIconInstance;

/// One square of the mine's grid. Cells find their neighbours by raycasts against each other's triggers.
class Cell final : public BaseBehaviour {
    ENGINE_TYPE(Cell)
public:
    using Data = BoringGame::CellData;

    static engine::Ref<Cell> CreateAndInit(const Data& data, const CellManager& manager);
    /// What lies one cell away in that direction.
    static engine::RayHit Probe(engine::Vector3 origin, CandidateDirection direction);

    void GenerateOre(const CellManager& manager) const;
    engine::List<Data> GetOreCandidates() const;
    /// The spot has a gate on all four sides.
    static bool IsPillarCandidate(const Data& candidate);
    /// The rooms that blasting this cell opens.
    engine::List<Data> FindAdjacentRooms() const;
    engine::List<Data> GenerateNewRoomData(std::span<const CandidateDirection> directions, bool isInverse) const;
    /// Saves what mining this ore cell opens: a gate, new rooms beyond it and a deposit in it. `MineCell` shows them.
    void SaveMined(const engine::Ref<GameplayDirector>& director);
    void MineCell(const engine::Ref<GameplayDirector>& director);
    void ExcavationEffect(engine::Vector3 playerPosition) const;
    void RemoveBlasting();

    Data cellData;

private:
    engine::Ref<engine::Sceneling> rock; ///< the solid block, shown while it is ore
    engine::Ref<OreIconInstance> oreIconInstance;
    std::shared_ptr<DepositSaveEntity> m_Deposit; ///< saved, and not shown yet
};

/// Rebuilds the open cells from the save and surrounds them with ore. It stands at the world's origin.
class CellManager final : public GameplayManager {
    ENGINE_TYPE(CellManager)
public:
    void LoadSavedCells();
    void AddRoomCells(const engine::List<Cell::Data>& cells);
    void GenerateOreCells() const;
    /// Adds the gate that this ore cell becomes, and the rooms beyond it.
    void SaveCellData(const Cell& mined) const;
    bool CheckIfRoomExists(const Cell::Data& data) const;
    engine::Vector3 GetRandomRoamDestination() const;

    engine::Held<engine::Blueprint> cellBlueprint; ///< serves every type of cell
    engine::List<engine::Ref<Cell>> AllRooms, AllGates;

private:
    engine::List<engine::Ref<Cell>> OpenCells() const;
};

}
