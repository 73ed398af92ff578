#pragma once

namespace engine {

class PreferenceFile;

/// The lasting store of progress and options: a 32-bit int, a float or a text under any key. All calls answer from
/// memory; a worker writes what changed about half a second later, all of it or nothing. A kill or a power cut at any
/// moment costs the last seconds at most. Writing the value that is there already costs nothing. Main thread only.
class Preferences {
public:
    using Value = std::variant<std::monostate, int, float, std::string>;

    /// The game's store; lives in memory alone until it is opened.
    static Preferences& Shared();

    Preferences();
    ~Preferences(); ///< writes what is left
    /// Takes over what the file holds, in place of all that was in memory. Damage is survived and logged.
    void Open(const std::filesystem::path& file);

    /// `missing` is also the answer when the key holds another kind.
    int GetInt(std::string_view key, int missing = 0) const;
    float GetFloat(std::string_view key, float missing = 0) const;
    std::string GetText(std::string_view key, std::string_view missing = {}) const;
    void SetInt(std::string_view key, int value);
    void SetFloat(std::string_view key, float value);
    void SetText(std::string_view key, std::string_view value);
    /// Of whatever kind it is; nothing when it is absent.
    Value Get(std::string_view key) const;
    bool Has(std::string_view key) const;
    void Delete(std::string_view key);
    void DeletePrefix(std::string_view prefix);
    /// In alphabetical order.
    std::vector<std::string> Keys(std::string_view prefix) const;

    /// Once a frame: hands changes over when they are due.
    void Tick();
    /// On pause, scene change and quit: returns when everything is safe on the disk; false when the disk refuses.
    bool Flush();

private:
    friend PreferenceFile;
    struct Slot {
        Value value; ///< nothing: deleted, and not yet written so
        bool isChanged = false;
    };
    struct Hash {
        using is_transparent = void;
        size_t operator()(std::string_view key) const { return std::hash<std::string_view>{}(key); }
    };
    using Slots = std::unordered_map<std::string, Slot, Hash, std::equal_to<>>;

    template <class T>
    const T* Find(std::string_view key) const;
    template <class T>
    void Set(std::string_view key, const T& value);
    void Change(Slots::value_type& entry);
    void HandOver();
    void TakeResult(bool wait);

    Slots m_Slots;
    std::vector<Slots::value_type*> m_Changed, m_Underway; ///< entries stay where they are until they are erased
    std::chrono::steady_clock::time_point m_Due;           ///< of the next writing, while something has changed
    bool m_IsLost = false;                                 ///< the file went bad: the next batch is the whole store
    std::unique_ptr<PreferenceFile> m_File;
};

}
