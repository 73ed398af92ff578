#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/app/ConstantName.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/SceneObject.h"
#include "foundation/gui/GUIBehaviour.h"
#include "foundation/gui/SceneType.h"
#include "foundation/util/extensions/OfType.h"

namespace engine {
class Camera;
class Canvas;
enum class AdvertKind : uint8_t;
enum class AdvertNews : uint8_t;
}

namespace App {

class AudioVolumeManager;
class GameplayDirectorBase;
class InputActions;
class QualityManager;
class SceneLoadManager;
class SharedGuiManager;

/// Which screen the clothes shop is.
enum class CharacterSelectorType : int32_t { ClothesShop, CharacterSelector, CharacterAndClothes };

/// A scene's interface: it finds the screens and snippets, keeps what they show up to date, and opens screens in answer
/// to messages and buttons (see ScreenRoutes.h).
class MvcApp final : public SceneObject, public IMvcApp {
    ENGINE_TYPE(MvcApp)
public:
    MvcApp();
    ~MvcApp() override;

    engine::Ref<GlobalVars> GetVars() const override;
    engine::Ref<SceneBase> Scene() const override { return scene; }
    engine::Ref<App::ViewsManager> ViewsManager() const override { return viewsManager; }
    const engine::Ref<GameplayDirectorBase>& GameplayDirector() const { return gameplayDirector; }
    void SetGameplayDirector(const engine::Ref<GameplayDirectorBase>& director) { gameplayDirector = director; }
    const engine::Ref<engine::Canvas>& MainCanvas() const { return mainCanvas; }
    const engine::Ref<App::SceneLoadManager>& SceneLoadManager() const { return sceneLoadManager; }
    SceneType GetSceneType() const { return sceneType; }
    void SetSceneType(SceneType type) { sceneType = type; }
    App::CharacterSelectorType CharacterSelectorType() const { return characterSelectorType; }
    /// Metres that cameras see at the player's longest view.
    float CameraFarMultiplier() const { return cameraFarMultiplier; }

    /// The first of its kind; nothing without one.
    template <class T>
    engine::Ref<T> GetGUIBehaviour() const {
        return FirstOfType<T>(guiBehaviours);
    }
    /// Adds to the list.
    template <class T>
    void GetGUIBehaviours(engine::List<engine::Ref<T>>& into) const {
        AllOfType(guiBehaviours, into);
    }

    /// For buttons of content: a message without data.
    void Send(std::string messageID) { ServiceLocator::SendMessage(engine::Name(messageID), this); }
    /// Asks for the pause screen, as the button does.
    std::function<void()> PauseAction();
    void OnPauseClicked();
    /// Not while a dialog, an advert or another screen is in front.
    bool CanShowPause(bool appFocusSwitched) const;
    /// A plain screen, with a name and a way back, for a type that the scene's template leaves out. Nothing when the
    /// template has none to offer.
    engine::Ref<IView> MakeScreen(PanelType type);
    /// Ignores a message for the rest of the scene.
    void Forget(const ConstantName& id);

private:
    int GetOrder() const override { return InitOrder::GUI; }
    void OnInitilize() override;
    void OnRun() override;
    void OnUpdate(float deltaTime) override;
    void OnDeinitialize() override;
    bool GetIsReadyForActivation() override { return isInitialized; }
    void OnLateFrame(float deltaTime) override;
    void Connect();
    void Disconnect();
    void OnAdvert(engine::AdvertKind kind, engine::AdvertNews news);
    void OnAppFocusSwitched() { TryPause(); }
    bool TryPause();
    void InitializeController(const engine::Ref<IViewController>& controller);

    bool uncontrolledMode = false;                               ///< screens are only shown and hidden
    engine::List<engine::Ref<engine::Sceneling>> componentRoots; ///< where screens and snippets are
    engine::Ref<VarsManager> varsManager;
    engine::Ref<App::ViewsManager> viewsManager;
    engine::Ref<SharedGui> sharedGui;
    std::unique_ptr<GlobalVars> vars;
    engine::List<engine::Ref<ISnippet>> snippets;
    engine::List<engine::Ref<IViewController>> controllers;

    float cameraFarMultiplier = 600;
    App::CharacterSelectorType characterSelectorType = App::CharacterSelectorType::ClothesShop;
    SceneType sceneType = SceneType::Unspecified;    ///< taken from the active scene unless set
    engine::Held<engine::Blueprint> screenBlueprint; ///< of screens without a template of their own
    engine::Ref<App::SceneLoadManager> sceneLoadManager;
    engine::Ref<engine::Camera> mainCamera;
    engine::Ref<AudioVolumeManager> audioVolumeManager;
    engine::Ref<QualityManager> qualityManager;
    engine::Ref<GameplayDirectorBase> gameplayDirector;
    engine::List<engine::Ref<IGUIBehaviour>> guiBehaviours;
    engine::Ref<InputActions> input;
    engine::Ref<engine::Canvas> mainCanvas;
    engine::Ref<IView> screenInFront; ///< the last one that opened before his eyes, or was paused behind his back
    bool isAdShowing = false;
    bool isMenuScene = false;
};

}
