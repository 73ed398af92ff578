/*
 * Turns the hero's movement input and airspeed into glide forces, pose and heading, and adds two
 * on-screen aids for tuning a suit. WingsuitData::Control works on the physics body; its curves
 * are read at the angle that GetVerticalAngleOfAttack measures, and the AoA readout shows that
 * same angle. TempStatController only reads the flying body. TempWingsuitSelector changes suits by
 * sending messages and writes the new name once SelectionChanged comes back, but it freezes and
 * moves the hero directly.
 */
#include "activities/aerial/wingsuit/WingsuitGameManager.h"
#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/WingsuitGlobalSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/player/PlayerAnimatorHandler.h"

namespace App {

using engine::Ref, engine::Vector3;

// Measured at the hips bone, because Control keeps the body itself upright and only the animated
// pose leans. The angle runs from the hips' up axis to the velocity, signed about their right
// axis, so a change of pose alters the forces even at constant velocity.
float WingsuitData::GetVerticalAngleOfAttack(const engine::Body& body) {
    const auto hips = body.FindComponent<engine::Animator>()->Bone(engine::HumanBone::Hips);
    return engine::SignedAngle(hips->Up(), body.Velocity(), hips->Right());
}

// Expects move in world space and leaves it zero, so the caller has no movement left to apply.
// Below stallSpeed no force is added, yet pose and yaw still follow the input.
void WingsuitData::Control(Vector3& move, const Ref<engine::Body>& rigidbody, PlayerAnimatorHandler& animatorHandler) {
    constexpr float WingAttitude = 0.67f; // of the pose: 0 dives, 1 flares
    constexpr float TurnDamping = -120;   // newtons for each metre per second of drift
    constexpr float DeadZone = 0.005f;
    const engine::Quaternion rotation = rigidbody->Rotation();
    const Vector3 velocity = rotation.Inverse() * rigidbody->Velocity();
    const Vector3 input = rotation.Inverse() * std::exchange(move, {});
    // The resting pose opens with airspeed: at half of stallSpeed it is 0.335, and from stallSpeed
    // upwards it stays at 0.67.
    float attitude = WingAttitude * std::min(velocity.Length() / stallSpeed, 1.f);
    if (velocity.Length() >= stallSpeed) {
        const float angle = GetVerticalAngleOfAttack(*rigidbody);
        const float thrust = MaxGlideMoveForce() * speed * speedCurve.At(angle);
        const float drag = dragBase + dragCurve.At(angle) * dragMultiplier;
        // Input steers; without it, sideways drift is braked. Drifting right at 2 m/s gives 2 *
        // -120 = -240 newtons, a push to the left. Inside the dead zone neither applies, which
        // keeps the force from flickering around zero.
        const float lateralForce = std::abs(input.x) > DeadZone      ? input.x * baseTurn * acrobatics
                                   : std::abs(velocity.x) > DeadZone ? velocity.x * TurnDamping
                                                                     : 0;
        rigidbody->AddLocalForce({lateralForce, lift + flareCurve.At(angle) * flare, thrust - drag});
    }
    // Scales the input by the room left on its side, so the result stays within 0 and 1 for inputs
    // from -1 to 1. From 0.67, full forward gives 0, full back gives 1, and half back gives 0.67 +
    // 0.5 * 0.33 = 0.835.
    attitude -= input.z * (input.z > 0 ? attitude : 1 - attitude);
    animatorHandler.GlideY().BlendTo(attitude);
    animatorHandler.GlideX().BlendTo(input.x);
    // Here acrobatics acts as degrees per second at full input: 90 with a step of 0.02 s turns him
    // 1.8 degrees. The same value also scales the lateral force above.
    const float yaw = rotation.EulerAngles().y + engine::Time::PhysicsDelta() * input.x * acrobatics;
    // Rebuilding the rotation from yaw alone drops pitch and roll, so the local axes used for the
    // forces stay level.
    rigidbody->MoveTo(rigidbody->Position(), engine::Quaternion::Euler(0, yaw, 0));
}

// --- Aids for tuning a wingsuit

enum class TempStatType : int32_t { Speed, AoA, Altitude, GR, StrafeX, FallSpeed, StrafeZ };

/// Shows one value of the flight.
class TempStatController final : public GameplayManager {
    ENGINE_TYPE(TempStatController)
    void OnPhysicsStep(float) override {
        // Director and player may both be absent; the texts then keep what they last showed.
        const auto player = m_GameplayDirector ? m_GameplayDirector->Player() : nullptr;
        if (!player) return;
        TitleText->SetText(engine::EnumText(StatType) + " : ");
        StatText->SetText(Describe(*player->Rigidbody()));
    }

