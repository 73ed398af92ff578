/*
 * Looks up texts by number in two tables: English, read by the constructor, and the table of the
 * language loaded later. A lookup asks one table first and the other when the first has no text or
 * an empty one; the player's setting decides which comes first. Load replaces a table only when
 * the wanted file exists, so a failed load leaves the texts as they were. The checks at the end
 * only log: they compare the translations with English, and the ids in content files with both
 * tables.
 */
#include "foundation/app/localization/LocalizationManager.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Authored.h"
#include "engine/core/Log.h"
#include "engine/platform/Platform.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Font.h"
#include "foundation/app/localization/LocalizationValidator.h"
#include "foundation/util/extensions/ColorExt.h"
#include <regex>

namespace App {

LocalizationManager& LocalizationManager::Instance() {
    static LocalizationManager& m_Instance = *new LocalizationManager; // texts are asked for until the very end
    return m_Instance;
}

LocalizationManager::LocalizationManager()
    : m_IsDefaultLanguageEnable(engine::Preferences::Shared().GetInt(DEFAULT_LANGUAGE_ENABLE) == 1),
      m_SupportedLanguageMap{{"en", "en"},       {"fr", "fr"}, {"es", "es"},  {"pt", "pt"},
                             {"cs", "cs"},       {"sk", "cs"}, {"zh", "zhs"}, {"zh-Hans", "zhs"},
                             {"zh-Hant", "zht"}, {"de", "de"}, {"it", "it"},  {"ko", "ko"},
                             {"ru", "ru"},       {"uk", "ru"}, {"ja", "jp"},  {"vi", "vt"}} {
    // Also sets m_CurrentLanguage to "en", so asking for English next returns at once and
    // m_Database stays empty; lookups then fall through to this table.
    Load(DEFAULT_LANGUAGE, m_DefaultDatabase);
}

// --- Languages

std::string LocalizationManager::CodeFor(std::string_view systemLanguage) const {
    const auto in = [&](const char* part) { return systemLanguage.find(part) != systemLanguage.npos; };
    const std::string language(systemLanguage.substr(0, systemLanguage.find_first_of("-_")));
    // Chinese needs more than the first part: "zh-TW" gives "zht", while in "zh-Hans-HK" the
    // script outweighs the region and gives "zhs". Otherwise the part before the first dash or
    // underscore decides, so "pt-BR" gives "pt" and the unlisted "pl-PL" gives "en".
    if (language == "zh" && !in("Hans") && (in("Hant") || in("TW") || in("HK") || in("MO")))
        return m_SupportedLanguageMap.Get("zh-Hant");
    return m_SupportedLanguageMap.GetOr(language, DEFAULT_LANGUAGE);
}

void LocalizationManager::LoadSystemLanguage() { Load(CodeFor(engine::Platform::Language())); }
void LocalizationManager::LoadPreferredLanguage() {
    // Loaded first, so that a chosen language without a table leaves the device's in place.
    LoadSystemLanguage();
    const std::string chosen = engine::Preferences::Shared().GetText(SELECTED_LANGUAGE);
    if (!chosen.empty()) Load(chosen);
}

void LocalizationManager::Load(std::string_view language) { Load(language, m_Database); }

void LocalizationManager::ReloadLanguage() {
    // Without this, Load would return early for the same language. The saved choice is what comes
    // back, so a language loaded but not saved is lost.
    m_CurrentLanguage.clear();
    LoadPreferredLanguage();
}

void LocalizationManager::Load(std::string_view language, engine::Map<int, std::string>& database) {
    if (language == m_CurrentLanguage) return;
    const std::string path = "Texts/" + std::string(language);
    m_CurrentAsset = engine::Assets::Exists(path) ? engine::Assets::Load<engine::TextFile>(path) : nullptr;
    if (!m_CurrentAsset) return;
    database.Clear();
    LocalizationValidator::CreateDatabase(LocalizationValidator::SplitLines(m_CurrentAsset->Text()), database);
    m_CurrentLanguage = language;
    engine::Font::SetLanguage(language == "jp" ? "ja" : language == "zht" ? "zh-Hant" : language);
}

void LocalizationManager::SaveSelectedLanguage() const {
    // Saves the name of the table, such as "jp", which LoadPreferredLanguage hands to Load without
    // going through CodeFor.
    engine::Preferences::Shared().SetText(SELECTED_LANGUAGE, m_CurrentLanguage);
}

// Only the order of the lookup in GetText changes; no table is loaded, and texts copied earlier
// stay as they were.
void LocalizationManager::SetIsDefaultLanguageEnable(bool isEnabled) {
    if (m_IsDefaultLanguageEnable == isEnabled) return;
    m_IsDefaultLanguageEnable = isEnabled;
    engine::Preferences::Shared().SetInt(DEFAULT_LANGUAGE_ENABLE, isEnabled);
}

// --- Texts

namespace {

/// An empty text counts as missing as long as the other table has the id.
const std::string* Find(const engine::Map<int, std::string>& first, const engine::Map<int, std::string>& second,
                        int key) {
    const std::string* text = first.Find(key);
    if (text && !text->empty()) return text;
    const std::string* other = second.Find(key);
    // With an empty text in the first table and "Play" in the second this gives "Play". When the
    // second lacks the id, the first's empty text remains, or nothing.
    return other ? other : text;
}

}

const std::string* LocalizationManager::GetDefaultText(int key) const {
    return Find(m_DefaultDatabase, m_Database, key);
}

const std::string& LocalizationManager::GetText(int key) const {
    static const std::string none;
    if (key == 0) return none;
    const std::string* text =
        m_IsDefaultLanguageEnable ? GetDefaultText(key) : Find(m_Database, m_DefaultDatabase, key);
    return text ? *text : none;
}

std::string LocalizationManager::GetColoredText(std::string_view text, engine::Color color) const {
    return engine::FormatFixed("<color=#{0}>{1}</color>", GetHexaStringColor(color), text);
}

std::string LocalizationManager::ReplaceNewLines(std::string_view text) {
    std::string result;
    // Each round copies what stands before the next mark, then cuts that off together with the
    // mark's two characters.
    for (size_t at; (at = text.find("\\n")) != text.npos; text.remove_prefix(at + 2))
        result.append(text.substr(0, at)) += "\n\r";
    return result.append(text);
}

// --- Checks

void LocalizationManager::ConsistencyCheck() const {
    engine::Log::Info("LocalizationManager:: Consistency check started...");
    const auto assets = engine::Assets::LoadFolder<engine::TextFile>("Texts");
    const auto* english = assets.Find([](const auto& asset) { return asset->Name() == DEFAULT_LANGUAGE; });
    if (!english) engine::Log::Error("LocalizationManager:: There is no translation [{0}]", DEFAULT_LANGUAGE);
    // English goes first because its ids are the measure for the rest. Without an English table
    // the list is empty, and no id counts as missing anywhere.
    const engine::List<int> defaultTextIDs = english ? ConsistencyCheck(**english, nullptr) : engine::List<int>();
    for (const auto& asset : assets)
        if (asset->Name() != DEFAULT_LANGUAGE && asset->Name() != "RandomNames")
            ConsistencyCheck(*asset, &defaultTextIDs);
    engine::Log::Info("LocalizationManager:: Consistency check completed.");
}

engine::List<int> LocalizationManager::ConsistencyCheck(const engine::TextFile& asset,
                                                        const engine::List<int>* defaultTextIDs) const {
    const std::string& name = asset.Name();
    engine::Log::Info("LocalizationManager:: ConsistencyCheck for translation: [{0}] has started... ", name);
    engine::List<int> found;
    std::unordered_set<int> isFound;
    for (const std::string_view line : LocalizationValidator::SplitLines(asset.Text())) {
        if (line.starts_with("###")) continue;
        const std::string_view digits = line.substr(0, line.find_first_not_of("0123456789")),
                               rest = line.substr(digits.size());
        if (digits.empty()) {
            engine::Log::Error("LocalizationManager:: TextID Not Found in Text {0}.", line);
            continue;
        }
        // Only digits come here, so what can still fail is a number too large for an int.
        const std::optional<int> id = engine::ReadNumber<int>(digits);
        const auto isWhite = [&] {
            return std::strchr("\t\v\f", rest[0]) || rest.starts_with("\u00A0") || rest.starts_with("\u3000");
        };
        // Bytes of the form 10xxxxxx continue a UTF-8 letter and are not counted, so "é" is one.
        // With at most one letter after the id the line passes; beyond that a space must come
        // first. isWhite reads rest[0], so it may be asked only after this count has shown that
        // rest is not empty.
        const auto count = std::ranges::count_if(rest, [](char c) { return (c & 0xC0) != 0x80; }); // letters, not bytes
        // Only a line that passes enters found. An id logged for its separator, and on no other
        // line, therefore also counts as missing in a translation, and in English is not demanded
        // of the others.
        if (!id)
            engine::Log::Error("LocalizationManager:: Unable to Parse TextID [{0}] (Text {1}). TextID is not a number.",
                               digits, line);
        else if (isFound.contains(*id))
            engine::Log::Error(
                "LocalizationManager:: TextID [{0}] (Text: {1}) is already contained in translation: [{2}]", digits,
                line, name);
        else if (count <= 1 || rest[0] == ' ')
            isFound.insert(found.Add(*id));
        else if (isWhite())
            engine::Log::Error("LocalizationManager:: TextID [{0}] (Text: {1}) White Space detected between TextID and "
                               "Text, but it is not a Space character. This is not Allowed. Translation: [{2}]",
                               digits, line, name);
        else
            engine::Log::Error("LocalizationManager:: TextID [{0}] (Text: {1}) there is missing space between TextID "
                               "and Text. Translation: [{2}]",
                               digits, line, name);
    }
    int missing = 0;
    if (defaultTextIDs)
        for (const int id : *defaultTextIDs)
            if (!isFound.contains(id)) {
                engine::Log::Error("LocalizationManager:: TextID [{0}] is missing in translation: [{1}]", id, name);
                ++missing;
            }
    engine::Log::Info(
        "LocalizationManager:: ConsistencyCheck for translation: [{0}] is completed. Missing text IDs: [{1}]", name,
        missing);
    return found;
}

void LocalizationManager::CheckContent() const {
    // Smaller numbers in such members are no text ids.
    constexpr int64_t Smallest = 1001;
    // The whole name must match: "itemId" and "m_TitleKey" do, "count" does not.
    static const std::regex holdsText(
        "_.*|m_More|text(On|Off)|.*(Text|Name|Title|Description|Message|Localize).*|.*I[Dd]");
    const std::function<void(engine::Json, std::string_view)> check = [&](engine::Json value, std::string_view member) {
        // Elements of a list keep the name of the member that holds it, so {"Titles": [2001,
        // 2002]} checks both numbers as "Titles"; members of an object bring their own names.
        for (const engine::Json inner : value) check(inner, value.IsObject() ? inner.Key() : member);
        // 1000 and 2000.5 stop here, 1001 goes on.
        if (!value.IsNumber() || value.Number() < Smallest || value.Number() != std::floor(value.Number())) return;
        const int id = int(value.Number());
        // GetDefaultText asks both tables, so an id that only the loaded language has is not
        // logged, nor is one whose text is empty.
        if (!GetDefaultText(id) && std::regex_match(member.begin(), member.end(), holdsText))
            engine::Log::Error("{0}:{1}: {2}: there is no text {3}", value.File(), value.Line(), member, id);
    };
    for (const std::string& address : engine::Assets::Files("Assets/"))
        if (address.ends_with(".json") || address.ends_with(".asset"))
            check(engine::ReadContent(engine::Assets::PathOf(address))->Root(), {});
}

}
