#pragma once
#include "engine/storage/Preferences.h"
#include <condition_variable>

namespace engine {

/// An append-only file of checksummed records: a snapshot of the whole store, then one record per batch of changes.
/// When the batches outgrow the snapshot, the file is rewritten and replaced atomically; the old one is kept as a
/// backup.
class PreferenceFile {
public:
    /// A damaged file was recovered from, and is kept as `.damaged`. Stands in the store until somebody deletes it.
    static constexpr const char* RecoveredKey = "preferences.recovered";

    enum class Result { None, Written, Refused, Lost }; ///< refused: write it again; lost: write the whole store

    PreferenceFile(std::filesystem::path path, Preferences::Slots& slots);
    ~PreferenceFile();

    static void Append(std::string& batch, const Preferences::Slots::value_type& entry);
    /// Hands a batch to the worker; the one before must have its result.
    void Write(std::string batch, bool isWhole);
    Result TakeResult(bool wait);
    /// Why the last batch could not be written, as an `errno`; 0 when it was.
    int Error() const { return m_Error; }

private:
    enum class Damage { None, Tail, Inside };
    static bool Apply(std::string_view batch, Preferences::Slots& slots);
    Damage Read(const std::filesystem::path& path, Preferences::Slots& slots, size_t from = 0);
    Result WriteNow(const std::string& batch, bool isWhole);
    bool Rewrite(const Preferences::Slots& slots, bool keepOld);
    bool IsCut() const;
    void KeepBackup();
    void Abandon();
    std::filesystem::path Beside(const char* ending) const { return m_Path.string() + ending; }
    void Work();

    // After the start only the worker's:
    const std::filesystem::path m_Path;
    int m_Descriptor = -1;
    uint64_t m_Size = 0, m_WholeSize = 0; ///< bytes of the file, and of its first part, the whole store
    bool m_IsDamaged = false;             ///< the file at its place is to be kept
    bool m_HasWarned = false;
    std::chrono::steady_clock::time_point m_BackupDue;

    std::atomic<int> m_Error = 0;

    std::mutex m_Mutex;
    std::condition_variable m_Wake;
    std::optional<std::string> m_Batch;
    bool m_IsWhole = false, m_IsEnding = false;
    Result m_Result = Result::None;
    std::thread m_Worker;
};

}
