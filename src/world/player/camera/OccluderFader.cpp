#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/IShopItemPreview.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/MaterialOverride.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/interaction/RestPlaceInteractiveObject.h"
#include "world/player/PlayerController.h"
#include "world/player/camera/CameraAnimations.h"
#include "world/player/camera/GivesWay.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/rendering/ContactShadow.h"
#include "world/vehicles/VehicleComponents.h"

namespace App {

using engine::Ref, engine::Vector3;

/// Turns translucent what hides the hero, as its `GivesWay` says, or as a prop when its collider says `Fades`.
class OccluderFader final : public engine::Component {
    ENGINE_TYPE(OccluderFader)
    static constexpr float Interval = 0.05f;  ///< seconds between two searches
    static constexpr float FadeTime = 0.15f;  ///< seconds from solid to nothing
    static constexpr float Cut = 2;           ///< metres that no eye flies within a frame
    static constexpr float FarthestView = 25; ///< metres, behind a bus
    static constexpr float Nothing = -10000;  ///< metres; lies as low

    /// People may have walked on since the last frame.
    static inline const engine::Filter Nearby{
        .layers = engine::LayerMask{engine::LayerMask::Everything}, .hitsTriggers = false, .isStale = true};

    /// Own and drawn ones.
    using Materials = std::vector<std::pair<engine::Held<engine::Material>, engine::Held<engine::Material>>>;

    struct Faded {
        Ref<engine::Sceneling> object;
        MaterialOverride look;
        Materials materials;
        size_t used = 0; ///< of these; what follows is left from others
        // 0..1, 1 is solid: before the hero, and around him
        float density = 1, wanted = 1;
        float around = 1, wantedAround = 1;
        bool isOccluding = false;
        float solidBelow = Nothing; ///< a height in the world; right before the eye it is not
        bool isFloor = false;       ///< on which he stands: no window opens in it

        bool IsSolid() const { return density >= 1 && around >= 1; }
        bool IsOver() const { return !object || (!isOccluding && IsSolid()); }
    };

    /// Somebody passes by every second: his materials are there before.
    void OnObjectCreated() override {
        m_Rig = FindInParents<ThirdPersonCamera>();
        constexpr int PassersBy = 8, Usual = 8;
        m_Faded.reserve(PassersBy);
        m_Spare.reserve(PassersBy);
        for (int i = 0; i < PassersBy; ++i)
            for (Materials& materials = m_Spare.emplace_back(); int(materials.size()) < Usual;) {
                const auto drawn = m_Material->Copy();
                for (const engine::Name value : {"_Color", "_MainTex", "_Gloss", "_Window", "_WindowLeft"})
                    drawn->Values().SetFloat(value, 0); // room for them
                for (const engine::Name keyword : {"HOLLOW", "WINDOW"}) drawn->EnableKeyword(keyword);
                materials.emplace_back(nullptr, drawn);
            }
    }
    void OnLateFrame(float) override {
        // Also in a paused screen, whose camera sees something else.
        const float deltaTime = engine::Time::UnscaledDelta();
        const Vector3 eye = Sceneling()->Position();
        const bool isCut = Distance(std::exchange(m_Eye, eye), eye) > Cut;
        const auto director = ServiceLocator::Get<GameplayDirector>(false);
        const auto hero = director ? director->Player() : nullptr;
        const auto camera = FindComponent<engine::Camera>();
        if (!hero || !camera) return OnObjectDisabled();
        if ((m_UntilSearch -= deltaTime) <= 0 || isCut) FindOccluders(*hero, *camera);
        if (!m_Faded.empty()) CutWindow(ShownOf(*hero), *camera);
        for (Faded& faded : m_Faded) Change(faded, isCut ? 1 : deltaTime / FadeTime);
        for (Faded& faded : m_Faded)
            if (faded.IsOver()) GiveBack(faded);
        std::erase_if(m_Faded, [](const Faded& faded) { return faded.IsOver(); });
    }
    void OnObjectDisabled() override {
        for (const Faded& faded : m_Faded) ShowEffects(faded, true);
        m_Faded.clear();
    }

