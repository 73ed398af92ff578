/*
 * Spins the wheel, throws the ball and finds the pocket in which it comes to rest. Spin closes the
 * bets, hides the last marker and fires the ball with a random force from a random start. Each
 * pocket carries a detector that counts the frames the ball stays in it and then reports its
 * number to ResultManager, which settles the bets. Sound follows the speed of the ball, and the
 * cameras switch between cloth and wheel. Spin needs the CameraManager instance, which exists from
 * that component's first frame on.
 */
#include "activities/casino/roulette/RouletteWheel.h"

#include "engine/assets/Assets.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputModeProvider.h"

ENGINE_DESCRIBE(App::RouletteGame::AudioManager) {}
ENGINE_DESCRIBE(App::RouletteGame::DebugManager) { ENGINE_FIELD(forceMobile); }
ENGINE_DESCRIBE(App::RouletteGame::CameraManager) {
    ENGINE_FIELD(desktopCameras);
    ENGINE_FIELD(mobileCameras);
}
ENGINE_DESCRIBE(App::RouletteGame::BallRandomPositioner) {
    ENGINE_FIELD(speed);
    ENGINE_FIELD(startPositions);
}
ENGINE_DESCRIBE(App::RouletteGame::Ball) {}
ENGINE_DESCRIBE(App::RouletteGame::ResultDetector) {}
ENGINE_DESCRIBE(App::RouletteGame::WheelBase) {
    ENGINE_FIELD(ball);
    ENGINE_FIELD(speed);
    ENGINE_FIELD(startValues);
    // The method is virtual, so on a European wheel this runs the override, which also blanks the
    // result text.
    type.Operation("Spin", &WheelBase::Spin);
}
ENGINE_DESCRIBE(App::RouletteGame::AmericanWheel) {
    ENGINE_FIELD(resultChecker);
    ENGINE_FIELD(numbers);
}
ENGINE_DESCRIBE(App::RouletteGame::EuropeanWheel) {
    ENGINE_FIELD(resultText);
    ENGINE_FIELD(numbers);
}

