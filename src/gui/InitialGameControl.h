/*
 * A start screen that shows a title and a progress value as a bar and as text, wired up by
 * Initialize before use.
 */
#pragma once
#include "engine/scene/Component.h"

namespace engine { class Image; class Text; }

namespace App {

class IGameConfig;

/// The start screen: the title and its progress.
class InitialGameControl final : public engine::Component {
    ENGINE_TYPE(InitialGameControl)
public:
    void Initialize(const engine::Ref<IGameConfig>& gameConfig);
    void Activate();
    void SetProgress(float progress);    ///< 0..1

private:
    // Filled by Initialize; each stays empty if its child is missing.
    engine::Ref<engine::Image> imageProgress;
    engine::Ref<engine::Text> textProgress, textTitle;
};

}
