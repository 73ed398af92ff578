/*
 * Finds content files by address, reads them on two threads and makes assets of them on the thread
 * that calls Tick, a few in each frame. LoadAsync queues one FileRead for all loads of a file.
 * Tick passes over a load until its file and the assets it needs are ready; then Complete lets the
 * loader finish it, and those waiting are told. Load takes the same path but completes at once.
 * The Library has no lock, so only the loaders' read functions belong on other threads.
 */
#include "engine/assets/Assets.h"
#include "engine/assets/Authored.h"
#include "engine/assets/KeptAssets.h"
#include "engine/assets/LoadingPriority.h"
#include "engine/assets/ResourceLocation.h"
#include "engine/core/ObjectMemory.h"
#include "engine/core/SparseBlocks.h"
#include "engine/scene/Component.h"
#include "engine/scene/Profiled.h"
#include <condition_variable>
#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace engine {
namespace {

/// One file read; several of its pieces may be requested.
struct FileRead {
    enum State { Queued, Reading, Read };
    std::string path;
    const AssetLoader* loader = nullptr;
    State state = Queued; ///< guarded by the reader's mutex; the rest is the reading thread's
    std::shared_ptr<void> data;
    std::string error;
    std::vector<std::pair<std::string, const Type*>> needs;
    bool hasPieces = false; ///< others of them are likely to be asked for later
    bool isKept = false;    ///< as `KeepImmutableAssets` says: what was made of it is made again in the next run
};

// The file this thread is reading, so that a loader can call Need without being handed it; null
// outside a read.
thread_local FileRead* s_Reading = nullptr;
bool s_IsWaiting = false, s_TakesFilesOver = true, s_HasHighPriority = false;
std::chrono::milliseconds s_Budget{1};

/// Two threads that read files. The main thread takes a file over when it cannot wait.
class FileReader {
public:
    FileReader() {
        Type::All(); // described now: the threads only look types up
        for (std::thread& thread : m_Threads) thread = std::thread([this] { Work(); });
    }
    // Files still queued are left unread, but a thread in the middle of one finishes it before it
    // can be joined.
    ~FileReader() {
        {
            std::lock_guard lock(m_Mutex);
            m_IsEnding = true;
        }
        m_Changed.notify_all();
        for (std::thread& thread : m_Threads) thread.join();
    }

    void Add(std::shared_ptr<FileRead> file) {
        {
            std::lock_guard lock(m_Mutex);
            m_Queue.push_back(std::move(file));
        }
        m_Changed.notify_all();
    }
    bool IsRead(const FileRead& file) {
        std::lock_guard lock(m_Mutex);
        return file.state == FileRead::Read;
    }
    /// Drops the queued files, and waits for those that are being read.
    void Stop() {
        std::unique_lock lock(m_Mutex);
        // Marked as read though they have no data; otherwise ReadNow could wait forever for a file
        // that no thread will take.
        for (const auto& file : std::exchange(m_Queue, {})) file->state = FileRead::Read;
        m_Changed.wait(lock, [this] { return m_Running == 0; });
    }
    void ReadNow(FileRead& file) {
        std::unique_lock lock(m_Mutex);
        // A file taken over stays in the queue; Work pops it later, sees that it is no longer
        // Queued and skips it. If a thread has begun it already, or taking over is switched off,
        // only the wait below applies.
        if (file.state == FileRead::Queued && s_TakesFilesOver) Run(file, lock);
        m_Changed.wait(lock, [&] { return file.state == FileRead::Read; });
    }

private:
    void Work() {
        std::unique_lock lock(m_Mutex);
        while (true) {
            m_Changed.wait(lock, [this] { return m_IsEnding || !m_Queue.empty(); });
            if (m_IsEnding) return;
            // Owned here, so the file survives if its entry in `reads` is erased during the read.
            const std::shared_ptr<FileRead> file = std::move(m_Queue.front());
            m_Queue.pop_front();
            if (file->state == FileRead::Queued) Run(*file, lock);
        }
    }

