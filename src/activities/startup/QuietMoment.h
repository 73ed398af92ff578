#pragma once
#include "engine/core/Payload.h"
#include "foundation/gui/PanelType.h"

namespace App {

class GameplayDirector;

/// For questions that come by themselves: they never stop a game that is being played, but come where it stands anyway,
/// when the result of a quest closes and nothing is after the hero.
class QuietMoment final : public engine::Object {
public:
    /// From now on until the next scene.
    void Await();
    /// Called each frame; true once at each such moment.
    bool HasCome(const engine::Ref<GameplayDirector>& director);

private:
    void OnViewChanged(const engine::Payload&, const engine::Payload& view);

    PanelType m_Screen{};
    bool m_HasClosedResult = false;
};

}
