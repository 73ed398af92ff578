#pragma once
#include "engine/core/Ref.h"

namespace App {

class KeyloadsSpawnDataBase;
class KeyloadsSpriteSpawnDataBase;

/// A list entry whose picture or model is loaded only while it is near the visible part of its list.
class IBatchableControl {
public:
    virtual ~IBatchableControl() = default;
    virtual engine::Ref<KeyloadsSpawnDataBase> SpawnDataBase() = 0;         ///< empty unless it loads a model
    virtual engine::Ref<KeyloadsSpriteSpawnDataBase> SpriteSpawnData() = 0; ///< empty unless it loads a picture
    /// Does nothing while the asset is loaded or loading.
    virtual void LoadBlueprint() = 0;
    virtual void DestroyBlueprint() = 0;
    virtual void SetActiveFrame(bool isActive) = 0;
};

}
