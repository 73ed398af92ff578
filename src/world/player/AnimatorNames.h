/*
 * Holds the names of a human's animator as four lists: parameters, triggers, blended floats and
 * states. Each list is a macro that takes other macros and calls them row by row, so one list can
 * yield several matching pieces of code; the header itself produces none until a list is expanded.
 * Quoted names must equal those in the animator, which the compiler cannot check, so a property's
 * odd spelling may differ from its string. Rows but the last end in a backslash, and a line
 * comment before it would swallow the rows that follow.
 */
#pragma once

// Parameters of a human's animator: SAME have the property's name, OTHER a name of their own, WINGS go to the wings
// too.
#define APP_HUMAN_PARAMETERS(SAME, OTHER, WINGS)                                          \
    WINGS(Bool, Glide)                                                                    \
    WINGS(Bool, UseCar)                                                                   \
    WINGS(Bool, Fly)                                                                      \
    WINGS(Bool, OnGround)                                                                 \
    WINGS(Float, FlyX)                                                                    \
    WINGS(Float, FlyY)                                                                    \
    WINGS(Float, FlyZ)                                                                    \
    SAME(Bool, Fight)                                                                     \
    SAME(Bool, Punch)                                                                     \
    SAME(Bool, Kick)                                                                      \
    SAME(Bool, ContinueFightCombo)                                                        \
    SAME(Bool, LoopGunFire)                                                               \
    SAME(Bool, RightHandThrow)                                                            \
    SAME(Bool, UseBike)                                                                   \
    SAME(Bool, UseBicycle)                                                                \
    SAME(Bool, UseGyroboard)                                                              \
    SAME(Bool, UseSkateboard)                                                             \
    SAME(Bool, UseUnicycle)                                                               \
    SAME(Bool, UseHelicopter)                                                             \
    SAME(Bool, UseTank)                                                                   \
    SAME(Bool, UseMount)                                                                  \
    SAME(Bool, UseShip)                                                                   \
    SAME(Bool, UseAnimal)                                                                 \
    SAME(Bool, UseGlider)                                                                 \
    SAME(Bool, MirrorGetInVehicle)                                                        \
    SAME(Bool, ThrowOutDriver)                                                            \
    SAME(Bool, ThrowOutVictim)                                                            \
    SAME(Bool, CarDoor)                                                                   \
    SAME(Bool, ChangeSeat)                                                                \
    SAME(Bool, EnteringCar)                                                               \
    SAME(Bool, CarUpsideDown)                                                             \
    SAME(Bool, CarJumpIn)                                                                 \
    SAME(Bool, BicycleSprint)                                                             \
    SAME(Bool, SkaterInAir)                                                               \
    SAME(Bool, Climb)                                                                     \
    SAME(Bool, ClimbMove)                                                                 \
    SAME(Bool, FastClimbExit)                                                             \
    SAME(Bool, PullToRope)                                                                \
    SAME(Bool, PullRope)                                                                  \
    SAME(Bool, Roll)                                                                      \
    SAME(Bool, Swim)                                                                      \
    SAME(Bool, Crouch)                                                                    \
    SAME(Bool, UseTentaclesLegs)                                                          \
    SAME(Bool, GroundHit)                                                                 \
    SAME(Bool, Crawl)                                                                     \
    SAME(Bool, CrawlForward)                                                              \
    SAME(Bool, KOPhase)                                                                   \
    SAME(Bool, Rescue)                                                                    \
    SAME(Bool, Investigate)                                                               \
    SAME(Bool, LieDown)                                                                   \
    SAME(Bool, SitDown)                                                                   \
    SAME(Bool, EatSitting)                                                                \
    SAME(Bool, UseLockpick)                                                               \
    SAME(Bool, Harvesting)                                                                \
    SAME(Bool, RefillingFood)                                                             \
    OTHER(Bool, IsIdleGunState, SetIsIdleGunState, "IsGunIdle")                           \
    OTHER(Bool, meleeWeapon, SetMeleeWeapon, "MeleeWeapon")                               \
    SAME(Float, Forward)                                                                  \
    SAME(Float, Turn)                                                                     \
    SAME(Float, Jump)                                                                     \
    SAME(Float, Weakness)                                                                 \
    SAME(Float, StepIn)                                                                   \
    SAME(Float, JumpHeight)                                                               \
    SAME(Float, IdleBlend)                                                                \
    SAME(Float, Gun)                                                                      \
    SAME(Float, FlyType)                                                                  \
    SAME(Float, ClimbExitBlend)                                                           \
    SAME(Float, SwimX)                                                                    \
    SAME(Float, SwimY)                                                                    \
    SAME(Float, SwimZ)                                                                    \
    SAME(Float, Underwater)                                                               \
    SAME(Float, KOAnimationID)                                                            \
    SAME(Float, ShipDrivingSpeed)                                                         \
    SAME(Float, BicycleSpeed)                                                             \
    SAME(Float, BikeSpeed)                                                                \
    OTHER(Float, meleeWeaponID, SetMeleeWeaponID, "MeleeWeaponID")                        \
    OTHER(Float, meleeAnimationID, SetMeleeAnimationID, "MeleeAnimationID")               \
    OTHER(Float, GliderMovemetntsForce, SetGliderMovemetntsForce, "GliderMovementsForce") \
    OTHER(Float, SItOnBicycleBlend, SetSItOnBicycleBlend, "SitOnBicycleBlend")            \
    SAME(Integer, UnicycleState)                                                          \
    SAME(Integer, GliderState)                                                            \
    SAME(Integer, ShipType)                                                               \
    SAME(Integer, TentacleID)                                                             \
    SAME(Integer, MagicShield)                                                            \
    SAME(Integer, ThrowOutAnimID)                                                         \
    SAME(Integer, FightClubEntranceID)                                                    \
    SAME(Integer, FightClubEntranceCount)                                                 \
    SAME(Integer, ObjectGripType)                                                         \
    SAME(Integer, ObjectPhase)                                                            \
    SAME(Integer, Choke)                                                                  \
    SAME(Integer, SittingOnBench)                                                         \
    SAME(Integer, HomelessActivity)                                                       \
    SAME(Integer, SocialAction)                                                           \
    OTHER(Integer, meleeAttackType, SetMeleeAttackType, "MeleeAttackType")

