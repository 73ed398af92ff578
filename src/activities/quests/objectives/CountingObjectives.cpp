// Objectives that place things and count them off: pickups, dummy targets, breakable props.
#include "activities/quests/GameplayObjective.h"
#include "activities/quests/objectives/ScenePath.h"
#include "engine/core/Describe.h"
#include "engine/core/Text.h"
#include "engine/math/Random.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/settings/SettingsManager.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "foundation/util/extensions/CustomVelmoExtensions.h"
#include "foundation/util/scene/RotateObject.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/HitZoneManagers.h"
#include "world/interaction/CollectableItem.h"
#include "world/population/PickupSpawnPoint.h"
#include "world/projectiles/EffectsManager.h"
#include "world/projectiles/effects/GameplayEffect.h"
#include "world/props/BreakableItem.h"
#include "world/weapons/CollectableGunLoad.h"
#include "world/weapons/CollectableGunLoadFactory.h"

namespace App {

using engine::List, engine::Ref, engine::Vector3;

namespace {

using Templates = List<engine::Held<engine::Blueprint>>;

/// An instance of a random template at each spawn point below the object.
template <class T>
List<Ref<T>> FillSpawnPoints(const Ref<engine::Sceneling>& object, const Templates& templates) {
    List<Ref<T>> placed;
    if (templates.IsEmpty()) return placed;
    for (const auto& point : GetComponentsInChildrenSafe<SpawnPoint>(object, true)) {
        // A point counts by its own switch; whether a parent is switched off makes no difference
        // here.
        if (!point->Sceneling()->IsActiveSelf()) continue;
        // Each point draws for itself, so one template can appear at several points while another
        // is not used at all.
        const auto instance = templates[engine::Random::Range(0, templates.Count())]->Instantiate(point->Sceneling());
        instance->SetPose(point->Position(), point->Sceneling()->Rotation());
        instance->SetActive(true);
        // Callers use the entries without a null test, so each template needs a `T` in it.
        placed.Add(instance->template FindInChildren<T>());
    }
    return placed;
}

}

/// Collect a copy of every item below it, and the weapons of its weapon spawn points.
class ObjectiveCollect final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveCollect)
private:
    static constexpr float WeaponSpin = 100; ///< degrees per second

    // Shared by `OnInitialized` and `OnValidateObjective`, so that both look in the same place.
    // The weapon spawn points are searched below the objective itself, whatever this returns.
    Ref<engine::Sceneling> ItemParent() const { return collectableParent ? collectableParent : Sceneling(); }

    // Turns the placed items into hidden originals for `OnActivated` to copy. Those already
    // switched off are dropped first, because after the loop they could not be told from the
    // others. For the same reason a second pass would find all originals hidden and drop them.
    void OnInitialized() override {
        blueprints = GetComponentsInChildrenSafe<CollectableItem>(ItemParent(), true);
        blueprints.RemoveAll([](const Ref<CollectableItem>& item) { return !item->Sceneling()->IsActiveSelf(); });
        for (const auto& item : blueprints) item->Sceneling()->SetActive(false);
    }

    // Works on copies, so that the originals are still there when the objective is activated again
    // after its items were collected or destroyed.
    void OnActivated() override {
        itemsToCollect.Clear();
        for (const auto& item : blueprints) {
            const auto copy =
                item->Sceneling()->Clone(item->Sceneling()->Position(), item->Sceneling()->Rotation(), Sceneling());
            // The original was switched off in `OnInitialized`, so its copy is switched on
            // explicitly.
            copy->SetActive(true);
            Track(copy->FindComponent<CollectableItem>());
        }
        for (const auto& point : GetComponentsInChildrenSafe<WeaponPickupSpawnPoint>(Sceneling(), true)) {
            // A point without a pickup, or one that is switched off, places nothing.
            if (point->PickupID().empty() || !point->Sceneling()->IsActiveSelf()) continue;
            gameplayDirector->GetManager<CollectableGunLoadFactory>()->CreateAsync(
                SettingsManager::WeaponSettings()->Find(point->PickupID()), point->Position(), 0,
                [self = Ref(this)](const Ref<CollectableGunLoad>& gun) {
                    // The weapon may arrive much later: by then the objective can be gone, or
                    // there may be no gun to hand over.
                    if (self && gun) self->WeaponSpawned(gun);
                });
        }
    }

    // A weapon that arrives after the end is destroyed at once. `OnDeactivated` has already run
    // and clears just what is in `itemsToCollect`, so nobody else would remove it.
    void WeaponSpawned(const Ref<CollectableItem>& gun) {
        if (!IsActive()) return gun->DestroySelf();
        Track(gun);
        const auto spin = gun->Sceneling()->FindOrAdd<RotateObject>();
        spin->axis = Vector3::Up;
        // At 100 degrees per second a full turn takes 3.6 seconds.
        spin->rate = WeaponSpin;
    }

    // Copies and weapons both enter the list here. What is set up for an item (entry,
    // subscription, mark) is undone in `OnItemCollected` or, for those left over, in
    // `OnDeactivated`.
    void Track(const Ref<CollectableItem>& item) {
        itemsToCollect.Add(item);
        item->Collected().AddUnique(this, &ObjectiveCollect::OnItemCollected);
        if (ShowQuestMarks()) AddQuestMark(item->Sceneling());
    }

    void OnItemCollected(const Ref<CollectableItem>& item) {
        RemoveQuestMark(item->Sceneling());
        item->Collected().RemoveAll(this);
        // Has to come before the test for an empty list: with three items, the third call leaves
        // none and finishes.
        itemsToCollect.Remove(item);
        if (itemsToCollect.IsEmpty()) Finish();
    }

    void OnDeactivated(ObjectiveDeactiveType) override {
        // The member is emptied before the loop, so nothing that happens while an item is
        // destroyed can alter the list being walked. Collected items have left it earlier and are
        // not destroyed here.
        for (const auto& item : std::exchange(itemsToCollect, {})) {
            if (!item) continue;
            RemoveQuestMark(item->Sceneling());
            item->Collected().RemoveAll(this);
            item->DestroySelf();
        }
    }

    // Asks for at least one item, even a switched-off one; weapon spawn points are not looked at.
    bool OnValidateObjective() override {
        return GameplayObjective::OnValidateObjective() && ItemParent()->FindInChildren<CollectableItem>(true);
    }

    Ref<engine::Sceneling> collectableParent; ///< the objective itself when missing
    List<Ref<CollectableItem>> blueprints, itemsToCollect;
};

