/*
 * Runs broken objects through a cycle of reuse. FragmentableObjectCache::Get hands out an idle
 * object or makes one, Initialize gathers its children as pieces, Spawn shows them whole, and
 * Explode or a Disintegrate lets them fall under physics. OnFrame puts out the fire when burnTimer
 * ends, and calls Despawn once despawnTimer is done and the camera is far off and turned away.
 * Despawn resets the pieces and gives the object back through returnToCache. The cache moves its
 * entries between two lists, used and cached.
 */
#include "world/props/FragmentableObject.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "foundation/app/Tags.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/population/SmartPooler.h"

ENGINE_DESCRIBE(App::FragmentableObject) {
    ENGINE_FIELD(totalMass);
    ENGINE_FIELD(burnEffectBlueprint);
    ENGINE_FIELD(burnedMaterial);
    ENGINE_FIELD(explosionUpwardsMod);
    ENGINE_FIELD(useMeshColliders);
    ENGINE_FIELD(burnedObject);
}
ENGINE_DESCRIBE(App::FragmentableObjectCache) {}

namespace App {

using engine::Ref;
using engine::Vector3;

// Pieces

void FragmentableObject::Fragment::Reset() {
    Rigidbody->SetDetection(engine::Detection::Discrete);
    Rigidbody->SetKinematic(true);
    Rigidbody->SetUsesGravity(false);
    // The pose is relative to the object, so the pieces fit together again wherever it is spawned
    // next.
    Transform->SetLocalPose(PositionOrg, RotationOrg, ScaleOrg);
    Collider->SetTrigger(false);
    // Undoes the single burned material of StartBurn.
    if (Renderer) Renderer->SetMaterials(Materials);
    m_SpawnPosition = {};
    Transform->SetActive(true);
    ClearEffect();
}

void FragmentableObject::Fragment::ClearEffect() { Fire.Stop(); }

void FragmentableObject::Fragment::Fall() {
    m_SpawnPosition = Transform->Position();
    Rigidbody->SetKinematic(false);
    Rigidbody->SetUsesGravity(true);
    // With discrete detection, fast and small pieces could pass through thin ground between two
    // steps.
    Rigidbody->SetDetection(engine::Detection::Continuous);
}

// The whole

void FragmentableObject::Initialize(ReturnToCache takesBack) {
    returnToCache = std::move(takesBack);
    pooler = ServiceLocator::Get<SmartPooler>();
    LoadFragments();
}

void FragmentableObject::LoadFragments() {
    constexpr float Thinnest = 0.08f; // metres: thinner ones never come to rest
    const auto children = Sceneling()->Children();
    // Each child stands for an equal share: 70 kg over 14 children is 5 kg each. The 1 avoids a
    // division by zero.
    fragmentMass = totalMass / float(std::max(1, children.Count()));
    for (const auto& child : children) {
        child->SetTag(Tags::FragmentableObject);
        if (child == burnedObject) continue;
        Fragment fragment;
        fragment.Transform = child;
        fragment.Renderer = child->FindInChildren<engine::Renderer>(true);
        if (fragment.Renderer) fragment.Materials = fragment.Renderer->Materials();
        fragment.Collider = child->FindComponent<engine::Collider>();
        const auto mesh = fragment.Renderer.As<engine::MeshRenderer>();
        // A collider of the child's own wins, then a convex one from its mesh if useMeshColliders
        // is set, then a box.
        if (!fragment.Collider && useMeshColliders && mesh) {
            const auto collider = child->AddComponent<engine::MeshCollider>();
            collider->SetConvex(true);
            collider->SetMesh(mesh->SharedMesh());
            fragment.Collider = collider;
        } else if (!fragment.Collider) {
            const auto collider = child->AddComponent<engine::BoxCollider>();
            if (mesh) {
                collider->SetCenter(mesh->LocalBounds().Center());
                const Vector3 size = mesh->LocalBounds().Size();
                // A pane 0.01 thick gets a box 0.08 thick, still centred on its mesh.
                collider->SetSize({std::max(size.x, Thinnest), std::max(size.y, Thinnest), std::max(size.z, Thinnest)});
            }
            fragment.Collider = collider;
        }
        fragment.Rigidbody = child->FindOrAdd<engine::Body>();
        fragment.Rigidbody->SetMass(fragmentMass);
        fragment.PositionOrg = child->LocalPosition();
        fragment.RotationOrg = child->LocalRotation();
        fragment.ScaleOrg = child->LocalScale();
        fragments.Add(fragment);
        // Reads the pose and materials stored above, and leaves the piece kinematic until Fall.
        fragments.Last().Reset();
    }
}

void FragmentableObject::Spawn(Vector3 position, engine::Quaternion rotation, Vector3 scale) {
    Sceneling()->SetPose(position, rotation);
    // Lengths below 0.00001 count as no scale.
    if (scale.LengthSquared() >= 1e-10f) Sceneling()->SetLocalScale(scale);
    Spawn();
}

void FragmentableObject::Spawn() {
    for (Fragment& fragment : fragments) fragment.Reset();
    SetActive(true);
    if (burnedObject) burnedObject->SetActive(false);
    isSpawned = true;
}

void FragmentableObject::Explode(float force, Vector3 position, float radius, float upwardsModifier) {
    // Blasts bring forces that are made for cars. A car's own panes would throw it across the street.
    constexpr float Fastest = 20; // metres per second
    // A piece of 5 kg takes an impulse of 100 at most, which is 20 metres per second; a force of
    // 5000 is cut to that.
    const float push = std::min(force, Fastest * fragmentMass);
    for (Fragment& fragment : fragments) {
        // Fall comes first, as a kinematic body ignores impulses.
        fragment.Fall();
        fragment.Rigidbody->AddExplosion(
            push, position, radius, upwardsModifier > 0 ? upwardsModifier : explosionUpwardsMod, engine::Push::Impulse);
    }
    despawnTimer.Run(DESPAWN_TIME);
}

void FragmentableObject::Disintegrate(Vector3 force) {
    // A crumble still running would let pieces fall a second time and restart despawnTimer at its
    // end.
    routine.Stop();
    for (Fragment& fragment : fragments) {
        fragment.Fall();
        fragment.Rigidbody->AddForce(force / (fragmentMass * float(fragments.Count())), engine::Push::Impulse);
    }
    despawnTimer.Run(DESPAWN_TIME);
}

void FragmentableObject::Disintegrate(float duration) {
    if (!routine) routine = StartRunlet(Crumble(duration));
    despawnTimer.Run(DESPAWN_TIME);
}

engine::Runlet FragmentableObject::Crumble(float duration) {
    engine::List<int> toFallFragments;
    for (int i = 0; i < fragments.Count(); ++i) toFallFragments.Add(i);
    Shuffle(toFallFragments);
    // The longest wait between two pieces; the actual one is 0.1 to 1 times as long. With 4 s and
    // 8 pieces this is 0.5 s, the waits lie between 0.05 and 0.5 s, and the last piece falls after
    // about 2 s on average, not after 4.
    const float fragmentTime = duration / float(std::max(1, fragments.Count()));
    while (!toFallFragments.IsEmpty()) {
        fragments[toFallFragments.TakeLast()].Fall();
        for (float left = fragmentTime * engine::Random::Range(0.1f, 1.0f); left > 0; left -= engine::Time::Delta())
            co_await engine::NextFrame();
    }
    // Counts afresh from here, so the last pieces get the full time on the ground too.
    despawnTimer.Run(DESPAWN_TIME);
}

void FragmentableObject::StartBurn(float burnTime, bool showBurnedObject) {
    if (burnTime <= 0 || !burnEffectBlueprint) return;
    for (Fragment& fragment : fragments) {
        if (fragment.Renderer && burnedMaterial) fragment.Renderer->SetMaterials({burnedMaterial});
        fragment.Fire.Start(pooler, burnEffectBlueprint, fragment.Transform, burnTime);
        // The fire moves along with the falling piece.
        if (fragment.Fire.PoolableMeshEffect)
            fragment.Fire.PoolableMeshEffect->Sceneling()->SetParent(fragment.Transform);
    }
    if (burnedObject) burnedObject->SetActive(showBurnedObject);
    burnTimer.Run(burnTime);
}

void FragmentableObject::OnFrame(float) {
    if (!isSpawned) return;
    if (CanDespawn()) return Despawn();
    if (!burnTimer.Done()) return;
    // Stopped so that this runs once per burn.
    burnTimer.Stop();
    for (Fragment& fragment : fragments) {
        fragment.ClearEffect();
        fragment.Rigidbody->SetDetection(engine::Detection::Discrete);
    }
}

bool FragmentableObject::CanDespawn() const {
    if (!despawnTimer.Done()) return false;
    const auto camera = ServiceLocator::GetCamera();
    if (!camera) return true;
    const Vector3 way = Position() - camera->Sceneling()->Position();
    // Far away and behind the camera: with the camera at the origin looking along +z, an object at
    // z = -12 may go, while one at z = 12 or z = -5 stays.
    return way.Length() >= DESPAWN_DISTANCE && Dot(way.Unit().Flat(), camera->Sceneling()->Forward().Flat()) <= 0;
}

void FragmentableObject::Despawn() {
    despawnTimer.Stop();
    burnTimer.Stop();
    routine.Stop();
    for (Fragment& fragment : fragments) fragment.Reset();
    SetActive(false);
    isSpawned = false;
    if (burnedObject) burnedObject->SetActive(false);
    // Comes last, because from here on the cache may hand the object out again.
    if (returnToCache) returnToCache(this);
}

// The cache

const FragmentableObjectCache::Container*
FragmentableObjectCache::GetContainer(const engine::Held<engine::Blueprint>& blueprint) const {
    return cached.Find(
        [&](const Container& container) { return container.Blueprint == blueprint && container.Object; });
}

Ref<FragmentableObject> FragmentableObjectCache::Get(const engine::Held<engine::Blueprint>& blueprint) {
    if (!blueprint) return {};
    Container taken{blueprint};
    if (const Container* known = GetContainer(blueprint)) {
        // Copied before RemoveAt, as known points into the list.
        taken = *known;
        cached.RemoveAt(size_t(known - &cached[0]));
        taken.Object->Sceneling()->SetParent({});
    } else {
        const auto made = blueprint->Instantiate();
        taken.Object = made->FindComponent<FragmentableObject>();
        if (!taken.Object) {
            made->Destroy();
            return {};
        }
        taken.Object->Initialize([self = Ref(this)](const Ref<FragmentableObject>& back) {
            if (self) self->TakeBack(back);
        });
        // Hidden until Spawn; its pieces are already gathered.
        made->SetActive(false);
    }
    used.Add(taken);
    return taken.Object;
}

void FragmentableObjectCache::TakeBack(const Ref<FragmentableObject>& object) {
    object->Sceneling()->SetParent(Sceneling());
    const Container* container = used.Find([&](const Container& each) { return each.Object == object; });
    if (!container) return;
    // Added before the removal, since container points into used.
    cached.Add(*container);
    used.RemoveAt(size_t(container - &used[0]));
}

}
