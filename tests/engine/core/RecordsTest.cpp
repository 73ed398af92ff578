/*
 * Sends described records through two text forms and back. Storage writes enums as numbers and
 * leaves out hidden members, and reading it tolerates missing and unknown ones; the authored form
 * writes names and, when read, lists its faults with file, line and the path to the member.
 * Progress gathers members of many kinds, and the macros below the types describe them to the
 * engine. Progress has no comparison of its own, so whole records are compared by their stored
 * text.
 */
#include "engine/core/Records.h"
#include "engine/core/Describe.h"
#include "engine/math/Curve.h"
#include "engine/math/Math.h"

namespace {

// The gap between 0 and 5 tells a value apart from its place in the list: Rain is stored as 5, not
// 1.
enum class Weather : uint8_t { Clear, Rain = 5 };
enum class Sides { None = 0, Left = 1, Right = 2 };

// A tree that owns its children by base pointer, so reading and copying must find the real class
// of each.
class Task : public engine::Object {
    ENGINE_TYPE(Task)
public:
    float m_Weight = 1;
    engine::List<std::unique_ptr<Task>> m_Children;
};
class GuardTask final : public Task {
    ENGINE_TYPE(GuardTask)
public:
    std::string m_Place;
    engine::Ref<engine::Object> m_Target;
};

// The narrow m_Count puts 128 just out of range, and the comparison lets a test check a whole step
// at once.
struct Step {
    ENGINE_RECORD(Step)
    int8_t m_Count = 3;
    engine::Vector3 m_At;
    Weather m_Weather = Weather::Clear;
    bool operator==(const Step&) const = default;
};

struct Progress {
    ENGINE_RECORD(Progress)
    int64_t m_Coins = 7;
    uint64_t m_Seed = 1;
    double m_Time = 0;
    bool m_IsNew = true;
    std::string m_Hero;
    engine::TimeSpan m_Played;
    Sides m_Sides = Sides::None;
    engine::List<Step> m_Steps;
    engine::Map<Weather, engine::List<int>> m_Days;
    engine::Map<std::string, Step> m_ByName;
    std::array<bool, 2> m_Doors{};
    std::unique_ptr<Task> m_Task;
    engine::Quaternion m_Turn;
    engine::Curve m_Curve;
    int m_Secret = 1;
};

}

ENGINE_DESCRIBE_ENUM(Weather) { type.values = {{"Clear", 0}, {"Rain", 5}}; }
ENGINE_DESCRIBE_ENUM(Sides) {
    // Values may be combined: 3 is Left and Right, authored as a list of both names.
    type.isFlags = true;
    type.values = {{"None", 0}, {"Left", 1}, {"Right", 2}};
}
ENGINE_DESCRIBE(Task) {
    ENGINE_FIELD(m_Weight);
    ENGINE_FIELD(m_Children);
}
// The fields of Task are not repeated here; they are written before these.
ENGINE_DESCRIBE(GuardTask) {
    ENGINE_FIELD(m_Place);
    ENGINE_FIELD(m_Target);
}
ENGINE_DESCRIBE(Step) {
    ENGINE_FIELD(m_Count);
    ENGINE_FIELD(m_At);
    ENGINE_FIELD(m_Weather);
}
// Fields are written in this order, which the tests rely on where they compare pieces of text.
ENGINE_DESCRIBE(Progress) {
    ENGINE_FIELD(m_Coins);
    ENGINE_FIELD(m_Seed);
    ENGINE_FIELD(m_Time);
    ENGINE_FIELD(m_IsNew);
    ENGINE_FIELD(m_Hero);
    ENGINE_FIELD(m_Played);
    ENGINE_FIELD(m_Sides);
    ENGINE_FIELD(m_Steps);
    ENGINE_FIELD(m_Days);
    ENGINE_FIELD(m_ByName);
    ENGINE_FIELD(m_Doors);
    ENGINE_FIELD(m_Task);
    ENGINE_FIELD(m_Turn);
    ENGINE_FIELD(m_Curve);
    ENGINE_FIELD(m_Secret).With(engine::Field::Hidden);
}

using engine::Records;

TEST(Records, RoundTripThroughStorage) {
    Progress progress;
    progress.m_Coins = INT64_MIN;
    // A double cannot hold 2^64 - 1, so the digits must not pass through one.
    progress.m_Seed = UINT64_MAX;
    progress.m_Time = 0.1;
    progress.m_Hero = "Zoë \"the\"\nfirst";
    progress.m_Played = {1234567890123456789};
    progress.m_Sides = Sides(3);
    progress.m_Steps = {{-128, {0.1f, -1, 1e-30f}, Weather::Rain}, {}};
    progress.m_Days[Weather::Rain] = {1, 2};
    progress.m_ByName["a b"].m_Count = 9;
    progress.m_Doors[1] = true;
    auto guard = std::make_unique<GuardTask>();
    guard->m_Place = "gate";
    guard->m_Children.Add(std::make_unique<Task>());
    progress.m_Task = std::move(guard);
    progress.m_Secret = 5;

    const std::string stored = Records::Store(progress);
    EXPECT_TRUE(stored.starts_with(
        R"({"m_Coins":-9223372036854775808,"m_Seed":18446744073709551615,"m_Time":0.1,"m_IsNew":true,)"))
        << stored;
    EXPECT_NE(stored.find(R"("m_Days":{"5":[1,2]})"), std::string::npos) << stored;

    Progress again, copy;
    ASSERT_TRUE(Records::Restore(again, stored));
    Records::Copy(copy, progress);
    EXPECT_EQ(Records::Store(again), stored);
    EXPECT_EQ(Records::Store(copy), stored);
    // The stored text lacks this hidden member, so the restored record keeps its default of 1,
    // while Copy carries the 5 over.
    EXPECT_EQ(again.m_Secret, 1);
    EXPECT_EQ(copy.m_Secret, 5);
    ASSERT_TRUE(dynamic_cast<GuardTask*>(copy.m_Task.get()));
    // The copy owns a task of its own, of the same class and with its child.
    EXPECT_NE(copy.m_Task, progress.m_Task);
    EXPECT_EQ(copy.m_Task->m_Children.Count(), 1);

    // Stored by another version: what is missing stays, what is unknown does no harm.
    Progress old;
    EXPECT_TRUE(Records::Restore(old, R"({"m_Hero": "Ann", "m_Gone": [1, {}], "m_Steps": [{"m_Count": 1}]})"));
    EXPECT_EQ(old.m_Coins, 7);
    EXPECT_EQ(old.m_Hero, "Ann");
    EXPECT_EQ(old.m_Steps[0], (Step{1}));
    // A failure does not undo the rest: the hero is refused, yet m_Coins has become 8.
    EXPECT_FALSE(Records::Restore(old, R"({"m_Hero": 5, "m_Coins": 8})"));
    EXPECT_EQ(old.m_Coins, 8);
    EXPECT_FALSE(Records::Restore(old, "{\"m_Hero\": "));
}

