/*
 * Copies objects member by member from their type descriptions and points references at the copies
 * afterwards. Each type is first boiled down to a CopyPlan, which is built on first use and cached
 * in the type. CopyMembers runs the steps of the plan and falls back on CopyValue for what is not
 * plain bytes; RedirectMembers visits just the members listed as references. Copying leaves
 * references to outside objects as they are, so a caller who copies a group of objects redirects
 * after copying.
 */
#include "engine/core/Copy.h"

namespace engine {
namespace {

using Kind = ValueType::Kind;

// Errs towards true: a wrong true costs a needless visit in RedirectMembers, a wrong false would
// leave a reference to the original.
bool MayRefer(const ValueType& value, int depth = 0) {
    switch (value.kind) {
    case Kind::Reference:
    case Kind::Polymorphic: return true;
    case Kind::Array:
    case Kind::List:
    case Kind::Map: return MayRefer(*value.element, depth);
    case Kind::Record: break;
    default: return false;
    }
    // Only records add depth, so a record with a list of its own kind ends here instead of
    // recursing forever.
    if (depth == 8) return true; // a record that holds itself
    for (const Field& field : value.record()->Fields())
        if (MayRefer(*field.value, depth + 1)) return true;
    return false;
}

void AddSteps(CopyPlan& plan, const Type& type, size_t offset, bool withRunTime) {
    for (const Field& field : type.Fields()) {
        if (!withRunTime && (field.flags & Field::RunTime)) continue;
        const ValueType& value = *field.value;
        const size_t at = offset + field.offset;
        // Flattening adds the record's own offset to those of its fields, so that its members can
        // merge with their neighbours.
        if (value.kind == Kind::Record) {
            AddSteps(plan, *value.record(), at, withRunTime);
            continue;
        }
        if (MayRefer(value)) plan.references.push_back({at, &value});
        // A plain member joins the last step only if that is plain too and ends exactly where this
        // one starts. Floats at 8 and 12 become one step of 8 bytes at 8; a gap for alignment
        // starts a new step.
        if (!value.isPlain)
            plan.steps.push_back({at, value.size, &value});
        else if (!plan.steps.empty() && !plan.steps.back().value &&
                 plan.steps.back().offset + plan.steps.back().size == at)
            plan.steps.back().size += value.size;
        else
            plan.steps.push_back({at, value.size, nullptr});
    }
}

void RedirectValue(const ValueType& type, void* value, const CopyOf& copyOf) {
    switch (type.kind) {
    case Kind::Reference:
        if (Object* target = type.get(value))
            if (Object* copy = copyOf(*target)) type.redirect(value, *target, *copy);
        break;
    case Kind::Polymorphic:
        if (Object* owned = type.get(value)) {
            // The owned object may be of a derived class, so its own type decides which members
            // are visited.
            const Type& own = owned->DescribedType();
            RedirectMembers(own, own.Start(*owned), copyOf);
        }
        break;
    case Kind::Array:
    case Kind::List:
        for (int i = 0, count = type.count(value); i < count; ++i)
            RedirectValue(*type.element, type.at(value, i), copyOf);
        break;
    case Kind::Map:
        // Keys are not passed on; only the items are redirected.
        type.walk(value, [&](const void*, void* item) { RedirectValue(*type.element, item, copyOf); });
        break;
    case Kind::Record: RedirectMembers(*type.record(), value, copyOf); break;
    default: break;
    }
}

}

const CopyPlan& Type::Plan(bool withRunTime) const {
    // One plan for each value of the flag.
    auto& place = m_Plans[withRunTime];
    if (const CopyPlan* plan = place.load(std::memory_order_acquire)) return *plan;
    auto made = std::make_unique<CopyPlan>();
    AddSteps(*made, *this, 0, withRunTime);
    const CopyPlan* other = nullptr; // another thread may have been faster
    // The loser of the race gets the winner's plan in `other`, and its own is freed with `made`.
    // Only a plan that was stored is released.
    return place.compare_exchange_strong(other, made.get(), std::memory_order_acq_rel) ? *made.release() : *other;
}

void CopyMembers(const Type& type, void* to, const void* from, bool withRunTime) {
    for (const auto& [offset, size, value] : type.Plan(withRunTime).steps) {
        void* const target = static_cast<char*>(to) + offset;
        const void* const source = static_cast<const char*>(from) + offset;
        if (value)
            CopyValue(*value, target, source);
        else
            std::memcpy(target, source, size);
    }
}

void RedirectMembers(const Type& type, void* start, const CopyOf& copyOf) {
    // Takes the plan with run-time members, so references in those are redirected too.
    for (const auto& [offset, value] : type.Plan(true).references)
        RedirectValue(*value, static_cast<char*>(start) + offset, copyOf);
}

Object* CopyObject(const Object& from) {
    const Type& type = from.DescribedType();
    // Held by a unique_ptr so that the copy is freed if copying a member throws.
    std::unique_ptr<Object> copy(type.Create());
    CopyMembers(type, type.Start(*copy), type.Start(from));
    return copy.release();
}

void CopyValue(const ValueType& type, void* to, const void* from) {
    if (type.assign) return type.assign(to, from);
    switch (type.kind) {
    case Kind::Record: return CopyMembers(*type.record(), to, from);
    case Kind::Polymorphic: {
        const Object* owned = type.get(from);
        // An owned object is cloned and not shared; null in the source clears the target.
        type.set(to, owned ? CopyObject(*owned) : nullptr);
        return;
    }
    // Makes both lists equally long, then copies the elements as for an array.
    case Kind::List: type.resize(to, type.count(from)); [[fallthrough]];
    case Kind::Array:
        for (int i = 0, count = type.count(from); i < count; ++i)
            CopyValue(*type.element, type.at(to, i), type.at(const_cast<void*>(from), i));
        return;
    case Kind::Map:
        // Without this, keys that the source lacks would survive in the target.
        type.clear(to);
        type.walk(const_cast<void*>(from),
                  [&](const void* key, void* value) { CopyValue(*type.element, type.insert(to, key), value); });
        return;
    default: Raise("A " + type.name + " cannot be copied");
    }
}

}