// X receives the method's name and the animator's name for the trigger. Both are written out
// because one does not always follow from the other: StumbleBackwards has no Trigger before it.
// There is no type in a row, unlike in the parameters, since a trigger carries no value. FrontFlip
// is also the name of a state in the list of states; the two are separate entries, and renaming
// one leaves the other as it is. CharacterControl fires TriggerFrontFlip when he jumps out of a
// sprint.
#define APP_HUMAN_TRIGGERS(X)                    \
    X(TriggerFrontFlip, "FrontFlip")             \
    X(TriggerStandUp, "StandUp")                 \
    X(TriggerShot, "Shot")                       \
    X(TriggerReload, "Reload")                   \
    X(TriggerThrowGrenade, "ThrowGrenade")       \
    X(TriggerStartSkateboard, "StartSkateboard") \
    X(TriggerSkaterPush, "SkaterPush")           \
    X(TriggerCrawlHit, "CrawlHit")               \
    X(StumbleBackwards, "StumbleBackwards")

// Floats that go to their target at this speed a second.
#define APP_HUMAN_BLENDS(X)                    \
    X(WalkTreeBlend, "WalkTree", 8)            \
    X(StrafeX, "StrafeX", 8)                   \
    X(StrafeY, "StrafeY", 8)                   \
    X(IdleSubBlend, "IdleSubBlend", 8)         \
    X(InvestigateBlend, "InvestigateBlend", 2) \
    X(GlideX, "GlideX", 2)                     \
    X(GlideY, "GlideY", 2)                     \
    X(SkaterDirection, "SkaterDirection", 2)

