/*
 * Pairs game titles with blueprints of their services, and lets a component instantiate the
 * matching one when it is initialized.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Component.h"
#include "foundation/app/scene/IGameService.h"
#include "foundation/settings/GameTitle.h"

namespace App {

struct ServicesExtraType {
    ENGINE_RECORD(ServicesExtraType)
    App::GameTitle GameTitle{};
    engine::Held<engine::Blueprint> ServicesExtraBlueprint;
};

/// Puts the services that only one title has into the scene.
class ServicesExtraProvider final : public engine::Component, public IGameService {
    ENGINE_TYPE(ServicesExtraProvider)
public:
    // Order matters: the first entry also serves a title that has none of its own.
    engine::List<ServicesExtraType> servicesExtras;

    void Initialize(const engine::Ref<IDataProvider>& dataProvider) override;
    void Deinitialize() override {}

private:
    void CreateConfig(GameTitle title);
};

}
