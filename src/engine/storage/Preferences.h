#pragma once

namespace engine {

class PreferenceFile;

/// The persistent key-value store of progress and options: 32-bit ints, floats and strings. Reads come from memory; a
/// worker writes changes atomically about half a second later, so a crash or power cut loses the last seconds at most.
/// Writing an unchanged value is free. Main thread only.
class Preferences {
public:
    using Value = std::variant<std::monostate, int, float, std::string>;

    /// The game's store; lives in memory alone until it is opened.
    static Preferences& Shared();

    Preferences();
    ~Preferences(); ///< writes what is left
    /// Replaces the content with the file's. A corrupt file is recovered from and logged.
    void Open(const std::filesystem::path& file);

    /// `missing` is also the answer when the key holds another kind.
    int GetInt(std::string_view key, int missing = 0) const;
    float GetFloat(std::string_view key, float missing = 0) const;
    std::string GetText(std::string_view key, std::string_view missing = {}) const;
    void SetInt(std::string_view key, int value);
    void SetFloat(std::string_view key, float value);
    void SetText(std::string_view key, std::string_view value);
    /// Of whatever kind it is; null when it is absent.
    Value Get(std::string_view key) const;
    bool Has(std::string_view key) const;
    void Delete(std::string_view key);
    void DeletePrefix(std::string_view prefix);
    /// In alphabetical order.
    std::vector<std::string> Keys(std::string_view prefix) const;

    /// Once a frame: hands changes over when they are due.
    void Tick();
    /// On pause, scene change and quit: blocks until everything is on disk; false on a write error.
    bool Flush();
    /// Why nothing can be written at present, as an `errno`; 0 when all is well.
    int Error() const;

private:
    friend PreferenceFile;
    struct Slot {
        Value value; ///< null: deleted, and not yet written so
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
