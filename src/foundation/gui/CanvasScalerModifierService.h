/*
 * Holds the settings and the single instance behind the fitting of canvases. It listens to scene
 * loading, where only the finished load matters, and is called from outside with the active screen
 * to choose the match. The sizes and the list are described fields, so stored data can replace the
 * defaults given here. The instance outlives scenes, which is why it can serve each of them with
 * the same settings.
 */
#pragma once
#include "engine/core/List.h"
#include "engine/scene/Component.h"
#include "foundation/app/loading/ISceneLoaderListener.h"
#include "foundation/gui/IView.h"
#include "foundation/gui/PanelType.h"

namespace engine {
class CanvasScaler;
}

namespace App {

/// One for the whole game: fits canvases to the screen.
class CanvasScalerModifierService final : public engine::Component, public ISceneLoaderListener {
    ENGINE_TYPE(CanvasScalerModifierService)
public:
    // Empty until the first object of this class has been created, so early callers have to check
    // it.
    static const engine::Ref<CanvasScalerModifierService>& Instance() { return m_Instance; }

    /// Canvases that were made for the older reference size get the present one.
    void ApplyResolutionChange();
    // False for an empty scaler. The engine's vectors forgive small differences, so a size that is
    // off by a rounding error still counts as the old one.
    bool IsRequiredReplaceResolution(const engine::Ref<engine::CanvasScaler>& canvasScaler) const;
    /// Whenever a screen becomes active.
    void CheckCanvasScalerMatch(const engine::Ref<engine::CanvasScaler>& canvasScaler, const engine::Ref<IMvcApp>& app,
                                const engine::Ref<ViewsManager>& viewsManager, const engine::Ref<IView>& activeView);
    /// Gameplay follows the player's wish, menus the shape of the screen.
    void SetCanvasScalerMatch(bool isGameplay, const engine::Ref<engine::CanvasScaler>& canvasScaler,
                              const engine::Ref<IMvcApp>& app);
    // The service's own list, not a copy: a reference that is kept shows later changes too.
    const engine::List<PanelType>& CanvasScalerMatchToMax() const { return m_CanvasScalerMatchToMax; }

    void SceneLoading(const SceneData&) override {}
    // Not earlier: the new scene's canvases must exist before they can be searched for the old
    // size.
    void SceneLoaded(const LoadedSceneData&) override { ApplyResolutionChange(); }
    void SceneUnloading(const SceneData&) override {}
    void SceneUnloaded(const SceneData&) override {}

private:
    void OnObjectCreated() override;

    // What replaced canvases get: 16:9, in canvas units rather than pixels of the screen.
    engine::Vector2 m_Resolution{1280, 720};
    // Looked for in canvases: 4:3. It has to differ from m_Resolution, else each load would find
    // and log the same canvases again. Canvases with a third size are left as they are.
    engine::Vector2 m_ReplaceResolution{1536, 1152};
    // Consulted only for views that call themselves gameplay, as the others are treated as menus
    // anyway. A new menu over a running world belongs here, or it would follow the player's
    // gameplay wish.
    engine::List<PanelType> m_CanvasScalerMatchToMax{///< menus, even where the world goes on behind them
                                                     PanelType::MainMenu,
                                                     PanelType::Options,
                                                     PanelType::AerialMinigamesSelection,
                                                     PanelType::AirTracksSelection,
                                                     PanelType::BlackJackGame,
                                                     PanelType::Busted,
                                                     PanelType::CharacterSelector,
                                                     PanelType::CurrencyExchange,
                                                     PanelType::DancingMiniGameEnterView,
                                                     PanelType::DancingMiniGameMenu,
                                                     PanelType::Dead,
                                                     PanelType::HorsesRaceGame,
                                                     PanelType::LoadingScreen,
                                                     PanelType::LootConfirm,
                                                     PanelType::LootGame,
                                                     PanelType::NumbersGame,
                                                     PanelType::PrisonFightEntrance,
                                                     PanelType::PrisonFightMainMenu,
                                                     PanelType::PrisonFightPreFight,
                                                     PanelType::RouletteGame,
                                                     PanelType::SuitsSlotGame,
                                                     PanelType::WingsuitSelection};
    // Set by the first object created; later ones see it and destroy themselves.
    static engine::Ref<CanvasScalerModifierService> m_Instance;
};

}
