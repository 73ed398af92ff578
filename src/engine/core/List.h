/*
 * Wraps a vector so that access by index or iterator is checked and throws when out of range.
 * Iterators hold the list and an index instead of a pointer, and each dereference goes back
 * through the checked operator of the list. Bools are stored as chars, so access casts the stored
 * item back to the element type. Pointers, references and spans handed out point straight into the
 * storage and last only until it moves.
 */
#pragma once
#include "engine/core/Error.h"

namespace engine {

// Does not return, so code behind a check runs only with a valid index.
[[noreturn]] void RaiseIndex(size_t index, size_t count);

/// A dynamic array with bounds checks, also in iterators: a list that shrinks during iteration throws instead of
/// reading past its end. `Span()` gives unchecked access for tight loops.
template <class T>
class List {
    using Storage = std::vector<std::conditional_t<std::is_same_v<T, bool>, char, T>>; // no bit-packed bools
    using Stored = typename Storage::value_type;

    // Stays usable when the list reallocates, since it holds no address of an item. After an
    // insertion or removal before its place it stands on a different item.
    template <class Owner, class Value>
    class Walker {
    public:
        using iterator_category = std::random_access_iterator_tag;
        using value_type = T;
        using difference_type = std::ptrdiff_t;
        using pointer = Value*;
        using reference = Value&;

        Walker() = default;
        Walker(Owner* list, size_t index) : m_List(list), m_Index(index) {}
        // Lets a mutable iterator be passed or compared where a constant one is expected.
        operator Walker<const Owner, const Value>() const { return {m_List, m_Index}; }

        reference operator*() const { return (*m_List)[m_Index]; }
        pointer operator->() const { return &(*m_List)[m_Index]; }
        // A negative `n` works through unsigned wrap-around. A place before the first item becomes
        // a huge index, which the list refuses.
        reference operator[](difference_type n) const { return (*m_List)[m_Index + n]; }
        Walker& operator++() {
            ++m_Index;
            return *this;
        }
        Walker& operator--() {
            // Stepping back from 0 wraps to the largest index without complaint; only a
            // dereference throws.
            --m_Index;
            return *this;
        }
        Walker operator++(int) {
            Walker old = *this;
            ++m_Index;
            return old;
        }
        Walker operator--(int) {
            Walker old = *this;
            --m_Index;
            return old;
        }
        Walker& operator+=(difference_type n) {
            m_Index += n;
            return *this;
        }
        Walker& operator-=(difference_type n) {
            m_Index -= n;
            return *this;
        }
        friend Walker operator+(Walker w, difference_type n) { return w += n; }
        friend Walker operator+(difference_type n, Walker w) { return w += n; }
        friend Walker operator-(Walker w, difference_type n) { return w -= n; }
        friend difference_type operator-(const Walker& a, const Walker& b) {
            // Wraps and is then read as signed: 2 - 5 gives -3.
            return difference_type(a.m_Index - b.m_Index);
        }
        // Compares places only, so both iterators must belong to the same list.
        friend bool operator==(const Walker& a, const Walker& b) { return a.m_Index == b.m_Index; }
        friend auto operator<=>(const Walker& a, const Walker& b) { return a.m_Index <=> b.m_Index; }

        size_t Index() const { return m_Index; }

    private:
        Owner* m_List = nullptr;
        size_t m_Index = 0;
    };

public:
    using value_type = T;
    using iterator = Walker<List, T>;
    using const_iterator = Walker<const List, const T>;

    List() = default;
    List(std::initializer_list<T> items) : m_Items(items.begin(), items.end()) {}
    explicit List(size_t count, const T& value = {}) : m_Items(count, Stored(value)) {}
    // The constraint keeps two integers away from here: List<int>(3, 7) takes the constructor
    // above and makes three sevens.
    template <std::input_iterator I>
    List(I first, I last) : m_Items(first, last) {}

    int Count() const { return int(m_Items.size()); }
    bool IsEmpty() const { return m_Items.empty(); }

