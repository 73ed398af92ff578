#pragma once
#include "engine/scene/Component.h"

namespace App {

/// Runs routines for objects that may be switched off or gone before the end: give such a routine all it needs as
/// parameters. One runner lives as long as the game, across all scenes.
class Runlets final : public engine::Component {
    ENGINE_TYPE(Runlets)
public:
    static engine::RunletHandle Start(engine::Runlet routine) {
        return GetOrCreateInstance()->StartRunlet(std::move(routine));
    }
    static void Stop(engine::RunletHandle routine) { routine.Stop(); }
    static engine::Ref<Runlets> GetOrCreateInstance();

private:
    void OnObjectCreated() override;

    static engine::Ref<Runlets> m_Instance;
};

}
