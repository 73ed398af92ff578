#pragma once
#include "engine/scene/Component.h"
#include "foundation/gui/GuiVars.h"
#include "foundation/records/FieldState.h"
#include "foundation/records/VehicleType.h"

namespace App {

enum class GunType : int32_t;
class GameplayObjective;

// What screens and snippets show. The texts in waves stay until the first write.

struct WeaponVars {
    BoolVar hasWeapon{false};
    StringVar name{"~Weapon~"};
    IntVar ammo{0}; ///< in the clip
    IntVar clipSize{0};
    IntVar ammoReserve{0};
    BoolVar isMeleeWeapon{false};
    StringVar id{""};
};

struct GrenadeVars {
    BoolVar hasGrenade{false};
    EnumVar<GunType> type{GunType{}};
    IntVar ammo{0};
};

struct ExoskeletonVars {
    BoolVar HasExoskeleton{false};
    StringVar Name{"~Exoskeleton~"};
};

struct PlayerVars {
    WeaponVars weapon;
    GrenadeVars grenade;
    ExoskeletonVars exoskeleton;
    IntVar score{10}; ///< the game's money
    IntVar jxCoins{0};
    IntVar level{0};
    IntVar prisonFightWins{0};
    FloatVar health{1}; ///< 0..1, like energy and oxygen
    FloatVar energy{0};
    FloatVar oxygen{0};
    FloatVar armor{0}; ///< points
    BoolVar inWater{false};
    BoolVar underWater{false};
};

struct SimpleMissionVars {
    BoolVar missionActive{false};
    BoolVar counterActive{false};
    StringVar missionLabel{"~Mission label~"};
    IntVar remainTime{119}; ///< whole seconds
};

struct ObjectiveVars {
    StringVar remainingText{""};
    StringVar shortDescription{""};
    StringVar longDescription{""};
    float updateTime = 0; ///< seconds until the remaining time is written anew

    void Refresh(const engine::Ref<GameplayObjective>& objective);
    void Clean();
    void RefreshRemainingTime(float seconds);
};

struct BossVars {
    FloatVar health{1}; ///< 0..1
    StringVar name{""};
};

struct FarmingVars {
    ObjectVar<engine::Component> activeField; ///< a `Field`
    FloatVar progressPercentage{0};
    BoolVar harvestAvaiable{false};
    BoolVar resetAvaiable{false};
    BoolVar notificationsAvaiable{false};
    BoolVar playerIsInFarmlands{false};
    EnumVar<FieldState> fieldStateVar{FieldState::Grassy};
};

/// One tree for all screens and snippets of a scene.
class GlobalVars final : public engine::Object {
public:
    PlayerVars player;
    SimpleMissionVars simpleMission;
    ObjectiveVars objective;
    BossVars boss;
    FarmingVars farming;
    IntVar crimeStarCount{2};
    FloatVar crimeStarProgress{0};
    EnumVar<VehicleType> vehicleType{VehicleType::Car};
    StringVar vehicleID{""};
};

}