    /// Its shadow and its fire: without a vehicle they would be odd, and hide him.
    static void ShowEffects(const Faded& faded, bool isShown) {
        const auto shadow = faded.object ? faded.object->FindComponent<ContactShadow>() : nullptr;
        if (!shadow || shadow->IsEnabled() == isShown) return;
        shadow->SetEnabled(isShown);
        engine::List<Ref<engine::Particles>> effects;
        faded.object->FindAllInChildren(effects, true);
        for (const auto& effect : effects) effect->SetEnabled(isShown);
    }

    void FindOccluders(const PlayerAgent& hero, const engine::Camera& camera) {
        constexpr float HeadHeight = 1.5f; // metres
        m_UntilSearch = Interval;
        for (Faded& faded : m_Faded) faded.isOccluding = false;
        for (int i = 0; i < RaysAcross * RaysUp; ++i) {
            const int row = i / RaysAcross;
            const float shift = float(row * 3 % RaysUp) / RaysUp; // or an upright pole would lie on all rows or on none
            const engine::Vector2 point{(float(i % RaysAcross) + shift) / RaysAcross, (float(row) + 0.5f) / RaysUp};
            m_Picture[size_t(i)] = camera.ViewportRay(point).direction;
        }
        const auto& ragdoll = hero.RagdollHelper();
        const engine::Bounds shown = ShownOf(hero);
        m_Head = ragdoll && ragdoll->Ragdolled() ? shown.Center() : hero.Position() + Vector3::Up * HeadHeight;
        const Vector3 way = m_Head - m_Eye;
        const bool isOfHim = way.Length() < FarthestView && Dot(way.Unit(), Sceneling()->Forward()) > 0.8f;
        // His place has a camera of its own, which sees him among the furniture. Only people walk into that picture.
        const auto& controller = hero.PlayerController();
        const bool isResting =
            controller && (controller->IsSitting() || controller->IsLyingDown() || controller->IsEatSitting());
        m_Seen.clear();
        if (isOfHim && !isResting) {
            m_Seen = {m_Head, shown.Center()};
            for (const float x : {shown.min.x, shown.max.x})
                for (const float z : {shown.min.z, shown.max.z}) m_Seen.emplace_back(x, shown.Center().y, z);
        }
        if (!isResting) FadeHero(hero);
        SearchSurfaces();
        if (isOfHim) SearchBodies(hero, shown.Center());
    }

    /// He without his outline, or what he drives.
    static engine::Bounds ShownOf(const PlayerAgent& hero) {
        constexpr float HipHeight = 0.9f; // metres
        const auto car = hero.GetVehicle();
        if (const auto body = car ? car->FindInChildren<engine::MeshRenderer>() : nullptr) return body->WorldBounds();
        const auto& ragdoll = hero.RagdollHelper();
        const bool isLying = ragdoll && ragdoll->Ragdolled() && ragdoll->pelvis;
        const Vector3 hips = isLying ? ragdoll->pelvis->Position() : hero.Position() + Vector3::Up * HipHeight;
        return engine::Bounds::Around(hips, {0.4f, 1.2f, 0.4f});
    }

    /// In a corner his shoulder would fill the picture, under a car his chest, and a tall hat what he aims at.
    void FadeHero(const PlayerAgent& hero) {
        constexpr float Closest = 1, Noticeable = 0.15f, Above = 1; // metres
        const bool isFollowed = m_Rig->IsEnabled();                 // not at a shop's goods, for example
        const bool isAiming = isFollowed && m_Rig->ActiveMotor() == m_Rig->GetMotor("Targeting");
        const auto& ragdoll = hero.RagdollHelper();
        const Vector3 hips = ragdoll && ragdoll->pelvis ? ragdoll->pelvis->Position() : m_Head;
        if (std::min(Distance(m_Eye, m_Head), Distance(m_Eye, hips)) < Closest &&
            (!isFollowed || m_Rig->HeldBack() > Noticeable))
            Fade(hero.Sceneling(), isFollowed ? GivesWay::Usual : 0);
        const auto car = hero.GetVehicle();
        for (const GivesWay* hat : GivesWay::All()) {
            if (hat->Kind() != GivesWayKind::Hat || !hat->Sceneling()->IsChildOf(hero.Sceneling())) continue;
            const engine::Bounds bounds = hat->FindInChildren<engine::Renderer>()->WorldBounds();
            const Vector3 top{bounds.Center().x, bounds.max.y + Above, bounds.Center().z};
            // Wings reach below a saddle: only what is above his head is a roof.
            const float head = hero.Animator()->Bone(engine::HumanBone::Head)->Position().y;
            const auto roof = engine::Physics::CastRay(top, Vector3::Down, top.y - head, Nearby);
            if (car && !car->IsStreetVehicle() && roof.object == car->Sceneling()) // a rider's own box is no roof
                Fade(hat->Sceneling(), 0);
            else if (isAiming)
                Fade(hat->Sceneling(), hat->Density());
        }
        // With a wall right behind it his own vehicle would fill the picture, unless the view looks down on it.
        if (car && isFollowed && m_Rig->Framing().heldBackPitch == 0 &&
            m_Rig->HeldBack() > car->cameraViewSetting.distance / 2)
            Fade(car->Sceneling(), GivesWay::Usual);
    }

