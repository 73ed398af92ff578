/*
 * Prepares an object's two versions for distance switching and hands them to SimpleLODSystem. The
 * first frame fills in missing versions, turns single objects into lists, queues the registration
 * and strips navigation components; destruction queues the slot's removal and destroys the objects
 * of both versions.
 */
#include "world/rendering/lod/SimpleLOD.h"
#include "engine/navigation/NavSurface.h"
#include "engine/scene/Blueprint.h"
#include "world/rendering/lod/SimpleLODSystem.h"

ENGINE_DESCRIBE(Zt::SimpleLODSystem::SimpleLODGroupObjects) {
    ENGINE_FIELD(HighQuality);
    ENGINE_FIELD(LowQuality);
    ENGINE_FIELD(HighQualityArray);
    ENGINE_FIELD(LowQualityArray);
}
ENGINE_DESCRIBE(Zt::SimpleLODSystem::SimpleLOD) {
    ENGINE_FIELD(lodDistance);
    ENGINE_FIELD(LowQualityBlueprint);
    ENGINE_FIELD(objects);
}

namespace Zt::SimpleLODSystem {

void SimpleLODGroupObjects::Init() {
    // A filled array wins; the single object is used only when its array is empty.
    if (HighQuality && HighQualityArray.IsEmpty()) HighQualityArray = {HighQuality};
    if (LowQuality && LowQualityArray.IsEmpty()) LowQualityArray = {LowQuality};
}

void SimpleLODGroupObjects::DestroyObjects() const {
    for (const ObjectList* version : {&LowQualityArray, &HighQualityArray})
        for (const auto& object : *version)
            if (object) object->Destroy();
}

void SimpleLOD::OnFirstFrame() {
    const auto self = Sceneling();
    if (!objects.LowQuality && LowQualityBlueprint) {
        objects.LowQuality = LowQualityBlueprint->Instantiate(self->Position(), self->Rotation());
        // Instantiate is given only position and rotation, so the scale has to follow separately.
        objects.LowQuality->SetLocalScale(self->Scale());
    }
    if (objects.LowQuality) objects.LowQuality->SetActive(true);
    // Must come before Init, which copies HighQuality into the array that gets switched.
    if (!objects.HighQuality) objects.HighQuality = self;
    objects.Init();
    // The engine's LodGroup measures from its object's origin too.
    SimpleLODSystem::RegisterLOD(this, self->Position());
    DestroyNavMeshModifiers();
}

void SimpleLOD::DestroyNavMeshModifiers() const {
    for (const auto& object : objects.HighQualityArray) {
        engine::List<engine::Ref<engine::NavGround>> modifiers;
        if (object) object->FindAllInChildren(modifiers);
        for (const auto& modifier : modifiers) modifier->Destroy();
    }
}

void SimpleLOD::OnObjectDestroyed() {
    // The index is still -1 if the registration was never processed, and UnregisterLOD ignores
    // that.
    SimpleLODSystem::UnregisterLOD(index);
    objects.DestroyObjects();
}

}
