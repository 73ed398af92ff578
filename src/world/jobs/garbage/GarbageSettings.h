/*
 * Supplies the names, delays, distances and tolerances of the garbage job as constants fixed at
 * compile time, with no state. The container spots, the triggers, the truck's AI and the capacity
 * bar read them directly. Several values are shared between these users, so a change can shift
 * more than one behaviour.
 */
#pragma once
#include "foundation/app/ConstantName.h"

namespace App {

/// The constants of containers, garbage trucks and their job. Times are seconds, distances metres, angles degrees.
struct GarbageSettings {
    // Names in content
    static constexpr std::string_view AiPointName = "AIpoint", ReallyDumpsterName = "Dumpster",
                                      ContactColliderName = "ContactCollider";
    // constinit makes the compiler reject an initializer that would have to run at startup, so
    // other static objects can use these names whatever their order of initialization.
    static inline constinit const ConstantName PitchforkStateName{"PitchforkState"}, CargoStateName{"CargoState"},
        DumpsterDefaultAnimationName{"Default"}, DumpsterBlinkingAnimationName{"Blinking"},
        DumpsterUpAnimationName{"Up"};
    static constexpr int DownStateValue = 1, UpStateValue = 2, LiftStateValue = 3, EndLiftStateValue = 4;
    static constexpr int CargoUpStateValue = 5, CargoDownStateValue = 6;

    // The truck's machinery
    static constexpr float DumpAnimationDelay = 3, DumpBackAnimationDelay = 3;
    static constexpr float LiftAnimationDelay = 3.7f, LiftingDelay = 3, EndLiftAnimationDelay = 4;
    static constexpr float UpAnimationDelay = 2, DownAnimationDelay = 2;
    static constexpr float MinDelayToDisableAnimator = 0.2f;
    static constexpr float MaxVerticalAngle = 35;                              ///< of the camera while the fork is down
    // CapacityProgressSpeed is multiplied by the frame time to give the easing factor: at 0.02 s a
    // frame closes 4 % of the remaining gap.
    static constexpr float VerticalChangeSpeed = 2, CapacityProgressSpeed = 2; ///< easing rates, per second

    // Unloading
    static constexpr float DumpingDelay = 3, ToDrainOneDumpsterDelay = 2;
    static constexpr float DumpingDuration = 5, DumpingDurationInFront = 1; ///< in a landfill: backwards, nose first
    static constexpr int TrashMultiplier = 3, TrashDumpMultiplier = 2;

    // Containers
    static constexpr float DumpsterUpAnimationDelay = 11.433f, DumpsterAudioStartDelay = 5;
    static constexpr float DelayToFullDumpsterInMinutes = 5;
    // The tolerance has two users: the fork's trigger accepts 85 to 95 degrees between truck and
    // container, and the AI reverses when it enters a container's trigger heading more than 5
    // degrees off its target.
    static constexpr float DumpsterCorrectAngle = 90, DumpsterAngleTolerance = 5;
    static constexpr float ExplosionRadius = 10, ExplosionForce = 150000;
    // ClearDistance applies to container spots and to spilt garbage alike.
    static constexpr float ClearDistance = 50, TimeToDestroyWrack = 45;
    static constexpr float LiftingDumpsterMass = 100, LiftingExplosionForce = 25000;
    static constexpr float TimeToActivateColliders = 0.2f;

    // The job
    static constexpr int NumberOfDumpsters = 4;
    static constexpr float NewMissionDelay = 10;
    static constexpr float TimeToNextDumpsterInSeconds = 120, TimeToNextDumpInSeconds = 120;
    static constexpr float MaxDistanceBetweenPlayerAndCar = 100;

    // The AI truck
    static constexpr float AiCheckDistance = 20, AiCheckDumpsterDelay = 2, AiActionCollectDelay = 90;
    // Within 7.5 degrees the AI drives straight instead of steering; beyond 90 degrees its pose is
    // no longer corrected.
    static constexpr float AiDumpsterAngleTolerance = 7.5f, AngleToleranceToVirtualMove = 90;
    static constexpr float DumpsterCorrectPosition = 0;
    // The approach narrows in stages: a point is picked within 20 m, the truck turns to the finish
    // within 15 m of it, may reverse within 7 m of the finish and lifts within 4.45 m. Keep these
    // in descending order.
    static constexpr float DistanceBetweenAiAndDumpster = 4.45f, DistanceBetweenAiAndAiPoint = 15;
    static constexpr float AiMaxRotateSpeedToDumpster = 7, AiMaxMovementSpeedToDumpster = 0.5f; ///< per second
    static constexpr float AiReversingDelay = 5, AiDistanceForReversing = 7;
    static constexpr float AiMaxSpeedToDumpster = 10; ///< in the car's speed unit
};

}
