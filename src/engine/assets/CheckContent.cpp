/*
 * Loads the content files one after another and gathers their faults. While CheckContent runs,
 * s_Checker points to its local Checker and ReportFault writes each new fault to that stream; at
 * other times faults go to the log. Exceptions from a check become faults too, so the run goes on
 * after them.
 */
#include "engine/assets/Assets.h"
#include "engine/assets/Authored.h"
#include "engine/core/Log.h"
#include "engine/scene/Layers.h"

namespace engine {
namespace {

struct Checker {
    std::ostream& out;
    std::set<std::string> faults; ///< one in a template is met wherever that is used
};
Checker* s_Checker = nullptr;

/// "hero.clips.json" holds notes for the reader of "hero.glb".
bool IsNote(const std::string& address) {
    // The search starts at the last slash, so a dot in a folder name does not count:
    // "Assets/a.b/hero.clips.json" gives "Assets/a.b/hero".
    const std::string stem = address.substr(0, address.find('.', address.rfind('/')));
    return address.ends_with(".json") && Assets::Exists(stem + ".glb");
}

void CheckScenes() {
    if (!Assets::Exists("Assets/scenes.json")) return;
    const auto list = ReadContent(Assets::PathOf("Assets/scenes.json"));
    // The first missing scene ends this loop, as Check catches outside it.
    for (const Json scene : (*list)["scenes"])
        if (!Assets::Exists(scene.Text())) scene.Fail("there is no scene '" + std::string(scene.Text()) + "'");
}

void Check(const std::function<void()>& check) {
    try {
        check();
    } catch (const std::exception& error) {
        ReportFault(error.what());
    }
}

}

void ReportFault(const std::string& fault) {
    if (!s_Checker)
        Log::Error("{0}", fault);
    else if (s_Checker->faults.insert(fault).second)
        s_Checker->out << fault << "\n";
}

void ReportFaults(const RecordReader& reader) {
    for (const std::string& fault : reader.Faults()) ReportFault(fault);
}

bool CheckContent(std::ostream& out) {
    Checker checker{out, {}};
    s_Checker = &checker;
    RecordReader::s_ChecksLinks = true;
    Assets::SetRoot(std::filesystem::path(Assets::Root())); // relists the files and reports duplicates
    Check([] {
        if (Assets::Exists("Assets/layers.json")) Layers::Load(Assets::PathOf("Assets/layers.json"));
    });
    Check(CheckScenes);
    for (const std::string& address : Assets::Files("Assets/")) {
        // "Assets/layers.json" has its last slash at 6, "Assets/Meshes/hero.glb" at 13.
        const bool isTable = address.rfind('/') == 6; // right below the root, read by code of its own
        if (isTable || IsNote(address) || !Assets::IsReadable(address)) continue;
        const Held<Asset> asset = Assets::Load(address, Asset::StaticType(), true);
        if (asset) Check([&] { asset->Check(); });
    }
    Assets::FreeUnused();
    RecordReader::s_ChecksLinks = false;
    // The checker is a local and must not be reachable after the return.
    s_Checker = nullptr;
    return checker.faults.empty();
}

}
