/*
 * Builds the save tree for daily rewards, the challenge track and the challenges, and passes load,
 * save, delete, dump and cloud merge on to each child. The challenges are created once from the
 * settings, in the constructor, and every walk over them goes through AllChallenges, which fixes
 * their order. A save in a child is reported upwards through the callback it was given. Drawing
 * new challenges and testing whether one has expired build on the same tree.
 */
#include "activities/loot/saves/ProgressTrackerSaveEntity.h"
#include "activities/loot/progress/ProgressTrackerSettings.h"
#include "engine/math/Random.h"
#include "foundation/save/JoinedSave.h"
#include "foundation/settings/SettingsManager.h"

namespace App {

static const JoinedSave<ProgressTrackerSaveEntity>::Maker s_ProgressTracker([](const SavePlace& place) {
    return std::make_unique<ProgressTrackerSaveEntity>(place.parentKey, place.name, place.gameConfig, place.onSaved);
});

// The children take EntityKey, which the base class sets up, so the base must be initialised
// before them. Their callbacks capture this, so the object must stay at its address.
ProgressTrackerSaveEntity::ProgressTrackerSaveEntity(std::string_view parentKey, std::string_view key,
                                                     const engine::Ref<IGameConfig>& gameConfig,
                                                     std::function<void()> savedAction)
    : CloudSaveEntity(parentKey, key, std::move(savedAction)),
      DailyRewardsSaveEntity(EntityKey, [this] { OnChildSavedAction(); }),
      ChallengeTrackSaveEntity(EntityKey, gameConfig, [this] { OnChildSavedAction(); }) {
    CreateChallenges();
}

void ProgressTrackerSaveEntity::CreateChallenges() {
    for (const ChallengeSettingsItem& item : SettingsManager::ChallengeSettings()->Challenges()) {
        // The first enabled item of a challenge type wins; later items of the same type are
        // skipped.
        if (item.IsDisabled() || ChallengeSaveEntities.Find(item.ChallengeType())) continue;
        Challenges challenges;
        for (const ChallengeDuration duration : AllChallengeDurations)
            if (int(item.ActiveDurations()) & int(duration))
                challenges.Add(std::make_shared<ChallengeSaveEntity>(EntityKey, item.ID(), duration,
                                                                     [this] { OnChildSavedAction(); }));
        // Set even when no duration matched, so a type with an empty list still counts as taken.
        ChallengeSaveEntities.Set(item.ChallengeType(), challenges);
    }
}

ProgressTrackerSaveEntity::Challenges ProgressTrackerSaveEntity::AllChallenges() const {
    Challenges all;
    for (const auto& [type, challenges] : ChallengeSaveEntities)
        for (const Challenge& challenge : challenges) all.Add(challenge);
    return all;
}

bool ProgressTrackerSaveEntity::IsChallengeExpired(const ChallengeSaveEntity& challenge) const {
    // Throws std::out_of_range when the category has no refresh time, so the times must be filled
    // in before this is asked.
    const engine::DateTime refreshed = ChallengeTrackSaveEntity.CategoryRefreshTimes.at(challenge.ChallengeDuration);
    // Fractions of a second are cut off and the limit itself is not yet expired: with a duration
    // of 86400, 86400.9 seconds still count as valid and 86401 do not.
    return int64_t((engine::DateTime::UtcNow() - refreshed).TotalSeconds()) >
           SettingsManager::ProgressTrackerSettings()->GetChallengeCategoryDuration(challenge.ChallengeDuration);
}

ProgressTrackerSaveEntity::Challenges ProgressTrackerSaveEntity::GetInactiveChallengesData(ChallengeDuration duration,
                                                                                           int amount) {
    Challenges pool, abandoned, drawn;
    for (const Challenge& challenge : AllChallenges()) {
        if (challenge->ChallengeDuration != duration) continue;
        if (challenge->State == ChallengeState::Inactive) pool.Add(challenge);
        if (challenge->State == ChallengeState::Abandoned) abandoned.Add(challenge);
    }
    // All abandoned ones of this duration are reset, not just as many as are lacking. For an
    // amount of 3 with 2 inactive and 4 abandoned, the pool grows to 6, and the 3 that are not
    // drawn stay inactive.
    if (pool.Count() < amount)
        for (const Challenge& challenge : abandoned) pool.Add(challenge)->ResetChallenge();
    // A drawn challenge leaves the pool, so none comes twice, and a small pool gives fewer than
    // asked. Drawing does not change the state: until the caller starts them, the same ones can be
    // drawn again.
    while (drawn.Count() < amount && !pool.IsEmpty()) {
        const size_t index = size_t(engine::Random::Range(0, pool.Count()));
        drawn.Add(pool[index]);
        pool.RemoveAt(index);
    }
    return drawn;
}

ProgressTrackerSaveEntity::Challenge ProgressTrackerSaveEntity::GetInactiveChallengeData(ChallengeDuration duration) {
    // Shares the side effect of the larger draw: with no inactive challenge left, the abandoned
    // ones of this duration are reset.
    const Challenges drawn = GetInactiveChallengesData(duration, 1);
    return drawn.IsEmpty() ? nullptr : drawn.First();
}

// The pointers are borrowed from the members and the challenge map, so the list is built anew for
// each use and should not be kept.
engine::List<AbstractSaveEntity*> ProgressTrackerSaveEntity::Children() {
    engine::List<AbstractSaveEntity*> children{&DailyRewardsSaveEntity, &ChallengeTrackSaveEntity};
    for (const Challenge& challenge : AllChallenges()) children.Add(challenge.get());
    return children;
}

void ProgressTrackerSaveEntity::LoadData() {
    for (AbstractSaveEntity* child : Children()) child->Load();
}

void ProgressTrackerSaveEntity::SaveData() {
    for (AbstractSaveEntity* child : Children()) child->Save();
}

void ProgressTrackerSaveEntity::DeleteData() {
    for (AbstractSaveEntity* child : Children()) {
        child->CheckLoad();
        child->Delete();
    }
}

void ProgressTrackerSaveEntity::Dump() {
    for (AbstractSaveEntity* child : Children()) child->Dump();
}

// The cloud copy is built from the same catalogue, so both sides have the same challenges in the same order.
void ProgressTrackerSaveEntity::OnCloudResolveType_Merge(ProgressTrackerSaveEntity& cloudData) {
    DailyRewardsSaveEntity.MergeCloudData(&cloudData.DailyRewardsSaveEntity, CloudInfoData);
    ChallengeTrackSaveEntity.MergeCloudData(&cloudData.ChallengeTrackSaveEntity, CloudInfoData);
    const Challenges local = AllChallenges(), cloud = cloudData.AllChallenges();
    // Pairs the challenges by position and is bounded by the local count, so the cloud list must
    // be at least as long.
    for (size_t i = 0; i < local.size(); ++i) local[i]->MergeCloudData(cloud[i].get(), CloudInfoData);
}

}
