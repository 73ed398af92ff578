/*
 * Warns the first time a file and line asks, then hands back the placeholder result.
 */
#include "engine/core/NotBuiltYet.h"
#include "engine/core/Log.h"

namespace engine {

Unbuilt NotBuiltYet(std::source_location place) {
    static std::set<std::pair<std::string_view, unsigned>> told;
    if (told.emplace(place.file_name(), place.line()).second)
        Log::Warning("{0} is not built yet", place.function_name());
    return {};
}

}
