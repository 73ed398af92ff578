#pragma once

namespace engine {

/// Where a file of content is about to be read from. A folder "something.bundle" is one resource: it may lie anywhere,
/// and what is in it is found there.
struct ResourceLocation {
    std::string path;
    bool isBundle = false;
};

/// May answer with another path than the location's. One for the whole program, asked on the main thread.
using LoadPathHook = std::function<std::string(const ResourceLocation& location)>;
void SetLoadPathHook(LoadPathHook hook);

}
