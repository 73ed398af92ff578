/*
 * Copies the state of the game into the vars that the screens show. Each writer fills one group
 * and is registered during static initialization with a name and a test of the scene type that
 * says where it applies. Several writers return early when their source is missing, which leaves
 * the last values standing, while the quest writer clears its texts. ObjectiveVars does the
 * formatting for the quest writer and slows down the renewal of the remaining time.
 */
#include "activities/farming/FieldsManager.h"
#include "activities/prison/PrisonFightSaveEntity.h"
#include "activities/quests/QuestManager.h"
#include "engine/core/Text.h"
#include "engine/loop/Time.h"
#include "foundation/app/gameplay/GameplayDirectorBase.h"
#include "foundation/app/messaging/ServiceLocator.h"
#include "foundation/gui/GlobalVars.h"
#include "foundation/gui/MvcApp.h"
#include "foundation/gui/VarsManager.h"
#include "foundation/records/GunType.h"
#include "foundation/save/SaveEntities.h"
#include "foundation/settings/catalogues/VehicleSettings.h"
#include "foundation/settings/catalogues/WeaponSettings.h"
#include "world/abilities/exoskeletons/PlayerExoskeletonsComponent.h"
#include "world/ai/BossManager.h"
#include "world/characters/EnergyScript.h"
#include "world/characters/PlayerAgent.h"
#include "world/characters/damage/Armor.h"
#include "world/characters/damage/Health.h"
#include "world/combat/guns/GrenadeThrowController.h"
#include "world/combat/guns/ShotController.h"
#include "world/combat/melee/MeleeWeaponController.h"
#include "world/crime/CrimeManager.h"
#include "world/jobs/MissionHud.h"
#include "world/player/SwimController.h"
#include "world/player/progression/ExperienceManager.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/weapons/IWeapon.h"

// What the screens show of the player, the mission, the boss and the farm.

