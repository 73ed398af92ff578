#pragma once
#include "engine/core/Object.h"

namespace App {

// What some screens are opened with. The features that open them implement these.

class ISceneLoadingContext {
public:
    virtual ~ISceneLoadingContext() = default;
};
class IPlayersGuideContext {
public:
    virtual ~IPlayersGuideContext() = default;
};

}
