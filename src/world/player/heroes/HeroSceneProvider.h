#pragma once
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/settings/GameTitle.h"

namespace App {

/// The hero of a scene outside the open world, where a model stands in for the regular one.
class HeroSceneProvider final : public GameplayManager {
    ENGINE_TYPE(HeroSceneProvider)
public:
    engine::Ref<engine::Sceneling> Player; ///< authored, or else the hero that the scene has spawned by its run
    GameTitle CurrentHeroType{};

    using GameplayManager::Initialize;
    /// The hero of this title, in place of the regular one.
    void Initialize();
    void Initialize(GameTitle gameTitle) { CurrentHeroType = gameTitle; }
    const engine::Ref<engine::Sceneling>& SpawnPlayer() const { return Player; }
    void DespawnPlayer();

private:
    void OnObjectCreated() override { Initialize(); }
    void OnRun() override;
};

/// Adjusts the hero when such a scene starts.
class PlayerDecoratorBase : public engine::Component {
    ENGINE_TYPE(PlayerDecoratorBase)
public:
    engine::Ref<engine::Sceneling> Player;

    virtual void Execute() { OnExecute(); }
    /// For a hero who was spawned after the decorator started.
    void Restart() { OnStart(); }

protected:
    virtual engine::Ref<engine::Sceneling> GetPlayer() = 0;
    virtual void OnExecute() = 0;
    virtual void OnStart() { Player = GetPlayer(); }

private:
    void OnFirstFrame() final { OnStart(); }
};

/// For minigames: collapses the rope line of the model that stands in for the hero.
class MinigameHeroDecorator : public PlayerDecoratorBase {
    ENGINE_TYPE(MinigameHeroDecorator)
protected:
    engine::Ref<engine::Sceneling> GetPlayer() override;
    void OnExecute() override;
    void OnStart() override;
};

}
