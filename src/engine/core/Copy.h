#pragma once
#include "engine/core/Value.h"

namespace engine {

/// The described members of a class, with nested records flattened and adjacent ranges merged.
struct CopyPlan {
    struct Step {
        size_t offset, size;
        const ValueType* value; ///< null for plain bytes
    };
    struct Reference {
        size_t offset;
        const ValueType* value;
    };
    std::vector<Step> steps;
    std::vector<Reference> references; ///< members that refer to objects or may hold something that does
};

/// Copies the described members; others are left alone.
void CopyMembers(const Type& type, void* to, const void* from, bool withRunTime = true);

/// Remaps references among the described members to the copies; `copyOf` returns null for references to keep.
using CopyOf = std::function<Object*(Object&)>;
void RedirectMembers(const Type& type, void* start, const CopyOf& copyOf);

/// A new object of the same class with the same described members.
Object* CopyObject(const Object& from);

}