    // Entered and left with the lock held, but released during the read so that others can queue
    // and take files. Setting Reading first keeps a second thread from starting the same file. A
    // standard exception becomes text, which Finish raises again on its own thread.
    void Run(FileRead& file, std::unique_lock<std::mutex>& lock) {
        file.state = FileRead::Reading;
        ++m_Running;
        lock.unlock();
        FileRead* const outer = std::exchange(s_Reading, &file);
        try {
            file.data = file.loader->read(file.path);
        } catch (const std::exception& error) {
            file.error = error.what();
        }
        s_Reading = outer;
        lock.lock();
        --m_Running;
        // Set under the lock after data and error are written, so whoever has seen Read under the
        // mutex may use both without it.
        file.state = FileRead::Read;
        m_Changed.notify_all();
    }

    std::mutex m_Mutex;
    // Shared by idle threads, ReadNow and Stop, each waiting for something else. Hence notify_all:
    // waking just one could pick a waiter that cannot go on.
    std::condition_variable m_Changed;
    std::deque<std::shared_ptr<FileRead>> m_Queue;
    int m_Running = 0;
    bool m_IsEnding = false;
    std::array<std::thread, 2> m_Threads;
};

FileReader& Reader() {
    // Made at the first request, so no threads start before something is loaded.
    static FileReader reader;
    return reader;
}

}

struct AssetLoading : AssetLoadState {
    std::shared_ptr<FileRead> file;
    std::vector<std::shared_ptr<AssetLoadState>> needs;
    // Tick asks for the needs once, after the file is read; `isFinishing` lets Complete notice a
    // loader that requests the very asset it is making.
    bool hasAskedNeeds = false, isFinishing = false, isOptional = false;
};

namespace {

std::string Lower(std::string_view text) {
    std::string lower(text);
    // ASCII letters only, whatever the locale. Bytes of other UTF-8 characters pass unchanged, so
    // names that differ in an accented capital stay different.
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 32;
    return lower;
}

struct Library {
#ifdef __GLIBC__
    /// Pictures, sounds and meshes go back to the system when they are freed. Unless told, the allocator learns to keep
    /// such blocks in its heap, where small ones pin them. It then also gives back the heap's free end at once, where a
    /// software rasteriser takes megabytes in every frame: that end may stay. With a heap for each thread, as is usual,
    /// what one of them frees serves no other.
    Library() {
        mallopt(M_ARENA_MAX, 2);
        SparseBlocks::SetThreshold(SparseBlocks::Usual);
        mallopt(M_TRIM_THRESHOLD, 16 << 20);
    }
#endif

