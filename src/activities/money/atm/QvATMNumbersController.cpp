/*
 * Runs a timed game in which the player copies a random PIN by tapping matching digits as they pop
 * up. Initialize has to come before Play, which starts an intro of changing digits; MixPinValues
 * then builds the real PIN and opens the game to taps. From there OnFrame drives the countdown and
 * the supply of digits, while a tapped digit reports back through EnteredPin. Digits and the
 * countdown display look the controller up among their parents, so they must sit below it in the
 * scene. Finish is the one way to a result, and it clears the game before raising the event.
 */
#include "activities/money/atm/QvATMNumbersController.h"

#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/audio/AudioClip.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/Image.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/PanelType.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/gui/contexts/ResultWithRewardAdsViewContext.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/records/AttributeData.h"
#include "foundation/services/ads/RewardedAdOffer.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/RewardsSettings.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"

namespace App {

using engine::Random, engine::Ref, engine::Time;

/// One digit of the PIN.
class PinNumber final : public engine::Component {
    ENGINE_TYPE(PinNumber)
public:
    // The values index m_Colors, so the colour list needs three entries in this order.
    enum Status { Waiting, Entered, Needed };
    void SetStatus(Status status) { pinText->SetColor(m_Colors[size_t(status)]); }
    Ref<engine::Text> pinText;

private:
    engine::List<engine::Color> m_Colors; ///< by status
};

/// A digit that pops up, stays a moment and goes.
class QvNumberControler final : public engine::Component, public engine::IPointerDown {
    ENGINE_TYPE(QvNumberControler)
public:
    // The digit stays a character so that EnteredPin can compare it directly with one of m_Pin.
    void SetNumber(char digit) { number = digit, numberText->SetText({digit}); }
    /// It flashes and goes.
    void MarkHit() {
        numberText->SetColor(Feedback::Green);
        // Jumps to the shrinking phase: with a lifetime of 2, a digit hit at 0.7 goes to 1.8 and
        // is gone 0.2 seconds later. The max keeps a digit that is already at 1.9 from growing
        // back.
        m_Age = std::max(m_Age, m_Lifetime - Fade);
    }
    void OnPointerDown(const engine::PointerEvent&) override {
        Sceneling()->FindInParents<IQvNumbersController>()->EnteredPin(*this);
    }
    char number = '0';

private:
    static constexpr float Fade = 0.2f; ///< seconds to grow and to shrink
    void OnFrame(float) override {
        // Unscaled time, as in the controller's timers, so a changed time scale does not alter how
        // long a digit lasts.
        m_Age += Time::UnscaledDelta();
        if (m_Age >= m_Lifetime) return DestroyNumber();
        // The nearer end of the lifetime sets the size. With a lifetime of 2, ages 0.1 and 1.9
        // both give half size, and age 1 gives 5, clamped to full size.
        Sceneling()->SetLocalScale(engine::Vector3::One * engine::Clamp01(std::min(m_Age, m_Lifetime - m_Age) / Fade));
    }
    void DestroyNumber() { Sceneling()->Destroy(); }

    Ref<engine::Text> numberText;
    float m_Lifetime = 2, m_Age = 0; ///< seconds
};

/// The countdown as three numbers between two shrinking bars.
class QvNumbersIndicator final : public engine::Component {
    ENGINE_TYPE(QvNumbersIndicator)
    void OnObjectCreated() override {
        m_Game = Sceneling()->FindInParents<IQvNumbersController>();
        // The authored width is the full one. It is kept because OnFrame overwrites the bar's
        // width, and scaling the current width would compound the shrinking.
        defaultWidthIndicator = leftIndicator->Width();
    }
    void OnFrame(float) override {
        // 75.25 seconds left shows as 01, 15 and 25; the last number is hundredths of a second.
        const float left = m_Game->CountDown();
        minutesText->SetText(engine::FormatFixed("{0:00}", int(left) / 60));
        secondText->SetText(engine::FormatFixed("{0:00}", int(left) % 60));
        miliSecondText->SetText(engine::FormatFixed("{0:00}", int(left * 100) % 100));
        // Before the countdown starts its starting value is 0, so the bars stay full instead of
        // dividing by zero.
        const float share = m_Game->CountDownStarted() != 0 ? left / m_Game->CountDownStarted() : 1;
        for (const auto& bar : {leftIndicator, rightIndicator}) {
            bar->SetSize({defaultWidthIndicator * share, bar->Height()});
            // The exact comparison works because the controller sets the time to 0 itself when it
            // runs out.
            bar->Sceneling()->SetActive(left != 0);
        }
    }

