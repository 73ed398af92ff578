/*
 * Shows a crosshair that suits the weapon or vehicle in use, and widens, tints and fades it. The
 * manager reacts to weapon and vehicle messages by choosing a crosshair info and handing it to the
 * view, which applies sprites, sizes and rotation. In the physics step the manager also pushes the
 * view's spring according to the player's movement, and a shot adds its own kick. The view copies
 * the spring's position into the frame size once per frame and moves its alpha towards the target.
 * Both kinds of push read their strength from the current info, so they wait until one has been
 * shown.
 */
#include "frontend/hud/weapons/UI_Crosshair.h"
#include "engine/core/Describe.h"
#include "engine/physics/Body.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/app/scene/SceneBase.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/catalogues/SceneSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/guns/AimingController.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/player/CharacterControl.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/PlayerController.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/heavy/Tank.h"
#include "world/weapons/IWeapon.h"

ENGINE_DESCRIBE(App::UI_Crosshair) {
    ENGINE_FIELD(m_CanvasGroup);
    ENGINE_FIELD(m_RectFrame);
    ENGINE_FIELD(m_LeftImg);
    ENGINE_FIELD(m_RightImg);
    ENGINE_FIELD(m_CenterImg);
    ENGINE_FIELD(m_TopImg);
    ENGINE_FIELD(m_BottomImg);
    ENGINE_FIELD(m_SpringLerpSpeed);
    ENGINE_FIELD(m_AlphaLerpSpeed);
    ENGINE_FIELD(m_EmptySprite);
}
ENGINE_DESCRIBE(App::UI_CrosshairWeaponTypePair) {
    ENGINE_FIELD(Info);
    ENGINE_FIELD(WeaponCategories);
}
ENGINE_DESCRIBE(App::UI_CrosshairManager) {
    ENGINE_FIELD(m_Crosshair);
    ENGINE_FIELD(m_CrosshairsDefinitions);
    ENGINE_FIELD(m_DefaultCrosshair);
    ENGINE_FIELD(m_VehicleTurretsCrosshair);
    ENGINE_FIELD(m_sprintColor);
}

