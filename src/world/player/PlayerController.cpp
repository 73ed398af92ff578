/*
 * Turns the player's input into what the hero does. Each frame OnUpdate gathers buttons and stick
 * into Wishes, starts or stops modes such as climbing, flying or the rope, and hands the wishes to
 * their controllers; each physics step OnPhysicsStep reads the stick again and moves and turns the
 * body. The two share jump, which a frame sets and a step uses up, the aiming flag and
 * cameraForward. Drivers, navigator, ragdoll and messages call back into handlers that end
 * whatever cannot go on together, and OnDeinitialize undoes those subscriptions.
 */
#include "world/player/PlayerController.h"
#include "engine/core/Describe.h"
#include "engine/loop/Time.h"
#include "engine/physics/Body.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "foundation/app/Layers.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/app/messaging/MessageID.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/input/InputActions.h"
#include "foundation/input/hints/InputHelperManager.h"
#include "foundation/records/GunType.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/abilities/AbilityManager.h"
#include "world/abilities/LaserEyesController.h"
#include "world/abilities/exoskeletons/ExoskeletonController.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Health.h"
#include "world/characters/ragdoll/RagdollHelper.h"
#include "world/combat/guns/GrenadeThrowController.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/guns/WeaponInventory.h"
#include "world/combat/melee/AdvancedFightController.h"
#include "world/combat/melee/HitHandler.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/player/CharacterControl.h"
#include "world/player/CharacterModesHandler.h"
#include "world/player/CharacterRotator.h"
#include "world/player/ClimbController.h"
#include "world/player/FlyController.h"
#include "world/player/GlideController.h"
#include "world/player/PlayerAnimatorHandler.h"
#include "world/player/PlayerNavigator.h"
#include "world/player/RopeController.h"
#include "world/player/SwimController.h"
#include "world/player/camera/CameraManager.h"
#include "world/player/camera/VistorCamera.h"
#include "world/player/camera/VistorInputSource.h"
#include "world/vehicles/Drivers.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/VehicleHandleSensor.h"
#include "world/vehicles/drivers/AircraftDrivers.h"
#include "world/weapons/IWeapon.h"
#include "world/weapons/WeaponBase.h"

ENGINE_DESCRIBE(App::PlayerController) {
    ENGINE_FIELD(controlled);
    ENGINE_FIELD(stationaryPhysicMat);
    ENGINE_FIELD(motionPhysicMat);
    ENGINE_FIELD(aimingSensitivity);
    ENGINE_FIELD(laserEyesController);
}