TEST(Records, ReportEveryErrorInAuthoredContent) {
    const engine::JsonDocument document(R"({
"m_Coins": 1.5,
"coins": 2,
"m_Seed": -1,
"m_Hero": null,
"m_Sides": ["Left", "Up"],
"m_Steps": [{"m_Count": 128}, {"m_At": [1, 2]}, {"m_Weather": "rain"}],
"m_Days": {"Snow": []},
"m_Doors": [true],
"m_Task": {"type": "Guard"},
"m_Task": {"type": "Step"},
"m_Turn": {"x": 1},
"m_Curve": [[1]],
"m_Secret": 3,
"m_Time": 2.5
})",
                                        "hero.json");
    Progress progress;
    engine::RecordReader reader(engine::RecordForm::Authored);
    reader.ReadMembers(Progress::StaticType(), &progress, document.Root());
    // The second m_Task gives two faults, for being there twice and for its class. Near misses
    // such as coins and rain are answered with the right name.
    const std::vector<std::string> faults{
        "hero.json:2: m_Coins: a whole number should stand here, not 1.5",
        "hero.json:3: coins: a Progress has no such member, but 'm_Coins'",
        "hero.json:4: m_Seed: -1 lies outside the range",
        "hero.json:5: m_Hero: text should stand here, not null",
        "hero.json:6: m_Sides: 'Up' is no Sides",
        "hero.json:7: m_Steps[0].m_Count: 128 lies outside -128..127",
        "hero.json:7: m_Steps[1].m_At: 3 numbers should stand here, not 2",
        "hero.json:7: m_Steps[2].m_Weather: 'rain' is no Weather, but 'Rain'",
        "hero.json:8: m_Days[Snow]: the key is no Weather",
        "hero.json:9: m_Doors: 2 items should stand here, not 1",
        "hero.json:10: m_Task: there is no class 'Guard'",
        "hero.json:11: m_Task: stands here twice",
        "hero.json:11: m_Task: a Step cannot stand here, it is no Task",
        "hero.json:12: m_Turn: 4 numbers in brackets should stand here",
        "hero.json:13: m_Curve: a key is [time, value] or [time, value, in, out]",
        "hero.json:14: m_Secret: is not for content",
    };
    EXPECT_EQ(reader.Faults(), faults);
    // This member comes after all the faults and is still read; the three steps are kept too,
    // though each has a fault in it.
    EXPECT_EQ(progress.m_Time, 2.5);
    EXPECT_EQ(progress.m_Steps.Count(), 3);
}

TEST(Records, AreWrittenInAuthoredForm) {
    GuardTask guard;
    guard.m_Place = "gate";
    guard.m_Children.Add(std::make_unique<Task>());
    // Each object names its class first, also where the class is the plain Task that the list
    // declares.
    EXPECT_EQ(Records::Author(guard), R"({
  "type": "GuardTask",
  "m_Weight": 1,
  "m_Children": [
    {
      "type": "Task",
      "m_Weight": 1,
      "m_Children": []
    }
  ],
  "m_Place": "gate",
  "m_Target": null
}
)");
    Progress progress;
    progress.m_Sides = Sides(3);
    progress.m_Steps = {{1, {}, Weather::Rain}};
    progress.m_Days[Weather::Rain] = {1};
    progress.m_Played = engine::TimeSpan::FromSeconds(90);
    engine::JsonWriter out;
    out.BeginObject();
    // WriteMembers puts no brackets around the members, so the caller opens and closes the object.
    engine::RecordWriter(out, engine::RecordForm::Authored).WriteMembers(Progress::StaticType(), &progress);
    out.EndObject();
    const std::string text = out.Take();
    EXPECT_NE(text.find(R"("m_Played":90,"m_Sides":["Left","Right"])"), std::string::npos) << text;
    EXPECT_NE(text.find(R"("m_Weather":"Rain")"), std::string::npos) << text;
    EXPECT_NE(text.find(R"("m_Days":{"Rain":[1]})"), std::string::npos) << text;
    const engine::JsonDocument document(text);
    Progress again;
    engine::RecordReader reader(engine::RecordForm::Authored);
    reader.ReadMembers(Progress::StaticType(), &again, document.Root());
    // The hidden member would be a fault here, so this also shows that the writer has left it out.
    EXPECT_TRUE(reader.Faults().empty());
    EXPECT_EQ(Records::Store(again), Records::Store(progress));
}
