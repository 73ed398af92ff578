#pragma once

namespace engine {

/// While one of these lives, no canvas is drawn: for pictures of the world.
class HiddenInterface {
public:
    HiddenInterface() { ++s_Count; }
    ~HiddenInterface() { --s_Count; }
    HiddenInterface(const HiddenInterface&) = delete;
    static bool IsHidden() { return s_Count > 0; }

private:
    static inline int s_Count = 0;
};

}
