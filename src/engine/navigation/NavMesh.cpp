/*
 * Builds, carves, compares, saves and loads the tiles of a navigation mesh. Both kinds of build
 * end in Replace, which swaps the tiles in a box and announces the change; the asynchronous one
 * computes its tiles in a job and applies them later, in the order in which builds were requested.
 * Tiles are held as shared pointers to constant data, so a job can keep the old ones while the
 * mesh moves on. Save and ReadFile must agree on the same sequence of fields.
 */
#include "engine/navigation/NavMesh.h"
#include "engine/assets/Assets.h"
#include "engine/core/Compression.h"
#include "engine/core/Jobs.h"
#include "engine/core/Log.h"
#include "engine/navigation/NavGeometry.h"
#include "engine/navigation/NavWorld.h"
#include "engine/navigation/Navigation.h"
#include "engine/navigation/Tiles.h"

namespace engine {

// Shared by the background task, the entry in the work list and the returned wait. The task writes
// the tiles, and nobody reads them until the work is done.
struct NavMesh::Job {
    Ref<NavMesh> mesh;
    Bounds box;
    std::optional<Tiles> tiles; ///< nothing when the build has failed
    JobHandle work;
    std::shared_ptr<Job> before; ///< an earlier one of the same mesh, whose tiles come first
    bool isDone = false;
};

namespace {

// An array without a terminating zero, so its size is exactly the bytes written and compared.
constexpr char Magic[8] = {'N', 'A', 'V', 'M', 'E', 'S', 'H', '4'}; // then the tiles, then a checksum

uint64_t Sum(std::span<const char> bytes) {
    uint64_t sum = 0xCBF29CE484222325ull;
    // The cast keeps bytes above 127 from being sign-extended where char is signed, which would
    // give another sum.
    for (char byte : bytes) sum = (sum ^ uint8_t(byte)) * 0x100000001B3ull;
    return sum;
}

struct File {
    int agentType = 0;
    std::vector<std::shared_ptr<const NavTile>> tiles;
};

File ReadFile(const std::filesystem::path& path) {
    std::ifstream stream(path, std::ios::binary);
    const std::string bytes{std::istreambuf_iterator<char>(stream), {}};
    const auto damaged = [&] { Raise(Format("{0}: not a navigation mesh, or damaged", path.string())); };
    uint64_t sum = 0;
    // The length is tested first, because the subtraction below would wrap around for a shorter
    // file.
    if (bytes.size() < sizeof(Magic) + sizeof(sum) || !std::equal(Magic, Magic + sizeof(Magic), bytes.begin()))
        damaged();
    const std::string_view checked(bytes.data(), bytes.size() - sizeof(sum));
    std::memcpy(&sum, checked.data() + checked.size(), sizeof(sum));
    if (sum != Sum(checked)) damaged();
    const std::string_view content = checked.substr(sizeof(Magic));

    size_t at = 0;
    // The argument only supplies the type, and so the number of bytes to read; its value is
    // overwritten.
    const auto take = [&](auto value) {
        if (at + sizeof(value) > content.size()) damaged();
        std::memcpy(&value, content.data() + at, sizeof(value));
        at += sizeof(value);
        return value;
    };
    File file{int(take(uint32_t()))};
    for (uint32_t count = take(uint32_t()); count > 0; --count) {
        auto tile = std::make_shared<NavTile>();
        tile->x = take(int32_t());
        tile->z = take(int32_t());
        tile->source = take(uint64_t());
        const auto takePart = [&] {
            const uint32_t size = take(uint32_t());
            // Compared with what is left rather than by adding to the position, so a huge size
            // cannot overflow. The position never passes the end, so the subtraction cannot wrap.
            if (size > content.size() - at) damaged();
            return content.substr(std::exchange(at, at + size), size);
        };
        tile->ground = takePart();
        const std::optional<std::string> surface = Decompress(takePart());
        if (!surface) damaged();
        tile->surface.assign(surface->begin(), surface->end());
        tile->carvedFor = take(uint64_t());
        // Unlike the surface, this part stays compressed in memory, as CarveObstacles leaves it.
        tile->carved = takePart();
        file.tiles.push_back(std::move(tile));
    }
    return file;
}

}

void NavMesh::Replace(const Bounds& box, Tiles tiles) {
    const TileGrid grid(Navigation::AgentType(m_AgentType));
    // Both ends are inclusive: a box from tile 2 to tile 4 clears 2, 3 and 4, even where the new
    // tiles leave a gap.
    std::erase_if(m_Tiles, [&](const auto& tile) {
        return tile->x >= grid.Index(box.min.x) && tile->x <= grid.Index(box.max.x) &&
               tile->z >= grid.Index(box.min.z) && tile->z <= grid.Index(box.max.z);
    });
    m_Tiles.insert(m_Tiles.end(), std::make_move_iterator(tiles.begin()), std::make_move_iterator(tiles.end()));
    NavWorld::MeshChanged();
}

void NavMesh::Build(const NavGeometry& geometry, const Bounds& box) {
    Replace(box, TileGrid(Navigation::AgentType(m_AgentType)).Build(geometry, box, m_Tiles));
}

Wait NavMesh::BuildAsync(NavGeometry geometry, const Bounds& box) {
    auto job = std::make_shared<Job>(Job{this, box});
    // The job gets its own geometry and a snapshot of the tile pointers, so later changes to the
    // mesh do not reach it.
    job->work = Jobs::Run([job, grid = TileGrid(Navigation::AgentType(m_AgentType)), geometry = std::move(geometry),
                           box, old = m_Tiles] { job->tiles = grid.Build(geometry, box, old); });
    job->before = std::exchange(m_Job, job);
    NavWorld::Work().push_back([job] {
        // If a later build finishes first it waits here; otherwise the earlier one would then
        // overwrite its newer tiles.
        if (job->before && !job->before->isDone) return false;
        if (!job->work.IsDone()) return false;
        // Set even if the build failed or the mesh is gone, so that waiters and later builds are
        // not held up. A failed build leaves the old tiles in place.
        job->isDone = true;
        // Without this, each job would keep the whole chain of earlier ones alive.
        job->before = nullptr;
        if (job->mesh && job->tiles) job->mesh->Replace(job->box, std::move(*job->tiles));
        return true;
    });
    return Until([job] { return job->isDone; });
}

void NavMesh::CarveObstacles() {
    const NavWorld& world = NavWorld::Of(m_AgentType);
    const TileGrid grid(Navigation::AgentType(m_AgentType));
    Jobs::RunParallel(m_Tiles.size(), 1, [&](int index) {
        // Tiles may be shared with a running build, so a copy is changed and put in the slot. Each
        // index touches only its own slot, so no lock is needed.
        auto tile = std::make_shared<NavTile>(*m_Tiles[index]);
        const std::vector<NavCut> cuts = world.CutsAt(*tile);
        tile->carved.clear();
        tile->carvedFor = cuts.empty() ? 0 : Fingerprint(cuts);
        if (!cuts.empty()) {
            const std::vector<uint8_t> left = grid.Surface(*tile, cuts);
            tile->carved = Compress({reinterpret_cast<const char*>(left.data()), left.size()});
        }
        // Completing here also keeps the captured locals alive until the last tile is done.
        m_Tiles[index] = std::move(tile);
    }).Complete();
}

List<Vector3> NavMesh::ChangedTiles(const NavGeometry& geometry, const Bounds& box) const {
    const TileGrid grid(Navigation::AgentType(m_AgentType));
    std::map<std::pair<int, int>, uint64_t> sources;
    for (const auto& tile : m_Tiles) sources[{tile->x, tile->z}] = tile->source;
    List<Vector3> changed;
    const auto add = [&](int x, int z) {
        // The centre of the tile: with a tile size of 10, index -1 gives -5.
        changed.Add({(float(x) + 0.5f) * grid.TileSize(), box.Center().y, (float(z) + 0.5f) * grid.TileSize()});
    };
    for (const NavPlot& plot : grid.Plots(geometry, box)) {
        // Extracting removes the tile from the map, so what remains after the loop has no plot any
        // more. A plot without a tile counts as changed too.
        const auto baked = sources.extract({plot.x, plot.z});
        if (!baked || baked.mapped() != plot.source) add(plot.x, plot.z);
    }
    for (const auto& [place, source] : sources) add(place.first, place.second); // where nothing is left
    return changed;
}

void NavMesh::Save(const std::filesystem::path& path) const {
    std::string bytes(Magic, sizeof(Magic));
    const auto number = [&](auto value) { bytes.append(reinterpret_cast<const char*>(&value), sizeof(value)); };
    number(uint32_t(m_AgentType));
    number(uint32_t(m_Tiles.size()));
    for (const auto& tile : m_Tiles) {
        number(int32_t(tile->x));
        number(int32_t(tile->z));
        number(tile->source);
        const std::string_view surface(reinterpret_cast<const char*>(tile->surface.data()), tile->surface.size());
        for (const std::string& part : {tile->ground, Compress(surface)}) {
            number(uint32_t(part.size()));
            bytes += part;
        }
        number(tile->carvedFor);
        number(uint32_t(tile->carved.size()));
        bytes += tile->carved;
    }
    // Covers everything before it, including the magic, just as ReadFile checks it.
    number(Sum(bytes));
    std::ofstream file(path, std::ios::binary);
    // Flushing brings out errors that buffering would otherwise hide until the file is closed.
    if (!file.write(bytes.data(), std::streamsize(bytes.size())).flush())
        Raise(Format("cannot write {0}", path.string()));
}

Held<NavMesh> NavMesh::Read(const std::filesystem::path& path) {
    File file = ReadFile(path);
    auto mesh = NewAsset<NavMesh>(path.stem().string(), file.agentType);
    mesh->m_Tiles = std::move(file.tiles);
    return mesh;
}

// The first function only parses into a File, and the second turns that into the asset. The cast
// is unchecked, so both must agree on the type behind the void pointer.
const AssetLoader NavMesh::s_Loader(
    {".navmesh"},
    [](const std::string& path) -> std::shared_ptr<void> { return std::make_shared<File>(ReadFile(path)); },
    [](const std::string&, std::shared_ptr<void> data) -> Asset* {
        File& file = *static_cast<File*>(data.get());
        auto* mesh = new NavMesh(file.agentType);
        mesh->m_Tiles = std::move(file.tiles);
        return mesh;
    });

}

ENGINE_DESCRIBE(engine::NavMesh) {}
