#pragma once
#include "engine/assets/Assets.h"
#include "engine/scene/Component.h"

namespace engine {
class AudioClip;
}

namespace App {

class Boss;
class BossAIController;
class ISpecialAttackType;

/// Where the mark of an announced attack lies.
enum class WarningPlace : int32_t {
    Boss = 0,   ///< around the boss
    Target = 1, ///< under its target
    Way = 2,    ///< from the boss towards its target
};

/// Tells the player what a boss is about to do: a mark on the ground that fills up until the blow falls, a sound, and
/// the first time in words how to answer. It also shows when the boss is out of breath.
class BossWarnings final : public engine::Component {
    ENGINE_TYPE(BossWarnings)
public:
    struct Warning {
        ENGINE_RECORD(Warning)
        std::string Attack;                  ///< its name
        engine::Ref<engine::Sceneling> Mark; ///< may be missing; its first child grows
        WarningPlace Place{};
        float Seconds = 1; ///< until the blow falls
        float Follows = 0; ///< seconds that the mark follows the target, before it stays where it is
        int TextID = 0;
        engine::Held<engine::AudioClip> Sound;
    };

    /// Where the attack under way will land: whoever has left the mark in time is not hit. Nothing while the mark still
    /// follows its target, and for attacks without such a mark.
    const std::optional<engine::Vector3>& Announced() const { return m_Announced; }
    /// What the player should do now; mostly empty.
    const std::string& Hint() const { return m_Hint; }

private:
    void OnFirstFrame() override;
    void OnFrame(float deltaTime) override;
    void OnObjectDisabled() override { End(); }
    void Begin(const ISpecialAttackType& attack);
    void End();
    void PlaceMark();
    /// Once in a fight.
    void Tell(int textID);
    void Show(int textID);
    bool IsHeroLeaving() const;

    engine::List<Warning> Warnings;
    engine::Ref<engine::Sceneling> Breathless; ///< shown while it is out of breath
    int BreathlessTextID = 0;
    int VictoryTextID = 73053; ///< with his name
    int LeavingTextID = 0;     ///< for whoever is about to leave the arena

    engine::Ref<Boss> m_Boss;
    engine::Ref<BossAIController> m_Controller;
    const ISpecialAttackType* m_Attack = nullptr; ///< the last one seen
    const Warning* m_Warning = nullptr;           ///< on show
    float m_Age = 0, m_HintAge = 0;               ///< seconds
    std::optional<engine::Vector3> m_Announced;
    engine::List<int> m_Told;
    std::string m_Hint;
    bool m_WasAlive = false; ///< a frame ago
};

}
