#pragma once
#include "engine/core/Hooks.h"
#include "engine/core/Object.h"

namespace engine {

struct ValueType;
struct CopyPlan;
template <class T>
class TypeBuilder;

/// One described member: its name in content, stored records and tools is the C++ name to the letter.
struct Field {
    std::string name;
    size_t offset = 0;
    const ValueType* value = nullptr;
    uint32_t flags = 0;

    enum Flag : uint32_t {
        Hidden = 1,  ///< never written to content or stored records
        RunTime = 2, ///< changes while the game runs: not copied from templates or live objects
    };

    void* In(void* object) const { return static_cast<char*>(object) + offset; }
    const void* In(const void* object) const { return static_cast<const char*>(object) + offset; }
    Field& With(uint32_t more) {
        flags |= more;
        return *this;
    }
};

/// A method that content can call by name, with at most one argument.
struct Operation {
    std::string name;
    const ValueType* argument = nullptr; ///< null when it takes none
    std::function<void(Object& object, void* argument)> call;
};

/// An event that content can bind operations to.
struct EventField {
    std::string name;
    const ValueType* argument = nullptr;
    /// Adds a listener that is handed the event's first argument, or null.
    std::function<void(Object& object, Object* owner, std::function<void(void* argument)>)> add;
};

/// The reflection data of one class, written beside it with ENGINE_DESCRIBE.
class Type {
public:
    const std::string& Name() const { return m_Name; } ///< without namespace
    const std::string& FullName() const { return m_FullName; }
    const Type* Base() const { return m_Base; }
    bool IsA(const Type& other) const { return m_Depth >= other.m_Depth && m_Line[other.m_Depth] == &other; }
    bool IsAbstract() const { return !m_Create; }
    size_t Size() const { return m_Size; }

    /// A new object with all defaults; throws for abstract classes and plain records.
    Object* Create() const;
    /// The address of the most derived described object.
    void* Start(Object& object) const { return m_FromRoot(object); }
    const void* Start(const Object& object) const { return m_FromRoot(const_cast<Object&>(object)); }

    HookSet Hooks() const { return m_Hooks; }
    int Order(Hook hook) const { return m_Orders[int(hook)]; }

    /// Those of the base first, each in the order described.
    std::span<const Field> Fields() const { return m_Fields; }
    const Field* FindField(std::string_view name) const;
    std::span<const Operation> Operations() const { return m_Operations; }
    const Operation* FindOperation(std::string_view name) const;
    const EventField* FindEvent(std::string_view name) const;

    /// By name, with or without namespace; null when it is unknown or the short name is not unique.
    static const Type* Find(std::string_view name);
    static std::span<const Type* const> All();

    /// How to copy the described members fast; with or without those that change while the game runs.
    const CopyPlan& Plan(bool withRunTime) const;

private:
    template <class T>
    friend class TypeBuilder;
    friend struct TypeAccess;
    Type() = default;
    void Finish();

    std::string m_Name, m_FullName;
    const Type* m_Base = nullptr;
    int m_Depth = 0;
    std::array<const Type*, 16> m_Line{}; ///< the bases from the root down to this one, by depth
    size_t m_Size = 0;
    HookSet m_Hooks = 0;
    std::array<int, int(Hook::Count)> m_Orders{};
    Object* (*m_Create)() = nullptr;
    void* (*m_FromRoot)(Object&) = nullptr;
    std::vector<Field> m_Fields;
    std::vector<Operation> m_Operations;
    std::vector<EventField> m_Events;
    mutable std::array<std::atomic<const CopyPlan*>, 2> m_Plans{}; ///< made when first needed
};

/// Gives the macros below access to private members.
struct TypeAccess {
    template <class T>
    static const Type& Make(const char* fullName);
    template <class T>
    static HookSet HooksOf();
};

struct TypeRegistrar {
    explicit TypeRegistrar(const Type& (*type)());
};

}

using EngineSelf = void; // what the first described class of a family finds as its base

/// Inside a plain record with public fields.
#define ENGINE_RECORD(T)                                        \
public:                                                         \
    using EngineSuper = EngineSelf;                             \
    using EngineSelf = T;                                       \
    static const ::engine::Type& StaticType();                  \
    static void EngineDescribe(::engine::TypeBuilder<T>& type); \
    friend struct ::engine::TypeAccess;

/// Inside every class below engine::Object: components, assets, polymorphic records.
#define ENGINE_TYPE(T)                                                            \
    ENGINE_RECORD(T)                                                              \
    const ::engine::Type& DescribedType() const override { return StaticType(); } \
private:

#define ENGINE_JOIN2(a, b) a##b
#define ENGINE_JOIN(a, b) ENGINE_JOIN2(a, b)

/// In the source file, outside namespaces: ENGINE_DESCRIBE(App::Lantern) { ENGINE_FIELD(m_Source); }
/// Needs engine/core/Describe.h.
#define ENGINE_DESCRIBE(T)                                                                          \
    const ::engine::Type& T::StaticType() {                                                         \
        static const ::engine::Type& type = ::engine::TypeAccess::Make<T>(#T);                      \
        return type;                                                                                \
    }                                                                                               \
    static const ::engine::TypeRegistrar ENGINE_JOIN(engineRegistrar, __COUNTER__)(&T::StaticType); \
    void T::EngineDescribe([[maybe_unused]] ::engine::TypeBuilder<T>& type)
