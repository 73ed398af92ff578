/*
 * A chained hash table kept in two vectors: entries hold the keys and values, buckets hold the
 * index of the first entry of a chain. A look-up masks the hash to find a bucket and follows
 * `next` from entry to entry. Inserting takes a slot from the free list or appends one, then puts
 * it at the head of its chain, while iteration ignores the chains and walks the entries in slot
 * order. Links are indices and not pointers, so they survive when the entries move to larger
 * memory.
 */
#pragma once
#include "engine/core/Error.h"

namespace engine {

// Both never return, so `Get` needs no return statement after its call.
[[noreturn]] void RaiseMissingKey(const std::string& key);
[[noreturn]] void RaiseDoubleKey(const std::string& key);

// Turns a key into text for error messages. Types without a usable conversion give "(object)", so
// that a map can have them as keys all the same.
template <class K>
std::string KeyText(const K& key) {
    if constexpr (std::is_convertible_v<K, std::string>)
        return key;
    else if constexpr (std::is_enum_v<K>)
        return std::to_string(int64_t(key));
    else if constexpr (std::is_arithmetic_v<K>)
        return std::to_string(key);
    else if constexpr (requires { std::string(key.Text()); })
        return std::string(key.Text());
    else
        return "(object)";
}

/// A hash map that iterates in insertion order (a new key reuses a removed key's slot), so runs are deterministic. It
/// may be modified during iteration. References to values are valid until the next insertion.
template <class K, class V>
class Map {
    // The hash is kept so that growing need not compute it again, and so that a chain compares
    // keys only where the whole hashes agree.
    struct Entry {
        K key{};
        V value{};
        size_t hash = 0;
        int next = -1; ///< next in the bucket, or in the free list
        bool isUsed = false;
    };

    // Holds an index and asks the map for its size at each step, so entries may move or vanish
    // during a loop. A key added meanwhile is visited only if its slot lies ahead of the index.
    template <class Owner, class Item>
    class Walker {
    public:
        Walker(Owner* map, size_t index) : m_Map(map), m_Index(index) { Skip(); }
        Item operator*() const {
            auto& entry = m_Map->m_Entries.at(m_Index);
            return {entry.key, entry.value};
        }
        Walker& operator++() {
            ++m_Index;
            Skip();
            return *this;
        }
        // At or beyond the end, since `Clear` may shrink the entries below the index during a
        // loop.
        bool operator==(std::default_sentinel_t) const { return m_Index >= m_Map->m_Entries.size(); }

    private:
        void Skip() {
            while (m_Index < m_Map->m_Entries.size() && !m_Map->m_Entries[m_Index].isUsed) ++m_Index;
        }
        Owner* m_Map;
        size_t m_Index;
    };

public:
    struct Item {
        const K& key;
        V& value;
    };
    struct ConstItem {
        const K& key;
        const V& value;
    };

    Map() = default;
    Map(std::initializer_list<std::pair<K, V>> items) {
        for (auto& [key, value] : items) Add(key, value);
    }

    int Count() const { return m_Count; }
    size_t size() const { return m_Count; }
    bool IsEmpty() const { return m_Count == 0; }
    bool Contains(const K& key) const { return Index(key) >= 0; }

    /// Null when the key is missing.
    V* Find(const K& key) {
        const int i = Index(key);
        return i < 0 ? nullptr : &m_Entries[i].value;
    }
    const V* Find(const K& key) const { return const_cast<Map&>(*this).Find(key); }
    /// Throws when the key is missing.
    V& Get(const K& key) {
        if (V* value = Find(key)) return *value;
        RaiseMissingKey(KeyText(key));
    }
    const V& Get(const K& key) const { return const_cast<Map&>(*this).Get(key); }
    V GetOr(const K& key, V missing) const {
        const V* value = Find(key);
        return value ? *value : missing;
    }

