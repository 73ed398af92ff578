/*
 * Surrounds an AirplaneController with the parts that switch it on, feed it and show its state.
 * Activation passes through the manager, whose Owner doubles as the switch: while it is set,
 * player input reaches Move in each physics step. Sound, propeller and exhaust only read the
 * controller every frame and derive pitch, volume, textures and particles from its power, speed
 * and throttle. The border and theft components instead wait for messages about boarding and take
 * the airplane from the data these carry.
 */
#include "world/vehicles/aircraft/AirplaneParts.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Wheel.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/util/physics/PhysicsUtils.h"
#include "world/crime/CrimeManager.h"
#include "world/interaction/Triggers.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/aircraft/AirplaneController.h"

namespace App {

using engine::Clamp01, engine::Payload, engine::Ref;

void AirplaneManager::OnInitialize() { controller = FindComponent<AirplaneController>(); }

// The owner must not be null: IsActive tests Owner, so the controller would run while input stays
// blocked, and Deactivate would return before switching it off.
void AirplaneManager::Activate(const Ref<engine::Sceneling>& owner) {
    controller->SetIsActive(true);
    Owner = owner;
}

void AirplaneManager::Deactivate() {
    if (!Owner) return;
    controller->SetIsActive(false);
    Owner = {};
}

void AirplaneWheel::OnObjectCreated() {
    Collider = FindComponent<engine::Collider>();
    WheelCollider = FindComponent<engine::Wheel>();
}

bool AirplaneWheel::IsGrounded() const {
    return !PhysicsUtils::IsValidPosition(Sceneling()->Position(), 1, LayerMasks::Of({Layers::Ground}));
}

void AirplaneAudio::OnObjectCreated() {
    m_Controller = FindComponent<IAirplaneController>();
    m_Rigidbody = FindComponent<engine::Body>();
    // Both volumes are taken at creation because OnFrame later overwrites them on the sources.
    m_EngineInitialVolume = m_EngineAudio->Volume();
    m_WindInitialVolume = m_WindAudio->Volume();
}

void AirplaneAudio::PlayCrashSound() {
    // Another crash while the clip still plays does not restart it.
    if (!m_CrashAudio->IsPlaying()) m_CrashAudio->Play();
}

void AirplaneAudio::OnFrame(float) {
    // The exchange stores the new state and returns the old one, so the sources start or stop only
    // on a change, and the loop already sees the new state.
    if (std::exchange(m_IsRunning, m_Controller->IsActive()) != m_Controller->IsActive())
        for (const auto& source : {m_EngineAudio, m_WindAudio}) m_IsRunning ? source->Play() : source->Stop();
    if (!m_IsRunning) return;

    // A zero maximum gives 0 instead of a division by zero; MaxEnginePower is 0 until the
    // controller's Initialize has read the mass.
    const auto share = [](float value, float most) { return most == 0 ? 0 : Clamp01(value / most); };
    const float power = m_Controller->EnginePower(), maxPower = m_Controller->MaxEnginePower();
    // At half power and 100 metres per second the defaults give 1.2 from the throttle range plus
    // 100 * 0.002 = 0.2 from speed, so a pitch of 1.4.
    m_EngineAudio->SetPitch(engine::Lerp(m_EngineMinThrottlePitch, m_EngineMaxThrottlePitch, share(power, maxPower)) +
                            m_Controller->ForwardSpeed() * m_EngineFwdSpeedMultiplier);
    m_EngineAudio->SetVolume(share(power, maxPower * m_EngineInitialVolume));
    const float speed = m_Rigidbody->Velocity().Length();
    m_WindAudio->SetPitch(m_WindBasePitch + speed * m_WindSpeedPitchFactor);
    // At 50 metres per second the wind has half its initial volume by default; from 100 upwards it
    // has all of it.
    m_WindAudio->SetVolume(share(speed, m_WindMaxSpeedVolume) * m_WindInitialVolume);
}

/// Feeds the player's input to the airplane that he flies.
class PlayerAirplaneController final : public engine::Component {
    ENGINE_TYPE(PlayerAirplaneController)
private:
    void OnFirstFrame() override {
        input = ServiceLocator::GetInput();
        controller = FindComponent<AirplaneController>();
        manager = FindComponent<AirplaneManager>();
    }

