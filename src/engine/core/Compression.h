#pragma once

namespace engine {

/// The zlib format. Both run on any thread.
std::string Compress(std::string_view bytes);
/// Nothing when the bytes are damaged.
std::optional<std::string> Decompress(std::string_view bytes);

}
