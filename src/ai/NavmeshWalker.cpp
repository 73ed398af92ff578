/*
 * Describes the walker without listing a field; its follow call goes to engine::NotBuiltYet.
 */
#include "ai/NavmeshWalker.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::NavmeshWalker) {}

void App::NavmeshWalker::FollowTransform(const engine::Ref<engine::Component>&, const engine::Ref<engine::Sceneling>&,
                                         NavmeshWalkerSpeed, float) {
    engine::NotBuiltYet();
}
