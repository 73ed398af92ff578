/*
 * Stores dancing progress as one record per song under a common parent record. The parent is built
 * by the maker in the anonymous namespace and holds no songs at first. LoadSongs fills it from the
 * song names of a DropboxMusicManager, then hands each song its own record. A song's record
 * carries ownership, stars and high score, and can take over values from a cloud copy of itself.
 */
#include "activities/dancing/saves/DancingSaveEntity.h"
#include "activities/dancing/DropboxMusicManager.h"
#include "engine/core/Log.h"
#include "foundation/save/SaveEntities.h"

namespace App {

namespace {

// Nothing here reads this object again; it exists for what its constructor does with the maker at
// program start.
const JoinedSave<DancingMinigameSaveEntity>::Maker s_DancingSave([](const SavePlace& place) {
    return std::make_unique<DancingMinigameSaveEntity>(place.parentKey, place.name, place.onSaved);
});

}

MusicSaveEntity::MusicSaveEntity(std::string_view parentKey, std::string_view songName,
                                 std::function<void()> savedAction)
    : ActivitySaveEntity(parentKey, songName, std::move(savedAction)) {
    Keep("isOwned", &MusicSaveEntity::isOwned);
    Keep("name", &MusicSaveEntity::name);
    Keep("stars", &MusicSaveEntity::stars);
    Keep("highScore", &MusicSaveEntity::highScore);
}

void MusicSaveEntity::LoadData() {
    ActivitySaveEntity::LoadData();
    // Set after the base load, so the key wins over whatever name was stored.
    name = SettingsID;
}

void MusicSaveEntity::OnCloudDataMerge(MusicSaveEntity& cloudData) {
    // A record of another song, or a song owned on neither side, changes nothing.
    if (cloudData.SettingsID != SettingsID || (!isOwned && !cloudData.isOwned)) return;
    isOwned = true;
    stars = cloudData.stars;
    name = cloudData.name;
    highScore = cloudData.highScore;
}

void MusicSaveEntity::Dump() {
    engine::Log::Info("Entity Key: {0} SettingsID {1} fileName: {2}, stars: {3}, isOwned: {4}, highScore: {5}",
                      EntityKey, SettingsID, name, stars, isOwned, highScore);
}

std::string MusicSaveEntity::ToString() const {
    return engine::Format("MusicSaveEntity: SettingsID = {0}, name = {1}, stars = {2}, highScore = {3}, isOwned = {4}",
                          SettingsID, name, stars, highScore, isOwned);
}

void DancingMinigameSaveEntity::LoadSongs(DropboxMusicManager& manager, SaveEntities& saveEntities) {
    engine::List<std::string> keys;
    for (const Song& song : manager.Songs()) keys.Add(song->MusicName);
    // The children must exist before the loop below, because GetSongSave only looks them up.
    LoadChildren(keys, saveEntities, SlotType::Dancing);
    for (const Song& song : manager.Songs()) {
        song->saveEntity = GetSongSave(song->MusicName);
        // Comes after saveEntity is assigned, since the song's lock, stars and high score come
        // from that record.
        song->LoadMusicInfo();
    }
}

}
