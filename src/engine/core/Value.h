#pragma once
#include "engine/core/List.h"
#include "engine/core/Map.h"
#include "engine/core/Name.h"
#include "engine/core/Ref.h"
#include "engine/core/TimeSpan.h"
#include "engine/core/Type.h"

namespace engine {

/// The names and numbers of an enumeration, ascending.
struct EnumType {
    struct Value {
        std::string name;
        int64_t number = 0;
        int textId = 0; ///< its text for the player, 0 when it has none
    };
    std::string name;     ///< without namespace
    bool isFlags = false; ///< values combine by bits
    std::vector<Value> values;

    const Value* Find(int64_t number) const;
    const Value* Find(std::string_view name) const;
};

/// Defined by ENGINE_DESCRIBE_ENUM.
template <class E>
const EnumType& EnumTypeOf();

/// The C++ name of an enumeration value, for ids that are made of it; its number when it has no name.
std::string EnumText(const EnumType& type, int64_t number);
template <class E>
    requires std::is_enum_v<E>
std::string EnumText(E value) {
    return EnumText(EnumTypeOf<E>(), int64_t(value));
}

/// Type-erased operations on one C++ type; the basis of serialization, copying and tools.
struct ValueType {
    enum class Kind {
        Bool,
        Integer,
        Float,
        Text,
        Name,
        TimeSpan,
        Enum,
        Floats, ///< a fixed array of floats: vectors, rotations, colours
        Record, ///< a described struct by value
        Array,
        List,
        Map,
        Reference,   ///< Ref<T> to an object, component or asset
        Held,        ///< an asset that is loaded with its user, written as its address
        Link,        ///< an asset address, not loaded
        Polymorphic, ///< an owned described object, made by class name
        Custom       ///< has its own serializer: curves, gradients, addresses, layer masks
    };
    Kind kind;
    std::string name; ///< as a message shows it
    size_t size = 0;
    bool isSigned = false;
    const EnumType* enumeration = nullptr;
    const Type* (*record)() = nullptr;  ///< of Record; of Reference and Polymorphic the class they accept
    const ValueType* element = nullptr; ///< of Array, List and Map
    const ValueType* key = nullptr;     ///< of Map

    bool isPlain = false; ///< copied as bytes
    /// Null for records and for containers of records or owned objects, which `CopyValue` copies by their description.
    void (*assign)(void* to, const void* from) = nullptr;

    // Array, List, Map
    int (*count)(const void* container) = nullptr;
    void (*resize)(void* list, int count) = nullptr;
    void* (*at)(void* list, int index) = nullptr;
    void (*walk)(void* map, const std::function<void(const void* key, void* value)>& visit) = nullptr;
    void* (*insert)(void* map, const void* key) = nullptr;
    void (*clear)(void* container) = nullptr;

    // Reference, Held, Polymorphic
    Object* (*get)(const void* reference) = nullptr; ///< only while it is alive
    /// False when the object is of another class.
    bool (*set)(void* reference, Object* object) = nullptr;
    /// Turns a reference to `old` into one to its copy, an object of the same class.
    void (*redirect)(void* reference, const Object& old, Object& copy) = nullptr;

    std::string* (*address)(void* link) = nullptr; ///< of Link

    // Custom: JSON text of its own; reading raises an error that says what is wrong
    std::string (*toText)(const void* value) = nullptr;
    void (*fromText)(void* value, std::string_view json) = nullptr;

