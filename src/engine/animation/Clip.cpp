/*
 * Samples a clip's parameter curves and fires its timed events at components of the animated
 * object. Both take a normalized time and wrap it only in looping clips. FireEvents picks the
 * markers passed in a step and hands each to Tell, which calls the named operation on the
 * components that describe it.
 */
#include "engine/animation/Clip.h"
#include "engine/core/Records.h"
#include "engine/scene/Sceneling.h"

ENGINE_DESCRIBE(engine::Clip) {}

namespace engine {

float Clip::CurveAt(engine::Name name, double at, float rest) const {
    const auto curve = std::ranges::find(curves, name, &Curve::name);
    if (curve == curves.end() || curve->keys.empty()) return 0;
    // In a loop 2.25 becomes 0.25 and -0.25 becomes 0.75; other clips hold their end keys.
    const double share = isLooping ? at - std::floor(at) : std::clamp(at, 0.0, 1.0);
    const float place = float(share) * float(curve->keys.size() - 1);
    const size_t key = size_t(place), next = std::min(key + 1, curve->keys.size() - 1);
    return Lerp(curve->keys[key], curve->keys[next], place - float(key)) - rest;
}

void Clip::FireEvents(Sceneling& object, double from, double to, bool isStart) const {
    if (markers.empty()) return;
    const bool isBackwards = to < from;
    const double last = isLooping ? std::floor(std::max(from, to)) : 0;
    // At most the last five loops are walked, which bounds the work after a huge step.
    for (double loop = isLooping ? std::max(std::floor(std::min(from, to)), last - 4) : 0; loop <= last; ++loop)
        for (const Marker& marker : markers) {
            const double at = loop + (length > 0 ? marker.time / length : 0);
            // The start is excluded and the end included, so steps that follow each other fire a
            // marker once.
            const bool isPassed = isBackwards ? at < from && at >= to : (isStart ? at >= from : at > from) && at <= to;
            if (isPassed && object.IsActive()) Tell(object, marker); // an earlier one may have switched it off
        }
}

void Clip::Tell(Sceneling& object, const Marker& marker) const {
    static List<Ref<Component>> spare; // its memory is reused
    // Taken out of spare, so that an operation that leads back here gets its own list.
    List<Ref<Component>> components = std::exchange(spare, {});
    object.FindAll(components);
    for (const Ref<Component>& component : components) {
        if (!component) continue;
        const Operation* operation = component->DescribedType().FindOperation(marker.operation);
        if (!operation) continue;
        Guarded(component.Get(), marker.operation.c_str(), [&] {
            if (!operation->argument) return operation->call(*component, nullptr);
            const std::shared_ptr<void> argument = operation->argument->make();
            if (!marker.argument.empty()) {
                RecordReader reader(RecordForm::Authored);
                const JsonDocument json(marker.argument, Name());
                reader.ReadValue(*operation->argument, argument.get(), json.Root());
                if (!reader.Faults().empty()) Raise(reader.Faults()[0]);
            }
            operation->call(*component, argument.get());
        });
    }
    components.Clear();
    spare = std::move(components);
}

}