    void OnPhysicsStep(float) override {
        constexpr float BrakeThreshold = -0.8f;
        if (!manager->IsActive()) return;
        // The two sources may add up to more than 1, which Move clamps.
        const engine::Vector2 stick = input->ScreenPad.GetAxes() + input->RightJoystick.GetAxes();
        const engine::Vector2 levers = input->Joystick.GetAxes();
        // Pulling the lever below -0.8 closes the throttle and applies the air brakes together: at
        // -0.9 and the default settings the throttle falls by 0.27 a second while the drag
        // triples.
        controller->Move(stick.x, stick.y, levers.x, levers.y, levers.y < BrakeThreshold);
    }

    void OnFrame(float) override {
        // Damage is kept. An airplane that spawned in the air reappears above the player at
        // ResetAltitude; otherwise it returns to its remembered pose and the altitude is ignored.
        if (manager->IsActive() && input->AirplaneReset.GetButtonDown())
            controller->Respawn(false, controller->IsSpawnInAir, AirplaneController::ResetAltitude, {});
    }

    Ref<InputActions> input;
    Ref<AirplaneController> controller;
    Ref<AirplaneManager> manager;
};

/// Spins a propeller, and swaps it for a blurred disc as the throttle opens.
class AirplanePropellerAnimator final : public engine::Component {
    ENGINE_TYPE(AirplanePropellerAnimator)
private:
    static constexpr float k_RpmToDps = 60;

    void OnObjectCreated() override {
        m_Plane = FindComponent<AirplaneController>();
        m_PropellorModelRenderer = m_PropellorModel->FindComponent<engine::Renderer>();
        m_PropellorBlurRenderer = m_PropellorBlur->FindComponent<engine::Renderer>();
        // As a child of the model, the disc turns along with it, so only the model needs rotating.
        m_PropellorBlur->SetParent(m_PropellorModel);
        ShowBlur(false);
    }

    void OnFrame(float deltaTime) override {
        int state = 0;
        if (m_Plane->IsActive()) {
            const float throttle = m_Plane->Throttle(), range = m_ThrottleBlurEnd - m_ThrottleBlurStart;
            m_PropellorModel->Rotate(m_RotateAxis * (m_MaxRpm * throttle * deltaTime * k_RpmToDps));
            // State 0 shows the sharp model and higher states are texture indices. With four
            // textures and the default range, a throttle of 0.4 gives 0.15 / 0.25 * 3 = 1.8, so
            // texture 1; from 0.5 on it is texture 3. A single texture never blurs, since its
            // index is 0.
            if (throttle > m_ThrottleBlurStart && range != 0 && !m_PropellorBlurTextures.IsEmpty())
                state =
                    int(Clamp01((throttle - m_ThrottleBlurStart) / range) * float(m_PropellorBlurTextures.Count() - 1));
        }
        if (std::exchange(m_PropellorBlurState, state) == state) return;
        ShowBlur(state > 0);
        if (state > 0)
            m_PropellorBlurRenderer->OwnMaterial()->Values().SetTexture("_MainTex", m_PropellorBlurTextures[state]);
    }

    void ShowBlur(bool isBlurred) {
        m_PropellorModelRenderer->SetEnabled(!isBlurred);
        m_PropellorBlurRenderer->SetEnabled(isBlurred);
    }

    Ref<engine::Sceneling> m_PropellorModel, m_PropellorBlur;
    engine::List<engine::Held<engine::Texture>>
        m_PropellorBlurTextures; ///< ever more blurred; the first is never shown
    float m_ThrottleBlurStart = 0.25f, m_ThrottleBlurEnd = 0.5f;
    float m_MaxRpm = 2000;
    engine::Vector3 m_RotateAxis{0, 0, 1};

