/*
 * Tests a key-value store that holds its values in memory and writes changes to a file in batches:
 * on Flush, during Tick, or when the object is destroyed. Many tests therefore close a store by
 * leaving a scope, change the bytes on disk and open another store on the same path to see what it
 * recovers. Beside the file stand a copy ending in .old, from which lost values are taken, and one
 * ending in .damaged, which keeps the bytes of a file that could not be read whole.
 */
#include "engine/storage/Preferences.h"
#include "engine/core/Log.h"
#include "engine/storage/PreferenceFile.h"
#include <csignal>
#include <sys/mount.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

using engine::Preferences;
namespace fs = std::filesystem;

namespace {

class Storage : public testing::Test {
protected:
    Storage() { fs::create_directories(folder); }
    ~Storage() override { fs::remove_all(folder); }
    // The process id keeps test processes that run at the same time apart. The folder must be
    // declared before the file, whose path is built from it.
    const fs::path folder = fs::temp_directory_path() / ("preferences-" + std::to_string(getpid())),
                   file = folder / "prefs";

    static std::string Read(const fs::path& path) {
        std::ostringstream all;
        all << std::ifstream(path, std::ios::binary).rdbuf();
        return all.str();
    }
    static void Write(const fs::path& path, std::string_view bytes) { std::ofstream(path, std::ios::binary) << bytes; }
};

}

TEST_F(Storage, KeepsEveryKind) {
    {
        Preferences prefs;
        prefs.Open(file);
        prefs.SetInt("Säve>a|Param:int", -5);
        prefs.SetFloat("b", 0.1f);
        // The length is given because the text holds a zero byte, at which a plain literal would
        // end: two bytes for the letter, then the zero and the newline.
        prefs.SetText("c", std::string("ř\0\n", 4));
        prefs.SetInt("gone", 1);
        prefs.SetInt("group>1", 1);
        prefs.SetText("group>2", "x");
        // From here on the keys deleted below are on disk, so the deletions have to be stored as
        // well for the keys to stay away.
        EXPECT_TRUE(prefs.Flush());
        prefs.Delete("gone");
        prefs.DeletePrefix("group>");
        prefs.SetInt("b2", 7);
        EXPECT_FALSE(prefs.Has("group>1"));
    } // the rest is written here
    Preferences prefs;
    prefs.Open(file);
    EXPECT_EQ(prefs.GetInt("Säve>a|Param:int"), -5);
    EXPECT_EQ(prefs.GetFloat("b"), 0.1f);
    EXPECT_EQ(prefs.GetText("c"), std::string("ř\0\n", 4));
    EXPECT_EQ(prefs.GetInt("b2"), 7);
    EXPECT_EQ(prefs.GetInt("c", 3), 3); // another kind
    for (const char* key : {"gone", "group>1", "group>2", "never"}) EXPECT_FALSE(prefs.Has(key)) << key;
}

TEST_F(Storage, FlushesAutomatically) {
    Preferences prefs, other;
    prefs.Open(file);
    prefs.SetInt("a", 1);
    // Flush is not called, so Tick alone has to bring the value to disk. The second store reads
    // the file again in every tenth round, and the test gives up after 300 rounds, about 3 s.
    for (int i = 0; i < 300 && !other.Has("a"); ++i) {
        prefs.Tick();
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        if (i % 10 == 0) other.Open(file);
    }
    EXPECT_EQ(other.GetInt("a"), 1);
}

// A child writes batches without end and is killed at any moment. What it was told to be safe must be there, and no
// batch by halves. The texts make the file grow, so that it is written anew many times.
TEST_F(Storage, SurvivesKills) {
    int safe = 0;
    for (int run = 0; run < 60; ++run) {
        int pipe[2];
        ASSERT_EQ(::pipe(pipe), 0);
        const pid_t child = fork();
        if (child == 0) {
            Preferences prefs;
            prefs.Open(file);
            // Counting goes on from the number that earlier runs stored. "first" is set before the
            // texts and "last" after them, so half a batch would show two different numbers.
            for (int i = prefs.GetInt("first") + 1;; ++i) {
                prefs.SetInt("first", i);
                for (int k = 0; k < 40; ++k)
                    prefs.SetText("text" + std::to_string(k), std::string(1000, char('a' + (i + k) % 26)));
                prefs.SetInt("last", i);
                if (!prefs.Flush()) _exit(1);
                // A number is reported only after its Flush succeeded, so the parent may hold the
                // store to it.
                if (write(pipe[1], &i, sizeof i) != sizeof i) _exit(1);
            }
        }
        // If the parent kept this end open, its reads would never meet an end of file after the
        // child's death.
        close(pipe[1]);
        int told = 0, status = 0;
        if (run % 2 && read(pipe[0], &told, sizeof told) == sizeof told) safe = told; // else it may die while it starts
        // Spreads the kills over 0 to 29.91 ms: run 30 waits 29,910 µs, run 31 starts over at 907
        // µs.
        std::this_thread::sleep_for(std::chrono::microseconds(run * 997 % 30000));
        kill(child, SIGKILL);
        while (read(pipe[0], &told, sizeof told) == sizeof told) safe = told;
        close(pipe[0]);
        waitpid(child, &status, 0);
        // The kill must be what ended the child. After a failed Flush or write it would have left
        // by itself with code 1.
        ASSERT_TRUE(WIFSIGNALED(status));

        Preferences prefs;
        prefs.Open(file);
        const int first = prefs.GetInt("first");
        // A batch may reach the disk just before the kill without being reported, so "first" may
        // be ahead of what was told but never behind.
        ASSERT_GE(first, safe);
        ASSERT_EQ(prefs.GetInt("last"), first);
        if (first) ASSERT_EQ(prefs.GetText("text7"), std::string(1000, char('a' + (first + 7) % 26)));
    }
    // Makes sure that the runs got some work done and did not pass on empty files.
    EXPECT_GT(safe, 20);
}

