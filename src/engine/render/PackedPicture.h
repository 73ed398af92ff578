#pragma once
#include "engine/render/Texture.h"

namespace engine {

/// A picture and its smaller copies, in a fraction of their memory: most icons are never shown, and those that are
/// stand in an atlas.
class PackedPicture {
public:
    explicit PackedPicture(Picture picture);

    int Width() const { return m_Mips.front().width; }
    int Height() const { return m_Mips.front().height; }
    int MipCount() const { return int(m_Mips.size()); }
    /// All of a mip, or some rows from `firstRow` on.
    Picture Unpack(int mip, int firstRow = 0, int rows = -1) const;
    /// As many of its rows as have room, four bytes a pixel.
    void Unpack(std::span<std::byte> into, int mip, int firstRow = 0) const;
    size_t Size(int mip) const { return size_t(m_Mips.at(size_t(mip)).width) * m_Mips[size_t(mip)].height * 4; }

private:
    struct Mip {
        int width, height;
        std::vector<uint32_t> rows; ///< where each begins in `runs`
        std::vector<uint32_t> runs; ///< a count and its colour, or a count with `Literal` set and as many colours
    };
    static Mip Pack(const Picture& picture);
    static constexpr uint32_t Literal = 1u << 31;

    std::vector<Mip> m_Mips;
};

}
