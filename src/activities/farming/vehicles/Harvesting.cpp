/*
 * Carries harvested crops to their sale and handles the effect of vehicles on plants. A trailer
 * measures its load as painted pixels; when full it marks the silos, and a silo it comes close to
 * sells the load, which pays the reward and empties the trailer. The disposer turns while the
 * player drives and runs its filler while the release button is held. Two more components cut
 * plants around the player's vehicle and press tracks into them. Marking is done by messages, so a
 * full trailer has to send an unmark when sold or despawned.
 */
#include "activities/farming/vehicles/Harvesting.h"
#include "activities/farming/FieldsManager.h"
#include "activities/farming/painting/PaintableTexture.h"
#include "activities/farming/plants/FieldDetailsController.h"
#include "activities/farming/plants/PlantsManager.h"
#include "activities/farming/vehicles/PaintEffects.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/core/Describe.h"
#include "engine/core/Ref.h"
#include "engine/math/Vector.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/records/FarmingTypes.h"
#include "foundation/records/FieldState.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/VehicleComponent.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleModesHandler.h"
#include "world/vehicles/drivers/AbstractVehicleDriver.h"

namespace App {

using engine::Ref;

static constexpr float TrailerCheckInterval = 0.2f; // seconds

// Half of the pixels makes 100: 300 of 1000 gives 60, 500 gives 100. The zero case also avoids
// dividing zero by an empty total.
float CropTrailer::Progress() const {
    return pixelCounter->CountR ? float(pixelCounter->CountR) / float(pixelCounter->Total) * 200 : 0;
}

void CropTrailer::OnInitialize() {
    vehicle->cropTrailer = this;
    pixelCounter = FindInChildren<PixelCounter>(true);
    checkTimer.Run(TrailerCheckInterval);
}

void CropTrailer::OnDespawn() {
    tutorialArrow->SetActive(false);
    OnTrailerFilled.Clear();
    CropsSettings = {};
    // Has to come before ClearCrops, which resets filledUp; otherwise the silos would stay marked.
    if (filledUp) ServiceLocator::SendMessage(MessageID::Farming::UnMarkSilos, this);
    ClearCrops();
}

void CropTrailer::SetMapColor(engine::Color color) {
    pixelCounter->Source->Fill(color);
    // The recount brings CountR, and with it Progress, in line with the new picture.
    pixelCounter->Recount();
}

void CropTrailer::ClearCrops() {
    SetMapColor({0, 0, 0, 0});
    filledUp = false;
}

void CropTrailer::OnUpdate(float) {
    constexpr int FullTextID = 20752;
    if (!checkTimer.Done()) return;
    checkTimer.Run(TrailerCheckInterval);
    // filledUp works as a latch, so the text and the silo mark come once per load.
    if (filledUp || Progress() < ACCEPTABLE_PERCENT) return;
    OnTrailerFilled.RaiseReverse(this);
    Feedback::ShowText(this, Feedback::Colored(Feedback::Text(FullTextID), Feedback::Green));
    ServiceLocator::SendMessage(MessageID::Farming::MarkSilos, this);
    SetMapColor({1, 1, 1, 1});
    filledUp = true;
    tutorialArrow->SetActive(false);
}

void CropTrailer::SellTrailer() {
    constexpr int SoldTextID = 20755;
    if (!filledUp || !CropsSettings) return;
    const FarmingReward& reward = CropsSettings->CropTrailerSoldReward();
    ServiceLocator::Get<FieldsManager>()->AddReward(reward.Money, reward.Experience);
    Feedback::ShowText(this, Feedback::Colored(Feedback::Text(SoldTextID), Feedback::Green));
    // Resets filledUp, so the next contact with the silo returns at the top and pays nothing.
    ClearCrops();
    ServiceLocator::SendMessage(MessageID::Farming::UnMarkSilos, this);
}

void SiloDisposePoint::OnInitialize() {
    ServiceLocator::SubscribeMessage(MessageID::Farming::MarkSilos, this, &SiloDisposePoint::Mark);
    ServiceLocator::SubscribeMessage(MessageID::Farming::UnMarkSilos, this, &SiloDisposePoint::Unmark);
    ArrowSceneling->SetActive(false);
}

void SiloDisposePoint::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::Farming::MarkSilos, this, &SiloDisposePoint::Mark);
    ServiceLocator::UnsubscribeMessage(MessageID::Farming::UnMarkSilos, this, &SiloDisposePoint::Unmark);
}

// Runs for as long as the trailer touches the trigger, so the sale happens once the two centres
// are near enough. A trailer that is not full may pass too; SellTrailer ignores it.
void SiloDisposePoint::OnTriggerStay(const Ref<engine::Collider>& other) {
    const auto trailer = other->FindComponent<CropTrailer>();
    if (trailer && Distance(other->WorldBounds().Center(), FindComponent<engine::Collider>()->WorldBounds().Center()) <=
                       BoundsCenterMinDistance)
        trailer->SellTrailer();
}

void HarvestDisposerController::OnInitialize() { filler = FindInChildren<TintworkTrailerFillerController>(true); }

bool HarvestDisposerController::IsDrivenByPlayer() const {
    return vehicle && vehicle->GetCurrentDriver() && vehicle->VehicleModesHandler->Mode() == VehicleMode::Player;
}

