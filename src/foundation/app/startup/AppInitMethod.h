#pragma once

namespace App {

/// Process-wide initialisers, run in their order just before the first scene loads.
class AppInitMethod {
public:
    static void RegisterInit(std::function<void()> action, int order);
    static void RuntimeInit();
};

}
