/*
 * Keeps the store in a file that one worker thread writes. The constructor reads the file into the
 * slots, mends or recovers it, and starts the worker last. From then on `Write` puts a batch under
 * the mutex, the worker appends it as a checksummed record or rewrites the whole file, and
 * `TakeResult` fetches the outcome. The mutex guards the batch, its flags and the result;
 * descriptor and sizes are used without it, because nobody but the worker touches them once it
 * runs. There is room for one batch, so each result has to be taken before the next `Write`.
 */
#include "engine/storage/PreferenceFile.h"
#include "engine/core/Log.h"
#include <cerrno>
#include <fcntl.h>
#include <unistd.h>

namespace engine {
namespace {

constexpr uint32_t RecordMark = 0x46455250; // "PREF"
constexpr size_t WholePart = 64 * 1024;     // bytes of one record of the whole store: what one damaged place can cost
// Spares a small store constant rewriting. With a snapshot of 100 KiB the file is rewritten once
// its batches exceed 100 + 256 = 356 KiB.
constexpr uint64_t LeastGrowth = 256 * 1024;
constexpr std::chrono::minutes BackupEvery{24 * 60}, FirstBackupAfter{5};

// Written as raw memory: 4 + 4 + 8 = 16 bytes without padding. Changing a field or its order makes
// existing files unreadable.
struct RecordHead {
    uint32_t mark, length;
    uint64_t checksum;
};
/// The first bytes of the file, a record of its own.
struct FileHead {
    uint32_t version = 1, unused = 0;
    // Bytes from the start of the file to the end of the snapshot, heads included. A file shorter
    // than this has lost part of the snapshot.
    uint64_t wholeSize = 0;
};

// The length goes into the starting value, and the cast keeps the sum the same whether `char` is
// signed or not.
uint64_t Checksum(std::string_view bytes) {
    uint64_t sum = 0xCBF29CE484222325 ^ bytes.size();
    for (char byte : bytes) sum = (sum ^ uint8_t(byte)) * 0x100000001B3;
    return sum;
}

std::string Record(std::string_view content) {
    const RecordHead head{RecordMark, uint32_t(content.size()), Checksum(content)};
    std::string record(reinterpret_cast<const char*>(&head), sizeof head);
    return record.append(content);
}

// A file that is missing or cannot be opened gives an empty string, which `Read` reports as
// `Damage::Inside`.
std::string Contents(const std::filesystem::path& path) {
    std::ostringstream all;
    all << std::ifstream(path, std::ios::binary).rdbuf();
    return std::move(all).str();
}

// `write` may take fewer bytes than it was given, so the rest is offered again. On failure `errno`
// holds the reason for the caller; a count of zero sets none, hence the substitute.
bool WriteAll(int descriptor, std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t count = ::write(descriptor, bytes.data(), bytes.size());
        if (count < 0 && errno == EINTR) continue;
        if (count == 0) errno = ENOSPC;
        if (count <= 0) return false;
        bytes.remove_prefix(size_t(count));
    }
    return true;
}

// Copies instead of casting, because values in a record are not aligned. When too few bytes are
// left, nothing is consumed.
template <class T>
bool TakeRaw(std::string_view& bytes, T& value) {
    if (bytes.size() < sizeof value) return false;
    std::memcpy(&value, bytes.data(), sizeof value);
    bytes.remove_prefix(sizeof value);
    return true;
}
template <class T>
void AddRaw(std::string& bytes, const T& value) {
    bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
}

// The length is checked against what is left before it is used. After a failure the length itself
// may be consumed already, so the caller has to give up on the batch.
bool TakeText(std::string_view& bytes, std::string& text) {
    uint32_t length = 0;
    if (!TakeRaw(bytes, length) || length > bytes.size()) return false;
    text = bytes.substr(0, length);
    bytes.remove_prefix(length);
    return true;
}

}

// An entry is the kind, the key's length, the key, and then the value. The int 7 under "hp" takes
// 1 + 4 + 2 + 4 = 11 bytes. A null value ends after its key and stands for a deletion.
void PreferenceFile::Append(std::string& batch, const Preferences::Slots::value_type& entry) {
    const auto& [key, slot] = entry;
    batch += char(slot.value.index());
    AddRaw(batch, uint32_t(key.size()));
    batch += key;
    std::visit(
        [&]<class T>(const T& value) {
            if constexpr (std::is_same_v<T, std::string>) {
                AddRaw(batch, uint32_t(value.size()));
                batch += value;
            } else if constexpr (!std::is_same_v<T, std::monostate>)
                AddRaw(batch, value);
        },
        slot.value);
}

