/*
 * Collects actions with an order number and runs them in one pass when the engine loop calls the
 * start-up hook.
 */
#include "foundation/app/startup/AppInitMethod.h"
#include "engine/loop/Loop.h"

namespace App {
namespace {

using Action = std::pair<std::function<void()>, int>;

std::vector<Action>& Actions() {
    // Made on first use, so registration works before this file's own statics are set up.
    static std::vector<Action>& actions = *new std::vector<Action>; // libraries register before anything else runs
    return actions;
}

const bool s_IsHooked = (engine::Loop::AddStartUp("ordered start-up", 0, &AppInitMethod::RuntimeInit), true);

}

void AppInitMethod::RegisterInit(std::function<void()> action, int order) {
    Actions().emplace_back(std::move(action), order);
}

void AppInitMethod::RuntimeInit() {
    // Ascending and stable: orders 5, 0, 5 run as 0, then both 5s as they were registered.
    std::ranges::stable_sort(Actions(), {}, &Action::second);
    for (const Action& action : Actions())
        if (action.first) action.first();
}

}