    Faded& Fade(const Ref<engine::Sceneling>& object, float density) { return Fade(object, density, density); }
    Faded& Fade(const Ref<engine::Sceneling>& object, float density, float around, float solidBelow = Nothing) {
        Faded* known = Known(object);
        if (!known) known = &m_Faded.emplace_back(object);
        // The faintest counts.
        const bool isFirst = !std::exchange(known->isOccluding, true);
        known->wanted = isFirst ? density : std::min(known->wanted, density);
        known->wantedAround = isFirst ? around : std::min(known->wantedAround, around);
        known->solidBelow = solidBelow;
        known->isFloor = false;
        return *known;
    }

    /// Nothing unless it fades already.
    Faded* Known(const Ref<engine::Sceneling>& object) {
        const auto known = std::ranges::find(m_Faded, object, &Faded::object);
        return known == m_Faded.end() ? nullptr : &*known;
    }

    /// Trees, awnings and what stands about. A crown is far wider than the trunk that one walks against.
    void SearchSurfaces() {
        constexpr float Reach = 5; // metres
        std::array<Ref<engine::Collider>, 64> found;
        const Vector3 end = m_Seen.empty() ? m_Eye + Sceneling()->Forward() * Reach : m_Head;
        const int count = engine::Physics::FindInCapsule(found, m_Eye, end, Reach, Nearby);
        for (const auto& collider : std::span(found).first(size_t(count)))
            if (collider->Sight() == engine::Sight::Fades)
                FadeSurface(collider->Owner(), collider->Owner()->FindComponent<GivesWay>().Get());
        for (const GivesWay* thing : GivesWay::All())
            if (thing->Kind() == GivesWayKind::Canopy && !m_Seen.empty()) FadeSurface(thing->Sceneling(), thing);
    }

    void FadeSurface(const Ref<engine::Sceneling>& object, const GivesWay* says) {
        constexpr float Trunk = 1.8f, Before = 5; // metres
        auto drawn = object->FindComponent<engine::MeshRenderer>();
        if (!drawn) drawn = object->FindInChildren<engine::MeshRenderer>();
        if (!drawn) return;
        const engine::Bounds bounds = drawn->WorldBounds();
        const auto away = [&](Vector3 place) { return Distance(bounds.ClosestPoint(place), place); };
        const bool isCanopy = says && says->Kind() == GivesWayKind::Canopy,
                   isTree = says && says->Kind() == GivesWayKind::Tree;
        const bool hides = !m_Seen.empty() && away(m_Eye) < FarthestView &&
                           (Hides(*drawn) || (isCanopy && away(m_Seen.back()) < says->Reach()));
        // Right before the eye it takes the view also beside the hero, and in a scripted shot.
        if (!hides &&
            (isCanopy || away(m_Eye) > Before || Dot(bounds.ClosestPoint(m_Eye) - m_Head, Sceneling()->Forward()) > 0))
            return;
        const bool takesPicture = TakesPicture(*drawn, hides, Known(object) ? 0.5f : 1);
        if (!hides && (!takesPicture || IsShown(*object))) return;
        const float density = takesPicture ? 0 : says ? says->Density() : GivesWay::Usual;
        Fade(object, density, takesPicture || isCanopy ? density : 1,
             isTree ? object->Position().y + Trunk * object->Scale().y : Nothing);
    }

