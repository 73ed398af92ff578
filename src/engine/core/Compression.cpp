#include "engine/core/Compression.h"
#include "engine/core/Error.h"

// The image library's headers declare the compressor only together with its implementation.
extern "C" {
unsigned char* stbi_zlib_compress(unsigned char* data, int size, int* outSize, int quality);
char* stbi_zlib_decode_malloc(const char* data, int size, int* outSize);
}

namespace engine {

std::string Compress(std::string_view bytes) {
    constexpr int Quality = 32;
    // For no bytes the library leaves out the last block, and cannot read that itself.
    if (bytes.empty()) return {'\x78', '\x01', '\x03', 0, 0, 0, 0, 1};
    std::string input(bytes);
    int size = 0;
    const std::unique_ptr<unsigned char, decltype(&std::free)> packed(
        stbi_zlib_compress(reinterpret_cast<unsigned char*>(input.data()), int(input.size()), &size, Quality),
        &std::free);
    if (!packed) Raise("out of memory while compressing");
    return {packed.get(), packed.get() + size};
}

std::optional<std::string> Decompress(std::string_view bytes) {
    int size = 0;
    const std::unique_ptr<char, decltype(&std::free)> unpacked(
        stbi_zlib_decode_malloc(bytes.data(), int(bytes.size()), &size), &std::free);
    if (!unpacked) return std::nullopt;
    return std::string(unpacked.get(), size);
}

}
