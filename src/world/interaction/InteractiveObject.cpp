/*
 * Carries an interactive object from its setup to the player's use of it. `Initialize` prepares it
 * and keeps the director, with which `Register` and `Unregister` enter and remove it. `GetActions`
 * offers what can be done, and `Interact` passes the chosen action to the listeners and then to
 * `OnExecuteAction`. A lock either removes the object from the director or replaces the usual
 * reaction with a message.
 */
#include "world/interaction/InteractiveObject.h"
#include "engine/core/Describe.h"
#include "foundation/app/Guard.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/InteractiveActionSettings.h"

ENGINE_DESCRIBE_ENUM(App::DetectionType) {
    type.values = {{"TransformDistance", 0}, {"ClosestColliderPoint", 1}, {"ClosestBoundsPoint", 2}, {"OBB", 3}};
}
ENGINE_DESCRIBE(App::InteractiveObject) {
    ENGINE_FIELD(actionSettingsIDs);
    ENGINE_FIELD(interactionDistance);
    ENGINE_FIELD(icon);
    ENGINE_FIELD(titleID);
    ENGINE_FIELD(detectionType);
}
ENGINE_DESCRIBE(App::InteractiveObjectExtender) { ENGINE_FIELD(source); }

namespace App {

using engine::Ref;

constexpr int UsualLockMessage = 4201; ///< text

InteractiveActionData::InteractiveActionData(std::string actionID, App::InteractiveActionType type,
                                             engine::Held<engine::Sprite> icon, int titleID)
    : ActionID(std::move(actionID)), InteractiveActionType(type), Icon(std::move(icon)), TitleID(titleID) {}
InteractiveActionData::InteractiveActionData(std::string_view parentID, const InteractiveActionItemSettings& settings)
    : InteractiveActionData(GetID(parentID, settings.ActionID()), settings.InteractiveActionType(), settings.Icon(),
                            settings.TitleID()) {}

// With this kind, `OnExecuteAction` sends the general interaction message.
App::InteractiveActionType InteractiveObject::InteractiveActionType() const {
    return App::InteractiveActionType::UndefinedBySettings;
}

void InteractiveObject::Initialize(const Ref<GameplayDirectorBase>& director) {
    if (isInitialized) return;
    // Kept squared so that distances can be compared without a root: 3 metres become 9.
    sqrInteractionDistance = interactionDistance * interactionDistance;
    gameplayDirector = director.As<App::GameplayDirector>();
    _collider = FindComponent<engine::Collider>();
    const auto box =
        detectionType == App::DetectionType::OBB ? FindComponent<engine::BoxCollider>() : Ref<engine::BoxCollider>();
    if (box) m_TriggerOBB = {engine::Bounds::Around(box->Center(), box->Size()), box};
    // Must be set before `OnInitialized`, where subclasses may call `Register`, which does nothing
    // while this is false.
    isInitialized = true;
    OnInitialized();
}

// The hook runs last, so a subclass finds the object already unregistered and without listeners.
void InteractiveObject::Deinitialize() {
    Unregister();
    interaction.Clear();
    OnDeinitialized();
}

// Without a director, or with one that is no `GameplayDirector`, this has no effect.
void InteractiveObject::Register() {
    if (isInitialized && gameplayDirector) gameplayDirector->Register(Ref<InteractiveObject>(this));
}
void InteractiveObject::Unregister() {
    if (isInitialized && gameplayDirector) gameplayDirector->Unregister(Ref<InteractiveObject>(this));
}

const engine::List<InteractiveAction>& InteractiveObject::GetActions() {
    if (!isInitializedActions) InitializeActions();
    return interactionActions;
}

// The object's own action comes first, then one for each ID that the settings know; others are
// skipped. With two IDs, one of them unknown, the list has two entries. The action IDs are built
// from the type's name, so objects of one type share them.
void InteractiveObject::InitializeActions() {
    interactionActions.Clear();
    const std::string& parentID = DescribedType().Name();
    const App::InteractiveActionType type = InteractiveActionType();
    interactionActions.Add(std::make_shared<InteractiveActionData>(
        InteractiveActionData::GetID(parentID, engine::EnumText(type)), type, icon, titleID));
    for (const std::string& id : actionSettingsIDs)
        if (const auto settings = SettingsManager::InteractiveActionSettings()->Find(id))
            interactionActions.Add(std::make_shared<InteractiveActionData>(parentID, *settings));
    isInitializedActions = true;
}

void InteractiveObject::Interact(const InteractiveAction& actionData) {
    OnInteract(actionData);
    engine::List<InteractionEvent::Handler> listeners; // an error affects neither the others nor the reaction
    // The predicate removes nothing; it only serves to visit the listeners and copy them.
    // Inserting at the front reverses the order of the visit: C, B, A are called as A, B, C.
    // Thanks to the copy, a listener may subscribe or unsubscribe others during the calls without
    // disturbing the loop.
    interaction.RemoveWhere([&](const auto& listener) {
        listeners.Insert(0, listener);
        return false;
    });
    for (const auto& listener : listeners)
        if (listener) Guard(Ref<InteractiveObject>(this), "Interaction", [&] { listener(actionData); });
    OnExecuteAction(actionData);
}

// An override has to call this for the lock message and the general message to appear. The lock
// message takes the place of the general one.
void InteractiveObject::OnExecuteAction(const InteractiveAction& actionData) {
    if (m_LockType == App::LockType::LockShowMessage) return ShowLockMessage();
    if (actionData->InteractiveActionType == App::InteractiveActionType::UndefinedBySettings)
        ServiceLocator::SendMessage(MessageID::InteractiveObject::Interaction, this);
}

void InteractiveObject::Lock(App::LockType lockType, int messageID) {
    m_LockType = lockType;
    m_LockMessageID = messageID;
    // With `LockShowMessage` it stays registered, since the player must still reach it to get the
    // message.
    if (lockType == App::LockType::Unregister) Unregister();
}

// Registers again whatever the kind of lock was, so after `LockShowMessage` the director may be
// given an object that it already has.
void InteractiveObject::Unlock() {
    m_LockType = App::LockType::None;
    m_LockMessageID = 0;
    Register();
}

// A message ID of 0 means that none was given: `Lock` with 0 shows text 4201, with 57 it shows
// text 57.
void InteractiveObject::ShowLockMessage() {
    ServiceLocator::SendMessage(
        MessageID::GUI::ShowText, this,
        LocalizationManager::GetLocalizedText(m_LockMessageID ? m_LockMessageID : UsualLockMessage));
}

}
