/*
 * Creates, casts, updates and destroys the ability instances of a boss. OnInitialize starts one
 * runlet for each ability id with settings, which makes the instances over several frames and puts
 * each into actives as it is made; the finished set then goes into allAbilities. UseAbility looks
 * there, so an id cannot be cast before its set is complete. Updates, damage blocking and the
 * owner's death go through actives, which spans all ids. OnDeinitialize stops the runlets and
 * destroys what they made.
 */
#include "world/ai/machines/bosses/attacks/BossAbilityManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Blueprint.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/AbilitySettings.h"
#include "foundation/util/extensions/AudioSourceExtenions.h"
#include "world/abilities/Ability.h"
#include "world/abilities/AbilityHolder.h"
#include "world/abilities/powers/SmallPowers.h"
#include "world/ai/machines/bosses/Boss.h"

ENGINE_DESCRIBE(App::BossAbilityManager) {}

namespace App {

using engine::Random, engine::Ref, engine::Vector3;

// Makes the colliders of one cast ignore those of its other instances, each pair once: of three
// instances, the second ignores the first, and the third ignores both. Instances without a Body
// are left out.
static void KeepInstancesApart(const BossAbilityManager::Abilities& instances) {
    engine::List<Ref<engine::Collider>> earlier;
    for (const auto& instance : instances) {
        if (!instance || !instance->FindInChildren<engine::Body>(true)) continue;
        engine::List<Ref<engine::Collider>> own;
        instance->Sceneling()->FindAllInChildren(own, true);
        for (const auto& collider : own)
            for (const auto& other : earlier) collider->SetIgnored(other, true);
        // Added only after the loop, so that colliders within one instance do not ignore each
        // other.
        earlier.AddRange(own);
    }
}

void BossAbilityManager::OnInitialize(const Ref<Agent>& agent) {
    bossOwner = agent.As<Boss>();
    // The holders have to be known before the runlets start, because Adopt searches them.
    Sceneling()->FindAllInChildren(holders);
    for (const auto& [id, definition] : bossOwner->Abilities)
        if (const auto settings = SettingsManager::AbilitySettings()->Find(id))
            StartRunlet(CreateInstances(settings, definition.count)); // ends with the boss
    passiveChecker.Run(PASSIVE_CHECK_INTERVAL);
}

// The settings are taken by value because the runlet outlives the call that starts it; a reference
// could dangle after the first wait.
engine::Runlet BossAbilityManager::CreateInstances(Ref<AbilitySettingsItem> settings, int count) {
    const auto load = settings->BlueprintRef().LoadAsync();
    while (!load.IsDone()) co_await engine::NextFrame();
    const auto blueprint = settings->BlueprintRef().Load();
    // After a failed load the id is never entered, and UseAbility does nothing for it.
    if (!blueprint) co_return;
    Abilities instances;
    for (int i = 0; i < count; ++i) {
        co_await engine::NextFrame();
        const auto nursery = engine::Sceneling::Create("Nursery"); // no hook runs before it is initialised
        nursery->SetActive(false);
        instances.Add(actives.Add(Adopt(blueprint->Instantiate(nursery), settings)));
        // Adopt has moved the object out by now, so it is not destroyed along with the nursery.
        nursery->Destroy();
    }
    allAbilities.Set(settings->ID(), instances);
}

Ref<Ability> BossAbilityManager::Adopt(const Ref<engine::Sceneling>& object, const Ref<AbilitySettingsItem>& settings) {
    const auto ability = object->FindComponent<Ability>();
    const auto* found =
        holders.Find([&](const Ref<AbilityHolder>& holder) { return holder->Contains(settings->ID()); });
    if (!found && ability->IsBeam())
        found = holders.Find([](const Ref<AbilityHolder>& holder) { return holder.Is<BeamAbilityHolder>(); });
    const Ref<AbilityHolder> holder = found ? *found : nullptr;
    // Switched off before it leaves the inactive nursery; otherwise an active new parent would
    // wake it before Initialize.
    object->SetActive(false);
    // A holder comes first, then the boss itself if the settings ask for a parent, and otherwise
    // the object stands free in the scene.
    object->SetParent(holder ? holder->Sceneling() : settings->UseParent() ? Sceneling() : nullptr, false);
    object->SetLocalPosition({});
    ability->Initialize(gameplayDirector, Sceneling(), owner, settings, holder);
    return ability;
}

void BossAbilityManager::OnDeinitialize() {
    // Comes first, or a runlet still at work could add instances after the lists were emptied.
    StopAllRunlets();
    allAbilities.Clear();
    while (!actives.IsEmpty()) {
        const auto ability = actives.TakeLast();
        if (!ability) continue;
        ability->Deactivate(true);
        ability->Disable();
        ability->Sceneling()->Destroy();
    }
}

void BossAbilityManager::UseAbility(const std::string& abilityID, const Ref<engine::Sceneling>& target,
                                    bool parentToTarget, Vector3 positionOffset) {
    const Abilities* instances = allAbilities.Find(abilityID);
    if (!instances || !target) return;
    const float spread = bossOwner->Abilities.Get(abilityID).spread;
    const Vector3 centre = target->Position() + positionOffset;
    // Walks over a copy, so changes to the stored list during a cast do not disturb the loop.
    for (const auto& ability : Abilities(*instances)) {
        if (!ability) continue; // destroyed with its former target
        // Spread covers a square, not a circle: with 3, an instance lands up to 3 metres off along
        // x and z, so about 4.2 at a corner. The height stays that of the centre.
        ability->Activate(centre + Vector3{Random::Range(-spread, spread), 0, Random::Range(-spread, spread)});
        // The target is tested again because activating an instance may have removed it.
        if (parentToTarget && target) {
            ability->Sceneling()->SetParent(target);
            ability->Sceneling()->SetLocalScale(Vector3::One);
            // A parented instance ends up at the target's origin, so the offset and spread matter
            // only to Activate.
            ability->Sceneling()->SetLocalPosition({});
        }
        PlayOneShotSafe(owner->Audio(), ability->ActivationSound);
    }
    // At each cast: a collider forgets what it ignored when it is switched on again.
    KeepInstancesApart(allAbilities.GetOr(abilityID, {}));
}

bool BossAbilityManager::TryActivateAbility(const std::string& abilityID, const Ref<engine::Sceneling>& target,
                                            bool parentToTarget, Vector3 positionOffset) {
    UseAbility(abilityID, target, parentToTarget, positionOffset);
    return true;
}

void BossAbilityManager::OnUpdate(float deltaTime) {
    if (passiveChecker.Done()) CheckPassives();
    // Size and owner are read anew on each turn, because an update may change the list or kill the
    // boss, which ends the loop at once.
    for (size_t i = 0; i < actives.size() && owner && owner->IsAlive(); ++i)
        if (const auto ability = actives[i]; ability && (ability->IsRunning() || ability->AlwaysUpdate()))
            ability->UpdateAbility(deltaTime);
}

void BossAbilityManager::CheckPassives() {
    for (const auto& ability : passives) {
        if (!ability || ability->IsRunning() == ability->HasValidConditions()) continue;
        if (ability->IsRunning())
            ability->Deactivate();
        else
            ability->Activate(Position());
    }
    passiveChecker.Run(PASSIVE_CHECK_INTERVAL);
}

bool BossAbilityManager::IsMovementBlocked() const {
    for (const auto& [id, instances] : allAbilities)
        if (const auto first = instances.IsEmpty() ? nullptr : instances.First())
            if (first->IsRunning() && first->Settings()->IsMovementBlocked()) return true;
    return false;
}

bool BossAbilityManager::IsDamageBlocked(float damage) {
    return actives.Find([&](const Ref<Ability>& ability) {
        if (!ability || !ability->IsRunning()) return false;
        const auto blocker = ability.As<IDamageBlocker>();
        // An ability that is an IDamageBlocker judges by the amount of damage. A running
        // AbilityAbsorbShield that is not one blocks any amount.
        return blocker ? blocker->IsDamageBlocked(damage) : ability.Is<AbilityAbsorbShield>();
    });
}

void BossAbilityManager::OnEffectStart(const std::string& data) {
    for (const auto& ability : passives)
        if (const auto listener = ability.As<IEffectStartListener>()) listener->OnEffectStart(data);
}

void BossAbilityManager::OnOwnerDied() {
    // A copy again, in case an ability changes actives while it reacts to the death.
    for (const auto& ability : Abilities(actives))
        if (ability) ability->OwnerDied();
}

}
