#pragma once
#include "engine/core/List.h"

namespace App {

class IPlayersGuidePage;

// What some screens are opened with. The features that open them implement these.

class ISceneLoadingContext {
public:
    virtual ~ISceneLoadingContext() = default;
    virtual float Progress() const = 0; ///< 0..1
};

class IAssetPackRequest {
public:
    virtual ~IAssetPackRequest() = default;
    virtual const engine::List<std::string>& AssetPacks() const = 0;
};

class IPlayersGuideContext {
public:
    virtual ~IPlayersGuideContext() = default;
    virtual engine::List<const IPlayersGuidePage*> Pages() const = 0;
    /// Reading it does not count as reading the players' guide.
    virtual bool IsMinorGuide() const = 0;
};

}
