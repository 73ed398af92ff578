/*
 * Stores a picture and its mips as run-length coded rows and decodes them on demand. The
 * constructor halves the picture down to a single pixel and sends each size through Pack, which
 * writes the runs of all rows into one array and notes where each row starts. Unpack uses those
 * starts to begin at any row without decoding the ones before it.
 */
#include "engine/render/PackedPicture.h"

namespace engine {
namespace {

/// Half as large, each pixel the mean of the four it stands for.
Picture Halved(const Picture& from) {
    Picture to{std::max(1, from.width / 2), std::max(1, from.height / 2), {}};
    to.pixels.resize(size_t(to.width) * to.height * 4);
    // A side that is already one pixel long has no neighbour, so its step is 0 and the same pixel
    // counts twice.
    const size_t stepX = from.width > 1 ? 4 : 0, stepY = from.height > 1 ? size_t(from.width) * 4 : 0;
    for (int y = 0; y < to.height; ++y)
        for (int x = 0; x < to.width; ++x) {
            const uint8_t* source = &from.pixels[(size_t(y) * 2 * from.width + size_t(x) * 2) * 4];
            uint8_t* pixel = &to.pixels[(size_t(y) * to.width + x) * 4];
            for (int i = 0; i < 4; ++i)
                pixel[i] =
                    uint8_t((source[i] + source[i + stepX] + source[i + stepY] + source[i + stepX + stepY] + 2) / 4);
        }
    return to;
}

}

// An 8 x 2 picture gives 8 x 2, 4 x 1, 2 x 1 and 1 x 1, so four mips.
PackedPicture::PackedPicture(Picture picture) {
    m_Mips.push_back(Pack(picture));
    while (picture.width > 1 || picture.height > 1) {
        picture = Halved(picture);
        m_Mips.push_back(Pack(picture));
    }
}

PackedPicture::Mip PackedPicture::Pack(const Picture& picture) {
    constexpr size_t ShortestRun = 3, None = ~size_t(0);
    Mip mip{picture.width, picture.height, {}, {}};
    std::vector<uint32_t> row(size_t(picture.width));
    for (int y = 0; y < picture.height; ++y) {
        // Runs never cross the end of a row, which is what lets decoding start here.
        mip.rows.push_back(uint32_t(mip.runs.size()));
        std::memcpy(row.data(), &picture.pixels[size_t(y) * row.size() * 4], row.size() * 4);
        // An index and not a pointer, as `runs` may move when it grows.
        size_t literal = None; // the count of the colours being listed
        for (size_t i = 0, end; i < row.size(); i = end) {
            end = i + 1;
            while (end < row.size() && row[end] == row[i]) ++end;
            // The row A A A A B C C becomes 4, A, Literal | 3, B, C, C: the two C join the list,
            // since a run of their own would take as many words and end the list.
            if (end - i >= ShortestRun) {
                mip.runs.insert(mip.runs.end(), {uint32_t(end - i), row[i]});
                literal = None;
                continue;
            }
            if (literal == None) {
                literal = mip.runs.size();
                mip.runs.push_back(Literal);
            }
            mip.runs[literal] += uint32_t(end - i);
            mip.runs.insert(mip.runs.end(), end - i, row[i]);
        }
    }
    mip.runs.shrink_to_fit();
    return mip;
}

Picture PackedPicture::Unpack(int mip, int firstRow, int rows) const {
    const Mip& from = m_Mips.at(size_t(mip));
    Picture picture{from.width, rows < 0 ? from.height : rows, {}};
    picture.pixels.resize(size_t(picture.width) * picture.height * 4);
    Unpack(std::as_writable_bytes(std::span(picture.pixels)), mip, firstRow);
    return picture;
}

// The size of `into` alone decides how much is decoded. It must be a whole number of rows that the
// mip still has from `firstRow` on, because runs are written whole and their end is not checked.
void PackedPicture::Unpack(std::span<std::byte> into, int mip, int firstRow) const {
    const Mip& from = m_Mips.at(size_t(mip));
    const uint32_t* run = from.runs.data() + from.rows.at(size_t(firstRow));
    for (std::byte *to = into.data(), *end = to + into.size(); to < end;) {
        // Pack writes no count of zero, so each turn moves forward.
        const size_t head = *run++, count = head & ~Literal;
        if (head & Literal) {
            std::memcpy(to, run, count * 4);
            run += count;
        } else {
            for (size_t i = 0; i < count; ++i) std::memcpy(to + i * 4, run, 4);
            ++run;
        }
        to += count * 4;
    }
}

}