    std::string Describe(const engine::Body& body) const {
        using engine::FormatFixed;
        const Vector3 velocity = body.Velocity(), local = body.Rotation().Inverse() * velocity;
        switch (StatType) {
        // Metres per second times 3.6: 50 m/s reads 180 km/h.
        case TempStatType::Speed: return FormatFixed("{0} km/h", std::nearbyint(velocity.Length() * 3.6f));
        case TempStatType::AoA:
            return FormatFixed("{0} α", std::nearbyint(WingsuitData::GetVerticalAngleOfAttack(body)));
        case TempStatType::Altitude: return FormatFixed("{0} m", std::nearbyint(body.Position().y));
        case TempStatType::GR:
            // Metres travelled forward for each metre lost, to two decimals: 30 m/s across and 12
            // m/s down gives 2.5. It turns negative while he climbs.
            return FormatFixed("{0}", std::nearbyint(100 * velocity.Flat().Length() / -velocity.y) / 100);
        case TempStatType::StrafeX: return FormatFixed("{0}", local.x);
        // World vertical speed, so falling reads negative, whereas the two strafe values are
        // relative to the body.
        case TempStatType::FallSpeed: return FormatFixed("{0}", velocity.y);
        case TempStatType::StrafeZ: return FormatFixed("{0}", local.z);
        }
        engine::Raise("The stat type is out of range");
    }

    TempStatType StatType = TempStatType::Speed;
    Ref<engine::Text> TitleText, StatText;
};

/// Buttons that change the suit, hold the hero in the air, and put him back where the first of them was pressed.
class TempWingsuitSelector final : public engine::Component {
    ENGINE_TYPE(TempWingsuitSelector)
    void OnObjectCreated() override {
        // Clears the earlier click handlers first, so a button does just the one action bound
        // here.
        const auto bind = [this](const Ref<engine::Button>& button, std::function<void()> action) {
            button->Clicked().Clear();
            button->Clicked().Add(this, action);
        };
        bind(nextButton, [this] { ServiceLocator::SendMessage(MessageID::Wingsuit::NextWingsuitClicked, this); });
        bind(prevButton, [this] { ServiceLocator::SendMessage(MessageID::Wingsuit::PreviousWingsuitClicked, this); });
        bind(freezeButton, [this] { RememberHero()->Rigidbody()->SetKinematic(true); });
        bind(unfreezeButton, [this] { RememberHero()->Rigidbody()->SetKinematic(false); });
        // RememberHero runs before its result is dereferenced, so the position is set by then. If
        // this is the first button pressed, he stays where he is.
        bind(relocateButton, [this] { RememberHero()->Sceneling()->SetPosition(*relocationPosition); });
        ServiceLocator::SubscribeMessage(
            MessageID::Wingsuit::SelectionChanged, this, [this](const engine::Payload&, const engine::Payload&) {
                const auto game = engine::Scenes::Find<AerialMinigames::Wingsuit::WingsuitGameManager>();
                nameText->SetText(LocalizationManager::GetLocalizedText(game->CurrentWingsuit().wingsuitName));
            });
    }

    // Stores the position once only; later presses keep the first one.
    Ref<PlayerAgent> RememberHero() {
        const auto hero = ServiceLocator::Get<GameplayDirector>()->Player();
        if (!relocationPosition) relocationPosition = hero->Position();
        return hero;
    }

    Ref<engine::Text> nameText;
    Ref<engine::Button> nextButton, prevButton, freezeButton, unfreezeButton, relocateButton;
    std::optional<Vector3> relocationPosition;
};

}

// The numbers must match the declaration order of TempStatType; a value inserted in the middle
// shifts those after it.
ENGINE_DESCRIBE_ENUM(App::TempStatType) {
    type.values = {{"Speed", 0},   {"AoA", 1},       {"Altitude", 2}, {"GR", 3},
                   {"StrafeX", 4}, {"FallSpeed", 5}, {"StrafeZ", 6}};
}
ENGINE_DESCRIBE(App::TempStatController) {
    ENGINE_FIELD(StatType);
    ENGINE_FIELD(TitleText);
    ENGINE_FIELD(StatText);
}
ENGINE_DESCRIBE(App::TempWingsuitSelector) {
    ENGINE_FIELD(nameText);
    ENGINE_FIELD(nextButton);
    ENGINE_FIELD(prevButton);
    ENGINE_FIELD(freezeButton);
    ENGINE_FIELD(unfreezeButton);
    ENGINE_FIELD(relocateButton);
}
