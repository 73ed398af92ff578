// Pictures in files, apart from the rest because the library lives in its headers.
#include "engine/core/Error.h"
#include "engine/render/Texture.h"

#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STBI_NO_STDIO
// Decoding fails for anything wider or higher, which bounds the pixels to 256 MiB, a size that
// still fits an int.
#define STBI_MAX_DIMENSIONS 8192
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#define STBI_WRITE_NO_STDIO
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wunused-function"
#pragma clang diagnostic ignored "-Wsign-compare"
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>
#pragma clang diagnostic pop

namespace engine {

Picture Picture::Decode(std::span<const std::byte> file) {
    Picture picture;
    int channels = 0;
    // Puts the bottom row first in memory, as GL expects. The setting belongs to the calling
    // thread, so it is made on each call.
    stbi_set_flip_vertically_on_load_thread(1);
    // The final 4 asks for RGBA whatever the file holds; `channels` merely receives the file's own
    // number.
    stbi_uc* pixels = stbi_load_from_memory(reinterpret_cast<const stbi_uc*>(file.data()), int(file.size()),
                                            &picture.width, &picture.height, &channels, 4);
    if (!pixels) Raise(std::string("Damaged picture: ") + stbi_failure_reason());
    // The pixels belong to the library's allocator, so they are copied before being freed.
    picture.pixels.assign(pixels, pixels + size_t(picture.width) * picture.height * 4);
    stbi_image_free(pixels);
    return picture;
}

std::vector<std::byte> Picture::EncodePng() const {
    std::vector<std::byte> file;
    std::vector<uint8_t> rows(pixels.size()); // from the top down
    const size_t row = size_t(width) * 4;
    // Undoes the bottom-up order of Decode: at a height of 3, row 0 goes to row 2.
    for (int y = 0; y < height; ++y) std::copy_n(pixels.data() + y * row, row, rows.data() + (height - 1 - y) * row);
    // The library takes a plain function pointer, so the vector travels as its context argument
    // and grows by whatever arrives.
    stbi_write_png_to_func(
        [](void* out, void* data, int size) {
            const auto bytes = static_cast<const std::byte*>(data);
            static_cast<std::vector<std::byte>*>(out)->insert(static_cast<std::vector<std::byte>*>(out)->end(), bytes,
                                                              bytes + size);
        },
        &file, width, height, 4, rows.data(), int(row));
    return file;
}

}
