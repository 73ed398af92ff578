#pragma once
#include "activities/casino/CasinoManagers.h"
#include "activities/slots/machine/SlotControls.h"

namespace App::Slots {

class SuitsSlotExitManager final : public CasinoMiniGameManagerBase {
    ENGINE_TYPE(SuitsSlotExitManager)
    void OnDeinitialize() override;
};

/// Switches between the lobby and a running game.
class SuitsSlotManager final : public engine::Component {
    ENGINE_TYPE(SuitsSlotManager)
public:
    void ActivateLobbyView() { SetGameCanvasVisibility(false); }
    void ActivateGameView() { SetGameCanvasVisibility(true); }

private:
    void SetGameCanvasVisibility(bool showsGame);

    Node lobbyCanvas, slotMenuCanvas, gameSlot;
};

/// The slot scene: loads a game from the lobby and hands the bet panel's buttons to it.
class QvSuitsSlotController final : public engine::Component, public OnePerScene<QvSuitsSlotController> {
    ENGINE_TYPE(QvSuitsSlotController)
public:
    void LoadSlotSuitsGame(int index);
    void LoadLobby();
    void ShowGameInfo();
    /// Closes the topmost thing that is open. False in the bare lobby.
    bool GoBack();
    /// Another screen of the game, such as the exchange or the pause menu, lies over the scene.
    static bool IsCovered();
    /// The topmost popup or wheel; null when there is none.
    Node Overlay() const;
    /// Null in the lobby and until the game has started.
    Ref<SlotControls> Controls() const;

    void AutoSpinMinusClick() { Forward(&SlotControls::AutoSpinMinus_Click); }
    void AutoSpinPlusClick() { Forward(&SlotControls::AutoSpinPlus_Click); }
    void LinesMinusClick() { Forward(&SlotControls::LinesMinus_Click); }
    void LinesPlusClick() { Forward(&SlotControls::LinesPlus_Click); }
    void LineBetPlusClick() { Forward(&SlotControls::LineBetPlus_Click); }
    void LineBetMinusClick() { Forward(&SlotControls::LineBetMinus_Click); }
    void MaxBetClick() { Forward(&SlotControls::MaxBet_Click); }
    void SpinClick() { Forward(&SlotControls::Spin_Click); }
    void AutoSpinClick() { Forward(&SlotControls::AutoSpin_Click); }

private:
    void OnObjectCreated() override { Claim(this); }
    void OnFirstFrame() override;
    void OnLateFrame(float) override;
    void FitToScreen() const;
    void FocusTopLayer();
    void DestroyActiveGame();
    void RegisterSlot(const Node& game);
    void Forward(void (SlotControls::*click)()) const {
        if (const auto controls = Controls()) ((*controls).*click)();
    }

    Ref<SuitsSlotManager> suitsSlotManager;
    List<Held<Blueprint>> suitsSlotGames, suitsSlotGamesInfo;
    Node gameSlot;
    Ref<engine::CanvasGroup> m_Everything, m_BelowOverlays;
    Ref<engine::Button> m_LobbyButton, m_SpinButton; ///< where keys and gamepads start

    Ref<SlotController> slotController;
    Held<Blueprint> popUpsController;
    Ref<engine::Button> m_Focus;
};

/// A click spins or ends auto mode; holding it starts auto mode.
class SpinButtonBehavior final : public engine::Component {
    ENGINE_TYPE(SpinButtonBehavior)
    static constexpr float HoldTime = 2; ///< seconds

    void OnFirstFrame() override;
    void OnFrame(float deltaTime) override;
    void Click();

    Label autoText;
    Ref<engine::Button> m_Button;
    float downTime = 0;       ///< seconds it has been held
    bool m_HasFired = false;  ///< the release that follows is no click
    bool m_IsKeyDown = false; ///< keys and gamepads click with the press; here that waits for the release, too
};

}
