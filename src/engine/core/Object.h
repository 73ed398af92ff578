#pragma once

namespace engine {

class Type;
template <class T>
class TypeBuilder;
class Object;

/// The places that references look at: one for each object that was ever referred to and still has memory.
struct LifeTable {
    struct Slot {
        uint32_t usable; ///< generation whose operations may be called
        uint32_t alive;  ///< the same while the object is alive, 0 from the moment it is destroyed
    };
    static constexpr uint32_t Size = 1u << 22;
    static Slot Slots[Size]; ///< place 0 stays closed: it is that of empty references

    static uint32_t Open(const Object& object);
    static void Close(uint32_t slot);
};

/// The root of everything that references, messages and screens carry: scene objects, components, assets, records.
/// Ask a reference to it for any class or interface with `As`.
class Object {
public:
    Object() = default;
    Object(const Object&) {}
    Object& operator=(const Object&) { return *this; }
    virtual ~Object() {
        if (m_Slot) LifeTable::Close(m_Slot);
    }
    // Memory of objects goes round: hundreds come and go in a frame.
    static void* operator new(size_t size);
    static void operator delete(void* memory, size_t size);

    using EngineSuper = void;
    using EngineSelf = Object;
    static const Type& StaticType();
    static void EngineDescribe(TypeBuilder<Object>& type);
    /// The described type; classes that state none answer that of their nearest described base.
    virtual const Type& DescribedType() const { return StaticType(); }

    /// Which life a pooled object is in: `LifeRef` compares it.
    uint32_t Life() const { return m_Life; }
    /// Ends this life and begins the next: called when an object goes back to its pool.
    void EndLife() { ++m_Life; }

protected:
    /// From now on references test false. Operations still answer until the memory is released.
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
