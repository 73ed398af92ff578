#pragma once
#include "engine/scene/Component.h"
#include "settings/GameTitle.h"
#include "settings/catalogues/PlayersGuide.h"

namespace App {

/// Leafs through tips.
class PlayersGuideControl final : public engine::Component {
    ENGINE_TYPE(PlayersGuideControl)
public:
    void Initialize(GameTitle gameTitle);
    /// Without a list, those of the game settings.
    void Show(const engine::List<PlayersGuide::Page>* source, bool shuffle);
    void Hide();
};

}
