#pragma once

namespace engine {

/// Components updated once a frame in registration order. One added during the pass is still called, one removed is
/// not. Each stores its index in a field `m_Place`.
template <class T>
class UpdateList {
public:
    static void Add(T& item) {
        item.m_Place = s_Items.size();
        s_Items.push_back(&item);
    }
    static void Remove(T& item) { s_Items[item.m_Place] = nullptr; }

    template <class Call>
    static void Each(Call call) {
        for (size_t i = 0; i < s_Items.size(); ++i)
            if (T* item = s_Items[i]; item && !item->IsMarkedDestroyed())
                Guarded(item, "animation", [&] { call(*item); });
        size_t kept = 0;
        for (T* item : s_Items)
            if (item) s_Items[item->m_Place = kept++] = item;
        s_Items.resize(kept);
    }

private:
    static inline std::vector<T*> s_Items;
};

}
