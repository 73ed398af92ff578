#pragma once
#include "engine/render/DrawList.h"

namespace engine {

/// Batches quads and ribbons for one view, split to fit 16-bit indices.
class Quads {
public:
    Quads(DrawList& list, const Material& material, Vector3 center, const ShaderValues* values, int order);
    ~Quads() { Flush(); }

    using Point = MeshUpload::Point;
    /// Lower left, lower right, upper right, upper left.
    void Add(const std::array<Vector3, 4>& corners, std::array<uint8_t, 4> color, Rect uv = {0, 0, 1, 1});
    void Add(const std::array<Point, 4>& points);
    /// A point of a camera-facing ribbon; textures run along the ribbon.
    struct Knot {
        Vector3 position;
        float width;
        std::array<uint8_t, 4> color;
        float along;  ///< 0..1
        Vector3 side; ///< side vector; zero faces the camera
    };
    void AddRibbon(std::span<const Knot> knots, const View& view);
    static Point At(Vector3 position, std::array<uint8_t, 4> color, Vector2 uv) {
        return {position, Vector3::Zero, color, uv};
    }
    /// Vertex colour encoding: the square root of linear RGB.
    static std::array<uint8_t, 4> Pack(Color color);

private:
    void Flush();

    DrawList& m_List;
    const Material& m_Material;
    Vector3 m_Center;
    const ShaderValues* m_Values;
    int m_Order;
    static std::vector<Point> s_Points;
};

}
