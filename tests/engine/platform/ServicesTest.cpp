/*
 * Runs the platform services against local implementations whose behaviour is set through
 * Services::Local(): online or not, with or without an account, adverts or consent. Answers come
 * while the loop is stepped, so a test makes its calls, runs some simulated time and then looks at
 * what its callbacks noted. Several callbacks append to one string, so a single comparison checks
 * the kind, number and order of events.
 */
#include "engine/platform/Services.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/platform/Adverts.h"
#include "engine/platform/AssetPacks.h"
#include "engine/platform/Cloud.h"
#include "engine/platform/Consent.h"
#include "engine/platform/GameServices.h"
#include "engine/platform/Notifications.h"
#include "engine/platform/Platform.h"
#include "engine/platform/RemoteFiles.h"
#include "engine/platform/local/StandIn.h"
#include "engine/storage/Preferences.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {

class ServicesTest : public testing::Test {
protected:
    ServicesTest() {
        StandIn::Store().DeletePrefix(""); // other programs may have left something in the same folder
        // These settings are shared by all tests here, so they are reset before the folders are
        // filled in; the other way round the reset would wipe the folders.
        Services::Local() = {};
        Services::Local().packs = Make("packs");
        Services::Local().remoteFiles = Make("remote files");
    }
    ~ServicesTest() override { Loop::ShutDown(); }

    static fs::path Make(const char* name) {
        const fs::path folder = Platform::DataFolder() / "test" / name;
        fs::remove_all(folder);
        fs::create_directories(folder);
        return folder;
    }
    static void Write(const fs::path& file, const std::string& text) {
        fs::create_directories(file.parent_path());
        // The temporary stream closes at the end of this statement, so the text is written out
        // before a test goes on to read the file.
        std::ofstream(file) << text;
    }
    static void Run(double seconds) {
        for (double t = 0; t < seconds; t += 0.05) Loop::Step(0.05);
    }

    // Owner of the event handlers. As a member it is destroyed after the destructor's body, so it
    // still exists while the loop shuts down.
    struct Ear : Object {
        std::string heard;
    } ear;
};

}

TEST_F(ServicesTest, CloudFollowsThePlayer) {
    Cloud::UserChanged().Add(&ear, [this](CloudUser user, std::string) {
        ear.heard += user.account == CloudUser::Account::Available ? "user " : "no user ";
    });
    Cloud::Synchronized().Add(&ear, [this](bool isDone) { ear.heard += isDone ? "done " : "failed "; });
    Cloud::TextsChanged().Add(
        &ear, [this](Cloud::Change, std::vector<std::string> keys) { ear.heard += "changed:" + keys[0] + " "; });

    EXPECT_EQ(Cloud::Text("Player"), "");
    Cloud::SetText("Player", "{1}");
    Cloud::Synchronize();
    EXPECT_EQ(ear.heard, ""); // never inside the call
    Run(0.5);
    // A change made elsewhere stays out of sight until the next synchronisation brings it in.
    Cloud::ChangeElsewhere("Player", "{2}");
    EXPECT_EQ(Cloud::Text("Player"), "{1}");
    Cloud::Synchronize();
    Run(0.5);
    EXPECT_EQ(Cloud::Text("Player"), "{2}");
    Services::Local().isOnline = false;
    Cloud::SetText("Player", "{3}");
    Cloud::Synchronize();
    Run(0.5);
    Services::Local().isOnline = true;
    Services::Local().hasAccount = false;
    Cloud::Synchronize();
    Run(0.5);
    // Read in order: the first synchronisation gives "user done", the second "changed:Player
    // done", the offline one "failed", and the one without an account "no user failed".
    EXPECT_EQ(ear.heard, "user done changed:Player done failed no user failed ");
    // {3} was written while offline and has outlasted two failed attempts; this one must send it.
    Services::Local().hasAccount = true;
    Cloud::Synchronize();
    Run(0.5);
    Loop::ShutDown(); // the next run finds what was sent
    EXPECT_EQ(Cloud::Text("Player"), "{3}");
}