namespace App {

using engine::Ref;

// The top image's colour stands for all five, since ResetColor gives it to each of them. It has to
// be read before the first ChangeColor overwrites it.
void UI_Crosshair::OnObjectCreated() { m_initColor = m_TopImg->GetColor(); }

// Builds the spring on first use, because the manager may push or adjust it before this component
// has had a step of its own. The spring starts from the size the frame has at that moment. Go
// through this accessor, as m_Spring is empty until then.
UI_Spring& UI_Crosshair::Spring() {
    if (!m_Spring) m_Spring.emplace(m_RectFrame->SizeDelta(), m_SpringLerpSpeed);
    return *m_Spring;
}

void UI_Crosshair::UpdateInfo(const UI_CrosshairInfo& info) {
    const auto show = [&](const Ref<engine::Image>& image, const SpriteSetup& setup) {
        // A part without a sprite gets the empty one, so the picture of the previous weapon does
        // not stay behind. Its size is set either way.
        image->SetSprite(setup.Sprite ? setup.Sprite : m_EmptySprite);
        image->Frame()->SetSizeDelta(setup.Size);
    };
    const CrosshairGfxSettings& graphics = info.GraphicsInfo;
    show(m_LeftImg, graphics.LeftSprite);
    show(m_RightImg, graphics.RightSprite);
    show(m_CenterImg, graphics.CenterSprite);
    show(m_TopImg, graphics.TopSprite);
    show(m_BottomImg, graphics.BottomSprite);
    m_RectFrame->Sceneling()->SetLocalRotation(engine::Quaternion::Euler(0, 0, graphics.PivotRotation));
    Spring().Adjust(info.ScaleInfo.ScaleSpringData);
}

void UI_Crosshair::ChangeColor(engine::Color color) {
    for (const auto& image : {m_LeftImg, m_RightImg, m_CenterImg, m_TopImg, m_BottomImg}) image->SetColor(color);
}

void UI_Crosshair::OnFrame(float deltaTime) {
    Spring().FrameStep(deltaTime);
    m_RectFrame->SetSizeDelta(Spring().Position());
    // The fade is linear: at 0.35 alpha per second, going from 0 to 1 takes about 2.9 seconds. It
    // lives in the canvas group, apart from the tint that ChangeColor puts on the images.
    m_CanvasGroup->SetAlpha(engine::MoveTowards(m_CanvasGroup->Alpha(), m_TargetAlpha, m_AlphaLerpSpeed * deltaTime));
}

// Tells whether a vehicle calls for the turret crosshair. A tank needs a minigun or rockets, while
// a mech, helicopter or fire truck counts by itself. A transformer counts unless its type is Car.
static bool IsArmedVehicle(const Ref<VehicleComponents>& vehicle) {
    if (!vehicle) return false;
    const auto& tank = vehicle->tankManager;
    return (tank && (tank->HasMinigun || tank->HasRockets)) || vehicle->mechManager || vehicle->helicopterManager ||
           vehicle->playerFiretruckControl || (vehicle->transformerManager && vehicle->type != VehicleType::Car);
}

static bool IsRunningFast(const PlayerAgent& player) {
    return player.CharacterControl()->WalkingType() == WalkingType::RunFast;
}

void UI_CrosshairManager::OnObjectCreated() {
    m_Director = ServiceLocator::Get<GameplayDirector>();
    // Flattens the definitions into one entry per category, so that ShowWeapon needs a single
    // lookup. This must be done before the first frame, when the first crosshair is chosen.
    for (const UI_CrosshairWeaponTypePair& pair : m_CrosshairsDefinitions)
        for (const WeaponCategory category : pair.WeaponCategories) m_infosDict.Add(category, pair.Info);
    ServiceLocator::SubscribeMessage(MessageID::Player::WeaponChanged, this, &UI_CrosshairManager::OnWeaponChanged);
    ServiceLocator::SubscribeMessage(MessageID::Player::VehicleEnter, this, &UI_CrosshairManager::OnVehicleEnter);
    ServiceLocator::SubscribeMessage(MessageID::Player::VehicleLeave, this, &UI_CrosshairManager::OnVehicleLeave);
}

// The flag records the last request, and OnPhysicsStep compares against it. A state set from
// outside therefore lasts only until a physics step wants the opposite.
void UI_CrosshairManager::EnableCanvas(bool enable) {
    m_Crosshair->EnableCrosshair(enable);
    m_crosshairActivated = enable;
}

void UI_CrosshairManager::ApplyUsePunch() {
    if (m_CurrentCrosshairInfo) m_Crosshair->AddSpringForce(m_CurrentCrosshairInfo->ScaleInfo.ItemUseScaleForce);
}

void UI_CrosshairManager::RefreshPlayersWeaponCrosshair() {
    const auto player = m_Director->Player();
    const Ref<IWeapon> weapon =
        player && player->ShotController() ? player->ShotController()->GetWeapon() : Ref<IWeapon>();
    ShowWeapon(weapon ? weapon->Settings() : Ref<WeaponSettingsItem>());
}

void UI_CrosshairManager::OnWeaponChanged(P, P settings) { ShowWeapon(settings.As<WeaponSettingsItem>()); }

// An unarmed vehicle leaves the chosen info as it is; whether the crosshair is visible at all is
// settled in OnPhysicsStep.
void UI_CrosshairManager::OnVehicleEnter(P, P vehicle) {
    if (IsArmedVehicle(vehicle.As<VehicleComponents>())) Show(m_VehicleTurretsCrosshair);
}

// The weapon's own crosshair comes first, then the one of its category, then the default. Without
// a weapon the lookup uses Unknown, so a definition listing that category would serve empty hands.
void UI_CrosshairManager::ShowWeapon(const Ref<WeaponSettingsItem>& settings) {
    if (settings && settings->CustomCrosshair()) return Show(settings->CustomCrosshair());
    const auto* info = m_infosDict.Find(settings ? settings->WeaponCategory() : WeaponCategory::Unknown);
    Show(info ? *info : m_DefaultCrosshair);
}

// The info must not be empty, because it is dereferenced here and again when the spring is pushed.
void UI_CrosshairManager::Show(const engine::Held<UI_CrosshairInfo>& info) {
    m_CurrentCrosshairInfo = info;
    m_Crosshair->UpdateInfo(*info);
}

// Needs a current info, which the caller checks. For example, a RunScale of 2 gives 3 when running
// fast, and an AimScaleMultiplier of 0.5 brings that down to 1.5 before ScaleMultiplier is
// applied.
engine::Vector2 UI_CrosshairManager::GetStateScale(const PlayerAgent& player) const {
    const CrosshairScaleSettings& scales = m_CurrentCrosshairInfo->ScaleInfo;
    const bool isFast = IsRunningFast(player);
    // The limit is on the squared speed, so movement starts at about 0.45. Below a fast run the
    // player must also be steering, which keeps a body that is merely pushed at the idle scale.
    const bool isMoving = player.Rigidbody()->Velocity().LengthSquared() > 0.2f &&
                          (isFast || player.PlayerController()->MoveVector().Length() > 0);
    float scale = !isMoving ? scales.IdleScale : isFast ? scales.RunScale * 1.5f : scales.RunScale;
    if (player.PlayerAnimatorHandler()->AirborneState().Running()) scale *= scales.AirborneMultiplier;
    if (player.AimingController() && player.AimingController()->IsAiming()) scale *= scales.AimScaleMultiplier;
    return engine::Vector2{scale, scale} * scales.ScaleMultiplier;
}

void UI_CrosshairManager::OnPhysicsStep(float) {
    const auto player = m_Director->Player();
    if (!player) return;
    if (m_CurrentCrosshairInfo) m_Crosshair->AddSpringForce(GetStateScale(*player));
    const Ref<IWeapon> weapon = player->ShotController() ? player->ShotController()->GetWeapon() : Ref<IWeapon>();
    // The exchange stores the new weapon and yields the previous one, so the shot handler is
    // registered on a change of weapon and not in every step.
    if (weapon != std::exchange(m_Weapon, weapon) && weapon)
        weapon->RegisterOnShot({this, &UI_CrosshairManager::ApplyUsePunch});

    const auto isRunning = [](const auto& controller) { return controller && controller->Running(); };
    const auto scene = m_Director->Scene();
    const bool isGame = scene && scene->Settings() && scene->Settings()->SceneType() == SceneType::Game;
    const bool isWanted =
        isGame && (isRunning(player->ShotController()) || isRunning(player->MeleeWeaponController()) ||
                   IsArmedVehicle(player->GetVehicle()));
    // A ragdolled player delays showing but not hiding. The flag stays unchanged meanwhile, so the
    // next step tries again.
    if (isWanted != m_crosshairActivated && !(isWanted && player->RagdollHelper()->Ragdolled())) EnableCanvas(isWanted);

    const bool isSprinting = IsRunningFast(*player);
    // From here on the code runs only when sprinting starts or stops. Work needed in every step
    // belongs above this line.
    if (std::exchange(m_wasSprinting, isSprinting) == isSprinting) return;
    if (isSprinting)
        m_Crosshair->ChangeColor(m_sprintColor);
    else
        m_Crosshair->ResetColor();
}

}
