/*
 * Checks the texts of the game from the lines of a table to the label on the screen. Tables writes
 * three small languages into a temporary content folder, and its tests load them, choose among
 * them and look for faults in them. The tests without that fixture parse a string or go through
 * the shipped texts. Language and preferences are shared by all managers, so a new
 * LocalizationManager stands for the next start of the game.
 */
#include "engine/assets/ContentFixture.h"
#include "engine/core/Describe.h"
#include "engine/platform/Platform.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Text.h"
#include "foundation/app/localization/LocalizationManager.h"
#include "foundation/app/localization/LocalizationValidator.h"
#include "foundation/app/localization/LocalizedText.h"
#include "foundation/util/text/TextHelper.h"

using namespace App;

namespace {

// Set while statics are initialised, ahead of the first test; the final 1 replaces a value the
// environment already has.
const int s_IsFrenchDevice = setenv("LANG", "fr_FR.UTF-8", 1); // before anybody asks for its language

enum class Weather { Clear, Rain, Hail };

/// What was logged as an error, one line each, and the rest.
struct Lines {
    // The sink holds a pointer to this object, so a second one alive at the same time would take
    // the lines away from the first.
    Lines() {
        engine::Log::SetSink([this](engine::LogLevel level, const std::string& line) {
            (level == engine::LogLevel::Error ? errors : others) += line + "\n";
        });
    }
    // Without this the next log line would be written into a destroyed object.
    ~Lines() { engine::Log::SetSink({}); }
    std::string errors, others;
};

// A multiset, since a translation may change the order of placeholders but not how often each
// occurs.
std::multiset<std::string> Placeholders(const std::string& text) {
    std::multiset<std::string> found;
    // Each piece runs from the brace up to the closing one, which is left out: "{0} of {1}" gives
    // "{0" and "{1". If none closes, the piece runs to the end of the text.
    for (size_t at = 0; (at = text.find('{', at)) != text.npos; ++at)
        found.insert(text.substr(at, text.find('}', at) - at));
    return found;
}

struct Tables : ContentTest {
    Tables() {
        Write("Resources/Texts/en.txt", "\xEF\xBB\xBF"
                                        "5 five\r\n6 six\n7 seven\n8 one\\ntwo\n9 {0} points\n");
        // French has an empty text for 6 and only a commented line for 7, two ways to lack a text.
        Write("Resources/Texts/fr.txt", "5 cinq\n6 \n### 7 none\n");
        Write("Resources/Texts/cs.txt", "5 pět\n");
        engine::Assets::SetRoot(m_Folder); // lists the files anew
        engine::Preferences::Shared().DeletePrefix("");
    }
};

}

// The third number is the ID of a text: Clear has 6, Rain has none, and Hail has 999, which is in
// no table.
ENGINE_DESCRIBE_ENUM(Weather) { type.values = {{"Clear", 0, 6}, {"Rain", 1}, {"Hail", 2, 999}}; }

TEST(Localization, ParsesValidAndInvalidLines) {
    engine::Map<int, std::string> table;
    LocalizationValidator::CreateDatabase(
        LocalizationValidator::SplitLines("12 a  b \r\n\n13\nx 1\n### 14 a\n5 old\n+5 new\n99999999999 a\n 15 a\n16 "),
        table);
    std::string all;
    for (const auto [id, text] : table) all += std::to_string(id) + "=" + text + ";";
    // Inner and trailing spaces stay, the carriage return goes. 13 has no space after it, x is no
    // number, 99999999999 does not fit an int, and lines starting with ### or a space are dropped.
    // "+5" is read as 5 and replaces the old text but keeps its place in the order. 16 stays with
    // an empty text.
    EXPECT_EQ(all, "12=a  b ;5=new;16=;");
}

TEST_F(Tables, EnglishIsTheFallback) {
    LocalizationManager manager;
    manager.Load("en"); // it is there already
    EXPECT_EQ(manager.GetText(5), "five");
    manager.Load("fr");
    EXPECT_EQ(manager.GetText(5), "cinq");
    EXPECT_EQ(manager.GetText(6), "six"); // empty in French
    EXPECT_EQ(manager.GetText(7), "seven");
    EXPECT_EQ(manager.GetText(0) + manager.GetText(1234), "");
    EXPECT_EQ(manager.GetDefaultText(1234), nullptr);
    manager.Load("xx"); // there is no such table
    // A load that fails leaves the language as it was.
    EXPECT_EQ(manager.CurrentLanguage(), "fr");
    // This puts English in front although French stays loaded.
    manager.SetIsDefaultLanguageEnable(true);
    EXPECT_EQ(manager.GetText(5), "five");
    EXPECT_TRUE(LocalizationManager().IsDefaultLanguageEnable()); // the next start remembers it
    // The two characters \n of the table become a line feed followed by a carriage return.
    EXPECT_EQ(manager.GetTextWithReplacedNewLine(8), "one\n\rtwo");
    EXPECT_EQ(manager.GetColoredText(8, engine::Color::Red), "<color=#FF0000>one\n\rtwo</color>");
    // Neither the missing table nor the unknown IDs leave a trace in the log.
    EXPECT_EQ(m_Log, "");
}

