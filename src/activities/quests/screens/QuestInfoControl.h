#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Text;
}

namespace App {

class GameplayObjective;

/// An objective's short description with its countdown, for screens that want them beside the HUD's own.
class QuestInfoControl final : public engine::Component {
    ENGINE_TYPE(QuestInfoControl)
public:
    void Show(const engine::Ref<GameplayObjective>& objective);
    void Hide();
    void CleanText();
    void OnTextChanged();

private:
    void OnObjectCreated() override;
    void OnFrame(float deltaTime) override;

    engine::Ref<engine::Text> textCountDown, textDescription;
    engine::Ref<GameplayObjective> m_Objective;
    float updateTime = 0; ///< seconds until the countdown is redrawn
};

}
