/*
 * Picks and plays the hero's remarks when a haircut starts and ends. Messages from the customer
 * arrive at the two handlers, which choose the set for the hero's sex, draw a random clip from it,
 * by star rating for a finished cut, and hand it to Say with its delay. One audio source serves
 * both remarks, so the newer clip takes the place of the older.
 */
#include "activities/hairsalon/BarberSounds.h"
#include "activities/hairsalon/HairCutResults.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/catalogues/AgentSettings.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/characters/PlayerAgent.h"

ENGINE_DESCRIBE(App::HairDresser::AudioClipItems) { ENGINE_FIELD(audioClips); }
ENGINE_DESCRIBE(App::HairDresser::AudioClipsByStar) {
    ENGINE_FIELD(stars);
    ENGINE_FIELD(clips);
}
ENGINE_DESCRIBE(App::HairDresser::ResultSounds) { ENGINE_FIELD(clipsByStars); }
ENGINE_DESCRIBE(App::HairDresser::BarberSoundsManager) {
    ENGINE_FIELD(barberOnCustomerCuttedDelay);
    ENGINE_FIELD(manBarberOnCustomerCuttedSounds);
    ENGINE_FIELD(womanBarberOnCustomerCuttedSounds);
    ENGINE_FIELD(customerOnStartCuttingDelay);
    ENGINE_FIELD(manBarberOnCustomerStartCuttingSounds);
    ENGINE_FIELD(womanBarberOnCustomerStartCuttingSounds);
}
ENGINE_DESCRIBE(App::HairDresser::HairDresserGamePlayerDecorator) {}

namespace App::HairDresser {

using engine::Payload;

Clip AudioClipItems::GetRandom() const { return GetRandomElement(audioClips); }
Clip ResultSounds::GetRandom(const AudioClipsByStar& entry) { return GetRandomElement(entry.Clips()); }

// The rating must match exactly; no nearby rating stands in for a missing one. An empty clip then
// passes through to Say, which stays silent.
Clip ResultSounds::GetRandomByStars(int stars) const {
    const auto* entry = clipsByStars.Find([&](const AudioClipsByStar& each) { return each.Stars() == stars; });
    return entry ? GetRandom(*entry) : Clip();
}

void BarberSoundsManager::OnStartInitialize() {
    // Fetched before the subscriptions, because both handlers end in Say, which uses the source
    // without a check.
    audioSource = FindComponent<engine::AudioSource>();
    ServiceLocator::SubscribeMessage(MessageID::HairDressing::CustomerCutted, this,
                                     &BarberSoundsManager::OnCustomerCutted);
    ServiceLocator::SubscribeMessage(MessageID::HairDressing::CustomerStartCutting, this,
                                     &BarberSoundsManager::OnCustomerStartCutting);
    SalonPiece::OnStartInitialize();
}

// Mirrors the two subscriptions, so no message reaches a destroyed object.
void BarberSoundsManager::OnObjectDestroyed() {
    ServiceLocator::UnsubscribeMessage(MessageID::HairDressing::CustomerCutted, this,
                                       &BarberSoundsManager::OnCustomerCutted);
    ServiceLocator::UnsubscribeMessage(MessageID::HairDressing::CustomerStartCutting, this,
                                       &BarberSoundsManager::OnCustomerStartCutting);
}

// Without a player the answer is false, which leads to the man's sounds.
bool BarberSoundsManager::IsBarberFemale() const {
    const auto hero = m_GameplayDirector->Player();
    return hero && hero->Settings()->Sex() == Sex::Female;
}

// Falls back to the man's set when the woman's is missing. The man's set must therefore be
// assigned: the handler uses the result without a check.
engine::Held<ResultSounds> BarberSoundsManager::GetOnCustomerCuttedSounds() const {
    return IsBarberFemale() && womanBarberOnCustomerCuttedSounds ? womanBarberOnCustomerCuttedSounds
                                                                 : manBarberOnCustomerCuttedSounds;
}

engine::Held<AudioClipItems> BarberSoundsManager::GetOnCustomerStartCuttingSounds() const {
    return IsBarberFemale() && womanBarberOnCustomerStartCuttingSounds ? womanBarberOnCustomerStartCuttingSounds
                                                                       : manBarberOnCustomerStartCuttingSounds;
}

// The rating travels in the message's data. Customer::Finished plays the customer's own reaction
// before sending it, so with the default delay of 1 second the hero answers afterwards.
void BarberSoundsManager::OnCustomerCutted(const Payload&, const Payload& data) {
    if (const auto result = data.As<ResultViewDataContext>())
        Say(GetOnCustomerCuttedSounds()->GetRandomByStars(result->StarsCount), barberOnCustomerCuttedDelay);
}

void BarberSoundsManager::OnCustomerStartCutting(const Payload&, const Payload&) {
    Say(GetOnCustomerStartCuttingSounds()->GetRandom(), customerOnStartCuttingDelay);
}

void BarberSoundsManager::Say(const Clip& clip, float delay) {
    // Set even when empty, so the source doesn't keep the clip of an earlier remark.
    audioSource->SetClip(clip);
    if (clip) audioSource->PlayDelayed(delay);
}

}