// A power cut may leave the file cut anywhere behind what was already safe.
TEST_F(Storage, SurvivesACutOrDamagedFile) {
    std::vector<size_t> safeSizes;
    {
        Preferences prefs;
        prefs.Open(file);
        for (int i = 0; i < 4; ++i) {
            prefs.SetInt("a", i), prefs.SetInt("b", i);
            prefs.Flush();
            safeSizes.push_back(fs::file_size(file));
        }
    }
    const std::string whole = Read(file);
    for (size_t size = safeSizes[0]; size <= whole.size(); ++size) {
        // Odd sizes also get 50 bytes of junk behind the cut.
        Write(file, whole.substr(0, size) + (size % 2 ? std::string(50, '\xFF') : ""));
        // Batch i stores the value i, so the value to expect is the index of the last batch that
        // fits. A size equal to safeSizes[0] gives 1 - 1 = 0; one byte less than safeSizes[2]
        // gives 2 - 1 = 1.
        const int expected = int(std::upper_bound(safeSizes.begin(), safeSizes.end(), size) - safeSizes.begin()) - 1;
        {
            Preferences prefs;
            prefs.Open(file);
            ASSERT_EQ(prefs.GetInt("a"), expected) << size;
            ASSERT_EQ(prefs.GetInt("b"), expected) << size;
            prefs.SetInt("c", 1);
        }
        Preferences again; // and it goes on from there
        again.Open(file);
        ASSERT_TRUE(again.GetInt("a") == expected && again.GetInt("c") == 1);
    }

    // Damage inside costs what it hits and nothing else.
    std::vector<std::string> warnings;
    engine::Log::SetSink([&](engine::LogLevel level, const std::string& line) {
        if (level == engine::LogLevel::Warning) warnings.push_back(line);
    });
    std::string broken = whole;
    broken[safeSizes[1] + 20] ^= 1; // the third batch
    Write(file, broken);
    Preferences prefs;
    prefs.Open(file);
    // The fourth batch is whole and sets 3 again, so the loss of the third does not show in the
    // value.
    EXPECT_EQ(prefs.GetInt("a"), 3);
    EXPECT_EQ(warnings.size(), 1u);
    EXPECT_TRUE(prefs.Has(engine::PreferenceFile::RecoveredKey)); // so that the player is told
    EXPECT_EQ(Read(file.string() + ".damaged"), broken);
    // The sink refers to a local list, so it must be gone before the test returns.
    engine::Log::SetSink({});
}

TEST_F(Storage, HasABackupFromTheSecondStartOn) {
    // The second Open copies what the first session left, so the copy holds 12 while the file
    // moves on to 13.
    for (const int level : {12, 13}) {
        Preferences prefs;
        prefs.Open(file);
        prefs.SetInt("level", level);
    }
    Write(file, "");
    Preferences prefs;
    prefs.Open(file);
    EXPECT_EQ(prefs.GetInt("level"), 12);
}

// A disk check may cut off batches that were safe. Nothing in the file tells, but its copy does.
TEST_F(Storage, TakesTheCopyOfAFileThatLostItsEnd) {
    size_t early = 0;
    {
        Preferences prefs;
        prefs.Open(file);
        prefs.SetInt("level", 1);
        prefs.Flush();
        // A batch ends at this size, so a file cut here looks complete and by itself would give
        // level 1.
        early = fs::file_size(file);
        prefs.SetInt("level", 12);
    }
    Preferences().Open(file);
    const fs::path copy = file.string() + ".old";
    // The copy is made two days old. It must still be used, and must not be overwritten with the
    // shortened file.
    fs::last_write_time(copy, fs::file_time_type::clock::now() - std::chrono::hours(48));
    const std::string whole = Read(copy);
    for (const std::string_view end : {"", "PREF and half a batch"}) {
        Write(file, whole.substr(0, early) + std::string(end));
        Preferences prefs;
        prefs.Open(file);
        EXPECT_EQ(prefs.GetInt("level"), 12);
        EXPECT_TRUE(prefs.Has(engine::PreferenceFile::RecoveredKey));
        EXPECT_EQ(Read(copy), whole);
    }
}

