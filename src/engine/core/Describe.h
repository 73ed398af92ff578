/*
 * Builds the runtime description of a class, so that its fields, operations and events can be used
 * without knowing its C++ type. TypeAccess::Make creates the Type, copies the base's fields and
 * hook orders into it, then hands a TypeBuilder to the class's own EngineDescribe, which adds to
 * the same Type. Member pointers become byte offsets or closures over an Object. These closures
 * cast without a check: the object must be of the described class, and an argument of the recorded
 * type.
 */
#pragma once
#include "engine/core/Event.h"
#include "engine/core/Value.h"

/// Inside ENGINE_DESCRIBE: describes a field under its C++ name.
#define ENGINE_FIELD(name) type.Field(#name, &std::remove_reference_t<decltype(type)>::Described::name)

namespace engine {

class Component;

/// The `type` argument of ENGINE_DESCRIBE.
template <class T>
class TypeBuilder {
public:
    using Described = T;

    explicit TypeBuilder(Type& type) : m_Type(type) {}

    template <class C, class F>
    engine::Field& Field(const char* name, F C::* member) {
        // Converting a base's member pointer first makes the offset count from the start of T. The
        // bit_cast relies on an ABI that stores a data member pointer as a plain byte offset.
        F T::* own = member;
        return m_Type.m_Fields.emplace_back(
            engine::Field{name, size_t(std::bit_cast<ptrdiff_t>(own)), &ValueTypeOf<F>()});
    }

    template <class C, class R, class... A>
        requires(sizeof...(A) <= 1)
    void Operation(const char* name, R (C::*function)(A...)) {
        // Decayed, so that a parameter `const std::string&` is recorded as std::string. The call
        // drops any return value.
        AddOperation<std::decay_t<A>...>(name, function);
    }
    template <class C, class R, class... A>
        requires(sizeof...(A) <= 1)
    void Operation(const char* name, R (C::*function)(A...) const) {
        AddOperation<std::decay_t<A>...>(name, function);
    }

    template <class C, class... A>
    void Event(const char* name, engine::Event<A...> C::* event) {
        engine::EventField field{name};
        if constexpr (sizeof...(A) > 0)
            field.argument = &ValueTypeOf<std::decay_t<std::tuple_element_t<0, std::tuple<A...>>>>();
        field.add = [event](Object& object, Object* owner, std::function<void(void*)> call) {
            (static_cast<T&>(object).*event).Add(owner, [call = std::move(call)](A... args) {
                if constexpr (sizeof...(A) > 0) {
                    // The receiver gets the address of a local copy, valid only during the call.
                    // Of an Event<int, float> it sees the int; the float is left out.
                    auto first = std::get<0>(std::tuple<std::decay_t<A>...>(args...));
                    call(&first);
                } else {
                    call(nullptr);
                }
            });
        };
        m_Type.m_Events.push_back(std::move(field));
    }

    /// When this class's hook is called among all classes: lower first, 0 unless set.
    void Order(Hook hook, int order) { m_Type.m_Orders[int(hook)] = order; }

private:
    template <class... A, class F>
    void AddOperation(const char* name, F function) {
        engine::Operation operation{name};
        if constexpr (sizeof...(A) == 1) {
            using Argument = std::tuple_element_t<0, std::tuple<A...>>;
            operation.argument = &ValueTypeOf<Argument>();
            operation.call = [function](Object& object, void* argument) {
                (static_cast<T&>(object).*function)(*static_cast<Argument*>(argument));
            };
        } else {
            operation.call = [function](Object& object, void*) { (static_cast<T&>(object).*function)(); };
        }
        m_Type.m_Operations.push_back(std::move(operation));
    }

    Type& m_Type;
};

template <class T>
HookSet TypeAccess::HooksOf() {
    HookSet hooks = 0;
    if constexpr (requires { typename T::EngineComponent; }) {
        using Root = typename T::EngineComponent;
        // A hook that is inaccessible here was overridden privately by an intermediate class.
        auto isOwn = [&]<class Mine, class Theirs>(std::type_identity<Mine>, std::type_identity<Theirs>) {
            // A pointer to an inherited member function has the type of the class that declares
            // it. Without an override both sides point to a member of Root and match; an override
            // in T, or in a class between the two, changes the type and so sets the bit.
            return !std::is_same_v<Mine, Theirs>;
        };
#define ENGINE_HOOK(name)                                                                                          \
    if constexpr (!requires { &T::On##name; })                                                                     \
        hooks |= Bit(Hook::name);                                                                                  \
    else if (isOwn(std::type_identity<decltype(&T::On##name)>(), std::type_identity<decltype(&Root::On##name)>())) \
        hooks |= Bit(Hook::name);
        ENGINE_HOOKS(ENGINE_HOOK)
#undef ENGINE_HOOK
    }
    return hooks;
}

template <class T>
const Type& TypeAccess::Make(const char* fullName) {
    static_assert(std::is_same_v<typename T::EngineSelf, T>, "ENGINE_TYPE is missing or names another class");
    Type& type = *new Type; // statics of the game may ask for it until the very end
    type.m_FullName = fullName;
    type.m_Size = sizeof(T);
    // A record written inside another described class sees that one's names, but does not derive from it.
    using Super = std::conditional_t<std::is_base_of_v<typename T::EngineSuper, T>, typename T::EngineSuper, void>;
    if constexpr (!std::is_void_v<Super>) {
        const Type& base = Super::StaticType();
        type.m_Base = &base;
        type.m_Fields = base.m_Fields;
        // Where the base lies inside; no object is touched.
        constexpr uintptr_t probe = 4096;
        // The probe must not be zero: static_cast keeps null as null, which would hide the shift.
        // If Super lies 16 bytes into T, a base field at offset 8 moves to 24.
        const size_t shift = uintptr_t(static_cast<Super*>(reinterpret_cast<T*>(probe))) - probe;
        for (Field& field : type.m_Fields) field.offset += shift;
        type.m_Orders = base.m_Orders;
    }
    if constexpr (std::is_base_of_v<Object, T>) {
        type.m_Hooks = HooksOf<T>();
        // Field offsets count from the T, which need not start where its Object part does.
        type.m_FromRoot = [](Object& object) -> void* { return static_cast<T*>(&object); };
        if constexpr (!std::is_abstract_v<T> && std::is_default_constructible_v<T>)
            type.m_Create = []() -> Object* { return new T; };
    }
    TypeBuilder<T> builder(type);
    // Must follow the copying from the base: own fields come after inherited ones, and an order
    // set here replaces the inherited number.
    T::EngineDescribe(builder);
    type.Finish();
    return type;
}

}
