#pragma once
#include "engine/scene/Blueprint.h"
#include "foundation/settings/catalogues/LootSettings.h"

namespace engine {
class AudioClip;
}

namespace App {

/// The particles and sounds of loot objects, by rarity and action.
class LootSystemEffectSetting final : public engine::Asset {
    ENGINE_TYPE(LootSystemEffectSetting)
public:
    struct Effect {
        ENGINE_RECORD(Effect)
        bool isDisabled = false;
        engine::Held<engine::Blueprint> particle; ///< may be missing
        engine::Vector3 particleLocalPosition;
        engine::Held<engine::AudioClip> clip; ///< may be missing
        float delayAfter = 0;                 ///< real seconds
    };
    struct ActionEffect {
        ENGINE_RECORD(ActionEffect)
        std::string actionType; ///< the action's name in lower case
        float delayAfter = 0;   ///< real seconds after the last effect
        engine::List<Effect> effects;
    };
    struct RarityEffect {
        ENGINE_RECORD(RarityEffect)
        RarityType rarity{};
        engine::List<ActionEffect> actionEffects;
    };

    const ActionEffect* Find(RarityType rarity, std::string_view actionType) const;

private:
    engine::List<RarityEffect> rarityEffects;
};

/// Plays the effects of an action for its own rarity.
class LootSystemEffectProvider : public engine::Component {
    ENGINE_TYPE(LootSystemEffectProvider)
public:
    App::RarityType RarityType{};

protected:
    /// `followUp` runs after each effect, and once when the action has none.
    engine::Runlet PlayEffect(std::string key, std::function<void()> followUp = {});
    /// Those that have ended, or with `isForced` all.
    void CleanParticleCache(bool isForced);

private:
    engine::Held<LootSystemEffectSetting> effectSettings;
    engine::List<engine::Ref<engine::Sceneling>> particleCache;
};

}
