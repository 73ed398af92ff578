/*
 * Draws the sky with one material that is built on the first call and then kept. Its cloud texture
 * is computed here from layered noise, and each frame only decides whether the stars are switched
 * on.
 */
#include "engine/render/Sky.h"

#include "engine/render/Device.h"
#include "engine/render/FrameBlock.h"

namespace engine {
namespace {

/// Soft shapes that repeat without a seam.
Held<Texture> MakeClouds() {
    constexpr int Size = 128;
    const auto noise = [](float x, float y, int period, uint32_t seed) {
        const auto at = [&](int i, int j) {
            // The modulo makes the grid repeat: in the first octave column 4 gets the value of
            // column 0, so the right edge runs into the left one. The unsigned products are meant
            // to wrap around.
            uint32_t h = uint32_t(i % period) * 374761393u + uint32_t(j % period) * 668265263u + seed * 2246822519u;
            h = (h ^ h >> 13) * 1274126177u;
            return float((h ^ h >> 16) & 0xffff) / 65535;
        };
        const int i = int(x), j = int(y);
        const float u = x - float(i), v = y - float(j), s = u * u * (3 - 2 * u), t = v * v * (3 - 2 * v);
        return LerpUnclamped(LerpUnclamped(at(i, j), at(i + 1, j), s), LerpUnclamped(at(i, j + 1), at(i + 1, j + 1), s),
                             t);
    };
    std::vector<float> heights;
    for (int y = 0; y < Size; ++y)
        for (int x = 0; x < Size; ++x) {
            float sum = 0, weight = 0.5f;
            for (int octave = 0, period = 4; octave < 5; ++octave, period *= 2, weight /= 2)
                sum += weight * noise(float(x * period) / Size, float(y * period) / Size, period, uint32_t(octave));
            heights.push_back(sum);
        }
    // Each pixel tells which part of the sky is thinner: a share of clouds then covers just that share.
    std::vector<float> sorted = heights;
    // A height is replaced by its rank among all 16,384 pixels: rank 8,192 becomes 8192 * 255 /
    // 16384 = 127, so about half of the pixels lie below that value. Equal heights share the
    // lowest rank.
    std::ranges::sort(sorted);
    std::vector<uint8_t> pixels;
    for (const float height : heights)
        pixels.push_back(
            uint8_t((std::ranges::lower_bound(sorted, height) - sorted.begin()) * 255 / ptrdiff_t(sorted.size())));
    const Held<Texture> texture = NewAsset<Texture>(
        "Clouds", TextureInfo{.width = Size, .height = Size, .format = TextureFormat::R8, .hasMips = true});
    texture->SetWrap(TextureWrap::Repeat);
    texture->Write(std::as_bytes(std::span(pixels)));
    texture->GenerateMips();
    return texture;
}

}

void Sky::Draw(const FrameBlock& frame) {
    // Allocated once and never freed, so no destructor runs for it when the program ends.
    static const Held<Material>& material = *new Held<Material>([] {
        const Held<Material> made = NewAsset<Material>("Sky", Shader::Find("Sky"));
        made->Values().SetTexture("_Clouds", MakeClouds());
        return made;
    }());
    static const Name stars = "STARS";
    material->EnableKeyword(stars, frame.skyTop.y < 0.1f);
    Device::Submit({.material = material.Get(), .count = 3});
}

}
