#pragma once
#include "engine/math/Rotation.h"
#include "engine/scene/Component.h"

namespace engine {
class Text;
class Toggle;
}

namespace App {

/// Flies a camera smoothly past authored points and reports how many frames that took. Physics, the wait for the screen
/// and the frame rate stay as a flight leaves them.
class FlyThroughBenchmark final : public engine::Component {
    ENGINE_TYPE(FlyThroughBenchmark)
public:
    void Begin();
    void SwitchTime();

private:
    void OnObjectCreated() override;
    void OnFrame(float deltaTime) override;
    void CalculateSpline();
    void End();
    engine::Runlet Sample();

    engine::Ref<engine::Sceneling> UI; ///< the results
    engine::Ref<engine::Text> frameCount, averageFps, minMaxFPS;
    engine::Ref<engine::Toggle> enableFPSCounter;
    engine::Ref<engine::Sceneling> FPSCounter;
    float updateFrequency = 0.5f; ///< real seconds of one sample
    int targetFrameRate = 60;
    engine::Ref<engine::Sceneling> sun;
    engine::Quaternion Day, Night;
    bool day = true;
    float cameraSpeed = 0.5f; ///< curves a second
    engine::Ref<engine::Sceneling> camera;
    engine::List<engine::Ref<engine::Sceneling>> pathPoints;

    engine::List<engine::Vector3> _spline; ///< ends and middles of the curves in turn
    engine::List<engine::Quaternion> _rots;
    int _points = 0, _currentPoint = 0;
    float _currentLerp = 0;
    int64_t _startingFrame = 0;
    double _startingTime = 0;
    int _minFPS = 0, _maxFPS = 0;
    engine::RunletHandle m_Sampling;
};

}
