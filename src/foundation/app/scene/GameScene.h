#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/app/scene/SceneBase.h"

namespace App {

/// The root of a scene with a user interface, which is made from its template first of all.
class GameScene : public SceneBase {
    ENGINE_TYPE(GameScene)
protected:
    /// Nothing for a scene without one.
    virtual engine::AssetLink<engine::Blueprint> GetGUIBlueprint() const { return {}; }
    void OnInitializationStart() override;
    void OnDeinitialize() override;

private:
    engine::Ref<engine::Sceneling> m_GUI;
};

class MainMenuScene final : public GameScene {
    ENGINE_TYPE(MainMenuScene)
protected:
    engine::AssetLink<engine::Blueprint> GetGUIBlueprint() const override;
    /// Offers to synchronise the progress or the achievements, or asks for a rating: one of them at most.
    void OnRun() override;

private:
    void TryRateReview(bool isShowNested);
};

class CityGameScene final : public GameScene {
    ENGINE_TYPE(CityGameScene)
protected:
    engine::AssetLink<engine::Blueprint> GetGUIBlueprint() const override;
    void OnInitialize() override;
};

class MiniGameScene : public GameScene {
    ENGINE_TYPE(MiniGameScene)
};
class HairdressingSaloneScene final : public MiniGameScene {
    ENGINE_TYPE(HairdressingSaloneScene)
};
class DummyGameScene final : public SceneBase {
    ENGINE_TYPE(DummyGameScene)
};
class LootScene final : public SceneBase {
    ENGINE_TYPE(LootScene)
};

/// Loaded without a record of its own.
class AssetsDownloaderScene final : public SceneBase {
    ENGINE_TYPE(AssetsDownloaderScene)
protected:
    bool CanInitializeSettings() const override { return false; }
};

}
