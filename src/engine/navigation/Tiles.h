#pragma once
#include "engine/math/Shapes.h"

// Builds navigation tiles from geometry. Thread-safe: all input is passed in.

namespace engine {

struct NavAgentType;
struct NavGeometry;

/// One tile of a mesh. Immutable, so threads and meshes share it.
struct NavTile {
    int x = 0, z = 0;             ///< coordinates in the grid of its agent type
    uint64_t source = 0;          ///< hash of the input geometry
    std::string ground;           ///< compressed: the heightfield from which obstacles are carved
    std::vector<uint8_t> surface; ///< polygon data in the library's format; empty when nothing is walkable
    uint64_t carvedFor = 0;       ///< the fingerprint of the obstacles with which the scene begins
    std::string carved;           ///< compressed: the surface that these leave; empty without any
};

/// The input geometry of one tile.
struct NavPlot {
    int x = 0, z = 0;
    std::vector<int> triangles;
    Bounds box; ///< with the tile's border, and clipped to the requested box
    uint64_t source = 0;
};

/// The volume that an obstacle carves.
struct NavCut {
    bool isRound = false; ///< an upright cylinder, else a box
    Matrix4 fromWorld;    ///< world to box space
    Vector3 size;         ///< whole lengths of the box; of a cylinder its diameter, height, diameter
    Bounds bounds;        ///< in the world
};

/// The same for equal volumes in any order, and however another processor rounds.
uint64_t Fingerprint(std::span<const NavCut> cuts);

struct TileGrid {
    static constexpr int Cells = 128; ///< cells along one side of a tile
    static constexpr int PolygonBits = 9, TileBits = 13;
    static constexpr int SmallestIsland = 64; ///< cells; smaller ones are left out

    explicit TileGrid(const NavAgentType& type);
    float CellSize() const { return m_CellSize; }
    float CellHeight() const { return m_CellHeight; }
    float TileSize() const { return m_CellSize * Cells; }
    float Margin() const { return m_CellSize * m_Border; } ///< the tile's border size
    int Index(float coordinate) const { return int(std::floor(coordinate / TileSize())); }

    /// Of all tiles that the box touches.
    std::vector<NavPlot> Plots(const NavGeometry& geometry, const Bounds& box) const;
    /// All tiles that the box touches; those of `old` with unchanged geometry are reused.
    std::vector<std::shared_ptr<const NavTile>> Build(const NavGeometry& geometry, const Bounds& box,
                                                      std::span<const std::shared_ptr<const NavTile>> old) const;
    /// Carves the cuts, unless the tile knows the result.
    std::vector<uint8_t> Surface(const NavTile& tile, std::span<const NavCut> cuts) const;

private:
    std::vector<uint8_t> Measure(const NavPlot& plot, const NavGeometry& geometry) const;

    float m_CellSize, m_CellHeight;
    float m_AgentHeight, m_AgentRadius, m_AgentStep, m_Slope;
    int m_Height, m_Step, m_Radius, m_Border; ///< in cells
};

}
