#pragma once

namespace engine {

class Type;
template <class T>
class TypeBuilder;
class Object;

/// The slots behind weak references: one for each object that has been referenced and not yet freed.
struct LifeTable {
    struct Slot {
        uint32_t usable; ///< generation whose operations may be called
        uint32_t alive;  ///< the same while the object is alive, 0 from the moment it is destroyed
    };
    static constexpr uint32_t Size = 1u << 22;
    static Slot Slots[Size]; ///< slot 0 is reserved for null references

    static uint32_t Open(const Object& object);
    static void Close(uint32_t slot);
};

/// The base of everything that references, messages and screens carry: scene objects, components, assets, records. Cast
/// a reference with `As`.
class Object {
public:
    Object() = default;
    Object(const Object&) {}
    Object& operator=(const Object&) { return *this; }
    virtual ~Object() {
        if (m_Slot) LifeTable::Close(m_Slot);
    }
    // Objects come from free lists: hundreds are created and destroyed in a frame.
    static void* operator new(size_t size);
    static void operator delete(void* memory, size_t size);

    using EngineSuper = void;
    using EngineSelf = Object;
    static const Type& StaticType();
    static void EngineDescribe(TypeBuilder<Object>& type);
    /// The described type, or that of the nearest described base class.
    virtual const Type& DescribedType() const { return StaticType(); }

    /// The pool generation, which `LifeRef` compares.
    uint32_t Life() const { return m_Life; }
    /// Advances the generation; called when an object returns to its pool.
    void EndLife() { ++m_Life; }

protected:
    /// References test false from now on. Calls still work until the memory is released.
    void MarkDestroyed() { LifeTable::Slots[Slot()].alive = 0; }
    bool IsMarkedDestroyed() const { return m_Slot && !LifeTable::Slots[m_Slot].alive; }

private:
    template <class T>
    friend class Ref;
    uint32_t Slot() const { return m_Slot ? m_Slot : m_Slot = LifeTable::Open(*this); }

    mutable uint32_t m_Slot = 0;
    uint32_t m_Life = 0;
};

}