    // A negative int turns into a huge `size_t`, so one comparison covers both ends.
    T& operator[](size_t index) {
        if (index >= m_Items.size()) [[unlikely]]
            RaiseIndex(index, m_Items.size());
        return reinterpret_cast<T&>(m_Items[index]);
    }
    const T& operator[](size_t index) const { return const_cast<List&>(*this)[index]; }
    T& First() { return (*this)[0]; }
    const T& First() const { return (*this)[0]; }
    // On an empty list the index wraps to the largest value, so this throws.
    T& Last() { return (*this)[m_Items.size() - 1]; }
    const T& Last() const { return (*this)[m_Items.size() - 1]; }

    // Takes the item by value, so adding an item of this same list works even when the storage
    // moves. The returned reference lasts until the next reallocation.
    T& Add(T item) {
        m_Items.push_back(std::move(item));
        return reinterpret_cast<T&>(m_Items.back());
    }
    /// False when an equal item is there already.
    bool AddUnique(const T& item) {
        if (Contains(item)) return false;
        m_Items.push_back(item);
        return true;
    }
    template <class Range>
    void AddRange(const Range& items) {
        // Adding [1, 2] to itself fixes the count at 2. `Reserve` then moves the items before the
        // loop, so no `push_back` reallocates while `item` refers into this list.
        const size_t count = std::size(items); // the range may be this list
        Reserve(Count() + int(count));
        size_t taken = 0;
        for (const auto& item : items) {
            if (taken++ == count) break;
            m_Items.push_back(item);
        }
    }
    void Insert(size_t index, T item) {
        // An index equal to the count is allowed and appends.
        if (index > m_Items.size()) RaiseIndex(index, m_Items.size());
        m_Items.insert(m_Items.begin() + index, std::move(item));
    }

    /// Removes the first equal item; false when there is none.
    bool Remove(const T& item) {
        const int index = IndexOf(item);
        if (index < 0) return false;
        RemoveAt(index);
        return true;
    }
    void RemoveAt(size_t index) {
        if (index >= m_Items.size()) RaiseIndex(index, m_Items.size());
        m_Items.erase(m_Items.begin() + index);
    }
    template <class Test>
    int RemoveAll(Test test) {
        // The test gets items as stored, so for a list of bools it receives chars.
        return int(std::erase_if(m_Items, test));
    }
    T TakeLast() {
        // `Last` throws on an empty list, so `pop_back` is never reached without an item.
        T item = std::move(Last());
        m_Items.pop_back();
        return item;
    }
    void Clear() { m_Items.clear(); }
    void Resize(size_t count) { m_Items.resize(count); }
    void Reserve(int count) {
        // At least doubles, so that many small `AddRange` calls do not reallocate each time: at
        // capacity 8, asking for 9 gives 16 and asking for 40 gives 40.
        if (size_t(count) > m_Items.capacity()) m_Items.reserve(std::max(size_t(count), m_Items.capacity() * 2));
    }

    /// -1 when absent.
    int IndexOf(const T& item) const {
        for (size_t i = 0; i < m_Items.size(); ++i)
            if (reinterpret_cast<const T&>(m_Items[i]) == item) return int(i);
        return -1;
    }
    bool Contains(const T& item) const { return IndexOf(item) >= 0; }
    /// The first item that passes the test, or null.
    template <class Test>
    T* Find(Test test) {
        for (size_t i = 0; i < m_Items.size(); ++i)
            if (test((*this)[i])) return &(*this)[i];
        return nullptr;
    }
    template <class Test>
    const T* Find(Test test) const {
        // Shares the search above, so the test receives a mutable reference even here and must not
        // change the item.
        return const_cast<List&>(*this).Find(test);
    }

    std::span<T> Span() { return {reinterpret_cast<T*>(m_Items.data()), m_Items.size()}; }
    std::span<const T> Span() const { return {reinterpret_cast<const T*>(m_Items.data()), m_Items.size()}; }
    operator std::span<T>() { return Span(); }
    operator std::span<const T>() const { return Span(); }

    iterator begin() { return {this, 0}; }
    // A range loop asks for this once: items added meanwhile are not visited, and after a removal
    // the old end makes the loop throw.
    iterator end() { return {this, m_Items.size()}; }
    const_iterator begin() const { return {this, 0}; }
    const_iterator end() const { return {this, m_Items.size()}; }
    size_t size() const { return m_Items.size(); }

    friend bool operator==(const List& a, const List& b) { return a.m_Items == b.m_Items; }

private:
    Storage m_Items;
};

}