// Replays entries in order, so a later one wins. The kinds are the indices of
// `Preferences::Value`; reordering that variant would change the meaning of existing files.
// Entries before an unreadable one stay applied.
bool PreferenceFile::Apply(std::string_view batch, Preferences::Slots& slots) {
    while (!batch.empty()) {
        const char kind = batch[0];
        batch.remove_prefix(1);
        std::string key, text;
        int number = 0;
        float real = 0;
        if (!TakeText(batch, key)) return false;
        if (kind == 0)
            slots.erase(key);
        else if (kind == 1 && TakeRaw(batch, number))
            slots[key].value = number;
        else if (kind == 2 && TakeRaw(batch, real))
            slots[key].value = real;
        else if (kind == 3 && TakeText(batch, text))
            slots[key].value = std::move(text);
        else
            return false;
    }
    return true;
}

PreferenceFile::PreferenceFile(std::filesystem::path path, Preferences::Slots& slots) : m_Path(std::move(path)) {
    std::error_code error;
    std::filesystem::create_directories(m_Path.parent_path(), error);
    Damage damage = Read(m_Path, slots);
    // A file cut exactly between two records passes every checksum; comparing it with the copy is
    // what reveals the loss.
    if (damage != Damage::Inside && IsCut()) damage = Damage::Inside;
    if (damage == Damage::Inside) {
        // Starts with the old file. Of this one only what follows their common beginning goes on top: the old one may
        // still have what is damaged here, and the records before would take it back.
        const std::string ours = Contents(m_Path), theirs = Contents(Beside(".old"));
        slots.clear();
        Read(Beside(".old"), slots);
        // If both files agree in their first 5000 bytes, records that end at or before byte 5000
        // are skipped and the later ones are applied.
        Read(m_Path, slots, size_t(std::ranges::mismatch(ours, theirs).in1 - ours.begin()));
        // On a first start there is neither file nor copy: nothing is logged and no recovery is
        // noted, and the rewrite simply creates an empty store.
        m_IsDamaged = std::filesystem::exists(m_Path, error);
        if (m_IsDamaged || !slots.empty()) {
            Log::Warning("Preferences {0} are damaged; {1} entries could be saved", m_Path.string(), slots.size());
            slots[RecoveredKey].value = 1;
        }
        // The file in place is not good enough to become the `.old` copy, so the existing copy
        // stays. If this fails, the descriptor stays closed and the first batch comes back as
        // `Lost`.
        Rewrite(slots, false);
    } else {
        if (damage == Damage::Tail)
            Log::Info("Preferences {0} end in the middle of a batch; {1} bytes were dropped", m_Path.string(),
                      std::filesystem::file_size(m_Path, error) - m_Size);
        m_Descriptor = ::open(m_Path.c_str(), O_WRONLY | O_APPEND | O_CLOEXEC);
        // Cuts off a broken end. New records behind it would turn it into damage in the middle at
        // the next start.
        if (m_Descriptor < 0 || ::ftruncate(m_Descriptor, off_t(m_Size)) != 0) Abandon();
    }
    m_BackupDue = std::chrono::steady_clock::now() + FirstBackupAfter;
    if (damage == Damage::None) KeepBackup();
    m_Worker = std::thread(&PreferenceFile::Work, this);
}

PreferenceFile::~PreferenceFile() {
    {
        // The worker looks for a batch before it looks at this flag, so one that is still waiting
        // gets written before the thread ends.
        const std::lock_guard lock(m_Mutex);
        m_IsEnding = true;
    }
    m_Wake.notify_all();
    m_Worker.join();
    if (m_Descriptor >= 0) ::close(m_Descriptor);
}

