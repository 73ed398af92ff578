#pragma once
#include "world/sound/AudioManager.h"

namespace engine {
class Payload;
}

namespace App {

class AIDialogSettingsItem;
class EnemyAgent;
class IAIEntityBT;

/// One chat or phone call. Records are reused with their ids: keep the id, and ask the manager for the record.
struct AIDialogData {
    using Member = engine::Ref<IAIEntityBT>;

    bool Contains(const Member& entity) const { return entity && (entity == Initiator || entity == Responder); }
    /// Empty when the member has no line left.
    AudioManager::Clip GetNextLine(const Member& entity) const;
    /// Its words; 0 without texts.
    int GetNextTextID(const Member& entity) const;
    /// Whether the hero is near enough, and the words fit the hour and the place.
    bool CanBeRead(const Member& speaker) const;
    void FinishLine(const Member& entity);
    /// The responder's last line ends a chat, even if the initiator has more.
    bool IsFinished() const;
    void Reset() { *this = {.ID = ID}; }

    int ID = 0;
    engine::Ref<AIDialogSettingsItem> Settings;
    Member Initiator, Responder;
    int LastInitiatorClipIndex = -1, LastResponderClipIndex = -1; ///< of the last finished line
    engine::Ref<AudioManager::Audio> Audio;                       ///< shared by both speakers
};

/// Not while somebody near by fights or flees, or something burns.
bool IsTimeForSmallTalk(const Agent& speaker);
/// His partner was hurt, knocked down or killed: the brave turn on the attacker, the others run.
void ReactToAttackOn(EnemyAgent& witness, EnemyAgent& partner);

/// Owns the running chats and phone calls, and switches their members between the trees that play them.
class AIDialogManager final : public GameplayManager {
    ENGINE_TYPE(AIDialogManager)
public:
    using Member = AIDialogData::Member;

    /// Null if it could not be started, as below.
    AIDialogData* StartDialog(const Member& member1, const Member& member2);
    AIDialogData* StartMonolog(const Member& entity);
    void FinishDialog(int dialogID);

    AIDialogData* GetDialog(int dialogID) const;
    AIDialogData* GetRunningDialogFor(const Member& entity) const;
    bool IsDialogValid(int dialogID) const { return GetDialog(dialogID); }
    /// Also when no such dialog runs.
    bool IsDialogFinished(int dialogID) const;
    AudioManager::Clip GetNextLine(int dialogID, const Member& entity) const;

    void SwitchToSpeakerBehavior(const Member& entity) const;
    void SwitchToListenerBehavior(const Member& entity) const;

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnAgentDespawn(const engine::Payload& sender, const engine::Payload&);
    void FinishDialogOf(const engine::Ref<Agent>& agent);
    AIDialogData* Begin(const engine::Ref<AIDialogSettingsItem>& settings, const Member& initiator,
                        const Member& responder);

    // Ids in `AIBehaviourSettings`
    std::string m_SpeakerBehaviourID, m_ListenerBehaviourID, m_OnThePhoneBehaviorID;

    static inline int m_IDGenerator = 0;
    std::vector<std::unique_ptr<AIDialogData>> m_RunningDialogs, m_Cached;
    engine::List<engine::Ref<AIDialogSettingsItem>> m_SettingsList; ///< scratch
};

}
