/*
 * Layers of controller templates for the game's screens. BaseController fetches the director and
 * input, PlayerViewBaseController adds the boss's health, and GameViewBaseController adds
 * interactions. Each refresh asks the world through the `detail` functions and writes the answer
 * into the view's variables, which the view then draws. Overrides have to call their base, since
 * the upper layers use what the lower ones fetched.
 */
#pragma once
#include "foundation/gui/AbstractController.h"
#include "world/gui/GameViewBase.h"

namespace App {

// Declarations are enough here because the functions that use these types have their bodies in
// BaseController.cpp.
class BossManager;
class GameplayDirector;
class InputActions;

namespace detail {

engine::Ref<GameplayDirector> DirectorOf(const engine::Ref<MvcApp>& app);
engine::Ref<InputActions> SharedInput();
void TryActivateAim(const engine::Ref<GameplayDirector>& director, const engine::Ref<InputActions>& input);
engine::Ref<BossManager> BossManagerOf(const engine::Ref<GameplayDirector>& director);
bool HasBoss(const engine::Ref<BossManager>& manager);
/// Nothing without a player.
std::optional<bool> CheckInteraction(const engine::Ref<GameplayDirector>& director,
                                     const engine::Ref<InteractiveMenuControl>& control);

}

/// The base of the game's controllers.
template <class ViewType, class ContextType = engine::Payload>
class BaseController : public AbstractController<ViewType, ContextType> {
protected:
    void OnInitialize() override {
        // `gameplayDirector` and `input` are null until this has run, so a derived OnInitialize
        // calls it first.
        gameplayDirector = detail::DirectorOf(this->app);
        input = detail::SharedInput();
    }
    /// Each frame in which the aim button is shown: the hero aims as long as it is held.
    void TryActivateAim() { detail::TryActivateAim(gameplayDirector, input); }

    engine::Ref<GameplayDirector> gameplayDirector;
    engine::Ref<InputActions> input;
};

// Takes nothing from BaseController: controllers built on it have neither `gameplayDirector` nor
// `input`.
template <class ViewType, class ContextType = engine::Payload>
class BaseAnimatedController : public AbstractController<ViewType, ContextType> {};

/// Something that is looked for once, and may be missing.
template <class TObject>
struct InitObject {
    InitObject() = default;
    // `IsInstanced` is settled here and does not follow later changes to `Instance`.
    explicit InitObject(engine::Ref<TObject> instance) : Instance(instance), IsInstanced(bool(instance)) {}
    engine::Ref<TObject> Instance;
    bool IsInstanced = false;
};

template <class TPlayerView>
class PlayerViewBaseController : public BaseController<TPlayerView> {
protected:
    void OnInitialize() override {
        BaseController<TPlayerView>::OnInitialize();
        // Comes after the base call, which sets the director. A view that does not allow the bar
        // keeps the empty default, and OnRefresh then skips the boss even if the view allows it
        // later.
        if (this->view->IsAllowedBossHealthBar())
            BossManagerInitObject = InitObject<BossManager>(detail::BossManagerOf(this->gameplayDirector));
    }
    void OnRefresh(bool) override {
        // The view is asked again at each refresh, so it can withdraw the bar while it is open.
        if (BossManagerInitObject.IsInstanced && this->view->IsAllowedBossHealthBar()) UpdateBossSnippet();
    }
    virtual void UpdateBossSnippet() {
        this->view->isBossSnippetAvaiable.SetValue(detail::HasBoss(BossManagerInitObject.Instance));
    }

    InitObject<BossManager> BossManagerInitObject;
};

template <class TGameView>
class GameViewBaseController : public PlayerViewBaseController<TGameView> {
protected:
    void OnRefresh(bool force) override {
        PlayerViewBaseController<TGameView>::OnRefresh(force);
        UpdateInteraction();
    }
    virtual void UpdateInteraction() {
        // Without a player the result is empty and `CanInteract` keeps its last value.
        if (const auto can = detail::CheckInteraction(this->gameplayDirector, this->view->InteractiveMenuControl()))
            this->view->CanInteract.SetValue(*can);
    }
};

}
