/*
 * Plays effects on dumpsters, hydrants and street lamps. The broken signal of a BreakableItem, or
 * a call to PlayDumpsterToxicGas, leads to LoadEffect, which asks for the template by its link.
 * OnBlueprintReceived then takes an instance from the EffectsManager through TryGetEffect, and the
 * subclass places it in ActivateEffect_Intenal. Initialize has to come first, because it stores
 * the director and sets up the start position or the subscription that the later steps use.
 */
#include "world/props/StreetObjects.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/loading/KeyloadAssetsManager.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/GameSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/projectiles/EffectsManager.h"
#include "world/projectiles/effects/GameplayEffect.h"
#include "world/props/BreakableItem.h"
#include "world/rendering/voxel/VoxelLight.h"

ENGINE_DESCRIBE(App::StreetObjectBase) {}
ENGINE_DESCRIBE(App::Dumpster) { ENGINE_FIELD(m_DumpsterSettingsID); }
ENGINE_DESCRIBE(App::Hydrant) { ENGINE_FIELD(m_BreakableItem); }
ENGINE_DESCRIBE(App::StreetLamp) {
    ENGINE_FIELD(m_BreakableItem);
    ENGINE_FIELD(m_LightBaked);
    ENGINE_FIELD(m_SparksLocalPosition);
    ENGINE_FIELD(m_ElectricityEffectLocalPosition);
}

namespace App {

using engine::Ref, engine::Vector3;

constexpr Vector3 StreetEffectLift{0, 0.25f, 0}; ///< metres

static const EffectSettings& StreetEffects() { return SettingsManager::GameSettings()->Effects; }

void StreetObjectBase::Initialize(const Ref<GameplayDirectorBase>& director) {
    // Null when the director is of another type; CanUseEffect then refuses.
    m_GameplayDirector = director.As<GameplayDirector>();
    Initialize_Internal();
}

bool StreetObjectBase::CanUseEffect(Vector3 position) const {
    const auto player = m_GameplayDirector ? m_GameplayDirector->Player() : nullptr;
    return player && Distance(player->Position(), position) <= 35;
}

bool StreetObjectBase::TryGetEffect(const engine::Held<engine::Blueprint>& blueprint,
                                    const Ref<GameplayDirector>& director, Ref<GameplayEffect>& effect) {
    effect = {};
    // The component is sought on the template first, so the EffectsManager is not asked for an
    // instance that could not serve.
    if (!blueprint || !blueprint->Root()->FindComponent<GameplayEffect>()) return false;
    if (!director->EffectsManager()) {
        engine::Log::Error("EffectsManager is NULL! This should NOT happen!");
        return false;
    }
    effect = director->EffectsManager()->GetEffect(blueprint);
    if (!effect) engine::Log::Error("{0} effect is NULL! This should NOT happen!", blueprint->Root()->Name());
    return bool(effect);
}

void StreetObjectBase::LoadEffect(const Reference& reference) {
    // An unset link ends quietly here, with no request and no effect.
    if (reference.IsSet())
        KeyloadAssetsManager::Instance()->GetBlueprint(reference, true, {this, &StreetObjectBase::OnBlueprintReceived});
}

void StreetObjectBase::OnBlueprintReceived(const Reference&, const engine::Held<engine::Blueprint>& blueprint) {
    if (Ref<GameplayEffect> effect; TryGetEffect(blueprint, m_GameplayDirector, effect)) ActivateEffect_Intenal(effect);
}

// --- Dumpster

void Dumpster::Initialize_Internal() { m_InitPosition = Sceneling()->Position() + StreetEffectLift; }

void Dumpster::PlayDumpsterToxicGas() {
    if (CanUseEffect(Sceneling()->Position())) LoadEffect(StreetEffects().DumpsterToxicGasParticleAddress);
}

void Dumpster::ActivateEffect_Intenal(const Ref<GameplayEffect>& effect) {
    effect->Activate(m_InitPosition, Sceneling());
}

// --- Hydrant

void Hydrant::Initialize_Internal() {
    // Taken while the hydrant still stands, so that the water later rises from its old place. One
    // at height 2 sprays from 2.25.
    m_InitPosition = Sceneling()->Position() + StreetEffectLift;
    // AddUnique keeps a repeated Initialize from subscribing twice, which would ask for the water
    // twice.
    m_BreakableItem->Broken().AddUnique(this, &Hydrant::OnBroken);
}

void Hydrant::Deinitialize_Internal() {
    // The test lets teardown pass when the item is already gone.
    if (m_BreakableItem) m_BreakableItem->Broken().Remove(this, &Hydrant::OnBroken);
}

void Hydrant::OnBroken() { LoadEffect(StreetEffects().HydrantWaterEffectAddress); }

void Hydrant::ActivateEffect_Intenal(const Ref<GameplayEffect>& effect) { effect->Activate(m_InitPosition); }

// --- StreetLamp

void StreetLamp::Initialize_Internal() { m_BreakableItem->Broken().AddUnique(this, &StreetLamp::OnBroken); }

void StreetLamp::Deinitialize_Internal() {
    if (m_BreakableItem) m_BreakableItem->Broken().Remove(this, &StreetLamp::OnBroken);
}

void StreetLamp::OnBroken() {
    // The light goes out at any distance; only the effects below depend on the player being near.
    if (m_LightBaked) m_LightBaked->Sceneling()->SetActive(false);
    if (!CanUseEffect(m_BreakableItem->Position())) return;
    LoadEffect(StreetEffects().StreetLampSparksEffectAddress);
    LoadEffect(StreetEffects().StreetLampElectricityEffectAddress);
}

void StreetLamp::ActivateEffect_Intenal(const Ref<GameplayEffect>& effect) {
    // Both effects that OnBroken asks for arrive through this one method, so the instance's name
    // tells which local position applies. Only the start of the name is compared, so a suffix does
    // no harm. An instance with another name is deactivated instead of shown.
    const std::string& name = effect->Sceneling()->Name();
    if (name.starts_with("StreetLampSparksEffect"))
        effect->Activate(Sceneling()->PointToWorld(m_SparksLocalPosition), Sceneling());
    else if (name.starts_with("StreetLampElectricityEffect"))
        effect->Activate(Sceneling()->PointToWorld(m_ElectricityEffectLocalPosition), Sceneling());
    else
        effect->Deactivate();
}

}
