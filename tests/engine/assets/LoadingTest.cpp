/*
 * Tests how assets are loaded, shared, awaited and freed, with Settings described in JSON and
 * Stones made by two custom loaders. A loader first reads the file, possibly on another thread,
 * and then makes the object from the result. Closing s_IsOpen holds reads back so that a test can
 * look at unfinished loads, while s_Reads and Stone::s_Alive count what happened. After each test
 * the fixture also checks that no Stone is left alive.
 */
#include "engine/assets/ContentFixture.h"
#include "engine/assets/LoadingPriority.h"

using namespace engine;

namespace {

class Settings final : public Asset {
    ENGINE_TYPE(Settings)
public:
    int m_Price = 5;
    Held<Asset> m_Icon;
    // May name an asset that does not exist without anything being logged, unlike m_Icon, whose
    // asset is loaded along with the settings.
    AssetLink<Asset> m_Next;
};

class Stone final : public Asset {
    ENGINE_TYPE(Stone)
public:
    // A plain int, so Stones must not be made or destroyed on several threads at once.
    static inline int s_Alive = 0;
    Stone() { ++s_Alive; }
    ~Stone() override { --s_Alive; }
    Held<Asset> other;
};

std::atomic<int> s_Reads;
std::atomic<bool> s_IsOpen = true; // closed, files take until it opens

/// A file of one line: "fails", or the address of another asset that is needed.
const AssetLoader s_Stones(
    {".stone"},
    [](const std::string& path) -> std::shared_ptr<void> {
        while (!s_IsOpen) std::this_thread::yield();
        // Counted behind the gate, so a read still held back does not show.
        ++s_Reads;
        auto text = std::make_shared<std::string>();
        std::getline(std::ifstream(path), *text);
        if (*text == "fails") Raise("is damaged");
        // Announces the dependency while reading, before the second function asks for it by the
        // same address.
        if (!text->empty()) AssetLoader::Need(*text, Stone::StaticType());
        return text;
    },
    [](const std::string&, std::shared_ptr<void> data) {
        auto* stone = new Stone;
        if (const auto& text = *static_cast<std::string*>(data.get()); !text.empty())
            stone->other = Assets::Load<Stone>(text);
        return stone;
    });

/// Takes longer to finish than a frame of play allows.
const AssetLoader s_Boulders(
    {".boulder"}, [](const std::string&) { return std::shared_ptr<void>(); },
    [](const std::string&, std::shared_ptr<void>) {
        // The delay sits in the finishing function, not in the reading one, so it costs time in
        // the frame itself.
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        return new Stone;
    });

class AssetsTest : public ContentTest {
protected:
    // The counter is static and would otherwise carry over from the test before.
    AssetsTest() { s_Reads = 0; }
    ~AssetsTest() override {
        // The base destructor shuts the loop down too, but runs only after this body, too late for
        // the count below.
        Loop::ShutDown();
        EXPECT_EQ(Stone::s_Alive, 0);
    }
};

}

ENGINE_DESCRIBE(Settings) {
    ENGINE_FIELD(m_Price);
    ENGINE_FIELD(m_Icon);
    ENGINE_FIELD(m_Next);
}
ENGINE_DESCRIBE(Stone) {}

TEST_F(AssetsTest, SettingsAreSharedAndFreshWithEachRun) {
    Write("settings/Game.asset",
          R"({"type": "Settings", "m_Price": 9, "m_Icon": "Assets/a.stone", "m_Next": "Assets/none"})");
    Write("a.stone", "");
    const auto settings = Assets::Load<Settings>("Assets/Settings/Game.asset");
    ASSERT_TRUE(settings);
    EXPECT_EQ(settings->m_Price, 9);
    EXPECT_EQ(settings->Name(), "Game");
    EXPECT_EQ(settings->m_Icon->Name(), "a");
    EXPECT_TRUE(settings->m_Next.IsSet());
    // Changes the shared object, not the file. A load in the same run finds this object again;
    // after the shutdown the file is read anew and gives 9.
    settings->m_Price = 1;
    EXPECT_EQ(Assets::Load<Settings>("Assets/settings/Game.asset"), settings);
    EXPECT_EQ(Assets::FindByName<Settings>("Game"), settings);
    Loop::ShutDown();
    EXPECT_EQ(Assets::Load<Settings>("Assets/settings/Game.asset")->m_Price, 9);
    Write("late.stone", "");
    const auto late = Assets::LoadAsync<Stone>("Assets/late.stone");
    // Shuts down right after the request; the handle must stay usable and empty, and nothing may
    // be logged.
    Loop::ShutDown();
    EXPECT_FALSE(late.Now());
    EXPECT_EQ(m_Log, "");
}