    /// A temporary for keys and arguments.
    std::shared_ptr<void> (*make)() = nullptr;
};

/// A deep copy: owned objects are copied too.
void CopyValue(const ValueType& type, void* to, const void* from);

/// Specialise for a type that reads and writes itself: `static constexpr const char* name`,
/// `static std::string ToText(const T&)`, `static void FromText(T&, std::string_view json)`.
template <class T>
struct CustomValue;

template <class T>
const ValueType& ValueTypeOf();

namespace detail {

template <class T>
struct Element {
    using Type = void;
};
template <class T>
struct Element<List<T>> {
    using Type = T;
};
template <class T, size_t N>
struct Element<std::array<T, N>> {
    using Type = T;
};
template <class K, class V>
struct Element<Map<K, V>> {
    using Type = V;
    using Key = K;
};
template <class T>
struct Element<Ref<T>> {
    using Target = T;
};
template <class T>
struct Element<std::unique_ptr<T>> {
    using Target = T;
};
template <class T>
constexpr bool IsRef = false;
template <class T>
constexpr bool IsRef<Ref<T>> = true;
template <class T>
constexpr bool IsOwned = false;
template <class T>
constexpr bool IsOwned<std::unique_ptr<T>> = true;
template <class T>
constexpr bool IsList = false;
template <class T>
constexpr bool IsList<List<T>> = true;
template <class T>
constexpr bool IsArray = false;
template <class T, size_t N>
constexpr bool IsArray<std::array<T, N>> = true;
template <class T>
constexpr bool IsMap = false;
template <class K, class V>
constexpr bool IsMap<Map<K, V>> = true;

template <class T>
constexpr bool IsRecord = requires { typename T::EngineSelf; };
/// Containers claim to be copyable even when their items are not, so the item type is checked.
template <class T>
constexpr bool CanAssign() {
    if constexpr (IsRecord<T> || IsOwned<T>)
        return false;
    else if constexpr (IsList<T> || IsArray<T> || IsMap<T>)
        return CanAssign<typename Element<T>::Type>();
    else
        return std::is_copy_assignable_v<T>;
}

/// Classes without a description accept any object; the cast decides.
template <class T>
const Type* TypeOrNothing() {
    if constexpr (requires {
                      typename T::EngineSelf;
                      T::StaticType();
                  })
        return &T::StaticType();
    else
        return nullptr;
}

template <class T>
ValueType MakeValueType() {
    using Kind = ValueType::Kind;
    ValueType v{};
    v.size = sizeof(T);
    v.isPlain = CanAssign<T>() && std::is_trivially_copyable_v<T>;
    if constexpr (CanAssign<T>())
        v.assign = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    if constexpr (std::is_default_constructible_v<T>)
        v.make = []() -> std::shared_ptr<void> { return std::make_shared<T>(); };

    if constexpr (requires { CustomValue<T>::name; }) {
        v.kind = Kind::Custom;
        v.name = CustomValue<T>::name;
        v.toText = [](const void* value) { return CustomValue<T>::ToText(*static_cast<const T*>(value)); };
        v.fromText = [](void* value, std::string_view json) {
            CustomValue<T>::FromText(*static_cast<T*>(value), json);
        };
    } else if constexpr (std::is_same_v<T, bool>) {
        v.kind = Kind::Bool, v.name = "true or false";
    } else if constexpr (std::is_enum_v<T>) {
        v.kind = Kind::Enum, v.enumeration = &EnumTypeOf<T>(), v.name = v.enumeration->name;
        v.isSigned = std::is_signed_v<std::underlying_type_t<T>>;
    } else if constexpr (std::is_integral_v<T>) {
        v.kind = Kind::Integer, v.name = "whole number", v.isSigned = std::is_signed_v<T>;
    } else if constexpr (std::is_floating_point_v<T>) {
        v.kind = Kind::Float, v.name = "number";
    } else if constexpr (std::is_same_v<T, std::string>) {
        v.kind = Kind::Text, v.name = "text";
    } else if constexpr (std::is_same_v<T, Name>) {
        v.kind = Kind::Name, v.name = "text";
    } else if constexpr (std::is_same_v<T, TimeSpan>) {
        v.kind = Kind::TimeSpan, v.name = "time span";
    } else if constexpr (requires { typename T::EngineFloats; }) { // vectors, rotations, colours say so
        v.kind = Kind::Floats, v.name = std::to_string(sizeof(T) / sizeof(float)) + " numbers";
    } else if constexpr (IsRef<T>) {
        using Target = typename Element<T>::Target;
        v.kind = Kind::Reference, v.name = "reference";
        v.record = &TypeOrNothing<Target>;
        v.get = [](const void* ref) { return dynamic_cast<Object*>(static_cast<const T*>(ref)->Get()); };
        v.set = [](void* ref, Object* object) {
            Target* target = dynamic_cast<Target*>(object);
            *static_cast<T*>(ref) = T(target);
            return target || !object;
        };
        v.redirect = [](void* ref, const Object& old, Object& copy) {
            T& reference = *static_cast<T*>(ref);
            const ptrdiff_t inside =
                reinterpret_cast<const char*>(reference.Get()) - reinterpret_cast<const char*>(&old);
            reference = T(reinterpret_cast<Target*>(reinterpret_cast<char*>(&copy) + inside));
        };
    } else if constexpr (requires { typename T::EngineHeld; }) {
        using Target = typename T::EngineHeld;
        v.kind = Kind::Held, v.name = "asset";
        v.record = &TypeOrNothing<Target>;
        v.get = [](const void* held) { return static_cast<Object*>(static_cast<const T*>(held)->Get()); };
        v.set = [](void* held, Object* object) {
            Target* target = dynamic_cast<Target*>(object);
            *static_cast<T*>(held) = T(target);
            return target || !object;
        };
    } else if constexpr (requires { typename T::EngineLink; }) {
        v.kind = Kind::Link, v.name = "asset";
        v.record = &TypeOrNothing<typename T::EngineLink>;
        v.address = [](void* link) { return &static_cast<T*>(link)->address; };
    } else if constexpr (IsOwned<T>) {
        using Target = typename Element<T>::Target;
        v.kind = Kind::Polymorphic, v.name = "object with a class";
        v.record = &TypeOrNothing<Target>;
        v.get = [](const void* owned) { return static_cast<Object*>(static_cast<const T*>(owned)->get()); };
        v.set = [](void* owned, Object* object) {
            Target* target = dynamic_cast<Target*>(object);
            if (!target && object) return false;
            static_cast<T*>(owned)->reset(target);
            return true;
        };
    } else if constexpr (IsList<T> || IsArray<T> || IsMap<T>) {
        using Item = typename Element<T>::Type;
        v.element = &ValueTypeOf<Item>();
        v.count = [](const void* c) { return int(std::size(*static_cast<const T*>(c))); };
        if constexpr (IsMap<T>) {
            using Key = typename Element<T>::Key;
            v.kind = Kind::Map, v.name = "map";
            v.key = &ValueTypeOf<Key>();
            v.walk = [](void* map, const std::function<void(const void*, void*)>& visit) {
                for (auto [key, value] : *static_cast<T*>(map)) visit(&key, &value);
            };
            v.insert = [](void* map, const void* key) -> void* {
                return &(*static_cast<T*>(map))[*static_cast<const Key*>(key)];
            };
            v.clear = [](void* map) { static_cast<T*>(map)->Clear(); };
        } else {
            v.kind = IsList<T> ? Kind::List : Kind::Array, v.name = "list";
            v.at = [](void* list, int index) -> void* { return &(*static_cast<T*>(list))[index]; };
            if constexpr (IsList<T>) {
                v.resize = [](void* list, int count) { static_cast<T*>(list)->Resize(count); };
                v.clear = [](void* list) { static_cast<T*>(list)->Clear(); };
            }
        }
    } else {
        static_assert(IsRecord<T>, "describe this type: ENGINE_RECORD, or a CustomValue");
        v.kind = Kind::Record, v.name = "record";
        v.record = [] { return &T::StaticType(); };
    }
    return v;
}

}

template <class T>
const ValueType& ValueTypeOf() {
    static const ValueType& value = *new ValueType(detail::MakeValueType<T>());
    return value;
}

}

/// In a source file, outside namespaces:
/// ENGINE_DESCRIBE_ENUM(App::Weather) { type.values = {{"Clear", int(Weather::Clear)}, ...}; }
#define ENGINE_DESCRIBE_ENUM(E) ENGINE_DESCRIBE_ENUM_AS(E, ENGINE_JOIN(engineEnum, __COUNTER__))
#define ENGINE_DESCRIBE_ENUM_AS(E, describe)                                               \
    static void describe(::engine::EnumType& type);                                        \
    template <>                                                                            \
    const ::engine::EnumType& engine::EnumTypeOf<E>() {                                    \
        static const ::engine::EnumType& type = ::engine::detail::MakeEnum(#E, &describe); \
        return type;                                                                       \
    }                                                                                      \
    static void describe([[maybe_unused]] ::engine::EnumType& type)

namespace engine::detail {
const EnumType& MakeEnum(const char* fullName, void (*describe)(EnumType&));
}
