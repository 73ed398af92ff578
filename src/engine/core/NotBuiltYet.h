#pragma once
#include <source_location>

namespace engine {

/// What a call into a part of the game that does not exist yet answers: nothing, false or 0, whatever is asked for.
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
