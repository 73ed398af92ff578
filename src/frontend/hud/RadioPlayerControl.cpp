/*
 * Connects the panel's name label, buttons and keys to the radio player. Initialize has to run
 * before RegisterInputs, because it looks up the player on which everything else depends. Clicks
 * and keys end in the same handlers, and the player's Changed event leads back to UpdateControls,
 * so the panel shows the player's state and keeps none of its own.
 */
#include "frontend/hud/RadioPlayerControl.h"
#include "engine/core/Describe.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "world/sound/RadioPlayer.h"

ENGINE_DESCRIBE(App::RadioPlayerControl) {
    ENGINE_FIELD(textName);
    ENGINE_FIELD(buttonPrev);
    ENGINE_FIELD(buttonNext);
    ENGINE_FIELD(buttonPlay);
    ENGINE_FIELD(buttonStop);
}

namespace App {

void RadioPlayerControl::Initialize() {
    radioPlayer = ServiceLocator::Get<RadioPlayer>(false);
    if (!radioPlayer) return;
    radioPlayer->Changed().AddUnique(this, &RadioPlayerControl::UpdateControls);
    buttonPrev->Clicked().AddUnique(this, &RadioPlayerControl::Previous);
    buttonNext->Clicked().AddUnique(this, &RadioPlayerControl::Next);
    buttonPlay->Clicked().AddUnique(this, &RadioPlayerControl::Play);
    buttonStop->Clicked().AddUnique(this, &RadioPlayerControl::Stop);
}

void RadioPlayerControl::RegisterInputs() {
    if (!radioPlayer) return;
    const auto input = ServiceLocator::GetInput();
    for (const auto& [key, action] : {std::pair{&input->AltGUI_LB, &RadioPlayerControl::Previous},
                                      {&input->AltGUI_RB, &RadioPlayerControl::Next},
                                      {&input->AltGUI2, &RadioPlayerControl::PlayOrStop}})
        m_Inputs.OnClick(*key, [this, action] {
            // The keys stay registered while the panel is hidden, so this is asked at each press.
            if (Sceneling()->IsActive()) (this->*action)();
        });
    UpdateControls();
}

void RadioPlayerControl::ShowStationKeys(bool areShown) {
    for (const auto& button : {buttonPrev, buttonNext}) button->Sceneling()->SetActive(areShown);
}

void RadioPlayerControl::Previous() {
    // Hiding the button through ShowStationKeys thereby switches off its key too.
    if (buttonPrev->Sceneling()->IsActive()) radioPlayer->SetPreviousStation();
}

void RadioPlayerControl::Next() {
    if (buttonNext->Sceneling()->IsActive()) radioPlayer->SetNextStation();
}

void RadioPlayerControl::Play() { radioPlayer->StarRadio(0, false); }
void RadioPlayerControl::Stop() { radioPlayer->Stop(); }
void RadioPlayerControl::PlayOrStop() { radioPlayer->IsStopped() ? Play() : Stop(); }

void RadioPlayerControl::UpdateControls() {
    // OnShow also comes here in a scene without a radio.
    if (!radioPlayer) return;
    textName->SetText(radioPlayer->Name());
    // One of the two buttons is always shown, by the same test with which PlayOrStop chooses.
    buttonPlay->Sceneling()->SetActive(radioPlayer->IsStopped());
    buttonStop->Sceneling()->SetActive(!radioPlayer->IsStopped());
}

}
