#pragma once
#include "engine/scene/Component.h"
#include "foundation/settings/GameTitle.h"

namespace engine {
class Image;
class Text;
}

namespace App {

class IGameConfig;
class PlayersGuideControl;

/// The start screen: the title, its progress, and tips while it takes long.
class InitialGameControl final : public engine::Component {
    ENGINE_TYPE(InitialGameControl)
public:
    App::GameTitle GameTitle() const { return gameTitle; }
    void Initialize(const engine::Ref<IGameConfig>& gameConfig);
    void Activate();
    void SetProgress(float progress); ///< 0..1
    void ShowGuide();
    void Deactivate() { Sceneling()->SetActive(false); }
    /// "City - Our Company" without the company.
    static std::string GetShortTitle(const engine::Ref<IGameConfig>& gameConfig);

private:
    App::GameTitle gameTitle{};
    engine::Ref<PlayersGuideControl> guideControl; ///< this and all below may be missing
    engine::Ref<engine::Image> imageProgress;
    engine::Ref<engine::Text> textProgress, textTitle;
};

}
