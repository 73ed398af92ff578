/*
 * Finds living opponents around the hero, for callers that want the nearest one or the whole
 * group. Both public functions pass a callback to one shared search, which walks the tagged
 * objects, filters them by distance, health and hostility, and takes the callback's result as its
 * new limit.
 */
#include "world/combat/Opponents.h"
#include "engine/scene/Scene.h"
#include "foundation/app/Tags.h"
#include "world/ai/EnemyBlackboard.h"
#include "world/ai/TargetsManager.h"
#include "world/ai/machines/animals/AnimalAIController.h"
#include "world/characters/EnemyAgent.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/hits/Hits.h"

namespace App {

using engine::Ref;

static bool IsQuestOpponent(const Ref<engine::Sceneling>& one) {
    const auto person = one ? one->FindComponent<EnemyAgent>() : nullptr;
    return person && person->Blackboard()->GetValue<bool>(EnemyBlackboardKey::IsQuestTarget);
}

// Bosses count unconditionally, animals just while the hero is their target. A person who is
// against him stops counting while fearful and scared, unless a quest wants that person defeated.
static bool IsOpponentOf(const Ref<engine::Sceneling>& one, const Ref<PlayerAgent>& hero) {
    if (one->Tag() == Tags::Boss) return true;
    if (const auto animal = one->FindComponent<AnimalAIController>())
        return animal->TargetManager()->GetTarget() == hero->Sceneling();
    const auto person = one->FindComponent<EnemyAgent>();
    if (!person) return false;
    const bool isFleeing = person->Temperament() == AITemperament::Fearful && person->IsScared();
    const bool isAgainstHim =
        person->TargetsManager()->HasTarget(hero) || person->GetTarget() == Ref<IAttackableObject>(hero);
    return (isAgainstHim && !isFleeing) || IsQuestOpponent(one);
}

/// Calls `found` with each one and how far away it is; what it returns limits the search from there on.
static void Search(const Ref<PlayerAgent>& hero, float distance, const auto& found) {
    // Shared between calls, so a callback must not start another search: that would clear the list
    // being walked.
    static engine::List<Ref<engine::Sceneling>> tagged; // the camera asks often
    for (const engine::Name tag : {Tags::Enemy, Tags::Boss, Tags::Animal}) {
        tagged.Clear();
        engine::Scenes::FindAllByTag(tag, tagged);
        for (const auto& one : tagged) {
            const float away = Distance(one->Position(), hero->Position());
            // The cheap distance test comes first. Someone exactly at the limit is left out, so of
            // two equally near the first found stays.
            if (away >= distance) continue;
            if (const auto health = HealthOf(one); !health || health->Dead() || !IsOpponentOf(one, hero)) continue;
            distance = found(one, away);
        }
    }
}

Ref<engine::Sceneling> NearestOpponent(const Ref<PlayerAgent>& hero, float distance) {
    Ref<engine::Sceneling> nearest;
    // Returning the distance narrows the search: after a hit at 6 metres, one at 8 is skipped and
    // one at 4 replaces it.
    Search(hero, distance, [&](const Ref<engine::Sceneling>& one, float away) {
        nearest = one;
        return away;
    });
    return nearest;
}

void FindOpponents(const Ref<PlayerAgent>& hero, float distance, engine::List<Ref<engine::Sceneling>>& into) {
    into.Clear();
    Search(hero, distance, [&](const Ref<engine::Sceneling>& one, float) {
        into.Add(one);
        // Handing back the original distance keeps the limit unchanged.
        return distance;
    });
}

}
