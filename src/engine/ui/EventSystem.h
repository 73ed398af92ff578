#pragma once
#include "engine/core/List.h"
#include "engine/ui/PointerEvents.h"

namespace engine {

/// Dispatches pointer and navigation events. The topmost canvas element under a pointer comes first, then the nearest
/// collider. Only one object is selected at a time.
class EventSystem {
public:
    // Selection
    static const Ref<Sceneling>& Selected();
    /// Notifies the old and the new one, synchronously.
    static void Select(const Ref<Sceneling>& object);
    /// Where navigation starts while nothing is selected.
    static void SetFirstSelected(const Ref<Sceneling>& object);
    /// Selects that one; false when it is hidden or covered.
    static bool SelectFirst();
    /// Whether keys, gamepad and sticks move the selection.
    static void SetSendsNavigation(bool isOn);
    /// As if the player had pushed that way: the neighbour is selected when this returns.
    static void Move(MoveDirection direction);
    /// To the selected object. Sent by the game's own actions, never from here. False when nobody listens.
    static bool Submit();
    static bool Cancel();

    // Pointers
    /// All that lies under a point, the topmost first.
    static void FindHits(Vector2 screenPoint, List<PointerHit>& into);
    static PointerHit TopHit(Vector2 screenPoint);
    /// Simulates a tap, synchronously.
    static void Press(Vector2 screenPoint);
    /// How far a press on one element may slip before another one is dragged, pixels; more on fine screens.
    static float DragThreshold();
    /// Adds what else can lie under a point: lower orders lie on top, those below 0 also of all canvases.
    static void AddSource(std::string name, int order,
                          std::function<void(Vector2 screenPoint, List<PointerHit>& into)> find);

    /// The nearest object, from here upwards, with a component that listens to this; null when there is none.
    template <class Listener>
    static Ref<Sceneling> FindListener(const Ref<Sceneling>& object);
    /// Calls every component of this very object that listens. False when there is none.
    template <class Listener, class Event>
    static bool Send(const Ref<Sceneling>& object, void (Listener::*call)(Event), std::type_identity_t<Event> event);
};

template <class Listener>
Ref<Sceneling> EventSystem::FindListener(const Ref<Sceneling>& object) {
    for (Ref<Sceneling> at = object; at; at = at->Parent())
        if (const Ref<Listener> found = at->FindComponent<Listener>()) return at;
    return {};
}

template <class Listener, class Event>
bool EventSystem::Send(const Ref<Sceneling>& object, void (Listener::*call)(Event), std::type_identity_t<Event> event) {
    if (!object || !object->IsActive()) return false;
    List<Ref<Listener>> listeners;
    object->FindAll(listeners);
    bool isHeard = false;
    for (const Ref<Listener>& listener : listeners) {
        const Ref<Component> component = listener.template As<Component>();
        if (!component || !component->IsActiveAndEnabled()) continue;
        isHeard = true;
        Guarded(component.Get(), "event", [&] { ((*listener).*call)(event); });
    }
    return isHeard;
}

}
