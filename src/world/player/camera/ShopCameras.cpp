/*
 * Places the cameras of the menu, the shops, lockpicking and loot. Most take a starting pose when
 * activated; those that glide then move a limited step each update towards a target which other
 * code may change at any time. The clothes camera also turns the hero and, in the menu scene,
 * borrows the sun's angle, so its deactivation must run to give that back.
 */
#include "world/player/camera/ShopCameras.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/records/ClothesKind.h"
#include "foundation/settings/IGameConfig.h"
#include "foundation/settings/catalogues/SceneSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/clothes/DressStand.h"
#include "world/player/camera/ICarousel.h"
#include "world/rendering/voxel/DirectionalLightBaked.h"

ENGINE_DESCRIBE(App::MainMenuCamera) { ENGINE_FIELD(m_FarClipPlane); }
ENGINE_DESCRIBE(App::ClothesShopCamera) {
    ENGINE_FIELD(m_FarClipPlane);
    ENGINE_FIELD(m_DirectionLightRotation_Y);
    ENGINE_FIELD(speed);
    ENGINE_FIELD(rotationSpeed);
}
ENGINE_DESCRIBE(App::GunShopCamera) {
    ENGINE_FIELD(speed);
    ENGINE_FIELD(rotationSpeed);
    ENGINE_FIELD(initPosition);
    ENGINE_FIELD(m_Lamp);
}
ENGINE_DESCRIBE(App::DogShopCamera) { ENGINE_FIELD(initPosition); }
ENGINE_DESCRIBE(App::HairDressingSaloonCamera) { ENGINE_FIELD(speed); }
ENGINE_DESCRIBE(App::LockpickingCamera) {}
ENGINE_DESCRIBE(App::LootCamera) {
    ENGINE_FIELD(startPosition);
    ENGINE_FIELD(speed);
}

