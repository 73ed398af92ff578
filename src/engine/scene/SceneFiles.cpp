/*
 * Turns scene and blueprint files into assets and lets `Scenes` load scenes from them. Static
 * objects register the two loaders and the source. For a request, `AddressOf` finds the file,
 * `FileScene` starts its asynchronous load, and the finished `SceneFile` makes the objects when
 * `Scenes` calls `Build`.
 */
#include "engine/assets/Authored.h"
#include "engine/scene/Scene.h"
#include "engine/scene/TreeReader.h"

namespace engine {

/// A scene file that was read, until its objects are made.
class SceneFile final : public Asset {
    ENGINE_TYPE(SceneFile)
public:
    explicit SceneFile(std::shared_ptr<JsonDocument> document) : m_Document(std::move(document)) {}
    // Only reads the document, so the same asset can be built repeatedly, each time with new
    // objects.
    void Build(Scene& into) const {
        TreeReader reader;
        reader.ReadScene(m_Document->Root(), into);
        ReportFaults(reader);
    }
    void Check() const override {
        Scene scene; // never loaded, so nothing in it runs
        Build(scene);
        // The scene holds plain pointers to its roots and would not free them itself.
        TreeReader::Clear(scene);
    }

private:
    std::shared_ptr<JsonDocument> m_Document;
};

}

ENGINE_DESCRIBE(engine::SceneFile) {}

namespace engine {
namespace {

// The type is lost in the returned pointer; both loaders below must cast it back to
// `JsonDocument`.
std::shared_ptr<void> ReadTree(const std::string& path) {
    auto document = ReadContent(path);
    if (!document->Root().IsObject()) document->Root().Fail("an object in braces should stand here");
    TreeReader::NeedAssets(document->Root());
    return document;
}

const AssetLoader s_Blueprints({".blueprint.json"}, ReadTree,
                               [](const std::string& address, std::shared_ptr<void> data) -> Asset* {
                                   // "Assets/props/Crate.blueprint.json" gives "Crate". Without a
                                   // slash `rfind` returns `npos`, and adding 1 wraps to 0, so the
                                   // whole address is used.
                                   std::string name = address.substr(address.rfind('/') + 1);
                                   name.resize(name.find('.'));
                                   return Blueprint::Read(static_cast<JsonDocument*>(data.get())->Root(), name);
                               });

const AssetLoader s_Scenes({".scene.json"}, ReadTree, [](const std::string&, std::shared_ptr<void> data) {
    return new SceneFile(std::static_pointer_cast<JsonDocument>(data));
});

class FileScene final : public SceneReader {
public:
    explicit FileScene(std::string address)
        : m_Address(std::move(address)), m_Load(Assets::LoadAsync<SceneFile>(m_Address)) {}

    float Advance() override {
        // `Scenes::Advance` calls this within its guarded step and marks the load as failed.
        if (m_Load.HasFailed()) Raise("The scene '" + m_Address + "' cannot be loaded");
        return m_Load.Progress();
    }
    void Build(const Ref<Scene>& into) override { m_Load.Result()->Build(*into); }
    std::string Address() const override { return m_Address; }

private:
    // Must stay declared before `m_Load`, whose initialiser reads it after the constructor's
    // parameter was moved from.
    std::string m_Address;
    AssetLoad<SceneFile> m_Load;
};

/// The list in content gives scenes their numbers and lets them be called by name.
std::string AddressOf(const std::string& scene) {
    // A full address is not checked here; a missing file shows up later as a failed load.
    if (scene.ends_with(".scene.json")) return scene;
    if (!Assets::Exists("Assets/scenes.json")) return "";
    const JsonDocument list = JsonDocument::Read(Assets::PathOf("Assets/scenes.json"));
    int number = 0;
    for (const Json entry : list["scenes"]) {
        const std::string address(entry.Text());
        const size_t start = address.rfind('/') + 1;
        // Numbers start at 0, so "Assets/Cave.scene.json" as second entry answers to "1" and to
        // "Cave". The number is compared first, which also advances the count for each entry
        // passed.
        if (std::to_string(number++) == scene || address.substr(start, address.find('.', start) - start) == scene)
            return address;
    }
    return "";
}

const struct Source {
    Source() {
        Scenes::AddSource([](const std::string& scene) -> std::shared_ptr<SceneReader> {
            const std::string address = AddressOf(scene);
            // Null lets `Scenes` ask the next source.
            return address.empty() ? nullptr : std::make_shared<FileScene>(address);
        });
    }
} s_Source;

}
}
