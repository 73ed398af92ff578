/*
 * Looks up the authored effects for a rarity and an action and plays them one after another. Each
 * enabled effect starts its sound and particles, runs the caller's follow-up and then waits out
 * its own delay. The particle objects gather in a cache, which stays filled until
 * CleanParticleCache is called.
 */
#include "activities/loot/boxes/LootSystemEffectProvider.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "foundation/sound/CameraSounds.h"

ENGINE_DESCRIBE(App::LootSystemEffectSetting::Effect) {
    ENGINE_FIELD(isDisabled);
    ENGINE_FIELD(particle);
    ENGINE_FIELD(particleLocalPosition);
    ENGINE_FIELD(clip);
    ENGINE_FIELD(delayAfter);
}
ENGINE_DESCRIBE(App::LootSystemEffectSetting::ActionEffect) {
    ENGINE_FIELD(actionType);
    ENGINE_FIELD(delayAfter);
    ENGINE_FIELD(effects);
}
ENGINE_DESCRIBE(App::LootSystemEffectSetting::RarityEffect) {
    ENGINE_FIELD(rarity);
    ENGINE_FIELD(actionEffects);
}
ENGINE_DESCRIBE(App::LootSystemEffectSetting) { ENGINE_FIELD(rarityEffects); }
ENGINE_DESCRIBE(App::LootSystemEffectProvider) { ENGINE_FIELD(effectSettings); }

namespace App {

const LootSystemEffectSetting::ActionEffect* LootSystemEffectSetting::Find(RarityType rarity,
                                                                           std::string_view actionType) const {
    const RarityEffect* entry = rarityEffects.Find([&](const RarityEffect& each) { return each.rarity == rarity; });
    return entry ? entry->actionEffects.Find([&](const ActionEffect& each) { return each.actionType == actionType; })
                 : nullptr;
}

// The key and the follow-up are taken by value because the runlet outlives the call. With two
// effects of 0.2 and 0.3 seconds and an action delay of 0.5, the follow-up runs at 0 and 0.2 and
// the runlet ends at 1.0. A follow-up must therefore bear being called more than once.
engine::Runlet LootSystemEffectProvider::PlayEffect(std::string key, std::function<void()> followUp) {
    const auto* action = effectSettings->Find(RarityType, key);
    bool hasFollowed = false;
    for (int i = 0; action && i < action->effects.Count(); ++i) {
        const LootSystemEffectSetting::Effect& effect = action->effects[size_t(i)];
        if (effect.isDisabled) continue;
        CameraSounds::Play(effect.clip);
        if (effect.particle)
            particleCache.Add(effect.particle->Instantiate(Sceneling()))
                ->SetLocalPosition(effect.particleLocalPosition);
        if (followUp) followUp();
        hasFollowed = true;
        co_await engine::RealSeconds(effect.delayAfter);
    }
    if (followUp && !hasFollowed) followUp(); // a prize must appear even without an authored effect
    if (action) co_await engine::RealSeconds(action->delayAfter);
}

void LootSystemEffectProvider::CleanParticleCache(bool isForced) {
    particleCache.RemoveAll([&](const engine::Ref<engine::Sceneling>& effect) {
        // An object that is already gone only leaves the list.
        if (!effect) return true;
        engine::List<engine::Ref<engine::Particles>> layers;
        effect->FindAllInChildren(layers);
        // One living layer keeps the whole effect, while an effect without particle layers counts
        // as ended.
        if (!isForced && layers.Find([](const auto& layer) { return layer->IsAlive(); })) return false;
        effect->Destroy();
        return true;
    });
}

}