namespace App {

using engine::Quaternion, engine::Ref, engine::Vector3;

namespace {

// An empty point leaves the camera where it is.
void TakePose(const Ref<engine::Sceneling>& camera, const Ref<engine::Sceneling>& point) {
    if (point) camera->SetPose(point->Position(), point->Rotation());
}

// Position and rotation have separate limits and may arrive at different times. At speed 5 and
// rotationSpeed 100, a frame of 0.02 s allows 0.1 metres and 2 degrees.
void Approach(const Ref<engine::Sceneling>& camera, Vector3 position, Quaternion rotation, float step, float degrees) {
    camera->SetPose(engine::MoveTowards(camera->Position(), position, step),
                    engine::RotateTowards(camera->Rotation(), rotation, degrees));
}

/// The direction moves as a point does, by the same step.
void Approach(const Ref<engine::Sceneling>& camera, Vector3 position, Vector3 forward, float step) {
    const Vector3 view = camera->Forward();
    camera->SetPosition(engine::MoveTowards(camera->Position(), position, step));
    if (view != forward) camera->SetForward(engine::MoveTowards(view, forward, step));
}

// A kind in neither this list nor ShowsBack gets the whole-body view from the front.
bool ShowsHead(ClothesKind kind) {
    using enum ClothesKind;
    constexpr std::array kinds{Hat, Glasses, Mask, Face, Hair, Beard, TattooFace, TattooArm};
    return std::ranges::find(kinds, kind) != kinds.end();
}
// These kinds keep the whole-body camera point; it is the hero who turns round.
bool ShowsBack(ClothesKind kind) { return kind == ClothesKind::TattooBack || kind == ClothesKind::Backpack; }

}

void MainMenuCamera::OnActivate() { m_FarView.Begin(FindComponent<engine::Camera>(), m_FarClipPlane); }

// Only stores the choice: the next OnUpdate turns the hero at once and lets the camera glide to
// the new point.
void ClothesShopCamera::SetClothesKind(ClothesKind kind, const Ref<PlayerAgent>& hero) {
    clothesKind = kind;
    player = hero;
}

// Reads DressStand unchecked, so callers test it first. The result may itself be empty.
Ref<engine::Sceneling> ClothesShopCamera::Point() const {
    return ShowsHead(clothesKind) ? DressStand->headCameraPosition : DressStand->wholeBodyCameraPosition;
}

void ClothesShopCamera::TurnPlayer() {
    if (player)
        player->Sceneling()->SetForward(DressStand->Sceneling()->Forward() * (ShowsBack(clothesKind) ? -1.f : 1.f));
}

void ClothesShopCamera::OnActivate() {
    // Without a stand there is no pose to take, and the far view and the light stay untouched as
    // well.
    if (!DressStand) return;
    TakePose(Sceneling(), Point());
    TurnPlayer();
    const SceneSettingItem* scene = gameplayDirector->Scene() ? gameplayDirector->Scene()->Settings() : nullptr;
    // Elsewhere than in the menu scene, the clip plane and the light are left alone.
    if (!scene || scene->ID() != gameplayDirector->GameConfig()->MenuSceneID()) return;
    m_FarView.Begin(FindComponent<engine::Camera>(), m_FarClipPlane);
    const auto light = ServiceLocator::Get<DirectionalLightBaked>(false);
    // A light already held is not read again: its turned angle would be stored as the default, and
    // the true one lost.
    if (m_Light || !light || light->Sceneling()->Name() != "Directional Light") return;
    m_Light = light->Sceneling();
    const Vector3 angles = m_Light->LocalEulerAngles();
    // With the sun at 50 and the field at 200, 50 is kept here, 200 is shown, and OnDeactivate
    // puts 50 back.
    m_DefaultDirectionLightRotation_Y = angles.y;
    m_Light->SetLocalEulerAngles({angles.x, m_DirectionLightRotation_Y, angles.z});
}

void ClothesShopCamera::OnUpdate(float) {
    if (!DressStand) return;
    // Repeated each frame so that a new kind or hero takes effect without another activation.
    TurnPlayer();
    // Unscaled time keeps the glide going while game time is slowed or stopped.
    const float delta = engine::Time::UnscaledDelta();
    if (const auto point = Point())
        Approach(Sceneling(), point->Position(), point->Rotation(), speed * delta, rotationSpeed * delta);
}

void ClothesShopCamera::OnDeactivate() {
    m_FarView.End();
    if (!m_Light) return;
    // The angles are read afresh, so only Y is put back and changes made to X or Z meanwhile
    // survive.
    const Vector3 angles = m_Light->LocalEulerAngles();
    m_Light->SetLocalEulerAngles({angles.x, m_DefaultDirectionLightRotation_Y, angles.z});
    // Letting go allows the next activation to look up the light and store its angle anew.
    m_Light = {};
}

void GunShopCamera::OnActivate() {
    TakePose(Sceneling(), initPosition);
    if (m_Lamp) m_Lamp->SetActive(true);
}

void GunShopCamera::OnDeactivate() {
    if (m_Lamp) m_Lamp->SetActive(false);
}

void GunShopCamera::OnUpdate(float) {
    const float delta = engine::Time::UnscaledDelta();
    // With no carousel the camera rests at the pose taken on activation.
    if (sliderControl)
        Approach(Sceneling(), sliderControl->GetTargetCameraPosition(), sliderControl->GetTargetCameraRotation(),
                 speed * delta, rotationSpeed * delta);
}

void DogShopCamera::OnActivate() { TakePose(Sceneling(), initPosition); }
void LockpickingCamera::OnActivate() { TakePose(Sceneling(), CameraPosition); }

void HairDressingSaloonCamera::SetCamera(Vector3 position, Vector3 direction) {
    targetPosition = position;
    targetRotation = direction;
}

void HairDressingSaloonCamera::OnUpdate(float deltaTime) {
    Approach(Sceneling(), targetPosition, targetRotation, speed * deltaTime);
}

void LootCamera::OnInitialize() {
    // Read before SetFov can change it, as this is the angle OnActivate restores.
    if (const auto camera = ServiceLocator::GetCamera()) originalFOV = camera->FieldOfView();
}

void LootCamera::OnActivate() {
    if (!startPosition) return;
    TakePose(Sceneling(), startPosition);
    // The angle is written only if SetFov has changed it, and only when there is a start position.
    if (const auto camera = ServiceLocator::GetCamera(); camera && isChangedFOV) camera->SetFieldOfView(originalFOV);
}

void LootCamera::OnUpdate(float deltaTime) {
    if (position) Approach(Sceneling(), position->Position(), position->Forward(), speed * deltaTime);
}

void LootCamera::SetFov(float angle) {
    const auto camera = ServiceLocator::GetCamera();
    // The camera is tested first, so a call that finds none does not use up the single change.
    if (!camera || std::exchange(isChangedFOV, true)) return;
    camera->SetFieldOfView(angle);
}

}
