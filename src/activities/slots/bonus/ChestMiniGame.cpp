/*
 * Runs a bonus window in which the player opens one of several closed chests and wins the coins
 * inside. The window draws each chest's amount beforehand, lets the chests grow in one after
 * another and then lifts its touch blocker. Pick takes the player's choice, puts the blocker back
 * and pays at once, while the chest plays its opening by itself.
 */
#include "activities/slots/SlotPlayer.h"
#include "activities/slots/machine/JackPotController.h"
#include "activities/slots/popups/GuiController.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"

namespace App::Slots {

class ChestBehavior final : public engine::Component {
    ENGINE_TYPE(ChestBehavior)
public:
    // Opens the chest once; further calls do nothing. Coins must be set before, as Open shows the
    // amount later on.
    void Click() {
        if (!std::exchange(m_IsOpen, true)) StartRunlet(Open());
    }

    int Coins = 0;

private:
    void OnObjectCreated() override {
        if (closedChest) SetImageSprite(FindComponent<engine::Image>(), closedChest);
    }
    Runlet Open() {
        // At by = 1 the chest is 1.5 times as wide and half as high; at 0 it has its normal shape.
        const auto squash = [this](float by) { Sceneling()->SetLocalScale({1 + by / 2, 1 - by / 2, 1}); };
        co_await Animate(0.1f, squash);
        if (move) {
            const auto rect = FindComponent<engine::RectTransform>();
            // Runs alongside the bounce below, as it is not awaited. Each step is measured from
            // the starting position, so the offsets do not add up.
            engine::Tweens::Run(this, 0, Drop, 0.15f, [rect, from = rect->AnchoredPosition()](float by) {
                rect->SetAnchoredPosition(from - Vector2{0, by});
            });
        }
        co_await Animate(0.25f, [&](float t) { squash(1 - t); }, Ease::OutBounce);
        SetImageSprite(FindComponent<engine::Image>(), openedChest);
        SetShown(chestLight, true);
        SetShown(coinsText, true);
        SetTextString(coinsText, FormatCoins(Coins));
        if (coinsFountain && coinsFountainPosition)
            coinsFountain->Sceneling()->SetPosition(coinsFountainPosition->Position());
        if (coinsFountain) coinsFountain->Jump();
        // The light pulses for as long as it exists. Alpha goes from about 0.71 up to 1 and back,
        // and since both ends are equal the rounds join without a jump. Without a light the runlet
        // ends here.
        while (chestLight)
            co_await Animate(
                1, [this](float t) { chestLight->SetAlpha(std::cos((t - 0.5f) * std::numbers::pi_v<float> / 2)); });
    }

    static constexpr float Drop = 25; ///< canvas units; the same at every frame rate

    Picture chestLight;
    SpriteAsset closedChest, openedChest;
    Ref<CoinProcAnim> coinsFountain;
    Node coinsFountainPosition; ///< may be missing
    Label coinsText;
    bool move = false; ///< it sinks a little as it opens
    bool m_IsOpen = false;
};

/// Closed chests, of which the player opens one.
class ChestMiniGamePU final : public PopUpsController {
    ENGINE_TYPE(ChestMiniGamePU)
    void RefreshWindow() override {
        // Puts wrong limits in order: a minimum of 3 with a maximum of 1 gives 3 for both. The
        // amounts drawn are multiples of 100.
        const int least = std::max(minCoinsInChest, 0), most = std::max(maxCoinsInChest, least);
        // Keeps the chests shut while they grow, since growing and opening both write the chest's
        // scale.
        touchBlocker->SetActive(true);
        float delay = 0;
        for (const auto& chest : chests) {
            chest->Coins = 100 * engine::Random::Range(least, most + 1);
            chest->FindComponent<engine::Button>()->Clicked().Add(this, [this, chest] {
                if (!touchBlocker->IsActiveSelf()) Pick(chest); // keys and gamepads reach past the blocker
            });
            const auto grow = [chest](float t) { chest->Sceneling()->SetLocalScale({t, t, 1}); };
            // Hides the chest at once, or it would stand at full size until its delay is over.
            grow(0);
            engine::Tweens::Run(this, 0, 1, 0.5f, grow,
                                {.ease = Ease::OutBounce, .delay = std::exchange(delay, delay + 0.35f)});
        }
        // The moment the last chest is fully grown. With three chests delay ends at 1.05, the last
        // one starts at 0.70 and takes 0.5, so both ways give 1.20 seconds.
        CallLater(delay + 0.15f, [this] { touchBlocker->SetActive(m_IsPicked); });
    }
    /// Not before a chest is open, or the prize would be lost.
    void Dismiss() override {
        if (m_IsPicked) CloseWindow();
    }
    void Pick(const Ref<ChestBehavior>& chest) {
        // Set together with the blocker, which stops a second pick by touch or key. The window can
        // be closed from now on, and as the coins are added right here, closing it during the
        // animation loses nothing.
        m_IsPicked = true;
        touchBlocker->SetActive(true);
        m_CloseButton->SetActive(true);
        chest->Click();
        SlotPlayer::Instance->AddCoins(chest->Coins);
    }

    List<Ref<ChestBehavior>> chests;
    Node touchBlocker, m_CloseButton;
    int minCoinsInChest = 1, maxCoinsInChest = 1; ///< hundreds of coins
    bool m_IsPicked = false;
};

}

ENGINE_DESCRIBE(App::Slots::ChestBehavior) {
    ENGINE_FIELD(chestLight);
    ENGINE_FIELD(closedChest);
    ENGINE_FIELD(openedChest);
    ENGINE_FIELD(coinsFountainPosition);
    ENGINE_FIELD(move);
    ENGINE_FIELD(coinsFountain);
    ENGINE_FIELD(coinsText);
}
ENGINE_DESCRIBE(App::Slots::ChestMiniGamePU) {
    ENGINE_FIELD(chests);
    ENGINE_FIELD(touchBlocker);
    ENGINE_FIELD(m_CloseButton);
    ENGINE_FIELD(minCoinsInChest);
    ENGINE_FIELD(maxCoinsInChest);
}
