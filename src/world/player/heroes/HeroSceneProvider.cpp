#include "world/player/heroes/HeroSceneProvider.h"
#include "engine/core/Describe.h"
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

namespace App {

void HeroSceneProvider::Initialize() {
    if (const auto regular = ServiceLocator::GetSceneling("Player", false)) regular->SetActive(false);
    CurrentHeroType = GameConfigProvider::Instance().GameConfig()->GameTitle();
}

void HeroSceneProvider::OnRun() {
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

}
