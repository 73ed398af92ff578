#pragma once
#include "engine/scene/Component.h"
#include "foundation/gui/ListenerScope.h"

namespace engine {
class Text;
}

namespace App {

class RadioPlayer;

/// The radio panel of the vehicle screens. It does nothing in a scene without a radio.
class RadioPlayerControl final : public engine::Component {
    ENGINE_TYPE(RadioPlayerControl)
public:
    void Initialize();
    void OnShow() { UpdateControls(); }
    void RegisterInputs();
    void UnregisterInputs() { m_Inputs.Clear(); }
    /// Without them it can only be switched on and off.
    void ShowStationKeys(bool areShown);

private:
    void Previous();
    void Next();
    void Play();
    void Stop();
    void PlayOrStop();
    void UpdateControls();

    engine::Ref<engine::Text> textName;
    engine::Ref<engine::Button> buttonPrev, buttonNext, buttonPlay, buttonStop;
    engine::Ref<RadioPlayer> radioPlayer;
    ListenerScope m_Inputs{this};
};

}
