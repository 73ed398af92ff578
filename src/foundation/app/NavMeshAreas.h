#pragma once
#include "engine/navigation/Navigation.h"

namespace App {

/// Who walks: the numbers of the agent types in `content/Settings/Navigation.asset`, looked up once.
struct NavMeshAgents {
    static int Humanoid() {
        static const int id = engine::Navigation::FindAgentType("Humanoid");
        return id;
    }
    static int Miner() {
        static const int id = engine::Navigation::FindAgentType("Miner");
        return id;
    }
    static int CarCommon() {
        static const int id = engine::Navigation::FindAgentType("CarCommon");
        return id;
    }
};

/// Numbers of areas, -1 for one that content does not name; a mask is 1 shifted by them.
struct NavMeshAreas {
    static constexpr int AllAreas = -1; ///< a mask already
    static int Walkable() { return engine::Navigation::FindArea("Walkable"); }
    static int NotWalkable() { return engine::Navigation::FindArea("Not Walkable"); }
    static int Jump() { return engine::Navigation::FindArea("Jump"); }
    static int Road() { return engine::Navigation::FindArea("Road"); }
    /// A mask of all roads: bosses cross the one in the desert, so it has an area of its own.
    static int Roads() { return 1 << Road() | 1 << engine::Navigation::FindArea("DesertRoad"); }
    static int FarmField() { return engine::Navigation::FindArea("FarmField"); }
};

}