    /// The pole of its parasol stands beside his plate, and a shop shows its goods from near.
    static bool IsShown(const engine::Sceneling& object) {
        const auto place = object.FindInParents<RestPlaceInteractiveObject>();
        return (place && place->IsResting()) || object.FindInParents<IShopItemPreview>();
    }

    /// `ease` below 1 lets less of it count: what fades already would flicker.
    bool TakesPicture(const engine::MeshRenderer& drawn, bool hides, float ease) const {
        struct Limit {
            float distance, share; ///< metres from the eye, and of the picture
        };
        static constexpr std::array Limits{Limit{1.5f, 0.02f}, Limit{3.2f, 0.03f}, Limit{5, 0.16f},
                                           Limit{FarthestView, 0.2f}}; // the last one only for what hides him
        std::array<float, Limits.size()> shares{};
        for (const Vector3 direction : m_Picture) {
            const float distance = DistanceTo(drawn, direction);
            for (size_t i = 0; i < shares.size(); ++i)
                if (distance < Limits[i].distance) shares[i] += 1.0f / float(m_Picture.size());
        }
        for (size_t i = 0; i < shares.size() - !hides; ++i)
            if (shares[i] > ease * Limits[i].share) return true;
        return false;
    }

    /// Some of its surface lies before a place on him, or it is right at the eye, as a crown over the camera.
    bool Hides(const engine::MeshRenderer& drawn) const {
        constexpr float Touching = 0.2f;  // metres before them: what he leans on does not count
        constexpr float NearPlane = 0.3f; // metres, at its corners: what is nearer is cut open
        return Distance(drawn.WorldBounds().ClosestPoint(m_Eye), m_Eye) < NearPlane ||
               std::ranges::any_of(
                   m_Seen,
                   [&](Vector3 place) {
                       return DistanceTo(drawn, (place - m_Eye).Unit()) < Distance(place, m_Eye) - Touching;
                   });
    }

    /// Metres from the eye to its surface.
    float DistanceTo(const engine::MeshRenderer& drawn, Vector3 direction) const {
        float nearest = engine::Physics::Endless;
        const auto mesh = drawn.SharedMesh();
        if (!mesh || !drawn.WorldBounds().Hit({m_Eye, direction})) return nearest;
        const Vector3 eye = drawn.Sceneling()->PointToLocal(m_Eye),
                      line = drawn.Sceneling()->PointToLocal(m_Eye + direction) - eye;
        for (size_t i = 0; i + 2 < mesh->indices.size(); i += 3) {
            const auto corner = [&](size_t k) { return mesh->positions[mesh->indices[i + k]]; };
            const Vector3 a = corner(1) - corner(0), b = corner(2) - corner(0), across = Cross(line, b),
                          to = eye - corner(0);
            const float size = 1 / Dot(a, across), u = Dot(to, across) * size;
            if (!(u >= 0 && u <= 1)) continue; // most of them
            const Vector3 up = Cross(to, a);
            const float v = Dot(line, up) * size, at = Dot(b, up) * size;
            if (v >= 0 && u + v <= 1 && at >= 0) nearest = std::min(nearest, at);
        }
        return nearest;
    }

    /// Figures and vehicles, between the eye and him or right at the eye.
    void SearchBodies(const PlayerAgent& hero, Vector3 middle) {
        constexpr float Clearance = 1; // metres before him that do not count: his opponent, the car on which he stands
        constexpr float AtEye = 1.2f, Bonnet = 1.2f; // metres, the latter below the eye
        const auto car = hero.GetVehicle();
        std::array<engine::RayHit, 16> hits;
        for (const Vector3 place : {m_Head, middle, hero.Position()}) {
            if (CameraAnimationBase::IsAnyPlaying()) break; // the picture is of somebody else
            const Vector3 line = place - m_Eye;
            const float length = std::max(line.Length() - (car ? 0 : Clearance), 0.0f);
            const int count = engine::Physics::CastRay(hits, m_Eye, line.Unit(), length, Nearby);
            for (const engine::RayHit& hit : std::span(hits).first(size_t(count))) FadeBody(hero, *hit.collider, false);
        }
        std::array<Ref<engine::Collider>, 64> found;
        const auto near = [&](Vector3 place) {
            return std::span(found).first(size_t(engine::Physics::FindInSphere(found, place, AtEye, Nearby)));
        };
        if (car) // or that of the car behind would fill the lower edge of the picture
            for (const auto& body : near(m_Eye + Vector3::Down * Bonnet)) FadeBody(hero, *body, false);
        for (const auto& body : near(m_Eye)) FadeBody(hero, *body, true);
    }