namespace App {

using engine::Ref;
using engine::Vector2;
using engine::Vector3;
using Mode = CharacterMode;

// These masks are tested through IsIn and say from which modes an action may start or is refused.
// An action's own mode is left out of its mask: RopesFrom has Fly but not Rope, FliesFrom has Rope
// but not Fly.
constexpr Mode Exoskeletons = Mode::ExoskeletonTentacles | Mode::ExoskeletonRoboHands;
constexpr Mode ThrowsGrenadesIn =
    Mode::Default | Mode::AdvancedFight | Mode::Gun | Mode::Fly | Mode::Glider | Mode::Swim | Exoskeletons;
constexpr Mode GlidesFrom = Mode::Default | Mode::AdvancedFight | Mode::Gun | Exoskeletons;
constexpr Mode RopesFrom =
    Mode::Default | Mode::Gun | Mode::Glide | Mode::Climb | Mode::Fly | Mode::Swim | Exoskeletons;
constexpr Mode FliesFrom =
    Mode::Default | Mode::Gun | Mode::Glide | Mode::Climb | Mode::Rope | Mode::Swim | Exoskeletons;
constexpr Mode WithoutAiming = Mode::Car | Mode::Bike | Mode::Bicycle | Mode::Unicycle | Mode::Rope | Mode::Swim;
constexpr Mode OffHisFeet = Mode::Car | Mode::Bike | Mode::Bicycle | Mode::Helicopter | Mode::Climb;

constexpr float AimTurnSpeed = 540; ///< degrees a second

// A missing controller counts as not running, so optional components need no test of their own
// where this is used.
static bool IsOn(const auto& controller) { return controller && controller->Running(); }
static void Stop(const auto& controller) {
    if (controller) controller->Stop();
}

void PlayerController::OnInitialize(const Ref<Agent>& agent) {
    UpdatablePlayerAgentComponent::OnInitialize(agent);
    m_IsAimingShooting = false;
    m_Input = ServiceLocator::GetInput();
    // The height of the collider at rest, to which UpdateHeightJump returns it after a jump.
    colPosition = Owner()->CapsuleCollider()->Center().y;

    const PlayerAgent& hero = *Owner();
    m_Drivers = {
        hero.GetDriver<BikeDriver>(),       hero.GetDriver<CarDriver>(),      hero.GetDriver<BicycleDriver>(),
        hero.GetDriver<GyroboardDriver>(),  hero.GetDriver<UnicycleDriver>(), hero.GetDriver<SkateboardDriver>(),
        hero.GetDriver<HelicopterDriver>(), hero.GetDriver<TankDriver>(),     hero.GetDriver<MechDriver>(),
        hero.GetDriver<AirplaneDriver>(),   hero.GetDriver<GliderDriver>(),   hero.GetDriver<MountDriver>(),
        hero.GetDriver<AnimalDriver>(),     hero.GetDriver<ShipDriver>(),     hero.GetDriver<TransformerDriver>()};
    // With the missing drivers gone, the loop below and GetUsedVehicle can use each entry
    // unchecked.
    m_Drivers.RemoveAll([](const auto& driver) { return !driver; });
    // The glider gets a handler of its own because, unlike the others, it leaves guns and grenades
    // running.
    for (const auto& driver : m_Drivers)
        driver->BeforeRun().Add(this, driver.As<GliderDriver>() ? &PlayerController::OnGliderRun
                                                                : &PlayerController::OnVehicleRun);
    if (hero.PlayerNavigator())
        hero.PlayerNavigator()->OnReachTargetHandle.Add(this, &PlayerController::OnReachTargetHandle);
    if (hero.RagdollHelper()) hero.RagdollHelper()->OnRaggdolled().Add(this, &PlayerController::OnRaggdolled);
    // Each subscription in this method has its counterpart in OnDeinitialize; add them in pairs,
    // or a message could reach this object after its end.
    ServiceLocator::SubscribeMessage(MessageID::Player::VehicleEnter, this, &PlayerController::OnVehicleEnter);
    ServiceLocator::SubscribeMessage(MessageID::Player::VehicleLeave, this, &PlayerController::OnVehicleLeave);
    ServiceLocator::SubscribeMessage(MessageID::GUI::ViewChanging, this, &PlayerController::OnViewChanging);
    ServiceLocator::SubscribeMessage(MessageID::Tutorials::TutorialDialogClosed, this,
                                     &PlayerController::OnViewChanging);
}

void PlayerController::OnDeinitialize() {
    for (const auto& driver : m_Drivers) {
        if (!driver) continue;
        // A driver has just one of these two handlers; removing both spares asking for its type
        // again.
        driver->BeforeRun().Remove(this, &PlayerController::OnGliderRun);
        driver->BeforeRun().Remove(this, &PlayerController::OnVehicleRun);
    }
    m_Drivers.Clear();
    if (const auto& navigator = Owner()->PlayerNavigator())
        navigator->OnReachTargetHandle.Remove(this, &PlayerController::OnReachTargetHandle);
    if (const auto& ragdoll = Owner()->RagdollHelper())
        ragdoll->OnRaggdolled().Remove(this, &PlayerController::OnRaggdolled);
    ServiceLocator::UnsubscribeMessage(MessageID::Player::VehicleEnter, this, &PlayerController::OnVehicleEnter);
    ServiceLocator::UnsubscribeMessage(MessageID::Player::VehicleLeave, this, &PlayerController::OnVehicleLeave);
    ServiceLocator::UnsubscribeMessage(MessageID::GUI::ViewChanging, this, &PlayerController::OnViewChanging);
    ServiceLocator::UnsubscribeMessage(MessageID::Tutorials::TutorialDialogClosed, this,
                                       &PlayerController::OnViewChanging);
}

// --- Queries

const Ref<App::CharacterModesHandler>& PlayerController::CharacterModesHandler() const {
    return Owner()->CharacterModesHandler();
}
bool PlayerController::IsAwake() const {
    return Owner()->IsAlive() && !(Owner()->RagdollHelper() && Owner()->RagdollHelper()->Ragdolled());
}

// A time scale below 0.01 counts as a pause, in which buttons are ignored. OnPhysicsStep has a
// looser test of its own, without the time scale and the HitHandler: while a hit plays out he
// starts no jump or attack, yet the stick still moves him.
bool PlayerController::Controlled() const {
    return controlled && engine::Time::Scale() >= 0.01f && IsAwake() && !IsOn(Owner()->HitHandler()) &&
           !(Owner()->AbilityManager() && Owner()->AbilityManager()->IsMovementBlocked());
}

bool PlayerController::IsLyingDown() const { return Owner()->PlayerAnimatorHandler()->LieDown(); }
void PlayerController::SetIsLyingDown(bool value) { Owner()->PlayerAnimatorHandler()->SetLieDown(value); }
bool PlayerController::IsSitting() const { return Owner()->PlayerAnimatorHandler()->SitDown(); }
void PlayerController::SetIsSitting(bool value) { Owner()->PlayerAnimatorHandler()->SetSitDown(value); }
bool PlayerController::IsEatSitting() const { return Owner()->PlayerAnimatorHandler()->EatSitting(); }
void PlayerController::SetIsEatSitting(bool value) { Owner()->PlayerAnimatorHandler()->SetEatSitting(value); }

bool PlayerController::UseVehicle() const { return CharacterModesHandler()->IsRunningAnyVehicleDrivers(); }
void PlayerController::Paralyze(float duration) { Owner()->CharacterControl()->Paralyze(duration); }

// The first driver in the order of m_Drivers that has a vehicle decides; the result is empty if
// none has.
Ref<VehicleComponents> PlayerController::GetUsedVehicle() const {
    for (const auto& driver : m_Drivers)
        if (const auto vehicle = driver->Vehicle()) return vehicle;
    return {};
}

void PlayerController::LeaveVehicle() {
    for (const auto& driver : CharacterModesHandler()->GetCharacterModeProviders<ICharacterModeVehicleDriver>(true))
        driver->Stop();
}

// --- Each frame

void PlayerController::OnUpdate(float deltaTime) {
    // Buttons and stick get into the wishes only while he is controlled. The steps below run
    // regardless, so that controllers still get their Control call each frame, then without any
    // input from him.
    Wishes wishes;
    wishes.isControlled = Controlled();
    // The jump comes first because it lets go of the wall: UpdateWall then finds jump set and does
    // not start a climb from the ground in the same frame.
    UpdateJump(wishes.isControlled, deltaTime);
    if (wishes.isControlled && m_Input->Vehicle.GetButtonDown()) UpdateVehicle();
    // OnVehicleLeave can clear canAttack. It comes back here once the button is up and input is no
    // longer delayed, so a trigger held since the drive does nothing until it is released and
    // pressed again.
    if (!m_Input->IsInputDelayed() && !m_Input->Attack.GetButton()) canAttack = true;
    if (wishes.isControlled && canAttack) UpdateAttack(wishes);
    if (m_Input->SwitchGrenade.GetButtonDown() && Owner()->WeaponInventory())
        Owner()->WeaponInventory()->SwitchGrenade();
    if (const auto& grenades = Owner()->GrenadeThrowController(); wishes.isControlled && grenades &&
                                                                  m_Input->Grenade.GetButtonDown() &&
                                                                  grenades->Runnable() && IsIn(ThrowsGrenadesIn)) {
        StopAttackControllers();
        grenades->Run();
    }
    UpdateMovement(wishes);
    // The move vector is in the hero's own axes, so z is the part of the stick that pushes him
    // forward. With a full stick 0.7 means within about 45 degrees of where he faces; a stick
    // pushed halfway gives at most 0.5 and does not reach it.
    const bool isAtWall = move.z > 0.7f && Owner()->ClimbController() && Owner()->ClimbController()->HittingWall();
    const bool isOnFoot = !UseVehicle(); // a rider who holds a gun is in that mode as well
    if (isAtWall && isOnFoot) UpdateWall();
    if (wishes.isControlled) {
        // A missing controller leaves the wish false, and so does one for flying below.
        // UpdateStarts relies on this when it uses RopeController and FlyController without a
        // test.
        wishes.isRopePressed = Owner()->RopeController() && m_Input->Rope.GetButtonDown();
        wishes.isFlyPressed =
            Owner()->FlyController() && (m_Input->Fly.GetButtonDown() || m_Input->FlyButton.GetButtonDown());
        wishes.isFlyUpHeld = m_Input->FlyUp.GetButton();
        wishes.isFlyDownHeld = m_Input->FlyDown.GetButton();
        wishes.isSprintHeld = m_Input->Sprint.GetButton();
    }
    // Starts go before UpdateModes, so a rope or a flight begun now gets its first Control in the
    // same frame, together with the press that began it.
    if (isOnFoot) UpdateStarts(wishes);
    UpdateModes(wishes);
    // Input of his own takes him off the navigator's path. This has to happen here, because
    // OnPhysicsStep does not move him while the navigator is at work. A stick that is not exactly
    // zero is enough.
    if (const auto& navigator = Owner()->PlayerNavigator())
        if (wishes.stick != Vector2() || wishes.isAttackHeld || wishes.isRopePressed || wishes.isFlyPressed ||
            wishes.isSprintHeld || jump || (Owner()->RagdollHelper() && Owner()->RagdollHelper()->Ragdolled()))
            navigator->Interrupt(false);
    UpdateWalkTree(wishes, deltaTime);
}

bool PlayerController::IsIn(Mode modes) const { return CharacterModesHandler()->ContainsRunningProvidersFlags(modes); }

void PlayerController::UpdateJump(bool isControlled, float deltaTime) {
    // With a ClimbController every jump clears canJump, so the button must come up before the next
    // one; otherwise holding it would make him let go of each wall he catches. Without one, a held
    // button sets jump again after a physics step has used it up.
    if (!m_Input->Jump.GetButton()) canJump = true;
    if (isControlled && !jump && canJump) jump = m_Input->Jump.GetButton();
    if (jump && Owner()->ClimbController()) {
        Owner()->ClimbController()->Stop();
        canJump = false;
    }
    if (jump) heightJumpBool = true;
    if (heightJumpBool) UpdateHeightJump(deltaTime);
}

/// The collider follows the feet, which a jump pulls up.
void PlayerController::UpdateHeightJump(float deltaTime) {
    const auto& animator = Owner()->PlayerAnimatorHandler();
    const auto rest = [&] {
        Owner()->CapsuleCollider()->SetCenter({0, colPosition, 0});
        heightJumpBool = false;
        counter1 = 0;
        delayJumpTimer.Stop();
    };
    // The reset is a lambda because three ways lead to it: a caught wall, a landing and the time
    // limit below. It also clears the counter and the timer, so that the next jump starts from
    // zero.
    if (IsOn(Owner()->ClimbController())) return rest(); // he has caught hold in the jump
    const bool isAirborne = animator->AirborneState().Running();
    if (!isAirborne && !animator->FrontFlipState().Running()) {
        // The counter grows only in the air or the flip. Just after the press it is still 0, so
        // the ground he has not yet left does not end the jump; once he has been up for more than
        // 0.1 s, the ground does.
        if (animator->OnGround() && counter1 > 0.1f) rest();
        return;
    }
    // A height at or below the rest position is ignored, so the collider is not pushed into the
    // ground.
    if (const float height = animator->JumpHeight(); height > colPosition)
        Owner()->CapsuleCollider()->SetCenter({0, height, 0});
    counter1 += deltaTime;
    // The limit is chosen on the first frame off the ground: 0.5 s, or 1.3 s if the front flip
    // runs without the airborne state. When it is over the collider goes back, even if he has not
    // landed.
    if (!delayJumpTimer.Running())
        delayJumpTimer.Run(timer = isAirborne ? 0.5f : 1.3f);
    else if (delayJumpTimer.Done())
        rest();
}

/// Leaves the vehicle, or enters the touched or the nearest one.
void PlayerController::UpdateVehicle() {
    const bool isGettingOut = UseVehicle(); // maybe by its other side, which no driver reports as stopped
    // The order of the three counts, as the first that is true ends the test: a press that gets
    // him out must not put him straight back in.
    if (CharacterModesHandler()->StopRunningVehicleDrivers() || isGettingOut ||
        CharacterModesHandler()->TryRunVehicleDrivers(false))
        return;
    const auto handle = Owner()->VehicleHandleSensor() ? Owner()->VehicleHandleSensor()->GetTrigger() : nullptr;
    const auto touched = handle ? handle->FindInParents<VehicleComponents>() : nullptr;
    if (touched && touched->IsLocked()) return; // he stands at its door already, and has been told
    // No vehicle could be entered from where he stands, so he walks to one, and
    // OnReachTargetHandle tries again on arrival.
    if (const auto& navigator = Owner()->PlayerNavigator()) navigator->NavigateToVehicle();
}

void PlayerController::OnReachTargetHandle() { CharacterModesHandler()->TryRunVehicleDrivers(true); }

void PlayerController::UpdateAttack(Wishes& wishes) {
    const bool isHeld = m_Input->Attack.GetButton(), isPressed = m_Input->Attack.GetButtonDown();
    // An ability that takes the button leaves both attack wishes false, so neither fists nor
    // weapons see the same press.
    if (!(isHeld || isPressed) || (Owner()->AbilityManager() && Owner()->AbilityManager()->TryProcessAttackButton()))
        return;
    wishes.isAttackHeld = isHeld;
    wishes.isAttackPressed = isPressed;
    // The held button starts the melee fight from the default mode alone; in other modes the
    // running controllers get the wish in UpdateModes.
    if (isHeld && Owner()->AdvancedFightController() && IsIn(Mode::Default)) Owner()->AdvancedFightController()->Run();
}

// The camera's forward is flattened and brought back to length 1, so that looking down does not
// slow him: a camera facing (0.6, -0.8, 0) and a stick of (0, 1) give (1, 0, 0). The call also
// renews cameraForward, which aiming and strafing use afterwards; without a camera that keeps its
// last value.
Vector3 PlayerController::ToWorld(Vector2 stick) {
    const auto camera = gameplayDirector->Camera();
    if (!camera) return {stick.x, 0, stick.y};
    cameraForward = camera->Sceneling()->Forward().Flat().Unit();
    return cameraForward * stick.y + camera->Sceneling()->Right() * stick.x;
}

void PlayerController::UpdateMovement(Wishes& wishes) {
    const Vector2 stick = m_Input->Joystick.GetAxes(), keys = m_Input->KeyboardJoystick.GetAxes();
    // The stronger device wins, and the keys win a tie. The vector is recorded even when he is not
    // controlled, but then it does not enter the wishes, and move becomes zero.
    m_MoveVector = stick.LengthSquared() > keys.LengthSquared() ? stick : keys;
    if (wishes.isControlled) wishes.stick = m_MoveVector;
    move = Sceneling()->DirectionToLocal(ToWorld(wishes.stick));
}

/// He climbs whatever wall he moves against, in any mode.
void PlayerController::UpdateWall() {
    const auto& hero = *Owner();
    // Flying, swimming and gliding are each ended before the climb starts. These branches do not
    // ask for ground, which the tests further down do.
    if (IsOn(hero.FlyController())) {
        hero.FlyController()->Stop();
        hero.ClimbController()->Run();
        Stop(hero.SwimController());
    }
    // Under water he swims on along the wall.
    if (IsOn(hero.SwimController()) && !hero.SwimController()->IsUnderwater()) {
        hero.SwimController()->Stop();
        hero.ClimbController()->Run(); // without ground he cannot start, and would sink
    }
    if (IsOn(hero.GlideController())) {
        hero.GlideController()->Stop();
        hero.ClimbController()->Run();
    }
    // The exoskeleton modes are not in the mask of the next line, so they have to end first if he
    // is to get past it.
    if (IsOn(hero.ExoskeletonController()) && IsIn(Exoskeletons)) hero.ExoskeletonController()->Stop();
    if (!IsIn(Mode::Default | Mode::Gun) || !hero.CharacterControl()->Grounded()) return;
    Stop(hero.ShotController());
    Stop(hero.MeleeWeaponController());
    // While he jumps off, or the animation over the top still plays, a new climb would catch him
    // again at once.
    const bool isBusy = jump || hero.PlayerAnimatorHandler()->ClimbExitState().Running();
    if (!isBusy && !hero.ClimbController()->IsBelowOverhang()) hero.ClimbController()->Run();
}

void PlayerController::UpdateStarts(const Wishes& wishes) {
    const auto& hero = *Owner();
    // Gliding needs no button: it begins as soon as the controller is ready in one of these modes.
    if (hero.GlideController() && IsIn(GlidesFrom) && hero.GlideController()->Runnable()) {
        StopAttackControllers();
        Stop(hero.ExoskeletonController());
        hero.GlideController()->Run();
    }
    // While he has the wingsuit, neither the rope nor flight below can start.
    if (hero.GlideController() && hero.GlideController()->HasWingsuit()) return; // it controls its own course
    // The search for a target stands last, so it is made only on a press in a fitting mode. The
    // other modes end only after it succeeds; a rope that finds nothing to hold leaves him as he
    // was.
    if (engine::RayHit hit;
        wishes.isRopePressed && IsIn(RopesFrom) && hero.RopeController()->TryFindTargetPosition(hit)) {
        if (hero.ClimbController()) hero.ClimbController()->FastStop();
        Stop(hero.ExoskeletonController());
        StopAttackControllers();
        DeactiveAimingShooting();
        Stop(hero.GlideController());
        Stop(hero.SwimController());
        hero.RopeController()->Run(hit);
    }
    if (wishes.isFlyPressed && IsIn(FliesFrom) && hero.FlyController()->Runnable()) {
        if (hero.ClimbController()) hero.ClimbController()->FastStop();
        StopAttackControllers();
        DeactiveAimingShooting();
        Stop(hero.ExoskeletonController());
        Stop(hero.GlideController());
        Stop(hero.RopeController());
        hero.FlyController()->Run();
    }
}

void PlayerController::UpdateModes(const Wishes& wishes) {
    const auto& hero = *Owner();
    const auto& animator = hero.PlayerAnimatorHandler();
    // Worked out afresh each frame, so a value set elsewhere lasts until the next update at most.
    // OnPhysicsStep reads it before turning him towards his aim.
    hero.CharacterControl()->BlockRotation = hero.Rigidbody()->IsKinematic() || IsOn(hero.RopeController()) ||
                                             IsOn(hero.FlyController()) || IsOn(hero.SwimController()) ||
                                             IsOn(hero.ClimbController()) ||
                                             animator->RollFromGlideState().RunningNowOrNext() || animator->LieDown();

    if (hero.RopeController()) {
        // Asked once, before Control, so that the rope and the change to climbing below go by the
        // same answer. A rope that ends on a climbable object hands its hit to the climb, which
        // then starts at that spot.
        const bool canClimb = hero.ClimbController() && hero.ClimbController()->Runnable();
        const RopeResult result = hero.RopeController()->Control(wishes.isRopePressed, canClimb);
        if (result.targetReached && canClimb && result.hit.object && result.hit.object->Layer() == Layers::Climbable)
            hero.ClimbController()->RunForced(result.hit);
    }
    if (hero.FlyController())
        hero.FlyController()->Control(wishes.isFlyPressed, wishes.isFlyUpHeld, wishes.isFlyDownHeld, wishes.stick.x,
                                      wishes.stick.y);
    if (hero.SwimController()) {
        hero.SwimController()->Control(wishes.isFlyUpHeld, wishes.isFlyDownHeld, wishes.isSprintHeld, wishes.stick.x,
                                       wishes.stick.y);
        // Weapons and swimming exclude each other. They are stopped here, ahead of their own
        // Control calls below.
        if (hero.SwimController()->Running() && (IsOn(hero.ShotController()) || IsOn(hero.MeleeWeaponController())))
            StopAttackControllers();
    }
    if (hero.AdvancedFightController())
        hero.AdvancedFightController()->Control(wishes.isAttackHeld, wishes.isAttackPressed, false);
    if (hero.ShotController())
        hero.ShotController()->Control(wishes.isAttackHeld, wishes.isAttackPressed, m_IsAimingShooting);
    if (hero.MeleeWeaponController())
        hero.MeleeWeaponController()->Control(wishes.isAttackHeld, wishes.isAttackPressed, m_IsAimingShooting);
    // Placed after Control, so that a fight which the held button has just started in UpdateAttack
    // ends within the same frame.
    if (laserEyesController && laserEyesController->ociZaply && IsOn(hero.AdvancedFightController()))
        hero.AdvancedFightController()->Stop();
}

void PlayerController::UpdateWalkTree(const Wishes& wishes, float deltaTime) {
    const auto& hero = *Owner();
    const auto& animator = hero.PlayerAnimatorHandler();
    // The blends advance before new targets are set, so a target chosen below or in OnPhysicsStep
    // takes effect from the next frame.
    for (AutoBlend* blend :
         {&animator->WalkTreeBlend(), &animator->IdleSubBlend(), &animator->StrafeX(), &animator->StrafeY()})
        blend->Update(deltaTime);

    const bool isFighting = IsOn(hero.AdvancedFightController());
    const bool isShooting = wishes.isAttackHeld && (IsOn(hero.ShotController()) || IsOn(hero.MeleeWeaponController()));
    // The first case that fits decides: while he aims and also holds the attack button, the value
    // is m_AimingShootingMove and not 1.
    const float walk = (laserEyesController && laserEyesController->ociZaply) ||
                               (isFighting && hero.AdvancedFightController()->NeedStrafeWalk())
                           ? 1
                       : m_IsAimingShooting ? m_AimingShootingMove
                       : isShooting         ? 1
                                            : 0;
    const auto& melee = hero.MeleeWeaponController();
    // A DoubleKatana fighter whose GunType is Unknown does not have his swords in hand, so a fight
    // leaves his idle blend at 0.
    const bool hasSwordsAway =
        melee && melee->defaultFightType == FightType::DoubleKatana && melee->GunType() == GunType::Unknown;
    const float idle = isFighting && !hasSwordsAway ? 1 : 0;
    if (animator->WalkTreeBlend().TargetValue() != walk) animator->WalkTreeBlend().BlendTo(walk);
    if (animator->IdleSubBlend().TargetValue() != idle) animator->IdleSubBlend().BlendTo(idle);
}

void PlayerController::OnLateFrame(float deltaTime) {
    if (isInitialized) m_DynamicPlayerStats.LateUpdate(deltaTime);
}

// --- Each physics step

void PlayerController::OnPhysicsStep(float step) {
    if (!isSpawned) return;
    const auto& hero = *Owner();
    const auto& animator = hero.PlayerAnimatorHandler();
    const auto& control = hero.CharacterControl();
    const bool isControlled =
        controlled && IsAwake() && !(hero.AbilityManager() && hero.AbilityManager()->IsMovementBlocked());
    // Read again rather than taken from the wishes, because a frame may bring no physics step or
    // several.
    Vector2 stick;
    if (isControlled) {
        const Vector2 keys = m_Input->KeyboardJoystick.GetAxes();
        stick = m_Input->Joystick.GetAxes();
        // Keys are cut to length 1, so that a diagonal is no faster: (1, 1) becomes about (0.71,
        // 0.71).
        if (stick.LengthSquared() <= keys.LengthSquared()) stick = keys.Unit();
    }
    const bool isSprinting = isControlled && m_Input->Sprint.GetButton();
    if (hero.ClimbController()) hero.ClimbController()->Control(stick.x, stick.y);
    // This must precede everything below that uses cameraForward, since ToWorld renews it.
    Vector3 way = ToWorld(stick);
    if (hero.GlideController()) hero.GlideController()->Control(way);
    // Climbing keeps the motion material even with the stick at rest.
    hero.CapsuleCollider()->SetSurface(way != Vector3::Zero || IsOn(hero.ClimbController()) ? motionPhysicMat
                                                                                            : stationaryPhysicMat);

    if (isControlled && IsOn(hero.AdvancedFightController())) {
        hero.AdvancedFightController()->UpdateStrafe(cameraForward, stick.x, stick.y);
    } else {
        // Sprinting is animated as straight ahead, (0, 1), wherever the stick points. Gliding
        // drops the forward part and keeps the sideways one. Without control the stick is zero and
        // both blends return to 0, unless he glides or not.
        animator->StrafeX().BlendTo(isSprinting ? 0 : stick.x);
        animator->StrafeY().BlendTo(isSprinting ? 1 : animator->Glide() ? 0 : stick.y);
    }
    // It is cleared before the return below as well as before the move. If several steps fall into
    // one frame, the first one makes the jump.
    const bool isJumping = std::exchange(jump, false); // use it now: no jump later, out of a car
    // On these vehicles and on a wall he is moved by their own controllers, so CharacterControl
    // gets no Move.
    if (IsIn(OffHisFeet)) return;

    const bool isNavigating = hero.PlayerNavigator() && hero.PlayerNavigator()->Navigating();
    const bool isTurnedByOthers = hero.CharacterRotator() && hero.CharacterRotator()->FixingRotation;
    const bool isGettingUp = hero.RagdollHelper() && hero.RagdollHelper()->StandingUp();
    if (isControlled && !isGettingUp && !isTurnedByOthers) {
        // He faces his aim point; guns turn him themselves.
        if (m_IsAimingShooting && !IsOn(hero.ShotController()) && !control->BlockRotation &&
            cameraForward != Vector3::Zero)
            Sceneling()->SetRotation(
                RotateTowards(Sceneling()->Rotation(), engine::Quaternion::Look(cameraForward), AimTurnSpeed * step));
        // Aiming outranks sprinting: with both he walks slowly.
        const WalkingType walking = m_IsAimingShooting ? WalkingType::WalkSlow
                                    : isSprinting      ? WalkingType::RunFast
                                                       : WalkingType::Run;
        if (!isNavigating) control->Move(way, walking, false, isJumping, cameraForward, step);
    } else if (!isNavigating) {
        control->Move({}, WalkingType::Run, false, false, {}, step); // so that he falls and lands
    }
}

// --- Aiming

bool PlayerController::CanActivateAimingShooting() const { return IsOn(Owner()->ShotController()); }
// Works as a toggle: if the camera is already in its aiming mode, the call ends the aiming. With
// useWeapon there must be a ShotController, which CanActivateAimingShooting makes sure of, and a
// weapon that is no WeaponBase changes nothing.
void PlayerController::TryActivateAimingShooting(bool useWeapon) {
    const auto camera = FollowCamera();
    if (!camera) return;
    if (camera->Mode() == VistorCameraMode::PlayerAimingShooting) return DeactiveAimingShooting();
    if (!useWeapon) return ActivateAimingShooting({});
    if (const auto weapon = Owner()->ShotController()->GetWeapon().As<WeaponBase>())
        ActivateAimingShooting(weapon->Settings());
}

// Empty settings mean aiming without a weapon and skip the weapon's own permission. A refusal also
// ends any aiming that is under way.
void PlayerController::ActivateAimingShooting(const Ref<WeaponSettingsItem>& weapon) {
    if (!IsAwake() || IsOn(Owner()->RopeController()) || IsIn(WithoutAiming) ||
        (weapon && !weapon->IsAllowedAimingShooting()))
        return DeactiveAimingShooting();
    gameplayDirector->CameraManager()->SetPlayerAimingShootingCamera(weapon);
    SetAiming(true);
}

void PlayerController::DeactiveAimingShooting() {
    // Thanks to this test callers need not know whether he aims; UpdateStarts calls it before each
    // rope or flight.
    if (!m_IsAimingShooting) return;
    const auto cameras = gameplayDirector->CameraManager();
    cameras->SetPlayerCamera();
    // On a mount the player's camera is at once replaced by that of the animal, so that he does
    // not return to the view on foot while riding.
    if (const auto mount = Owner()->GetVehicle(); mount && mount->type == VehicleType::Mount)
        cameras->SetVehicleCamera(mount);
    if (Owner()->ShotController()) Owner()->ShotController()->SetDefaultWeaponHolderValues();
    SetAiming(false);
}

// Needs a follow camera, so callers must have one when the aiming state changes. The sensitivity
// goes back to 1 at the end, whatever aimingSensitivity is.
void PlayerController::SetAiming(bool isAiming) {
    m_IsAimingShooting = isAiming;
    if (const auto view = ServiceLocator::Get<VistorInputSource>(false))
        view->DynamicSensitivityMultiplier = isAiming ? aimingSensitivity : 1;
    if (isAiming)
        FollowCamera()->EnableAimAssist();
    else
        FollowCamera()->DisableAimAssist();
}

void PlayerController::TryDeactivateAimingShooting() {
    if (FollowCamera()) DeactiveAimingShooting();
}

Ref<VistorCamera> PlayerController::FollowCamera() const {
    const auto& cameras = gameplayDirector->CameraManager();
    return cameras ? cameras->VISTORCamera() : Ref<VistorCamera>();
}

// --- What ends what

void PlayerController::StopAttackControllers() {
    Stop(Owner()->AdvancedFightController());
    Stop(Owner()->ShotController());
    Stop(Owner()->MeleeWeaponController());
}

void PlayerController::OnVehicleRun() {
    // The drivers call this through BeforeRun, so the actions on foot are told to stop before the
    // ride begins.
    StopAttackControllers();
    Stop(Owner()->GrenadeThrowController());
    Stop(Owner()->ClimbController());
    Stop(Owner()->RopeController());
    Stop(Owner()->ExoskeletonController());
}

/// He can shoot while gliding.
void PlayerController::OnGliderRun() {
    Stop(Owner()->AdvancedFightController());
    Stop(Owner()->MeleeWeaponController());
    Stop(Owner()->ClimbController());
    Stop(Owner()->RopeController());
    Stop(Owner()->ExoskeletonController());
}

/// These fire what is mounted on vehicles, too.
void PlayerController::OnVehicleEnter(const engine::Payload&, const engine::Payload&) {
    for (ButtonAction* button : {&m_Input->Sprint, &m_Input->Aim, &m_Input->Grenade}) button->FinishPress();
}

/// A gamepad's accelerator is also its trigger: held on, it would shoot at his own car. A horse and a hang glider have
/// none, and he shoots from them.
void PlayerController::OnVehicleLeave(const engine::Payload& driver, const engine::Payload&) {
    // The buttons that worked a vehicle fire powers on foot.
    for (ButtonAction* power : {&m_Input->PrimaryAbility, &m_Input->SecondaryAbility, &m_Input->TertiaryAbility})
        power->FinishPress();
    if (InputHelperManager::IsGamepad() && !driver.As<MountDriver>() && !driver.As<GliderDriver>()) canAttack = false;
}

void PlayerController::OnRaggdolled(bool isRagdolled) {
    const auto& hero = *Owner();
    if (!isRagdolled) {
        // The flag is cleared as it is read, so a fight is resumed once for each fall that broke
        // it off.
        if (std::exchange(ragdolledInFightMode, false)) hero.AdvancedFightController()->Run();
        return;
    }
    if (IsOn(hero.SwimController())) hero.SwimController()->Stop();
    if (IsOn(hero.FlyController())) hero.FlyController()->Stop();
    if (IsOn(hero.ClimbController())) hero.ClimbController()->Stop();
    if (hero.PlayerAnimatorHandler()->Glide()) Stop(hero.GlideController());
    if (!IsOn(hero.AdvancedFightController())) return;
    hero.AdvancedFightController()->Stop();
    // Remembered only if he lives; a dead hero does not take up the fight again. The flag is set
    // after the fight was found running, so the controller exists when he gets up.
    ragdolledInFightMode = hero.IsAlive();
}

/// The button that closed a screen must not make him jump, rise or dive.
void PlayerController::OnViewChanging(const engine::Payload&, const engine::Payload&) {
    jump = false;
    // If Jump is still down, canJump stays false until UpdateJump sees it released.
    canJump = !m_Input->No.GetButton() && !m_Input->Jump.GetButton();
    if (engine::Time::Scale() > 0.01f) return; // none was open
    for (ButtonAction* button : {&m_Input->Jump, &m_Input->No})
        if (button->GetButtonDown()) button->FinishPress(); // held since before, it goes on lifting him
}

}
