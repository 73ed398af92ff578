#pragma once
#include "engine/render/Device.h"

#include <condition_variable>

namespace engine {

/// A software rasteriser compiles a program when it first draws, a tenth of a second on one core, and stores the
/// result. These threads draw with a new scene's programs before the main thread does, which then finds them stored.
/// They have contexts of their own and share nothing with it.
class CompileThreads {
public:
    /// Not with a GPU, whose driver compiles when a program is linked.
    static bool AreUseful();

    CompileThreads();
    ~CompileThreads(); ///< waits for the programs under way
    /// Has one of them draw what the main thread will draw later.
    void Add(const Draw& draw);

private:
    struct Sampler {
        std::string name;
        int unit, mips;
        uint32_t target, format;
        std::array<int, 3> size;
        std::array<int, 6> settings;
    };
    /// All that the driver compiles for.
    struct Look {
        uint32_t program; ///< the main thread's
        const VertexLayout* layout;
        RenderState state;
        bool isShadow;
        std::vector<std::byte> binary;
        uint32_t binaryFormat;
        std::vector<Sampler> samplers;
    };
    class Drawer;
    void Work();

    std::mutex m_Mutex;
    std::condition_variable m_HasMore;
    std::deque<Look> m_Looks;
    size_t m_Next = 0;
    bool m_IsOver = false;
    std::array<std::thread, 3> m_Threads;
};

}