    void FadeBody(const PlayerAgent& hero, const engine::Collider& body, bool isAtEye) {
        const auto thing = body.Sceneling()->FindInParents<GivesWay>();
        const bool isVehicle = thing && thing->Kind() == GivesWayKind::Vehicle;
        if (!isVehicle && !(thing && thing->Kind() == GivesWayKind::Figure)) return;
        const auto object = thing->Sceneling(), self = hero.Sceneling();
        // What he drives, tows, holds or rides.
        if (self->IsChildOf(object) || object->IsChildOf(self) || m_Rig->IgnoredTransforms.Contains(object)) return;
        const float density = isAtEye ? 0 : thing->Density();
        const Faded* known = Known(object);
        if (!isVehicle)
            Fade(object, density);
        else if (!isAtEye || (known && known->isOccluding) || IsInside(*object, body)) // one beside the eye stays
            FadeVehicle(object, density, isAtEye ? density : 1, self->Position());
    }

    /// The eye is in its body, or between its parts, such as the cab and the load of a truck.
    bool IsInside(const engine::Sceneling& vehicle, const engine::Collider& body) const {
        constexpr float NearPlane = 0.2f, Longest = 8; // metres
        const auto meetsIt = [&](Vector3 way) {
            return engine::Physics::CastRay(m_Eye, way, Longest, Nearby).object.Get() == &vehicle;
        };
        return Distance(body.ClosestPoint(m_Eye), m_Eye) < NearPlane ||
               (meetsIt(vehicle.Forward()) && meetsIt(-vehicle.Forward()));
    }

    /// The deck on which he stands always stays, and no window opens in it.
    void FadeVehicle(const Ref<engine::Sceneling>& vehicle, float density, float around, Vector3 feet) {
        constexpr float Step = 0.5f, Deck = 1; // metres
        const auto ground = engine::Physics::CastRay(feet + Vector3::Up * Step, Vector3::Down, 2 * Step, Nearby);
        if (ground.object == vehicle)
            Fade(vehicle, density, density, feet.y + Deck).isFloor = true;
        else
            Fade(vehicle, density, around);
    }

    void CutWindow(engine::Bounds shown, const engine::Camera& camera) {
        constexpr float Outline = 0.3f; // metres
        shown.Grow(Outline);
        engine::Vector2 low{1, 1}, high{0, 0};
        m_WindowDepth = camera.WorldToViewport(shown.Center()).z;
        for (const float x : {shown.min.x, shown.max.x})
            for (const float y : {shown.min.y, shown.max.y})
                for (const float z : {shown.min.z, shown.max.z}) {
                    const Vector3 corner = camera.WorldToViewport({x, y, z});
                    if (corner.z <= 0) continue;
                    low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
                    high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
                }
        m_Window = {(low.x + high.x) / 2, (low.y + high.y) / 2, std::max(high.x - low.x, 0.01f) / 2,
                    std::max(high.y - low.y, 0.01f) / 2};
    }

    /// In a crowd somebody passes by every second: his materials serve the next one.
    void GiveBack(Faded& faded) {
        static const engine::ShaderValues none;
        faded.look.Restore();
        // Another look may stand on it, such as that of somebody who is just arriving.
        std::erase_if(faded.materials, [](const auto& each) { return each.second->Users() > 1; });
        for (auto& [own, drawn] : faded.materials) {
            own = {};
            drawn->Values() = none;
        }
        if (!faded.materials.empty()) m_Spare.push_back(std::move(faded.materials));
    }

