#pragma once
#include <source_location>

namespace engine {

/// The result of a call into a system that does not exist yet: converts to null, false or 0.
struct Unbuilt {
    template <class T>
    operator T() const {
        return T{};
    }
};

/// `return engine::NotBuiltYet();` in an operation whose folder is still to come. Each place says so once in the log;
/// tools/unbuilt lists them.
Unbuilt NotBuiltYet(std::source_location place = std::source_location::current());

}
