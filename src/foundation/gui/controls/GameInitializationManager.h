/*
 * Declares a game service that does its work once in Initialize, holds the start screen it found,
 * and has nothing to undo in Deinitialize.
 */
#pragma once
#include "engine/scene/Component.h"
#include "foundation/app/scene/IGameService.h"

namespace App {

class InitialGameControl;

/// Brings the start screen up, in the device's language.
class GameInitializationManager final : public engine::Component, public IGameService {
    ENGINE_TYPE(GameInitializationManager)
public:
    void Initialize(const engine::Ref<IDataProvider>& dataProvider) override;
    void Deinitialize() override {}

private:
    engine::Ref<InitialGameControl> gameControl;
};

}
