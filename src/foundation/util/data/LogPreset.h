/*
 * Defines the log categories and, for each, which kinds of messages are wanted. LOG_CATEGORIES is
 * the one list of names, expanded here into the enumeration and again where the names are
 * described, so a new category is added in that list alone. A LogPreset holds the items, and
 * IsDefined finds the one for a category and tests its switches.
 */
#pragma once
#include "engine/assets/Asset.h"

namespace App {

#define LOG_CATEGORIES(X)   \
    X(GUI)                  \
    X(AI)                   \
    X(Interaction)          \
    X(Objective)            \
    X(User)                 \
    X(Cloud)                \
    X(IAP)                  \
    X(ADs)                  \
    X(Vehicle)              \
    X(Scene)                \
    X(Quests)               \
    X(Save)                 \
    X(Items)                \
    X(Ability)              \
    X(Game)                 \
    X(Skill)                \
    X(Audio)                \
    X(Settings)             \
    X(Spawn)                \
    X(Localization)         \
    X(Loot)                 \
    X(Effects)              \
    X(Shop)                 \
    X(Player)               \
    X(Weapon)               \
    X(Health)               \
    X(Leveling)             \
    X(Jobs)                 \
    X(Energy)               \
    X(Crime)                \
    X(Farming)              \
    X(Clothes)              \
    X(Boss)                 \
    X(Animals)              \
    X(ServiceLocator)       \
    X(DeadTrigger)          \
    X(AssetPacks)           \
    X(Agent)                \
    X(Notifications)        \
    X(System)               \
    X(Household)            \
    X(Mining)               \
    X(Vegetation)           \
    X(HairDressing)         \
    X(ProgressTracker)      \
    X(DedoZeded)            \
    X(Analytics)            \
    X(FragmentableObjects)  \
    X(RateApp)              \
    X(BreakableItem)        \
    X(HitZones)             \
    X(EmptyVehiclesSpawner) \
    X(PromoCode)            \
    X(VehiclesSpawner)      \
    X(Exoskeleton)          \
    X(ObjectManagement)     \
    X(LuckyWheel)           \
    X(GameEvents)           \
    X(TargetsManager)       \
    X(BehaviorTree)         \
    X(AI_Activity)          \
    X(AI_Dialogs)           \
    X(Nintendo)             \
    X(Weather)              \
    X(GameplayServices)

// Numbered from 0 in the order of the list: GUI is 0, AI 1, Interaction 2. A name inserted in the
// middle shifts the numbers of those after it, which matters wherever the plain number is kept.
enum class LogCategory : int32_t {
#define LOG_CATEGORY(name) name,
    LOG_CATEGORIES(LOG_CATEGORY)
#undef LOG_CATEGORY
};

/// Which kinds of messages of one category are wanted.
struct LogPresetItem {
    ENGINE_RECORD(LogPresetItem)
    LogCategory Category = LogCategory::GUI;
    // All off at first, so a new item wants nothing until a kind is switched on.
    bool Info = false, Warning = false, Error = false;

    void All() { Info = Warning = Error = true; }
    void None() { Info = Warning = Error = false; }
    std::string ToText() const;
};

class LogPreset final : public engine::Asset {
    ENGINE_TYPE(LogPreset)
public:
    /// Whether the category's first item wants one of the kinds asked for.
    bool IsDefined(LogCategory category, bool isLog, bool isWarning, bool isError) const;

    // The order matters only between items of the same category, as IsDefined stops at the first
    // match.
    engine::List<LogPresetItem> Presets;
};

}
