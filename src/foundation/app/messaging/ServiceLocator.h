#pragma once
#include "engine/scene/Scene.h"
#include "foundation/app/messaging/Messages.h"

namespace engine {
class Camera;
}

namespace App {

class InputActions;

/// Finds the components of a scene by type and carries the messages between them. It remembers each answer, a miss
/// included, until `Clear`, which runs at the start of every scene load, or `ForgetMisses`. Messages sent or subscribed
/// while it is not initialised go nowhere.
class ServiceLocator {
public:
    /// The first active object's component of this class or interface; search once, keep the reference.
    template <class T>
    static engine::Ref<T> Get([[maybe_unused]] bool showError = true) {
        if (!IsInitialized()) Init();
        static const char key = 0; // one address for each type
        if (const auto* known = s_Services.Find(&key)) return known->template As<T>();
        const engine::Ref<T> found = engine::Scenes::Find<T>();
        s_Services.Set(&key, found.template As<engine::Object>());
        return found;
    }
    /// One active object with this tag; not remembered.
    static engine::Ref<engine::Sceneling> GetSceneling(engine::Name tag, bool showError = true);
    static engine::List<engine::Ref<engine::Sceneling>> GetScenelings(engine::Name tag);

    static void SendMessage(engine::Name messageID, const engine::Payload& sender, const engine::Payload& data = {});
    static void SendMessage(engine::Name messageID, const engine::Payload& sender, const engine::Payload& data,
                            const engine::Payload& data2);

    /// `function` takes sender and data, or sender, data and data2: each form receives only its own sends.
    template <class T, class F>
    static void SubscribeMessage(engine::Name messageID, T* subscriber, F function) {
        if (IsInitialized()) s_Messages.Subscribe(messageID, subscriber, Callback(subscriber, function));
    }
    template <class T, class F>
    static void UnsubscribeMessage(engine::Name messageID, T* subscriber, F function) {
        if (IsInitialized()) s_Messages.Unsubscribe(messageID, subscriber, Callback(subscriber, function));
    }

    static engine::Ref<InputActions> GetInput();
    static engine::Ref<engine::Camera> GetCamera();
    static void Clear();
    /// Who asked while a scene was still loading may have missed what it brings, or found what went with the last one.
    static void ForgetMisses();

private:
    using P = const engine::Payload&;
    template <class T, class C>
    static MessageCallback Callback(T* owner, void (C::*function)(P, P)) {
        return {owner, function};
    }
    template <class T, class C>
    static MessageCallback2 Callback(T* owner, void (C::*function)(P, P, P)) {
        return {owner, function};
    }
    template <class T, class F>
    static auto Callback(T* owner, F function) {
        if constexpr (std::is_invocable_v<F, P, P, P>)
            return MessageCallback2(owner, function);
        else
            return MessageCallback(owner, function);
    }
    static bool IsInitialized() { return bool(s_HelperSceneling); }
    static void Init();

    static engine::Ref<engine::Sceneling>
        s_HelperSceneling; ///< destroyed with its scene, and the locator's cache with it
    static engine::Map<const void*, engine::Ref<engine::Object>> s_Services;
    static Messages s_Messages;
    static engine::Ref<InputActions> s_Input;
    static engine::Ref<engine::Camera> s_Camera;
};

}
