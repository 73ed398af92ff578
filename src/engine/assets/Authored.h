#pragma once
#include "engine/core/Records.h"

namespace engine {

/// The JSON files in the folder "hero.blueprint.json.d" are fragments of "hero.blueprint.json", not assets.
constexpr const char* FragmentFolderEnding = ".d";

/// A JSON file of the content, with a short name for messages. For loaders, on their thread.
/// Its fragments are merged in, in the order of their names.
std::shared_ptr<JsonDocument> ReadContent(const std::filesystem::path& path);

/// Declares the assets that these members hold as dependencies. For loaders, on their worker thread.
void NeedAssets(const Type& type, Json from);

/// Content errors go to the log, or to the checker while it runs.
void ReportFault(const std::string& fault);
void ReportFaults(const RecordReader& reader);

/// Reads all content without starting the game and writes a line for each fault: "file:line: member: message".
/// False when there is any.
bool CheckContent(std::ostream& out);

}
