#pragma once
#include "engine/math/Shapes.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

namespace App {

/// A mask over a rectangle in its object's xz plane, bound to a texture slot of the object's renderer. The texels live
/// in memory, so counting them never stalls the GPU.
class PaintableTexture final : public engine::Component {
    ENGINE_TYPE(PaintableTexture)
public:
    /// The last one on `object` for that slot; may be nothing.
    static engine::Ref<PaintableTexture> Of(const engine::Ref<engine::Sceneling>& object, std::string_view slot);
    /// Paints every enabled mask of that slot where the sphere cuts it.
    static void PaintAll(std::string_view slot, engine::Vector3 centre, float radius, engine::Color color);

    void Fill(engine::Color color);
    const engine::Picture& Pixels() const { return m_Pixels; }
    int Version() const { return m_Version; } ///< rises at each change

private:
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
    void OnLateFrame(float) override { Upload(); }
    void Upload();
    void Paint(engine::Vector3 centre, float radius, engine::Color color);
    void SetTexel(int index, engine::Color color);

    std::string m_Slot;
    int m_Resolution = 64;
    engine::Vector2 m_Size{1, 1}; ///< metres along x and z, centred on the object
    engine::Picture m_Pixels;
    engine::Held<engine::Texture> m_Texture;
    int m_Version = 0, m_UploadedVersion = -1;
};

/// Counts the texels of a mask whose channels pass a threshold: by itself while it is enabled, else on request.
class PixelCounter final : public engine::Component {
    ENGINE_TYPE(PixelCounter)
public:
    void Recount();

    engine::Ref<PaintableTexture> Source;
    float Threshold = 0.5f; ///< 0..1
    int CountR = 0, CountG = 0, CountB = 0, Total = 0;

private:
    void OnFrame(float) override;

    int m_CountedVersion = -1;
};

/// Is told where a painting ray has hit.
class IPaintHitHandler {
public:
    virtual ~IPaintHitHandler() = default;
    virtual void HandleHit(engine::Vector3 position, engine::Vector3 normal, bool preview, float pressure) = 0;
};

class PaintSphere final : public engine::Component, public IPaintHitHandler {
    ENGINE_TYPE(PaintSphere)
public:
    void HandleHit(engine::Vector3 position, engine::Vector3, bool preview, float pressure) override;

    float Radius = 1; ///< metres

private:
    std::string m_Slot;
    engine::Color m_Color;
};

/// Mirrors a field's textures and ground values onto the renderer of its own object.
class CopyTextures final : public engine::Component {
    ENGINE_TYPE(CopyTextures)
public:
    /// Takes the material of `CustomSource`.
    void Initialize();
    void Refresh(engine::Ref<engine::Renderer> source, bool isField);

private:
    engine::List<std::string> Textures;         ///< slot names
    bool CopyY_scale = false;                   ///< also the flatness and the grass blend
    engine::Ref<engine::Renderer> CustomSource; ///< replaces the caller's source; may be missing
};

}