namespace App::RouletteGame {

void AudioManager::OnObjectCreated() {
    instance = this;
    audioSource = FindComponent<engine::AudioSource>();
}

void AudioManager::Play(const std::string& clipName, float volume) {
    audioSource->SetClip(engine::Assets::Load<engine::AudioClip>("Roulette/" + clipName));
    audioSource->SetVolume(volume);
    audioSource->Play();
}

// The ball calls this or BallStopped every frame, so only a change of the flag acts. Otherwise the
// clip would restart each frame, and a resting ball would cut off the other clips, which share the
// one source.
void AudioManager::BallRolling() {
    if (!std::exchange(rolling, true)) Play("wheel_sound", 0.2f);
}

void AudioManager::BallStopped() {
    if (std::exchange(rolling, false)) audioSource->Stop();
}

void CameraManager::OnFirstFrame() {
    instance = this;
    // DebugManager sets its instance on creation, so it can be read here on the first frame. The
    // choice is made once.
    const bool isMobile = DebugManager::instance->forceMobile || InputModeProvider::IsMobilePlatform();
    mobileCameras->SetActive(isMobile);
    desktopCameras->SetActive(!isMobile);
    cameras = isMobile ? mobileCameras : desktopCameras;
}

void CameraManager::ShowWheel(bool isWheel) {
    cameras->Child(0)->SetActive(!isWheel);
    cameras->Child(1)->SetActive(isWheel);
}

void BallRandomPositioner::OnPhysicsStep(float deltaTime) {
    Sceneling()->Rotate({0, speed * deltaTime, 0});
    // Turns each start to face away from the centre. Its right side then points along the circle,
    // and that is the direction in which Ball::Fire pushes.
    for (const Table::Node& start : startPositions)
        start->SetRotation(engine::Quaternion::Look(start->Position() - Sceneling()->Position(), start->Up()));
}

void Ball::OnFirstFrame() {
    m_RigidBody = FindComponent<engine::Body>();
    // Holds the ball still until the first Fire.
    m_RigidBody->SetKinematic(true);
}

void Ball::OnFrame(float) {
    if (!AudioManager::instance) return;
    if (Distance(m_RigidBody->Velocity(), engine::Vector3()) < 2)
        AudioManager::instance->BallStopped();
    else
        AudioManager::instance->BallRolling();
}

// The positioner is looked up until found and then kept. Without one, the ball is thrown from
// where it lies.
void Ball::Fire(float force) {
    if (const Table::Node found = m_RandomPosition ? nullptr : engine::Scenes::FindByName("RandomPositions"))
        m_RandomPosition = found->FindComponent<BallRandomPositioner>();
    m_RigidBody->SetKinematic(false);
    // Clears the motion left from the last spin, which would otherwise add to the throw.
    m_RigidBody->SetVelocity({});
    m_RigidBody->SetAngularVelocity({});
    if (m_RandomPosition) {
        // Draws from the first four places, however many there are. The pose must be set before
        // the force, whose direction comes from the ball's own rotation.
        const Table::Node& start = m_RandomPosition->startPositions[size_t(engine::Random::Range(0, 4))];
        Sceneling()->SetPose(start->Position(), start->Rotation());
    }
    m_RigidBody->AddForce(Sceneling()->Right() * force);
}

void ResultDetector::OnTriggerEnter(const engine::Ref<engine::Collider>& other) {
    if (other->Sceneling()->Name() == "ball") hitting = true;
}

void ResultDetector::OnTriggerExit(const engine::Ref<engine::Collider>& other) {
    if (other && other->Sceneling()->Name() == "ball") hitting = false;
}

void ResultDetector::OnFrame(float) {
    constexpr int RestingFrames = 101;
    // Under another screen the ball may only seem to rest: the pause screen stops it in flight.
    const bool isWatched = WinSequence::instance && WinSequence::instance->IsActiveAndEnabled();
    // Counts frames in a row: leaving the pocket, the end of the spin or a hidden win sequence
    // sets it back to 0. A ball that only crosses the pocket therefore doesn't count. At 60 frames
    // a second, 101 frames take about 1.7 seconds.
    hitTime = hitting && ResultManager::spinning && isWatched ? hitTime + 1 : 0;
    if (hitTime >= RestingFrames) ResultManager::SetResult(result);
}

// ClearResult must run before a new result is stored, because it finds the marker to hide by the
// last one. The bets stay closed until the win sequence opens them again.
void WheelBase::Spin() {
    CameraManager::instance->Spin();
    ResultManager::spinning = true;
    ResultManager::betsEnabled = false;
    ResultManager::ClearResult();
    ball->Fire(startValues[size_t(engine::Random::Range(0, startValues.Count()))]);
}

// The detector becomes a child of the wheel and so turns with it. The angle is added to the place
// that the blueprint gives it.
void WheelBase::AddDetector(const Table::Template& detector, float degrees, int number) {
    const Table::Node made = detector->Instantiate(Sceneling());
    made->RotateAround(Sceneling()->Position(), engine::Vector3::Up, degrees);
    made->FindComponent<ResultDetector>()->result = number;
}

void AmericanWheel::OnFirstFrame() {
    // One pocket spans 360 / 38, about 9.47 degrees. The shift of 0.4 pocket puts index 0 at about
    // -3.8 degrees and index 1 at about 5.7.
    for (int i = 0; i < numbers.Count(); ++i)
        AddDetector(resultChecker, (float(i) - 0.4f) * 360 / 38, numbers[size_t(i)]);
    ServiceLocator::SubscribeMessage(MessageID::Roulette::Spin, this, &AmericanWheel::OnSpin);
}

void AmericanWheel::OnObjectDestroyed() {
    // Pairs with the subscription on the first frame, so that no message reaches a destroyed
    // wheel.
    ServiceLocator::UnsubscribeMessage(MessageID::Roulette::Spin, this, &AmericanWheel::OnSpin);
}

void EuropeanWheel::OnFirstFrame() {
    const auto detector = engine::Assets::Load<engine::Blueprint>("Assets/casino/resultchecker.blueprint.json");
    for (int i = 0; i < numbers.Count(); ++i) AddDetector(detector, float(i * 360 / 37), numbers[size_t(i)]);
}

void EuropeanWheel::Spin() {
    WheelBase::Spin();
    if (resultText) resultText->SetText("");
}

}
