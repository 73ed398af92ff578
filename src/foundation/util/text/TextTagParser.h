/*
 * Finds pairs of tags in a text and can cut them out. `TextTagParser` asks one provider per
 * registered kind; the provider searches the text for the start and end strings its tag class
 * supplies, and returns each whole pair as a tag with its positions. Positions count characters of
 * the text that was parsed, so they no longer fit once that text is changed. `ReplaceTags`
 * therefore parses first and then erases backwards.
 */
#pragma once
#include "engine/core/List.h"

namespace App {

/// A pair of tags in a text, by the places of their characters.
class TextTagBase {
public:
    virtual ~TextTagBase() = default;
    void Initialize(int startTagFirstIndex, int startTagLastIndex, int endTagFirstIndex, int endTagLastIndex,
                    std::string firstTag, std::string lastTag) {
        m_StartTagFirstIndex = startTagFirstIndex, m_StartTagLastIndex = startTagLastIndex;
        m_EndTagFirstIndex = endTagFirstIndex, m_EndTagLastIndex = endTagLastIndex;
        m_FirstTag = std::move(firstTag), m_LastTag = std::move(lastTag);
    }
    // Both ends of a tag count as part of it. In "<color=red>Hi</color>!" the tags cover 0 to 10
    // and 13 to 20.
    bool IsTag(int idx) const {
        return (m_StartTagFirstIndex <= idx && idx <= m_StartTagLastIndex) ||
               (m_EndTagFirstIndex <= idx && idx <= m_EndTagLastIndex);
    }
    // Strictly inside, so 11 and 12 in the example above; for an empty body such as
    // "<color=red></color>" no index qualifies.
    bool IsBetweenTag(int idx) const { return m_StartTagLastIndex < idx && idx < m_EndTagFirstIndex; }

    int StartTagFirstIndex() const { return m_StartTagFirstIndex; }
    int StartTagLastIndex() const { return m_StartTagLastIndex; } ///< of its ">"
    int EndTagFirstIndex() const { return m_EndTagFirstIndex; }
    int EndTagLastIndex() const { return m_EndTagLastIndex; }
    const std::string& FirstTag() const { return m_FirstTag; } ///< with its value and ">"
    const std::string& LastTag() const { return m_LastTag; }
    std::string_view StartTagTextBody() const { return GetStartTagTextBody(); }
    std::string_view EndTagTextBody() const { return GetEndTagTextBody(); }

protected:
    // The fixed strings a provider searches for. They are returned as views, so they must refer to
    // storage that outlives the call, as string literals do.
    virtual std::string_view GetStartTagTextBody() const = 0;
    virtual std::string_view GetEndTagTextBody() const = 0;

private:
    // All 0 until `Initialize`, which makes `IsTag(0)` true on a new tag; the provider fills each
    // tag before adding it to its list.
    int m_StartTagFirstIndex = 0, m_StartTagLastIndex = 0, m_EndTagFirstIndex = 0, m_EndTagLastIndex = 0;
    std::string m_FirstTag, m_LastTag;
};

class ColorTextTag final : public TextTagBase {
protected:
    // Ends at "=" so that it matches whatever value follows; a "<color>" without a value is not
    // found.
    std::string_view GetStartTagTextBody() const override { return "<color="; }
    std::string_view GetEndTagTextBody() const override { return "</color>"; }
};

using TextTags = engine::List<std::shared_ptr<TextTagBase>>;

/// Finds the tags of one kind.
class TextTagProviderBase {
public:
    virtual ~TextTagProviderBase() = default;
    TextTags GetTextTags(std::string_view text) const { return OnGetTextTags(text); }
    const std::type_info& TextTagType() const { return GetTextTagType(); }

protected:
    virtual TextTags OnGetTextTags(std::string_view text) const = 0;
    virtual const std::type_info& GetTextTagType() const = 0;
};

/// Tags do not nest: a start tag belongs to the first end tag behind it.
template <class T>
class TextTagProvider final : public TextTagProviderBase {
protected:
    TextTags OnGetTextTags(std::string_view text) const override { return FindTextTags(text); }
    const std::type_info& GetTextTagType() const override { return typeid(T); }

private:
    static TextTags FindTextTags(std::string_view text) {
        TextTags found;
        // Each round resumes behind the last pair, so `start` grows until a search fails and
        // `npos` ends the loop. An empty text takes one round and yields no tags.
        for (size_t start = 0; start != text.npos;) start = CheckString(text, start, found);
        return found;
    }
    /// Where to go on; nowhere when there is no whole pair any more.
    static size_t CheckString(std::string_view text, size_t startIndex, TextTags& findTextTags) {
        const auto tag = std::make_shared<T>();
        const size_t start = text.find(tag->StartTagTextBody(), startIndex), startEnd = text.find('>', start);
        const size_t end = text.find(tag->EndTagTextBody(), startEnd), endEnd = text.find('>', end);
        // One check covers all four searches: a failed `find` returns `npos`, and the next one,
        // starting there, fails as well.
        if (endEnd == text.npos) return text.npos;
        tag->Initialize(int(start), int(startEnd), int(end), int(endEnd),
                        std::string(text.substr(start, startEnd + 1 - start)),
                        std::string(text.substr(end, endEnd + 1 - end)));
        findTextTags.Add(tag);
        return endEnd + 1;
    }
};

/// Finds and removes the kinds of tags that were registered.
class TextTagParser {
public:
    struct TextTagProviderFactory {
        /// Nothing for a kind it does not know.
        template <class T>
        static std::shared_ptr<TextTagProviderBase> Get() {
            // Decided at compile time. A new kind of tag needs its own case here, or `RegisterTag`
            // ignores it.
            if constexpr (std::is_same_v<T, ColorTextTag>)
                return std::make_shared<TextTagProvider<T>>();
            else
                return nullptr;
        }
    };

    template <class T>
    void RegisterTag() {
        const auto provider = TextTagProviderFactory::Get<T>();
        // One provider per kind: a second one would list the same pairs again, and `ReplaceTags`
        // would erase twice at the same places.
        if (provider && !providers.Find([](const auto& other) { return other->TextTagType() == typeid(T); }))
            providers.Add(provider);
    }
    TextTags Parse(std::string_view text) const {
        TextTags found;
        for (const auto& provider : providers) found.AddRange(provider->GetTextTags(text));
        return found;
    }
    std::string ReplaceTags(std::string text) const {
        const TextTags tags = Parse(text);
        for (int i = tags.Count(); i-- > 0;) { // from the back, so that places hold
            // The end tag goes first because it lies behind the start tag, whose place then still
            // holds: "<color=red>Hi</color>!" becomes "<color=red>Hi!" and then "Hi!".
            text.erase(size_t(tags[i]->EndTagFirstIndex()), tags[i]->LastTag().size());
            text.erase(size_t(tags[i]->StartTagFirstIndex()), tags[i]->FirstTag().size());
        }
        return text;
    }

private:
    engine::List<std::shared_ptr<TextTagProviderBase>> providers;
};

}