/// Takes every record whose checksum fits and that reaches beyond `from`. A broken end is what a kill leaves while a
/// batch is being added; anything else is damage.
PreferenceFile::Damage PreferenceFile::Read(const std::filesystem::path& path, Preferences::Slots& slots, size_t from) {
    const std::string file = Contents(path);
    m_Size = m_WholeSize = 0;
    // Stays at the maximum when the head of the file cannot be read, which makes the check at the
    // end report `Inside`.
    uint64_t wholeSize = UINT64_MAX;
    size_t at = 0, firstBroken = std::string::npos, lastRead = 0;
    while (at < file.size()) {
        std::string_view rest = std::string_view(file).substr(at);
        RecordHead head{};
        const bool fits = TakeRaw(rest, head) && head.mark == RecordMark && head.length <= rest.size() &&
                          Checksum(rest.substr(0, head.length)) == head.checksum;
        if (!fits) {
            firstBroken = std::min(firstBroken, at);
            // Searches for the next mark and goes on there. The same four letters inside a text
            // are no harm: they would also need a fitting length and checksum.
            at = file.find("PREF", at + 1);
            continue;
        }
        const std::string_view content = rest.substr(0, head.length);
        FileHead start;
        if (at == 0 && content.size() == sizeof start) {
            std::memcpy(&start, content.data(), sizeof start);
            wholeSize = start.wholeSize;
        } else if (at + sizeof head + head.length > from && !Apply(content, slots)) {
            // Content that does not parse counts as broken although its checksum fits. Since
            // `lastRead` still moves past it, the result is `Inside`.
            firstBroken = std::min(firstBroken, at);
        }
        at += sizeof head + head.length;
        lastRead = at;
    }
    // Good records up to byte 900 with rubbish behind them give `Tail`, as long as the snapshot
    // ends by 900. A broken place at 700 with a good record after it gives `Inside`.
    if (lastRead == 0 || wholeSize > file.size() || firstBroken < std::max<size_t>(lastRead, wholeSize))
        return Damage::Inside;
    m_Size = lastRead;
    m_WholeSize = wholeSize;
    return firstBroken == std::string::npos ? Damage::None : Damage::Tail;
}

/// Between two rewrites a file only grows. One whose copy begins with all of it, and goes on, has lost its end.
bool PreferenceFile::IsCut() const {
    std::ifstream file(m_Path, std::ios::binary), copy(Beside(".old"), std::ios::binary);
    std::string ours(m_Size, 0), theirs(m_Size, 0);
    // Needs `m_Size` from the `Read` just before. With no copy the read fails and the answer is
    // no.
    return file.read(ours.data(), std::streamsize(m_Size)) && copy.read(theirs.data(), std::streamsize(m_Size)) &&
           ours == theirs && copy.peek() != std::ifstream::traits_type::eof();
}

/// Copies a file in good order, unless there is a copy that is younger than a day.
void PreferenceFile::KeepBackup() {
    namespace fs = std::filesystem;
    const fs::path old = Beside(".old"), next = Beside(".copy");
    std::error_code error;
    const auto age = fs::file_time_type::clock::now() - fs::last_write_time(old, error);
    // A copy dated in the future, as after the clock was set back, has a negative age and is
    // replaced too.
    if (!error && age >= age.zero() && age < BackupEvery) return;
    // Copies under another name first, so that a copy that breaks off never takes the place of the
    // last good one.
    if (fs::copy_file(m_Path, next, fs::copy_options::overwrite_existing, error)) fs::rename(next, old, error);
    if (error) fs::remove(next, error);
}

/// Remembers why, and writes no more into this file.
void PreferenceFile::Abandon() {
    // Taken first, since `close` may change `errno`.
    m_Error = errno;
    if (m_Descriptor >= 0) ::close(std::exchange(m_Descriptor, -1));
}

/// The whole store into a new file, which then takes the old one's place.
bool PreferenceFile::Rewrite(const Preferences::Slots& slots, bool keepOld) {
    std::string file, part;
    const size_t headSize = sizeof(RecordHead) + sizeof(FileHead);
    for (const auto& entry : slots) {
        Append(part, entry);
        // Parts are closed between entries, so an entry never spans two records and a damaged one
        // costs no more than its own entries.
        if (part.size() >= WholePart) file += Record(part), part.clear();
    }
    if (!part.empty()) file += Record(part);
    // Both heads are 16 bytes, so records of 1000 bytes give a `wholeSize` of 1032.
    const FileHead start{.wholeSize = headSize + file.size()};
    file.insert(0, Record({reinterpret_cast<const char*>(&start), sizeof start}));

    const std::filesystem::path next = Beside(".new"), old = Beside(".old");
    const int descriptor = ::open(next.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_APPEND | O_CLOEXEC, 0600);
    if (descriptor < 0) {
        m_Error = errno;
        return false;
    }
    // The content must be on disk before the rename; otherwise a power cut could leave the name
    // pointing to an incomplete file.
    if (!WriteAll(descriptor, file) || ::fsync(descriptor) != 0) {
        m_Error = errno;
        ::close(descriptor);
        ::unlink(next.c_str());
        return false;
    }
    // A second link keeps the old content reachable as `.old` after the rename, without copying
    // it.
    if (keepOld) {
        ::unlink(old.c_str());
        (void)!::link(m_Path.c_str(), old.c_str());
    }
    // A damaged file may only be unreadable now, so it is moved, never replaced.
    if (m_IsDamaged) m_IsDamaged = ::rename(m_Path.c_str(), Beside(".damaged").c_str()) != 0;
    if (m_IsDamaged || ::rename(next.c_str(), m_Path.c_str()) != 0) {
        m_Error = errno;
        ::close(descriptor);
        return false;
    }
    // The rename is an entry in the folder, so the folder has to be flushed as well.
    const std::string folder = m_Path.has_parent_path() ? m_Path.parent_path().string() : ".";
    if (const int directory = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC); directory >= 0) {
        ::fsync(directory);
        ::close(directory);
    }
    if (m_Descriptor >= 0) ::close(m_Descriptor);
    m_Descriptor = descriptor;
    m_Size = m_WholeSize = file.size();
    return true;
}