    std::filesystem::path root;
    std::map<std::string, std::string, std::less<>> files; ///< path below the root by itself in small letters
    bool hasFiles = false;
    // A list, because each FileRead keeps a pointer to its loader, which must stay valid when more
    // are registered.
    std::list<std::pair<std::string, AssetLoader>> loaders;         ///< by ending, longer ones first
    std::map<std::string, std::vector<Asset*>, std::less<>> loaded; ///< by address: a file can give one of each class
    std::vector<std::shared_ptr<AssetLoading>> loading;
    std::unordered_map<std::string, std::shared_ptr<FileRead>>
        reads; ///< kept while anything loads, those of pieces until unused assets go
    // Lets Tick sweep `reads` once after loading ends and not in every idle frame.
    bool hasNewReads = false;
    LoadPathHook loadPathHook;
};

Library& All() {
    static Library& library = *new Library; // loaders of any library add themselves
    return library;
}

constexpr std::string_view AssetsPrefix = "Assets/", ResourcesFolder = "resources/";

void FindFiles() {
    Library& library = All();
    // Set before listing, so there is one attempt for each root. If that fails, the index stays
    // empty or partial, and FindFile still asks the disk for paths that begin with "Assets/".
    if (std::exchange(library.hasFiles, true)) return;
    std::error_code error;
    const auto options = std::filesystem::directory_options::skip_permission_denied;
    for (auto at = std::filesystem::recursive_directory_iterator(Assets::Root(), options, error);
         at != std::filesystem::recursive_directory_iterator(); at.increment(error)) {
        if (error) break;
        if (at->path().extension() == FragmentFolderEnding) at.disable_recursion_pending();
        if (!at->is_regular_file(error) || at->path().filename().string().starts_with('.')) continue;
        std::string path = at->path().lexically_relative(Assets::Root()).generic_string();
        // The first of two such files keeps the entry, and which one that is depends on the order
        // the file system lists them in.
        const auto [other, isNew] = library.files.emplace(Lower(path), path);
        if (!isNew) ReportFault("Assets/" + path + ": only small and capital letters tell it from " + other->second);
    }
}

/// Where a file lies that has this path below the root.
std::filesystem::path PathFor(std::string_view file) {
    constexpr std::string_view bundle = ".bundle/";
    const size_t end = file.find(bundle);
    ResourceLocation location{(Assets::Root() / file).string(), end != file.npos};
    std::string_view inside;
    if (location.isBundle) {
        // For "maps/a.bundle/x/y.png" the hook is given "maps/a.bundle" below the root, and
        // "x/y.png" is appended to its answer. It can thus move a bundle as a whole without
        // knowing what is inside.
        inside = file.substr(end + bundle.size());
        location.path = (Assets::Root() / file.substr(0, end + bundle.size() - 1)).string();
    }
    const std::filesystem::path path = All().loadPathHook ? All().loadPathHook(location) : location.path;
    return inside.empty() ? path : path / inside;
}

/// The path below the root as the file system writes it; empty when there is none.
std::string FindFile(std::string_view address) {
    FindFiles();
    auto& files = All().files;
    // What follows '#' names a piece within the file and plays no part in finding it.
    address = address.substr(0, address.find('#'));
    if (!address.starts_with(AssetsPrefix)) {
        const std::string path = std::string(ResourcesFolder) + Lower(address);
        // Keys with this prefix lie in one run, but the match need not be first: for "tree",
        // "resources/tree-old.png" comes before "resources/tree.png", as '-' sorts before '.'. The
        // first key that ends here or goes on with a dot wins, so the extension may be left out.
        auto found = files.lower_bound(path);
        while (found != files.end() && found->first.starts_with(path)) {
            if (found->first.size() == path.size() || found->first[path.size()] == '.') return found->second;
            ++found;
        }
        return "";
    }
    const std::string path(address.substr(AssetsPrefix.size()));
    if (const auto found = files.find(Lower(path)); found != files.end()) return found->second;
    // Made since the folder was listed. Nothing outside it is content.
    std::error_code error;
    // Comparing with the normalized form refuses "a/../b.png", which would give one file two
    // addresses. The disk is asked last and with the capitals as given, so the hook sees none of
    // the refused paths.
    if (path.empty() || std::filesystem::path(path).lexically_normal().generic_string() != path ||
        path.starts_with("..") || path.starts_with('/') || !std::filesystem::is_regular_file(PathFor(path), error))
        return "";
    files.emplace(Lower(path), path);
    return path;
}

Asset* FindLoaded(std::string_view address, const Type& type) {
    const auto found = All().loaded.find(address);
    if (found != All().loaded.end())
        for (Asset* asset : found->second)
            if (asset->DescribedType().IsA(type)) return asset;
    return nullptr;
}

const std::pair<std::string, AssetLoader>* FindLoader(std::string_view path) {
    const std::string lower = Lower(path);
    for (const auto& loader : All().loaders)
        if (lower.ends_with(loader.first)) return &loader;
    return nullptr;
}

const std::pair<std::string, AssetLoader>& LoaderFor(std::string_view path) {
    const auto* loader = FindLoader(path);
    if (!loader) Raise("no asset can be made from such a file");
    return *loader;
}

}

// --- Loaders

void AssetLoader::Register(std::initializer_list<std::string_view> endings) const {
    auto& loaders = All().loaders;
    for (const std::string_view ending : endings) {
        // Goes before the first shorter ending, so that ".tar.gz" is tried before ".gz". Among
        // equal endings the loader registered first wins.
        const auto isShorter = [&](const auto& other) { return other.first.size() < ending.size(); };
        loaders.insert(std::ranges::find_if(loaders, isShorter), {std::string(ending), *this});
    }
}

void AssetLoader::Need(std::string_view address, const Type& type) {
    // Only noted here, on the thread that reads; Tick starts the loads later. Outside a read the
    // call does nothing.
    if (s_Reading) s_Reading->needs.emplace_back(address, &type);
}

// --- Files

void SetLoadPathHook(LoadPathHook hook) { All().loadPathHook = std::move(hook); }