    Ref<engine::Text> minutesText, secondText, miliSecondText;
    Ref<engine::RectTransform> leftIndicator, rightIndicator;
    float defaultWidthIndicator = 0;
    Ref<IQvNumbersController> m_Game;
};

namespace {

char RandomDigit() { return char('0' + Random::Range(0, 10)); }

}

void QvATMNumbersController::Initialize(const HackingCreditCardSettings& settings,
                                        const Ref<GameplayDirector>& director) {
    // At least one digit, since the game reads the first entry of the PIN and of its row without a
    // check.
    m_PinLenght = std::max(1, settings.PinLength);
    m_Time = float(settings.Time) + AgentExtensions::GetAttributeValue(director->Player(), AttributeType::HackingTime);
    // The input device is read here, so a change of device has no effect on the speed until the
    // next Initialize.
    m_usedSpeedMultiplier = InputHelperManager::IsGamepad() ? m_SpeedMultiplierGamepad : m_SpeedMultiplier;
}

void QvATMNumbersController::Play() {
    m_IsActivated = true;
    // The flag is used up by this call: after an advert offer the old PIN and position stay, and a
    // later Play shuffles again.
    if (!std::exchange(m_IsStartAfterAds, false)) Shuffle();
}

// Raises no event, so a caller that abandons the game has to report the result itself.
void QvATMNumbersController::Stop() {
    m_IsActivated = m_CanPasteNumbersToScreen = m_IsStartAfterAds = false;
    m_CountDownStarted = 0;
    m_MixPinValuesTimer.Stop();
    m_AddNumberToScreenTimer.Stop();
    DestroyNumbers();
}

void QvATMNumbersController::DestroyNumbers() {
    for (const auto& panel : {m_PINPanel, m_PanelNumbers})
        for (const auto& child : panel->Sceneling()->Children()) child->Destroy();
    // The list refers to the row items just destroyed, so it must be emptied with them.
    m_PinDigits.Clear();
}

void QvATMNumbersController::Shuffle() {
    // Until the intro ends this blocks taps and holds the countdown.
    m_CanPasteNumbersToScreen = false;
    m_StartShuffle = Time::UnscaledNow();
    CreatePin();
    Feedback::Play(m_ShufleClip);
    MixPinValues();
}

void QvATMNumbersController::MixPinValues() {
    constexpr float IntroSeconds = 2, StepSeconds = 0.1f;
    if (Time::UnscaledNow() - m_StartShuffle < IntroSeconds) {
        // Only the texts change here; m_Pin is left alone, and the PIN made for the intro is
        // thrown away below.
        for (const auto& digit : m_PinDigits) digit->pinText->SetText({RandomDigit()});
        return m_MixPinValuesTimer.Run(StepSeconds);
    }
    // OnFrame calls this method whenever the timer is done, so it must not stay armed once the PIN
    // is final.
    m_MixPinValuesTimer.Stop();
    CreatePin();
    m_PinDigits[0]->SetStatus(PinNumber::Needed);
    m_CanPasteNumbersToScreen = true;
    // The full length against which the indicator measures its bars.
    m_CountDownStarted = m_Time;
    m_AddNumberToScreenTimer.Run(0.01f);
    Feedback::Play(m_CorrectClip);
}

void QvATMNumbersController::CreatePin() {
    constexpr float ChanceSeconds = 5; // in which the needed digit is not forced
    DestroyNumbers();
    m_PinTypePosition = 0;
    m_Pin.clear();
    for (int i = 0; i < m_PinLenght; ++i) {
        m_Pin += RandomDigit();
        m_PinDigits.Add(m_PinNumber->Instantiate(m_PINPanel->Sceneling())->FindComponent<PinNumber>());
        m_PinDigits.Last()->pinText->SetText({m_Pin.back()});
        m_PinDigits.Last()->SetStatus(PinNumber::Waiting);
    }
    // For the first five seconds the needed digit comes up by chance alone.
    m_PastedCorrectNumberTime = Time::UnscaledNow() + ChanceSeconds;
}

void QvATMNumbersController::OnFrame(float) {
    // A frame without played time also holds back both timer checks below, although the timers run
    // on real time.
    const float seconds = SecondsPlayed();
    if (!m_IsActivated || seconds == 0) return;
    // The multiplier stretches the time: at 0.5, one second of play costs half a second, so 15
    // seconds last 30.
    if (m_CanPasteNumbersToScreen && (m_Time -= seconds * m_usedSpeedMultiplier) < 0) {
        m_Time = 0;
        return Lose();
    }
    if (m_MixPinValuesTimer.Done()) MixPinValues();
    if (m_AddNumberToScreenTimer.Done()) AddNumberToScreen();
}

void QvATMNumbersController::AddNumberToScreen() {
    constexpr float Spacing = 120; // canvas units
    // Armed again before the search for a place, so a crowded panel delays the next digit but does
    // not end the supply.
    m_AddNumberToScreenTimer.Run(Random::Range(0.1f, 0.4f));
    const auto others = m_PanelNumbers->Sceneling()->Children();
    for (int attempt = 0; attempt < m_PinLenght; ++attempt) {
        const engine::Vector3 place{Random::Range(-0.5f, 0.5f) * m_PanelNumbers->Width(),
                                    Random::Range(-0.5f, 0.5f) * m_PanelNumbers->Height(), 0};
        // Too close to a digit already there, so another place is tried. When the attempts run
        // out, nothing is added this time.
        if (others.Find([&](const auto& other) { return Distance(other->LocalPosition(), place) < Spacing; })) continue;
        // Decided once a place is found, so a failed search does not use up the forced digit. The
        // next one falls due one to three seconds later.
        const bool isForced = Time::UnscaledNow() > m_PastedCorrectNumberTime;
        if (isForced) m_PastedCorrectNumberTime = Time::UnscaledNow() + Random::Range(1.f, 3.f);
        const auto digit = m_Number->Instantiate(m_PanelNumbers->Sceneling());
        digit->SetLocalPosition(place);
        digit->SetLocalScale({});
        digit->FindComponent<QvNumberControler>()->SetNumber(isForced ? m_Pin[size_t(m_PinTypePosition)]
                                                                      : RandomDigit());
        return;
    }
}

void QvATMNumbersController::EnteredPin(QvNumberControler& digit) {
    if (!m_CanPasteNumbersToScreen) return;
    // A wrong tap costs no time and leaves the digit and the position as they were.
    if (digit.number != m_Pin[size_t(m_PinTypePosition)]) return Feedback::Play(m_WrongClip);
    digit.MarkHit();
    Feedback::Play(m_CorrectClip);
    m_PinDigits[size_t(m_PinTypePosition++)]->SetStatus(PinNumber::Entered);
    // Must precede the next line: after the last digit of a five-digit PIN the position is 5, past
    // the end of the row.
    if (m_PinTypePosition == m_PinLenght) return Finish(MinigameResult::Completed);
    m_PinDigits[size_t(m_PinTypePosition)]->SetStatus(PinNumber::Needed);
}

void QvATMNumbersController::Finish(MinigameResult result) {
    // Stopping first lets a listener start a new game without having it cleared afterwards.
    Stop();
    OnFinishedGame.Raise(result);
}

void QvATMNumbersController::Lose() {
    Feedback::Play(m_LoseClip);
    const std::string& adID = SettingsManager::RewardsSettings()->ATMSettings().CreditCardTimeBonusAdID();
    // With no advert to offer, the loss is final at once.
    if (RewardedAdOffer advert; !advert.Bind(adID) || !advert.CanWatch()) return Finish(MinigameResult::Failed);
    using Offer = ResultWithRewardAdsViewContext;
    const auto offer = std::make_shared<Offer>();
    offer->TitleText = Feedback::Text(4156);
    offer->RewardLabelText = Feedback::Text(4162);
    offer->RewardText = Feedback::Text(4157);
    offer->CloseButtonText = Feedback::Text(Feedback::CloseTextID);
    offer->IsRewardWithoutAd = false;
    offer->AdInGameID = adID;
    offer->OnClose = {this, [this](const Offer&) { Finish(MinigameResult::Failed); }};
    // The ID is captured by value because the callback can run after this method has returned. An
    // advert that was not completed changes nothing.
    offer->OnAdCompleted = {this, [this, adID](AdsShowResultType result, const Offer&) {
                                if (result != AdsShowResultType::Completed) return;
                                // Ticks become seconds: 300,000,000 ticks give 30.
                                m_Time = m_CountDownStarted = float(Feedback::AdRewardTime(adID).Ticks()) / 1e7f;
                            }};
    // Keeps OnFrame from losing the game again while the offer is open. PIN and position are kept
    // for Play.
    m_IsActivated = false;
    m_IsStartAfterAds = true;
    ServiceLocator::Get<ViewsManager>()->ShowNestedView(PanelType::ResultWithRewardAds, offer);
}

}

