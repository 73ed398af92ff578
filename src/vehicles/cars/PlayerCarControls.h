#pragma once
#include "engine/scene/Component.h"

namespace App {

// What the player can do with cars that do more than drive.

class PlayerClownCarControl final : public engine::Component {
    ENGINE_TYPE(PlayerClownCarControl)
};
class PlayerFiretruckControl final : public engine::Component {
    ENGINE_TYPE(PlayerFiretruckControl)
};

class PlayerGarbageTruckControl final : public engine::Component {
    ENGINE_TYPE(PlayerGarbageTruckControl)
public:
    bool CanPitchforkUp() const;
    bool CanPitchforkDown() const;
    bool CanDumpStart() const;
    bool CanDumpEnd() const;
    bool CanLift() const;
};

class PlayerTrailerCarControl final : public engine::Component {
    ENGINE_TYPE(PlayerTrailerCarControl)
public:
    bool CanConnect() const;
    bool CanDisconnect() const;
};

}