void Assets::SetRoot(std::filesystem::path folder) {
    All().root = std::move(folder);
    // The listing is renewed at its next use. Assets already loaded stay as they are.
    All().files.clear();
    All().hasFiles = false;
}

const std::filesystem::path& Assets::Root() {
    std::filesystem::path& root = All().root;
    if (root.empty()) {
        std::error_code error;
        root = std::filesystem::read_symlink("/proc/self/exe", error).parent_path();
        // Climbs from the program's folder to the first that contains "content": /opt/game/bin/run
        // finds /opt/game/content if bin has none. At the top of the disk the climb ends, whether
        // or not the folder is there.
        while (!std::filesystem::is_directory(root / "content", error) && root.has_relative_path())
            root = root.parent_path();
        root /= "content";
    }
    return root;
}

bool Assets::Exists(std::string_view address) { return !FindFile(address).empty(); }
bool Assets::IsReadable(std::string_view address) { return FindLoader(address); }

std::filesystem::path Assets::PathOf(std::string_view address) {
    const std::string file = FindFile(address);
    if (file.empty()) Raise("There is no asset '" + std::string(address) + "'");
    return PathFor(file);
}

std::vector<std::string> Assets::Files(std::string_view folder) {
    FindFiles();
    std::string path = folder.starts_with(AssetsPrefix) ? Lower(folder.substr(AssetsPrefix.size()))
                                                        : std::string(ResourcesFolder) + Lower(folder);
    // The slash keeps "ui" from also matching "ui2/". An empty path, from "Assets/" alone, matches
    // all listed files.
    if (!path.empty() && !path.ends_with('/')) path += '/';
    std::vector<std::string> found;
    for (auto file = All().files.lower_bound(path); file != All().files.end() && file->first.starts_with(path); ++file)
        found.push_back(std::string(AssetsPrefix) + file->second);
    return found;
}

// --- Loading

std::shared_ptr<AssetLoadState> Assets::LoadAsync(std::string_view address, const Type& type) {
    Library& library = All();
    auto load = std::make_shared<AssetLoading>();
    load->type = &type;
    const std::string file = FindFile(address);
    if (file.empty()) {
        ReportFault("There is no asset '" + std::string(address) + "'");
        load->isDone = true;
        return load;
    }
    const size_t piece = address.find('#');
    // Spelt as on disk, so "tree" and "Assets/Resources/Tree.png" lead to one asset and one load.
    load->address =
        std::string(AssetsPrefix) + file + std::string(piece == std::string_view::npos ? "" : address.substr(piece));
    if (Asset* asset = FindLoaded(load->address, type)) {
        load->asset = asset;
        load->isDone = true;
        return load;
    }
    // Another class from the same address gets a load of its own, though both share one FileRead.
    for (const auto& other : library.loading)
        if (other->address == load->address && other->type == &type) return other;

    auto& read = library.reads[file];
    if (!read) {
        try {
            library.hasNewReads = true;
            read = std::make_shared<FileRead>();
            read->path = PathFor(file).string();
            read->loader = &LoaderFor(file).second;
        } catch (const Error& error) {
            ReportFault(load->address + ": " + error.what());
            // Otherwise the next request would find an entry that has no loader and was never
            // queued.
            library.reads.erase(file);
            load->isDone = true;
            return load;
        }
        Reader().Add(read);
    }
    load->file = read;
    if (piece != std::string_view::npos) read->hasPieces = true;
    library.loading.push_back(load);
    return load;
}

Held<Asset> Assets::Load(std::string_view address, const Type& type, bool isOptional) {
    // A shortcut for addresses spelt as they are stored; LoadAsync finds the others.
    if (Asset* asset = FindLoaded(address, type)) return asset;
    const auto load = LoadAsync(address, type);
    static_cast<AssetLoading&>(*load).isOptional = isOptional;
    // `load` keeps the state alive here, since Complete may take it off the list.
    load->FinishNow();
    return load->asset;
}

