/*
 * Fills billboards with pictures from the advert service and passes taps back to it. A placement
 * asks for a place when the viewer comes near and gives it up when the viewer is far away or the
 * placement is disabled. The service answers through events that all placements share, so each one
 * picks out its own place by name and raises an event of its own, on which the billboard swaps
 * between advert and fallback. None of this starts until the service is initialized, which happens
 * once, with the viewing camera set beforehand. Static fields carry the viewer, the pause and the
 * turn of the tap handlers between objects.
 */
#include "world/props/Billboards.h"
#include "engine/assets/Assets.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/input/Input.h"
#include "engine/loop/Time.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/platform/Platform.h"
#include "engine/render/Camera.h"
#include "engine/render/LodGroup.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/Blueprint.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "foundation/app/Layers.h"
#include "foundation/app/Tags.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/gameplay/GameplayObject.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/SceneObject.h"
#include "foundation/gui/SceneHelper.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/services/ads/SetChannelOstrel.h"
#include "world/interaction/ScenelingActivators.h"
#include <fstream>

namespace App {

using engine::BillboardAdverts, engine::Ref, engine::Vector3;

// Parts are optional, so a billboard built without one simply skips it.
static void ShowBillboardPart(const Ref<engine::Sceneling>& part, bool isShown) {
    if (part) part->SetActive(isShown);
}

/// The service fills only a few places at a time, so they go to those that can be seen.
void AdvertPlacement::OnFrame(float deltaTime) {
    // The gap between the two distances stops a placement from asking and releasing in turn at the
    // border. At 130 m, one that holds a place keeps it and one without does not ask.
    constexpr float CheckInterval = 0.5f, RequestDistance = 120, ReleaseDistance = 160; // seconds, metres
    if ((m_UntilCheck -= deltaTime) > 0) return;
    m_UntilCheck = CheckInterval;
    const auto camera = Viewer ? Viewer : engine::Camera::Main();
    // A pause skips the release check too, so places already held are kept until it ends.
    if (IsPaused || !camera || !BillboardAdverts::IsInitialized()) return;
    const float distance = Distance(camera->Sceneling()->Position(), Sceneling()->Position());
    if (m_Place.empty() && distance < RequestDistance) Request();
    if (!m_Place.empty() && distance > ReleaseDistance) Release();
}

void AdvertPlacement::OnObjectDisabled() {
    Release();
    if (Sceneling()->IsActive()) ChannelEmpty.Raise(); // the billboard stays, so it needs its posters back
}

void AdvertPlacement::Request() {
    const auto channels = ServiceLocator::Get<SetChannelOstrel>(false);
    // The object's id keeps two placements on one channel apart. Without the channel service the
    // name is only a slash and the id, which is still not empty, as it must be to count as asked
    // for.
    m_Place = engine::Format("{0}/{1}", channels ? channels->ChannelName(m_IsShrunkToFit) : "", Sceneling()->Id());
    // Both handlers are in place before the request, so even an answer given during the call is
    // heard.
    BillboardAdverts::Loaded().Add(this, &AdvertPlacement::Show);
    BillboardAdverts::Empty().Add(this, [this](const std::string& place) {
        if (place == m_Place) ChannelEmpty.Raise();
    });
    BillboardAdverts::Request(m_Place);
}

void AdvertPlacement::Release() {
    // The handlers go first, so no late answer reaches a placement that has let go. Emptying the
    // name lets a later check ask again. The renderer is not touched and keeps its last picture.
    BillboardAdverts::Loaded().RemoveAll(this);
    BillboardAdverts::Empty().RemoveAll(this);
    BillboardAdverts::Release(std::exchange(m_Place, {}));
}

void AdvertPlacement::Show(const BillboardAdverts::Content& content) {
    // Answers for other placements arrive here as well.
    if (content.place != m_Place) return;
    std::ifstream file(content.picture, std::ios::binary);
    const std::string bytes(std::istreambuf_iterator<char>(file), {});
    const engine::Picture picture = engine::Picture::Decode(std::as_bytes(std::span(bytes)));
    FindComponent<engine::Renderer>()->Values().SetTexture("_MainTex", engine::Texture::From(m_Place, picture));
    // Raised after the texture is set, so a listener that turns the renderer on shows the new
    // picture.
    PlaybackStarted.Raise();
}

void AdvertPlacement::Interact() const {
    // The service gets a random point that stays a fifth of the surface away from each edge, not
    // the point that was tapped.
    BillboardAdverts::Interact(m_Place, {engine::Random::Range(0.2f, 0.8f), engine::Random::Range(0.2f, 0.8f)});
}

void QuimmetInit::OnInitialize() {
    // The content is ignored: a picture for any placement sets the flag and switches the triggers
    // on.
    BillboardAdverts::Loaded().Add(this, [this](const BillboardAdverts::Content&) {
        QuimmetOnPlacementLoaded = true;
        for (const auto& trigger : videoTriggers) trigger->SetEnabled(true);
    });
    // Either answer stops the tap handlers, which read this flag every frame, until the next
    // picture loads. The video triggers stay on.
    for (auto* event : {&BillboardAdverts::Failed(), &BillboardAdverts::Empty()})
        event->Add(this, [](const std::string&) { QuimmetOnPlacementLoaded = false; });
}

void QuimmetInit::OnDeinitialize() {
    // The handlers hold this object, and the service's events do not belong to it, so they must go
    // before it does.
    BillboardAdverts::Loaded().RemoveAll(this);
    BillboardAdverts::Failed().RemoveAll(this);
    BillboardAdverts::Empty().RemoveAll(this);
}

Ref<engine::Camera> QuimmetInit::Camera() const {
    const auto camera = m_GameplayDirector ? m_GameplayDirector->Camera() : nullptr;
    return camera ? camera : engine::Camera::Main();
}

void QuimmetInit::OnRun() {
    // Where the service is started elsewhere or runs already, only the camera is left to hand
    // over.
    if (menu || IsReady()) return OnGamePhaseChange(Camera());
    if (!m_GameplayDirector) return engine::Log::Error("QuimmetInit.OnRun() GameplayDirector == null");
    Init(*m_GameplayDirector->Saves());
}

void QuimmetInit::Init(const SaveEntities& saves) {
    const auto camera = Camera();
    // A missing camera does not stop the start, because placements without a viewer look up the
    // main camera at each check.
    if (!camera) engine::Log::Error("Camera == null");
    OnGamePhaseChange(camera);
    // Later calls only renew the viewer; the limits stay those of the first start, even if the
    // quality has changed since.
    if (BillboardAdverts::IsInitialized()) return;
    BillboardAdverts::Initialize({});
    constexpr std::pair<int, int> Limits[] = {{4, 2}, {8, 3}, {12, 4}, {15, 5}}; // contents and requests
    // Out of range values take the nearest row: quality 2 gives 12 contents and 4 requests, and 7
    // counts as 3, giving 15 and 5.
    const auto [contents, requests] = Limits[std::clamp<int>(saves.settingsSave.graphicQuality, 0, 3)];
    BillboardAdverts::SetLimits(contents, requests);
}

/// A billboard that leads to the store page of an app.
class OpenAppButton final : public engine::Component {
    ENGINE_TYPE(OpenAppButton)
public:
    void clickInterable() const { engine::Platform::OpenLink(m_StoreLink + appID); }

private:
    std::string appID;
    std::string m_StoreLink; ///< the id is appended
};

/// Passes taps on to billboards. One handler acts at a time: the one shown last, otherwise the main one.
class QuimmetCustomInteraction final : public SceneObject {
    ENGINE_TYPE(QuimmetCustomInteraction)
private:
    int GetOrder() const override { return InitOrder::GUI; }
    bool IsMain() const { return Sceneling()->Tag() == engine::Name("gui"); }
    void OnObjectEnabled() override {
        if (!mainCamera) mainCamera = engine::Camera::Main();
        // Writing its own index claims the turn, because each handler compares the shared value
        // with its index every frame. Disabling puts back 0, the default index, which the main
        // handler needs to keep.
        if (!IsMain()) CustomInteractionIndex = index;
    }
    void OnObjectDisabled() override {
        if (!IsMain()) CustomInteractionIndex = 0;
    }
    void OnLateFrame(float) override {
        if (index != CustomInteractionIndex || !isInitialized || !QuimmetInit::QuimmetOnPlacementLoaded) return;
        if (!mainCamera || !mainCamera->IsActiveAndEnabled()) return;
        const engine::Pointer& pointer = engine::Input::Pointer();
        // The press goes first, so a tap that starts and ends within one frame still has its start
        // recorded when the release is judged.
        if (pointer.wentDown) Press(pointer.position);
        if (pointer.wentUp) Release(pointer.position);
    }
    void Press(engine::Vector2 point) {
        // Forgetting the old targets first means that each early return below leaves nothing for
        // the release to act on.
        placement = {};
        openAppButton = {};
        startTime = engine::Time::Now();
        m_PressedAt = point;
        engine::List<engine::PointerHit> elements;
        engine::EventSystem::FindHits(point, elements);
        // Colliders answer too.
        elements.RemoveAll([](const auto& hit) { return !engine::RectTransform::Of(hit.object); });
        // An advert in the interface answers on the press itself, without the limits on time and
        // movement that the release applies to those in the world.
        for (const engine::PointerHit& element : elements)
            if (const auto shown = element.object->FindComponent<AdvertPlacement>();
                shown && shown->HasClickInteraction())
                return shown->Interact();
        // The pad lets a tap through only when nothing else lies under the finger. With a button
        // over it there are two elements, and the tap belongs to the interface.
        const bool isOnPad = screenPad && elements.Count() == 1 && elements.First().object == screenPad->Sceneling();
        if (NO3dAds || (!elements.IsEmpty() && !isOnPad)) return;
        const engine::Ray ray = mainCamera->ScreenRay(point);
        constexpr engine::LayerMask layers = LayerMasks::Of({Layers::InGameAds, Layers::Climbable, Layers::UI});
        const engine::RayHit hit =
            engine::Physics::CastRay(ray.origin, ray.direction, maxDistCamera, {.layers = layers});
        if (!hit) return;
        // The collider may carry either component, both or neither; the release tests each one
        // separately.
        placement = hit.collider->FindComponent<AdvertPlacement>();
        openAppButton = hit.collider->FindComponent<OpenAppButton>();
        distance = (hit.point - mainCamera->Sceneling()->Position()).Length();
    }
    void Release(engine::Vector2 point) {
        // Each axis is judged by itself: with a limit of 50, a move of 40 by 40 is still a tap,
        // but 50 along one axis is not.
        const engine::Vector2 moved = point - m_PressedAt;
        if (engine::Time::Now() - startTime > maxDelay || std::abs(moved.x) >= maxDist || std::abs(moved.y) >= maxDist)
            return;
        // Reach grows with the mean of width and height. A 4 by 2 board has a mean of 3, so an
        // advert answers within 45 m at 15 sizes. A store button of that size would reach 4500 m,
        // so there the length of the ray is the real limit.
        const auto isNear = [this](const engine::Component& target, float sizes) {
            const Vector3 size = target.Sceneling()->Scale();
            return distance < (size.x + size.y) / 2 * sizes;
        };
        if (placement && placement->HasClickInteraction() && isNear(*placement, 15)) placement->Interact();
        if (openAppButton && isNear(*openAppButton, 1500)) openAppButton->clickInterable();
        placement = {};
        openAppButton = {};
    }