    /// Throws when the key is there already.
    V& Add(const K& key, V value) {
        if (Contains(key)) RaiseDoubleKey(KeyText(key));
        return Insert(key, std::move(value));
    }
    V& Set(const K& key, V value) {
        if (V* old = Find(key)) return *old = std::move(value);
        return Insert(key, std::move(value));
    }
    /// Adds a default value when the key is missing.
    V& operator[](const K& key) {
        if (V* old = Find(key)) return *old;
        return Insert(key, V{});
    }

    bool Remove(const K& key) {
        if (m_Count == 0) return false;
        const size_t hash = Hash(key);
        // `link` points at the number that leads to the current entry, in the bucket or in the
        // entry before it, so one write takes the entry out of either place.
        for (int* link = &m_Buckets[hash & (m_Buckets.size() - 1)]; *link >= 0; link = &m_Entries[*link].next) {
            Entry& entry = m_Entries[*link];
            if (entry.hash != hash || !(entry.key == key)) continue;
            const int index = *link;
            *link = entry.next;
            entry.isUsed = false;
            entry.next = m_Free;
            m_Free = index;
            --m_Count;
            [[maybe_unused]] const K oldKey = std::exchange(entry.key, K{}); // their destructors may re-enter the map
            [[maybe_unused]] const V oldValue = std::exchange(entry.value, V{});
            return true;
        }
        return false;
    }
    void Clear() {
        // The old entries die at the end of the method, when the map is already empty and
        // consistent, so their destructors may use it.
        auto old = std::exchange(m_Entries, {});
        m_Buckets.clear();
        m_Free = -1;
        m_Count = 0;
    }

    Walker<Map, Item> begin() { return {this, 0}; }
    Walker<const Map, ConstItem> begin() const { return {this, 0}; }
    std::default_sentinel_t end() const { return {}; }

private:
    static size_t Hash(const K& key) {
        // The bucket mask reads only the low bits, so the upper half of the product is folded onto
        // them.
        const uint64_t spread =
            std::hash<K>{}(key) * 0x9E3779B97F4A7C15ull; // spreads consecutive keys and aligned pointers
        return spread ^ spread >> 32;
    }
    int Index(const K& key) const {
        // An empty map may have no buckets, and the mask below needs at least one.
        if (m_Count == 0) return -1;
        const size_t hash = Hash(key);
        for (int i = m_Buckets[hash & (m_Buckets.size() - 1)]; i >= 0; i = m_Entries[i].next)
            if (m_Entries[i].hash == hash && m_Entries[i].key == key) return i;
        return -1;
    }
    V& Insert(K key, V value) { // by value: it may lie in the map, whose entries move
        // Keeps at least one bucket for each entry: with 8 buckets the ninth entry makes them 16.
        // It must come before the bucket is chosen, as the mask changes.
        if (m_Count + 1 > int(m_Buckets.size())) Grow();
        int index = m_Free;
        if (index >= 0)
            m_Free = m_Entries[index].next;
        else {
            index = int(m_Entries.size());
            m_Entries.emplace_back();
        }
        Entry& entry = m_Entries[index];
        entry.hash = Hash(key);
        entry.key = std::move(key);
        entry.value = std::move(value);
        entry.isUsed = true;
        int& bucket = m_Buckets[entry.hash & (m_Buckets.size() - 1)];
        entry.next = std::exchange(bucket, index);
        ++m_Count;
        return entry.value;
    }
    void Grow() {
        // Drops all chains and links the entries anew. They stay in their slots, so the iteration
        // order does not change.
        m_Buckets.assign(std::max<size_t>(8, m_Buckets.size() * 2), -1);
        for (size_t i = 0; i < m_Entries.size(); ++i) {
            // The `next` of an unused entry belongs to the free list and must be left alone.
            if (!m_Entries[i].isUsed) continue;
            int& bucket = m_Buckets[m_Entries[i].hash & (m_Buckets.size() - 1)];
            m_Entries[i].next = std::exchange(bucket, int(i));
        }
    }

    std::vector<Entry> m_Entries;
    std::vector<int> m_Buckets; ///< first entry of each bucket, a power of two of them
    // Head of the list of removed slots, the last removed first; -1 when there are none.
    int m_Free = -1;
    int m_Count = 0;
};

}