Asset* Assets::Finish(AssetLoading& load) {
    const FileRead& file = *load.file;
    if (!file.error.empty()) Raise(file.error);
    if (Asset* asset = FindLoaded(load.address, *load.type)) return asset; // loaded while another class was requested
    Asset* made = file.loader->finish(load.address, file.data, *load.type);
    if (!made || !made->DescribedType().IsA(*load.type)) {
        const std::string found = made ? "a " + made->DescribedType().Name() : "nothing";
        // Deletes only what the loader has just made and nobody holds. An asset with an address is
        // listed in `loaded` and must stay.
        if (made && !made->m_Users && made->m_Address.empty()) delete made;
        if (load.isOptional) return nullptr;
        Raise("a " + load.type->Name() + " is wanted, " + found + " found");
    }
    load.file->isKept |= KeepsImmutableAssets() && !IsKept(*made);
    if (!made->m_Address.empty()) return made; // a loader may return an existing asset
    made->m_Address = load.address;
    if (made->m_Name.empty()) {
        const size_t piece = load.address.find('#');
        std::string name = piece == std::string::npos ? load.address.substr(load.address.rfind('/') + 1)
                                                      : load.address.substr(piece + 1);
        // "Assets/a/Tree.png" was cut to "Tree.png" and becomes "Tree" if the loader's ending is
        // ".png". A piece keeps all that follows '#'.
        if (piece == std::string::npos) name.resize(name.size() - LoaderFor(name).first.size());
        made->m_Name = std::move(name);
    }
    All().loaded[load.address].push_back(made);
    return made;
}

void Assets::Complete(AssetLoading& load) {
    if (load.isDone) return;
    // Reached when a loader's finish loads the address it is making, as LoadAsync hands back this
    // same state. The inner caller gets no asset and goes on.
    if (load.isFinishing) {
        ReportFault(load.address + ": needs itself");
        return;
    }
    load.isFinishing = true;
    const Profiler::Scope scope(nullptr, load.address.c_str());
    Reader().ReadNow(*load.file);
    try {
        load.asset = Finish(load);
    } catch (const std::exception& error) {
        const std::string message = error.what(),
                          file =
                              std::filesystem::path(load.file->path).lexically_relative(Root().parent_path()).string();
        // The path leads the message unless the loader has put it there already.
        ReportFault(message.starts_with(file) ? message : file + ": " + message);
    }
    load.isDone = true;
    // Loads that need each other hold each other through these pointers; clearing them breaks the
    // circle.
    load.needs.clear();
    // A load with callbacks stays listed, because Tick must still tell them. Erasing may drop the
    // last pointer to `load` if the caller holds none, so nothing may use it afterwards.
    if (load.waiting.empty()) std::erase_if(All().loading, [&](const auto& other) { return other.get() == &load; });
}

void AssetLoadState::FinishNow() { Assets::Complete(static_cast<AssetLoading&>(*this)); }

void Assets::SetWaiting(bool isWaiting, bool takesFilesOver) {
    s_IsWaiting = isWaiting;
    s_TakesFilesOver = takesFilesOver;
}
bool Assets::IsWaiting() { return s_IsWaiting; }

float AssetLoadState::Progress() const {
    if (isDone) return 1;
    const auto& load = static_cast<const AssetLoading&>(*this);
    if (!load.hasAskedNeeds) return 0;
    const auto done = std::ranges::count_if(load.needs, [](const auto& need) { return need->isDone; });
    // The load itself counts as one more part: with one of three needs done this is 0.1 + 0.9 *
    // 1/4 = 0.325, with all three 0.775.
    return 0.1f + 0.9f * float(done) / float(load.needs.size() + 1);
}

void RaiseLoadingPriority() {
    // Used up by the next Tick, so it must be called again for each frame that wants the larger
    // budget.
    s_HasHighPriority = true;
    Profiler::SkipFrame(); // loading screens may take their time
}
std::chrono::milliseconds LoadingBudget() { return s_Budget; }
bool IsReadingAssets() { return !All().loading.empty(); }