namespace App {

void ObjectiveVars::Refresh(const engine::Ref<GameplayObjective>& objective) {
    if (!objective) return Clean();
    shortDescription.SetValue(objective->ShortDecription());
    longDescription.SetValue(objective->LongDescription());
    // A hidden time limit is passed on as 0, which blanks the text just as a limit that has run
    // out does.
    RefreshRemainingTime(objective->HideTimeLimit() ? 0 : objective->RemainingTime());
}

void ObjectiveVars::Clean() {
    shortDescription.SetValue("");
    longDescription.SetValue("");
    remainingText.SetValue("");
}

// Meant to be called once a frame, since each call takes one frame's time off the countdown. The
// text is renewed about four times a second; calls in between leave it alone. Zero, negative and
// NaN times blank it at once, without waiting.
void ObjectiveVars::RefreshRemainingTime(float seconds) {
    if (!(seconds > 0)) return remainingText.SetValue("");
    updateTime -= engine::Time::Delta();
    if (updateTime > 0) return;
    updateTime = 0.25f;
    // Both parts are cut, not rounded: 125.7 seconds give 2 minutes and 5.7 left over, shown as
    // 2:05. Rounding could turn 59.7 into 0:60.
    const int minutes = int(seconds / 60);
    remainingText.SetValue(engine::Format("{0:0}:{1:00}", minutes, int(seconds - minutes * 60)));
}

namespace {

using engine::Ref;
using Player = const Ref<PlayerAgent>&;

bool IsCity(SceneType scene) { return scene == SceneType::Game; }

/// Everywhere but where neither the hero nor his money is shown.
bool ShowsPlayer(SceneType scene) {
    // The list names the exceptions, so a newly added scene type shows the player unless it is
    // entered here.
    switch (scene) {
    case SceneType::RouletteMiniGame:
    case SceneType::LockpickingMiniGame:
    case SceneType::HorsesRaceMiniGame:
    case SceneType::SuitsSlotMiniGame:
    case SceneType::None:
    case SceneType::ReloadingScene:
    case SceneType::Unspecified: return false;
    default: return true;
    }
}

void WriteCrime(GlobalVars& vars, MvcApp& app, Player) {
    // The gameplay director has to exist whenever this writer runs. A missing crime manager leaves
    // the stars as they were.
    const auto crime = app.GameplayDirector()->GetManager<CrimeManager>();
    if (!crime) return;
    vars.crimeStarCount.SetValue(crime->starCount);
    vars.crimeStarProgress.SetValue(crime->starProgress);
}

void WritePlayer(GlobalVars& vars, MvcApp& app, Player player) {
    const auto saves = app.Scene()->Saves();
    if (!saves) return;
    PlayerVars& to = vars.player;
    // Score and coins come from the save, so they are written before the check for a player and
    // also reach scenes without one.
    to.score.SetValue(saves->playerSave.Score.Value());
    to.jxCoins.SetValue(saves->playerSave.JxcoinsQuantity.Value());
    const SceneType scene = app.GetSceneType();
    const bool isFighting = scene == SceneType::PrisonFightClub;
    // The rest needs a player and one of these four scenes; elsewhere the vars keep their last
    // values.
    if (!player || !(isFighting || scene == SceneType::Game || scene == SceneType::AirTracksMinigame ||
                     scene == SceneType::BoringGame))
        return;

    if (isFighting && saves->prisonFightMinigameSaveEntity)
        to.prisonFightWins.SetValue(saves->prisonFightMinigameSaveEntity->wins);
    // Each part is optional, and a missing one leaves its var untouched. Armor is searched for in
    // the children too, while the others are looked up on the player himself.
    if (const auto health = player->FindComponent<Health>()) to.health.SetValue(health->GetCurrentHealth());
    if (const auto armor = player->FindInChildren<Armor>()) to.armor.SetValue(armor->CurrentArmor());
    if (const auto energy = player->FindComponent<EnergyScript>()) to.energy.SetValue(energy->GetCurrentEnergy());
    // Levels are counted from zero in the calculation and from one on the screen, so a result of 0
    // is shown as level 1.
    to.level.SetValue(ExperienceManager::GetLevelFromExperience(saves->playerSave.Experience.Value()) + 1);
    if (const auto swim = player->FindComponent<SwimController>()) {
        // Oxygen is written as a share of the maximum: 30 of 40 gives 0.75. The test keeps a
        // maximum of zero from being divided by.
        to.oxygen.SetValue(swim->maxOxygen > 0 ? swim->currentOxygen / swim->maxOxygen : 0);
        to.inWater.SetValue(swim->running);
        // Being under water counts only while he swims.
        to.underWater.SetValue(swim->running && swim->IsUnderwater());
    }
}

/// On foot the screen names the vehicle beside him.
void WriteVehicle(GlobalVars& vars, MvcApp&, Player player) {
    const auto vehicle = player ? player->GetVehicle() : nullptr;
    // With no vehicle the last type and ID stay, so readers need another var, such as
    // closeToVehicle in the game view, to know whether one is there.
    if (!vehicle) return;
    vars.vehicleType.SetValue(vehicle->type);
    // The ID in the settings comes first; the vehicle's own is used when it has no settings.
    vars.vehicleID.SetValue(vehicle->Settings() ? vehicle->Settings()->ID() : vehicle->vehicleID);
}

void WriteWeapon(GlobalVars& vars, MvcApp&, Player player) {
    if (!player) return;
    WeaponVars& to = vars.player.weapon;
    Ref<IWeapon> weapon;
    // The order decides: a weapon held by the shot controller wins, and the melee controller is
    // asked only if there is none.
    for (const auto& controller : {Ref<AgentWeaponController>(player->ShotController()),
                                   Ref<AgentWeaponController>(player->MeleeWeaponController())})
        if (!weapon && controller) weapon = controller->GetWeapon();
    // Readers must check this before the rest, because without a weapon the name, ammo and the
    // others keep their old values.
    to.hasWeapon.SetValue(bool(weapon));
    if (weapon) {
        to.name.SetValue(weapon->GetGunName());
        to.ammo.SetValue(weapon->GetAmmo());
        to.ammoReserve.SetValue(weapon->GetAmmoReserve());
        to.clipSize.SetValue(weapon->GetClipSize());
        to.isMeleeWeapon.SetValue(IsMelee(weapon->GetGunType()));
        to.id.SetValue(weapon->Settings()->ID());
    }
    const auto exoskeletons = player->FindComponent<ExoskeletonComponentBase>();
    const bool hasExoskeleton = exoskeletons && exoskeletons->IsWorn();
    ExoskeletonVars& worn = vars.player.exoskeleton;
    // The name is written when the suit goes from not worn to worn. This has to come before the
    // next line, which overwrites the old state it compares with.
    if (hasExoskeleton && !worn.HasExoskeleton.Value()) worn.Name.SetValue(exoskeletons->Name());
    worn.HasExoskeleton.SetValue(hasExoskeleton);
}

void WriteGrenade(GlobalVars& vars, MvcApp&, Player player) {
    if (!player) return;
    const auto thrower = player->FindComponent<GrenadeThrowController>();
    // Unknown covers both no thrower and nothing selected. Any other type proves that the thrower
    // exists, which the ammo line below relies on.
    const GunType type = thrower ? thrower->SelectedType() : GunType::Unknown;
    GrenadeVars& to = vars.player.grenade;
    to.hasGrenade.SetValue(type != GunType::Unknown);
    // The last type is kept when the grenades are gone, while the ammo drops to 0.
    if (type != GunType::Unknown) to.type.SetValue(type);
    to.ammo.SetValue(type != GunType::Unknown ? thrower->SelectedAmmo() : 0);
}

void WriteSimpleMission(GlobalVars& vars, MvcApp&, Player) {
    const auto label = ServiceLocator::Get<MissionLabel>();
    SimpleMissionVars& to = vars.simpleMission;
    to.missionActive.SetValue(label && label->Active());
    // Without an active mission the label and the counter are not updated, so missionActive has to
    // be read first.
    if (!to.missionActive.Value()) return;
    std::string text = label->Label();
    // One line break is removed at most, and an empty text passes through unchanged.
    if (text.ends_with('\n')) text.pop_back(); // it would make the card one line higher
    to.missionLabel.SetValue(text);
    const auto timer = ServiceLocator::Get<MissionTimer>();
    to.counterActive.SetValue(timer && timer->Active());
    if (timer) to.remainTime.SetValue(timer->GetRemainTime());
}

void WriteQuest(GlobalVars& vars, MvcApp& app, Player) {
    const auto quests = app.GameplayDirector()->GetManager<QuestManager>();
    // A missing manager, quest or objective ends up as a null objective, which clears the texts so
    // that no finished quest stays on the screen.
    const auto quest = quests ? quests->CurrentQuest() : Ref<Quest>();
    vars.objective.Refresh(quest ? quest->CurrentObjective() : Ref<GameplayObjective>());
}

void WriteBoss(GlobalVars& vars, MvcApp&, Player) {
    const auto bosses = ServiceLocator::Get<BossManager>();
    // Once the boss is gone, his last name and health remain in the vars.
    if (!bosses || !bosses->boss) return;
    if (const auto health = bosses->boss->Health()) vars.boss.health.SetValue(health->GetCurrentHealth());
    vars.boss.name.SetValue(bosses->boss->Name);
}

void WriteFarming(GlobalVars& vars, MvcApp&, Player) {
    const auto fields = ServiceLocator::Get<FieldsManager>(false);
    if (!fields) return;
    FarmingVars& to = vars.farming;
    const Ref<Field> field = fields->ActiveField();
    // With no active field the state reads as grassy with a progress of 0, and both the harvest
    // and the reset are unavailable.
    const FieldState state = field ? field->State() : FieldState::Grassy;
    to.activeField.SetValue(field);
    to.fieldStateVar.SetValue(state);
    to.progressPercentage.SetValue(field ? field->CurrentStateProgress() : 0);
    // A grown field alone is not enough; it also needs an active plant cluster.
    to.harvestAvaiable.SetValue(field && field->HasActivePlantCluster() && state == FieldState::Grown);
    to.resetAvaiable.SetValue(field && state == FieldState::Dead);
    to.notificationsAvaiable.SetValue(fields->HasNewNotification);
    to.playerIsInFarmlands.SetValue(fields->PlayerIsInFarmlands());
}

// The lambda runs for its effect, and the bool only gives it a place at namespace scope. A new
// writer needs an entry here: its name, its scene test and its function.
const bool isAdded = [] {
    for (const VarsManager::Writer& writer : {VarsManager::Writer{"crime", IsCity, WriteCrime},
                                              {"player", ShowsPlayer, WritePlayer},
                                              {"vehicle", IsCity, WriteVehicle},
                                              {"weapon", IsCity, WriteWeapon},
                                              {"grenade", IsCity, WriteGrenade},
                                              {"mission", IsCity, WriteSimpleMission},
                                              {"quest", IsCity, WriteQuest},
                                              {"boss", IsCity, WriteBoss},
                                              {"farming", IsCity, WriteFarming}})
        VarsManager::Add(writer);
    return true;
}();

}
}
