/*
 * Runs chats between two NPCs and monologues of one. Starting picks a settings item that fits the
 * sexes, takes a record from the cache or creates one, writes its id to the members' blackboards
 * and only then switches their behaviours. From there the lines are pulled: GetNextLine reads the
 * next clip without moving on, and FinishLine moves on. A dialog ends through FinishDialog, which
 * is also reached when a member despawns or respawns, and its record goes back to the cache with
 * its id.
 */
#include "world/ai/ambient/AIDialogManager.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AIDialogSettings.h"
#include "world/ai/AICharacterController.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/FiresMonitor.h"
#include "world/ai/IAIEntityBT.h"
#include "world/ai/TargetsManager.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/FearData.h"
#include "world/characters/Speech.h"
#include "world/gameplay/DayNightProvider.h"
#include "world/population/HumanSpawner.h"

ENGINE_DESCRIBE(App::AIDialogManager) {
    ENGINE_FIELD(m_SpeakerBehaviourID);
    ENGINE_FIELD(m_ListenerBehaviourID);
    ENGINE_FIELD(m_OnThePhoneBehaviorID);
}

namespace App {

using engine::Ref;

namespace {
Sex SexOf(const Ref<IAIEntityBT>& entity) { return entity->Owner()->Settings()->Sex(); }
// Dialogs are played by switching behaviours, so somebody without a tree can't take part. Null is
// allowed and gives false.
bool CanTalk(const Ref<IAIEntityBT>& entity) { return entity && entity->AICharacterController()->HasTree(); }
}

// A missing manager raises no objection. Spawned NPCs who are scared or have a target count within
// 22 m, and so does a fire.
bool IsTimeForSmallTalk(const Agent& speaker) {
    constexpr float Alarm = 22; // metres
    const auto spawner = speaker.GameplayDirector()->GetManager<HumanSpawner>();
    const auto fires = speaker.GameplayDirector()->GetManager<FiresMonitor>();
    return !(fires && fires->FindFireWithinDistance(speaker.Position(), Alarm)) &&
           !(spawner && std::ranges::any_of(spawner->SpawnedEnemies(), [&](const Ref<EnemyAgent>& one) {
                 return one && (one->IsScared() || one->HasTarget()) &&
                        Distance(one->Position(), speaker.Position()) < Alarm;
             }));
}

void ReactToAttackOn(EnemyAgent& witness, EnemyAgent& partner) {
    const TargetData* attacker = partner.TargetsManager()->GetCurrentTargetData();
    // Without a known attacker even the brave become afraid, as there is nobody to turn on. The
    // partner's aggression mask is passed on, so the witness holds the same against the attacker.
    if (attacker && witness.Temperament() != AITemperament::Fearful)
        witness.TargetsManager()->SetAggression(attacker->Target, attacker->AggressionMask, 0);
    else
        witness.SetFear({FearType::CrimeScene, partner.Position(), attacker ? attacker->Target : nullptr,
                         float(engine::Time::Now())});
}

// The texts run parallel to the clips. With a first id of 500, nothing finished yet means index -1
// and gives 500; after two finished lines the index is 1 and gives 502.
int AIDialogData::GetNextTextID(const Member& entity) const {
    if (!Settings || !Contains(entity)) return 0;
    const bool isInitiator = Settings->IsMonolog() || entity == Initiator;
    const int first = (isInitiator ? Settings->Initiator() : Settings->Responder()).FirstTextID();
    const int next = (isInitiator ? LastInitiatorClipIndex : LastResponderClipIndex) + 1;
    return first == 0 ? 0 : first + next;
}

bool AIDialogData::CanBeRead(const Member& speaker) const {
    const auto days = ServiceLocator::Get<DayNightProvider>(false);
    // Only words meant for the day depend on the hour. Without a day and night provider they fit
    // too.
    const bool fitsHour = !Settings || !Settings->IsForDay() || !days || days->IsDay();
    return fitsHour && Speech::IsNear(speaker->Owner()->Sceneling()) && IsTimeForSmallTalk(*speaker->Owner());
}

// Asking twice gives the same clip, since only FinishLine moves the index. In a monologue the
// initiator's lines are used, whoever asks.
AudioManager::Clip AIDialogData::GetNextLine(const Member& entity) const {
    if (!Settings) return {};
    const bool isInitiator = Settings->IsMonolog() || entity == Initiator;
    if (!isInitiator && entity != Responder) return {};
    const auto& clips = (isInitiator ? Settings->Initiator() : Settings->Responder()).Clips();
    const int next = (isInitiator ? LastInitiatorClipIndex : LastResponderClipIndex) + 1;
    return next < clips.Count() ? clips[next] : nullptr;
}

void AIDialogData::FinishLine(const Member& entity) {
    if (!Settings || !Contains(entity)) return;
    const bool isInitiator = entity == Initiator;
    int& index = isInitiator ? LastInitiatorClipIndex : LastResponderClipIndex;
    // Stops at the last clip: with three clips the index stays at 2, however often this is called.
    // Without clips it stays at -1.
    index = std::min(index + 1, (isInitiator ? Settings->Initiator() : Settings->Responder()).Clips().Count() - 1);
}

// The index is that of a finished line, so the last clip must have been played to its end. A part
// without clips is finished from the start, as -1 >= -1.
bool AIDialogData::IsFinished() const {
    if (!Settings) return true;
    return Settings->IsMonolog() ? LastInitiatorClipIndex >= Settings->Initiator().Clips().Count() - 1
                                 : LastResponderClipIndex >= Settings->Responder().Clips().Count() - 1;
}

void AIDialogManager::OnInitialize() {
    GameplayManager::OnInitialize();
    ServiceLocator::SubscribeMessage(MessageID::Agent::Despawn, this, &AIDialogManager::OnAgentDespawn);
}

void AIDialogManager::OnDeinitialize() {
    ServiceLocator::UnsubscribeMessage(MessageID::Agent::Despawn, this, &AIDialogManager::OnAgentDespawn);
}

void AIDialogManager::OnAgentDespawn(const engine::Payload& sender, const engine::Payload&) {
    FinishDialogOf(sender.As<Agent>());
}

// Finds nothing for somebody who isn't in a dialog, so it does no harm that the Respawned
// subscription from Begin outlives the dialog.
void AIDialogManager::FinishDialogOf(const Ref<Agent>& agent) {
    if (const AIDialogData* dialog = GetRunningDialogFor(agent.As<IAIEntityBT>())) FinishDialog(dialog->ID);
}

// Null for an id whose dialog has ended, so callers that keep an id must check each time.
AIDialogData* AIDialogManager::GetDialog(int dialogID) const {
    const auto found = std::ranges::find(m_RunningDialogs, dialogID, &AIDialogData::ID);
    return found == m_RunningDialogs.end() ? nullptr : found->get();
}

AIDialogData* AIDialogManager::GetRunningDialogFor(const Member& entity) const {
    const auto found =
        std::ranges::find_if(m_RunningDialogs, [&](const auto& dialog) { return dialog->Contains(entity); });
    return found == m_RunningDialogs.end() ? nullptr : found->get();
}

bool AIDialogManager::IsDialogFinished(int dialogID) const {
    const AIDialogData* dialog = GetDialog(dialogID);
    return !dialog || dialog->IsFinished();
}

AudioManager::Clip AIDialogManager::GetNextLine(int dialogID, const Member& entity) const {
    const AIDialogData* dialog = GetDialog(dialogID);
    return dialog ? dialog->GetNextLine(entity) : nullptr;
}

void AIDialogManager::SwitchToSpeakerBehavior(const Member& entity) const {
    entity->AICharacterController()->SwitchBehaviour(m_SpeakerBehaviourID);
}
void AIDialogManager::SwitchToListenerBehavior(const Member& entity) const {
    entity->AICharacterController()->SwitchBehaviour(m_ListenerBehaviourID);
}

AIDialogData* AIDialogManager::Begin(const Ref<AIDialogSettingsItem>& settings, const Member& initiator,
                                     const Member& responder) {
    // Ids start at 1 and belong to the record, not to the dialog: a record from the cache brings
    // its old id along.
    if (m_Cached.empty()) m_Cached.emplace_back(new AIDialogData{.ID = ++m_IDGenerator});
    // Only the owning pointer moves between the lists. The record keeps its address, so the
    // returned pointer survives growth of the vector, and holds until FinishDialog.
    AIDialogData* dialog = m_RunningDialogs.emplace_back(std::move(m_Cached.back())).get();
    m_Cached.pop_back();
    dialog->Settings = settings;
    dialog->Initiator = initiator;
    dialog->Responder = responder;
    if (const auto& audio = m_GameplayDirector->AudioManager()) dialog->Audio = audio->GetAudio();
    for (const Member& member : {initiator, responder}) {
        // A monologue has no responder.
        if (!member) continue;
        member->Blackboard()->SetValue(EnemyBlackboardKey::DialogID, dialog->ID);
        // A forced spawn teleports people without despawning them.
        member->Owner()->Respawned().AddUnique(this, &AIDialogManager::FinishDialogOf);
    }
    return dialog;
}

// Null if the entity can't talk, already leads a dialog, or no monologue is written for its sex.
// Unlike StartDialog, it has no item to fall back on.
AIDialogData* AIDialogManager::StartMonolog(const Member& entity) {
    if (!CanTalk(entity) ||
        std::ranges::any_of(m_RunningDialogs, [&](const auto& dialog) { return dialog->Initiator == entity; }))
        return nullptr;
    m_SettingsList.Clear();
    for (auto& item : SettingsManager::AIDialogSettings()->Items())
        if (item.IsMonolog() && item.Initiator().Sex() == SexOf(entity)) m_SettingsList.Add(&item);
    if (m_SettingsList.IsEmpty()) return nullptr;
    AIDialogData* dialog = Begin(GetRandomElement(m_SettingsList), entity, {});
    entity->AICharacterController()->SwitchBehaviour(m_OnThePhoneBehaviorID);
    return dialog;
}

AIDialogData* AIDialogManager::StartDialog(const Member& member1, const Member& member2) {
    // Only chats make a member busy here; a monologue does not.
    const auto isBusy = [&](const auto& dialog) {
        return !dialog->Settings->IsMonolog() && (dialog->Contains(member1) || dialog->Contains(member2));
    };
    auto& items = SettingsManager::AIDialogSettings()->Items();
    if (!CanTalk(member1) || !CanTalk(member2) || items.IsEmpty() || std::ranges::any_of(m_RunningDialogs, isBusy))
        return nullptr;

    // Sorted pairs make the order of the two irrelevant: a man and a woman match an item for a
    // woman and a man. The braces matter, as minmax with two plain arguments would return
    // references to temporaries.
    const auto sexes = std::minmax({SexOf(member1), SexOf(member2)});
    m_SettingsList.Clear();
    for (auto& item : items)
        if (!item.IsMonolog() && std::minmax({item.Initiator().Sex(), item.Responder().Sex()}) == sexes)
            m_SettingsList.Add(&item);
    // If no item fits, the first one is used, whatever its sexes. That is why an empty catalogue
    // was refused above.
    const Ref<AIDialogSettingsItem> settings =
        m_SettingsList.IsEmpty() ? Ref(&items[0]) : GetRandomElement(m_SettingsList);
    // The part decides who begins: if the initiator is written as a woman and member1 is a man,
    // member2 begins. With the fallback item it is member1.
    const bool firstBegins = m_SettingsList.IsEmpty() || settings->Initiator().Sex() == SexOf(member1);

    AIDialogData* dialog = Begin(settings, firstBegins ? member1 : member2, firstBegins ? member2 : member1);
    // Begin has already written the dialog id to both blackboards, so the new behaviours can find
    // it from their start.
    SwitchToSpeakerBehavior(dialog->Initiator);
    SwitchToListenerBehavior(dialog->Responder);
    return dialog;
}

// An unknown or already finished id is ignored. The members' behaviours are not switched here,
// only their dialog id is reset.
void AIDialogManager::FinishDialog(int dialogID) {
    const auto found = std::ranges::find(m_RunningDialogs, dialogID, &AIDialogData::ID);
    if (found == m_RunningDialogs.end()) return;
    AIDialogData& dialog = **found;
    for (const Member& member : {dialog.Initiator, dialog.Responder})
        if (member) member->Blackboard()->ResetToDefault(EnemyBlackboardKey::DialogID);
    if (dialog.Audio) {
        // Stopped before it goes back to the cache, so the next user doesn't receive a source that
        // still plays.
        if (dialog.Audio->IsActive()) dialog.Audio->Stop();
        m_GameplayDirector->AudioManager()->ReturnAudioToCache(dialog.Audio);
    }
    // Clears members and audio, so it must come after the steps above that still need them. The id
    // survives.
    dialog.Reset();
    m_Cached.push_back(std::move(*found));
    // The slot holds an empty pointer after the move and must go at once, because the searches
    // follow each entry without a check.
    m_RunningDialogs.erase(found);
}

}
