/*
 * Answers reads from a map in memory and passes changes on to a `PreferenceFile`. A setter or
 * deletion marks its slot and lists it in `m_Changed`; `Tick` hands the list over once it is due,
 * and it waits in `m_Underway` until the worker's result arrives. Success drops the slots of
 * deleted keys, failure puts entries back into `m_Changed`. No more than one batch is underway.
 * `Flush` takes the same path but blocks, and runs on quit, pause and scene change.
 */
#include "engine/storage/Preferences.h"
#include "engine/loop/Loop.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"
#include "engine/storage/PreferenceFile.h"

namespace engine {

constexpr auto Delay = std::chrono::milliseconds(500), DelayAfterFailure = std::chrono::milliseconds(5000);

static const AtPhase s_Tick(Phase::EndOfFrame, "preferences", [](float) { Preferences::Shared().Tick(); });
static const bool s_IsSafe = [] {
    Loop::OnQuit("preferences", [] { Preferences::Shared().Flush(); });
    Loop::AddStartUp("preferences", 0, [] {
        Scenes::Changed().Add([](Ref<Scene>, Ref<Scene>) { Preferences::Shared().Flush(); });
        Platform::Paused().Add([] { Preferences::Shared().Flush(); });
    });
    return true;
}();

Preferences& Preferences::Shared() {
    static Preferences& shared = *new Preferences; // the loop flushes it; statics may ask until the very end
    return shared;
}

Preferences::Preferences() = default;
Preferences::~Preferences() { Flush(); }

void Preferences::Open(const std::filesystem::path& file) {
    // The order matters: what is pending goes to the old file, and the list of pointers is emptied
    // before the slots they point to.
    Flush();
    m_File.reset();
    m_Changed.clear();
    m_Slots.clear();
    m_File = std::make_unique<PreferenceFile>(file, m_Slots);
}

template <class T>
const T* Preferences::Find(std::string_view key) const {
    const auto found = m_Slots.find(key);
    // `get_if` gives null for another kind, and for a deleted slot that still waits to be written.
    return found == m_Slots.end() ? nullptr : std::get_if<T>(&found->second.value);
}
int Preferences::GetInt(std::string_view key, int missing) const {
    const int* value = Find<int>(key);
    return value ? *value : missing;
}
float Preferences::GetFloat(std::string_view key, float missing) const {
    const float* value = Find<float>(key);
    return value ? *value : missing;
}
std::string Preferences::GetText(std::string_view key, std::string_view missing) const {
    const std::string* value = Find<std::string>(key);
    return std::string(value ? *value : missing);
}

template <class T>
void Preferences::Set(std::string_view key, const T& value) {
    auto found = m_Slots.find(key);
    // A new slot starts out null, so its first value always counts as a change, even 0 or an empty
    // text.
    if (found == m_Slots.end()) found = m_Slots.try_emplace(std::string(key)).first;
    Value& old = found->second.value;
    if constexpr (std::is_same_v<T, std::string_view>) {
        if (const auto* text = std::get_if<std::string>(&old); text && *text == value) return;
        old = std::string(value);
    } else {
        // Compares bits, not numbers: setting the same NaN again is no change, while going from
        // 0.0 to -0.0 is one.
        if (const T* number = std::get_if<T>(&old); number && std::memcmp(number, &value, sizeof value) == 0) return;
        old = value;
    }
    Change(*found);
}
void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Set(key, value); }
void Preferences::SetText(std::string_view key, std::string_view value) { Set(key, value); }

Preferences::Value Preferences::Get(std::string_view key) const {
    const auto found = m_Slots.find(key);
    return found == m_Slots.end() ? Value() : found->second.value;
}
bool Preferences::Has(std::string_view key) const {
    const auto found = m_Slots.find(key);
    return found != m_Slots.end() && found->second.value.index();
}

void Preferences::Delete(std::string_view key) {
    const auto found = m_Slots.find(key);
    if (found == m_Slots.end() || !found->second.value.index()) return;
    // The slot stays as a null, so that the deletion gets into the next batch. `TakeResult` erases
    // it once that is written.
    found->second.value = {};
    Change(*found);
}
std::vector<std::string> Preferences::Keys(std::string_view prefix) const {
    std::vector<std::string> keys;
    for (const auto& [key, slot] : m_Slots)
        if (key.starts_with(prefix) && slot.value.index()) keys.push_back(key);
    std::ranges::sort(keys);
    return keys;
}
void Preferences::DeletePrefix(std::string_view prefix) {
    // Slots are emptied but not erased here, so the iteration stays valid.
    for (auto& entry : m_Slots) {
        if (!entry.first.starts_with(prefix) || !entry.second.value.index()) continue;
        entry.second.value = {};
        Change(entry);
    }
}

void Preferences::Change(Slots::value_type& entry) {
    // Keeps an entry from being listed twice: a hundred settings of one key before the handover
    // cost one record entry, with the last value.
    if (std::exchange(entry.second.isChanged, true)) return;
    // The delay runs from the first change, not the last. Changes at 0 and 400 ms are both due at
    // 500 ms, so a value that changes in every frame still gets written.
    if (m_Changed.empty()) m_Due = std::chrono::steady_clock::now() + Delay;
    m_Changed.push_back(&entry);
}

void Preferences::Tick() {
    TakeResult(false);
    if (!m_Changed.empty() && m_Underway.empty() && std::chrono::steady_clock::now() >= m_Due) HandOver();
}

bool Preferences::Flush() {
    // Settles a batch that is underway first, since `HandOver` needs an empty `m_Underway`.
    TakeResult(true);
    for (int attempt = 0; attempt < 3 && !m_Changed.empty(); ++attempt) { // refused, lost, whole
        HandOver();
        TakeResult(true);
    }
    return m_Changed.empty();
}

int Preferences::Error() const { return m_File ? m_File->Error() : 0; }

void Preferences::HandOver() {
    std::string batch;
    for (auto* entry : m_Changed) {
        // Cleared at the handover, so a change made while the batch is being written is listed
        // again for the next one.
        entry->second.isChanged = false;
        if (m_File) PreferenceFile::Append(batch, *entry);
    }
    m_Underway.swap(m_Changed);
    if (m_File)
        m_File->Write(std::move(batch), m_IsLost);
    else
        TakeResult(false);
}

void Preferences::TakeResult(bool wait) {
    // Also keeps a waiting call from blocking when no batch was handed over.
    if (m_Underway.empty()) return;
    const auto result = m_File ? m_File->TakeResult(wait) : PreferenceFile::Result::Written;
    if (result == PreferenceFile::Result::None) return;
    const auto underway = std::exchange(m_Underway, {});
    if (result == PreferenceFile::Result::Written) {
        m_IsLost = false;
        // A slot changed since the handover is still pointed to by `m_Changed` and must not be
        // erased yet.
        for (auto* entry : underway)
            if (!entry->second.isChanged && !entry->second.value.index()) m_Slots.erase(m_Slots.find(entry->first));
        return;
    }
    m_IsLost = result == PreferenceFile::Result::Lost;
    if (m_IsLost)
        for (auto& entry : m_Slots) Change(entry);
    else
        for (auto* entry : underway) Change(*entry);
    // Has to come after the calls of `Change`, which set the shorter delay.
    m_Due = std::chrono::steady_clock::now() + DelayAfterFailure;
}

}
