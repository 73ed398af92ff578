#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/effects/Particles.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/IShopItemPreview.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/Sidestepper.h"
#include "world/characters/damage/MaterialOverride.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/clothes/ClothesItem.h"
#include "world/interaction/RestPlaceInteractiveObject.h"
#include "world/player/PlayerController.h"
#include "world/player/camera/CameraAnimations.h"
#include "world/player/camera/Canopy.h"
#include "world/player/camera/ThirdPersonCamera.h"
#include "world/rendering/ContactShadow.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/trailers/Trailer.h"
#include "world/vehicles/trailers/TrailerHitch.h"
#include <map>

namespace App {

using engine::Ref, engine::Vector3;

/// What stands between the camera and the hero, which itself passes it. Passers-by, canopies and what takes much of the
/// picture turn translucent as a whole. Vehicles and whatever else has a collider that says `Fades` only do so in a
/// window around him, and a vehicle vanishes while the eye is in it or right above it.
class OccluderFader final : public engine::Component {
    ENGINE_TYPE(OccluderFader)
    static constexpr float Interval = 0.05f;  ///< seconds between two searches
    static constexpr float FadeTime = 0.15f;  ///< seconds from solid to nothing
    static constexpr float Cut = 2;           ///< metres that no eye flies within a frame
    static constexpr float SearchRadius = 4;  ///< metres around the line of sight: a crown is far wider than its trunk
    static constexpr float FarthestView = 25; ///< metres, behind a bus
    static constexpr float HeadHeight = 1.5f; ///< metres
    static constexpr float ClosestView = 1;   ///< metres from the eye to his head
    static constexpr float HipHeight = 0.9f;  ///< metres
    static constexpr float FootHeight = 0.2f; ///< metres
    static constexpr float ShoulderWidth = 0.3f; ///< metres from the middle
    static constexpr float NearPlane = 0.2f;     ///< metres from the eye in which a body would be cut open
    static constexpr float Clearance = 1;        ///< metres before the hero that do not count: his bench, his opponent
    static constexpr float PropAtEye = 0.02f;    ///< what is left of one: the layers of a parasol add up

    /// People may have walked on since the last frame.
    static inline const engine::Filter Nearby{.hitsTriggers = false, .isStale = true};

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
        bool isVehicle = false;
        bool hasTrunk = false; ///< which stays, away from the eye

        bool IsSolid() const { return density >= 1 && around >= 1; }
        bool IsOver() const { return !object || (!isOccluding && IsSolid()); }
    };

    /// Somebody passes by every second: his materials are there before.
    void OnObjectCreated() override {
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
        const bool isCut = Distance(std::exchange(m_LastEye, eye), eye) > Cut;
        if ((m_UntilSearch -= deltaTime) <= 0 || isCut) FindOccluders();
        if (!m_Faded.empty()) CutWindow();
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
        const auto shadow = faded.isVehicle && faded.object ? faded.object->FindComponent<ContactShadow>() : nullptr;
        if (!shadow || shadow->IsEnabled() == isShown) return;
        shadow->SetEnabled(isShown);
        engine::List<Ref<engine::Particles>> effects;
        faded.object->FindAllInChildren(effects, true);
        for (const auto& effect : effects) effect->SetEnabled(isShown);
    }

    /// Rays through the whole picture.
    void SpreadRays(const engine::Camera& camera) {
        for (int i = 0; i < RaysAcross * RaysUp; ++i) {
            const int row = i / RaysAcross;
            const float shift = float(row * 3 % RaysUp) / RaysUp; // or an upright pole would lie on all rows or on none
            m_Picture[size_t(i)] =
                camera.ViewportRay({(float(i % RaysAcross) + shift) / RaysAcross, (float(row) + 0.5f) / RaysUp})
                    .direction;
        }
    }

    void FindOccluders() {
        m_UntilSearch = Interval;
        for (Faded& faded : m_Faded) faded.isOccluding = false;
        const auto director = ServiceLocator::Get<GameplayDirector>();
        const auto hero = director ? director->Player() : nullptr;
        const auto camera = FindComponent<engine::Camera>();
        if (!hero || !camera) return;
        SpreadRays(*camera);
        SearchAtEye(hero->Position() + Vector3::Up * HeadHeight);
        Search(*hero, IsResting(*hero));
    }