/// Hit some of the dummy targets at its spawn points. The short description takes the count and the amount.
class ObjectiveShootObject final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveShootObject)
private:
    // Places fresh targets but leaves `m_Counter` alone: only `OnReset` sets it back, so a new
    // activation without a reset goes on counting.
    void OnActivated() override {
        m_Objects = FillSpawnPoints<DummyHitZoneObject>(Sceneling(), m_Blueprints);
        for (const auto& target : m_Objects) {
            target->Initialize(gameplayDirector->ImpatEffectsManager());
            // The handler refers to the objective directly, so the targets must not outlive it;
            // `OnDeactivated` destroys them.
            target->Hit = [this](const Ref<DummyHitZoneObject>& hit) { OnItemHit(hit); };
            if (ShowQuestMarks()) AddQuestMark(target->Sceneling());
        }
        FillTexts();
    }

    void OnItemHit(Ref<DummyHitZoneObject> target) {
        if (!target->Sceneling()->IsActive()) return; // the other pellets of one shot
        ++m_Counter;
        RemoveQuestMark(target->Sceneling());
        const auto& effects = gameplayDirector->EffectsManager();
        // Without an effects manager or an effect the hit still counts, just without a burst.
        if (const auto burst = effects ? effects->GetEffect(m_HitEffect) : nullptr)
            burst->Activate(target->Sceneling()->PointToWorld({0, HitEffectHeight, 0}));
        // Switched off, not destroyed: this is what the test at the top recognizes when the next
        // pellet reports. `OnDeactivated` destroys the target later.
        target->Sceneling()->SetActive(false);
        FillTexts();
        ServiceLocator::SendMessage(MessageID::Quest::Progressed, this);
        if (m_Counter >= m_Amount) Finish();
    }

    // Formats the original text each time, since the result has no placeholders left. "{0}/{1}"
    // after two hits of five gives "2/5".
    void FillTexts() override { SetShortDescription(engine::Format(shortDescriptionOrg, m_Counter, m_Amount)); }

    void OnDeactivated(ObjectiveDeactiveType) override {
        for (const auto& target : std::exchange(m_Objects, {})) {
            if (!target) continue;
            RemoveQuestMark(target->Sceneling());
            target->Sceneling()->Destroy();
        }
    }

    void OnReset() override {
        m_Counter = 0;
        // The argument is ignored there. Targets that are already cleared away make this a walk
        // over an empty list.
        OnDeactivated(ObjectiveDeactiveType::None);
    }

    bool OnValidateObjective() override {
        return GameplayObjective::OnValidateObjective() && !m_Blueprints.IsEmpty() && FindInChildren<SpawnPoint>(true);
    }

    static constexpr float HitEffectHeight = 1.5f; ///< metres above the target's foot
    Templates m_Blueprints;                        ///< each with a `DummyHitZoneObject` on its root
    engine::Held<engine::Blueprint> m_HitEffect;   ///< a `GameplayEffect`; may be empty
    // Must not exceed the number of switched-on spawn points, because a target counts once. With 3
    // wanted and five targets, the third hit finishes.
    int m_Amount = 0;
    List<Ref<DummyHitZoneObject>> m_Objects;
    int m_Counter = 0;
};