    Ref<AirplaneController> m_Plane;
    // Matches no real state, so the first frame always applies one.
    int m_PropellorBlurState = -1;
    Ref<engine::Renderer> m_PropellorModelRenderer, m_PropellorBlurRenderer;
};

/// An exhaust that grows and brightens with the throttle.
class AirplaneJetEffect final : public engine::Component {
    ENGINE_TYPE(AirplaneJetEffect)
private:
    void OnFirstFrame() override {
        controller = FindInParents<IAirplaneController>();
        particles = FindComponent<engine::Particles>();
        // The originals must be copied before the first Show, which overwrites them on the
        // particles; each later Show scales from these copies, so the changes don't pile up.
        originalLifeTime = particles->m_Lifetime;
        orginalStartSize = particles->m_Size;
        originalColor = particles->m_Color;
        Show(0);
    }

    void OnFrame(float) override { Show(controller->IsActive() ? Clamp01(controller->Throttle()) : 0); }

    void Show(float throttle) {
        // Half throttle gives 0.65 of the original size and half the lifetime. At 0 the size stays
        // at 0.3, but the lifetime is 0.
        const float size = engine::Lerp(0.3f, 1, throttle);
        particles->m_Lifetime = {originalLifeTime.low * throttle, originalLifeTime.high * throttle};
        particles->m_Size = {orginalStartSize.low * size, orginalStartSize.high * size};
        particles->m_Color = particles->m_OtherColor = engine::Lerp(minColour, originalColor, throttle);
    }

    engine::Color minColour; ///< at no throttle
    Ref<IAirplaneController> controller;
    Ref<engine::Particles> particles;
    engine::Between orginalStartSize, originalLifeTime;
    engine::Color originalColor;
};

/// Puts an airplane that stays outside the scene's borders back on the ground.
class AirplaneBordersChecker final : public engine::Component {
    ENGINE_TYPE(AirplaneBordersChecker)
private:
    void OnObjectCreated() override {
        borders = ServiceLocator::Get<SceneBorders>();
        ServiceLocator::SubscribeMessage(MessageID::Airplane::Enter, this, &AirplaneBordersChecker::OnAirplaneEnter);
        ServiceLocator::SubscribeMessage(MessageID::Airplane::Leave, this, &AirplaneBordersChecker::OnAirplaneLeave);
    }

    void OnAirplaneEnter(const Payload&, const Payload& data) {
        const auto airplane = data.As<VehicleComponents>();
        controller = airplane->FindComponent<AirplaneController>();
        PassWalls(*airplane);
    }

    /// Those at the world's edge, which are three seconds away for a jet: here the countdown is the edge.
    static void PassWalls(const VehicleComponents& airplane) {
        constexpr float Reach = 5000; // metres
        // The array limits one search to 16 walls, so a world edge with more within reach needs a
        // larger one.
        std::array<Ref<engine::Collider>, 16> walls;
        const int count = engine::Physics::FindInSphere(
            walls, airplane.Position(), Reach, {.layers = LayerMasks::Of({Layers::AreaBorder}), .hitsTriggers = false});
        for (const auto& wall : std::span(walls).first(count))
            for (const auto& part : airplane.AllColliders)
                if (part) part->SetIgnored(wall, true);
    }

    void OnAirplaneLeave(const Payload&, const Payload&) {
        controller = {};
        outOfBordersTimer = 0;
    }

    void OnFrame(float deltaTime) override {
        if (!controller || !controller->IsActive()) return;
        if (borders->BorderBounds().Contains(controller->Position())) {
            // BorderEnter is sent only if a countdown was running, so flying inside the borders
            // sends nothing.
            if (std::exchange(outOfBordersTimer, 0.0f) != 0)
                ServiceLocator::SendMessage(MessageID::Airplane::BorderEnter, this);
            return;
        }
        // Starts the countdown once per excursion; the first frame outside is already deducted
        // below.
        if (outOfBordersTimer <= 0) {
            outOfBordersTimer = float(timeLimit);
            ServiceLocator::SendMessage(MessageID::Airplane::BorderLeave, this, float(timeLimit));
        }
        if ((outOfBordersTimer -= deltaTime) > 0) return;
        // No repair, and a return to the remembered spawn pose, for which the altitude is ignored.
        controller->Respawn(false, false, AirplaneController::ResetAltitude, {});
        // Refilled rather than cleared: back inside, the next frame finds it nonzero and sends
        // BorderEnter. If the airplane is still outside, a new countdown runs without a second
        // BorderLeave.
        outOfBordersTimer = float(timeLimit);
    }

