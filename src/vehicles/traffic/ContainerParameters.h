#pragma once
#include "app/BaseBehaviour.h"

namespace App {

/// A garbage container that a truck lifts.
class ContainerParameters final : public BaseBehaviour {
    ENGINE_TYPE(ContainerParameters)
public:
    void EndLif(bool returnToDefaultPose);
    void ClearAIPoint();
    /// The truck that carries it has exploded.
    void OnDestroyDumper();
};

}
