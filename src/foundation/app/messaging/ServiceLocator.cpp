/*
 * Holds the locator's shared state and the calls on it that need no type. The helper object
 * doubles as the initialised flag: while it lives, sends pass to the one bus, and once it is gone
 * they are dropped until `Get` or `GetInput` runs `Init` again. `GetCamera` and the searches by
 * tag work without it.
 */
#include "foundation/app/messaging/ServiceLocator.h"
#include "engine/render/Camera.h"
#include "foundation/input/InputActionsProvider.h"

namespace App {

using engine::Ref;

Ref<engine::Sceneling> ServiceLocator::s_HelperSceneling;
engine::Map<const void*, Ref<engine::Object>> ServiceLocator::s_Services;
Messages ServiceLocator::s_Messages;
Ref<InputActions> ServiceLocator::s_Input;
Ref<engine::Camera> ServiceLocator::s_Camera;

void ServiceLocator::Init() {
    s_HelperSceneling = engine::Sceneling::Create("ServiceLocatorHelper");
    // The helper can go with its scene without a `Clear`, so answers and subscribers from before
    // may still be stored.
    s_Services.Clear();
    s_Messages.Clear();
}

Ref<engine::Sceneling> ServiceLocator::GetSceneling(engine::Name tag, bool) { return engine::Scenes::FindByTag(tag); }

engine::List<Ref<engine::Sceneling>> ServiceLocator::GetScenelings(engine::Name tag) {
    engine::List<Ref<engine::Sceneling>> found;
    engine::Scenes::FindAllByTag(tag, found);
    return found;
}

void ServiceLocator::SendMessage(engine::Name messageID, const engine::Payload& sender, const engine::Payload& data) {
    if (IsInitialized()) s_Messages.Send(messageID, sender, data);
}

void ServiceLocator::SendMessage(engine::Name messageID, const engine::Payload& sender, const engine::Payload& data,
                                 const engine::Payload& data2) {
    if (IsInitialized()) s_Messages.Send(messageID, sender, data, data2);
}

Ref<InputActions> ServiceLocator::GetInput() {
    if (!IsInitialized()) Init();
    // Only a hit is kept: while no provider is found, each call searches again.
    if (!s_Input)
        if (const auto provider = engine::Scenes::Find<InputActionsProvider>()) s_Input = provider->Get();
    return s_Input;
}

Ref<engine::Camera> ServiceLocator::GetCamera() {
    if (!s_Camera) s_Camera = engine::Camera::Main();
    return s_Camera;
}

void ServiceLocator::ForgetMisses() {
    engine::List<const void*> missed;
    for (const auto& [type, service] : s_Services)
        if (!service) missed.Add(type);
    // Removal waits for a second pass, so that the map does not change under the loop above.
    for (const void* type : missed) s_Services.Remove(type);
}

void ServiceLocator::Clear() {
    s_HelperSceneling = {};
    s_Services.Clear();
    s_Messages.Clear();
    s_Input = {};
    s_Camera = {};
}

}
