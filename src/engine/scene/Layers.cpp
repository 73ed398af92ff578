/*
 * Keeps the names of the 32 layers, the tags and the matrix of layers that touch, and turns layer
 * masks into JSON and back. Names and matrix begin with built-in values; LoadOnce replaces them
 * from the content's table, as a start-up step or at the first Find, whichever comes first.
 * LayerOf resolves names for both Load and FromText and fails on unknown ones. Load either takes
 * over a whole table or leaves the previous one.
 */
#include "engine/scene/Layers.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Authored.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/loop/Loop.h"

namespace engine {
namespace {

std::array<std::string, 32>& Names() {
    // Built at first use and never freed, so static constructors and destructors can use it. An
    // empty entry is a number without a name.
    static std::array<std::string, 32>& names =
        *new std::array<std::string, 32>{"Default", "", "IgnoreRaycast", "", "", "UI"};
    return names;
}

std::unordered_set<Name>& Tags() {
    static std::unordered_set<Name>& tags = *new std::unordered_set<Name>;
    return tags;
}

void LoadOnce() {
    static bool isLoaded = false;
    // The flag is set before reading, so a table that fails is logged once and not tried again.
    if (std::exchange(isLoaded, true)) return;
    try {
        if (Assets::Exists("Assets/layers.json")) Layers::Load(Assets::PathOf("Assets/layers.json").string());
    } catch (const Error& error) {
        Log::Error("{0}", error.what());
    }
}

const struct AtStart {
    AtStart() { Loop::AddStartUp("layers", -1000, LoadOnce); }
} s_AtStart;

int LayerOf(Json at, std::string_view name) {
    const auto found = std::ranges::find(Names(), name);
    // An empty name needs its own test, as it would match the first unnamed entry, number 1 in the
    // built-in names.
    if (name.empty() || found == Names().end()) at.Fail("there is no layer '" + std::string(name) + "'");
    return int(found - Names().begin());
}

}

uint32_t Layers::s_Touch[32] = {~0u, ~0u, ~0u, ~0u, ~0u, ~0u, ~0u, ~0u, ~0u, ~0u, ~0u, ~0u, ~0u, ~0u, ~0u, ~0u,
                                ~0u, ~0u, ~0u, ~0u, ~0u, ~0u, ~0u, ~0u, ~0u, ~0u, ~0u, ~0u, ~0u, ~0u, ~0u, ~0u};

int Layers::Find(std::string_view name) {
    LoadOnce();
    const auto found = std::ranges::find(Names(), name);
    return name.empty() || found == Names().end() ? -1 : int(found - Names().begin());
}

// Masking keeps the index in range: 33 reads layer 1, and the -1 of a failed Find would read layer
// 31.
const std::string& Layers::NameOf(int layer) { return Names()[layer & 31]; }
bool Layers::IsTag(Name tag) { return Tags().empty() || Tags().contains(tag); }

// Writes both halves of the matrix, so that Touch gives the same for either sequence: parting 2
// and 5 clears bit 5 of row 2 and bit 2 of row 5.
void Layers::SetTouch(int a, int b, bool isTouching) {
    for (auto [x, y] : {std::pair(a & 31, b & 31), std::pair(b & 31, a & 31)}) {
        if (isTouching)
            s_Touch[x] |= 1u << y;
        else
            s_Touch[x] &= ~(1u << y);
    }
}

void Layers::Load(const std::string& path) {
    const auto read = ReadContent(path);
    const JsonDocument& document = *read;
    for (const Json part : document.Root())
        if (part.Key() != "layers" && part.Key() != "tags" && part.Key() != "apart")
            part.Fail("only \"layers\", \"tags\" and \"apart\" stand here");
    // LayerOf searches the live names, so these are emptied and filled in place, while tags and
    // matrix are built aside and stored at the end. Built-in names go too, unless the table lists
    // them.
    auto old = std::exchange(Names(), {});
    try {
        for (const Json layer : document["layers"]) {
            const int64_t number = layer.Integer(-1);
            if (number < 0 || number > 31) layer.Fail("layers have the numbers 0 to 31");
            if (!Names()[number].empty())
                layer.Fail("the number " + std::to_string(number) + " is taken by '" + Names()[number] + "'");
            // This refuses an empty name as well, since the entry for this number is still empty
            // and matches.
            if (std::ranges::find(Names(), layer.Key()) != Names().end()) layer.Fail("stands here twice");
            Names()[number] = layer.Key();
        }
        std::unordered_set<Name> tags;
        for (const Json tag : document["tags"]) tags.insert(tag.Text());
        uint32_t touch[32];
        std::ranges::fill(touch, ~0u);
        for (const Json row : document["apart"]) {
            const int a = LayerOf(row, row.Key());
            // Rows only clear bits, so their sequence does not matter. With "Everything" the layer
            // is parted from itself too.
            const auto part = [&](int b) { touch[a] &= ~(1u << b), touch[b] &= ~(1u << a); };
            if (row.IsText() && row.Text() == "Everything")
                for (int b = 0; b < 32; ++b) part(b);
            else
                for (const Json other : row) part(LayerOf(other, other.Text()));
        }
        std::ranges::copy(touch, s_Touch);
        Tags() = std::move(tags);
    } catch (...) {
        Names() = std::move(old);
        throw;
    }
}

std::string CustomValue<LayerMask>::ToText(LayerMask mask) {
    JsonWriter out;
    if (mask.bits == LayerMask::Everything) {
        out.Text("Everything");
        return out.Take();
    }
    // With the built-in names, layers 0, 3 and 5 become ["Default", 3, "UI"]: the number keeps an
    // unnamed layer from being lost.
    out.BeginList();
    for (int layer = 0; layer < 32; ++layer) {
        if (!mask.Has(layer)) continue;
        if (const std::string& name = Layers::NameOf(layer); name.empty())
            out.Integer(layer);
        else
            out.Text(name);
    }
    out.EndList();
    return out.Take();
}

void CustomValue<LayerMask>::FromText(LayerMask& mask, std::string_view json) {
    const JsonDocument document{std::string(json)};
    uint32_t bits = 0;
    const auto add = [&](Json item) {
        Layers::Find({}); // reads the table
        const int64_t layer = item.IsNumber() ? item.Integer() : LayerOf(item, item.Text());
        // Must come before the shift, which is undefined from 32 on.
        if (layer < 0 || layer > 31) item.Fail("layers have the numbers 0 to 31");
        bits |= 1u << layer;
    };
    // A single name or number may stand without a list. The mask is written last, so a failure
    // leaves it unchanged.
    const Json root = document.Root();
    if (root.IsText() && root.Text() == "Everything")
        bits = LayerMask::Everything;
    else if (root.IsList())
        for (const Json item : root) add(item);
    else
        add(root);
    mask.bits = bits;
}

}
