/*
 * Lists the launch data of `WeaponPartBase` for the engine's type description and adds no
 * behaviour.
 */
#include "world/weapons/WeaponPartBase.h"
#include "engine/core/Describe.h"

ENGINE_DESCRIBE(App::WeaponPartBase) {
    ENGINE_FIELD(Owner);
    ENGINE_FIELD(Target);
    ENGINE_FIELD(TargetTag);
    ENGINE_FIELD(IgnoreTag);
    ENGINE_FIELD(RigidbodyProjectile);
    ENGINE_FIELD(TorqueSpeedAxis);
    ENGINE_FIELD(TorqueObject);
}
