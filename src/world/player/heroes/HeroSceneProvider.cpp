/*
 * Holds the hero of a scene and lets decorators adjust him. On creation the regular hero is
 * switched off and the title is read from the game config. If no hero is set by the time the scene
 * runs, the provider looks him up and restarts the decorators, which then fetch him through the
 * provider.
 */
#include "world/player/heroes/HeroSceneProvider.h"
#include "engine/core/Describe.h"
#include "engine/effects/Line.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Scene.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/GameConfigProvider.h"

namespace {

/// The heroes that a scene can make.
class PlayerCreator final : public engine::Component {
    ENGINE_TYPE(PlayerCreator)
public:
    engine::List<engine::Held<engine::Blueprint>> playerBlueprints;
};

}

ENGINE_DESCRIBE(PlayerCreator) { ENGINE_FIELD(playerBlueprints); }
ENGINE_DESCRIBE(App::HeroSceneProvider) { ENGINE_FIELD(Player); }
ENGINE_DESCRIBE(App::PlayerDecoratorBase) { ENGINE_FIELD(Player); }
ENGINE_DESCRIBE(App::MinigameHeroDecorator) {}

namespace App {

void HeroSceneProvider::Initialize() {
    if (const auto regular = ServiceLocator::GetSceneling("Player", false)) regular->SetActive(false);
    CurrentHeroType = GameConfigProvider::Instance().GameConfig()->GameTitle();
}

void HeroSceneProvider::OnRun() {
    // A hero who is already set stays, and the decorators are not restarted for him.
    if (Player) return;
    Player = ServiceLocator::GetSceneling("Player", false);
    engine::List<engine::Ref<PlayerDecoratorBase>> decorators;
    engine::Scenes::FindAll(decorators);
    for (const auto& decorator : decorators) decorator->Restart();
}

void HeroSceneProvider::DespawnPlayer() {
    if (Player) Player->Destroy();
    Player = {};
}

engine::Ref<engine::Sceneling> MinigameHeroDecorator::GetPlayer() {
    const auto provider = ServiceLocator::Get<HeroSceneProvider>(false);
    return provider ? provider->Player : nullptr;
}

void MinigameHeroDecorator::OnStart() {
    PlayerDecoratorBase::OnStart();
    // Restart comes through here as well, so the rope is collapsed again for a hero who was found
    // later.
    Execute();
}

void MinigameHeroDecorator::OnExecute() {
    // The points keep their number but all move to the origin, which leaves the line without
    // length. Without a hero or a line nothing happens.
    if (const auto line = Player ? Player->FindComponent<engine::Line>() : nullptr)
        for (engine::Vector3& point : line->m_Points) point = {};
}

}