    int timeLimit = 10; ///< seconds
    Ref<AirplaneController> controller;
    Ref<SceneBorders> borders;
    float outOfBordersTimer = 0; ///< seconds left; 0 while no countdown runs
};

/// Taking this airplane is theft.
class AirplaneCrimeReporter final : public VehicleComponent {
    ENGINE_TYPE(AirplaneCrimeReporter)
private:
    void OnInitialize() override {
        crimeManager = gameplayDirector->GetManager<CrimeManager>();
        ServiceLocator::SubscribeMessage(MessageID::Airplane::Enter, this, &AirplaneCrimeReporter::OnAirplaneEnter);
    }

    void OnDeinitialize() override {
        ServiceLocator::UnsubscribeMessage(MessageID::Airplane::Enter, this, &AirplaneCrimeReporter::OnAirplaneEnter);
    }

    void OnAirplaneEnter(const Payload&, const Payload& data) {
        constexpr float Margin = 1.2f; // well into that star
        // The message tells of any airplane being entered, so each reporter picks out its own.
        if (data.As<VehicleComponents>() != vehicle) return;
        // Ends the subscription, so the theft counts once however often the player climbs in
        // again.
        OnDeinitialize();
        // Also keeps the index below from becoming -1; with no stars, EnableDistanceDestroy stays
        // as it was.
        if (numberOfStars < 1) return;
        // Adds to what the player has already done: with a value of 30 and a threshold of 100, the
        // result is 30 + 1.2 * 100 = 150.
        crimeManager->SetCrime(crimeManager->CriminalityValue() + Margin * crimeManager->Threshold(numberOfStars - 1));
        FindComponent<AirplaneController>()->EnableDistanceDestroy = true;
    }

    int numberOfStars = 3;
    Ref<CrimeManager> crimeManager;
};

}

ENGINE_DESCRIBE(App::AirplaneManager) {}
ENGINE_DESCRIBE(App::AirplaneWheel) {}
ENGINE_DESCRIBE(App::PlayerAirplaneController) {}
ENGINE_DESCRIBE(App::AirplaneAudio) {
    ENGINE_FIELD(m_EngineAudio);
    ENGINE_FIELD(m_EngineMinThrottlePitch);
    ENGINE_FIELD(m_EngineMaxThrottlePitch);
    ENGINE_FIELD(m_EngineFwdSpeedMultiplier);
    ENGINE_FIELD(m_WindAudio);
    ENGINE_FIELD(m_WindBasePitch);
    ENGINE_FIELD(m_WindSpeedPitchFactor);
    ENGINE_FIELD(m_WindMaxSpeedVolume);
    ENGINE_FIELD(m_CrashAudio);
}
ENGINE_DESCRIBE(App::AirplanePropellerAnimator) {
    ENGINE_FIELD(m_PropellorModel);
    ENGINE_FIELD(m_PropellorBlur);
    ENGINE_FIELD(m_PropellorBlurTextures);
    ENGINE_FIELD(m_ThrottleBlurStart);
    // Must lie above the start: with equal values, or the end below the start, the state stays 0
    // and the disc never appears.
    ENGINE_FIELD(m_ThrottleBlurEnd);
    ENGINE_FIELD(m_MaxRpm);
    ENGINE_FIELD(m_RotateAxis);
}
ENGINE_DESCRIBE(App::AirplaneJetEffect) { ENGINE_FIELD(minColour); }
// With 0 the airplane is put back in the first frame it spends outside.
ENGINE_DESCRIBE(App::AirplaneBordersChecker) { ENGINE_FIELD(timeLimit); }
ENGINE_DESCRIBE(App::AirplaneCrimeReporter) { ENGINE_FIELD(numberOfStars); }
