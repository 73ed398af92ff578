#pragma once
#include "engine/core/Copy.h"
#include "engine/core/Json.h"

namespace engine {

/// Stored records and cloud copies are machine-written: enumerations as numbers, every member in declared order.
/// Authored content uses names for enumerations and layers and holds only non-default values.
enum class RecordForm : uint8_t { Stored, Authored };

/// Deserializes described values. An error is recorded with file, line and member, and reading continues with the next
/// member.
class RecordReader {
public:
    explicit RecordReader(RecordForm form) : m_Form(form) {}
    virtual ~RecordReader() = default;

    void ReadValue(const ValueType& type, void* value, Json from);
    /// Members missing from the JSON keep their values. `isOther` identifies JSON members that do not belong to the
    /// record.
    void ReadMembers(const Type& type, void* start, Json from, bool (*isOther)(std::string_view name) = nullptr);
    /// An object with a class: {"type": "GuardTask", ...}. Null when the class is unknown or no `base`.
    std::unique_ptr<Object> ReadObject(Json from, const Type* base);

    /// "file:line: member: message"
    void Fault(Json at, const std::string& message);
    const std::vector<std::string>& Faults() const { return m_Faults; }

    /// The checker also requires linked assets to exist; in the game they may be downloaded later.
    static inline bool s_ChecksLinks = false;

    /// Extends the member path in error messages while in scope.
    class Step {
    public:
        Step(RecordReader& reader, std::string_view name);
        ~Step() { m_Reader.m_Path.resize(m_Length); }

    private:
        RecordReader& m_Reader;
        size_t m_Length;
    };

protected:
    /// Puts the object meant by "#door" into a reference. Throws when there is none.
    virtual void ReadReference(const ValueType& type, void* reference, Json from);
    /// Loads the asset that is to be held.
    virtual void ReadAsset(const ValueType& type, void* held, Json from);

private:
    void ReadEnum(const EnumType& type, const ValueType& value, void* to, Json from);
    void ReadMap(const ValueType& type, void* map, Json from);
    bool ReadKey(const ValueType& type, void* key, std::string_view text);

    RecordForm m_Form;
    std::string m_Path;
    std::vector<std::string> m_Faults;
};

/// Serializes described values in the reader's format. Object references are written as null.
class RecordWriter {
public:
    RecordWriter(JsonWriter& out, RecordForm form) : m_Out(out), m_Form(form) {}

    void WriteValue(const ValueType& type, const void* value);
    void WriteMembers(const Type& type, const void* start);
    /// {"type": "GuardTask", ...}
    void WriteObject(const Object& object);

private:
    std::string KeyText(const ValueType& type, const void* key) const;
    void WriteEnum(const ValueType& type, const void* value);

    JsonWriter& m_Out;
    RecordForm m_Form;
};

class Records {
public:
    /// Compact JSON of a described record, list, map or object.
    template <class T>
    static std::string Store(const T& record) {
        if constexpr (std::is_base_of_v<Object, T>)
            return Store(record.DescribedType(), record.DescribedType().Start(record));
        else
            return Store(ValueTypeOf<T>(), &record);
    }
    /// Missing members keep what the record has. What cannot be read is logged and left out; the result is then false.
    template <class T>
    static bool Restore(T& record, std::string_view json) {
        if constexpr (std::is_base_of_v<Object, T>)
            return Restore(record.DescribedType(), record.DescribedType().Start(record), json);
        else
            return Restore(ValueTypeOf<T>(), &record, json);
    }
    /// An asset or another described object in authored form, for tools that edit content.
    static std::string Author(const Object& object);
    /// Deep: objects that the record owns are copied too.
    template <class T>
    static void Copy(T& to, const T& from) {
        CopyValue(ValueTypeOf<T>(), &to, &from);
    }

private:
    static std::string Store(const Type& type, const void* start);
    static std::string Store(const ValueType& type, const void* value);
    static bool Restore(const Type& type, void* start, std::string_view json);
    static bool Restore(const ValueType& type, void* value, std::string_view json);
};

}