// Full paths begin with the name of the layer.
// clang-format off: it would break the strings
#define APP_HUMAN_STATES(BASE, GRENADE) \
    BASE(NullState, "NullState") \
    BASE(GroundedState, "Grounded") \
    BASE(AirborneState, "Airborne") \
    BASE(FrontFlipState, "FrontFlip") \
    BASE(StandUpFromBackState, "StandUpFromBack") \
    BASE(StandUpFromBellyState, "StandUpFromBelly") \
    BASE(FightIdleState, "FightMachine.FightIdle") \
    BASE(PunchState, "FightMachine.Punch") \
    BASE(BeesDeathState, "Choke.Srv_Bees_Death") \
    BASE(MeleeAttackGroundState, "MeleeMachine.GroundAttack") \
    BASE(MeleeAttackBaseState, "MeleeMachine.BaseAttack") \
    BASE(MeleeAttackExtraState, "MeleeMachine.ExtraAttack") \
    BASE(MeleeAttackRemoteState, "MeleeMachine.RemoteAttack") \
    BASE(MeleeAttackIdleState, "MeleeMachine.Idle") \
    BASE(GlideState, "GlideMachine.Glide") \
    BASE(RollFromGlideState, "GlideMachine.RollFromGlide") \
    BASE(ClimbIdleState, "ClimbMachine.ClimbIdle") \
    BASE(ClimbMoveState, "ClimbMachine.ClimbMove") \
    BASE(ClimbExitState, "ClimbMachine.ClimbExit") \
    BASE(PullToRopeState, "RopeMachine.PullToRope") \
    BASE(PullRopeState, "RopeMachine.PullRope") \
    BASE(FlyState, "Fly") \
    BASE(SwimState, "Swim") \
    BASE(OpenCarDoorState, "CarMachine.OpenCarDoor") \
    BASE(GetInCarState, "CarMachine.GetInCar") \
    BASE(CarJumpInState, "CarMachine.JumpInCar") \
    BASE(CarJumpOutState, "CarMachine.JumpOut") \
    BASE(CloseCarDoorFromInsideState, "CarMachine.CloseCarDoorFromInside") \
    BASE(SittingInCarState, "CarMachine.SittingInCar") \
    BASE(GetOutOffCarState, "CarMachine.GetOutOffCar") \
    BASE(GetOutOffCarUnderwaterState, "CarMachine.GetOutOffCarUnderwater") \
    BASE(GetOutOffCarNoDoorState, "CarMachine.GetOutCarNoDoor") \
    BASE(CloseCarDoorState, "CarMachine.CloseCarDoor") \
    BASE(ChangeSeatsStateEnter, "CarMachine.ChangeSeatsEnter") \
    BASE(ChangeSeatsStateLeave, "CarMachine.ChangeSeatsLeave") \
    BASE(CrawlOutCarState, "CarMachine.CrawlOutCar") \
    BASE(GetOnBikeState, "BikeMachine.GetOnBike") \
    BASE(GetOffBikeState, "BikeMachine.GetOffBike") \
    BASE(SittingOnBikeState, "BikeMachine.Ride") \
    BASE(ThrowOutBikeDriverState, "BikeMachine.ThrowOutDriver") \
    BASE(BikeBackingState, "BikeMachine.Back") \
    BASE(GetOnBicycleState, "BicycleMachine.GetOnBicycle") \
    BASE(SittingOnBicycleState, "BicycleMachine.Idle") \
    BASE(GetOffBicycleState, "BicycleMachine.GetOffBicycle") \
    BASE(ThrowOutBicycleDriverState, "BicycleMachine.ThrowOutDriver") \
    BASE(BicycleReverseState, "BicycleMachine.Reverse") \
    BASE(SittingInHelicopterState, "SittingInHelicopter") \
    BASE(SittingInTankState, "SittingInTank") \
    BASE(SittingInShipState, "SittingInShip") \
    BASE(GetOnGyroboardState, "GyroboardMachine.GetOnGyroboard") \
    BASE(StandingOnGyroboardState, "GyroboardMachine.StandingOnGyroboard") \
    BASE(GetOffGyroboardState, "GyroboardMachine.GetOffGyroboard") \
    BASE(ThrowOutGyroboardDriverState, "GyroboardMachine.ThrowOutDriver") \
    BASE(UniCycleMountOnState, "UnicycleMachine.UniCycleMountOn") \
    BASE(UniCycleIdleState, "UnicycleMachine.UniCycleIDLE") \
    BASE(UniCycleMountOffState, "UnicycleMachine.UniCycleMountOFF") \
    BASE(UniCycleForward, "UnicycleMachine.UniCycleFORWARD") \
    BASE(UnicycleThrowOutDriverState, "UnicycleMachine.ThrowOutDriver") \
    BASE(GliderMountOnState, "GliderMachine.Humanoid-Glider-MountOn") \
    BASE(GliderMountOffState, "GliderMachine.Humanoid-Glider-MountOff") \
    BASE(GliderIdleState, "GliderMachine.Humanoid-Glider-Idle") \
    BASE(GliderForward, "GliderMachine.Humanoid-Glider-Forward") \
    BASE(GliderStopState, "GliderMachine.Humanoid-Glider-Stop") \
    BASE(GetOnSkateboardState, "SkateboardMachine.GetOnSkateboard") \
    BASE(SkateboardGroundedState, "SkateboardMachine.SkateboardGrounded") \
    BASE(SkateboardPushState, "SkateboardMachine.SkateboardPush") \
    BASE(SkateboardJumpState, "SkateboardMachine.SkateboardJump") \
    BASE(SkateboardFallState, "SkateboardMachine.SkateboardFall") \
    BASE(SkateboardLandState, "SkateboardMachine.SkateboardLand") \
    BASE(GetOffSkateboardState, "SkateboardMachine.GetOffSkateboard") \
    BASE(ThrowOutSkateboardDriverState, "SkateboardMachine.ThrowOutDriver") \
    BASE(MountingState, "RiderMachine.RiderMount") \
    BASE(SittingOnMountState, "RiderMachine.RiderLocomotion") \
    BASE(DismountingState, "RiderMachine.RiderDismount") \
    BASE(DefaultThrowOutDriverState, "CarMachine.ThrowOutDriver") \
    GRENADE(GrenadeIdleState, "GrenadeIdle") \
    GRENADE(GrenadeThrowState, "GrenadeThrow")
// clang-format on