    /// Around him, or around what he drives.
    void CutWindow() {
        constexpr float HalfWidth = 0.5f; // metres
        const auto director = ServiceLocator::Get<GameplayDirector>(false);
        const auto hero = director ? director->Player() : nullptr;
        const auto camera = FindComponent<engine::Camera>();
        if (!hero || !camera) return;
        const auto car = hero->GetVehicle();
        const auto body = car ? car->FindInChildren<engine::MeshRenderer>() : nullptr;
        const auto& ragdoll = hero->RagdollHelper();
        const Vector3 middle = ragdoll && ragdoll->Ragdolled() && ragdoll->pelvis
                                   ? ragdoll->pelvis->Position()
                                   : hero->Position() + Vector3::Up * HipHeight;
        const engine::Bounds shown =
            body ? body->WorldBounds() : engine::Bounds::Around(middle, Vector3{HalfWidth, HipHeight, HalfWidth} * 2);
        engine::Vector2 low{1, 1}, high{0, 0};
        m_WindowDepth = camera->WorldToViewport(shown.Center()).z;
        for (const float x : {shown.min.x, shown.max.x})
            for (const float y : {shown.min.y, shown.max.y})
                for (const float z : {shown.min.z, shown.max.z}) {
                    const Vector3 corner = camera->WorldToViewport({x, y, z});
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
                (faded.density != faded.around || faded.hasTrunk) && drawn->Shader()->HasKeyword("WINDOW");
            drawn->EnableKeyword("HOLLOW", own->Queue() < m_Material->Queue() &&
                                               (hasWindow ? faded.around : faded.density) > Faint);
            drawn->EnableKeyword("WINDOW", hasWindow);
            drawn->Values().SetVector("_Window", m_Window);
            drawn->Values().SetVector("_WindowLeft", {m_WindowDepth, faded.density, faded.around, TrunkTop(faded)});
            engine::Color color = own->MainColor();
            if (!hasWindow) color.a *= faded.density;
            drawn->SetMainColor(color);
        }
    }

