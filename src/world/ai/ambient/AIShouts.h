#pragma once
#include "engine/core/Map.h"
#include "engine/loop/OfRun.h"
#include "foundation/app/gameplay/GameplayManager.h"
#include "foundation/settings/catalogues/AIShoutsSettings.h"
#include "foundation/util/time/DurationTimer.h"
#include "world/ai/AbstractAIScript.h"

namespace engine {
class AudioSource;
}

namespace App {

class IAIEntityBT;

/// Loads the clips of every voice set in the background when the scene starts.
class AIShoutsManager final : public GameplayManager {
    ENGINE_TYPE(AIShoutsManager)
public:
    using Clip = engine::Held<engine::AudioClip>;

    /// Empty when the actor type has no voice set.
    std::string GetRandomSettingsID(AIShoutsActorType actorType) const;
    /// A random one; empty while none has loaded.
    Clip TryGetShout(AIShoutsActorType actorType, AIShoutsType shoutType, std::string_view actorSettingsID) const;
    /// What he may call out, in words.
    std::span<const int> GetTextIDs(AIShoutsActorType actorType, AIShoutsType shoutType,
                                    std::string_view actorSettingsID) const;

private:
    struct VoiceSet {
        AIShoutsActorType actorType;
        std::string id;
        std::array<engine::List<int>, 3> texts;  ///< by `AIShoutsType`
        std::array<engine::List<Clip>, 3> clips; ///< by `AIShoutsType`
    };

    void OnInitialize() override;
    void OnDeinitialize() override { m_VoiceSets.Clear(); }
    void LoadAssetReferences(int set, AIShoutsType shoutType,
                             const engine::List<engine::AssetLink<engine::AudioClip>>& references);
    const VoiceSet* Find(AIShoutsActorType actorType, std::string_view id) const;

    engine::List<VoiceSet> m_VoiceSets;
};

/// Calls out when the player hits its NPC, and now and then in a brawl. The whole city shouts at most once in 4 s.
class AIShouts final : public AgentAIScript {
    ENGINE_TYPE(AIShouts)
public:
    /// False when the line was dropped.
    bool TryPlaySound(const AIShoutsManager::Clip& clip);

    AIShoutsActorType ActorType{};
    std::string UsedId; ///< of the voice set; drawn at each spawn unless authored

private:
    static constexpr float MIN_DELAY_BETWEEN_SHOUTS = 4, CHARGE_SOUNDS_CHECK_INTERVAL = 13; ///< seconds
    static inline engine::OfRun<engine::Ref<engine::AudioClip>> LAST_SHOUT;
    static inline engine::OfRun<double> LAST_SHOUT_TIME{-MIN_DELAY_BETWEEN_SHOUTS}; ///< game time

    void OnInitialize(const engine::Ref<Agent>&) override;
    void OnDeinitialize() override;
    void OnSpawned() override;
    void OnUpdate(float) override;
    void OnDamage(float, DamageTypes kind, const engine::Ref<engine::Sceneling>& aggressor);
    void OnRagdollStart();
    void Shout(AIShoutsType shoutType);

    std::string m_initialID;
    engine::Ref<AIShoutsManager> shoutsManager; ///< missing in scenes without voices
    engine::Ref<engine::AudioSource> m_audioSource;
    engine::Ref<IAIEntityBT> m_AiEntity;
    DurationTimer m_chargeSoundsTimer;
};

}
