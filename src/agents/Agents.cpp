#include "agents/EnemyAgent.h"
#include "agents/HumanAgent.h"
#include "agents/InteractiveObject.h"
#include "agents/PlayerAgent.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"
#include "engine/physics/Collider.h"
#include "settings/catalogues/AgentSettings.h"

ENGINE_DESCRIBE(App::InteractiveObject) {}
ENGINE_DESCRIBE(App::HumanAgent) { type.Field("capsuleCollider", &HumanAgent::capsuleCollider); }
ENGINE_DESCRIBE(App::PlayerAgent) {}
ENGINE_DESCRIBE(App::EnemyAgent) {}

namespace App {

engine::Ref<WeaponBase> EnemyAgent::CurrentWeapon() const { return engine::NotBuiltYet(); }
engine::Ref<HeroSettingsItem> PlayerAgent::Settings() const { return engine::NotBuiltYet(); }

}