void HarvestDisposerController::OnUpdate(float) {
    // Set on every update, so letting go of the button or leaving the driver's seat stops the
    // filler.
    filler->SetActive(Unlocked && IsDrivenByPlayer() && ServiceLocator::GetInput()->CombineRelease.GetButton());
}

void HarvestDisposerController::OnPhysicsStep(float step) {
    constexpr float TurnSpeed = 57.29578f; // degrees a second
    if (!IsDrivenByPlayer()) return;
    const auto input = ServiceLocator::GetInput();
    // Left wins when both are held.
    const float turn = input->CombineTurnLeft.GetButton() ? -1 : input->CombineTurnRight.GetButton() ? 1 : 0;
    // Adding 360 before fmod keeps a small left turn past zero from going negative: -1 becomes
    // 359. A right turn from 180 over a step of 0.02 s gives about 181.15, which is then held
    // between the two limits, so these are compared in the range 0 to 360.
    const float yaw = std::fmod(Sceneling()->LocalEulerAngles().y + turn * TurnSpeed * step + 360, 360.0f);
    Sceneling()->SetLocalEulerAngles(
        {0, yaw < RotationYlimit_min ? RotationYlimit_min : std::min(yaw, RotationYlimit_max), 0});
}

void PlayerCombineHarvesterControl::OnInitialize() {
    // Marks the vehicle as a harvester for VehicleDetailsCutter, which tests this pointer to
    // choose between crops and grass.
    vehicle->playerCombineHarvesterControl = this;
    disposerController = FindInChildren<HarvestDisposerController>(true);
}

/// Mows around itself while the player drives: ripe crops on a harvester, else grass.
class VehicleDetailsCutter final : public UpdatableVehicleComponent {
    ENGINE_TYPE(VehicleDetailsCutter)
    static constexpr float CUT_FREQUENCY = 0.1f, CUT_RADIUS = 2.25f; ///< seconds, metres

    void OnUpdate(float) override {
        if (cutTimer.InProgress()) return;
        // Restarted before the checks, so even a vehicle with nothing to cut searches at most ten
        // times a second.
        cutTimer.Run(CUT_FREQUENCY);
        const auto fields = ServiceLocator::Get<FieldsManager>(false);
        const auto field = fields ? fields->ActiveField() : nullptr;
        const auto player = gameplayDirector->Player();
        if (!field || !player || player->GetVehicle() != vehicle) return;
        if (field->State() != (vehicle->playerCombineHarvesterControl ? FieldState::Grown : FieldState::Grassy)) return;
        field->PlantsManager->detailsController->CutCropProgressInSphere(Position(), CUT_RADIUS);
    }

    DurationTimer cutTimer;
};

/// Presses a vehicle's track into the grass or wheat of the active field.
class GPUGrassTrail final : public UpdatableVehicleComponent {
    ENGINE_TYPE(GPUGrassTrail)

    void OnUpdate(float) override {
        const auto fields = ServiceLocator::Get<FieldsManager>(false);
        const auto field = fields ? fields->ActiveField() : nullptr;
        if (!field || !field->UsedSettings || field->HasCustomMeshCrop() || pressFrequencyTimer.InProgress()) return;
        const FieldState state = field->State();
        if (state != FieldState::Grassy && state != FieldState::Growing && state != FieldState::Grown) return;
        // Started after the checks, so the first press can come as soon as the plot enters a
        // fitting state.
        pressFrequencyTimer.Run(fields->PressGrassFrequency);
        // Looks straight down from above the vehicle. With the defaults the ray starts 1 m up and
        // is 1 m long, so on level ground it just reaches the height of the object's origin.
        const auto ground = engine::Physics::CastRay(Sceneling()->PointToWorld(m_Offset), -engine::Vector3::Up,
                                                     m_MaxDistance, {m_GrassLayer, false, {}});
        // Being the active field is not enough: the object itself must be inside the field's
        // trigger, and the ray must have hit the ground.
        if (ground && field->IsWithinTrigger(Sceneling())) field->PlantsManager->PressTrail(ground.point, m_Radius);
    }

    float m_Radius = 1, m_MaxDistance = 1; ///< metres
    engine::Vector3 m_Offset{0, 1, 0};     ///< where the ray to the ground starts
    engine::LayerMask m_GrassLayer;
    DurationTimer pressFrequencyTimer;
};

}

ENGINE_DESCRIBE(App::CropTrailer) { ENGINE_FIELD(tutorialArrow); }
ENGINE_DESCRIBE(App::SiloDisposePoint) {
    ENGINE_FIELD(BoundsCenterMinDistance);
    ENGINE_FIELD(ArrowSceneling);
}
ENGINE_DESCRIBE(App::HarvestDisposerController) {
    ENGINE_FIELD(RotationYlimit_min);
    ENGINE_FIELD(RotationYlimit_max);
}
ENGINE_DESCRIBE(App::PlayerCombineHarvesterControl) {}
// Describes no fields, as the cutting interval and radius are constants in the code.
ENGINE_DESCRIBE(App::VehicleDetailsCutter) {}
ENGINE_DESCRIBE(App::GPUGrassTrail) {
    ENGINE_FIELD(m_Radius);
    ENGINE_FIELD(m_Offset);
    ENGINE_FIELD(m_MaxDistance);
    ENGINE_FIELD(m_GrassLayer);
}
