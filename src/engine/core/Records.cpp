/*
 * Reads and writes described objects as JSON, guided by the type descriptions and not by code for
 * each class. `ReadValue` and `WriteValue` choose by the kind of a value and call themselves for
 * items, members and map entries, so the two must agree on the form of each kind. The authored
 * form has names and seconds, the stored form numbers and ticks. The reader collects faults with
 * their path and goes on with the next value. The functions of `Records` at the end wrap this for
 * whole objects and values.
 */
#include "engine/core/Records.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/math/Math.h"
#include <charconv>

namespace engine {
namespace {

using Kind = ValueType::Kind;

// Widens an integer of 1 to 8 bytes. Shifting up and back down copies the sign bit: the byte 0xFF
// gives -1 when signed and 255 when not.
int64_t LoadInteger(const void* from, size_t size, bool isSigned) {
    uint64_t bits = 0;
    std::memcpy(&bits, from, size);
    const int unused = 64 - int(size) * 8;
    return isSigned ? int64_t(bits << unused) >> unused : int64_t(bits);
}

/// False when it does not fit.
bool StoreInteger(void* to, size_t size, bool isSigned, int64_t number) {
    // Writes the low bytes and reads them back to compare. 300 in an unsigned byte is stored as 44
    // and gives false, so the target has changed even on failure.
    std::memcpy(to, &number, size);
    return LoadInteger(to, size, isSigned) == number;
}

// The limits come from shifting those of 64 bits: one signed byte gives -128..127, an unsigned one
// 0..255.
std::string Range(const ValueType& type) {
    const int bits = int(type.size) * 8;
    if (type.isSigned)
        return std::to_string(INT64_MIN >> (64 - bits)) + ".." + std::to_string(INT64_MAX >> (64 - bits));
    return "0.." + std::to_string(UINT64_MAX >> (64 - bits));
}

std::string Quoted(std::string_view text) { return "'" + std::string(text) + "'"; }

/// For typo hints: "m_IsOn" and "isOn" are the same.
std::string Plain(std::string_view name) {
    if (name.starts_with("m_")) name.remove_prefix(2);
    std::string plain;
    for (const char c : name)
        if (c != '_' && c != ' ') plain += char(c >= 'A' && c <= 'Z' ? c + 32 : c);
    return plain;
}

// Finds names that differ only in case, underscores, spaces or the prefix, not misspelled ones.
// The result is meant to be appended to a message and is empty when nothing matches.
template <class Named>
std::string DidYouMean(std::string_view text, const Named& known) {
    for (const auto& item : known)
        if (Plain(item.name) == Plain(text)) return ", but " + Quoted(item.name);
    return "";
}

}

// --- Reading

RecordReader::Step::Step(RecordReader& reader, std::string_view name)
    : m_Reader(reader), m_Length(reader.m_Path.size()) {
    // An index joins the path without a dot, which gives paths like "items[2].speed". The length
    // from before the step is already kept in `m_Length`.
    if (m_Length && !name.starts_with('[')) reader.m_Path += '.';
    reader.m_Path += name;
}

// Messages of caught errors may begin with the same file and line. That part is cut off, so that
// the place stands once and the path follows it directly.
void RecordReader::Fault(Json at, const std::string& message) {
    const std::string place = at.File() + ":" + std::to_string(at.Line()) + ": ";
    m_Faults.push_back(place + (m_Path.empty() ? "" : m_Path + ": ") +
                       (message.starts_with(place) ? message.substr(place.size()) : message));
}

// Members that the JSON does not mention keep the value they have at `start`, which is what allows
// changing an object in part. `isOther` names members that the caller handles itself; it may be
// null.
void RecordReader::ReadMembers(const Type& type, void* start, Json from, bool (*isOther)(std::string_view)) {
    if (!from.IsObject()) return Fault(from, "an object in braces should stand here");
    const std::span<const Field> fields = type.Fields();
    std::vector<bool> wasRead(fields.size());
    size_t next = 0; // members mostly stand in declared order
    for (const Json member : from) {
        const std::string_view name = member.Key();
        if (isOther && isOther(name)) continue;
        // Tries the field after the last one read before searching by name. A member out of order
        // costs one search, and the guess goes on from there.
        const Field* field = next < fields.size() && fields[next].name == name ? &fields[next] : type.FindField(name);
        const Step step(*this, name);
        if (!field || (field->flags & Field::Hidden)) {
            // Content is written by hand, so an unknown or hidden member is worth a fault; in
            // stored data it is skipped silently.
            if (m_Form == RecordForm::Authored)
                Fault(member, field ? "is not for content"
                                    : "a " + type.Name() + " has no such member" + DidYouMean(name, fields));
            continue; // stored by another version of the game
        }
        // `FindField` has to return a pointer into the span of `Fields()`, since the index is the
        // distance from its start.
        const size_t index = size_t(field - fields.data());
        next = index + 1;
        // The second one is still read, so the later value wins.
        if (wasRead[index]) Fault(member, "stands here twice");
        wasRead[index] = true;
        ReadValue(*field->value, field->In(start), member);
    }
}

// Makes an object of the class that "type" names. Null means that the fault is already reported;
// an object may come back although some of its members had faults. Without `base` any class that
// is not abstract will do.
std::unique_ptr<Object> RecordReader::ReadObject(Json from, const Type* base) {
    if (!from.IsObject()) {
        Fault(from, "an object in braces should stand here");
        return nullptr;
    }
    const Json name = from["type"];
    if (!name.IsText()) {
        Fault(from, "\"type\" must name the class");
        return nullptr;
    }
    const Type* type = Type::Find(name.Text());
    if (!type) {
        Fault(name, "there is no class " + Quoted(name.Text()));
        return nullptr;
    }
    if ((base && !type->IsA(*base)) || type->IsAbstract()) {
        Fault(name, "a " + type->Name() + " cannot stand here" + (base ? ", it is no " + base->Name() : ""));
        return nullptr;
    }
    std::unique_ptr<Object> object(type->Create());
    // "type" is used up above and is no field, so it is kept from being reported as unknown.
    ReadMembers(*type, type->Start(*object), from, [](std::string_view member) { return member == "type"; });
    return object;
}

// Errors thrown while reading end here, at the innermost value, and become faults. So one bad item
// in a list does not keep its neighbours from being read.
void RecordReader::ReadValue(const ValueType& type, void* value, Json from) {
    try {
        switch (type.kind) {
        case Kind::Bool: *static_cast<bool*>(value) = from.Bool(); break;
        case Kind::Integer: {
            // Unsigned numbers of 8 bytes can exceed INT64_MAX, so they are read as unsigned and
            // carried as the same bits.
            const int64_t number = type.size == 8 && !type.isSigned ? int64_t(from.Unsigned()) : from.Integer();
            // Storing overwrites the value before it is known to fit, so the old one is kept to be
            // put back.
            const int64_t old = LoadInteger(value, type.size, type.isSigned);
            if (!StoreInteger(value, type.size, type.isSigned, number)) {
                StoreInteger(value, type.size, type.isSigned, old);
                Fault(from, std::to_string(number) + " lies outside " + Range(type));
            }
            break;
        }
        case Kind::Float:
            if (type.size == sizeof(float))
                *static_cast<float*>(value) = from.Float();
            else
                *static_cast<double*>(value) = from.Number();
            break;
        case Kind::Text: *static_cast<std::string*>(value) = from.Text(); break;
        case Kind::Name: *static_cast<Name*>(value) = from.Text(); break;
        // Ticks restore a stored time span exactly; content gives seconds, which are easier to
        // write.
        case Kind::TimeSpan:
            *static_cast<TimeSpan*>(value) =
                m_Form == RecordForm::Stored ? TimeSpan{from.Integer()} : TimeSpan::FromSeconds(from.Number());
            break;
        case Kind::Enum: ReadEnum(*type.enumeration, type, value, from); break;
        case Kind::Floats: {
            const int count = int(type.size / sizeof(float));
            if (!from.IsList()) from.Fail(type.name + " in brackets should stand here");
            // Numbers are gathered here first, so a list of the wrong length leaves the value
            // untouched. Items beyond 16 are not copied, but `Count` below still sees them.
            std::array<float, 16> numbers;
            int i = 0;
            for (const Json item : from)
                if (i < int(numbers.size())) numbers[i++] = item.Float();
            // The exact number of floats is copied as it is. Three are also accepted for a
            // quaternion, as Euler angles, and for a color.
            if (from.Count() == count)
                std::memcpy(value, numbers.data(), type.size);
            else if (from.Count() == 3 && &type == &ValueTypeOf<Quaternion>())
                *static_cast<Quaternion*>(value) = Quaternion::Euler(numbers[0], numbers[1], numbers[2]);
            else if (from.Count() == 3 && &type == &ValueTypeOf<Color>())
                *static_cast<Color*>(value) = {numbers[0], numbers[1], numbers[2]};
            else
                from.Fail(type.name + " should stand here, not " + std::to_string(from.Count()));
            break;
        }
        case Kind::Record: ReadMembers(*type.record(), value, from); break;
        case Kind::Array:
        case Kind::List: {
            if (!from.IsList()) from.Fail("a list in brackets should stand here");
            const int count = from.Count();
            // An array has a fixed length that the JSON must match, while a list takes its length
            // from the JSON.
            if (type.kind == Kind::Array && count != type.count(value))
                from.Fail(std::to_string(type.count(value)) + " items should stand here, not " + std::to_string(count));
            // Cleared before it is resized, so that old items do not show through where the JSON
            // gives only some members.
            if (type.kind == Kind::List) type.clear(value), type.resize(value, count);
            int i = 0;
            for (const Json item : from) {
                const Step step(*this, "[" + std::to_string(i) + "]");
                ReadValue(*type.element, type.at(value, i++), item);
            }
            break;
        }
        case Kind::Map: ReadMap(type, value, from); break;
        case Kind::Reference: ReadReference(type, value, from); break;
        case Kind::Held: ReadAsset(type, value, from); break;
        case Kind::Link: {
            // A link keeps only the address and loads nothing. A missing asset is reported if
            // links are checked, but the address stays.
            std::string& address = *type.address(value);
            address = from.Is() == Json::Kind::Null ? "" : from.Text();
            if (s_ChecksLinks && !address.empty() && !Assets::Exists(address))
                Fault(from, "there is no asset " + Quoted(address));
            break;
        }
        case Kind::Polymorphic:
            // Null empties the holder. An object without "type" changes the one already held, and
            // anything else must describe a new object.
            if (from.Is() == Json::Kind::Null) {
                type.set(value, nullptr);
            } else if (Object* old = type.get(value);
                       old && from.IsObject() && !from["type"]) { // a template's, changed in part
                // Uses the class of the held object itself, so members of a derived class can be
                // changed too.
                ReadMembers(old->DescribedType(), old->DescribedType().Start(*old), from);
            } else if (auto object = ReadObject(from, type.record())) {
                // The holder owns the object only when `set` accepts it. Otherwise the unique
                // pointer still has it and frees it after the fault.
                if (type.set(value, object.get()))
                    object.release();
                else
                    Fault(from, "a " + object->DescribedType().Name() + " cannot stand here");
            }
            break;
        case Kind::Custom: {
            // The type parses its own text, so the value is written out as JSON again for it.
            JsonWriter text;
            text.Value(from);
            try {
                type.fromText(value, text.Take());
            } catch (const Error& error) { // lacks the file and line
                // The text was parsed on its own, so its errors name a place that means nothing to
                // the reader. It is cut off, and `from` supplies the real one.
                const std::string_view message = error.what(), place = "JSON:1: ";
                from.Fail(std::string(message.substr(message.starts_with(place) ? place.size() : 0)));
            }
            break;
        }
        }
    } catch (const Error& error) {
        Fault(from, error.what());
    }
}

// In the stored form a number is taken without looking for its name; names are understood in both
// forms.
void RecordReader::ReadEnum(const EnumType& type, const ValueType& value, void* to, Json from) {
    if (m_Form == RecordForm::Stored && from.IsNumber()) { // also one that a later version has taken away
        if (!StoreInteger(to, value.size, value.isSigned, from.Integer()))
            from.Fail("the number lies outside " + Range(value));
        return;
    }
    // An unknown name leaves through the error that `Fail` throws, so `found` is not null at the
    // return.
    const auto number = [&](Json name) {
        if (!name.IsText()) name.Fail("the name of a " + type.name + " should stand here");
        const EnumType::Value* found = type.Find(name.Text());
        if (!found) name.Fail(Quoted(name.Text()) + " is no " + type.name + DidYouMean(name.Text(), type.values));
        return found->number;
    };
    int64_t bits = 0;
    // Flags in a list are combined: names for 1 and 4 give 5, and an empty list gives 0. A single
    // name may stand without brackets.
    if (type.isFlags && from.IsList())
        for (const Json name : from) bits |= number(name);
    else
        bits = number(from);
    StoreInteger(to, value.size, value.isSigned, bits);
}

// Keys in JSON are always text, so numbers and enumeration values are parsed from it. False means
// that the key is unusable and must be thrown away, as it may have been written in part.
bool RecordReader::ReadKey(const ValueType& type, void* key, std::string_view text) {
    switch (type.kind) {
    case Kind::Text: *static_cast<std::string*>(key) = text; return true;
    case Kind::Name: *static_cast<Name*>(key) = text; return true;
    case Kind::Enum:
        if (const EnumType::Value* found = type.enumeration->Find(text))
            return StoreInteger(key, type.size, type.isSigned, found->number);
        // Stored maps have enumeration keys as numbers, so a text that is no name is tried as an
        // integer next.
        if (m_Form == RecordForm::Authored) return false;
        [[fallthrough]];
    case Kind::Integer: {
        int64_t number = 0;
        uint64_t large = 0;
        const char* const end = text.data() + text.size();
        const bool isLarge = type.size == 8 && !type.isSigned;
        const auto result =
            isLarge ? std::from_chars(text.data(), end, large) : std::from_chars(text.data(), end, number);
        // The whole text must be a number: "12a" stops before its end and is refused, as is an
        // empty key.
        return result.ec == std::errc() && result.ptr == end &&
               StoreInteger(key, type.size, type.isSigned, isLarge ? int64_t(large) : number);
    }
    default: return false;
    }
}

void RecordReader::ReadMap(const ValueType& type, void* map, Json from) {
    if (!from.IsObject()) from.Fail("an object in braces should stand here");
    // The map ends up with the entries of the JSON alone; earlier ones are not merged.
    type.clear(map);
    for (const Json item : from) {
        const Step step(*this, "[" + std::string(item.Key()) + "]");
        // The key type is known only at run time, so its description makes the object to parse
        // into.
        const std::shared_ptr<void> key = type.key->make();
        if (!ReadKey(*type.key, key.get(), item.Key())) {
            Fault(item, "the key is no " + type.key->name);
            continue;
        }
        // An unchanged count after inserting shows that the key was there already. The first value
        // is then kept, unlike with members, where the later one wins.
        const int count = type.count(map);
        void* const value = type.insert(map, key.get());
        if (type.count(map) == count) {
            Fault(item, "the key stands here twice");
            continue;
        }
        ReadValue(*type.element, value, item);
    }
}

// Only null can be read, which is also all that the writer puts out for a reference.
void RecordReader::ReadReference(const ValueType& type, void* reference, Json from) {
    if (from.Is() != Json::Kind::Null) from.Fail("there is no object to refer to here");
    type.set(reference, nullptr);
}

void RecordReader::ReadAsset(const ValueType& type, void* held, Json from) {
    if (from.Is() == Json::Kind::Null || from.Text().empty()) {
        // Null and an empty address both mean no asset, so neither is an error.
        type.set(held, nullptr);
        return;
    }
    // Without a class of its own the holder accepts any asset.
    const Held<Asset> asset = Assets::Load(from.Text(), type.record() ? *type.record() : Asset::StaticType());
    if (!asset) from.Fail("the asset " + Quoted(from.Text()) + " cannot be loaded");
    // `set` refuses an asset of another class than the holder's, which becomes a fault naming the
    // class found.
    if (!type.set(held, asset.Get())) from.Fail(Quoted(from.Text()) + " is a " + asset->DescribedType().Name());
}

// --- Writing

void RecordWriter::WriteMembers(const Type& type, const void* start) {
    // Declared order is also what `ReadMembers` guesses first, so reading back what was written
    // needs few searches.
    for (const Field& field : type.Fields()) {
        if (field.flags & Field::Hidden) continue;
        m_Out.Key(field.name);
        WriteValue(*field.value, field.In(start));
    }
}

void RecordWriter::WriteObject(const Object& object) {
    const Type& type = object.DescribedType();
    m_Out.BeginObject();
    // The short name is used only when looking it up leads back to this very type; otherwise
    // reading would create another class.
    m_Out.Key("type").Text(Type::Find(type.Name()) == &type ? type.Name()
                                                            : type.FullName()); // others may have the short name too
    WriteMembers(type, type.Start(object));
    m_Out.EndObject();
}

void RecordWriter::WriteValue(const ValueType& type, const void* value) {
    switch (type.kind) {
    case Kind::Bool: return m_Out.Bool(*static_cast<const bool*>(value));
    case Kind::Integer:
        if (type.isSigned) return m_Out.Integer(LoadInteger(value, type.size, true));
        // The cast brings back numbers above INT64_MAX, which `LoadInteger` returns as negative.
        return m_Out.Unsigned(uint64_t(LoadInteger(value, type.size, false)));
    case Kind::Float:
        if (type.size == sizeof(float)) return m_Out.Float(*static_cast<const float*>(value));
        return m_Out.Float(*static_cast<const double*>(value));
    case Kind::Text: return m_Out.Text(*static_cast<const std::string*>(value));
    case Kind::Name: return m_Out.Text(static_cast<const Name*>(value)->Text());
    case Kind::TimeSpan: {
        const TimeSpan span = *static_cast<const TimeSpan*>(value);
        return m_Form == RecordForm::Stored ? m_Out.Integer(span.ticks) : m_Out.Float(span.TotalSeconds());
    }
    case Kind::Enum: return WriteEnum(type, value);
    case Kind::Floats:
        m_Out.BeginList(true);
        for (size_t i = 0; i < type.size / sizeof(float); ++i) m_Out.Float(static_cast<const float*>(value)[i]);
        return m_Out.EndList();
    case Kind::Record:
        m_Out.BeginObject();
        WriteMembers(*type.record(), value);
        return m_Out.EndObject();
    case Kind::Array:
    case Kind::List:
        // Depends on the order of the kinds: those up to `Float` get the same list style as the
        // floats above.
        m_Out.BeginList(type.element->kind <= Kind::Float);
        // `at` serves reading too and takes a mutable pointer; the items are not changed here.
        for (int i = 0, count = type.count(value); i < count; ++i)
            WriteValue(*type.element, type.at(const_cast<void*>(value), i));
        return m_Out.EndList();
    case Kind::Map:
        m_Out.BeginObject();
        type.walk(const_cast<void*>(value), [&](const void* key, void* item) {
            m_Out.Key(KeyText(*type.key, key));
            WriteValue(*type.element, item);
        });
        return m_Out.EndObject();
    case Kind::Reference: return m_Out.Null();
    case Kind::Held: {
        const auto* asset = static_cast<const Asset*>(type.get(value));
        // An asset without an address could not be loaded again, so it is written as null.
        return asset && !asset->Address().empty() ? m_Out.Text(asset->Address()) : m_Out.Null();
    }
    case Kind::Link: return m_Out.Text(*type.address(const_cast<void*>(value)));
    case Kind::Polymorphic:
        if (const Object* owned = type.get(value)) return WriteObject(*owned);
        return m_Out.Null();
    // The text goes in as it is, so `toText` has to produce JSON that `fromText` can read.
    case Kind::Custom: return m_Out.Raw(type.toText(value));
    }
}

void RecordWriter::WriteEnum(const ValueType& type, const void* value) {
    const EnumType& names = *type.enumeration;
    const int64_t number = LoadInteger(value, type.size, type.isSigned);
    // Stored numbers stay readable when a value is renamed.
    if (m_Form == RecordForm::Stored) return m_Out.Integer(number);
    // A value with a name of its own is written as that name, also when it combines several flags.
    if (const EnumType::Value* found = names.Find(number)) return m_Out.Text(found->name);
    m_Out.BeginList(true);
    // Lists each flag that is fully contained: 5 gives the names of 1 and 4. Zero is left out
    // because it is contained in every number. Names that overlap do no harm, as the reader
    // combines them with "or".
    for (const EnumType::Value& flag : names.values)
        if (flag.number && (number & flag.number) == flag.number) m_Out.Text(flag.name);
    m_Out.EndList();
}

// The counterpart of `ReadKey`: the kinds accepted here must be the ones it can parse.
std::string RecordWriter::KeyText(const ValueType& type, const void* key) const {
    switch (type.kind) {
    case Kind::Text: return *static_cast<const std::string*>(key);
    case Kind::Name: return static_cast<const Name*>(key)->Text();
    case Kind::Enum:
        if (m_Form == RecordForm::Authored)
            return EnumText(*type.enumeration, LoadInteger(key, type.size, type.isSigned));
        [[fallthrough]];
    case Kind::Integer: {
        const int64_t number = LoadInteger(key, type.size, type.isSigned);
        // Without the cast, unsigned keys above INT64_MAX would come out negative.
        return type.isSigned ? std::to_string(number) : std::to_string(uint64_t(number));
    }
    default: Raise("A " + type.name + " cannot be the key of a stored map");
    }
}

// --- Whole records

std::string Records::Author(const Object& object) {
    JsonWriter out(true);
    // Writes the "type" member as well, so `ReadObject` can create the object without knowing its
    // class beforehand.
    RecordWriter(out, RecordForm::Authored).WriteObject(object);
    return out.Take() + "\n";
}

std::string Records::Store(const ValueType& type, const void* value) {
    JsonWriter out;
    RecordWriter(out, RecordForm::Stored).WriteValue(type, value);
    return out.Take();
}

std::string Records::Store(const Type& type, const void* start) {
    JsonWriter out;
    out.BeginObject();
    // No "type" is written, so whoever restores the record must know its class and already have
    // the object.
    RecordWriter(out, RecordForm::Stored).WriteMembers(type, start);
    out.EndObject();
    return out.Take();
}

namespace {

// Runs `read` on the parsed text and logs what went wrong. True means no fault at all. After false
// the target may be changed in part, since values without faults were still read; text that cannot
// be parsed fails before anything is touched.
template <class Read>
bool ReadStored(std::string_view json, Read read) {
    try {
        const JsonDocument document(std::string(json), "record");
        RecordReader reader(RecordForm::Stored);
        read(reader, document.Root());
        for (const std::string& fault : reader.Faults()) Log::Warning("{0}", fault);
        return reader.Faults().empty();
    } catch (const Error& error) {
        Log::Warning("{0}", error.what());
        return false;
    }
}

}

bool Records::Restore(const ValueType& type, void* value, std::string_view json) {
    // Needs the same `type` the value was stored with; the record itself does not name it.
    return ReadStored(json, [&](RecordReader& reader, Json root) { reader.ReadValue(type, value, root); });
}

bool Records::Restore(const Type& type, void* start, std::string_view json) {
    // Members missing in the record keep their present values, so an object with its defaults set
    // can take an older record.
    return ReadStored(json, [&](RecordReader& reader, Json root) { reader.ReadMembers(type, start, root); });
}

}
