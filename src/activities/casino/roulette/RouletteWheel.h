/*
 * Declares the moving side of the roulette table: wheel, ball, pocket detectors, cameras and
 * sounds. A wheel creates one detector per number on its first frame and throws the ball on Spin.
 * The detectors and the wheel share the state in ResultManager, and the detector in which the ball
 * rests ends the spin there. The American wheel spins on a message, while the European one is spun
 * through its public Spin.
 */
#pragma once
#include "activities/casino/roulette/RouletteTable.h"
#include "engine/physics/Body.h"

namespace App::RouletteGame {

/// Plays one of the table's clips at a time.
class AudioManager final : public engine::Component, public OnePerTable<AudioManager> {
    ENGINE_TYPE(AudioManager)
public:
    void Play(const std::string& clipName, float volume);
    void PlayButtonSound(float volume) { Play("press_but", volume); }
    void BallRolling();
    void BallStopped();

private:
    void OnObjectCreated() override;

    engine::Ref<engine::AudioSource> audioSource;
    // Tells whether the rolling clip was started, not whether it still sounds: another Play
    // replaces the clip and leaves this set.
    bool rolling = false;
};

class DebugManager final : public engine::Component, public OnePerTable<DebugManager> {
    ENGINE_TYPE(DebugManager)
public:
    // Read once, on the first frame of CameraManager; a later change has no effect on the cameras.
    bool forceMobile = false;

private:
    void OnObjectCreated() override { instance = this; }
};

class CameraManager final : public engine::Component, public OnePerTable<CameraManager> {
    ENGINE_TYPE(CameraManager)
public:
    void Spin() { ShowWheel(true); }
    void Bet() { ShowWheel(false); }

private:
    void OnFirstFrame() override;
    void ShowWheel(bool isWheel);

    Table::Node desktopCameras, mobileCameras, cameras; ///< child 0 shows the cloth, child 1 the wheel
};

/// Turns the places from which the ball is thrown.
class BallRandomPositioner final : public engine::Component {
    ENGINE_TYPE(BallRandomPositioner)
public:
    Table::Nodes startPositions; ///< at least 4

private:
    void OnPhysicsStep(float deltaTime) override;

    float speed = -15; ///< degrees per second
};

// The detectors recognise it by its node name, "ball", so renaming the node would leave a spin
// without a result.
class Ball final : public engine::Component {
    ENGINE_TYPE(Ball)
public:
    void Fire(float force);

private:
    void OnFirstFrame() override;
    void OnFrame(float) override;

    engine::Ref<BallRandomPositioner> m_RandomPosition;
    engine::Ref<engine::Body> m_RigidBody;
};

/// The trigger of one pocket. It settles the spin once the ball has rested in it.
class ResultDetector final : public engine::Component {
    ENGINE_TYPE(ResultDetector)
public:
    // Set by AddDetector right after creation; -1 stands for the double zero.
    int result = 0;

private:
    void OnTriggerEnter(const engine::Ref<engine::Collider>& other) override;
    void OnTriggerExit(const engine::Ref<engine::Collider>& other) override;
    void OnFrame(float) override;

    bool hitting = false;
    int hitTime = 0; ///< frames
};

class WheelBase : public engine::Component {
    ENGINE_TYPE(WheelBase)
public:
    virtual void Spin();

protected:
    // The step length isn't used, so the speed depends on the physics rate: 0.3 degrees at 50
    // steps a second makes 15 degrees a second.
    void OnPhysicsStep(float) override { Sceneling()->Rotate({0, speed, 0}); }
    void AddDetector(const Table::Template& detector, float degrees, int number);

private:
    engine::Ref<Ball> ball;
    float speed = 0.3f;                                         ///< degrees per physics step
    engine::List<float> startValues{13, 12, 14, 16, 11, 12.5f}; ///< launch forces, newtons
};

/// Answers the spin message.
class AmericanWheel final : public WheelBase {
    ENGINE_TYPE(AmericanWheel)
private:
    void OnFirstFrame() override;
    void OnObjectDestroyed() override;
    void OnSpin(const engine::Payload&, const engine::Payload&) { Spin(); }

    Table::Template resultChecker;
    // The index is the place on the wheel, so the order decides which pocket reports which number.
    // The angles in OnFirstFrame assume 38 entries.
    engine::List<int> numbers{14, 2, 0,  28, 9,  26, 30, 11, 7, 20, 32, 17, 5, 22, 34, 15, 3, 24, 36,
                              13, 1, -1, 27, 10, 25, 29, 12, 8, 19, 31, 18, 6, 21, 33, 16, 4, 23, 35};
};

class EuropeanWheel final : public WheelBase {
    ENGINE_TYPE(EuropeanWheel)
public:
    void Spin() override;

private:
    void OnFirstFrame() override;

    Table::Label resultText; ///< may be missing
    // In wheel order as well, with 37 entries to match the divisor in OnFirstFrame.
    engine::List<int> numbers{0, 32, 15, 19, 4, 21, 2,  25, 17, 34, 6,  27, 13, 36, 11, 30, 8, 23, 10,
                              5, 24, 16, 33, 1, 20, 14, 31, 9,  22, 18, 29, 7,  28, 12, 35, 3, 26};
};

}