TEST_F(Tables, DevicesChooseTheLanguage) {
    // Slovak gets Czech and Ukrainian gets Russian, while Swedish, without a table or a relative,
    // gets English. In Chinese a named script decides before the region: Hant-HK is zht and
    // Hans-HK is zhs. Hyphen and underscore are both accepted.
    struct {
        const char *device, *code;
    } cases[] = {{"sk-SK", "cs"},  {"uk", "ru"},          {"sv-SE", "en"},       {"pt-BR", "pt"}, {"zh-CN", "zhs"},
                 {"zh_TW", "zht"}, {"zh-Hant-HK", "zht"}, {"zh-Hans-HK", "zhs"}, {"ja-JP", "jp"}};
    for (const auto& c : cases) EXPECT_EQ(LocalizationManager().CodeFor(c.device), c.code) << c.device;
}

TEST_F(Tables, TheChosenLanguageIsThereAtTheNextStart) {
    LocalizationManager first;
    first.LoadPreferredLanguage();
    EXPECT_EQ(first.CurrentLanguage(), "fr"); // the device's
    first.Load("cs");
    first.SaveSelectedLanguage();
    // The first round finds the saved "cs" and then overwrites it with "xx". No table has that
    // name, so the second round falls back to the language of the device.
    for (const char* expected : {"cs", "fr"}) { // the second time its table is gone
        LocalizationManager next;
        next.LoadPreferredLanguage();
        EXPECT_EQ(next.CurrentLanguage(), expected);
        engine::Preferences::Shared().SetText(LocalizationManager::SELECTED_LANGUAGE, "xx");
    }
}

TEST_F(Tables, TextElementsShowTheirText) {
    const auto object = engine::Sceneling::Create("label");
    const auto text = object->AddComponent<engine::Text>();
    // Set before LocalizedText is added, so that it serves as the pattern while no ID is given.
    text->SetText("{0} coins");
    const auto localized = object->AddComponent<LocalizedText>();
    const auto show = [&] {
        localized->GetDisplayTextUpdate();
        return text->GetText();
    };
    EXPECT_EQ(show(), "{0} coins");
    // Once "3" is filled in, the label no longer contains {0}. The second value appears only if
    // the pattern is kept apart from the shown text.
    for (const char* value : {"3", "4"}) { // the second must not be lost
        localized->SetDisplayTextValue(value);
        EXPECT_EQ(show(), std::string(value) + " coins");
    }
    localized->SetTextID(9);
    localized->SetIsUpperCase(true);
    // The value 4 outlives the change of the ID and is filled into "{0} points" before the case is
    // changed.
    EXPECT_EQ(show(), "4 POINTS");
    localized->SetTextID(1234);
    EXPECT_EQ(show(), "");
}

TEST_F(Tables, FilledTextsLeaveTheElementToItsOwnComponentOrSwitchItOff) {
    const auto object = engine::Sceneling::Create("label");
    const auto text = object->AddComponent<engine::Text>();
    // There is no LocalizedText yet, so the helper writes to the element itself.
    TextHelper::SetText(text, 5, true);
    EXPECT_EQ(text->GetText(), "FIVE");
    const auto localized = object->AddComponent<LocalizedText>();
    TextHelper::SetText(text, 5, false, "more");
    EXPECT_EQ(text->GetText(), "five more");
    // Switched off, since it would otherwise put its own text over the one with the addition.
    EXPECT_FALSE(localized->IsEnabled());
    // An unknown ID adds nothing, not even the space before "alone".
    TextHelper::SetText(text, 1234, false, "alone");
    EXPECT_EQ(text->GetText(), "alone");
    TextHelper::SetText(text, 7);
    EXPECT_EQ(text->GetText(), "seven");
    // A plain ID is something the component can show by itself, so it is switched on again.
    EXPECT_TRUE(localized->IsEnabled());
}

