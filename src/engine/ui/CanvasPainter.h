#pragma once
#include "engine/core/List.h"
#include "engine/render/Material.h"
#include "engine/render/View.h"

namespace engine {

class Renderer;
class Sprite;

/// Batches a canvas's elements, back to front, into as few draw calls as possible.
class CanvasPainter {
public:
    /// Sets the transform and the group opacity of what follows.
    void SetPlace(const Matrix4& toWorld, float opacity);
    const Matrix4& Place() const { return m_Place; }
    /// Screen pixels per local unit.
    float PixelsPerUnit() const { return m_PixelsPerUnit; }
    /// The transform has no rotation or animated scale, so drawing can snap to pixels.
    bool IsAligned() const { return m_IsAligned; }

    /// What the next shapes are painted with; no material is the canvas's own.
    void Use(const Texture& texture, const Material* material);
    void Quad(const Rect& rect, const Rect& uv, Color color) { Quad(rect, uv, Tint(color)); }
    void Quad(const Rect& rect, const Rect& uv, uint32_t tint);
    /// In pixels of the screen, only while `IsAligned`.
    void PixelQuad(const Rect& rect, const Rect& uv, uint32_t tint);
    /// A convex polygon, vertices in order.
    void Polygon(std::span<const Vector2> corners, std::span<const Vector2> uvs, Color color);
    /// A colour as bytes, with the opacity of the groups above.
    uint32_t Tint(Color color) const;
    /// The rectangle is fully clipped.
    bool IsHidden(const Rect& rect) const;

    /// A model that stands on the canvas: cut off by rectangles like all else, lit as in a studio.
    void Model(Renderer& renderer);

    // Masks hold until they are popped, one inside the other
    void PushClip(const Rect& rect);
    void PopClip();
    /// Only one image masks at a time: the innermost.
    void PushMask(const Rect& rect, const Sprite* sprite, bool isInverted);
    void PopMask();

    struct Scope {
        View view; ///< of the camera; on an overlay canvas the world's units are pixels
        bool isOverlay = true;
        float canvasScale = 1;   ///< pixels of the screen in one unit of the canvas
        float pixelsPerUnit = 1; ///< in the world; at one unit's distance when the view is a perspective one
        Vector3 center;          ///< a point of the canvas
        bool hasModels = true;   ///< on a board in the world cameras draw them
    };
    void Begin(const Scope& scope);
    /// Draws all of it into the current target.
    void End();
    /// Compiles what every canvas is drawn with, so that the first one does not wait for it.
    void WarmUp();

private:
    struct Vertex {
        Vector3 position;
        Vector2 uv;
        uint32_t color;
    };
    struct Batch {
        const Texture* texture;
        const Material* material;
        int mask; ///< -1 without
        uint32_t firstVertex, firstIndex;
        int firstModel = -1, modelCount = 0; ///< models instead of triangles
        Rect cut;                            ///< of the models: pixels of the target
        float opacity = 1;                   ///< of the models
    };
    struct Mask {
        Matrix4 fromWorld;
        Rect rect;
        const Sprite* sprite;
        bool isInverted;
        int outer;
    };

    void Add(std::span<const Vertex> corners);
    void DrawModels(const Batch& batch);
    Rect InPixels(const Rect& rect) const;
    void AddClipped(std::span<const Vertex> corners);

    Scope m_Scope;
    Matrix4 m_Place;
    float m_Opacity = 1, m_PixelsPerUnit = 1;
    bool m_IsAligned = false;
    std::vector<Vertex> m_Vertices;
    std::vector<uint16_t> m_Indices; ///< from each batch's first vertex
    std::vector<Batch> m_Batches;
    std::vector<Plane> m_Clips; ///< four for each
    std::vector<Rect> m_Cuts;   ///< the same clips as boxes of pixels
    std::vector<Mask> m_Masks;
    std::vector<Renderer*> m_Models;
    int m_Mask = -1;
    const Texture* m_Texture = nullptr;
    const Material* m_Material = nullptr;
};

}
