/*
 * Keeps the coin balance, the level bar and the experience window in step with the SlotPlayer
 * singleton. The two displays subscribe to its events on their first frame and then draw once
 * themselves, since an event only reports a later change. A new level redraws the bar, pays the
 * reward and opens a message through SlotGuiController. The experience window listens to nothing
 * and reads its value as it opens.
 */
#include "activities/slots/SlotPlayer.h"
#include "activities/slots/lobby/Sliders.h"
#include "activities/slots/popups/GuiController.h"
#include "engine/core/Describe.h"

namespace App::Slots {

/// Counts the coins up; a fall shows at once.
class BalanceGUIController final : public engine::Component {
    ENGINE_TYPE(BalanceGUIController)
    void OnFirstFrame() override {
        const auto player = SlotPlayer::Instance;
        const auto show = [this](int coins) { SetTextString(balanceAmountText, FormatCoins(coins)); };
        // The tween must exist before the change event is subscribed, because that handler uses it
        // without a check.
        balanceTween = std::make_shared<TweenIntValue>(this, player->Coins(), 1.0f, 3.0f, true, show);
        player->ChangeCoinsEvent.Add(this, [this](int coins) { balanceTween->Tween(coins, 100); });
        player->LoadCoinsEvent.Add(this, show);
        show(player->Coins());
    }

    Label balanceAmountText;
    std::shared_ptr<TweenIntValue> balanceTween;
};

/// Shows the level and its progress, and offers the reward of a new level.
class LevelGUIController final : public engine::Component {
    ENGINE_TYPE(LevelGUIController)
    void OnFirstFrame() override {
        const auto player = SlotPlayer::Instance;
        player->ChangeLevelProgressEvent.Add(this, &LevelGUIController::Refresh);
        player->LoadLevelProgressEvent.Add(this, &LevelGUIController::Refresh);
        player->LoadLevelEvent.Add(this, &LevelGUIController::Refresh);
        player->ChangeLevelEvent.Add(this, &LevelGUIController::OnLevel);
        Refresh();
    }
    void Refresh() {
        // A fill that is still running is stopped first, or it would go on writing over the value
        // set below.
        m_Fill.Cancel();
        SetTextString(LevelNumberText, levelNumberPrefix + std::to_string(SlotPlayer::Instance->Level()));
        // Progress is in percent and the fill runs from 0 to 1, so 45 percent gives 0.45. A bar at
        // 0.30 glides up to that; one at 0.90 that must show 0.05 after a new level jumps there.
        const float shown = progressSlider->FillAmount(), fill = SlotPlayer::Instance->LevelProgress() / 100;
        if (fill <= shown) return progressSlider->SetFillAmount(fill);
        m_Fill =
            engine::Tweens::Run(this, shown, fill, 0.3f, [this](float value) { progressSlider->SetFillAmount(value); });
    }
    void OnLevel(int level, int reward, bool useReward) {
        Refresh();
        if (!useReward || reward < 1) return;
        SlotPlayer::Instance->AddCoins(reward); // the window only tells
        // A box shows only the buttons that have a callback, so the empty lambdas bring up all
        // three, and each merely closes the box. Passing {} would hide them.
        SlotGuiController::Instance->ShowMessageWithYesNoCloseButton(
            LevelUpCongratulationBlueprint, FormatCoins(reward), std::to_string(level), [] {}, [] {}, [] {});
    }

    Label LevelNumberText;
    Ref<ProgressSlider> progressSlider;
    Held<Blueprint> LevelUpCongratulationBlueprint;
    std::string levelNumberPrefix;
    engine::Tween m_Fill;
};

class LevelXP_PU final : public PopUpsController {
    ENGINE_TYPE(LevelXP_PU)
    void RefreshWindow() override {
        SetTextString(XPValue, engine::Format("{0:00.0}", SlotPlayer::Instance->LevelProgress()));
    }

    Label XPValue;
};

}

ENGINE_DESCRIBE(App::Slots::BalanceGUIController) { ENGINE_FIELD(balanceAmountText); }
ENGINE_DESCRIBE(App::Slots::LevelGUIController) {
    ENGINE_FIELD(LevelNumberText);
    ENGINE_FIELD(progressSlider);
    ENGINE_FIELD(LevelUpCongratulationBlueprint);
    ENGINE_FIELD(levelNumberPrefix);
}
ENGINE_DESCRIBE(App::Slots::LevelXP_PU) { ENGINE_FIELD(XPValue); }
