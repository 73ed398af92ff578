/*
 * Fits the shared HUD to a scene by a set of switches. OnFirstFrame finds the game view and the
 * shared interface, gathers their buttons by input action and applies the switches.
 * ApplyVisibility runs again at each ViewChanged message, and OnGUICreated may take over the pause
 * input. Without a game view nothing is set up at all.
 */
#include "engine/core/Describe.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/SharedGui.h"
#include "foundation/gui/ViewsManager.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/hints/PlatformElement.h"
#include "foundation/input/touch/EasyButton.h"
#include "frontend/hud/GameView.h"

namespace App {

/// Takes those parts of the HUD away that a mini-game scene has no use for.
class MinigameGameViewSettings final : public engine::Component {
    ENGINE_TYPE(MinigameGameViewSettings)
    using Self = MinigameGameViewSettings;

    void OnFirstFrame() override {
        viewsManager = ServiceLocator::Get<ViewsManager>();
        gameView = viewsManager ? viewsManager->Sceneling()->FindInChildren<GameView>(true) : nullptr;
        if (!gameView) return;
        sharedGui = ServiceLocator::Get<SharedGui>();
        m_input = ServiceLocator::GetInput();
        ServiceLocator::SubscribeMessage(MessageID::GUI::GUICreated, this, &Self::OnGUICreated);
        ServiceLocator::SubscribeMessage(MessageID::GUI::ViewChanged, this, &Self::ApplyVisibility);
        // The game view goes first because LoadButtons keeps the first button found for an action;
        // a second one in the shared interface is not entered.
        LoadButtons(gameView->Sceneling());
        LoadButtons(sharedGui->Sceneling());
        OnGUICreated({}, {}); // the interface may have been there first
        ApplyVisibility({}, {});
    }
    void OnObjectDestroyed() override {
        // The input may be empty here, when OnFirstFrame returned early or did not run.
        if (m_input) m_input->Pause.RemoveOnClickListener(this, &Self::OnPause);
    }

    // Only one button is kept for each action name, so further buttons with the same name are not
    // touched by the switches.
    void LoadButtons(const engine::Ref<engine::Sceneling>& root) {
        engine::List<engine::Ref<EasyButton>> buttons;
        root->FindAllInChildren(buttons, true);
        for (const auto& button : buttons)
            if (!dict.Find(button->GetAxisName())) dict.Add(button->GetAxisName(), button->Sceneling());
    }

    void ApplyVisibility(const engine::Payload&, const engine::Payload&) {
        const std::pair<const char*, bool> flags[] = {
            {"Attack", AttackEnabled},
            {"PrimaryAbility", AbilitiesEnabled},
            {"SecondaryAbility", AbilitiesEnabled},
            {"TertiaryAbility", AbilitiesEnabled},
            {"Jump", JumpEnabled},
            {"Aim", AimEnabled},
            {"StickRocket", StickRocketEnabled},
            {"Sprint", SprintEnabled},
            {"Rope", RopeEnabled},
            {"Pause", PauseEnabled},
        };
        // By scale: the screens switch these objects on and off themselves, by platform and by what the hero does.
        const auto show = [](const engine::Ref<engine::Sceneling>& object, bool isShown) {
            // At scale zero an object cannot be seen but keeps its active state, so the screens'
            // own switching goes on undisturbed.
            if (object) object->SetLocalScale(isShown ? engine::Vector3::One : engine::Vector3{});
        };
        // An action without a button in the dictionary is skipped, so a switch for a button that
        // the interface lacks has no effect.
        for (const auto& [name, isEnabled] : flags)
            if (const auto* button = dict.Find(name)) show(*button, isEnabled);
        if (const auto loot = gameView->Sceneling()->FindDeep("loot")) loot->SetActive(LootSceneEnabled); // and its key
        // Flights, the garage and guns belong to the city: their keys are dead here, too.
        for (const char* name : {"flyButton", "vehicleShopButton"}) show(sharedGui->Sceneling()->FindDeep(name), false);
        show(sharedGui->WeaponSnippet().uiTransform, false);
        show(sharedGui->PlayerStatsSnippet().uiTransform, PlayerStatsSnippetEnabled);
        show(sharedGui->playerLevelSnippet.uiTransform, PlayerLevelSnippetEnabled);
    }

    void OnGUICreated(const engine::Payload&, const engine::Payload&) {
        // With neither an override nor ForcePause the pause input keeps the listeners it has.
        if (OverridePauseButtonAction.IsEmpty() && !ForcePause) return;
        // Takes off the listeners of others too, so pause does just what OnPause decides. It also
        // keeps this listener single when GUICreated comes again after the direct call in
        // OnFirstFrame.
        m_input->Pause.RemoveAllOnClickListeners();
        m_input->Pause.AddOnClickListener(this, &Self::OnPause);
    }
    // The override wins: if it has listeners, the pause screen is not opened here, even with
    // ForcePause on.
    void OnPause() {
        if (!OverridePauseButtonAction.IsEmpty())
            OverridePauseButtonAction.Raise();
        else if (ForcePause)
            viewsManager->ShowView(PanelType::Pause);
    }

    // By default the rope, the loot object and the level snippet are off, and the other parts with
    // a switch are on.
    bool AbilitiesEnabled = true, AttackEnabled = true, JumpEnabled = true, AimEnabled = true;
    bool StickRocketEnabled = true, SprintEnabled = true, RopeEnabled = false, PauseEnabled = true;
    bool LootSceneEnabled = false, PlayerStatsSnippetEnabled = true, PlayerLevelSnippetEnabled = false;
    bool ForcePause = false;                   ///< the pause input opens the pause screen in any scene
    engine::Event<> OverridePauseButtonAction; ///< what it does instead

    engine::Map<std::string, engine::Ref<engine::Sceneling>> dict; ///< on-screen buttons by input action
    engine::Ref<ViewsManager> viewsManager;
    engine::Ref<GameView> gameView;
    engine::Ref<SharedGui> sharedGui;
    engine::Ref<InputActions> m_input;
};

}

ENGINE_DESCRIBE(App::MinigameGameViewSettings) {
    ENGINE_FIELD(AbilitiesEnabled);
    ENGINE_FIELD(AttackEnabled);
    ENGINE_FIELD(JumpEnabled);
    ENGINE_FIELD(AimEnabled);
    ENGINE_FIELD(StickRocketEnabled);
    ENGINE_FIELD(SprintEnabled);
    ENGINE_FIELD(RopeEnabled);
    ENGINE_FIELD(PauseEnabled);
    ENGINE_FIELD(LootSceneEnabled);
    ENGINE_FIELD(PlayerStatsSnippetEnabled);
    ENGINE_FIELD(PlayerLevelSnippetEnabled);
    ENGINE_FIELD(ForcePause);
    // Registered apart from the fields, as it is an event and not a plain value.
    type.Event("OverridePauseButtonAction", &MinigameGameViewSettings::OverridePauseButtonAction);
}
