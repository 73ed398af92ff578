#pragma once
#include "engine/core/Ref.h"

namespace engine {

/// A callback bound to an owner. Two are equal when owner and function are the same (for a lambda: the same source
/// location), so that they can be removed again.
template <class... Args>
class Listener {
public:
    Listener() = default;
    template <class T, class C, class... Taken>
    Listener(T* owner, void (C::*function)(Taken...))
        : m_Owner(owner), m_IsOwned(true), m_Target(static_cast<C*>(owner)) {
        static_assert(sizeof(function) == sizeof(m_Function) && sizeof...(Taken) <= sizeof...(Args));
        std::memcpy(&m_Function, &function, sizeof(function));
        m_Invoke = [](const Listener& self, Args... args) {
            void (C::*function)(Taken...);
            std::memcpy(&function, &self.m_Function, sizeof(function));
            CallFirst<sizeof...(Taken)>(
                [&](auto&&... taken) {
                    (static_cast<C*>(self.m_Target)->*function)(std::forward<decltype(taken)>(taken)...);
                },
                std::forward<Args>(args)...);
        };
    }
    template <class T, class F>
        requires std::is_invocable_v<F&, Args...>
    Listener(T* owner, F function) : Listener(std::move(function)) {
        m_Owner = owner;
        m_IsOwned = true;
    }
    template <class F>
        requires(std::is_invocable_v<F&, Args...> && !std::is_same_v<std::decay_t<F>, Listener>)
    Listener(F function) {
        if constexpr (std::is_pointer_v<F>) m_Function[0] = reinterpret_cast<uintptr_t>(function);
        m_Kept = std::make_shared<F>(std::move(function));
        m_Target = m_Kept.get();
        m_Invoke = [](const Listener& self, Args... args) {
            (*static_cast<F*>(self.m_Target))(std::forward<Args>(args)...);
        };
    }

    /// The listener may be removed, replaced or moved during the call.
    [[gnu::always_inline]] void operator()(Args... args) const {
        if (!m_Invoke) return;
        if (!m_Kept) return m_Invoke(*this, std::forward<Args>(args)...); // reads all it needs before it calls
        const std::shared_ptr<void> kept = m_Kept;
        m_Invoke(*this, std::forward<Args>(args)...);
    }
    explicit operator bool() const { return m_Invoke && (!m_IsOwned || m_Owner); }
    const Ref<Object>& Owner() const { return m_Owner; }
    /// Its owner was destroyed.
    bool IsOrphan() const { return m_IsOwned && !m_Owner; }

    friend bool operator==(const Listener& a, const Listener& b) {
        return a.m_Owner == b.m_Owner && a.m_Invoke == b.m_Invoke && a.m_Function == b.m_Function;
    }

private:
    template <size_t N, class F, class... All>
    static void CallFirst(F&& call, All&&... all) {
        [&]<size_t... I>(std::index_sequence<I...>) {
            auto values = std::forward_as_tuple(std::forward<All>(all)...);
            call(std::get<I>(std::move(values))...);
        }(std::make_index_sequence<N>());
    }

    Ref<Object> m_Owner;
    bool m_IsOwned = false;
    void* m_Target = nullptr;
    void (*m_Invoke)(const Listener&, Args...) = nullptr;
    std::array<uintptr_t, 2> m_Function{};
    std::shared_ptr<void> m_Kept; ///< a lambda with its captures
};

/// Calls its listeners in the order added. A listener lives as long as its owner. Adding, removing and destroying are
/// allowed during dispatch: each entry is called at most once, and a new one waits for the next dispatch. Exceptions
/// propagate to the caller.
template <class... Args>
class Event {
public:
    using Handler = Listener<Args...>;

    void Add(Handler listener) { m_Entries.push_back({std::move(listener)}); }
    template <class T, class F>
    void Add(T* owner, F function) {
        Add(Handler(owner, function));
    }
    template <class T, class F>
    bool AddUnique(T* owner, F function) {
        Handler listener(owner, function);
        if (Find(listener) >= 0) return false;
        Add(std::move(listener));
        return true;
    }
    /// Removes the first equal one.
    bool Remove(const Handler& listener) {
        const int index = Find(listener);
        if (index < 0) return false;
        Drop(size_t(index));
        return true;
    }
    template <class T, class F>
    bool Remove(T* owner, F function) {
        return Remove(Handler(owner, function));
    }
    void RemoveAll(const Object* owner) {
        RemoveWhere([&](const Handler& l) { return l.Owner() == owner; });
    }
    void Clear() {
        RemoveWhere([](const Handler&) { return true; });
    }
    template <class Test>
    void RemoveWhere(Test test) {
        for (size_t i = m_Entries.size(); i-- > 0;)
            if (!m_Entries[i].isGone && test(m_Entries[i].listener)) Drop(i);
    }

    int Count() const {
        int count = 0;
        for (const Entry& entry : m_Entries) count += !entry.isGone && !entry.listener.IsOrphan();
        return count;
    }
    bool IsEmpty() const { return Count() == 0; }

    void Raise(Args... args) {
        const Pass pass(*this);
        for (size_t i = 0, count = m_Entries.size(); i < count; ++i) Call(i, args...);
    }
    void RaiseReverse(Args... args) {
        const Pass pass(*this);
        for (size_t i = m_Entries.size(); i-- > 0;) Call(i, args...);
    }

private:
    struct Entry {
        Handler listener;
        bool isGone = false;
    };
    /// Entries keep their indices until the outermost dispatch ends.
    struct Pass {
        Event& event;
        explicit Pass(Event& e) : event(e) { ++event.m_Depth; }
        ~Pass() {
            if (--event.m_Depth || !event.m_HasGone) return;
            std::erase_if(event.m_Entries, [](const Entry& entry) { return entry.isGone; });
            event.m_HasGone = false;
        }
    };

    void Call(size_t i, Args&... args) {
        Entry& entry = m_Entries[i];
        if (entry.isGone) return;
        if (entry.listener.IsOrphan()) {
            entry.isGone = m_HasGone = true;
            return;
        }
        entry.listener(args...);
    }
    int Find(const Handler& listener) const {
        for (size_t i = 0; i < m_Entries.size(); ++i)
            if (!m_Entries[i].isGone && m_Entries[i].listener == listener) return int(i);
        return -1;
    }
    void Drop(size_t i) {
        if (m_Depth)
            m_Entries[i].isGone = m_HasGone = true;
        else
            m_Entries.erase(m_Entries.begin() + i);
    }

    std::vector<Entry> m_Entries;
    int m_Depth = 0;
    bool m_HasGone = false;
};

}
