/*
 * Runs a timed effect that one object puts on another, and the ice crystal built on it. Activate
 * stores both objects and starts the timer, OnFrame waits for its end, and Deactivate undoes the
 * effect and tells whoever started it. The crystal paralyzes its target at the start and kills it
 * at the end if it is still alive. FreezeInCrystal is the way in: it fetches the visual and
 * activates the effect found on it.
 */
#include "world/abilities/AbilityEffect.h"
#include "engine/core/Describe.h"
#include "engine/core/Payload.h"
#include "world/characters/damage/Health.h"
#include "world/characters/damage/IParalyzable.h"
#include "world/projectiles/EffectsManager.h"
#include "world/projectiles/effects/GameplayEffect.h"

ENGINE_DESCRIBE(App::AbilityEffect) { ENGINE_FIELD(duration); }
ENGINE_DESCRIBE(App::IceCrystalAbilityEffect) { ENGINE_FIELD(crystal); }

namespace App {

using engine::Ref;

void AbilityEffect::Activate(const Ref<engine::Sceneling>& owner, const Ref<engine::Sceneling>& target,
                             Deactivated deactivatedCallback) {
    // Stored before OnActivate, because overrides read Owner and Target there.
    Owner = owner;
    Target = target;
    deactivated = std::move(deactivatedCallback);
    // With a duration of 0 or less the effect stays until somebody calls Deactivate.
    if (duration > 0) timer.Run(duration);
    OnActivate();
}

void AbilityEffect::OnFrame(float) {
    OnUpdate();
    if (duration > 0 && timer.Done()) Deactivate();
}

void AbilityEffect::Deactivate() {
    timer.Stop();
    OnDeactivate();
    // The callback is emptied before it is called, so a second Deactivate, even from inside it,
    // does not report again.
    if (const auto tell = std::exchange(deactivated, {})) tell(this);
}

void IceCrystalAbilityEffect::OnActivate() {
    AbilityEffect::OnActivate();
    crystal->SetActive(true);
    if (!Target) return;
    m_Victim = BodyHold(Target, [this] { Target = {}; }); // or it would kill the body's next user
    if (const auto paralyzable = Target->FindComponent<IParalyzable>()) paralyzable->Paralyze(duration);
    // Minimal damage, to tell the target who attacks.
    if (const auto health = Target->FindComponent<Health>())
        health->ApplyDamage(0.1f, DamageTypes::Ability, Owner, {}, 0);
}

void IceCrystalAbilityEffect::OnDeactivate() {
    AbilityEffect::OnDeactivate();
    m_Victim.Release();
    // Target is empty if the hold's callback has cleared it, and then nobody is killed.
    const auto health = Target ? Target->FindComponent<Health>() : nullptr;
    if (health && !health->Dead()) health->Kill(Owner, DamageTypes::None, 0);
}

Ref<AbilityEffect> FreezeInCrystal(const Ref<EffectsManager>& effects, const engine::Held<engine::Blueprint>& blueprint,
                                   const Ref<engine::Sceneling>& owner, const Ref<engine::Sceneling>& target,
                                   AbilityEffect::Deactivated deactivatedCallback) {
    const auto shown = effects->GetEffect(blueprint);
    // Returns empty without a visual, and also when the visual has no AbilityEffect; in both cases
    // the callback is not called. The target itself must exist, since its position is read
    // untested.
    if (!shown) return {};
    shown->Activate(target->Position());
    const auto effect = shown->FindComponent<AbilityEffect>();
    if (effect) effect->Activate(owner, target, std::move(deactivatedCallback));
    return effect;
}

}
