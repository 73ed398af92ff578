/*
 * Turns the calls that content binds to events into listeners. The bindings are described fields
 * and so reach each copy of an object, and `Connect` then registers them for that copy. It keeps
 * no note of having run, so a second call would register them again.
 */
#include "engine/scene/Bindings.h"
#include "engine/core/Describe.h"

// Lets `m_Call` be a described field although it has no form as text: it is written as null, and
// reading it raises an error.
template <>
struct engine::CustomValue<engine::BoundCall> {
    static constexpr const char* name = "bound call";
    static std::string ToText(const BoundCall&) { return "null"; }
    static void FromText(BoundCall&, std::string_view) { Raise("calls stand under \"on\""); }
};

ENGINE_DESCRIBE(engine::Bindings::Binding) {
    ENGINE_FIELD(m_Source);
    ENGINE_FIELD(m_Target);
    ENGINE_FIELD(m_Argument);
    ENGINE_FIELD(m_Call);
}
ENGINE_DESCRIBE(engine::Bindings) { ENGINE_FIELD(m_Bindings).With(Field::Hidden); }

namespace engine {

// Events are compared by address, so the caller has to pass the very `EventField` that was bound.
void Bindings::Remove(const Component& source, const EventField& event) {
    m_Bindings.RemoveAll(
        [&](const Binding& binding) { return binding.m_Source == &source && binding.m_Call.event == &event; });
}

void Bindings::Connect() {
    for (const Binding& binding : m_Bindings) {
        if (!binding.m_Source || !binding.m_Target) continue;
        const Operation& operation = *binding.m_Call.operation;
        // Three cases: a reference gets an argument made for this object alone, as the shared one
        // must not be written; a written constant is shared; with neither, `own` stays null and
        // the event's own argument is passed on.
        std::shared_ptr<void> own = binding.m_Call.argument;
        if (binding.m_Argument) {
            own = operation.argument->make();
            operation.argument->set(own.get(), binding.m_Argument.Get());
        }
        // The operation is captured by reference and has to outlive the listener.
        binding.m_Call.event->add(*binding.m_Source, binding.m_Target.Get(),
                                  [target = binding.m_Target, &operation, own](void* argument) {
                                      operation.call(*target, own ? own.get() : argument);
                                  });
    }
}

}
