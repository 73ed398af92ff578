/*
 * Holds the names by which code shares variables and events with the behaviour trees.
 */
#pragma once
#include "engine/behaviour/BehaviourBlackboard.h"
#include "engine/behaviour/BehaviourTreeOwner.h"
#include "foundation/app/ConstantName.h"

namespace App {

/// The tree variables that code outside the trees reads or writes.
struct BTBlackboardVariables {
    // The text must match the name used in the trees. `constinit` sets these up at compile time,
    // so static initialisers elsewhere can use them too.
    static inline constinit const ConstantName Destination{"Destination"}, MyVehicle{"MyVehicle"},
        PassengerVehicle{"PassengerVehicle"}, VictimToInspect{"VictimToInspect"}, FearPosition{"FearPosition"},
        IdleTime{"IdleTime"}, CrouchTime{"CrouchTime"}, Wait{"Wait"}, Speed{"Speed"}, Despawn{"Despawn"},
        TargetVehicle{"TargetVehicle"};
};

struct BTEvents {
    static inline constinit const ConstantName TargetChanged{"TargetChanged"}, FearTriggered{"FearTriggered"};
};

}
