/*
 * Merges two small JSON texts, a base and a fragment, and compares the written result or asks its
 * values where they came from. Lists of texts or objects are joined, with objects of equal id
 * merged into one, while lists of numbers or of lists are replaced whole. Null and an object
 * replace each other.
 */
#include "engine/core/Json.h"

namespace {

engine::JsonDocument MergeTexts(const char* base, const char* fragment) {
    const engine::JsonDocument documents[] = {engine::JsonDocument(base, "base"),
                                              engine::JsonDocument(fragment, "fragment")};
    // Both source documents end with this function, so the merged one must not depend on their
    // lifetime.
    return engine::JsonDocument::Merge(documents);
}

TEST(JsonMerge, MergesObjectsAppendsListsAndReplacesValues) {
    const std::array<const char*, 3> cases[] = {
        {R"({"a":{"x":1,"y":2}})", R"({"a":{"y":3,"z":"t"},"b":true})", R"({"a":{"x":1,"y":3,"z":"t"},"b":true})"},
        {R"({"a":["x"],"b":[]})", R"({"a":["y"],"b":[{}]})", R"({"a":["x","y"],"b":[{}]})"},
        {R"({"v":[1,2],"c":[[0,1]]})", R"({"v":[3,4],"c":[[1,1]]})", R"({"v":[3,4],"c":[[1,1]]})"},
        {R"([{"id":"a","x":1},{"id":"b"}])", R"([{"id":"a","y":2},{"id":"c"}])",
         R"([{"id":"a","x":1,"y":2},{"id":"b"},{"id":"c"}])"},
        {R"({"a":{"x":1},"b":null})", R"({"a":null,"b":{"x":1}})", R"({"a":null,"b":{"x":1}})"},
    };
    for (const auto& [base, fragment, expected] : cases) {
        engine::JsonWriter writer;
        writer.Value(MergeTexts(base, fragment).Root());
        EXPECT_EQ(writer.Take(), expected);
    }
}

TEST(JsonMerge, ValuesKeepTheirFileAndLine) {
    const auto merged = MergeTexts(R"({"a":1})", "{\n\"b\":2}");
    EXPECT_EQ(merged["a"].File(), "base");
    EXPECT_EQ(merged["b"].File(), "fragment");
    EXPECT_EQ(merged["b"].Line(), 2);
}

}
