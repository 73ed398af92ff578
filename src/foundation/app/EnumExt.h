/*
 * Lets a range-based for loop run over the values of a described enumeration, optionally without
 * some of them. GetEnums pairs the type's value table with the excludes, and the walker steps
 * through that table by index until the sentinel says that all entries are used up.
 */
#pragma once
#include "engine/core/Value.h"

namespace App {

/// The values of a described enumeration, one after the other: non-negative ones ascending, then negative ones.
/// Each iteration reads `Excludes` again.
template <class T, class Excludes = std::nullptr_t>
class EnumValues {
public:
    EnumValues(const engine::EnumType& type, Excludes excludes)
        : m_Type(type), m_Excludes(std::forward<Excludes>(excludes)) {}

    // Refers to the range it came from, so it must not outlive it.
    class Walker {
    public:
        explicit Walker(const EnumValues& values) : m_Values(values) {
            for (const auto& value : values.m_Type.values) m_Negative += value.number < 0;
            Skip();
        }
        T operator*() const {
            const auto& all = m_Values.m_Type.values;
            // Starts behind the negative entries and wraps round to them. With the table -2, -1,
            // 0, 5, m_Negative is 2 and the steps read the indices 2, 3, 0, 1, which gives 0, 5,
            // -2, -1. This needs a table sorted in ascending order.
            return T(all[(m_Negative + m_Step) % all.size()].number);
        }
        Walker& operator++() {
            ++m_Step;
            Skip();
            return *this;
        }
        bool operator==(std::default_sentinel_t) const { return m_Step >= m_Values.m_Type.values.size(); }

    private:
        // Runs at construction too, so that the first value is not an excluded one either. The end
        // is tested before the value is read, as an empty table would otherwise mean a division by
        // zero.
        void Skip() {
            if constexpr (!std::is_null_pointer_v<Excludes>)
                while (*this != std::default_sentinel && m_Values.m_Excludes.Contains(**this)) ++m_Step;
        }
        const EnumValues& m_Values;
        size_t m_Negative = 0, m_Step = 0;
    };
    Walker begin() const { return Walker(*this); }
    std::default_sentinel_t end() const { return {}; }

private:
    const engine::EnumType& m_Type;
    Excludes m_Excludes; ///< the caller's own list, or a fixed one
};

struct EnumExt {
    template <class T>
    static EnumValues<T> GetEnums() {
        return {engine::EnumTypeOf<T>(), nullptr};
    }
    // Keeps only a reference: the list has to live as long as the range.
    template <class T>
    static EnumValues<T, const engine::List<T>&> GetEnums(const engine::List<T>& excludes) {
        return {engine::EnumTypeOf<T>(), excludes};
    }
    // A temporary list is moved into the range and lives as long as it does.
    template <class T>
    static EnumValues<T, engine::List<T>> GetEnums(engine::List<T>&& excludes) {
        return {engine::EnumTypeOf<T>(), std::move(excludes)};
    }
    template <class T>
    static EnumValues<T> GetEnums(const engine::EnumType& enumType) {
        return {enumType, nullptr};
    }
};

}
