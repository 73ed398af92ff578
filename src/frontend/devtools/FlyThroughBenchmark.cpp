/*
 * Moves a camera along a chain of quadratic curves and measures the frame rate meanwhile.
 * CalculateSpline builds the control points once at creation; Begin resets the counters, starts
 * the sampling runlet and enables the component. OnFrame then advances curve by curve until
 * _currentPoint reaches _points, where End stops the sampling and writes the results.
 */
#include "frontend/devtools/FlyThroughBenchmark.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Window.h"
#include "engine/render/Quality.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "frontend/devtools/FrameRate.h"

ENGINE_DESCRIBE(App::FlyThroughBenchmark) {
    ENGINE_FIELD(UI);
    ENGINE_FIELD(frameCount);
    ENGINE_FIELD(averageFps);
    ENGINE_FIELD(minMaxFPS);
    ENGINE_FIELD(enableFPSCounter);
    ENGINE_FIELD(FPSCounter);
    ENGINE_FIELD(updateFrequency);
    ENGINE_FIELD(targetFrameRate);
    ENGINE_FIELD(sun);
    ENGINE_FIELD(Day);
    ENGINE_FIELD(Night);
    ENGINE_FIELD(day);
    ENGINE_FIELD(cameraSpeed);
    ENGINE_FIELD(camera);
    ENGINE_FIELD(pathPoints);
    type.Operation("Begin", &FlyThroughBenchmark::Begin);
    type.Operation("SwitchTime", &FlyThroughBenchmark::SwitchTime);
}

namespace App {

using engine::Time;

void FlyThroughBenchmark::OnObjectCreated() {
    SetEnabled(false);
    SetActiveSafe(FPSCounter, false);
    CalculateSpline();
}

// Appends to both lists without clearing them, so it must run once. Points A, B, C, D give A, B,
// BC, C, CD, D, where BC is halfway from B to C. Neighbouring curves share such a middle and the
// direction there, so the path has no kink.
void FlyThroughBenchmark::CalculateSpline() {
    const auto add = [&](engine::Vector3 position, engine::Quaternion rotation) {
        _spline.Add(position);
        _rots.Add(rotation);
    };
    const int last = pathPoints.Count() - 1;
    if (last < 1) engine::Raise("A flight needs two points");
    for (int i = 0; i <= last; ++i) {
        const auto& point = pathPoints[i];
        add(point->Position(), point->Rotation());
        if (i == 0 || i == last) continue;
        const auto& next = pathPoints[i + 1];
        add(engine::Lerp(point->Position(), next->Position(), 0.5f),
            engine::Slerp(point->Rotation(), next->Rotation(), 0.5f));
    }
    _points = 2 * (last - 1);
}

void FlyThroughBenchmark::Begin() {
    engine::Physics::SetSimulating(false);
    // Waiting for the screen would tie the measured rate to the display.
    engine::Window::SetVerticalSync(false);
    engine::Quality::Current().frameRate = targetFrameRate;
    SetEnabled(true);
    _currentPoint = 0;
    _currentLerp = 0;
    _startingFrame = Time::Frame();
    _startingTime = Time::Now();
    // Both extremes start inverted, so the first sample replaces them.
    _minFPS = std::numeric_limits<int>::max();
    _maxFPS = -1;
    // Begin may be called in mid-flight; without this stop, two samplers would write the same
    // extremes.
    m_Sampling.Stop();
    m_Sampling = StartRunlet(Sample());
    SetActiveSafe(UI, false);
    if (enableFPSCounter && enableFPSCounter->IsOn()) SetActiveSafe(FPSCounter, true);
}

void FlyThroughBenchmark::SwitchTime() {
    sun->SetRotation(day ? Night : Day);
    day = !day;
}

engine::Runlet FlyThroughBenchmark::Sample() {
    // Has no end of its own: End or the next Begin stops it. With samples of half a second, 30
    // frames count as 60.
    for (FrameRate rate;;) {
        co_await engine::RealSeconds(updateFrequency);
        const int frames = rate.Take();
        _minFPS = std::min(_minFPS, frames);
        _maxFPS = std::max(_maxFPS, frames);
    }
}

void FlyThroughBenchmark::OnFrame(float deltaTime) {
    if (_currentPoint >= _points) return End();
    // Progress within one curve, from 0 to 1. At a speed of 0.5 each curve takes two seconds,
    // however long it is.
    _currentLerp += deltaTime * cameraSpeed;
    // Blends start to control point and control point to end, then blends the two results. At t =
    // 0.5 the three weigh a quarter, a half and a quarter.
    const auto along = [&](const auto& curve, auto blend) {
        const int i = _currentPoint;
        const float t = engine::Clamp01(_currentLerp);
        return blend(blend(curve[i], curve[i + 1], t), blend(curve[i + 1], curve[i + 2], t), t);
    };
    camera->SetPose(
        along(_spline, [](engine::Vector3 a, engine::Vector3 b, float t) { return engine::Lerp(a, b, t); }),
        along(_rots, [](engine::Quaternion a, engine::Quaternion b, float t) { return engine::Slerp(a, b, t); }));
    if (_currentLerp < 1) return;
    // Two entries on, because the end of this curve is the start of the next. Any progress beyond
    // 1 is dropped.
    _currentPoint += 2;
    _currentLerp = 0;
}

void FlyThroughBenchmark::End() {
    SetEnabled(false);
    m_Sampling.Stop();
    const int64_t frames = Time::Frame() - _startingFrame;
    const double seconds = Time::Now() - _startingTime;
    frameCount->SetText(engine::FormatFixed("Total Frames: {0}", frames));
    averageFps->SetText(engine::FormatFixed("Average FPS: {0}", seconds > 0 ? float(double(frames) / seconds) : 0.0f));
    minMaxFPS->SetText(engine::FormatFixed("Min: {0} Max: {1}", _minFPS, _maxFPS));
    SetActiveSafe(FPSCounter, false);
    SetActiveSafe(UI, true);
}

}
