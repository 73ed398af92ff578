#pragma once
#include "engine/core/Object.h"

namespace engine {

[[noreturn]] void RaiseDeadReference(bool isEmpty, const std::type_info& type);
[[noreturn]] void RaiseWrongCast(const Object& from, const std::type_info& to);

/// A weak reference to anything the engine can destroy, through its class or an interface. It tests false when empty
/// and once its target is destroyed; dereferencing it then throws, except that a target destroyed in this frame stays
/// usable until the frame ends.
template <class T>
class Ref {
public:
    constexpr Ref() = default;
    constexpr Ref(std::nullptr_t) {}
    Ref(T* target) {
        if (!target) return;
        const Object* object;
        if constexpr (std::is_base_of_v<Object, T>)
            object = target;
        else
            object = dynamic_cast<const Object*>(target); // an interface: its class derives from Object
        m_Target = target;
        m_Slot = object->Slot();
        m_Generation = LifeTable::Slots[m_Slot].usable;
    }
    template <class U>
        requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>)
    Ref(const Ref<U>& other) : m_Slot(other.m_Slot), m_Generation(other.m_Generation) {
        // Casting to a virtual or interface base may read the object, so a dead reference keeps only its identity.
        m_Target = other.Answering();
    }

    explicit operator bool() const { return m_Target && LifeTable::Slots[m_Slot].alive == m_Generation; }
    T* operator->() const { return &Check(); }
    T& operator*() const { return Check(); }

    /// The live target, or null. Do not store the pointer.
    T* Get() const { return *this ? m_Target : nullptr; }
    /// Like `Get`, but includes a target destroyed in this frame.
    T* Answering() const { return m_Target && LifeTable::Slots[m_Slot].usable == m_Generation ? m_Target : nullptr; }
    /// True only when it was never assigned; a reference to a destroyed target is not empty.
    bool IsEmpty() const { return m_Generation == 0; }

    /// The same object as another class or interface; empty when it is none, or when it is no longer alive.
    template <class U>
    Ref<U> As() const {
        if (!*this) return {};
        U* other = dynamic_cast<U*>(m_Target);
        return other ? Ref<U>(other, m_Slot, m_Generation) : Ref<U>();
    }
    template <class U>
    bool Is() const {
        return bool(As<U>());
    }
    /// Like `As`, but throws on failure.
    template <class U>
    Ref<U> Cast() const {
        T& target = Check();
        if (U* other = dynamic_cast<U*>(&target)) return Ref<U>(other, m_Slot, m_Generation);
        RaiseWrongCast(dynamic_cast<const Object&>(target), typeid(U));
    }

    /// Compares identity: a destroyed target equals only itself. Both empty and destroyed references equal nullptr.
    template <class U>
    friend bool operator==(const Ref& a, const Ref<U>& b) {
        return a.m_Slot == b.m_Slot && a.m_Generation == b.m_Generation;
    }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }
    friend bool operator==(const Ref& a, const T* b) { return b ? a == Ref(const_cast<T*>(b)) : !a; }

    size_t Hash() const { return size_t(m_Generation) << 32 | m_Slot; }

private:
    template <class U>
    friend class Ref;
    Ref(T* target, uint32_t slot, uint32_t generation) : m_Target(target), m_Slot(slot), m_Generation(generation) {}

    T& Check() const {
        if (LifeTable::Slots[m_Slot].usable != m_Generation || !m_Target) [[unlikely]]
            RaiseDeadReference(m_Generation == 0, typeid(T));
        return *m_Target;
    }

    T* m_Target = nullptr;
    uint32_t m_Slot = 0;
    uint32_t m_Generation = 0;
};

/// A reference to one generation of a pooled object: once the object has returned to its pool it tests false, and
/// dereferencing it throws.
template <class T>
class LifeRef {
public:
    LifeRef() = default;
    LifeRef(Ref<T> target) : m_Target(target), m_Life(target ? target->Life() : 0) {}
    LifeRef(T* target) : LifeRef(Ref<T>(target)) {}

    explicit operator bool() const { return m_Target && m_Target->Life() == m_Life; }
    Ref<T> Get() const { return *this ? m_Target : Ref<T>(); }
    T* operator->() const { return &**this; }
    T& operator*() const {
        T& target = *m_Target;
        if (target.Life() != m_Life) [[unlikely]]
            RaiseDeadReference(false, typeid(T));
        return target;
    }

private:
    Ref<T> m_Target;
    uint32_t m_Life = 0;
};

}

template <class T>
struct std::hash<engine::Ref<T>> {
    size_t operator()(const engine::Ref<T>& ref) const noexcept { return ref.Hash(); }
};