ENGINE_DESCRIBE(App::PinNumber) {
    ENGINE_FIELD(pinText);
    ENGINE_FIELD(m_Colors);
}
ENGINE_DESCRIBE(App::QvNumberControler) {
    ENGINE_FIELD(numberText);
    ENGINE_FIELD(m_Lifetime);
}
// The full width and the game are not listed, because OnObjectCreated fills them in.
ENGINE_DESCRIBE(App::QvNumbersIndicator) {
    ENGINE_FIELD(minutesText);
    ENGINE_FIELD(secondText);
    ENGINE_FIELD(miliSecondText);
    ENGINE_FIELD(leftIndicator);
    ENGINE_FIELD(rightIndicator);
}
ENGINE_DESCRIBE(App::QvATMNumbersController) {
    ENGINE_FIELD(m_SpeedMultiplier);
    ENGINE_FIELD(m_SpeedMultiplierGamepad);
    ENGINE_FIELD(m_PINPanel);
    ENGINE_FIELD(m_PanelNumbers);
    // These blueprints must carry QvNumberControler and PinNumber respectively, as the components
    // are used without a check.
    ENGINE_FIELD(m_Number);
    ENGINE_FIELD(m_PinNumber);
    ENGINE_FIELD(m_CorrectClip);
    ENGINE_FIELD(m_WrongClip);
    ENGINE_FIELD(m_ShufleClip);
    ENGINE_FIELD(m_LoseClip);
}
