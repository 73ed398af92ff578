/*
 * Checks the JSON reader and writer against fixed texts and against each other. Reading covers
 * comments, trailing commas, the limits of 64-bit numbers and the exact message and line of a
 * fault, and a sweep of damaged texts lets nothing but an engine error come out. Floats are
 * written and read back to the same bits, and the compact and pretty forms of the writer are
 * compared as text.
 */
#include "engine/core/Json.h"
#include <cfloat>

using engine::Json;
using engine::JsonDocument;

namespace {

// Gives the message of the fault, or an empty text if the document can be read. Another kind of
// exception passes through and fails the test.
std::string FaultIn(const std::string& text) {
    try {
        JsonDocument document(text, "f");
        return "";
    } catch (const engine::Error& error) {
        return error.what();
    }
}

}

TEST(Json, ReadsCommentsAndTrailingCommas) {
    const JsonDocument document(R"(// the lantern by the door
{
    "name": "Lan\u0074ern \ud83d\ude00 \"old\"", /* two
    lines */ "empty": {}, "none": [],
    "big": 9223372036854775807, "small": -9223372036854775808, "id": 18446744073709551615,
    "list": [1, [2.5, 3e2], {"x": true},],
})");
    EXPECT_EQ(document["name"].Text(), "Lantern \U0001F600 \"old\"");
    EXPECT_EQ(document["big"].Integer(), INT64_MAX);
    EXPECT_EQ(document["small"].Integer(), INT64_MIN);
    EXPECT_EQ(document["id"].Unsigned(), UINT64_MAX);
    EXPECT_EQ(document["big"].Line(), 5);
    EXPECT_EQ(document["list"].Count(), 3);
    EXPECT_EQ(document["list"][1][1].Integer(), 300);
    EXPECT_TRUE(document["list"][2]["x"].Bool());
    EXPECT_EQ(document["empty"].Count() + document["none"].Count(), 0);
    // A missing member can be indexed further and ends in the given default.
    EXPECT_EQ(document["missing"]["deeper"].Integer(7), 7);
    EXPECT_THROW(document["name"].Integer(), engine::Error);
    // 2^64 - 1 is too large for a signed number. The fraction 2.5 is refused as well, whereas 3e2
    // is whole and gives 300.
    EXPECT_THROW(document["id"].Integer(), engine::Error);
    EXPECT_THROW(document["list"][1][0].Integer(), engine::Error);
}

TEST(Json, ReportsErrorLocations) {
    const std::pair<std::string, std::string> cases[] = {
        {"", "f:1: the text ends where a value should stand"},
        {"{\n\"a\": 1\n\"b\": 2}", "f:3: '\"' stands where a comma should stand"},
        {"{\"a\" 1}", "f:1: '1' stands where a colon should stand"},
        {"{a: 1}", "f:1: 'a' stands where a name in quotes or '}' should stand"},
        {"[1}", "f:1: '}' stands where a value should stand"},
        {"[1,,2]", "f:1: ',' stands where a value should stand"},
        {"[1] 2", "f:1: '2' stands where the end should stand"},
        {"[01]", "f:1: '1' stands where a comma should stand"},
        {"[1.]", "f:1: ']' stands where a digit should stand"},
        {"[\n\n\"abc\n\"]", "f:3: a text does not end on its line"},
        {"\"abc\\", "f:1: unknown escape in a text"},
        {"\"\\u12", "f:1: \\u needs four hexadecimal digits"},
        {"/* never", "f:1: a comment does not end"},
        {"[tru", "f:1: 't' stands where a value should stand"},
        {std::string(1'000'000, '['), "f:1: nested too deeply"},
    };
    for (const auto& [text, fault] : cases) EXPECT_EQ(FaultIn(text), fault);

    // Any cut and any changed character gives an error or a document, never worse.
    const std::string good = R"({"a": [1, -2.5e3, "t\u00e4\n", true, null], /* c */ "b": {"c": "d"}} // e)";
    for (size_t i = 0; i < good.size(); ++i) {
        FaultIn(good.substr(0, i));
        // The length is given because the first character is a zero, which would otherwise end the
        // string at once.
        for (const char c : std::string("\0\"\\{}[]:,/*-9u\n\xff", 16)) {
            std::string bad = good;
            bad[i] = c;
            FaultIn(bad);
        }
    }
}

TEST(Json, NumbersSurviveARoundTrip) {
    // A fixed seed, so that a failure comes back in the next run.
    std::mt19937 random(5);
    engine::JsonWriter writer;
    std::vector<float> floats{0.1f, -0.0f, FLT_MAX, FLT_TRUE_MIN, INFINITY};
    // Random bits reach tiny and huge numbers alike; those that give NaN or infinity are left out.
    while (floats.size() < 100'000)
        if (const float f = std::bit_cast<float>(uint32_t(random())); std::isfinite(f)) floats.push_back(f);
    writer.BeginList();
    for (const float f : floats) writer.Float(f);
    writer.EndList();
    const JsonDocument document(writer.Take());
    size_t i = 0;
    for (const Json item : document.Root()) {
        // Bits are compared because -0.0 equals 0.0 as a number.
        ASSERT_EQ(std::bit_cast<uint32_t>(item.Float()), std::bit_cast<uint32_t>(floats[i])) << floats[i];
        ++i;
    }
    EXPECT_EQ(i, floats.size());
}

TEST(Json, WritesOneMemberALine) {
    const auto write = [](bool isPretty) {
        engine::JsonWriter writer(isPretty);
        writer.BeginObject();
        // The argument keeps this list on one line even in the pretty form.
        writer.Key("at").BeginList(true);
        writer.Float(1.5f);
        writer.Integer(-2);
        writer.EndList();
        writer.Key("empty").BeginList();
        writer.EndList();
        writer.Key("in").BeginObject();
        writer.Key("t").Text("a\"\n\x01");
        writer.EndObject();
        writer.EndObject();
        return writer.Take();
    };
    EXPECT_EQ(write(false), R"({"at":[1.5,-2],"empty":[],"in":{"t":"a\"\n\u0001"}})");
    EXPECT_EQ(write(true),
              "{\n  \"at\": [1.5, -2],\n  \"empty\": [],\n  \"in\": {\n    \"t\": \"a\\\"\\n\\u0001\"\n  }\n}");
}
