/*
 * Collects the class descriptions of the program and answers lookups by name. During static start
 * a registrar only queues a function; the first Find or All runs the queue, and Finish links a
 * type to its base and enters it in the shared register. Enumerations are built separately and do
 * not enter it.
 */
#include "engine/core/Type.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(engine::Object) {}

namespace engine {
namespace {

struct Register {
    std::vector<const Type*> types;
    // The keys are views into the types' own name strings, so a registered type must never move,
    // be renamed or be destroyed.
    std::unordered_map<std::string_view, const Type*> byName; ///< a shared short name leads to the outermost type
    std::vector<const Type& (*)()> waiting;                   ///< not described yet: statics start in any order
};

// Made on first use, so a registrar in any source file can call it during static start; never
// deleted, so it outlasts other statics.
Register& Known() {
    static Register& known = *new Register;
    return known;
}

/// Of the types with this short name, the one in the fewest namespaces; null when there is no single one.
const Type* Outermost(const std::vector<const Type*>& types, std::string_view name) {
    const Type* outermost = nullptr;
    auto fewest = std::numeric_limits<std::ptrdiff_t>::max();
    for (const Type* type : types) {
        if (type->Name() != name) continue;
        const auto depth = std::ranges::count(type->FullName(), ':');
        // A tie clears the result and a shallower type replaces it: colon counts 4, 4, 2 give the
        // first, then null, then the third.
        if (depth <= fewest) outermost = depth < fewest ? type : nullptr;
        fewest = std::min(fewest, depth);
    }
    return outermost;
}

Register& Described() {
    Register& known = Known();
    // The queue is emptied before its functions run, so one that queues more does not disturb the
    // iteration; the loop then picks up the additions.
    while (!known.waiting.empty())
        for (auto describe : std::exchange(known.waiting, {})) describe();
    return known;
}

template <class Item>
const Item* FindNamed(const std::vector<Item>& items, std::string_view name) {
    // Backwards, so the last of several equal names wins: a class's own field hides one of its
    // base, which stands earlier.
    for (size_t i = items.size(); i-- > 0;)
        if (items[i].name == name) return &items[i];
    return nullptr;
}

std::string ShortName(std::string_view fullName) {
    const size_t colon = fullName.rfind(':');
    return std::string(colon == std::string_view::npos ? fullName : fullName.substr(colon + 1));
}

}

TypeRegistrar::TypeRegistrar(const Type& (*type)()) { Known().waiting.push_back(type); }

void Type::Finish() {
    m_Name = ShortName(m_FullName);
    if (m_Base) {
        // The base must be finished by now, since its depth and line are copied. With 16 places,
        // depth 15 is the deepest that fits.
        m_Depth = m_Base->m_Depth + 1;
        if (m_Depth == int(m_Line.size())) Raise(m_FullName + " derives from too many described classes");
        m_Line = m_Base->m_Line;
    }
    m_Line[m_Depth] = this;
    Register& known = Known();
    known.types.push_back(this);
    known.byName[m_FullName] = this;
    if (m_Name != m_FullName) {
        auto [place, isNew] = known.byName.emplace(m_Name, this);
        // The scan includes this type, added above. A null result stays in the map and marks the
        // short name as ambiguous.
        if (!isNew) place->second = Outermost(known.types, m_Name);
    }
}

Object* Type::Create() const {
    if (!m_Create) Raise("A " + m_FullName + " cannot be made by name");
    return m_Create();
}

const Field* Type::FindField(std::string_view name) const { return FindNamed(m_Fields, name); }

const Operation* Type::FindOperation(std::string_view name) const {
    // Unlike fields, operations are not looked up in one list, so the search climbs and the
    // nearest class wins.
    for (const Type* type = this; type; type = type->m_Base)
        if (const Operation* operation = FindNamed(type->m_Operations, name)) return operation;
    return nullptr;
}

const EventField* Type::FindEvent(std::string_view name) const {
    for (const Type* type = this; type; type = type->m_Base)
        if (const EventField* event = FindNamed(type->m_Events, name)) return event;
    return nullptr;
}

const Type* Type::Find(std::string_view name) {
    const auto& names = Described().byName;
    const auto found = names.find(name);
    return found == names.end() ? nullptr : found->second;
}

std::span<const Type* const> Type::All() { return Described().types; }

const EnumType::Value* EnumType::Find(int64_t number) const {
    for (const Value& value : values)
        if (value.number == number) return &value;
    return nullptr;
}

const EnumType::Value* EnumType::Find(std::string_view name) const { return FindNamed(values, name); }

std::string EnumText(const EnumType& type, int64_t number) {
    const EnumType::Value* value = type.Find(number);
    return value ? value->name : std::to_string(number);
}

const EnumType& detail::MakeEnum(const char* fullName, void (*describe)(EnumType&)) {
    EnumType& type = *new EnumType;
    type.name = ShortName(fullName);
    describe(type);
    // Stable, so among names sharing a number the one described first is what Find by number
    // returns.
    std::ranges::stable_sort(type.values, {}, &EnumType::Value::number);
    return type;
}

}
