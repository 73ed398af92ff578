#pragma once
#include "engine/core/Event.h"
#include "engine/ui/Sprite.h"
#include "foundation/app/BaseBehaviour.h"
#include "foundation/app/gameplay/IGameplayManager.h"
#include "foundation/util/physics/OBBCalc.h"
#include "world/interaction/ILockable.h"

namespace App {

enum class InteractiveActionType : int32_t;
class Agent;
class GameplayDirector;
class InteractiveActionItemSettings;

/// One thing that the player can do with an object. Told apart by identity.
class InteractiveActionData final : public engine::Object {
public:
    InteractiveActionData(std::string actionID, App::InteractiveActionType type, engine::Held<engine::Sprite> icon,
                          int titleID);
    InteractiveActionData(std::string_view parentID, const InteractiveActionItemSettings& settings);
    static std::string GetID(std::string_view parentID, std::string_view actionID) {
        return std::string(parentID) + "." + std::string(actionID);
    }

    std::string ActionID;
    App::InteractiveActionType InteractiveActionType;
    engine::Held<engine::Sprite> Icon; ///< may be missing
    int TitleID;                       ///< text; 0 for none
};
using InteractiveAction = std::shared_ptr<InteractiveActionData>;

/// From where the distance to the player is measured.
enum class DetectionType : int32_t {
    TransformDistance,
    ClosestColliderPoint,
    ClosestBoundsPoint, ///< in reach anywhere inside
    OBB                 ///< in reach only inside the oriented box, at any distance
};

/// Something in the world that the player can use, by a button that appears while he stands at it.
class InteractiveObject : public BaseBehaviour, public IGameplayObject, public ILockable {
    ENGINE_TYPE(InteractiveObject)
public:
    using InteractionEvent = engine::Event<const InteractiveAction&>;

    bool GetIsReadyForRun() override { return isInitialized; }
    /// Once.
    void Initialize(const engine::Ref<GameplayDirectorBase>& director) override;
    void Deinitialize() override;
    void Run() override { OnRun(); }
    // Only registered objects can be used; before initialisation these do nothing.
    void Register();
    void Unregister();

    const engine::List<InteractiveAction>& GetActions();
    void Interact(const InteractiveAction& actionData);
    /// At every use.
    InteractionEvent& Interaction() { return interaction; }

    App::LockableType LockableType() const override { return GetLockableType(); }
    App::LockType LockType() const override { return m_LockType; }
    void SetLockType(App::LockType lockType) override { m_LockType = lockType; }
    int LockMessageID() const override { return m_LockMessageID; }
    void SetLockMessageID(int messageID) override { m_LockMessageID = messageID; }
    void Lock(App::LockType lockType, int messageID) override;
    void Unlock() override;
    /// Says why it cannot be used.
    void ShowLockMessage();

    const engine::Held<engine::Sprite>& Icon() const { return icon; }
    int TitleID() const { return titleID; }
    float InteractionDistance() const { return interactionDistance; }
    float InteractionDistanceSqr() const { return sqrInteractionDistance; }
    App::DetectionType DetectionType() const { return detectionType; }
    const engine::Ref<engine::Collider>& Collider() const { return _collider; }
    const engine::Ref<App::GameplayDirector>& GameplayDirector() const { return gameplayDirector; }
    const OBBCalc& TriggerOBB() const { return m_TriggerOBB; }
    virtual App::InteractiveActionType InteractiveActionType() const;
    /// Besides being in reach.
    virtual bool IsOfferedTo(const Agent&) const { return true; }

protected:
    virtual void OnInitialized() {}
    virtual void OnDeinitialized() {}
    virtual void OnInteract(const InteractiveAction&) {}
    /// Opens the screen that belongs to it.
    virtual void OnExecuteAction(const InteractiveAction& actionData);
    virtual void InitializeActions();
    virtual void OnRun() {}
    virtual App::LockableType GetLockableType() const { return App::LockableType::NotDefined; }

private:
    engine::List<std::string> actionSettingsIDs; ///< of more that can be done with it
    float interactionDistance = 3;               ///< metres
    engine::Held<engine::Sprite> icon;           ///< may be missing
    int titleID = 0;                             ///< text; 0 for none
    App::DetectionType detectionType = App::DetectionType::TransformDistance;
    bool isInitialized = false, isInitializedActions = false;
    engine::List<InteractiveAction> interactionActions;
    engine::Ref<App::GameplayDirector> gameplayDirector;
    InteractionEvent interaction;
    engine::Ref<engine::Collider> _collider;
    float sqrInteractionDistance = 0;
    OBBCalc m_TriggerOBB;
    App::LockType m_LockType = App::LockType::None;
    int m_LockMessageID = 0; ///< text; 0 for the usual one
};

/// One more place from which another object can be used.
class InteractiveObjectExtender final : public InteractiveObject {
    ENGINE_TYPE(InteractiveObjectExtender)
private:
    void OnObjectEnabled() override { Register(); }
    void OnObjectDisabled() override { Unregister(); }
    void OnInitialized() override {
        if (IsActiveAndEnabled()) Register();
    }
    void OnInteract(const InteractiveAction& actionData) override { source->Interact(actionData); }

    engine::Ref<InteractiveObject> source;
};

}