/// Groups breakable props of the scene for an objective.
class ObjectiveDestroyTargetContainer final : public engine::Component {
    ENGINE_TYPE(ObjectiveDestroyTargetContainer)
public:
    // Collected once, when the object is created. Props destroyed since then are left as empty
    // entries, which `ObjectiveDestroyBreakableItems` drops from its own list.
    List<Ref<BreakableItem>> targets;

private:
    void OnObjectCreated() override { Sceneling()->FindAllInChildren(targets); }
};

/// Break some props: those of a container, and those it places. The short description takes the count and the amount.
class ObjectiveDestroyBreakableItems final : public GameplayObjective {
    ENGINE_TYPE(ObjectiveDestroyBreakableItems)
public:
    // With `navigateToNearest` this is the place found by the last search, which is renewed once a
    // second and after each break.
    Vector3 GetNavigationPosition() const override { return navigateToNearest ? navPosition : Position(); }

    // Compares flat distances, so height does not matter: a prop 3 metres away on another floor
    // beats one 4 metres away on this one. Of two equally near, the earlier in the list stays. The
    // player must exist as soon as there are two props to compare.
    void SetNavigationTarget() {
        Ref<BreakableItem> nearest;
        const auto distance = [&](const Ref<BreakableItem>& item) {
            return (item->Position() - Player()->Position()).Flat().Length();
        };
        for (const auto& item : items)
            if (item && (!nearest || distance(item) < distance(nearest))) nearest = item;
        navPosition = nearest ? nearest->Position() : Vector3::Zero;
        if (nearest && ShowQuestMarks() && navigateToNearest) AddQuestMark(nearest->Sceneling());
    }

private:
    static constexpr float NavigationInterval = 1; ///< seconds

    void OnActivated() override {
        OnAutoFix(); // a quest that is a template cannot refer to the scene
        items = itemsContainer ? itemsContainer->targets : List<Ref<BreakableItem>>();
        // What was broken before the quest never reports it again, so it counts right away.
        const int all = items.Count();
        items.RemoveAll([](const Ref<BreakableItem>& item) { return !item || item->IsBroken(); });
        // The larger value is taken, not the sum: props broken in an earlier activation are in
        // `counter` and also missing here. With five props, two of them broken, a fresh count
        // starts at 2; if `counter` was already 2, it stays 2 instead of becoming 4.
        counter = std::max(counter, all - items.Count());
        m_Spawned = FillSpawnPoints<BreakableItem>(Sceneling(), itemBlueprints);
        for (const auto& item : m_Spawned) {
            // Done just for the placed props, which `OnDeactivated` deinitializes again.
            item->Initialize(gameplayDirector);
            if (ShowQuestMarks() && !navigateToNearest) AddQuestMark(item->Sceneling());
        }
        items.AddRange(m_Spawned);
        // Waits until both sources are in `items`, so one loop subscribes to them all.
        for (const auto& item : items) item->Broken().AddUnique(this, &ObjectiveDestroyBreakableItems::OnItemBreaked);
        SetNavigationTarget();
        FillTexts();
    }

