#include "engine/core/Object.h"
#include "engine/core/Error.h"
#include "engine/core/ReadableName.h"
#include "engine/core/Ref.h"
#include "engine/core/Type.h"
#include <cxxabi.h>

namespace engine {

LifeTable::Slot LifeTable::Slots[Size] = {{~0u, ~0u}};

namespace {

struct FreeSlots {
    std::mutex mutex;
    std::vector<uint32_t> slots;
    uint32_t used = 1;
};

FreeSlots& Free() {
    static FreeSlots& free = *new FreeSlots;   // statics that die last still close their slots
    return free;
}

}

uint32_t LifeTable::Open(const Object&) {
    FreeSlots& free = Free();
    std::lock_guard lock(free.mutex);
    uint32_t slot;
    if (!free.slots.empty()) {
        slot = free.slots.back();
        free.slots.pop_back();
    } else {
        if (free.used == Size) Raise("Too many objects are alive");
        slot = free.used++;
        Slots[slot].usable = 1;
    }
    Slots[slot].alive = Slots[slot].usable;
    return slot;
}

void LifeTable::Close(uint32_t slot) {
    FreeSlots& free = Free();
    std::lock_guard lock(free.mutex);
    Slots[slot].alive = 0;
    if (++Slots[slot].usable == 0) return;   // all generations spent: this place stays closed
    free.slots.push_back(slot);
}

std::string ReadableName(const std::type_info& type) {
    int status = 0;
    std::unique_ptr<char, decltype(&free)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), &free);
    return name ? name.get() : type.name();
}

void RaiseDeadReference(bool isEmpty, const std::type_info& type) {
    Raise((isEmpty ? "Nothing is referred to where a " : "The object referred to is gone, a ") + ReadableName(type)
          + (isEmpty ? " is needed" : ""));
}

void RaiseWrongCast(const Object& from, const std::type_info& to) {
    Raise("A " + ReadableName(typeid(from)) + " is no " + ReadableName(to));
}

}