    static inline int CustomInteractionIndex = 0;
    float maxDist = 50;        ///< pixels that a tap may move
    float maxDistCamera = 400; ///< metres
    float maxDelay = 0.3f;     ///< seconds that a tap may last
    Ref<engine::Camera> mainCamera;
    Ref<engine::Image> screenPad; ///< taps go through it
    bool NO3dAds = false;
    int index = 0;

    double startTime = 0;
    engine::Vector2 m_PressedAt;
    // Measured at the press and not renewed at the release; it means something only while one of
    // the two targets below is set.
    float distance = 0;
    Ref<AdvertPlacement> placement;
    Ref<OpenAppButton> openAppButton;
};

void CreateNativeAds::OnInitialize() {
    // The memory limit holds for game scenes only. Returning here leaves the list empty, so
    // deinitialization has nothing to undo.
    if (SceneHelper::GetActiveSceneType() == SceneType::Game && engine::Platform::SystemMemory() < 2100) return;
    for (const auto& [blueprint, point] :
         {std::pair(QuimmetBlueprint, SpawnpointQuimmet), {OstrelBlueprint, SpawnpointOstrel}}) {
        if (!blueprint) continue;
        // The instance becomes a child of this object and takes over the point's local pose
        // unchanged, so the point's parent has to share this object's frame. Without a point it
        // sits at this object's origin.
        m_Instances.Add(blueprint->Instantiate(Sceneling()))
            ->SetLocalPose(point ? point->LocalPosition() : Vector3(),
                           point ? point->LocalRotation() : engine::Quaternion(), Vector3::One);
    }
    // Comes after the loop, so that whatever runs on activation finds both billboards already in
    // position.
    DirectorRegistration::ActivateAll(*gameplayDirector, m_Instances);
}

void CreateNativeAds::OnDeinitialize() {
    // The list is emptied before the first call, and an instance that is already gone is skipped.
    for (const auto& instance : std::exchange(m_Instances, {}))
        if (instance) DirectorRegistration::Unregister(*gameplayDirector, instance);
}

/// Fits a billboard to its advert, and shows its fallback while there is none.
class DResizeOstrel final : public GameplayObject {
    ENGINE_TYPE(DResizeOstrel)
private:
    void OnInitialize() override {
        ostrelAd = ostrelAdPlacement->FindComponent<AdvertPlacement>();
        ostrelAd->PlaybackStarted.Add(this, &DResizeOstrel::OnPlaybackStarted);
        ostrelAd->ChannelEmpty.Add(this, &DResizeOstrel::OnChannelEmpty);
        if (disablingLOD && m_LOD) m_LOD->SetEnabled(false);
        FitScreen();
        // Begins as if the service had nothing to offer. If the advert's renderer is off already,
        // the parts stay as they were set up.
        OnChannelEmpty();
    }
    void OnDeinitialize() override {
        if (!ostrelAd) return;
        ostrelAd->PlaybackStarted.RemoveAll(this);
        ostrelAd->ChannelEmpty.RemoveAll(this);
    }
    /// False when it was so already.
    bool ShowAdvert(bool isShown) {
        // The renderer's own switch serves as the record of which state the billboard is in. The
        // collider follows it, so that the tap ray cannot hit a hidden advert.
        const auto renderer = ostrelAd->FindComponent<engine::Renderer>();
        if (renderer->IsEnabled() == isShown) return false;
        renderer->SetEnabled(isShown);
        if (const auto collider = ostrelAd->FindComponent<engine::Collider>()) collider->SetEnabled(isShown);
        return true;
    }
    void OnChannelEmpty() {
        if (!ShowAdvert(false)) return;
        ShowBillboardPart(screenObject, !disablingEmptyBillboards && !Billboard_lod);
        ShowBillboardPart(fallBackLOD1, !disablingEmptyBillboards);
        if (frameHolderBool) ShowBillboardPart(frameHolder, !disablingEmptyBillboards);
        // The group stays off while the fallback is up and comes back with the next advert, unless
        // disablingLOD is set.
        if (!disablingEmptyBillboards && m_LOD) m_LOD->SetEnabled(false);
    }
    void OnPlaybackStarted() {
        if (ShowAdvert(true)) {
            ShowBillboardPart(screenObject, true);
            ShowBillboardPart(fallBackLOD1, !disablingLOD);
            if (frameHolderBool) ShowBillboardPart(frameHolder, true);
            if (!disablingLOD && m_LOD) m_LOD->SetEnabled(true);
        }
        // Reached for every advert, not just the first after a fallback, because the size may need
        // fitting again.
        if (!Shrink2FitBanner) return;
        if (dynamicResizeBanner) ResizeAdvert();
        FitScreen();
    }
    void ResizeAdvert() {
        const Vector3 size = ostrelAdPlacement->LocalScale();
        // Whole tenths make ratios comparable: 6.4 by 1 gives 64, the strip, and a square gives
        // 10.
        const long tenths = std::lrint(size.x / size.y * 10);
        // Stored even when the size is then left alone, so 10, 30, 10 contains no repeat.
        const bool isRepeated = std::exchange(m_LastTenths, tenths) == tenths;
        const bool isStrip = tenths == 64;
        if (isStrip ? isRepeated : tenths < 5 || tenths > 12) return; // a strip would grow with every advert
        // With multiply at 1.8, a strip grows 1.8 times, a square 1.35 times and a 0.6 by 1
        // picture 1.53 times. Both sides grow alike, so the ratio survives, and a repeated one
        // takes lastbannerscale instead of growing again.
        const float factor = multiply * (isStrip ? 1 : tenths >= 8 ? 0.75f : 0.85f);
        ostrelAdPlacement->SetLocalScale(isRepeated ? lastbannerscale
                                                    : Vector3{size.x * factor, size.y * factor, size.z});
    }
    void FitScreen() {
        // Reads the size after any resizing, so it has to run last. The offset is added, not
        // multiplied: a width of 1.35 gives a screen of 1.39.
        const Vector3 size = ostrelAdPlacement->LocalScale();
        screenObject->SetLocalScale(
            {size.x + screenObjectOffset, size.y + screenObjectOffset, screenObject->LocalScale().z});
    }