    void Change(Faded& faded, float most) {
        if (!faded.object) return;
        faded.density = engine::MoveTowards(faded.density, faded.isOccluding ? faded.wanted : 1, most);
        faded.around = engine::MoveTowards(faded.around, faded.isOccluding ? faded.wantedAround : 1, most);
        ShowEffects(faded, faded.around > 0.5f);
        if (faded.IsSolid()) return;
        if (!faded.look.IsActive()) {
            faded.used = 0;
            if (faded.materials.empty() && !m_Spare.empty()) {
                faded.materials = std::move(m_Spare.back());
                m_Spare.pop_back();
            }
            faded.look.Apply(faded.object, [&](const auto& own) { return Translucent(faded, own); });
        }
        // Its depth would also hide the smoke and the water behind the faintest.
        constexpr float Faint = 0.1f;
        for (const auto& [own, drawn] : std::span(faded.materials).first(faded.used)) {
            const bool hasWindow =
                (faded.density != faded.around || faded.solidBelow > Nothing) && drawn->Shader()->HasKeyword("WINDOW");
            drawn->EnableKeyword("HOLLOW", own->Queue() < m_Material->Queue() &&
                                               (hasWindow ? faded.around : faded.density) > Faint);
            drawn->EnableKeyword("WINDOW", hasWindow);
            drawn->Values().SetVector("_Window", m_Window);
            drawn->Values().SetVector(
                "_WindowLeft", {faded.isFloor ? 0 : m_WindowDepth, faded.density, faded.around, faded.solidBelow});
            engine::Color color = own->MainColor();
            if (!hasWindow) color.a *= faded.density;
            drawn->SetMainColor(color);
        }
    }

    /// Keeps its colours.
    engine::Held<engine::Material> Translucent(Faded& faded, const engine::Held<engine::Material>& own) const {
        if (!own) return m_Material;
        for (const auto& [known, drawn] : std::span(faded.materials).first(faded.used))
            if (known == own) return drawn;
        const bool isNew = faded.used == faded.materials.size();
        if (isNew) faded.materials.emplace_back(own, own->Copy());
        auto& [known, drawn] = faded.materials[faded.used++];
        if (!isNew) {
            known = own;
            drawn->SetShader(own->Shader());
            drawn->Values() = own->Values();
            while (!drawn->Keywords().empty()) drawn->EnableKeyword(drawn->Keywords().back(), false);
            for (const engine::Name keyword : own->Keywords()) drawn->EnableKeyword(keyword);
        }
        drawn->SetQueue(std::max(own->Queue(), m_Material->Queue()));
        drawn->SetState(m_Material->State());
        drawn->EnableKeyword("CUTOUT", false);
        return drawn;
    }

    Ref<ThirdPersonCamera> m_Rig;
    engine::Held<engine::Material> m_Material; ///< of what is translucent
    std::vector<Faded> m_Faded;
    std::vector<Materials> m_Spare; ///< of those that are solid again
    static constexpr int RaysAcross = 12, RaysUp = 7;
    std::array<Vector3, RaysAcross * RaysUp> m_Picture; ///< directions through it, at the last search
    float m_UntilSearch = 0;                            ///< seconds
    Vector3 m_Eye, m_Head;
    std::vector<Vector3> m_Seen; ///< places on him, or on his vehicle, that nothing may hide
    engine::Vector4 m_Window;    ///< an ellipse: its middle and its half axes, 0..1 of the picture
    float m_WindowDepth = 0;     ///< metres from the eye to what it shows
};

}

ENGINE_DESCRIBE_ENUM(App::GivesWayKind) {
    type.values = {{"Figure", 0}, {"Tree", 1}, {"Canopy", 2}, {"Vehicle", 3}, {"Hat", 4}};
}
ENGINE_DESCRIBE(App::GivesWay) {
    ENGINE_FIELD(m_Kind);
    ENGINE_FIELD(m_Density);
}
ENGINE_DESCRIBE(App::OccluderFader) {
    ENGINE_FIELD(m_Material);
    type.Order(engine::Hook::LateFrame, 1000); // after the cameras have moved
}
