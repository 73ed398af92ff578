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

/// Tells the player what a boss is about to do: a sound, and a mark on the ground that fills up until the blow falls.
class BossWarnings final : public engine::Component {
    ENGINE_TYPE(BossWarnings)
public:
    struct Warning {
        ENGINE_RECORD(Warning)
        std::string Attack;                  ///< its name
        engine::Ref<engine::Sceneling> Mark; ///< may be missing; its first child grows
        WarningPlace Place{};
        float Seconds = 1; ///< until the blow falls
        engine::Held<engine::AudioClip> Sound;
    };

private:
    void OnFirstFrame() override;
    void OnFrame(float deltaTime) override;
    void OnObjectDisabled() override { End(); }
    void Begin(const ISpecialAttackType& attack);
    void End();
    void PlaceMark();

    engine::List<Warning> Warnings;

    engine::Ref<Boss> m_Boss;
    engine::Ref<BossAIController> m_Controller;
    const ISpecialAttackType* m_Attack = nullptr; ///< the last one seen
    const Warning* m_Warning = nullptr;           ///< on show
    float m_Age = 0;                              ///< seconds
};

}