TEST_F(Tables, EnumerationsHaveTextsOrNames) {
    EXPECT_EQ(LocalizationManager::GetEnumText(Weather::Clear), "six");
    // Rain without an ID and Hail with an ID that has no text both end with the name from the
    // description.
    EXPECT_EQ(LocalizationManager::GetEnumText(Weather::Rain), "Rain");
    EXPECT_EQ(LocalizationManager::GetEnumText(Weather::Hail), "Hail");
    EXPECT_EQ(LocalizationManager::GetEnumTextID(Weather(7)), 0);
}

TEST_F(Tables, TheCheckNamesEachFaultyLine) {
    engine::TextFile file;
    file.SetName("fr");
    // One fault per line. A bare 1 and "2é" still count as IDs, while 3 and 4 are reported and
    // left out, so 4 is then also missing against the English list. Of the three lines with 5 the
    // first counts and the other two are reported.
    file.SetText("1\n2é\n3ab\n4\tab\n99999999999 a\n5 a\n5 b\n5 c\nab\n### 6\n");
    const engine::List<int> english{1, 4, 5};
    Lines log;
    EXPECT_EQ(LocalizationManager().ConsistencyCheck(file, &english), (engine::List<int>{1, 2, 5}));
    EXPECT_EQ(
        log.errors,
        "LocalizationManager:: TextID [3] (Text: 3ab) there is missing space between TextID and Text. Translation: "
        "[fr]\n"
        "LocalizationManager:: TextID [4] (Text: 4\tab) White Space detected between TextID and Text, but it is not a "
        "Space character. This is not Allowed. Translation: [fr]\n"
        "LocalizationManager:: Unable to Parse TextID [99999999999] (Text 99999999999 a). TextID is not a number.\n"
        "LocalizationManager:: TextID [5] (Text: 5 b) is already contained in translation: [fr]\n"
        "LocalizationManager:: TextID [5] (Text: 5 c) is already contained in translation: [fr]\n"
        "LocalizationManager:: TextID Not Found in Text ab.\n"
        "LocalizationManager:: TextID [4] is missing in translation: [fr]\n");
    LocalizationValidator().Validate();
    // What Validate() finds is logged, but not as an error. 7 is missing because its French line
    // is commented out.
    EXPECT_NE(log.others.find("Language = fr, Missing ID = 7."), std::string::npos);
    EXPECT_LT(log.others.find("Language = zht"), log.others.find("Language = zhs"));
}

TEST_F(Tables, TheCheckNamesEachIDWithoutAText) {
    Write("Resources/Texts/en.txt", "4001 a\n");
    // The break within the list puts 4002 and 4004 on the second line, which the messages must
    // name. The 0 is not reported, and neither are 5 under m_PriceID and 4003 under reward,
    // although they have no text: the key matters, not just the number.
    Write("b.blueprint.json", R"({"m_TextID": 4001, "m_NameID": 0, "list": [{"gotHitTexts": [4001,
        4002]}], "m_PriceID": 5, "reward": 4003, "m_TitleID": 4004})");
    Lines log;
    LocalizationManager().CheckContent();
    const std::string file = m_Folder.filename().string() + "/b.blueprint.json:2: ";
    EXPECT_EQ(log.errors, file + "gotHitTexts: there is no text 4002\n" + file + "m_TitleID: there is no text 4004\n");
}

TEST(Localization, ShippedTextsAreCompleteInAllLanguages) {
    Lines log;
    LocalizationManager().ConsistencyCheck();
    LocalizationManager().CheckContent();
    EXPECT_EQ(log.errors, "");
    engine::Map<int, std::string> english, other;
    LocalizationValidator::Load_Internal("en", english);
    // With an empty English table the loops below would check nothing and pass.
    EXPECT_GT(english.Count(), 0);
    for (const char* code : {"fr", "es", "pt", "cs", "zht", "zhs", "de", "it", "ko", "ru", "jp", "vt"}) {
        LocalizationValidator::Load_Internal(code, other);
        for (const auto [id, text] : english) {
            // Ends the test at a missing ID, before Get() is asked for it below.
            ASSERT_TRUE(other.Contains(id)) << code << " " << id;
            EXPECT_FALSE(other.Get(id).empty()) << code << " " << id;
            EXPECT_EQ(Placeholders(other.Get(id)), Placeholders(text)) << code << " " << id;
        }
    }
    engine::Loop::ShutDown();
}
