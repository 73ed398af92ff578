/*
 * Packs and unpacks byte strings with zlib in one call each, keeping no state between calls.
 * Running out of memory raises an error, while bad input to Decompress yields an empty optional.
 */
#include "engine/core/Compression.h"
#include "engine/core/Error.h"
#include <zlib.h>

namespace engine {

std::string Compress(std::string_view bytes) {
    // The upper bound for this input, so one pass must fit; compress2 then overwrites it with the
    // length really used.
    uLongf size = compressBound(bytes.size());
    std::string packed(size, '\0');
    const int result = compress2(reinterpret_cast<Bytef*>(packed.data()), &size,
                                 reinterpret_cast<const Bytef*>(bytes.data()), bytes.size(), Z_DEFAULT_COMPRESSION);
    if (result != Z_OK) Raise("out of memory while compressing");
    packed.resize(size);
    return packed;
}

std::optional<std::string> Decompress(std::string_view bytes) {
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = uInt(bytes.size());
    if (inflateInit(&stream) != Z_OK) Raise("out of memory while decompressing");
    std::string unpacked;
    int result = Z_OK;
    while (result == Z_OK) { // the format does not say how long the result is
        const size_t done = unpacked.size();
        // The first round gives 4 times the input plus 1, later ones double the buffer: 100 bytes
        // get 401, 802, 1604. The 1 keeps the buffer from being empty for empty input.
        unpacked.resize(done + std::max(done, 4 * bytes.size() + 1));
        stream.next_out = reinterpret_cast<Bytef*>(unpacked.data() + done);
        stream.avail_out = uInt(unpacked.size() - done);
        result = inflate(&stream, Z_NO_FLUSH);
    }
    inflateEnd(&stream);
    // Input that ends too early lands here as well: inflate can make no progress then and reports
    // Z_BUF_ERROR, which ends the loop.
    if (result != Z_STREAM_END) return std::nullopt;
    unpacked.resize(stream.total_out);
    return unpacked;
}

}
