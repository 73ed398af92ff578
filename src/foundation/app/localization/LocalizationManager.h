#pragma once
#include "engine/assets/TextFile.h"
#include "engine/core/Map.h"
#include "engine/core/Value.h"
#include "engine/math/Vector.h"

namespace App {

/// Texts by id, in the player's language and with English behind it. An id without a text, 0 above all, gives the empty
/// text. Tables are the resources "Texts/en", "Texts/fr" and so on.
class LocalizationManager final {
public:
    static constexpr const char* DEFAULT_LANGUAGE = "en";
    static constexpr const char* DEFAULT_LANGUAGE_ENABLE = "DEFAULT_LANGUAGE_ENABLE";
    static constexpr const char* SELECTED_LANGUAGE = "SELECTED_LANGUAGE";

    /// The game has this one; others are for tools.
    static LocalizationManager& Instance();
    LocalizationManager();

    static const std::string& GetLocalizedText(int key) { return Instance().GetText(key); }
    /// Valid until another language is loaded, like all text references here.
    const std::string& GetText(int key) const;
    /// English first; nothing when neither table has the id.
    const std::string* GetDefaultText(int key) const;
    std::string GetTextWithReplacedNewLine(int key) const { return ReplaceNewLines(GetText(key)); }
    std::string GetColoredText(int key, engine::Color color) const {
        return GetColoredText(GetTextWithReplacedNewLine(key), color);
    }
    std::string GetColoredText(std::string_view text, engine::Color color) const;
    /// Tables write a line break as a backslash and an n.
    static std::string ReplaceNewLines(std::string_view text);

    /// 0 for a value without a name or a text: its enumeration's description holds the ids.
    template <class E>
        requires std::is_enum_v<E>
    static int GetEnumTextID(E value) {
        const auto* found = engine::EnumTypeOf<E>().Find(int64_t(value));
        return found ? found->textId : 0;
    }
    /// The value's name when it has no text.
    template <class E>
        requires std::is_enum_v<E>
    static std::string GetEnumText(E value) {
        const std::string& text = GetLocalizedText(GetEnumTextID(value));
        return text.empty() ? engine::EnumText(value) : text;
    }

    /// The device's language, or English.
    void LoadSystemLanguage();
    /// The language that the player chose, or else the device's.
    void LoadPreferredLanguage();
    /// Changes nothing when there is no such table.
    void Load(std::string_view language);
    void ReloadLanguage();
    void SaveSelectedLanguage() const;

    /// The player wants English wherever there is an English text.
    bool IsDefaultLanguageEnable() const { return m_IsDefaultLanguageEnable; }
    void SetIsDefaultLanguageEnable(bool isEnabled);
    /// Our code for each language of devices: "cs" for "sk".
    const engine::Map<std::string, std::string>& SupportedLanguages() const { return m_SupportedLanguageMap; }
    /// For a device's language such as "pt-BR" or "zh-HK".
    std::string CodeFor(std::string_view systemLanguage) const;
    const std::string& CurrentLanguage() const { return m_CurrentLanguage; }

    /// For authors: logs what is wrong in the lines of each table, and what each language lacks.
    void ConsistencyCheck() const;
    /// The ids that this table has; `defaultTextIDs` is what it should have, or nothing.
    engine::List<int> ConsistencyCheck(const engine::TextFile& asset, const engine::List<int>* defaultTextIDs) const;
    /// For authors: logs each id that content names and no table has. Names of members tell which hold texts.
    void CheckContent() const;

private:
    void Load(std::string_view language, engine::Map<int, std::string>& database);

    engine::Held<engine::TextFile> m_CurrentAsset;   ///< what the last load found
    engine::Map<int, std::string> m_Database;        ///< empty while English is all there is
    engine::Map<int, std::string> m_DefaultDatabase; ///< English, always there
    std::string m_CurrentLanguage;
    bool m_IsDefaultLanguageEnable = false;
    engine::Map<std::string, std::string> m_SupportedLanguageMap;
};

}
