/*
 * Keeps masks in memory that spheres can be painted into, counts their texels and mirrors textures
 * from one renderer to another. A hit reaches PaintSphere, which paints it into the enabled masks
 * of its slot through the shared list s_Paintables. Painting changes only the pixels in memory and
 * raises a version. The late frame step then uploads a mask whose version has moved, and
 * PixelCounter compares the same version to know when to count again.
 */
#include "activities/farming/painting/PaintableTexture.h"
#include "activities/farming/Field.h"
#include "engine/core/Describe.h"
#include "engine/core/List.h"
#include "engine/core/Name.h"
#include "engine/core/Ref.h"
#include "engine/math/Vector.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/Sceneling.h"

ENGINE_DESCRIBE(App::PaintableTexture) {
    ENGINE_FIELD(m_Slot);
    ENGINE_FIELD(m_Resolution);
    ENGINE_FIELD(m_Size);
}
ENGINE_DESCRIBE(App::PixelCounter) {
    ENGINE_FIELD(Source);
    ENGINE_FIELD(Threshold);
}
ENGINE_DESCRIBE(App::PaintSphere) {
    ENGINE_FIELD(Radius);
    ENGINE_FIELD(m_Slot);
    ENGINE_FIELD(m_Color);
}
ENGINE_DESCRIBE(App::CopyTextures) {
    ENGINE_FIELD(Textures);
    ENGINE_FIELD(CopyY_scale);
    ENGINE_FIELD(CustomSource);
}

namespace App {

using engine::Ref, engine::Vector3;

static engine::List<Ref<PaintableTexture>> s_Paintables; // the enabled ones

Ref<PaintableTexture> PaintableTexture::Of(const Ref<engine::Sceneling>& object, std::string_view slot) {
    engine::List<Ref<PaintableTexture>> masks;
    object->FindAll(masks);
    masks.RemoveAll([&](const auto& mask) { return mask->m_Slot != slot; });
    return masks.IsEmpty() ? nullptr : masks.Last();
}

void PaintableTexture::PaintAll(std::string_view slot, Vector3 centre, float radius, engine::Color color) {
    for (const auto& mask : s_Paintables)
        if (mask && mask->m_Slot == slot) mask->Paint(centre, radius, color);
}

void PaintableTexture::OnObjectEnabled() {
    // Only an empty picture is filled, so paint from before a disable is still there after the
    // next enable.
    if (m_Pixels.pixels.empty()) Fill({0, 0, 0, 0});
    Upload(); // binds the texture, so that it can be mirrored at once
    s_Paintables.AddUnique(this);
}

void PaintableTexture::OnObjectDisabled() {
    // Also drops entries whose mask no longer exists.
    s_Paintables.RemoveAll([&](const auto& mask) { return !mask || mask == Ref(this); });
}

void PaintableTexture::SetTexel(int index, engine::Color color) {
    size_t at = size_t(index) * 4;
    // The product is cut down to a byte, so 0.5 is stored as 127. Channels must lie in 0..1, as
    // other values do not fit.
    for (const float channel : {color.r, color.g, color.b, color.a}) m_Pixels.pixels[at++] = uint8_t(channel * 255);
}

void PaintableTexture::Fill(engine::Color color) {
    m_Pixels.width = m_Pixels.height = m_Resolution;
    m_Pixels.pixels.resize(size_t(m_Resolution * m_Resolution) * 4);
    for (int i = 0; i < m_Resolution * m_Resolution; ++i) SetTexel(i, color);
    ++m_Version;
}

void PaintableTexture::Paint(Vector3 centre, float radius, engine::Color color) {
    const Vector3 local = Sceneling()->PointToLocal(centre);
    // A mask out of reach is skipped before its texels are walked: with a size of 1 and a radius
    // of 0.25, that is a centre more than 0.75 away along x or z.
    if (std::abs(local.x) > m_Size.x / 2 + radius || std::abs(local.z) > m_Size.y / 2 + radius) return;
    // The middle of a texel as a part of the side, counted from the mask's centre. At a resolution
    // of 64, texel 0 lies at -0.492 and texel 63 at 0.492.
    const auto place = [&](int texel) { return (float(texel) + 0.5f) / float(m_Resolution) - 0.5f; };
    for (int y = 0; y < m_Resolution; ++y)
        for (int x = 0; x < m_Resolution; ++x) {
            const Vector3 offset = Vector3{place(x) * m_Size.x, 0, place(y) * m_Size.y} - local;
            // The offset includes the height of the sphere's centre over the plane, so a radius of
            // 1 at a height of 0.6 paints a circle of radius 0.8.
            if (Dot(offset, offset) <= radius * radius) SetTexel(y * m_Resolution + x, color);
        }
    ++m_Version;
}

void PaintableTexture::Upload() {
    // The exchange notes the current version and gives the one uploaded last, so an unchanged mask
    // is not sent again.
    if (std::exchange(m_UploadedVersion, m_Version) == m_Version) return;
    // The texture is bound once, when it is made; later uploads write into that same texture.
    if (m_Texture) return m_Texture->Write(std::as_bytes(std::span(m_Pixels.pixels)));
    m_Texture = engine::Texture::From(m_Slot, m_Pixels, false);
    m_Texture->SetWrap(engine::TextureWrap::Clamp);
    FindComponent<engine::Renderer>()->Values().SetTexture(engine::Name(m_Slot), m_Texture);
}

void PixelCounter::OnFrame(float) {
    if (Source && Source->Version() != m_CountedVersion) Recount();
}

void PixelCounter::Recount() {
    if (!Source) return;
    const auto& pixels = Source->Pixels().pixels;
    // The comparison below is strict: a threshold of 0.5 becomes 127, so a channel counts from 128
    // upwards.
    const auto least = uint8_t(Threshold * 255);
    m_CountedVersion = Source->Version();
    CountR = CountG = CountB = 0;
    Total = int(pixels.size() / 4);
    for (size_t i = 0; i < pixels.size(); i += 4) {
        CountR += pixels[i] > least;
        CountG += pixels[i + 1] > least;
        CountB += pixels[i + 2] > least;
    }
}

void PaintSphere::HandleHit(Vector3 position, Vector3, bool preview, float pressure) {
    // Pressure scales the radius, not the colour.
    if (!preview) PaintableTexture::PaintAll(m_Slot, position, Radius * pressure, m_Color);
}

void CopyTextures::Initialize() {
    if (CustomSource) FindComponent<engine::Renderer>()->SetMaterial(CustomSource->SharedMaterial());
}

void CopyTextures::Refresh(Ref<engine::Renderer> source, bool isField) {
    // The custom source replaces even a missing one, so the test for nothing has to come
    // afterwards.
    if (CustomSource) source = CustomSource;
    if (!source) return;
    auto& values = FindComponent<engine::Renderer>()->Values();
    for (const std::string& slot : Textures)
        values.SetTexture(engine::Name(slot), source->Values().GetTexture(engine::Name(slot)));
    if (!isField || !CopyY_scale) return;
    for (const char* name : {Field::FORCE_DISPLACEMENT_SLOT, Field::GROUND_TO_GRASS_SLOT})
        values.SetFloat(engine::Name(name), source->Values().GetFloat(engine::Name(name)));
}

}
