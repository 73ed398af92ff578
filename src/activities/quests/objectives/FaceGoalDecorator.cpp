#include "activities/quests/GameplayObjective.h"
#include "activities/quests/objectives/ObjectiveDecorators.h"
#include "engine/core/Describe.h"
#include "engine/math/Math.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/VistorCamera.h"

namespace App {

using engine::Vector3;

/// After a talk, the hero turns towards the first goal, so that it is in view wherever he has stood.
class FaceGoalObjectiveDecorator final : public BaseGameplayObjectiveDecorator {
    ENGINE_TYPE(FaceGoalObjectiveDecorator)
private:
    void OnActivated() override {
        constexpr float Aside = 21; // degrees: whoever has talked to him would hide him if he turned his back
        const auto hero = _objective->Player();
        const auto cameras = _gameplayDirector->CameraManager();
        const auto camera = cameras ? cameras->VISTORCamera() : nullptr;
        if (!hero || !camera || hero->GetVehicle()) return;
        const Vector3 way = (_objective->Position() - hero->Position()).Flat();
        if (way.Length() < 2) return; // brought back to it, he stands as it says
        const float yaw = hero->Sceneling()->EulerAngles().y;
        const float turn = engine::DeltaAngle(yaw, engine::Quaternion::Look(way).EulerAngles().y);
        if (std::abs(turn) > Aside)
            hero->Sceneling()->SetRotation(engine::Quaternion::Euler(0, yaw + turn - std::copysign(Aside, turn), 0));
        camera->MoveBehindPlayer();
    }
};

}

ENGINE_DESCRIBE(App::FaceGoalObjectiveDecorator) {}
