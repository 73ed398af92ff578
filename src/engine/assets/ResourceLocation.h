#pragma once

namespace engine {

/// The location a content file is about to be read from. A folder "something.bundle" is one relocatable resource.
struct ResourceLocation {
    std::string path;
    bool isBundle = false;
};

/// May redirect the path. One hook for the whole program, called on the main thread.
using LoadPathHook = std::function<std::string(const ResourceLocation& location)>;
void SetLoadPathHook(LoadPathHook hook);

}
