#pragma once
#include "agents/InteractiveObject.h"
#include "engine/core/List.h"

namespace App {

class GameplayDirectorBase;

/// The button for what the player stands at.
class InteractiveMenuControl final : public engine::Component {
    ENGINE_TYPE(InteractiveMenuControl)
public:
    void Initialize(const engine::Ref<GameplayDirectorBase>& director);
    /// Offers these; false when there are none.
    bool CheckInteractiveObjects(const engine::List<engine::Ref<InteractiveObject>>& objects);
    /// It offers something.
    bool IsAnyButtonActive() const;
};

}