    /// Where the crown begins.
    static float TrunkTop(const Faded& faded) {
        constexpr float Height = 1.8f, None = -10000; // metres
        return faded.hasTrunk ? faded.object->Position().y + Height * faded.object->Scale().y : None;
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

    /// His place has a camera of its own, which sees him among the furniture. Only people walk into that picture.
    static bool IsResting(const PlayerAgent& hero) {
        const auto& controller = hero.PlayerController();
        return controller && (controller->IsSitting() || controller->IsLyingDown() || controller->IsEatSitting());
    }

    /// Not from behind him, but at a shop's goods for example.
    bool IsOtherShot() const {
        const auto rig = Sceneling()->FindInParents<ThirdPersonCamera>();
        return !rig || !rig->IsEnabled();
    }

    /// The view over his shoulder is close by itself, and shows him whole.
    bool IsHeldBack() const {
        constexpr float Noticeable = 0.15f; // metres
        return Sceneling()->FindInParents<ThirdPersonCamera>()->HeldBack() > Noticeable;
    }

    /// With a wall right behind it his own vehicle would fill the picture, unless the view looks down on it.
    bool HidesView(const VehicleComponents& own) const {
        const auto rig = Sceneling()->FindInParents<ThirdPersonCamera>();
        return !IsOtherShot() && rig->Framing().heldBackPitch == 0 && rig->HeldBack() > own.cameraViewSetting.distance / 2;
    }

    static constexpr float TallHat = 0.25f; ///< metres

    /// Nothing when he wears none that is tall.
    static Ref<engine::Renderer> TallHatOf(engine::Sceneling& hero) {
        engine::List<Ref<ClothesItem>> clothes;
        hero.FindAllInChildren(clothes);
        for (const auto& piece : clothes)
            if (piece->ClothesKind() == ClothesKind::Hat)
                if (const auto drawn = piece->Sceneling()->FindInChildren<engine::Renderer>();
                    drawn && drawn->WorldBounds().Size().y > TallHat)
                    return drawn;
        return {};
    }

    /// It would hide a fifth of what he aims at.
    bool IsAiming() const {
        const auto rig = Sceneling()->FindInParents<ThirdPersonCamera>();
        return rig && rig->IsEnabled() && rig->ActiveMotor() == rig->GetMotor("Targeting");
    }

    /// It would stick out through the roof of his car.
    static bool MeetsRoof(const engine::Renderer& hat, const engine::Sceneling& car) {
        constexpr float Above = 1; // metres
        const engine::Bounds bounds = hat.WorldBounds();
        const Vector3 top{bounds.Center().x, bounds.max.y, bounds.Center().z};
        std::array<engine::RayHit, 8> hits;
        const int count = engine::Physics::CastRay(hits, top + Vector3::Up * Above, Vector3::Down,
                                                   Above + bounds.Size().y, {.hitsTriggers = false});
        return std::ranges::any_of(std::span(hits).first(size_t(count)),
                                   [&](const engine::RayHit& hit) { return hit.object.Get() == &car; });
    }

    Faded& Fade(const Ref<engine::Sceneling>& object, const engine::Held<engine::Material>& material) {
        return Fade(object, material->MainColor().a, material->MainColor().a);
    }
    Faded& Fade(const Ref<engine::Sceneling>& object, float density, float around) {
        auto known = std::ranges::find(m_Faded, object, &Faded::object);
        if (known == m_Faded.end()) known = m_Faded.emplace(known, object);
        // The faintest counts.
        const bool isFirst = !std::exchange(known->isOccluding, true);
        known->wanted = isFirst ? density : std::min(known->wanted, density);
        known->wantedAround = isFirst ? around : std::min(known->wantedAround, around);
        return *known;
    }

    /// What fades in the usual way: no person and no vehicle, which follow rules of their own.
    static bool IsProp(const engine::Collider& collider) {
        return collider.Sight() == engine::Sight::Fades && !collider.IsTrigger() &&
               !collider.Sceneling()->FindInParents<VehicleComponents>() && !IsPerson(*collider.Owner());
    }

    /// Its own, or what hangs below it.
    static Ref<engine::MeshRenderer> RendererOf(const engine::Sceneling& object) {
        const auto own = object.FindComponent<engine::MeshRenderer>();
        return own ? own : object.FindInChildren<engine::MeshRenderer>();
    }

    /// The camera does not avoid trees and poles: right before it they take the view, also beside the hero and in a
    /// scripted shot. What stands beyond the hero stays.
    void SearchAtEye(Vector3 head) {
        struct Limit {
            float distance, share; ///< metres from the eye, and of the picture
        };
        static constexpr std::array Limits{Limit{1.5f, 0.02f}, Limit{3.2f, 0.03f}, Limit{5, 0.16f}};
        constexpr float Reach = Limits.back().distance;
        const Vector3 eye = Sceneling()->Position(), ahead = Sceneling()->Forward();
        std::array<Ref<engine::Collider>, 64> found;
        const int count = engine::Physics::FindInSphere(found, eye + ahead * (Reach / 2), Reach, Nearby);
        const engine::Renderer* last = nullptr;
        for (const auto& collider : std::span(found).first(size_t(count))) {
            if (!IsProp(*collider)) continue;
            const auto object = collider->Owner();
            const auto renderer = RendererOf(*object);
            if (!renderer || renderer.Get() == std::exchange(last, renderer.Get())) continue;
            if (Dot(renderer->WorldBounds().ClosestPoint(eye) - head, ahead) > 0) continue;
            // One that is faded already stays so for longer.
            const float share = std::ranges::find(m_Faded, object, &Faded::object) != m_Faded.end() ? 0.5f : 1;
            if (std::ranges::none_of(Limits, [&](const Limit& limit) {
                    return TakesPicture(*renderer, limit.distance, share * limit.share);
                }))
                continue;
            // The pole of its parasol stands beside his plate.
            if (const auto place = object->FindInParents<RestPlaceInteractiveObject>(); place && place->IsResting())
                continue;
            if (object->FindInParents<IShopItemPreview>()) continue; // a shop shows it from near
            // Without it a bare square of earth would be left in the pavement.
            Fade(object, PropAtEye, PropAtEye).hasTrunk = IsTree(*collider, *renderer);
        }
    }

    /// Far wider than what one walks against.
    static bool IsTree(const engine::Collider& trunk, const engine::Renderer& crown) {
        constexpr float Wider = 4;
        return crown.WorldBounds().Size().x > Wider * trunk.WorldBounds().Size().x;
    }

    /// More than this share of it, 0..1, with its surface within this distance from the eye.
    bool TakesPicture(const engine::MeshRenderer& renderer, float reach, float share) const {
        const auto mesh = renderer.SharedMesh();
        const engine::Bounds bounds = renderer.WorldBounds();
        const Vector3 eye = Sceneling()->Position();
        if (!mesh || Distance(bounds.ClosestPoint(eye), eye) > reach) return false;
        std::array<Vector3, RaysAcross * RaysUp> ends;
        int count = 0, needed = int(share * RaysAcross * RaysUp) + 1;
        for (const Vector3 direction : m_Picture) {
            const engine::Ray ray{eye, direction};
            if (const auto hit = bounds.Hit(ray); hit && *hit < reach) ends[size_t(count++)] = ray.At(reach);
        }
        const Vector3 from = renderer.Sceneling()->PointToLocal(eye);
        for (; count >= needed && needed > 0; --count)
            needed -= IsCut(*mesh, from, renderer.Sceneling()->PointToLocal(ends[size_t(count - 1)]));
        return needed == 0;
    }

    void Search(const PlayerAgent& agent, bool isResting) {
        engine::Sceneling& hero = *agent.Sceneling();
        // Over whoever lies, the others stand with their legs right before the camera.
        const auto& ragdoll = agent.RagdollHelper();
        const bool isLying = ragdoll && ragdoll->Ragdolled() && ragdoll->pelvis;
        const Vector3 eye = Sceneling()->Position(),
                      head = isLying ? ragdoll->pelvis->Position() : hero.Position() + Vector3::Up * HeadHeight;
        const engine::Ray sight{eye, (head - eye).Unit()};
        const float distance = Distance(eye, head);
        constexpr float Margin = 1.5f; // metres
        constexpr float MuchOfIt = 0.1f;
        const auto fade = [&](const Ref<engine::Sceneling>& object, bool isAround = false) -> Faded& {
            const auto renderer = object->FindComponent<engine::Renderer>();
            engine::Bounds near = renderer ? renderer->WorldBounds() : engine::Bounds();
            near.Grow(Margin);
            isAround |= renderer && near.Contains(eye);
            // A crown before a truck would tint a third of the picture.
            if (const auto drawn = renderer.As<engine::MeshRenderer>(); drawn && !isAround && !IsPerson(*object))
                isAround |= TakesPicture(*drawn, FarthestView, MuchOfIt);
            // An opponent's blows have to be seen, but whoever stands right at the camera would cover the picture.
            const bool isOpponent = object.Get() != &hero && object->FindComponent<Agent>() &&
                                    object->Tag() != Tags::Boss &&
                                    Distance(eye, object->Position() + Vector3::Up * HipHeight) > distance / 2;
            if (!IsPerson(*object) && object->Tag() != Tags::Boss)
                return isAround ? Fade(object, PropAtEye, PropAtEye) : Fade(object, m_MaterialWindow->MainColor().a, 1);
            return Fade(object, isAround ? m_MaterialAround : isOpponent ? m_MaterialPerson : m_Material);
        };
        // In a corner his shoulder would fill the picture, and under a car his chest.
        const auto& hips = ragdoll ? ragdoll->pelvis : nullptr;
        const float nearest = std::min(distance, hips ? Distance(eye, hips->Position()) : distance);
        const bool isClose = !isResting && nearest < ClosestView;
        if (isClose && IsOtherShot())
            Fade(&hero, 0, 0);
        else if (isClose && IsHeldBack())
            fade(&hero);
        else if (const auto car = agent.GetVehicle(); car || IsAiming())
            if (const auto hat = TallHatOf(hero)) {
                if (car && MeetsRoof(*hat, *car->Sceneling()))
                    Fade(hat->Sceneling(), 0, 0);
                else if (IsAiming())
                    Fade(hat->Sceneling(), m_Material);
            }
        const auto car = agent.GetVehicle();
        if (car && HidesView(*car)) Fade(car->Sceneling(), m_Material);
        if (distance > FarthestView || Dot(sight.direction, Sceneling()->Forward()) < 0.8f) return; // another shot
        const Vector3 middle = car ? car->Position() + Vector3::Up / 2 : hero.Position() + Vector3::Up * HipHeight;
        const engine::Ray toCar{eye, (middle - eye).Unit()};
        const std::vector<Vector3>& seen = ToBeSeen(agent, eye, head);
        std::array<Ref<engine::Collider>, 64> found;
        static std::vector<Ref<VehicleComponents>> vehicles;
        vehicles.clear();
        for (const auto& collider :
             std::span(found).first(engine::Physics::FindInCapsule(found, eye, head, SearchRadius, Nearby))) {
            const auto object = collider->Owner();
            const bool isPerson = object->Tag() == Tags::Boss || IsPerson(*object);
            if (object.Get() == &hero || (!isPerson && collider->Sight() != engine::Sight::Fades)) continue;
            if (const auto vehicle = object->FindInParents<VehicleComponents>()) {
                if (std::ranges::find(vehicles, vehicle) == vehicles.end()) vehicles.push_back(vehicle);
            } else if (isPerson) {
                const bool isAtEye = IsPersonAtEye(*object, eye, isLying ? 2.0f : 1.4f);
                // The picture is of him.
                if (!isAtEye && CameraAnimationBase::IsAnyPlaying()) continue;
                if (isAtEye || IsPersonBefore(*object, *collider, sight, distance - Clearance) ||
                    (car && IsPersonBefore(*object, *collider, toCar, Distance(eye, middle) - Clearance)))
                    fade(object, isAtEye || IsInside(*collider, eye));
            } else if (const auto drawn = RendererOf(*object); drawn && !isResting && Hides(*drawn, eye, seen)) {
                fade(object).hasTrunk = IsTree(*collider, *drawn);
            }
        }
        if (isResting) return;
        for (const Canopy* canopy : Canopy::All()) {
            const auto drawn = canopy->FindComponent<engine::MeshRenderer>();
            if (!drawn || Distance(drawn->WorldBounds().ClosestPoint(eye), eye) > FarthestView) continue;
            const bool isAtHim =
                Distance(drawn->WorldBounds().ClosestPoint(agent.Position()), agent.Position()) < canopy->Reach();
            if (!isAtHim && !Hides(*drawn, eye, seen)) continue;
            if (TakesPicture(*drawn, FarthestView, MuchOfIt))
                Fade(canopy->Sceneling(), PropAtEye, PropAtEye);
            else
                Fade(canopy->Sceneling(), m_Material);
        }
        if (vehicles.empty()) return;
        // One beside him stays solid.
        const auto vehicleOf = [&](const Ref<engine::Collider>& collider) {
            const auto vehicle = collider->Sceneling()->FindInParents<VehicleComponents>();
            return vehicle && !collider->IsTrigger() && !BelongsTo(agent, *vehicle) ? vehicle
                                                                                    : Ref<VehicleComponents>();
        };
        const auto fadeVehicles = [&](Vector3 middle, float radius) {
            for (const auto& collider :
                 std::span(found).first(engine::Physics::FindInSphere(found, middle, radius, Nearby)))
                if (const auto vehicle = vehicleOf(collider)) FadeVehicle(*vehicle);
        };
        fadeVehicles(eye, NearPlane);
        // The car behind may hide the tail of his own.
        constexpr float Below = 1.2f, Reach = 1.4f; // metres: its bonnet would fill the lower edge of the picture
        if (car) fadeVehicles(eye + Vector3::Down * Below, Reach);
        std::array<engine::RayHit, 16> hits;
        const Vector3 feet = car ? middle : hero.Position() + Vector3::Up * FootHeight;
        for (const Vector3 seen : {head, middle, feet}) {
            const Vector3 line = seen - eye;
            const float length = line.Length() - (car ? 0 : Clearance); // nor the one on which he stands
            const int count = engine::Physics::CastRay(hits, eye, line.Unit(), std::max(length, 0.0f), Nearby);
            for (const engine::RayHit& hit : std::span(hits).first(size_t(count)))
                if (const auto vehicle = vehicleOf(hit.collider)) FadeVehicle(*vehicle);
        }
        for (const auto& vehicle : vehicles)
            if (!BelongsTo(agent, *vehicle) && IsBetweenParts(eye, *vehicle))
                Fade(vehicle->Sceneling(), 0, 0).isVehicle = true;
        // From there it would take the whole picture, cut open. Once it is gone it stays so for a little longer.
        for (Faded& faded : m_Faded) {
            if (!faded.isVehicle || !faded.isOccluding) continue;
            const float reach = faded.around < 1 ? 1.7f : 1.4f; // metres
            for (const auto& collider :
                 std::span(found).first(engine::Physics::FindInSphere(found, eye, reach, Nearby)))
                if (collider->Sceneling()->IsChildOf(faded.object)) faded.wanted = faded.wantedAround = 0;
        }
    }

    /// Such as the cab and the load of a truck.
    static bool IsBetweenParts(Vector3 eye, const VehicleComponents& vehicle) {
        constexpr float Longest = 8; // metres
        const auto meetsIt = [&](Vector3 direction) {
            std::array<engine::RayHit, 16> hits;
            const int count = engine::Physics::CastRay(hits, eye, direction, Longest, Nearby);
            return std::ranges::any_of(std::span(hits).first(size_t(count)), [&](const engine::RayHit& hit) {
                return hit.collider->Sceneling()->IsChildOf(vehicle.Sceneling());
            });
        };
        const Vector3 ahead = vehicle.Sceneling()->Forward();
        return meetsIt(ahead) && meetsIt(-ahead);
    }

    void FadeVehicle(const VehicleComponents& vehicle) {
        Fade(vehicle.Sceneling(), m_MaterialWindow->MainColor().a, 1).isVehicle = true;
    }

    /// Places on his body, or on his vehicle, that nothing may hide.
    static const std::vector<Vector3>& ToBeSeen(const PlayerAgent& agent, Vector3 eye, Vector3 head) {
        const Vector3 hips = agent.Position() + Vector3::Up * HipHeight,
                      aside = Cross(Vector3::Up, head - eye).Unit() * ShoulderWidth;
        static std::vector<Vector3> seen;
        seen = {head, head + aside, head - aside, hips};
        const auto car = agent.GetVehicle();
        if (const auto body = car ? car->FindInChildren<engine::MeshRenderer>() : nullptr) {
            const engine::Bounds box = body->WorldBounds();
            for (const float x : {box.min.x, box.max.x})
                for (const float z : {box.min.z, box.max.z}) seen.emplace_back(x, box.Center().y, z);
        }
        return seen;
    }

    /// Some of its surface lies before one of these places, or a crown stands over the camera.
    static bool Hides(const engine::MeshRenderer& drawn, Vector3 eye, const std::vector<Vector3>& seen) {
        constexpr float Touching = 0.2f; // metres before them: what he leans on does not count
        const auto mesh = drawn.SharedMesh();
        const engine::Bounds bounds = drawn.WorldBounds();
        const Vector3 from = drawn.Sceneling()->PointToLocal(eye);
        if (bounds.Contains(eye)) return true;
        return mesh && std::ranges::any_of(seen, [&](Vector3 place) {
                   const Vector3 line = place - eye, direction = line.Unit();
                   const float length = std::max(line.Length() - Touching, 0.0f);
                   const auto hit = bounds.Hit({eye, direction});
                   return hit && *hit < length &&
                          IsCut(*mesh, from, drawn.Sceneling()->PointToLocal(eye + direction * length));
               });
    }

    /// What he drives, tows, holds or rides as a passenger.
    static bool BelongsTo(const PlayerAgent& hero, const VehicleComponents& vehicle) {
        const auto own = hero.GetVehicle();
        const auto& towing = own ? own->playerTrailerControl : nullptr;
        const auto trailer = towing ? towing->ConnectedTrailer() : nullptr;
        return own.Get() == &vehicle || (trailer && trailer->Sceneling() == vehicle.Sceneling()) ||
               vehicle.FindInParents<PlayerAgent>() || hero.Sceneling()->IsChildOf(vehicle.Sceneling());
    }

    /// Some triangle lies between the two points.
    static bool IsCut(const engine::Mesh& mesh, Vector3 from, Vector3 to) {
        const Vector3 line = to - from;
        for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
            const Vector3 corner = mesh.positions[mesh.indices[i]], a = mesh.positions[mesh.indices[i + 1]] - corner,
                          b = mesh.positions[mesh.indices[i + 2]] - corner, across = Cross(line, b),
                          offset = from - corner;
            const float size = Dot(a, across);
            if (std::abs(size) < 1e-9f) continue;
            const float u = Dot(offset, across) / size;
            if (u < 0 || u > 1) continue; // most of them: the rest is not worked out
            const Vector3 up = Cross(offset, a);
            const float v = Dot(line, up) / size, at = Dot(b, up) / size;
            if (v >= 0 && u + v <= 1 && at >= 0 && at <= 1) return true;
        }
        return false;
    }

