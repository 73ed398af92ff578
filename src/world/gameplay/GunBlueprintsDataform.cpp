/*
 * Turns the plain lists of templates into maps by gun type. The three getters share Sort, which
 * fills a map at the first request and afterwards hands out the same one, so a list changed later
 * has no effect on a filled map.
 */
#include "world/gameplay/GunBlueprintsDataform.h"
#include "world/gameplay/BlueprintsContainer.h"
#include "world/weapons/CollectableGunLoad.h"
#include "world/weapons/WeaponBase.h"
#include "world/weapons/WeaponInfo.h"

ENGINE_DESCRIBE(App::BlueprintsContainer) { ENGINE_FIELD(gunBlueprints); }
// The sorted maps are not listed, since they can be rebuilt from these lists.
ENGINE_DESCRIBE(App::GunBlueprintsDataform) {
    ENGINE_FIELD(weaponLauncherBlueprints);
    ENGINE_FIELD(collectableGunLoadBlueprints);
    ENGINE_FIELD(grenadeBlueprints);
}

namespace App {
namespace {

// Chosen for WeaponBase, whose getter has another name; the other component types go to the
// overload below.
GunType GunTypeOf(const WeaponBase& weapon) { return weapon.GetGunType(); }
GunType GunTypeOf(const auto& label) { return label.GunType(); }

/// By the gun type of the component T that each template has.
template <class T, class Value>
const engine::Map<GunType, Value>& Sort(engine::Map<GunType, Value>& sorted,
                                        const engine::List<engine::Held<engine::Blueprint>>& blueprints) {
    if (!sorted.IsEmpty()) return sorted;
    for (const auto& blueprint : blueprints) {
        // A template without a T on its root would be dereferenced as null below, so the lists
        // must hold only fitting ones.
        const engine::Ref<T> found = blueprint->Root()->FindComponent<T>();
        // The map's value type decides what is stored: the component itself, as for grenades, or
        // the whole template.
        if constexpr (std::is_same_v<Value, engine::Ref<T>>)
            sorted.Add(GunTypeOf(*found), found);
        else
            sorted.Add(GunTypeOf(*found), blueprint);
    }
    return sorted;
}

}

const GunBlueprintsDataform::Blueprints& GunBlueprintsDataform::GetSortedWeaponLauncherBlueprints() {
    return Sort<WeaponBase>(sortedWeaponLauncherBlueprints, weaponLauncherBlueprints);
}
const GunBlueprintsDataform::Blueprints& GunBlueprintsDataform::GetSortedCollectableGunLoadBlueprints() {
    return Sort<CollectableGunLoad>(sortedCollectableGunLoadBlueprints, collectableGunLoadBlueprints);
}
const engine::Map<GunType, engine::Ref<WeaponInfo>>& GunBlueprintsDataform::GetSortedGrenadeBlueprints() {
    return Sort<WeaponInfo>(sortedGrenadeBlueprints, grenadeBlueprints);
}

}
