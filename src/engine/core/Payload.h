#pragma once
#include "engine/core/Ref.h"
#include "engine/core/TimeSpan.h"

namespace engine {

/// A variant for message senders and data and for screen contexts: empty, a bool, int, float, string, time span,
/// enumeration value or object. Receivers ask for the exact type; nothing is converted.
class Payload {
public:
    Payload() = default;
    Payload(std::nullptr_t) {}
    template <class T>
        requires std::is_enum_v<T>
    Payload(T value) : m_Kind(KindOf<T>()), m_Number(int64_t(value)) {}
    template <class T>
        requires(std::is_same_v<T, bool> || std::is_same_v<T, int>)
    Payload(T value) : m_Kind(KindOf<T>()), m_Number(value) {}
    template <class T>
        requires std::is_same_v<T, float>
    Payload(T value) : m_Kind(KindOf<T>()), m_Number(std::bit_cast<int32_t>(value)) {}
    Payload(TimeSpan value) : m_Kind(KindOf<TimeSpan>()), m_Number(value.ticks) {}
    Payload(std::string text)
        : m_Kind(KindOf<std::string>()), m_Kept(std::make_shared<const std::string>(std::move(text))) {}
    Payload(const char* text) : Payload(std::string(text)) {}
    template <class T>
        requires std::is_convertible_v<T*, const Object*>
    Payload(const Ref<T>& object) : m_Kind(object.IsEmpty() ? nullptr : KindOf<Object>()), m_Object(object) {}
    template <class T>
        requires std::is_convertible_v<T*, const Object*>
    Payload(T* object) : Payload(Ref<T>(object)) {}
    /// Shares ownership of the object, as screen contexts need.
    template <class T>
        requires std::is_convertible_v<T*, const Object*>
    Payload(const std::shared_ptr<T>& object) : Payload(Ref<T>(object.get())) {
        m_Kept = object;
    }

    bool IsNothing() const { return m_Kind == nullptr; }
    /// For values the exact type; for objects their class or an interface, and only while they are alive.
    template <class T>
    bool Is() const {
        if constexpr (IsValue<T>)
            return m_Kind == KindOf<T>();
        else
            return m_Object.template Is<T>();
    }
    /// The value, or nullopt when it has another type.
    template <class T>
        requires(std::is_enum_v<T> || std::is_same_v<T, bool> || std::is_same_v<T, int> || std::is_same_v<T, float> ||
                 std::is_same_v<T, TimeSpan> || std::is_same_v<T, std::string>)
    std::optional<T> Value() const {
        if (m_Kind != KindOf<T>()) return {};
        if constexpr (std::is_same_v<T, std::string>)
            return *Text();
        else if constexpr (std::is_same_v<T, float>)
            return std::bit_cast<float>(int32_t(m_Number));
        else if constexpr (std::is_same_v<T, TimeSpan>)
            return TimeSpan{m_Number};
        else
            return T(m_Number);
    }
    template <class T>
    T ValueOr(T other) const {
        return Value<T>().value_or(std::move(other));
    }
    /// The object as a class or interface; empty when it is none or no longer alive.
    template <class T>
    Ref<T> As() const {
        return m_Object.template As<T>();
    }
    const Ref<Object>& AsObject() const { return m_Object; }

    friend bool operator==(const Payload& a, const Payload& b) {
        return a.m_Kind == b.m_Kind && a.m_Number == b.m_Number && a.m_Object == b.m_Object &&
               (a.m_Kind != KindOf<std::string>() || *a.Text() == *b.Text());
    }

private:
    template <class T>
    static constexpr bool IsValue =
        std::is_enum_v<T> || std::is_arithmetic_v<T> || std::is_same_v<T, TimeSpan> || std::is_same_v<T, std::string>;
    template <class T>
    static const void* KindOf() {
        static const char kind = 0;
        return &kind;
    }

    const std::string* Text() const { return static_cast<const std::string*>(m_Kept.get()); }

    const void* m_Kind = nullptr; ///< one address for each type
    int64_t m_Number = 0;
    Ref<Object> m_Object;
    std::shared_ptr<const void> m_Kept; ///< the string, or an owned object
};

}