    /// The eye is in a giant's body, or in the limbs around it.
    static bool IsInside(const engine::Collider& body, Vector3 eye) {
        constexpr float Limbs = 1; // metres
        if (body.Sceneling()->Tag() != Tags::Boss) return false;
        engine::Bounds giant = body.WorldBounds();
        giant.Grow(Limbs);
        return giant.Contains(eye);
    }

    /// The guests of a casino and those who give quests only make gestures, and are nobody's agents.
    static bool IsPerson(const engine::Sceneling& object) {
        return object.FindComponent<Agent>() || object.FindComponent<engine::Animator>() ||
               object.FindComponent<Sidestepper>();
    }

    /// Whoever passes by there fills the picture, also beside the hero.
    static bool IsPersonAtEye(engine::Sceneling& object, Vector3 eye, float reach) {
        constexpr float Height = 1.8f; // metres
        if (object.Tag() == Tags::Boss || !IsPerson(object)) return false;
        const Vector3 feet = object.Position();
        return Distance(eye, feet + Vector3::Up * engine::Clamp(eye.y - feet.y, 0, Height)) < reach;
    }

    /// A person between the two, or a giant.
    static bool IsPersonBefore(engine::Sceneling& object, const engine::Collider& collider, const engine::Ray& sight,
                               float reach) {
        if (object.Tag() == Tags::Boss) { // the camera does not avoid it, and would look out of its body
            const auto hit = collider.WorldBounds().Hit(sight);
            return IsInside(collider, sight.origin) || (hit && *hit < reach);
        }
        const Vector3 feet = object.Position(); // skinned bounds allow for outstretched arms
        const engine::Bounds body{feet - Vector3{0.3f, 0, 0.3f}, feet + Vector3{0.3f, 1.8f, 0.3f}};
        const auto hit = body.Hit(sight);
        return hit && *hit < reach && object.FindInChildren<engine::Renderer>();
    }

