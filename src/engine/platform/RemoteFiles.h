#pragma once

namespace engine {

/// A shared folder on the network, read only. Paths begin with "/".
class RemoteFiles {
public:
    struct Entry {
        std::string name, path;
        bool isFolder = false;
    };

    static void List(const std::string& folder, bool isRecursive,
                     std::function<void(std::vector<Entry>, std::string error)> done);
    /// Into a file of the cache, from which the caller copies it.
    static void Fetch(const std::string& path, std::function<void(float part)> progress,
                      std::function<void(std::filesystem::path file, std::string error)> done);
};

}
