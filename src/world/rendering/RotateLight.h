#pragma once
#include "engine/scene/Component.h"
#include "foundation/app/gameplay/IGameplayManager.h"
#include "foundation/util/time/DurationTimer.h"

namespace App {

enum class axes : int32_t { X, Y, Z };

/// Turns the sun through day and night, and remembers the time of day between visits.
class RotateLight final : public engine::Component, public IGameplayObject {
    ENGINE_TYPE(RotateLight)
public:
    using Completion = std::function<void()>;

    // These turn the light that was created last, replacing a running turn; without one nothing is called. Times are
    // seconds, and with 0 the turn completes inside the call.

    /// To that angle within the current revolution.
    static void RotateToAngleClosestInTime(float angle, float time, Completion completed = {});
    static void RotateToAngleBackwardInTime(float angle, float time, Completion completed = {});
    static void RotateToAngleForwardInTime(float angle, float time, Completion completed = {});
    static void RotateToAngleNDaysInTime(float angle, float time, int days, Completion completed = {});
    void RotateDay();
    void RotateNight();

    bool GetIsReadyForRun() override { return true; }
    void Initialize(const engine::Ref<GameplayDirectorBase>& director) override;
    void Deinitialize() override;
    void Run() override {}

    float RotateAngle() const { return rotationAngle; }
    bool IsAvailableDayNight() const;
    void SetAxes(float angle);
    void Rotate(float deltaTime);
    void TrySaveAxes();
    void SaveAxes();

    bool rotate = false;     ///< it turns by itself
    engine::Vector3 baseRot; ///< local Euler angles of the other two axes
    axes axe = axes::X;
    float rotationAngle = 0; ///< degrees, 0 at dawn; grows without wrapping

private:
    static constexpr float SAVE_FREQUENCY = 30; ///< seconds

    void OnObjectCreated() override;
    void OnFrame(float deltaTime) override;
    void OnObjectDestroyed() override { TrySaveAxes(); }
    void SetRotateAngle();
    engine::Runlet RotateToAngle(float target, float time, Completion completed);

    static engine::Ref<RotateLight> m_instance;
    bool isInitialized = false;
    bool isAllowedRotateByOptions = false;
    bool isGameScene = false;
    float speed = 0; ///< degrees per second
    engine::Ref<GameplayDirectorBase> m_Director;
    DurationTimer saveTimer;
    engine::RunletHandle rotateRunlet;
};

}