    engine::Held<engine::Material> m_Material;       ///< translucent, with vertex colours
    engine::Held<engine::Material> m_MaterialPerson; ///< denser: his opponent's blows have to be seen
    engine::Held<engine::Material> m_MaterialWindow; ///< what is left in the window around him
    engine::Held<engine::Material> m_MaterialAround; ///< fainter: who stands at the camera would tint the whole picture
    std::vector<Faded> m_Faded;
    std::vector<Materials> m_Spare; ///< of those that are solid again
    static constexpr int RaysAcross = 12, RaysUp = 7;
    std::array<Vector3, RaysAcross * RaysUp> m_Picture; ///< directions through it, at the last search
    float m_UntilSearch = 0;                            ///< seconds
    engine::Vector4 m_Window; ///< an ellipse: its middle and its half axes, 0..1 of the picture
    float m_WindowDepth = 0;  ///< metres from the eye to what it shows
    Vector3 m_LastEye;
};

}

ENGINE_DESCRIBE(App::Canopy) {}
ENGINE_DESCRIBE(App::OccluderFader) {
    ENGINE_FIELD(m_Material);
    ENGINE_FIELD(m_MaterialPerson);
    ENGINE_FIELD(m_MaterialWindow);
    ENGINE_FIELD(m_MaterialAround);
    type.Order(engine::Hook::LateFrame, 1000); // after the cameras have moved
}
