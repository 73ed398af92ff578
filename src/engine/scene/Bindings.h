#pragma once
#include "engine/scene/Component.h"

namespace engine {

/// A call that content binds to an event: the operation, and its argument where content writes one.
struct BoundCall {
    const EventField* event = nullptr;
    const Operation* operation = nullptr;
    std::shared_ptr<void> argument; ///< shared by all copies, never written
};

/// The calls bound to the events of one object's components. It travels with copies, as their other fields do.
class Bindings final : public Builtin {
    ENGINE_TYPE(Bindings)
public:
    struct Binding {
        ENGINE_RECORD(Binding)
        Ref<Component> m_Source;
        Ref<Object> m_Target;   ///< a component or an object
        Ref<Object> m_Argument; ///< where the argument is a reference
        BoundCall m_Call;
    };

    void Add(Binding binding) { m_Bindings.Add(std::move(binding)); }
    void Remove(const Component& source, const EventField& event);
    /// Adds the listeners, when the object enters a scene.
    void Connect();

private:
    List<Binding> m_Bindings;
};

}
