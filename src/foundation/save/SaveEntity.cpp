/*
 * Turns values into entries of a preference store and back, and runs the load, save and delete
 * cycle of saved properties. An entity binds to its store when constructed, and its getters and
 * `SaveParam` overloads put the entity's key before the parameter name. Numbers and texts go in
 * directly; lists are packed into text behind a Base64 part whose first byte tells the kind. List
 * entries that can't be decoded are logged and copied aside, and the caller gets an empty list.
 * `Load` must have succeeded before an entity's `Save` writes anything.
 */
#include "foundation/save/SaveEntity.h"
#include "engine/core/Log.h"
#include "engine/core/ReadableName.h"
#include "engine/core/Text.h"
#include "engine/storage/Preferences.h"

namespace App {

using engine::List, engine::Log, engine::Preferences;

namespace {

Preferences* s_Store = nullptr; // nothing: the game's own

constexpr std::string_view Base64Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

// Three bytes become four digits. A short last group is filled with zero bits, and positions
// beyond its data become '=': the single byte 3 gives "Aw==".
std::string ToBase64(std::string_view bytes) {
    std::string text;
    for (size_t i = 0; i < bytes.size(); i += 3) {
        uint32_t bits = 0;
        for (size_t j = 0; j < 3; ++j) bits = bits << 8 | (i + j < bytes.size() ? uint8_t(bytes[i + j]) : 0);
        for (size_t j = 0; j < 4; ++j) text += i + j <= bytes.size() ? Base64Digits[bits >> (18 - 6 * j) & 63] : '=';
    }
    return text;
}

// Nothing for a wrong length or a foreign character, but an empty text decodes to an empty string,
// so callers must check the size themselves.
std::optional<std::string> FromBase64(std::string_view text) {
    if (text.size() % 4) return {};
    // At most two '=' are removed; a third stays in the text and fails the digit lookup.
    for (int padding = 0; padding < 2 && text.ends_with('='); ++padding) text.remove_suffix(1);
    std::string bytes;
    uint32_t bits = 0;
    int count = 0;
    for (const char c : text) {
        const size_t digit = Base64Digits.find(c);
        if (digit == Base64Digits.npos) return {};
        bits = bits << 6 | uint32_t(digit);
        // `count` is the number of bits not yet given out. It runs 6, 12 to 4, 10 to 2, 8 to 0, so
        // four digits yield three bytes. Older bits left above are cut off by the cast to `char`.
        if ((count += 6) >= 8) bytes += char(bits >> (count -= 8));
    }
    return bytes;
}

// Arrays say what they hold.
constexpr char Integers = 1, Texts = 3;

/// Of the character that begins here: its bytes and its UTF-16 units.
struct Character {
    // The lead byte decides both. A character of four UTF-8 bytes takes a surrogate pair in
    // UTF-16, hence two units; the shorter ones take one.
    size_t bytes, units;
    explicit Character(char lead)
        : bytes(uint8_t(lead) < 0xC0   ? 1
                : uint8_t(lead) < 0xE0 ? 2
                : uint8_t(lead) < 0xF0 ? 3
                                       : 4),
          units(bytes == 4 ? 2 : 1) {}
};

size_t Utf16Length(std::string_view text) {
    size_t length = 0;
    for (size_t i = 0; i < text.size();) {
        const Character character(text[i]);
        i += character.bytes;
        length += character.units;
    }
    return length;
}

}

// --- Properties

void SavePropertyBase::Load() {
    // The flag is reset by a destructor so that it also falls when `LoadData` throws. `m_IsLoaded`
    // is then not set, and an entity that was not loaded before still refuses to save.
    if (!CanLoad()) return;
    struct Process {
        bool& isOn;
        ~Process() { isOn = false; }
    } const process{m_IsLoadingProccess = true};
    LoadData();
    m_IsLoaded = true;
}

void SavePropertyBase::Save() {
    if (!CanSave()) return;
    SaveData();
    DiscardNotifyChanged_Internal(); // before listeners run: their changes must be saved again
    OnNotifyPropertySaved();
}

void SavePropertyBase::Delete() {
    // After this, only a value that isn't allowed or can't load is still unloaded; its memory is
    // left alone below. The others load again from the emptied store, which brings the defaults,
    // and drop their change mark so that these are not written back.
    CheckLoad();
    DeleteData();
    if (!m_IsLoaded) return;
    Load();
    DiscardNotifyChanged_Internal();
}

void SavePropertyBase::RisePropertySavedEvent() {
    if (PropertySavedAction) PropertySavedAction();
    PropertySavedEvent.Raise(*this);
}

// --- The store

bool PrefStoreExt::HasKey(std::string_view key) { return Preferences::Shared().Has(key); }
// Like its neighbours, this goes to the shared store even while a `Scope` exists; a scope only
// redirects entities under construction.
void PrefStoreExt::Delete(std::string_view key) { Preferences::Shared().Delete(key); }
int PrefStoreExt::GetInt(std::string_view key, int defaultValue) {
    return Preferences::Shared().GetInt(key, defaultValue);
}
void PrefStoreExt::SetInt(std::string_view key, int value) { Preferences::Shared().SetInt(key, value); }
void PrefStoreExt::LogUndefined(const std::type_info& type) {
    Log::Error("Neni definovany typ hodnoty Type = {0}.", engine::ReadableName(type));
}
// Remembers the previous store, so scopes can be nested and must end in reverse order. Entities
// keep the pointer after the scope has ended, so the store has to outlive them.
PrefStoreExt::Scope::Scope(Preferences& store) : m_Outer(std::exchange(s_Store, &store)) {}
PrefStoreExt::Scope::~Scope() { s_Store = m_Outer; }

// --- Entities

AbstractSaveEntity::AbstractSaveEntity(std::string_view parentKey, std::string_view key,
                                       std::function<void()> savedAction)
    : m_Store(s_Store ? s_Store : &Preferences::Shared()) {
    GenerateEntityKey(parentKey, key);
    PropertySavedAction = std::move(savedAction);
}
bool AbstractSaveEntity::IsCopy() const { return m_Store != &Preferences::Shared(); }

// Entity ">A" and key "gold" give ">A|Param:gold". Changing the separator would orphan all entries
// already stored.
static void WriteKey(std::string& into, std::string_view entity, std::string_view key) {
    constexpr std::string_view Separator = "|Param:";
    into.clear();
    into.reserve(entity.size() + Separator.size() + key.size());
    into.append(entity).append(Separator).append(key);
}

std::string AbstractSaveEntity::GetFullParamKey(std::string_view key) const {
    std::string full;
    WriteKey(full, EntityKey, key);
    return full;
}

std::string AbstractSaveEntity::GetString(std::string_view key) const { return m_Store->GetText(GetFullParamKey(key)); }
int AbstractSaveEntity::GetInt(std::string_view key, int defaultValue) const {
    return m_Store->GetInt(GetFullParamKey(key), defaultValue);
}
float AbstractSaveEntity::GetFloat(std::string_view key, float defaultValue) const {
    return m_Store->GetFloat(GetFullParamKey(key), defaultValue);
}
int64_t AbstractSaveEntity::GetLong(std::string_view key, int64_t defaultValue) const {
    return engine::ReadNumber<int64_t>(GetString(key)).value_or(defaultValue);
}

// The entry is a Base64 header, a bar, and the texts without separators. The header holds the kind
// and then one length byte for each text: "AwI=|ab" decodes to 3, 2 and so to the single text
// "ab". Only a missing entry gives the defaults; a damaged one gives an empty list.
List<std::string> AbstractSaveEntity::GetStringArray(std::string_view key, const std::string& defaultValue,
                                                     int defaultSize) const {
    const std::string fullKey = GetFullParamKey(key);
    if (!m_Store->Has(fullKey)) return List<std::string>(size_t(defaultSize), defaultValue);
    const std::string text = m_Store->GetText(fullKey);
    const auto fail = [&](std::string_view message) {
        KeepDamaged(key, text, message);
        return List<std::string>();
    };
    // Base64 has no bar among its digits, so the first one ends the header even when the texts
    // contain bars.
    const size_t bar = text.find('|');
    const auto header = bar == text.npos || bar < 4 ? std::nullopt : FromBase64(std::string_view(text).substr(0, bar));
    if (!header || header->empty()) return fail("Corrupt preference file for {0}");
    if (header->front() != Texts) return fail("{0} is not a string array");
    List<std::string> array;
    size_t at = bar + 1;
    for (const char length : header->substr(1)) {
        const size_t start = at;
        // Lengths count UTF-16 units while the text is UTF-8, so the end is found by walking whole
        // characters. The cast keeps lengths above 127 from turning negative where `char` is
        // signed.
        for (size_t units = 0; units < uint8_t(length);) {
            if (at >= text.size()) return fail("Corrupt preference file for {0}");
            const Character character(text[at]);
            at += character.bytes;
            units += character.units;
        }
        // The last character may claim more bytes than are left, which the check inside the loop
        // can't see.
        if (at > text.size()) return fail("Corrupt preference file for {0}");
        array.Add(text.substr(start, at - start));
    }
    return array;
}

// Keeps the first of equal texts, in their order: a, b, a gives a, b. `seen` holds views into
// `texts`, which therefore must not change meanwhile.
List<std::string> AbstractSaveEntity::GetStringHashSet(std::string_view key) const {
    List<std::string> texts = GetStringArray(key), set;
    std::unordered_set<std::string_view> seen;
    for (const std::string& text : texts) seen.insert(text);
    if (seen.size() == texts.size()) return texts;
    for (const std::string& text : texts)
        if (seen.erase(text)) set.Add(text);
    return set;
}

List<int> AbstractSaveEntity::GetIntArray(std::string_view key) const {
    const std::string fullKey = GetFullParamKey(key);
    if (!m_Store->Has(fullKey)) return {};
    const std::string text = m_Store->GetText(fullKey);
    const auto bytes = FromBase64(text);
    // One kind byte and four for each number, so the size is always one more than a multiple of
    // four: two numbers take 9 bytes, and 9 / 4 gives their count again. An empty entry fails here
    // too.
    if (!bytes || bytes->size() % 4 != 1) return KeepDamaged(key, text), List<int>();
    if (bytes->front() != Integers) return KeepDamaged(key, text, "{0} is not a Int32 array"), List<int>();
    List<int> array(bytes->size() / 4);
    std::copy_n(bytes->data() + 1, bytes->size() - 1, reinterpret_cast<char*>(array.Span().data()));
    return array;
}

void AbstractSaveEntity::SaveParam(std::string_view key, std::string_view value) {
    m_Store->SetText(GetFullParamKey(key), value);
}
void AbstractSaveEntity::SaveParam(std::string_view key, int value) {
    static thread_local std::string full; // the ammunition is saved in the middle of a fight
    // The buffer is cleared but keeps its capacity, so a key that fits needs no new memory.
    WriteKey(full, EntityKey, key);
    m_Store->SetInt(full, value);
}
void AbstractSaveEntity::SaveParam(std::string_view key, int64_t value) { SaveParam(key, std::to_string(value)); }
void AbstractSaveEntity::SaveParam(std::string_view key, float value) {
    m_Store->SetFloat(GetFullParamKey(key), value);
}

void AbstractSaveEntity::SaveParam(std::string_view key, const List<std::string>& value) {
    std::string header(1, Texts), all;
    for (const std::string& text : value) {
        const size_t length = Utf16Length(text);
        // Each length has a single byte in the header. Leaving here, before anything is written,
        // keeps the stored list whole.
        if (length > 255)
            return Log::Error("Strings cannot be longer than 255 characters when setting {0}", GetFullParamKey(key));
        header += char(length);
        all += text;
    }
    // An empty list is still an entry, "Aw==|", and so differs from a missing one, which would
    // bring the defaults.
    SaveParam(key, ToBase64(header) + "|" + all);
}

// The numbers are stored as they lie in memory, in the byte order of the machine. An empty list
// leaves only the kind byte, "AQ==".
void AbstractSaveEntity::SaveParam(std::string_view key, const List<int>& value) {
    std::string bytes(1, Integers);
    bytes.append(reinterpret_cast<const char*>(value.Span().data()), value.size() * sizeof(int));
    SaveParam(key, ToBase64(bytes));
}

void AbstractSaveEntity::DeleteParam(std::string_view key) { m_Store->Delete(GetFullParamKey(key)); }
// Takes a full key, unlike the getters; `Get` therefore passes it through `GetFullParamKey`.
bool AbstractSaveEntity::HasKey(std::string_view fullKey) const { return m_Store->Has(fullKey); }
// With an empty name the key ends after the separator, the part that all entries of this entity
// share.
bool AbstractSaveEntity::IsStored() const { return !m_Store->Keys(GetFullParamKey("")).empty(); }

// The next save overwrites the entry itself, so the raw text is put under a second key, such as
// ">A|Param:gold|Damaged".
void AbstractSaveEntity::KeepDamaged(std::string_view key, const std::string& text, std::string_view message) const {
    const std::string fullKey = GetFullParamKey(key);
    Log::Error(message, fullKey);
    m_Store->SetText(fullKey + "|Damaged", text);
}

std::string AbstractSaveEntity::VectorToString(engine::Vector3 vector) {
    return engine::FormatFixed("{0},{1},{2}", vector.x, vector.y, vector.z);
}

engine::Vector3 AbstractSaveEntity::StringToVector(std::string_view text) {
    std::array<float, 3> numbers;
    for (size_t i = 0; i < 3; ++i) {
        const size_t comma = text.find(',');
        const auto number = engine::ReadNumber<float>(text.substr(0, comma));
        // The first two numbers must be followed by a comma and the third must not: "1,2" fails at
        // the second, "1,2,3,4" at the third. Either gives a default vector, never a partly read
        // one.
        if (!number || (comma == text.npos) != (i == 2)) return {};
        numbers[i] = *number;
        text.remove_prefix(comma == text.npos ? text.size() : comma + 1);
    }
    return {numbers[0], numbers[1], numbers[2]};
}

}