TEST_F(ServicesTest, GameServicesNeedASignIn) {
    GameServices::StatusChanged().Add(&ear, [this](GameServices::Status status, int error) {
        ear.heard += std::to_string(int(status)) + "/" + std::to_string(error) + " ";
    });
    // Starts as true, so that false proves the callback ran and reported a failure.
    bool wasReported = true;
    GameServices::ReportAchievement("a", 40, [&](bool isDone) { wasReported = isDone; });
    Run(0.5);
    EXPECT_FALSE(wasReported);
    Services::Local().isOnline = false;
    GameServices::SignIn(false);
    Run(0.5);
    Services::Local().isOnline = true;
    GameServices::SignIn(false);
    Run(0.5);
    EXPECT_EQ(ear.heard, "0/2 2/0 ");
    // The lower values come last, so keeping merely the latest report would fail: 100 and 5 must
    // win over 40 and 3.
    GameServices::ReportAchievement("a", 100);
    GameServices::ReportAchievement("a", 40);
    GameServices::ReportScore("l1", 5);
    GameServices::ReportScore("l1", 3);
    Run(0.5);
    std::vector<PlatformAchievement> achievements;
    std::vector<LeaderboardScore> scores;
    GameServices::LoadAchievements([&](auto all, int) { achievements = all; });
    GameServices::LoadScores("l1", GameServices::Period::Always, 30, false, [&](auto all, int) { scores = all; });
    Run(0.5);
    ASSERT_EQ(achievements.size(), 1u);
    EXPECT_TRUE(achievements[0].IsCompleted());
    ASSERT_EQ(scores.size(), 1u);
    EXPECT_EQ(scores[0].score, 5);
}

TEST_F(ServicesTest, AFullScreenAdvertFreezesTheLoop) {
    // Turns the news into a letter by its enum value, so the string must follow the order of
    // AdvertNews.
    Adverts::Told().Add(&ear, [this](AdvertKind, AdvertNews news, std::string) { ear.heard += "RFOXCE"[int(news)]; });
    Adverts::Initialize("key");
    Run(0.5);
    Adverts::Show(AdvertKind::Rewarded); // none is loaded
    Adverts::Load(AdvertKind::Rewarded);
    Run(0.5);
    EXPECT_EQ(ear.heard, "XR");
    Adverts::Show(AdvertKind::Rewarded);
    Run(0.1);
    EXPECT_TRUE(Services::IsLoopFrozen());
    // The advert holds the frame count still although Run goes on stepping the loop about 50
    // times; it closes during the second after that.
    const auto frame = Time::Frame();
    Run(2.5);
    EXPECT_EQ(Time::Frame(), frame);
    Run(1);
    EXPECT_GT(Time::Frame(), frame);
    EXPECT_EQ(ear.heard, "XROCE");
    Services::Local().hasAdverts = false;
    Adverts::Load(AdvertKind::Interstitial);
    Run(0.5);
    EXPECT_EQ(ear.heard, "XROCEF");
}