TEST_F(AssetsTest, HoweverManyLoadsWaitOnlyARaisedPriorityLengthensAFrame) {
    Write("a.boulder", "");
    std::vector<AssetLoad<Stone>> loads;
    // The part after # makes 300 separate assets out of one file.
    for (int i = 0; i < 300; ++i) loads.push_back(Assets::LoadAsync<Stone>("Assets/a.boulder#" + std::to_string(i)));
    const auto mostInAFrame = [](bool isRaised) {
        int most = 0;
        for (int frame = 0; frame < 20; ++frame) {
            if (isRaised) RaiseLoadingPriority();
            // Living stones before and after the step tell how many loads were finished within
            // that frame.
            const int before = Stone::s_Alive;
            Step();
            most = std::max(most, Stone::s_Alive - before);
        }
        return most;
    };
    StepUntil([] { return Stone::s_Alive > 0; });
    // The raised frames come first and must leave loads over, or the second measurement would find
    // 0 instead of 1.
    EXPECT_GT(mostInAFrame(true), 1);
    EXPECT_EQ(mostInAFrame(false), 1);
}

TEST_F(AssetsTest, RequestsShareOneLoadAndBlockWhenTheyMust) {
    Write("a.stone", "Assets/b.stone");
    Write("b.stone", "");
    // Keeps every read waiting, so the requests below meet while the load is still under way.
    s_IsOpen = false;
    const auto first = Assets::LoadAsync<Stone>("Assets/a.stone"), second = Assets::LoadAsync<Stone>("Assets/A.stone");
    const auto piece = Assets::LoadAsync<Stone>("Assets/a.stone#Pebble");
    const auto any = Assets::LoadAsync<Asset>("Assets/a.stone");
    int told = 0;
    // The amounts tell the outcomes apart: 1 for a stone, 100 for an empty result, 1000 for a
    // callback whose owner is gone. A total of 1 thus means one good call and nothing else.
    first.Then(nullptr, [&](const Held<Stone>& stone) { told += stone ? 1 : 100; });
    auto owner = std::make_unique<Object>();
    first.Then(owner.get(), [&](const Held<Stone>&) { told += 1000; });
    owner.reset();
    Step(3);
    EXPECT_FALSE(first.IsDone());
    // The blocking load below occupies this thread, so another one has to open the gate or the
    // test would hang.
    std::thread opener([] {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        s_IsOpen = true;
    });
    const Held<Stone> now = Assets::Load<Stone>("Assets/a.stone"); // a thread is reading it already
    opener.join();
    EXPECT_TRUE(now && now->other && first.IsDone());
    // The load is done, but its callbacks do not run inside the blocking call; they come with a
    // later step.
    EXPECT_EQ(told, 0);
    StepUntil([&] { return piece.IsDone() && any.IsDone(); });
    EXPECT_EQ(any.Result(), Held<Asset>(now));
    EXPECT_EQ(told, 1);
    EXPECT_EQ(first.Result(), now);
    EXPECT_EQ(second.Result(), now);
    EXPECT_EQ(piece.Result()->Name(), "Pebble");
    // One read each for a.stone and b.stone: the different spelling, the other type and the named
    // piece all share them.
    EXPECT_EQ(s_Reads, 2);
    // On a finished load the callback runs at once, without a step.
    first.Then(nullptr, [&](const Held<Stone>&) { ++told; }); // after the end
    EXPECT_EQ(told, 2);
    EXPECT_EQ(m_Log, "");
}

TEST_F(AssetsTest, FreesWhatNobodyUses) {
    Write("a.stone", "Assets/b.stone");
    Write("b.stone", "");
    Held<Stone> a = Assets::Load<Stone>("Assets/a.stone");
    // A Ref does not keep the stone alive; it survives the first FreeUnused because the other
    // stone holds it.
    Ref<Stone> b = Assets::Load<Stone>("Assets/b.stone");
    Held<Stone> made = NewAsset<Stone>("made");
    List<Held<Stone>> list{made};
    made = {};
    Assets::FreeUnused();
    EXPECT_EQ(Stone::s_Alive, 3); // the first one uses the second, a list holds the third
    a = {};
    list.Clear();
    // Letting go destroys one of the three at once, while the other two stay until FreeUnused.
    EXPECT_EQ(Stone::s_Alive, 2);
    Assets::FreeUnused();
    EXPECT_EQ(Stone::s_Alive, 0);
    EXPECT_FALSE(b);
}

TEST_F(AssetsTest, BuiltInResourcesHaveAFixedOrder) {
    Write("resources/Sets/b.json", R"({"type": "Settings"})");
    Write("resources/Sets/A.json", R"({"type": "Settings"})");
    Write("resources/Sets/deep/c.json", R"({"type": "Settings"})");
    Write("resources/Sets/d.stone", "");
    Write("resources/SetsNot/e.json", R"({"type": "Settings"})");
    std::string names;
    for (const auto& settings : Assets::LoadFolder<Settings>("Sets")) names += settings->Name();
    // The order differs from that of writing, and the subfolder is included. The stone is skipped
    // silently as the wrong type, and SetsNot does not count although its name begins alike.
    EXPECT_EQ(names, "Abc");
    EXPECT_TRUE(Assets::Load<Settings>("Sets/b"));
    EXPECT_TRUE(Assets::Exists("Sets/Deep/C"));
    EXPECT_FALSE(Assets::Exists("Sets/Deep"));
    EXPECT_EQ(m_Log, "");
}