    void OnUpdate(float deltaTime) override {
        // What vanishes without breaking, e.g. out of the hero's hands, can't be broken any more.
        if (const int vanished = items.RemoveAll([](const Ref<BreakableItem>& item) { return !item; })) {
            counter += vanished;
            FillTexts();
        }
        // The one place that finishes the objective. It also covers props that were broken
        // beforehand: with 5 wanted and 2 already broken, three more are enough.
        if (counter >= amount) return Finish();
        // The timer starts at zero, so the first tick searches at once. It runs only when the
        // nearest prop is wanted.
        if (!navigateToNearest || (navTimer -= deltaTime) > 0) return;
        navTimer = NavigationInterval;
        SetNavigationTarget();
    }

    /// The objective finishes in its next tick: that destroys the prop, which is still in the middle of breaking here.
    void OnItemBreaked(const Ref<BreakableItem>& item) {
        ++counter;
        item->Broken().RemoveAll(this);
        // Before the new search, or the prop just broken, probably the nearest, would be chosen
        // again.
        items.Remove(item);
        FillTexts();
        if (navigateToNearest) SetNavigationTarget();
        RemoveQuestMark(item->Sceneling());
        ServiceLocator::SendMessage(MessageID::Quest::Progressed, this);
    }

    void FillTexts() override { SetShortDescription(engine::Format(shortDescriptionOrg, counter, amount)); }

    // Props of the container belong to the scene and merely lose the subscription. The placed ones
    // are destroyed, including broken ones, which are no longer in `items` but still in
    // `m_Spawned`.
    void OnDeactivated(ObjectiveDeactiveType) override {
        for (const auto& item : std::exchange(items, {}))
            if (item) item->Broken().RemoveAll(this);
        for (const auto& item : std::exchange(m_Spawned, {})) {
            if (!item) continue;
            RemoveQuestMark(item->Sceneling());
            item->Deinitialize();
            item->Sceneling()->Destroy();
        }
    }

    void OnReset() override {
        counter = 0;
        OnDeactivated(ObjectiveDeactiveType::None);
    }

    void OnAutoFix() override {
        // A container that is already set wins over the path.
        if (!itemsContainer) itemsContainer = FindAtScenePath<ObjectiveDestroyTargetContainer>(sceneItemPath);
    }

    bool OnValidateObjective() override {
        // Either source is enough: a container with a prop in it, or templates together with a
        // spawn point.
        return GameplayObjective::OnValidateObjective() &&
               ((itemsContainer && itemsContainer->FindInChildren<BreakableItem>(true)) ||
                (!itemBlueprints.IsEmpty() && FindInChildren<SpawnPoint>(true)));
    }

    Ref<ObjectiveDestroyTargetContainer> itemsContainer; ///< may be missing
    Templates itemBlueprints;                            ///< each with a `BreakableItem` on its root
    int amount = 0;
    std::string sceneItemPath; ///< where `AutoFix` looks for the container
    bool navigateToNearest = false;

    List<Ref<BreakableItem>> items; ///< still standing
    List<Ref<BreakableItem>> m_Spawned;
    // Broken or vanished since the last reset.
    int counter = 0;
    Vector3 navPosition;
    float navTimer = 0; ///< seconds
};

}

ENGINE_DESCRIBE(App::ObjectiveCollect) { ENGINE_FIELD(collectableParent); }
ENGINE_DESCRIBE(App::ObjectiveShootObject) {
    ENGINE_FIELD(m_Blueprints);
    ENGINE_FIELD(m_HitEffect);
    ENGINE_FIELD(m_Amount);
}
ENGINE_DESCRIBE(App::ObjectiveDestroyTargetContainer) {}
// Settings only; the lists, the count and the navigation state are built up while the objective
// runs.
ENGINE_DESCRIBE(App::ObjectiveDestroyBreakableItems) {
    ENGINE_FIELD(itemsContainer);
    ENGINE_FIELD(itemBlueprints);
    ENGINE_FIELD(amount);
    ENGINE_FIELD(sceneItemPath);
    ENGINE_FIELD(navigateToNearest);
}