PreferenceFile::Result PreferenceFile::WriteNow(const std::string& batch, bool isWhole) {
    if (isWhole) {
        // Parses the batch into a store of its own, because the slots of `Preferences` belong to
        // the main thread.
        Preferences::Slots slots;
        Apply(batch, slots);
        return Rewrite(slots, false) ? Result::Written : Result::Lost;
    }
    if (m_Descriptor < 0) return Result::Lost;
    const std::string record = Record(batch);
    const bool isWritten = WriteAll(m_Descriptor, record);
    if (!isWritten) {
        m_Error = errno;
        // Removes the half-written record, so the same batch can be appended again at a clean end.
        // If even that fails, the file is given up.
        if (::ftruncate(m_Descriptor, off_t(m_Size)) == 0) return Result::Refused;
    }
    // When flushing fails the system may drop what it could not write: from then on the file is not trusted.
    if (!isWritten || ::fdatasync(m_Descriptor) != 0) {
        Abandon();
        return Result::Lost;
    }
    m_Size += record.size();
    if (m_Size - m_WholeSize > m_WholeSize + LeastGrowth) {
        Preferences::Slots slots;
        // The snapshot is built from the file itself. If it does not read back whole, `Lost` makes
        // the main thread send everything from memory.
        if (Read(m_Path, slots) != Damage::None) {
            ::close(std::exchange(m_Descriptor, -1));
            return Result::Lost;
        }
        Rewrite(slots, true); // when there is no room now, the long file still holds everything
    } else if (std::chrono::steady_clock::now() >= m_BackupDue) {
        m_BackupDue += BackupEvery;
        KeepBackup();
    }
    return Result::Written;
}

void PreferenceFile::Work() {
    std::unique_lock lock(m_Mutex);
    for (;;) {
        m_Wake.wait(lock, [&] { return m_Batch || m_IsEnding; });
        if (!m_Batch) return;
        const std::string batch = std::move(*m_Batch);
        const bool isWhole = m_IsWhole;
        m_Batch.reset();
        // The disk is slow; without the lock the main thread can ask for the result meanwhile
        // without being held up.
        lock.unlock();
        const Result result = WriteNow(batch, isWhole);
        if (result == Result::Written) m_Error = 0;
        // Warns at the first failure of a row and stays silent until a batch has succeeded again.
        if (!std::exchange(m_HasWarned, result != Result::Written) && m_HasWarned)
            Log::Warning("Preferences {0} cannot be written now: {1}", m_Path.string(), std::strerror(m_Error));
        lock.lock();
        m_Result = result;
        m_Wake.notify_all();
    }
}

void PreferenceFile::Write(std::string batch, bool isWhole) {
    {
        const std::lock_guard lock(m_Mutex);
        m_Batch = std::move(batch);
        m_IsWhole = isWhole;
        m_Result = Result::None;
    }
    m_Wake.notify_all();
}

PreferenceFile::Result PreferenceFile::TakeResult(bool wait) {
    std::unique_lock lock(m_Mutex);
    // With `wait` a batch must have been handed over, or this never returns.
    // `Preferences::TakeResult` sees to that.
    if (wait) m_Wake.wait(lock, [&] { return m_Result != Result::None; });
    return std::exchange(m_Result, Result::None);
}

}
