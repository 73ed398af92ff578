/*
 * Keeps the crop of a harvest in its field's record and pays for it when no spawned trailer is
 * left to carry it. Add notes the crop, field and trailer, OnSold settles the record after a
 * normal sale, and OnFrame looks for abandoned records and sells one after a grace time. The field
 * and trailer are held only in memory, while the crop's ID lies in the record.
 */
#include "activities/farming/vehicles/UnsoldHarvests.h"

#include "activities/farming/Field.h"
#include "activities/farming/FieldsManager.h"
#include "activities/farming/saves/FarmingSaveEntities.h"
#include "activities/farming/vehicles/Harvesting.h"
#include "activities/money/minigames/ActivityFeedback.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/FarmingTypes.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/FarmingSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/vehicles/VehicleComponents.h"

ENGINE_DESCRIBE(App::UnsoldHarvests) {}

namespace App {

using engine::Ref;

static constexpr const char* CropKey = "unsoldCrop"; // in the field's record

// The component sits on the same object as the FieldsManager, which must already be registered.
Ref<UnsoldHarvests> UnsoldHarvests::Instance() {
    return ServiceLocator::Get<FieldsManager>()->FindComponent<UnsoldHarvests>();
}

// One pair of field and trailer is remembered. Adding another field makes the former one count as
// abandoned if its crop is still unsold.
void UnsoldHarvests::Add(const Ref<Field>& field, const GrownPlantSettingsItem& crop, const Ref<CropTrailer>& trailer) {
    m_Field = field;
    m_Trailer = trailer;
    field->SaveEntity->SaveParam(CropKey, crop.ID());
}

void UnsoldHarvests::OnSold(const Ref<CropTrailer>& trailer) {
    if (trailer == m_Trailer && m_Field) m_Field->SaveEntity->SaveParam(CropKey, "");
}

bool UnsoldHarvests::IsAbandoned(const Ref<Field>& field) const {
    if (!field->SaveEntity || field->SaveEntity->GetString(CropKey).empty()) return false;
    // After a load m_Field is empty, so a field whose record still names a crop differs from it
    // and is sold.
    return field != m_Field || !m_Trailer || !m_Trailer->FindComponent<VehicleComponents>()->IsSpawned();
}

void UnsoldHarvests::OnFrame(float) {
    constexpr float GraceSeconds = 4;
    const auto fields = FindComponent<FieldsManager>();
    const auto director = fields->GameplayDirector();
    const auto player = director ? director->Player() : nullptr;
    if (!player || !player->IsSpawned()) return;
    const Ref<Field>* abandoned = fields->Fields.Find([this](const Ref<Field>& field) { return IsAbandoned(field); });
    // Nothing abandoned ends the grace time, so a trailer that appears in time cancels the sale.
    if (!abandoned) return m_Grace.Stop();
    if (!m_Grace.Running()) m_Grace.Run(GraceSeconds);
    if (!m_Grace.Done()) return;
    // Stopped before the sale, so a second abandoned field waits its own 4 seconds.
    m_Grace.Stop();
    Sell(*abandoned);
}

// The field must have a SaveEntity, which IsAbandoned has checked.
void UnsoldHarvests::Sell(const Ref<Field>& field) {
    constexpr int SoldTextID = 20756;
    const auto fields = FindComponent<FieldsManager>();
    const auto crop = SettingsManager::FarmingPlantsSettings()->Find(field->SaveEntity->GetString(CropKey));
    // Written after the crop has been looked up but before the exit for an unknown crop, which
    // would otherwise come up for sale again and again.
    field->SaveEntity->SaveParam(CropKey, "");
    // Locks the unloading arm, so a load paid for here isn't also poured into a trailer.
    if (field == fields->LastHarvestedField) { // the harvester was still full
        fields->LastHarvestedField = {};
        if (const auto& harvester = fields->LastUsedHarvester)
            harvester->playerCombineHarvesterControl->disposerController->Unlocked = false;
    }
    if (!crop) return;
    const FarmingReward& reward = crop->CropTrailerSoldReward();
    fields->AddReward(reward.Money, reward.Experience);
    Feedback::ShowText(
        this,
        Feedback::Colored(engine::Format(Feedback::Text(SoldTextID), Feedback::Money(reward.Money)), Feedback::Green));
}

}
