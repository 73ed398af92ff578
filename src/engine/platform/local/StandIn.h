#pragma once
#include "engine/platform/Services.h"

namespace engine {

class Preferences;

/// Helpers shared by the local service implementations.
struct StandIn {
    /// In a later frame, after so many seconds.
    static void Answer(std::function<void()> answer, float after = Services::Local().delay);
    static void FreezeLoop(bool isFrozen);
    /// What they keep between runs.
    static Preferences& Store();
};

/// A simulated download of a file or folder at the configured bandwidth. The result appears only when complete.
class Transfer {
public:
    enum class State : uint8_t { Running, Done, Refused, Full };
    Transfer(std::filesystem::path from, std::filesystem::path to);

    State Advance(float seconds);
    void Cancel();
    uint64_t Size() const { return m_Size; }
    uint64_t Copied() const { return m_Copied; }

private:
    std::filesystem::path Part() const { return m_To.string() + ".part"; }

    std::filesystem::path m_From, m_To;
    std::vector<std::filesystem::path> m_Files; ///< relative to m_From, the next one last; empty for the file itself
    std::ifstream m_In;
    std::ofstream m_Out;
    uint64_t m_Size = 0, m_Copied = 0;
    float m_Credit = 0; ///< bytes of bandwidth not yet used
};

/// The path below a root, or null when it leads out of it.
std::filesystem::path Below(const std::filesystem::path& root, std::string_view path);

}
