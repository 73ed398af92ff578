/*
 * Describes the agent classes and two related components to the engine, and defines accessors of
 * the human, enemy and player agents.
 */
#include "agents/EnemyAgent.h"
#include "agents/HumanAgent.h"
#include "agents/InteractiveObject.h"
#include "agents/PlayerAgent.h"
#include "agents/Water.h"
#include "combat/PlayerWeapons.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "engine/physics/Collider.h"
#include "vehicles/VehicleComponents.h"
#include "settings/catalogues/AgentSettings.h"

ENGINE_DESCRIBE(App::InteractiveObject) {}
// The quoted name is separate from the member, so renaming only the member leaves the described
// name as it was.
ENGINE_DESCRIBE(App::HumanAgent) { type.Field("capsuleCollider", &HumanAgent::capsuleCollider); }
ENGINE_DESCRIBE(App::RagdollInteractor) {}
ENGINE_DESCRIBE(App::Water) {}
ENGINE_DESCRIBE(App::PlayerAgent) {}
ENGINE_DESCRIBE(App::EnemyAgent) {}

namespace App {

// The same call serves every accessor here, so its result must convert to a bool as well as to a
// Ref.
engine::Ref<VehicleComponents> HumanAgent::GetVehicle() const { return engine::NotBuiltYet(); }
bool HumanAgent::IsRagdolled() const { return engine::NotBuiltYet(); }
engine::Ref<WeaponBase> EnemyAgent::CurrentWeapon() const { return engine::NotBuiltYet(); }
engine::Ref<AgentWeaponController> PlayerAgent::ShootingController() const { return engine::NotBuiltYet(); }
engine::Ref<AgentWeaponController> PlayerAgent::MeleeWeaponController() const { return engine::NotBuiltYet(); }
engine::Ref<HeroSettingsItem> PlayerAgent::Settings() const { return engine::NotBuiltYet(); }

}
