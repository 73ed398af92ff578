/*
 * Describes a human as an agent put together from many optional parts, named in a single macro
 * list. The list is expanded here into forward declarations, getters and members, and in the .cpp
 * into the lookups that fill them, so the four cannot drift apart. Vehicle queries build on a
 * separate list of all his drivers, because callers often do not know which kind is in use.
 */
#pragma once
#include "world/characters/Agent.h"

namespace engine {
class CapsuleCollider;
}

namespace App {

enum class VehicleType : int32_t;
class VehicleComponents;

// Each entry gives a type and a name, from which come the getter Name() and the member m_Name. A
// new part needs an entry here and its header in the .cpp, where it is looked up. An entry added
// at the end also needs a backslash on the line before it.
#define APP_HUMAN_PARTS(X)                              \
    X(RagdollHelper, RagdollHelper)                     \
    X(ShotController, ShotController)                   \
    X(PlayerAnimatorHandler, PlayerAnimatorHandler)     \
    X(RigidbodyHelper, RigidbodyHelper)                 \
    X(HitHandler, HitHandler)                           \
    X(NavmeshWalker, NavMeshWalker)                     \
    X(VehicleHandleSensor, VehicleHandleSensor)         \
    X(AdvancedFightController, AdvancedFightController) \
    X(CharacterModesHandler, CharacterModesHandler)     \
    X(RagdollInteractor, RagdollInteractor)             \
    X(ClothesManagerBase, ClothesManager)               \
    X(HumanFireManager, HumanFireManager)               \
    X(AttackZone, AttackZone)                           \
    X(AggressionTracker, AggressionTracker)             \
    X(CarDriver, CarDriver)                             \
    X(BicycleDriver, BicycleDriver)                     \
    X(BikeDriver, BikeDriver)                           \
    X(TankDriver, TankDriver)                           \
    X(MechDriver, MechDriver)                           \
    X(AirplaneDriver, AirplaneDriver)                   \
    X(SkateboardDriver, SkateboardDriver)               \
    X(GyroboardDriver, GyroboardDriver)                 \
    X(UnicycleDriver, UnicycleDriver)                   \
    X(GliderDriver, GliderDriver)                       \
    X(MountDriver, MountDriver)                         \
    X(ShipDriver, ShipDriver)                           \
    X(SwimController, SwimController)

// Forward declarations suffice for the members, so users of this header do not pull in the header
// of every part.
#define APP_PART(Type, Name) class Type;
APP_HUMAN_PARTS(APP_PART)
#undef APP_PART
class AbstractVehicleDriver;
class AgentWeaponController;
class HandPropsHolder;
class IKTarget;
enum class ReactionType : int32_t;

/// A character on two legs. Its parts are known once it is initialised; each may be missing.
class HumanAgent : public Agent {
    ENGINE_TYPE(HumanAgent)
public:
// App:: is required, since most getters share the name of their type and hide it inside the class.
// The result refers to the member itself and changes if the agent is initialised again; copy it to
// hold on to a part.
#define APP_PART(Type, Name) \
    const engine::Ref<App::Type>& Name() const { return m_##Name; }
    APP_HUMAN_PARTS(APP_PART)
#undef APP_PART
    const engine::Ref<engine::CapsuleCollider>& CapsuleCollider() const { return m_CapsuleCollider; }
    // Like the other lists, it is emptied and refilled by OnInitialize, so do not keep iterators
    // across that call.
    const engine::List<engine::Ref<IKTarget>>& IKTargets() const { return m_IKTargets; }
    const engine::List<engine::Ref<HandPropsHolder>>& HandPropsHolders() const { return m_HandPropsHolders; }
    const engine::List<engine::Ref<AbstractVehicleDriver>>& Drivers() const { return m_Drivers; }
    const engine::List<engine::Ref<AgentWeaponController>>& WeaponControllers() const { return m_WeaponControllers; }

    /// The one he uses, or is entering or leaving.
    engine::Ref<VehicleComponents> GetVehicle() const;
    engine::Ref<AbstractVehicleDriver> GetDriver(const engine::Ref<VehicleComponents>& vehicle) const;
    // Finds a driver by class instead of by vehicle. If T is a base of several, the first in the
    // list wins.
    template <class T>
    engine::Ref<T> GetDriver() const {
        for (const auto& driver : m_Drivers)
            if (const auto found = driver.As<T>()) return found;
        return {};
    }
    // Counts only a driver who already sits, so it can be empty while GetVehicle returns the
    // vehicle he is just entering.
    engine::Ref<AbstractVehicleDriver> GetActiveVehicleDriver() const;
    bool IsSittingInAnyVehicle() const { return bool(GetActiveVehicleDriver()); }
    bool IsSittingInOpenableVehicle(engine::Ref<VehicleComponents>& vehicle) const;
    // For callers who need just the answer; the vehicle found is dropped.
    bool IsSittingInOpenableVehicle() const {
        engine::Ref<VehicleComponents> vehicle;
        return IsSittingInOpenableVehicle(vehicle);
    }

    // All three share one cooldown: until the last sound ends they do nothing and return 0, else its end in game
    // time.
    float PlayReactionSound(ReactionType reaction);
    float PlayScaredScreamSound(bool isLong);
    float PlayPainfulScreamSound();

protected:
    void OnInitialize() override;
    void OnResurrected() override;
    void OnYell() override;
    void OnHeat(float damage, const engine::Ref<engine::Sceneling>& attacker, float crimeMultiplier) override;
    engine::Ref<engine::Sceneling> GetTargetPosition() const override;

private:
    // Its body is in the .cpp, which works because the three sound methods that use it are there
    // too.
    template <class F>
    float PlaySound(F play);

// The macro gets a new body for each expansion, so every use must end with an #undef before the
// next #define.
#define APP_PART(Type, Name) engine::Ref<App::Type> m_##Name;
    APP_HUMAN_PARTS(APP_PART)
#undef APP_PART
    engine::Ref<engine::CapsuleCollider> m_CapsuleCollider;
    engine::List<engine::Ref<IKTarget>> m_IKTargets;
    engine::List<engine::Ref<HandPropsHolder>> m_HandPropsHolders;
    // Filled by the const GetTargetPosition on first use, hence mutable.
    mutable engine::Ref<engine::Sceneling> m_TargetPosition;
    float m_NextSoundTime = 0; ///< game time; silent until then
    engine::List<engine::Ref<AbstractVehicleDriver>> m_Drivers;
    engine::List<engine::Ref<AgentWeaponController>> m_WeaponControllers;
};

}
