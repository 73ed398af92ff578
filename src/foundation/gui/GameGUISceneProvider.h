/*
 * Pairs game titles with interface blueprints and, as a service of the scene, creates the fitting
 * one when it is initialized. Deinitialize does nothing, as the created interface is a child of
 * this object.
 */
#pragma once
#include "engine/scene/Blueprint.h"
#include "engine/scene/Component.h"
#include "foundation/app/scene/IGameService.h"
#include "foundation/settings/GameTitle.h"

namespace App {

struct GameGUIType {
    ENGINE_RECORD(GameGUIType)
    App::GameTitle GameTitle{};
    engine::Held<engine::Blueprint> GUIBlueprint;
};

/// Makes the interface of the title that the scene is played as.
class GameGUISceneProvider final : public engine::Component, public IGameService {
    ENGINE_TYPE(GameGUISceneProvider)
public:
    void Initialize(const engine::Ref<IDataProvider>& dataProvider) override;
    void Deinitialize() override {}

private:
    void CreateGUI(GameTitle title);

    bool isTest = false;
    GameTitle testSceneHeroType = GameTitle::Oskiro;
    // The order matters: the first entry also stands in for missing titles.
    engine::List<GameGUIType> gameGUITypes;
};

}
