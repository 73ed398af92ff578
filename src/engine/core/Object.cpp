#include "engine/core/Object.h"
#include "engine/core/Error.h"
#include "engine/core/ObjectMemory.h"
#include "engine/core/ReadableName.h"
#include "engine/core/Ref.h"
#include "engine/core/Type.h"
#include <cxxabi.h>
#include <sys/mman.h>

namespace engine {

LifeTable::Slot LifeTable::Slots[Size];

namespace {

constexpr size_t Largest = 1024;   ///< bytes; larger objects are too few to keep memory for
constexpr size_t Block = 16 << 10; ///< bytes taken at once: what is made together lies together

/// Every frame reads objects all over memory, and the processor remembers the addresses of few pages: so they are
/// large.
constexpr size_t Page = 2 << 20;

void AskForLargePages(void* memory, size_t size) {
    const auto first = (reinterpret_cast<uintptr_t>(memory) + Page - 1) / Page * Page;
    const auto end = (reinterpret_cast<uintptr_t>(memory) + size) / Page * Page;
#ifdef MADV_HUGEPAGE
    if (first < end) madvise(reinterpret_cast<void*>(first), end - first, MADV_HUGEPAGE);
#endif
}

/// The system would soon make the page whole again, and with it the memory that was given back.
void KeepPageSmall([[maybe_unused]] char* page) {
#ifdef MADV_NOHUGEPAGE
    madvise(page, Page, MADV_NOHUGEPAGE);
#endif
}

/// Memory for objects of one size at a time.
class Blocks {
public:
    char* Take() {
        const std::lock_guard lock(m_Mutex);
        if (m_Free.empty()) {
            char* const page = static_cast<char*>(::operator new(Page, std::align_val_t(Page)));
            for (size_t at = Page; at > 0; at -= Block) m_Free.push_back(page + at - Block);
        }
        char* const taken = m_Free.back();
        m_Free.pop_back();
        AskForLargePages(PageOf(taken), Page);
        return taken;
    }

    /// Their memory goes back to the system until they are used again.
    void GiveBack(const std::vector<char*>& blocks) {
        const std::lock_guard lock(m_Mutex);
        for (char* block : blocks) {
            KeepPageSmall(PageOf(block));
            madvise(block, Block, MADV_DONTNEED);
        }
        m_Free.insert(m_Free.end(), blocks.begin(), blocks.end());
        std::ranges::sort(m_Free, std::greater()); // what is made together lies together
    }

private:
    static char* PageOf(char* block) { return block - reinterpret_cast<uintptr_t>(block) % Page; }

    std::mutex m_Mutex;
    std::vector<char*> m_Free;
};

/// Statics that die last still free their objects.
[[maybe_unused]] Blocks& AllBlocks() {
    static Blocks& blocks = *new Blocks;
    return blocks;
}

struct FreeSlots {
    FreeSlots() { AskForLargePages(LifeTable::Slots, sizeof LifeTable::Slots); }

    std::mutex mutex;
    std::vector<uint32_t> slots;
    uint32_t used = 1; ///< the first means nothing
};

FreeSlots& Free() {
    static FreeSlots& free = *new FreeSlots; // statics that die last still close their slots
    return free;
}

/// What a thread has at hand, so that making and freeing objects takes no lock. It has no destructor for the same
/// reason.
struct Stock {
    uint32_t count;
    std::array<uint32_t, 128> slots;
    std::array<void*, Largest / 16 + 1> memory; ///< by size in steps of 16 bytes; each free piece names the next
};
constinit thread_local Stock s_Stock{};

void Refill(Stock& stock) {
    FreeSlots& free = Free();
    std::lock_guard lock(free.mutex);
    while (stock.count < stock.slots.size() / 2) {
        uint32_t slot;
        if (!free.slots.empty()) {
            slot = free.slots.back();
            free.slots.pop_back();
        } else {
            if (free.used == LifeTable::Size) break;
            slot = free.used++;
            LifeTable::Slots[slot].usable = 1;
        }
        stock.slots[stock.count++] = slot;
    }
    if (!stock.count) Raise("Too many objects are alive");
}

void GiveBack(Stock& stock) {
    FreeSlots& free = Free();
    std::lock_guard lock(free.mutex);
    while (stock.count > stock.slots.size() / 2) free.slots.push_back(stock.slots[--stock.count]);
}

}

uint32_t LifeTable::Open(const Object&) {
    Stock& stock = s_Stock;
    if (!stock.count) Refill(stock);
    const uint32_t slot = stock.slots[--stock.count];
    Slots[slot].alive = Slots[slot].usable;
    return slot;
}

void LifeTable::Close(uint32_t slot) {
    Slots[slot].alive = 0;
    if (++Slots[slot].usable == 0) return; // all generations used: the slot is retired
    Stock& stock = s_Stock;
    if (stock.count == stock.slots.size()) GiveBack(stock);
    stock.slots[stock.count++] = slot;
}

#if __has_feature(address_sanitizer) // it needs to see each allocation
void* Object::operator new(size_t size) { return ::operator new(size); }
void Object::operator delete(void* memory, size_t) { ::operator delete(memory); }
void FreeObjectMemory() {}
#else
void* Object::operator new(size_t size) {
    const size_t step = (size + 15) / 16;
    if (step >= s_Stock.memory.size()) return ::operator new(size);
    void*& first = s_Stock.memory[step];
    if (!first) {
        size = step * 16;
        char* const block = AllBlocks().Take();
        for (size_t at = Block / size * size; at > 0; at -= size)
            *reinterpret_cast<void**>(block + at - size) = std::exchange(first, block + at - size);
    }
    return std::exchange(first, *static_cast<void**>(first));
}

void Object::operator delete(void* memory, size_t size) {
    const size_t step = (size + 15) / 16;
    if (step >= s_Stock.memory.size()) return ::operator delete(memory);
    *static_cast<void**>(memory) = std::exchange(s_Stock.memory[step], memory);
}

void FreeObjectMemory() {
    const auto blockOf = [](void* piece) {
        return static_cast<char*>(piece) - reinterpret_cast<uintptr_t>(piece) % Block;
    };
    std::vector<char*> idle;
    std::unordered_map<char*, size_t> free; // pieces of each block
    for (size_t step = 1; step < s_Stock.memory.size(); ++step) {
        void*& first = s_Stock.memory[step];
        const size_t all = Block / (step * 16);
        free.clear();
        for (void* piece = first; piece; piece = *static_cast<void**>(piece)) ++free[blockOf(piece)];
        for (void** link = &first; *link;)
            if (free[blockOf(*link)] == all)
                *link = *static_cast<void**>(*link);
            else
                link = static_cast<void**>(*link);
        for (const auto& [block, count] : free)
            if (count == all) idle.push_back(block);
    }
    AllBlocks().GiveBack(idle);
}
#endif

std::string ReadableName(const std::type_info& type) {
    int status = 0;
    std::unique_ptr<char, decltype(&free)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), &free);
    return name ? name.get() : type.name();
}

void RaiseDeadReference(bool isEmpty, const std::type_info& type) {
    Raise((isEmpty ? "Nothing is referred to where a " : "The object referred to is gone, a ") + ReadableName(type) +
          (isEmpty ? " is needed" : ""));
}

void RaiseWrongCast(const Object& from, const std::type_info& to) {
    Raise("A " + ReadableName(typeid(from)) + " is no " + ReadableName(to));
}

}
