/*
 * Lets NPCs shout when the player hurts them and while they are in melee combat. The manager
 * builds one voice set per settings item at the start and fills in the clips as they finish
 * loading. Each NPC settles on a set when it spawns, and its timer and damage events then ask for
 * a clip of that set. The clip has to pass TryPlaySound, and only then are the matching words
 * said, so text doesn't appear without sound.
 */
#include "world/ai/ambient/AIShouts.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/IAIEntityBT.h"
#include "world/characters/AgentExtensions.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/Speech.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"

ENGINE_DESCRIBE(App::AIShoutsManager) {}
ENGINE_DESCRIBE(App::AIShouts) {
    ENGINE_FIELD(ActorType);
    ENGINE_FIELD(UsedId);
}

namespace App {

using engine::Ref;

void AIShoutsManager::OnInitialize() {
    GameplayManager::OnInitialize();
    for (const auto& item : SettingsManager::AIShoutsSettings()->Items()) {
        // The index of the set about to be added, as the count is taken before Add.
        const int set = m_VoiceSets.Count();
        m_VoiceSets.Add({item.ActorType(),
                         item.ID(),
                         {item.GotAttackedTexts(), item.ChargeTexts(), item.GotAttackedGunshotsTexts()},
                         {}});
        LoadAssetReferences(set, AIShoutsType::GotAttacked, item.GotAttackedSoundsReferences());
        LoadAssetReferences(set, AIShoutsType::GotAttackedGunshot, item.GotAttackedGunshotsSoundsReferences());
        LoadAssetReferences(set, AIShoutsType::Charge, item.ChargeSoundsReferences());
    }
}

void AIShoutsManager::LoadAssetReferences(int set, AIShoutsType shoutType,
                                          const engine::List<engine::AssetLink<engine::AudioClip>>& references) {
    for (const auto& reference : references) {
        if (!reference.IsSet()) continue;
        // The callback keeps the index and not a pointer, since the list may still grow and move
        // its sets before the clip arrives. Until then the set simply has fewer clips.
        reference.LoadAsync().Then(this, [this, set, shoutType](const Clip& clip) {
            if (clip && set < m_VoiceSets.Count()) m_VoiceSets[set].clips[size_t(shoutType)].Add(clip);
        });
    }
}

std::string AIShoutsManager::GetRandomSettingsID(AIShoutsActorType actorType) const {
    const auto fits = [&](const VoiceSet& set) { return set.actorType == actorType; };
    const int count = int(std::ranges::count_if(m_VoiceSets, fits));
    int skip = count ? engine::Random::Range(0, count) : 0;
    // `skip` is lowered only for sets that fit, because `&&` tests that first. With three fitting
    // sets and a drawn 1, the first is passed over and the second chosen. If none fits, the id is
    // empty.
    const VoiceSet* chosen = m_VoiceSets.Find([&](const VoiceSet& set) { return fits(set) && skip-- == 0; });
    return chosen ? chosen->id : std::string();
}

const AIShoutsManager::VoiceSet* AIShoutsManager::Find(AIShoutsActorType actorType, std::string_view id) const {
    return m_VoiceSets.Find([&](const VoiceSet& one) { return one.actorType == actorType && one.id == id; });
}

// The span looks into the manager's own list and copies nothing, so it should be used at once and
// not kept. It is empty for an unknown set.
std::span<const int> AIShoutsManager::GetTextIDs(AIShoutsActorType actorType, AIShoutsType shoutType,
                                                 std::string_view actorSettingsID) const {
    const VoiceSet* set = Find(actorType, actorSettingsID);
    return set ? std::span<const int>(set->texts[size_t(shoutType)]) : std::span<const int>();
}

AIShoutsManager::Clip AIShoutsManager::TryGetShout(AIShoutsActorType actorType, AIShoutsType shoutType,
                                                   std::string_view actorSettingsID) const {
    const VoiceSet* set = Find(actorType, actorSettingsID);
    return set && size_t(shoutType) < set->clips.size() ? GetRandomElement(set->clips[size_t(shoutType)]) : nullptr;
}

void AIShouts::OnInitialize(const Ref<Agent>&) {
    shoutsManager = ServiceLocator::Get<AIShoutsManager>(false);
    m_audioSource = FindComponent<engine::AudioSource>();
    m_AiEntity = owner.As<IAIEntityBT>();
    // Kept apart because OnSpawned overwrites UsedId.
    m_initialID = UsedId;
    humanOwner->RagdollHelper()->OnRagdollStart().AddUnique(this, &AIShouts::OnRagdollStart);
    owner->Health()->OnDamage().AddUnique(this, &AIShouts::OnDamage);
    m_chargeSoundsTimer.Run(CHARGE_SOUNDS_CHECK_INTERVAL);
}

// Must mirror the subscriptions of OnInitialize.
void AIShouts::OnDeinitialize() {
    humanOwner->RagdollHelper()->OnRagdollStart().Remove(this, &AIShouts::OnRagdollStart);
    owner->Health()->OnDamage().Remove(this, &AIShouts::OnDamage);
}

void AIShouts::OnSpawned() {
    // An id of nothing but spaces and tabs counts as not authored. Such an NPC draws a new voice
    // each time it spawns, while an authored one keeps its own.
    const bool isAuthored = m_initialID.find_first_not_of(" \t") != std::string::npos;
    UsedId = isAuthored || !shoutsManager ? m_initialID : shoutsManager->GetRandomSettingsID(ActorType);
}

void AIShouts::OnUpdate(float) {
    constexpr float LookAgain = 0.2f; // seconds: most never fight
    if (!m_chargeSoundsTimer.Done()) return;
    // Outside melee combat the timer is kept short, so the first charge shout comes soon after a
    // fight begins.
    if (!m_AiEntity->Blackboard()->GetValue<bool>(EnemyBlackboardKey::IsMeleeCombat))
        return m_chargeSoundsTimer.Run(LookAgain);
    Shout(AIShoutsType::Charge);
    // Runs on even if the shout was refused. The factor of 0.75 to 1.5 keeps fighters from
    // shouting in step.
    m_chargeSoundsTimer.Run(engine::Random::Range(0.75f, 1.5f) * CHARGE_SOUNDS_CHECK_INTERVAL);
}

void AIShouts::OnDamage(float, DamageTypes kind, const Ref<engine::Sceneling>& aggressor) {
    // Only damage by the player is answered. Each kind other than a punch uses the gunshot lines.
    if (Player() && aggressor == Player()->Sceneling())
        Shout(kind == DamageTypes::Punch ? AIShoutsType::GotAttacked : AIShoutsType::GotAttackedGunshot);
}

// Cuts off a shout in progress; TryPlaySound refuses new ones while the ragdoll lasts.
void AIShouts::OnRagdollStart() { m_audioSource->Stop(); }

void AIShouts::Shout(AIShoutsType shoutType) {
    if (!shoutsManager || !TryPlaySound(shoutsManager->TryGetShout(ActorType, shoutType, UsedId))) return;
    constexpr double Memory = 60; // seconds
    Speech::SayNext(owner->Sceneling(), shoutsManager->GetTextIDs(ActorType, shoutType, UsedId), Memory);
}

bool AIShouts::TryPlaySound(const AIShoutsManager::Clip& clip) {
    const double silence = engine::Time::Now() - *LAST_SHOUT_TIME;
    if (!gameplayDirector->Saves()->settingsSave.enableTalkingNpcs ||
        (silence >= 0 && silence < MIN_DELAY_BETWEEN_SHOUTS))
        return false;
    // The clip played last is refused as well, so the same one isn't heard twice in a row.
    if (!clip || *LAST_SHOUT == clip.Get() || m_audioSource->IsPlaying() || AgentExtensions::IsRagdolled(owner))
        return false;
    m_audioSource->PlayOneShot(clip);
    *LAST_SHOUT = clip;
    *LAST_SHOUT_TIME = engine::Time::Now();
    return true;
}

}
