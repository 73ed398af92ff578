#pragma once
#include "engine/core/Payload.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

class CurrencyExchangeStateDataContext;

/// One in each casino game's scene: leaves the scene on request, and knows whether the exchange screen is open.
class CasinoMiniGameManagerBase : public GameplayManager {
    ENGINE_TYPE(CasinoMiniGameManagerBase)
public:
    bool IsCurrencyExchangeViewActive() const { return m_IsCurrencyExchangeViewActive; }

protected:
    void OnInitialize() override;
    void OnDeinitialize() override;
    virtual void OnCurrencyExchangeChangeActiveState_Internal(const CurrencyExchangeStateDataContext&) {}

private:
    void Exit(const engine::Payload& sender, const engine::Payload& data);
    void OnCurrencyExchangeChangeActiveState(const engine::Payload& sender, const engine::Payload& data);

    std::string m_SceneID; ///< an author's note
    bool m_IsCurrencyExchangeViewActive = false;
};

class RouletteManager final : public CasinoMiniGameManagerBase {
    ENGINE_TYPE(RouletteManager)
public:
    const engine::Held<engine::Blueprint>& ChipStackBlueprint() const { return chipStackBlueprint; }

private:
    void OnInitialize() override;

    engine::Held<engine::Blueprint> chipStackBlueprint;
};

/// A table with canvases of its own, which make way for the exchange screen and take no keys in a pause.
class CasinoTableManager : public CasinoMiniGameManagerBase {
    ENGINE_TYPE(CasinoTableManager)
private:
    void OnFrame(float) override;
    void OnCurrencyExchangeChangeActiveState_Internal(const CurrencyExchangeStateDataContext& context) override;

    engine::Ref<engine::Sceneling> worldCanvas, overlayCanvas;
};

class BlackJackManager final : public CasinoTableManager {
    ENGINE_TYPE(BlackJackManager)
};
class HorsesRaceManager final : public CasinoTableManager {
    ENGINE_TYPE(HorsesRaceManager)
};

/// Marks the casino's hall.
class CasinoManager final : public engine::Component {
    ENGINE_TYPE(CasinoManager)
};
/// Marks a chip that the horse race pays out.
class PayChip final : public engine::Component {
    ENGINE_TYPE(PayChip)
};

}