    bool dynamicResizeBanner = false, Shrink2FitBanner = false, frameHolderBool = false;
    bool disablingLOD = false, disablingEmptyBillboards = false;
    Ref<engine::Sceneling> ostrelAdPlacement, screenObject, fallBackLOD1, Billboard_lod, frameHolder;
    Ref<engine::LodGroup> m_LOD;
    float multiply = 1.8f, screenObjectOffset = 0.04f;
    Vector3 lastbannerscale = Vector3::One;

    Ref<AdvertPlacement> ostrelAd;
    long m_LastTenths = 0; ///< width by height of the last advert
};

}

// The place name and the countdown are running state and are left out.
ENGINE_DESCRIBE(App::AdvertPlacement) {
    ENGINE_FIELD(m_HasClickInteraction);
    ENGINE_FIELD(m_IsShrunkToFit);
}
ENGINE_DESCRIBE(App::QuimmetInit) {
    ENGINE_FIELD(videoTriggers);
    ENGINE_FIELD(menu);
}
ENGINE_DESCRIBE(App::OpenAppButton) {
    ENGINE_FIELD(appID);
    ENGINE_FIELD(m_StoreLink);
}
ENGINE_DESCRIBE(App::QuimmetCustomInteraction) {
    ENGINE_FIELD(maxDist);
    ENGINE_FIELD(maxDistCamera);
    ENGINE_FIELD(maxDelay);
    ENGINE_FIELD(mainCamera);
    ENGINE_FIELD(screenPad);
    ENGINE_FIELD(NO3dAds);
    ENGINE_FIELD(index);
}
ENGINE_DESCRIBE(App::CreateNativeAds) {
    ENGINE_FIELD(QuimmetBlueprint);
    ENGINE_FIELD(OstrelBlueprint);
    ENGINE_FIELD(SpawnpointQuimmet);
    ENGINE_FIELD(SpawnpointOstrel);
}
// The placement component is not listed because initialization finds it on ostrelAdPlacement.
ENGINE_DESCRIBE(App::DResizeOstrel) {
    ENGINE_FIELD(dynamicResizeBanner);
    ENGINE_FIELD(Shrink2FitBanner);
    ENGINE_FIELD(frameHolderBool);
    ENGINE_FIELD(disablingLOD);
    ENGINE_FIELD(disablingEmptyBillboards);
    ENGINE_FIELD(ostrelAdPlacement);
    ENGINE_FIELD(screenObject);
    ENGINE_FIELD(fallBackLOD1);
    ENGINE_FIELD(Billboard_lod);
    ENGINE_FIELD(frameHolder);
    ENGINE_FIELD(m_LOD);
    ENGINE_FIELD(multiply);
    ENGINE_FIELD(screenObjectOffset);
    ENGINE_FIELD(lastbannerscale);
}
