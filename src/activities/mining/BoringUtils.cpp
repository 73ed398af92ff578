/*
 * Shared helpers for the mining activity: picking and testing ground points, timing pick strokes,
 * and reaching the settings, the save and the player's wallet. The class holds no state. The
 * accessors fetch their object on each call, so the gameplay director and its saves must be
 * registered before Save or Wallet is used.
 */
#include "activities/mining/BoringUtils.h"
#include "activities/mining/miners/MinerWalker.h"
#include "activities/mining/saves/BoringGameSaveEntity.h"
#include "engine/math/Random.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"

namespace App {

using engine::Vector3;

// Angle 0 points along +z and the centre's height is kept. A radius of 0 gives the centre itself,
// which the miners' walk to the exit relies on.
Vector3 BoringUtils::RandomUnitOnCircle(Vector3 centre, float radius) {
    const float angle = engine::Random::Range(0.0f, 2 * std::numbers::pi_v<float>);
    return centre + Vector3{std::sin(angle), 0, std::cos(angle)} * radius;
}

Vector3 BoringUtils::RandomUnitInCircle(Vector3 centre, float radius) {
    const engine::Vector2 point = engine::Random::InsideUnitCircle();
    return centre + Vector3{point.x, 0, point.y} * radius;
}

bool BoringUtils::HasEnoughMoney(int price) { return Wallet().Score.Value() >= price; }

// On failure `position` stays as it was, so a caller can still use it.
bool BoringUtils::TestDestination(Vector3& position) {
    constexpr float Clearance = 0.5f;
    const engine::NavFilter filter{MinerAgentType, BoringGameSettings::AreaMask, engine::NavFilter::AreasOwn};
    const engine::NavPoint point = engine::Navigation::Nearest(position, BoringGameSettings::SampleRadius, filter);
    if (!point) return false;
    std::array<engine::Ref<engine::Collider>, BoringGameSettings::MaxColliders> colliders;
    // The mask holds the reservation layer alone: layer 2 gives 1 << 2 = 4. At most MaxColliders
    // hits fit the array.
    const engine::Filter reservations{.layers = engine::LayerMask{1u << MinerReservation::Layer}};
    const int count = engine::Physics::FindInSphere(colliders, position, Clearance, reservations);
    for (int i = 0; i < count; ++i)
        if (colliders[size_t(i)]->FindComponent<MinerReservation>()) return false;
    position = point.position;
    return true;
}

// Falls linearly from the base wait at speed 0 to 1.7 at top speed. With a base of 3.7 and a top
// speed of 10, speed 5 gives 3.7 - 2 * 5 / 10 = 2.7. The max keeps a top speed of 0 from dividing
// by zero.
float BoringUtils::MinerWait(int speed) {
    constexpr float ShortestWait = 1.7f;
    const float wait = Settings().BaseMinerWait();
    return wait - (wait - ShortestWait) * float(speed) / float(std::max(1, Settings().MaxMinerSpeed()));
}

const BoringGameSettings& BoringUtils::Settings() { return *SettingsManager::BoringGameSettings(); }

BoringGameSaveEntity& BoringUtils::Save() {
    return ServiceLocator::Get<GameplayDirector>()->Saves()->BoringGameSaveEntityManager->Entity();
}

PlayerSaveEntity& BoringUtils::Wallet() { return ServiceLocator::Get<GameplayDirector>()->Saves()->playerSave; }

void BoringUtils::ShowText(const engine::Payload& sender, int textID) {
    ServiceLocator::SendMessage(MessageID::GUI::ShowText, sender, LocalizationManager::GetLocalizedText(textID));
}

}
