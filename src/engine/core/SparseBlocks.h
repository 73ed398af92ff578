#pragma once
#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace engine {

/// While one lives, blocks above 30 KB come from the system itself: they take no more than the pages that are used, and
/// leave no holes in the heap. For loading, as a software rasteriser takes such blocks in every frame. Main thread
/// only.
class SparseBlocks {
public:
    SparseBlocks() {
        if (!s_Count++) SetThreshold(30 << 10);
    }
    ~SparseBlocks() {
        if (!--s_Count) SetThreshold(Usual);
    }
    SparseBlocks(const SparseBlocks&) = delete;
    SparseBlocks& operator=(const SparseBlocks&) = delete;

    static constexpr int Usual = 256 << 10; ///< bytes
    static void SetThreshold([[maybe_unused]] int bytes) {
#ifdef __GLIBC__
        mallopt(M_MMAP_THRESHOLD, bytes);
#endif
    }

private:
    static inline int s_Count = 0;
};

}
