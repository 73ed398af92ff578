/*
 * Holds the untemplated part of the look-ups: the error text, a breadth-first search by name, and
 * changes to a button's click listeners that tolerate an absent button. The header's templates
 * supply the type for the message or the test for a component, and fetch the component themselves
 * from the object that the search returns.
 */
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "engine/core/Log.h"
#include "engine/core/ReadableName.h"
#include "engine/ui/Selectable.h"

namespace App {

void detail::LogMissing(const char* pattern, const std::type_info& type, const engine::Sceneling& searched) {
    engine::Log::Error(pattern, engine::ReadableName(type), searched.Name());
}

engine::Ref<engine::Sceneling> detail::FindDeep(const engine::Ref<engine::Sceneling>& start, std::string_view name,
                                                bool (*carries)(const engine::Sceneling&)) {
    // One queue serves all calls, so `carries` must not start another search.
    static auto& s_Queue = *new std::vector<engine::Ref<engine::Sceneling>>; // grows once, for all calls
    if (!start) return {};
    s_Queue.assign(1, start);
    for (size_t i = 0; i < s_Queue.size(); ++i) {
        // A copy, because push_back below may move the queue's storage.
        const engine::Ref<engine::Sceneling> at = s_Queue[i];
        if (at->Name() == name && carries(*at)) return at;
        for (int child = 0, count = at->ChildCount(); child < count; ++child) s_Queue.push_back(at->Child(child));
    }
    return {};
}

void CustomVelmoExtensions::AddClickListener(const engine::Ref<engine::Button>& button, engine::Listener<> handler) {
    if (button) button->Clicked().Add(std::move(handler));
}
void CustomVelmoExtensions::RemoveAllListeners(const engine::Ref<engine::Button>& button) {
    if (button) button->Clicked().Clear();
}

}
