#pragma once
#include "activities/money/minigames/Minigame.h"
#include "engine/assets/Asset.h"
#include "foundation/util/time/DurationTimer.h"

namespace engine {
class AudioClip;
class Blueprint;
class RectTransform;
}

namespace App {

class GameplayDirector;
class PinNumber;
class QvNumberControler;
struct HackingCreditCardSettings;

class IQvNumbersController {
public:
    virtual ~IQvNumbersController() = default;
    virtual void EnteredPin(QvNumberControler& digit) = 0;
    virtual float CountDown() const = 0;        ///< seconds left
    virtual float CountDownStarted() const = 0; ///< seconds at the start; 0 before it
};

/// The PIN game: digits pop up on a panel, and the player taps the one that the PIN needs next.
class QvATMNumbersController final : public engine::Component, public IQvNumbersController {
    ENGINE_TYPE(QvATMNumbersController)
public:
    void Initialize(const HackingCreditCardSettings& settings, const engine::Ref<GameplayDirector>& director);
    /// A new game, or the old one after the advert offer.
    void Play();
    void Stop();

    void EnteredPin(QvNumberControler& digit) override;
    float CountDown() const override { return m_Time; }
    float CountDownStarted() const override { return m_CountDownStarted; }

    engine::Event<MinigameResult> OnFinishedGame;

private:
    void OnFrame(float) override;
    void Shuffle();
    void MixPinValues();
    void CreatePin();
    void AddNumberToScreen();
    void DestroyNumbers();
    void Lose();
    void Finish(MinigameResult result);

    int m_PinLenght = 5;
    float m_Time = 15;                                             ///< seconds left
    float m_SpeedMultiplier = 1, m_SpeedMultiplierGamepad = 0.5f;  ///< of the countdown
    engine::Ref<engine::RectTransform> m_PINPanel, m_PanelNumbers; ///< the row, and where digits pop up
    engine::Held<engine::Blueprint> m_Number, m_PinNumber;
    engine::Held<engine::AudioClip> m_CorrectClip, m_WrongClip, m_ShufleClip, m_LoseClip;

    bool m_IsActivated = false;
    bool m_CanPasteNumbersToScreen = false; ///< the intro is over
    bool m_IsStartAfterAds = false;
    int m_PinTypePosition = 0;
    std::string m_Pin;
    engine::List<engine::Ref<PinNumber>> m_PinDigits;
    double m_PastedCorrectNumberTime = 0; ///< real time from which the needed digit is forced
    double m_StartShuffle = 0;            ///< real time
    float m_CountDownStarted = 0, m_usedSpeedMultiplier = 1;
    DurationTimer m_MixPinValuesTimer{TimeType::Unscaled}, m_AddNumberToScreenTimer{TimeType::Unscaled};
};

}