TEST_F(Storage, TakesWhatIsDamagedFromTheCopy) {
    size_t price = 0;
    {
        Preferences prefs;
        prefs.Open(file);
        prefs.SetInt("money", 1000);
        prefs.Flush();
        price = fs::file_size(file);
        prefs.SetInt("money", 300), prefs.SetInt("car", 1);
    }
    {
        Preferences prefs;
        prefs.Open(file); // makes the copy
        prefs.SetInt("level", 2);
    }
    std::string broken = Read(file);
    // Hits the second batch. The file alone would give 1000 for the money and no car; the copy
    // supplies 300 and 1. Level 2 was written after the copy was made, so it has to come from the
    // file.
    broken[price + 20] ^= 1;
    Write(file, broken);
    Preferences prefs;
    prefs.Open(file);
    EXPECT_EQ(prefs.GetInt("car"), 1);
    EXPECT_EQ(prefs.GetInt("money"), 300);
    EXPECT_EQ(prefs.GetInt("level"), 2);
}

// A drive may refuse to read what is in good order.
TEST_F(Storage, NeverReplacesAFileThatItCannotKeep) {
    // A folder that is not empty takes the name, so the unreadable file cannot be put aside. Flush
    // must then fail and leave the file as it is, and succeed once the name is free.
    fs::create_directories(file.string() + ".damaged/full");
    Write(file, "unreadable");
    {
        Preferences prefs;
        prefs.Open(file);
        prefs.SetInt("level", 1);
        EXPECT_FALSE(prefs.Flush());
        EXPECT_EQ(Read(file), "unreadable");
        fs::remove_all(file.string() + ".damaged");
        EXPECT_TRUE(prefs.Flush());
    }
    EXPECT_EQ(Read(file.string() + ".damaged"), "unreadable");
    Preferences prefs;
    prefs.Open(file);
    EXPECT_EQ(prefs.GetInt("level"), 1);
}

TEST_F(Storage, FallsBackToTheBackup) {
    {
        Preferences prefs;
        prefs.Open(file);
        prefs.SetInt("level", 12);
        // Makes the file grow within a single session until the store leaves a copy. The level is
        // set beforehand so that the copy can hold it.
        for (int i = 0; !fs::exists(folder / "prefs.old") && i < 100; ++i) {
            prefs.SetText("big", std::string(20000, char('a' + i % 26)));
            ASSERT_TRUE(prefs.Flush());
        }
    }
    for (const char* garbage : {"", "not a store", "PREF"}) {
        Write(file, garbage);
        Preferences prefs;
        prefs.Open(file);
        EXPECT_EQ(prefs.GetInt("level"), 12);
    }
}

TEST_F(Storage, GoesOnWhenTheDiskIsFull) {
    const fs::path disk = folder / "disk";
    fs::create_directories(disk);
    const bool isMounted = mount("none", disk.c_str(), "tmpfs", 0, "size=256k") == 0;
    rlimit old{}, small{};
    getrlimit(RLIMIT_FSIZE, &old);
    // The hard limit stays as it was, so that the soft one can be raised again at the end.
    small = {256 * 1024, old.rlim_max};
    if (!isMounted) { // not allowed to mount: files that may not grow fail in the same place
        // By default this signal ends the process; when it is ignored, the write fails with EFBIG
        // instead.
        signal(SIGXFSZ, SIG_IGN);
        setrlimit(RLIMIT_FSIZE, &small);
    }
    Preferences prefs;
    prefs.Open(disk / "prefs");
    prefs.SetInt("a", 1);
    EXPECT_TRUE(prefs.Flush());
    // 400,000 bytes cannot fit into 262,144.
    prefs.SetText("big", std::string(400'000, 'x'));
    prefs.SetInt("a", 2);
    EXPECT_FALSE(prefs.Flush());
    EXPECT_TRUE(prefs.Error() == ENOSPC || prefs.Error() == EFBIG) << prefs.Error();
    EXPECT_EQ(prefs.GetInt("a"), 2); // memory goes on
    {
        Preferences other;
        other.Open(disk / "prefs");
        // The failed Flush must leave the batch before it readable.
        EXPECT_EQ(other.GetInt("a"), 1);
    }
    // Without the big text the data fits again, and the next Flush also has to bring the value
    // that failed before.
    prefs.Delete("big");
    EXPECT_TRUE(prefs.Flush());
    EXPECT_EQ(prefs.Error(), 0);
    Preferences other;
    other.Open(disk / "prefs");
    EXPECT_EQ(other.GetInt("a"), 2);
    EXPECT_FALSE(other.Has("big"));
    // The stores are still in scope and may hold files open, so the disk is detached, which works
    // while it is busy. The size limit counts for the whole process and would reach later tests.
    if (isMounted)
        umount2(disk.c_str(), MNT_DETACH);
    else
        setrlimit(RLIMIT_FSIZE, &old);
}
