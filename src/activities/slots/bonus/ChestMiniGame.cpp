#include "activities/slots/SlotPlayer.h"
#include "activities/slots/machine/JackPotController.h"
#include "activities/slots/popups/GuiController.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"

namespace App::Slots {

class ChestBehavior final : public engine::Component {
    ENGINE_TYPE(ChestBehavior)
public:
    void Open() { StartRunlet(Opening()); }

    int Coins = 0;

private:
    Runlet Opening() {
        const auto squash = [this](float by) { Sceneling()->SetLocalScale({1 + by / 2, 1 - by / 2, 1}); };
        co_await Animate(0.1f, squash);
        co_await Animate(0.25f, [&](float t) { squash(1 - t); }, Ease::OutBounce);
        SetImageSprite(FindComponent<engine::Image>(), openedChest);
        SetShown(chestLight, true);
        SetShown(coinsText, true);
        SetTextString(coinsText, FormatCoins(Coins));
        if (coinsFountain) coinsFountain->Jump();
        while (chestLight)
            co_await Animate(
                1, [this](float t) { chestLight->SetAlpha(std::cos((t - 0.5f) * std::numbers::pi_v<float> / 2)); });
    }

    Picture chestLight;
    SpriteAsset openedChest;
    Ref<CoinProcAnim> coinsFountain;
    Label coinsText;
};

/// Closed chests, of which the player opens one.
class ChestMiniGamePU final : public PopUpsController {
    ENGINE_TYPE(ChestMiniGamePU)
    void RefreshWindow() override {
        const int least = std::max(minCoinsInChest, 0), most = std::max(maxCoinsInChest, least);
        touchBlocker->SetActive(true);
        float delay = 0;
        for (const auto& chest : chests) {
            chest->Coins = 100 * engine::Random::Range(least, most + 1);
            chest->FindComponent<engine::Button>()->Clicked().Add(this, [this, chest] { Pick(chest); });
            const auto grow = [chest](float t) { chest->Sceneling()->SetLocalScale({t, t, 1}); };
            grow(0);
            engine::Tweens::Run(this, 0, 1, 0.5f, grow,
                                {.ease = Ease::OutBounce, .delay = std::exchange(delay, delay + 0.35f)});
        }
        CallLater(delay + 0.15f, [this] { touchBlocker->SetActive(false); });
    }
    void Pick(const Ref<ChestBehavior>& chest) {
        if (touchBlocker->IsActiveSelf()) return; // keys and gamepads reach past it
        touchBlocker->SetActive(true);
        chest->Open();
        SlotPlayer::Instance->AddCoins(chest->Coins);
    }

    List<Ref<ChestBehavior>> chests;
    Node touchBlocker;
    int minCoinsInChest = 1, maxCoinsInChest = 1; ///< hundreds of coins
};

}

ENGINE_DESCRIBE(App::Slots::ChestBehavior) {
    ENGINE_FIELD(chestLight);
    ENGINE_FIELD(openedChest);
    ENGINE_FIELD(coinsFountain);
    ENGINE_FIELD(coinsText);
}
ENGINE_DESCRIBE(App::Slots::ChestMiniGamePU) {
    ENGINE_FIELD(chests);
    ENGINE_FIELD(touchBlocker);
    ENGINE_FIELD(minCoinsInChest);
    ENGINE_FIELD(maxCoinsInChest);
}
