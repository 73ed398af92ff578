#pragma once
#include "engine/scene/Component.h"
#include "foundation/gui/SceneType.h"

namespace App {

class GlobalVars;
class MvcApp;
class PlayerAgent;

/// Copies the state of the game into the vars, once a frame and before any screen refreshes.
class VarsManager final : public engine::Component {
    ENGINE_TYPE(VarsManager)
public:
    /// Writes one group of vars. Features add their own: one that fails does not keep the others from being written.
    struct Writer {
        const char* name;
        std::function<bool(SceneType)> isUsed;
        /// The player may be missing.
        std::function<void(GlobalVars& vars, MvcApp& app, const engine::Ref<PlayerAgent>& player)> write;
    };
    /// Before the first scene. In the order in which they are written.
    static bool Add(Writer writer);

    void Initialize(const engine::Ref<MvcApp>& newApp, const engine::Ref<GlobalVars>& newVars) {
        app = newApp;
        vars = newVars;
    }
    void Refresh();

private:
    engine::Ref<GlobalVars> vars;
    engine::Ref<MvcApp> app;
};

}
