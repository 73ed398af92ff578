/*
 * Turns described JSON assets into objects, and reads content files with their fragments for other
 * loaders. On a worker thread the loader reads the merged document and walks it beside the type's
 * fields, so that linked assets are read before it finishes. On the main thread it then creates
 * the object that "type" names and fills its members from the same document. The two NeedAssets
 * overloads call each other, one for a single value and one for the members of a record.
 */
#include "engine/assets/Authored.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"

namespace engine {
namespace {

using Kind = ValueType::Kind;

void NeedAssets(const ValueType& type, Json from) {
    switch (type.kind) {
    case Kind::Held:
        if (from.IsText()) AssetLoader::Need(from.Text(), type.record() ? *type.record() : Asset::StaticType());
        break;
    case Kind::Record: NeedAssets(*type.record(), from); break;
    case Kind::Polymorphic:
        if (from.IsObject() && from["type"].IsText())
            if (const Type* own = Type::Find(from["type"].Text())) NeedAssets(*own, from);
        break;
    case Kind::Array:
    case Kind::List:
    case Kind::Map:
        for (const Json item : from) NeedAssets(*type.element, item);
        break;
    default: break;
    }
}

/// Settings and whatever else is a described asset: {"type": "GameSettings", ...}.
const AssetLoader s_Described(
    {".json", ".asset"},
    [](const std::string& path) -> std::shared_ptr<void> {
        auto document = ReadContent(path);
        const Json root = document->Root();
        // A missing or unknown class is passed over here; the finishing step below fails for it.
        if (root.IsObject() && root["type"].IsText())
            if (const Type* type = Type::Find(root["type"].Text())) NeedAssets(*type, root);
        return document;
    },
    [](const std::string&, std::shared_ptr<void> data, const Type& wanted) -> Asset* {
        const Json root = static_cast<JsonDocument*>(data.get())->Root();
        const Json name = root["type"];
        const Type* type = Type::Find(name.Text());
        if (!type)
            (name ? name : root)
                .Fail(name ? "there is no class '" + std::string(name.Text()) + "'" : "\"type\" must name the class");
        // Must come before Create, because the cast below holds only for an Asset.
        if (!type->IsA(Asset::StaticType()) || type->IsAbstract()) name.Fail("a " + type->Name() + " is no asset");
        std::unique_ptr<Asset> asset(static_cast<Asset*>(type->Create()));
        if (type->IsA(wanted)) {
            RecordReader reader(RecordForm::Authored);
            reader.ReadMembers(*type, type->Start(*asset), root,
                               [](std::string_view member) { return member == "type"; });
            // Faults in members do not stop the load; the asset is returned all the same.
            ReportFaults(reader);
        }
        return asset.release();
    });

}

std::shared_ptr<JsonDocument> ReadContent(const std::filesystem::path& path) {
    std::vector<std::filesystem::path> files;
    std::error_code noFolder;
    // The error code makes a missing folder an empty one instead of an exception.
    for (const auto& entry : std::filesystem::directory_iterator(path.string() + FragmentFolderEnding, noFolder))
        if (entry.path().extension() == ".json") files.push_back(entry.path());
    // Directory order is unspecified, and merging depends on the order. The file itself goes in
    // front after the sort, whatever its name.
    std::ranges::sort(files);
    files.insert(files.begin(), path);

    std::vector<JsonDocument> documents;
    for (const auto& file : files) {
        documents.push_back(JsonDocument::Read(file, file.lexically_relative(Assets::Root().parent_path()).string()));
        if (documents.size() > 1 && !documents.back().Root().IsObject())
            documents.back().Root().Fail("a fragment must be an object");
    }
    return std::make_shared<JsonDocument>(documents.size() == 1 ? std::move(documents[0])
                                                                : JsonDocument::Merge(documents));
}

void NeedAssets(const Type& type, Json from) {
    for (const Json member : from)
        if (const Field* field = type.FindField(member.Key())) NeedAssets(*field->value, member);
}

}