TEST_F(AssetsTest, DamagedOrMissingFilesAreLoggedAndEmpty) {
    Write("damaged.stone", "fails");
    // The break puts the fault on the second line, which the expected message must name.
    Write("cut.json", "{\"type\": \"Settings\",\n\"m_Price\":");
    Write("unknown.json", R"({"type": "Nothing"})");
    Write("untyped.json", "{}");
    Write("list.json", "[]");
    Write("task.json", R"({"type": "Object"})");
    Write("other.stone", "");
    // An unknown member and a missing icon do not spoil the rest: the settings still load, as the
    // only case with isThere set.
    Write("partly.json", "{\"type\": \"Settings\",\n\"m_Prise\": 1, \"m_Icon\": \"Assets/gone.png\", \"m_Price\": 2}");
    Write("loop1.stone", "Assets/loop2.stone");
    Write("loop2.stone", "Assets/loop1.stone");
    Write("file.xyz", "");
    // This file really exists, so only the check against leaving the root can make the address
    // fail.
    std::ofstream(m_Folder.parent_path() / "outside.json") << R"({"type": "Settings"})";
    const struct {
        std::string address, log;
        bool isThere = false;
    } cases[] = {
        {"Assets/missing.json", "There is no asset 'Assets/missing.json'"},
        {"", "There is no asset ''"},
        {"Assets/../outside.json", "There is no asset 'Assets/../outside.json'"},
        {"Assets/file.xyz", "Assets/file.xyz: no asset can be made from such a file"},
        {"Assets/cut.json", "cut.json:2: the text ends where a value should stand"},
        {"Assets/unknown.json", "unknown.json:1: there is no class 'Nothing'"},
        {"Assets/untyped.json", "untyped.json:1: \"type\" must name the class"},
        {"Assets/list.json", "list.json:1: an object should stand here, not a list"},
        {"Assets/task.json", "task.json:1: a Object is no asset"},
        {"Assets/other.stone", "other.stone: a Settings is wanted, a Stone found"},
        {"Assets/partly.json", "partly.json:2: m_Icon: the asset 'Assets/gone.png' cannot be loaded", true},
    };
    for (const auto& [address, log, isThere] : cases) {
        // Blocking and background loads must give the same message and the same result.
        for (const bool isAsync : {false, true}) {
            m_Log.clear();
            Held<Settings> got;
            if (isAsync) {
                const auto load = Assets::LoadAsync<Settings>(address);
                StepUntil([&] { return load.IsDone(); });
                EXPECT_EQ(load.HasFailed(), !isThere);
                got = load.Result();
            } else {
                got = Assets::Load<Settings>(address);
            }
            EXPECT_EQ(bool(got), isThere) << address;
            EXPECT_NE(m_Log.find(log), std::string::npos) << address << ": " << m_Log;
            got = {};
            // Without this, the second round could be handed the asset of the first and log
            // nothing.
            Assets::FreeUnused();
        }
    }
    EXPECT_FALSE(Assets::Load<Stone>("Assets/damaged.stone"));
    for (const bool isAsync : {false, true}) {
        m_Log.clear();
        const auto load = isAsync ? Assets::LoadAsync<Stone>("Assets/loop1.stone") : AssetLoad<Stone>();
        // In the background the test only waits for an end and leaves the result open; the
        // blocking load must still give a stone.
        if (isAsync)
            StepUntil([&] { return load.IsDone(); });
        else
            EXPECT_TRUE(Assets::Load<Stone>("Assets/loop1.stone")); // without what would close the circle
        EXPECT_NE(m_Log.find("needs itself"), std::string::npos) << m_Log;
        Assets::FreeUnused();
    }
}

TEST_F(AssetsTest, CoroutinesCanAwaitLoads) {
    Write("a.stone", "");
    std::string steps;
    // The string is passed as a parameter, not captured: the lambda object dies with this
    // statement, while the coroutine keeps its parameters. The string itself outlives the wait
    // below.
    Runlets::StartPersistent([](std::string& steps) -> Runlet {
        const auto load = Assets::LoadAsync<Stone>("Assets/a.stone");
        co_await load;
        steps += load.Result() ? "here" : "failed";
        // Awaiting a load that fails neither throws nor ends the coroutine, or " end" would never
        // be added.
        co_await Assets::LoadAsync<Stone>("Assets/none");
        co_await Assets::FreeUnused();
        steps += " end";
    }(steps));
    EXPECT_EQ(steps, "");
    StepUntil([&] { return steps == "here end"; });
}