void Assets::Tick() {
    const Profiler::Scope scope(nullptr, "assets");
    Library& library = All();
    s_Budget = std::chrono::milliseconds(std::exchange(s_HasHighPriority, false) ? 12 : 1);
    if (library.loading.empty()) {
        // File data is kept until nothing loads, so that requests for other classes in the
        // meantime need no second read.
        if (std::exchange(library.hasNewReads, false))
            std::erase_if(library.reads,
                          [](const auto& read) { return !read.second->hasPieces && !read.second->isKept; });
        return;
    }
    const auto start = std::chrono::steady_clock::now();
    const auto isLate = [&] { return std::chrono::steady_clock::now() - start > s_Budget; };
    // A copy, because LoadAsync and Complete change the list during the pass. Loads started here
    // have their turn in a later Tick.
    const auto loads = library.loading;
    if (s_IsWaiting)
        for (const auto& load : loads) Complete(*load);
    bool isStuck = true; // everything is read, yet each waits for another
    for (const auto& load : loads) {
        if (load->isDone) {
            isStuck = false;
            continue;
        }
        // Tested between loads and not within one, so a single long finish can overrun the budget.
        if (isLate()) {
            isStuck = false;
            break;
        }
        if (!Reader().IsRead(*load->file)) {
            isStuck = false;
            continue;
        }
        // Asked for once in the life of a load. A need that does not exist is passed over without
        // a report.
        if (!std::exchange(load->hasAskedNeeds, true))
            for (const auto& [address, type] : load->file->needs)
                if (Exists(address)) load->needs.push_back(LoadAsync(address, *type));
        if (!std::ranges::all_of(load->needs, [](const auto& need) { return need->isDone; })) continue;
        Complete(*load);
        isStuck = false;
    }
    // Two assets that need each other would wait forever, so the first is completed without its
    // needs. A longer list means that this pass has started new loads, which may still resolve it.
    if (isStuck && loads.size() == library.loading.size()) Complete(*loads.front());

    for (const auto& load : loads) {
        if (!load->isDone) continue;
        // Taken off the list, and its callbacks taken out, before any of them runs, so each is
        // told once even if it starts further loads.
        std::erase(library.loading, load);
        for (const auto& tell : std::exchange(load->waiting, {})) Profiled(nullptr, "asset loaded", tell);
    }
}

// --- What is loaded

Wait Assets::FreeUnused() {
    std::erase_if(All().reads, [](const auto& read) {
        return !read.second->isKept &&
               std::ranges::none_of(All().loading, [&](const auto& load) { return load->file == read.second; });
    });
    auto& loaded = All().loaded;
    std::vector<Asset*> unused;
    [[maybe_unused]] size_t freed = 0;
    do { // each may release others
        unused.clear();
        for (auto entry = loaded.begin(); entry != loaded.end();) {
            // The predicate also collects what it removes. Deleting waits until the map has been
            // walked, as a destructor may release other assets.
            std::erase_if(entry->second, [&](Asset* asset) {
                return !asset->m_Users && !IsKept(*asset) && (unused.push_back(asset), true);
            });
            entry = entry->second.empty() ? loaded.erase(entry) : std::next(entry);
        }
        // If one asset holds another, this pass deletes the first, which brings the count of the
        // second to 0, and the next pass deletes that one.
        for (Asset* asset : unused) delete asset;
        freed += unused.size();
    } while (!unused.empty());
    constexpr size_t WorthTrimming = 8; // assets; giving pages back to the system takes a few milliseconds
    if (freed >= WorthTrimming && !KeepsImmutableAssets()) {
        FreeObjectMemory();
#ifdef __GLIBC__
        malloc_trim(0);
#endif
    }
    return NextFrame();
}

Asset* Assets::FindByName(std::string_view name, const Type& type) {
    // Goes through the assets in order of address; when names repeat, the first match wins.
    for (const auto& [address, assets] : All().loaded)
        for (Asset* asset : assets)
            if (asset->m_Name == name && asset->DescribedType().IsA(type)) return asset;
    return nullptr;
}

void Assets::Clear() {
    // When nothing loads, this avoids starting the threads only to stop them. Files dropped from
    // the queue were never finished, so `isKept` is false for them and they leave `reads` below.
    if (!All().loading.empty()) Reader().Stop();
    for (const auto& load : std::exchange(All().loading, {})) {
        load->isDone = true;   // a caller may still hold it
        load->waiting.clear(); // most of them hold the load
    }
    std::erase_if(All().reads, [](const auto& read) { return !read.second->isKept; });
    FreeUnused();
    for (auto& [address, assets] : All().loaded)
        std::erase_if(assets, [](Asset* asset) { return !IsKept(*asset) && (asset->m_Address.clear(), true); });
}

}
