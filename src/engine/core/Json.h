#pragma once
#include "engine/core/Error.h"

namespace engine {

/// A handle to one JSON value, valid while its document lives. A missing member returns the caller's default; a value
/// of another kind throws, with file and line.
class Json {
public:
    enum class Kind : uint8_t { Missing, Null, Bool, Number, Text, List, Object };

    Json() = default;
    Kind Is() const { return m_Node ? m_Node->kind : Kind::Missing; }
    explicit operator bool() const { return m_Node; } ///< whether the value exists
    bool IsText() const { return Is() == Kind::Text; }
    bool IsNumber() const { return Is() == Kind::Number; }
    bool IsList() const { return Is() == Kind::List; }
    bool IsObject() const { return Is() == Kind::Object; }

    bool Bool(bool other = false) const;
    std::string_view Text(std::string_view other = {}) const;
    /// Exact over the whole range of both 64-bit kinds.
    int64_t Integer(int64_t other = 0) const;
    uint64_t Unsigned(uint64_t other = 0) const;
    double Number(double other = 0) const;
    float Float(float other = 0) const; ///< parsed directly as float, so that it round-trips

    int Count() const { return IsList() || IsObject() ? int(m_Node->count) : 0; }
    Json operator[](std::string_view member) const; ///< the first of that name
    Json operator[](int index) const;               ///< linear time: iterate over long lists instead

    std::string_view Key() const; ///< of a member of an object
    int Line() const { return m_Node ? int(m_Node->line) : 0; }
    const std::string& File() const;
    /// "file:line: message"
    [[noreturn]] void Fail(const std::string& message) const;

    class Walker;
    Walker begin() const;
    Walker end() const;

private:
    friend class JsonDocument;
    friend class JsonWriter;
    struct Node {
        uint32_t key = 0, keyLength = 0;
        uint32_t text = 0, count = 0; ///< offset and length of a string or number; item count of a container
        uint32_t next = 0;            ///< the node after this one's subtree
        uint32_t line = 0;
        uint16_t file = 0; ///< index into the document's files
        Kind kind = Kind::Null;
        bool isTrue = false;
    };
    struct Data {
        std::string text;
        std::vector<std::string> files; ///< more than one in a merged document
        std::vector<Node> nodes;        ///< each container is followed by what it holds
    };
    Json(const Data* data, const Node* node) : m_Data(data), m_Node(node) {}
    std::string_view Raw() const { return std::string_view(m_Data->text).substr(m_Node->text, m_Node->count); }
    bool Expect(Kind kind, const char* name) const; ///< false when it is missing
    template <class T>
    T ReadInteger(T other) const;
    template <class T>
    T ReadFloat(T other) const;

    const Data* m_Data = nullptr;
    const Node* m_Node = nullptr;
};

class Json::Walker {
public:
    Walker(const Data* data, const Node* node) : m_Data(data), m_Node(node) {}
    Json operator*() const { return {m_Data, m_Node}; }
    Walker& operator++() {
        m_Node = m_Data->nodes.data() + m_Node->next;
        return *this;
    }
    bool operator==(const Walker& other) const { return m_Node == other.m_Node; }

private:
    const Data* m_Data;
    const Node* m_Node;
};

/// A parsed JSON document; comments and trailing commas are allowed.
class JsonDocument {
public:
    /// Throws with file and line, also for nesting deeper than `MaxDepth`, so that callers may recurse.
    explicit JsonDocument(std::string text, std::string file = "JSON");
    /// `name` stands in messages instead of the path.
    static JsonDocument Read(const std::filesystem::path& path, std::string name = {});
    /// Merges documents in order. Objects merge by key. Lists are appended, but items with the same "id" or "name"
    /// merge, and a list of numbers (a vector, a colour, a curve) is one value. Of other values the last one wins.
    /// Every value keeps its file and line.
    static JsonDocument Merge(std::span<const JsonDocument> documents);
    static constexpr int MaxDepth = 200;

    Json Root() const { return {m_Data.get(), m_Data->nodes.data()}; }
    Json operator[](std::string_view member) const { return Root()[member]; }

private:
    JsonDocument() : m_Data(new Json::Data) {}
    void AppendMerged(std::span<const Json> values);

    std::unique_ptr<Json::Data> m_Data;
};

/// Writes JSON, compact or one member a line.
class JsonWriter {
public:
    explicit JsonWriter(bool isPretty = false) : m_IsPretty(isPretty) {}

    JsonWriter& Key(std::string_view key);
    void BeginObject() { Begin('{', false); }
    void EndObject() { End('}'); }
    void BeginList(bool isOnOneLine = false) { Begin('[', isOnOneLine); }
    void EndList() { End(']'); }

    void Null() { Raw("null"); }
    void Bool(bool value) { Raw(value ? "true" : "false"); }
    void Integer(int64_t value);
    void Unsigned(uint64_t value);
    /// The shortest digits that round-trip; NaN and infinity are written as strings.
    void Float(float value);
    void Float(double value);
    void Text(std::string_view text);
    void Raw(std::string_view json); ///< a whole value
    void Value(Json value);          ///< the same, without its comments

    std::string Take() { return std::move(m_Text); }

private:
    void Begin(char bracket, bool isOnOneLine);
    void End(char bracket);
    void Separate();
    void NewLine();
    void Quote(std::string_view text);
    template <class T>
    void Number(T value);

    std::string m_Text;
    bool m_IsPretty;
    bool m_IsFirst = true, m_HasKey = false;
    int m_OnOneLine = 0; ///< depth inside a container that is written on one line
    int m_Depth = 0;
};

/// The whole file; throws when it cannot be read.
std::string ReadFile(const std::filesystem::path& path);

}