TEST_F(ServicesTest, AssetPacksArriveWholeOrNotAtAll) {
    Services::StandIns& local = Services::Local();
    for (const char* name : {"city", "broken", "refused"}) {
        // Both files make 1,000,000 bytes a pack, or one second at the speed set below, so 0.7 s
        // is midway and 1.7 s is past the end.
        Write(local.packs / name / "a.bundle", std::string(600'000, 'a'));
        Write(local.packs / name / "deep/b.bundle", std::string(400'000, 'b'));
    }
    local.bytesPerSecond = 1e6f;
    local.brokenPacks = {"broken"};
    local.refusedPacks = {"refused"};
    std::vector<PackState> states;
    // The third name leads back to the packs folder itself, which exists, and still has to be
    // reported as unavailable.
    AssetPacks::Query({"city", "refused", "../packs"}, [&](auto found) { states = found; });
    std::map<std::string, PackState> last;
    int steps = 0;
    AssetPacks::Download({"city", "broken", "refused"}, [&](const PackState& state) {
        last[state.name] = state;
        ++steps;
    });
    Run(0.7);
    ASSERT_EQ(states.size(), 3u);
    EXPECT_EQ(states[0].size, 1'000'000u);
    EXPECT_TRUE(states[1].error == PackError::PackUnavailable && states[2].error == PackError::PackUnavailable);
    EXPECT_EQ(last["city"].status, PackStatus::Downloading);
    // No folder is given out while files are still arriving, so a caller cannot open half a pack.
    EXPECT_TRUE(AssetPacks::Folder("city").empty());
    Run(1);
    EXPECT_EQ(last["city"].status, PackStatus::Completed);
    EXPECT_EQ(fs::file_size(AssetPacks::Folder("city") / "deep/b.bundle"), 400'000u);
    EXPECT_EQ(last["broken"].error, PackError::NetworkError);
    EXPECT_EQ(last["refused"].error, PackError::PackUnavailable);
    EXPECT_TRUE(AssetPacks::Folder("broken").empty());
    EXPECT_GT(steps, 10);

    local.brokenPacks.clear(); // a second try works, a cancelled one leaves nothing
    AssetPacks::Download({"broken"}, [&](const PackState& state) { last[state.name] = state; });
    Run(0.6);
    AssetPacks::Cancel({"broken"});
    // Longer than the rest of the download would need, so one that went on in spite of the
    // cancelling would show.
    Run(1.5);
    EXPECT_EQ(last["broken"].status, PackStatus::Canceled);
    EXPECT_TRUE(AssetPacks::Folder("broken").empty());
    AssetPacks::Download({"broken"}, [&](const PackState& state) { last[state.name] = state; });
    Run(1.5);
    EXPECT_FALSE(AssetPacks::Folder("broken").empty());
}

TEST_F(ServicesTest, RemoteFilesStayInTheirFolder) {
    const fs::path root = Services::Local().remoteFiles;
    Write(root / "Music_List.txt", "songs");
    Write(root / "more/b.ogg", "bb");
    Write(root.parent_path() / "secret", "s");
    std::string heard;
    RemoteFiles::List("/", false, [&](auto entries, std::string error) {
        for (auto& e : entries) heard += e.path + (e.isFolder ? "/ " : " ");
        heard += error;
    });
    Run(0.5);
    EXPECT_EQ(heard, "/Music_List.txt /more/ ");
    for (const auto& [path, expected] : {std::pair{"/more/b.ogg", "bb"},
                                         {"/../secret", "Not found"},
                                         {"/more", "Not found"},
                                         {"/none", "Not found"}}) {
        // Three rows expect the same text, so without clearing, an answer that did not come could
        // pass on the strength of the one before.
        heard.clear();
        RemoteFiles::Fetch(path, {}, [&](fs::path file, std::string error) {
            if (error.empty())
                std::ifstream(file) >> heard;
            else
                heard = error;
        });
        Run(0.6);
        EXPECT_EQ(heard, expected) << path;
    }
}

TEST_F(ServicesTest, ConsentIsAskedOnceAndKept) {
    Services::Local().needsConsent = true;
    const auto wait = [&](void (*ask)(Consent::Done)) {
        ask([](std::string) {});
        Run(0.5);
    };
    wait(Consent::Update);
    EXPECT_TRUE(Consent::Current() == Consent::Status::Required && !Consent::MayRequestAdverts());
    wait(Consent::ShowFormIfRequired);
    EXPECT_TRUE(Consent::Current() == Consent::Status::Obtained && Consent::MayRequestAdverts());
    Services::Local().givesConsent = false;
    // Consent has already been obtained, so this does not ask again, and the changed setting has
    // no effect until the privacy options are shown.
    wait(Consent::ShowFormIfRequired);
    EXPECT_TRUE(Consent::MayRequestAdverts());
    wait(Consent::ShowPrivacyOptions);
    EXPECT_FALSE(Consent::MayRequestAdverts());
    Services::Local().needsConsent = false;
    // Where no consent is needed, the refusal given before no longer blocks adverts.
    wait(Consent::Update);
    EXPECT_TRUE(Consent::Current() == Consent::Status::NotRequired && Consent::MayRequestAdverts());
}

TEST_F(ServicesTest, NotificationsNeedPermission) {
    // Without permission the request is dropped, not kept for later: once permission is there, the
    // list holds id 1 alone.
    Notifications::Schedule({.id = "0"});
    EXPECT_TRUE(Notifications::Scheduled().empty());
    Notifications::RequestPermission([](auto) {});
    Run(0.5);
    Notifications::Schedule({.id = "1", .afterSeconds = 5});
    // The same id replaces the waiting notification, so one remains, with 9 s.
    Notifications::Schedule({.id = "1", .afterSeconds = 9});
    ASSERT_EQ(Notifications::Scheduled().size(), 1u);
    EXPECT_EQ(Notifications::Scheduled()[0].afterSeconds, 9);
}

TEST_F(ServicesTest, OnlyPlainLinksAreOpened) {
    std::string opened;
    // Records the link instead of opening it. The record is cleared before the second list, so an
    // empty one at the end proves that refused links did not reach the opener.
    Platform::SetLinkOpener([&](const std::string& link) {
        opened = link;
        return true;
    });
    for (const char* link : {"https://example.org/a?b=c&d=%20", "HTTP://example.org", "mailto:help@example.org",
                             "market://details?id=games.vandrel"}) {
        EXPECT_TRUE(Platform::OpenLink(link));
        EXPECT_EQ(opened, link);
    }
    opened.clear();
    for (const char* link : {"", "https://", "file:///etc/passwd", "javascript:alert(1)", "/bin/sh", "--help",
                             "https://a b", "https://a\nb", "https://a';x'", "https://`x`"})
        EXPECT_FALSE(Platform::OpenLink(link)) << link;
    EXPECT_EQ(opened, "");
    // The opener refers to a local variable, so it must be gone before the test returns.
    Platform::SetLinkOpener({});
}
