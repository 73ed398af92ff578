/*
 * Turns the bytes of a binary glTF file into nodes, materials, meshes, a skeleton and clips,
 * mirrored into the engine's left-handed space. GltfFile::Parse splits the file into its JSON and
 * binary chunks, and Reader fills one GltfFile from them in steps, the later ones using tables
 * that the earlier ones left. Numbers in the binary chunk are reached through View, which Accessor
 * hands out after checking its range. GltfFile::Read then adds the notes on clips and solids that
 * may lie beside the file.
 */
#include "engine/assets/Gltf.h"
#include "engine/core/Json.h"

namespace engine {
namespace {

// Clips are sampled at a fixed rate into arrays, so a wild end time would ask for a huge number of
// frames.
constexpr float LongestClip = 600; // seconds: longer ones are damaged data

// The format is right-handed: x is negated, which also reverses rotations.
Vector3 Mirrored(Vector3 v) { return {-v.x, v.y, v.z}; }
// A turn about x is the same in the mirror, while turns about y and z are reversed, hence the
// signs. The result has unit length, which ReadClips relies on for cubic keys, whose blend does
// not keep it.
Quaternion Mirrored(Quaternion q) { return Quaternion{q.x, -q.y, -q.z, q.w}.Normalized(); }
// Mirrors on both sides, S * M * S with S = diag(-1, 1, 1, 1): the x of each column changes sign,
// and so does the whole first column. The top left entry is negated twice and stays, while the x
// of the translation is negated once.
Matrix4 Mirrored(Matrix4 m) {
    for (int column = 0; column < 4; ++column) {
        m.columns[column].x *= -1;
        if (column == 0) m.columns[0] = m.columns[0] * -1;
    }
    return m;
}

/// Lists that grew item by item hold up to twice the memory they need.
void Trim(auto&... lists) { (lists.shrink_to_fit(), ...); }

/// One accessor, checked against the size of its buffer.
struct View {
    const char* start = nullptr;
    // A count of 0 means that the attribute is absent, since Accessor refuses empty ones.
    size_t count = 0, stride = 0;
    int parts = 0; ///< numbers in one element
    int type = 0;  ///< as the format numbers them
    bool isNormalized = false;

    // Gives one number as a float, whatever it is stored as. Neither index is checked here;
    // callers must stay below `count` and `parts`.
    float Float(size_t i, int part) const {
        const char* at = start + i * stride;
        // The argument only picks the type. Copying the bytes works at any alignment, so the
        // offsets in the file need not respect one.
        const auto read = [&]<class T>(T) {
            T value;
            std::memcpy(&value, at + part * sizeof(T), sizeof(T));
            return value;
        };
        // Normalized integers map to 0..1, or to -1..1 when signed. A signed byte of 127 gives 1;
        // -128 gives -1.008 and is raised to -1.
        const auto whole = [&](auto kind) {
            const auto value = read(kind);
            return isNormalized ? std::max(float(value) / float(std::numeric_limits<decltype(kind)>::max()), -1.0f)
                                : float(value);
        };
        switch (type) {
        case 5120: return whole(int8_t());
        case 5121: return whole(uint8_t());
        case 5122: return whole(int16_t());
        case 5123: return whole(uint16_t());
        case 5125: return whole(uint32_t());
        default: {
            // Infinities and NaN stop here, so they reach neither the bounds of a mesh nor the
            // search through key times.
            const float value = read(0.0f);
            if (!std::isfinite(value)) Raise("a number is not finite");
            return value;
        }
        }
    }
    // For indices and joints, which must stay exact: a float cannot hold every 32-bit number.
    // Callers let Accessor pass only the types 5121, 5123 and 5125, so what is neither of the
    // first two takes four bytes.
    uint32_t Whole(size_t i, int part = 0) const {
        const char* at = start + i * stride;
        if (type == 5121) return uint8_t(at[part]);
        if (type == 5123) {
            uint16_t value;
            std::memcpy(&value, at + part * 2, 2);
            return value;
        }
        uint32_t value;
        std::memcpy(&value, at + part * 4, 4);
        return value;
    }
    Vector3 Vec3(size_t i) const { return {Float(i, 0), Float(i, 1), Float(i, 2)}; }
    Quaternion Turn(size_t i) const { return {Float(i, 0), Float(i, 1), Float(i, 2), Float(i, 3)}; }
};

struct Reader {
    GltfFile file;
    JsonDocument document;
    std::string_view binary;
    std::vector<Json> nodes, views, accessors, meshes, skins;
    // ReadNodes changes the order of the nodes, so a number from the document must go through this
    // table before it is used on `file.nodes`.
    std::vector<int> placeOfNode;                  ///< in `file.nodes`, by number in the document
    // Indexed by place in `file.nodes`, not by document number: the bone of node n is
    // boneOfNode[placeOfNode[n]].
    std::vector<int> boneOfNode;                   ///< in the skeleton, -1 for nodes that never move
    // The value is an index into `file.meshes`; the skin is -1 when there is none.
    std::map<std::pair<int, int>, int> madeMeshes; ///< by mesh and skin

    // `data` is not copied, so the bytes must outlive the Reader. A required extension ends the
    // load; those merely listed as used are not looked at.
    Reader(JsonDocument json, std::string_view data) : document(std::move(json)), binary(data) {
        const auto list = [&](const char* name) { return Items(document[name]); };
        nodes = list("nodes"), views = list("bufferViews"), accessors = list("accessors"), meshes = list("meshes"),
        skins = list("skins");
        for (Json extension : document["extensionsRequired"])
            extension.Fail("the extension " + std::string(extension.Text()) + " is not supported");
    }

    static std::vector<Json> Items(Json list) {
        std::vector<Json> items;
        for (Json item : list) items.push_back(item);
        return items;
    }

    /// The item a number in the document names; nothing for a missing number.
    static const Json* Find(const std::vector<Json>& items, Json index, const char* what) {
        // Null means only that the index is absent; a number out of range fails. Callers subtract
        // the start of `items` from the result to get the checked number back.
        if (!index) return nullptr;
        const int64_t i = index.Integer();
        if (i < 0 || i >= int64_t(items.size()))
            index.Fail("there is no " + std::string(what) + " " + std::to_string(i));
        return &items[size_t(i)];
    }

    // Follows an accessor through its buffer view into the binary chunk and checks that all its
    // elements lie inside. `parts` and `types` list the element sizes and number types that the
    // caller can read.
    View Accessor(Json index, std::initializer_list<int> parts, std::initializer_list<int> types) const {
        const Json* accessor = Find(accessors, index, "accessor");
        if (!accessor) index.Fail("an accessor is missing");
        const Json* view = Find(views, (*accessor)["bufferView"], "buffer view");
        if (!view || (*accessor)["sparse"]) accessor->Fail("sparse accessors are not supported");
        if ((*view)["buffer"].Integer() != 0) view->Fail("data outside the file is not supported");

        static const std::map<std::string_view, int> counts{
            {"SCALAR", 1}, {"VEC2", 2}, {"VEC3", 3}, {"VEC4", 4}, {"MAT4", 16}};
        const auto count = counts.find((*accessor)["type"].Text());
        View result;
        // An unknown type name counts as 0 parts, which no caller accepts, so the check below
        // refuses it.
        result.parts = count == counts.end() ? 0 : count->second;
        // Clamped so that a huge number cannot wrap round to a valid type when it is narrowed to
        // int.
        result.type = int(std::clamp<int64_t>((*accessor)["componentType"].Integer(), 0, 1 << 20));
        result.isNormalized = (*accessor)["normalized"].Bool();
        if (std::ranges::find(parts, result.parts) == parts.end() ||
            std::ranges::find(types, result.type) == types.end())
            accessor->Fail("these numbers are of the wrong type");

        const size_t element = size_t(result.parts) * (result.type <= 5121 ? 1 : result.type <= 5123 ? 2 : 4);
        // Without a byteStride the elements lie packed, one right after the other.
        result.stride = size_t((*view)["byteStride"].Unsigned(element));
        result.count = size_t((*accessor)["count"].Unsigned());
        const uint64_t viewStart = (*view)["byteOffset"].Unsigned(), viewLength = (*view)["byteLength"].Unsigned(),
                       offset = (*accessor)["byteOffset"].Unsigned();
        // Written with a subtraction, after the test that makes it valid, because a sum of numbers
        // from the file could overflow.
        if (viewStart > binary.size() || viewLength > binary.size() - viewStart)
            view->Fail("reaches beyond the end of the file");
        // The last element needs only its own size, not a whole stride. With a view of 120 bytes,
        // offset 0, elements of 12 and a stride of 16, (120 - 12) / 16 gives 6 steps, so up to 7
        // elements pass. The order of the tests matters: a stride of 0 is refused before the
        // division, and an empty accessor before count - 1 can wrap.
        if (result.stride < element || result.stride > 255 * 4 || result.count == 0 || offset > viewLength ||
            element > viewLength - offset || result.count - 1 > (viewLength - offset - element) / result.stride)
            accessor->Fail("reaches beyond its buffer view");
        result.start = binary.data() + viewStart + offset;
        return result;
    }
    static constexpr auto Floats = {5126};
    static constexpr auto FloatsOrParts = {5126, 5120, 5121, 5122, 5123};

    // Puts the nodes in depth-first order, each parent before its children, which the parent
    // indices and ReadSkeleton rely on. Parents are gathered first because a node may be listed
    // before its parent.
    void ReadNodes() {
        std::vector<int> parents(nodes.size(), -1);
        std::vector<std::vector<int>> children(nodes.size());
        for (size_t i = 0; i < nodes.size(); ++i)
            for (Json child : nodes[i]["children"]) {
                const int number = int(Find(nodes, child, "node") - nodes.data());
                // With one parent at most for each node, the walk below cannot meet a node twice.
                if (parents[number] >= 0) child.Fail("a node has two parents");
                parents[number] = int(i);
                children[i].push_back(number);
            }
        placeOfNode.assign(nodes.size(), -1);
        std::vector<int> waiting;
        // Pushed from last to first, like the children below, because the stack gives them back in
        // reverse. Roots 0 and 1 with node 2 below 0 come out as 0, 2, 1, which makes placeOfNode
        // {0, 2, 1}.
        for (int i = int(nodes.size()); i-- > 0;)
            if (parents[i] < 0) waiting.push_back(i);
        while (!waiting.empty()) {
            const int number = waiting.back();
            waiting.pop_back();
            waiting.insert(waiting.end(), children[number].rbegin(), children[number].rend());
            placeOfNode[number] = int(file.nodes.size());
            file.nodes.push_back(
                ReadNode(nodes[number], number, parents[number] < 0 ? -1 : placeOfNode[parents[number]]));
        }
        // Nodes in a cycle all have a parent, so none of them starts the walk and they are missing
        // from the count.
        if (file.nodes.size() != nodes.size()) document["nodes"].Fail("nodes are their own parents");
    }

    static GltfFile::Node ReadNode(Json json, int number, int parent) {
        GltfFile::Node node;
        node.name = json["name"].Text();
        if (node.name.empty()) node.name = "Node" + std::to_string(number);
        node.parent = parent;
        // Leaves the default in place and returns false when the member is absent; a list of
        // another length fails.
        const auto numbers = [&](const char* name, std::span<float> into) {
            const Json list = json[name];
            if (!list) return false;
            if (!list.IsList() || list.Count() != int(into.size()))
                list.Fail("should hold " + std::to_string(into.size()) + " numbers");
            size_t i = 0;
            for (Json value : list) {
                into[i] = value.Float();
                if (!std::isfinite(into[i++])) value.Fail("is too large");
            }
            return true;
        };
        Matrix4 matrix;
        if (numbers("matrix", {&matrix.columns[0].x, 16})) {
            matrix = Mirrored(matrix);
            // The axes are taken after mirroring and their lengths are the scale. A negative
            // determinant goes into the x scale, because a rotation cannot express it: the columns
            // (-2, 0, 0), (0, 1, 0), (0, 0, 1) give a scale of (-2, 1, 1).
            const Vector3 x = matrix.columns[0].XYZ(), y = matrix.columns[1].XYZ(), z = matrix.columns[2].XYZ();
            node.position = matrix.Translation();
            node.rotation = Quaternion::Look(z, y);
            node.scale = {Dot(Cross(y, z), x) < 0 ? -x.Length() : x.Length(), y.Length(), z.Length()};
            return node;
        }
        numbers("translation", {&node.position.x, 3});
        numbers("rotation", {&node.rotation.x, 4});
        numbers("scale", {&node.scale.x, 3});
        // Position and rotation change in the mirror; the scale stays, as a factor along x is the
        // same on both sides.
        node.position = Mirrored(node.position);
        node.rotation = Mirrored(node.rotation);
        return node;
    }

    // Primitives name materials by number, so the list must keep the document's order and be
    // complete before ReadMeshes runs.
    void ReadMaterials() {
        for (Json json : document["materials"]) {
            GltfFile::Material material;
            const Json surface = json["pbrMetallicRoughness"], color = surface["baseColorFactor"],
                       emission = json["emissiveFactor"];
            material.name = json["name"].Text();
            if (color) material.color = {color[0].Float(1), color[1].Float(1), color[2].Float(1), color[3].Float(1)};
            if (emission) material.emission = {emission[0].Float(), emission[1].Float(), emission[2].Float()};
            // Missing factors count as 1, the default of the format.
            material.metallic = surface["metallicFactor"].Float(1);
            material.roughness = surface["roughnessFactor"].Float(1);
            material.isTransparent = json["alphaMode"].Text() == "BLEND";
            material.file = json["extras"]["material"].Text();
            material.isTwoSided = json["doubleSided"].Bool();
            file.materials.push_back(std::move(material));
        }
    }

    void ReadMeshes() {
        for (size_t i = 0; i < nodes.size(); ++i) {
            const Json* mesh = Find(meshes, nodes[i]["mesh"], "mesh");
            if (!mesh) continue;
            const Json* skin = Find(skins, nodes[i]["skin"], "skin");
            // A mesh is made once for each skin it is used with, since bone names and bind poses
            // are stored in the mesh. The value is the index that the push_back below will fill.
            const auto [made, isNew] = madeMeshes.try_emplace(
                {int(mesh - meshes.data()), skin ? int(skin - skins.data()) : -1}, int(file.meshes.size()));
            if (isNew) file.meshes.push_back(ReadMesh(*mesh, skin, file.nodes[placeOfNode[i]].name));
            file.nodes[placeOfNode[i]].mesh = made->second;
        }
    }

    Held<Mesh> ReadMesh(Json json, const Json* skin, const std::string& nodeName) const {
        const std::string_view name = json["name"].Text(nodeName);
        const Held<Mesh> mesh = NewAsset<Mesh>(std::string(name));
        for (Json primitive : json["primitives"]) ReadPrimitive(primitive, *mesh, skin);
        if (mesh->submeshes.empty()) json.Fail("a mesh holds nothing");
        // Comes after the primitives, which create the shapes as "Shape0", "Shape1" and so on;
        // surplus names are ignored.
        if (const Json targets = json["extras"]["targetNames"]) {
            size_t i = 0;
            for (Json target : targets)
                if (i < mesh->blendShapes.size()) mesh->blendShapes[i++].name = target.Text();
        }
        if (skin) {
            const Json matrices = (*skin)["inverseBindMatrices"], joints = (*skin)["joints"];
            View view;
            if (matrices) {
                view = Accessor(matrices, {16}, Floats);
                if (view.count < size_t(joints.Count())) matrices.Fail("holds fewer matrices than there are joints");
            }
            size_t i = 0;
            // Bone names and bind poses run parallel in the order of the skin's joints, which is
            // what the bone numbers in the weights refer to. Without matrices each bind pose keeps
            // its default.
            for (Json joint : joints) {
                mesh->boneNames.push_back(file.nodes[placeOfNode[Find(nodes, joint, "node") - nodes.data()]].name);
                Matrix4& bind = mesh->bindPoses.emplace_back();
                if (!matrices) continue;
                for (int part = 0; part < 16; ++part) (&bind.columns[0].x)[part] = view.Float(i, part);
                bind = Mirrored(bind);
                ++i;
            }
        }
        mesh->RecomputeBounds();
        Trim(mesh->positions, mesh->normals, mesh->uvs, mesh->colors, mesh->weights, mesh->indices);
        return mesh;
    }

    // Appends one primitive to the mesh as a submesh. All primitives share the mesh's arrays, so
    // `first`, the number of points before this one, is the offset for its attributes and its
    // indices.
    void ReadPrimitive(Json json, Mesh& mesh, const Json* skin) const {
        if (json["mode"].Integer(4) != 4) json.Fail("only triangles are supported");
        const Json attributes = json["attributes"];
        const View positions = Accessor(attributes["POSITION"], {3}, Floats);
        const size_t first = mesh.positions.size(), count = positions.count;
        const auto optional = [&](const char* name, std::initializer_list<int> parts,
                                  std::initializer_list<int> types) {
            View view;
            if (attributes[name]) {
                view = Accessor(attributes[name], parts, types);
                if (view.count != count) attributes[name].Fail("does not hold one entry for each point");
            }
            return view;
        };
        // A part of the mesh without one of these gets neutral ones as soon as another part has them.
        const auto fill = [&]<class T>(std::vector<T>& into, const View& view, const T& neutral, auto read) {
            // After a part of 3 points without colors, a part of 4 with them grows the list to 3
            // neutral entries and then appends its own 4. While no part has colors, the list stays
            // empty.
            if (!view.count && into.empty()) return;
            into.resize(first, neutral);
            for (size_t i = 0; i < count; ++i) into.push_back(view.count ? read(i) : neutral);
        };

        for (size_t i = 0; i < count; ++i) mesh.positions.push_back(Mirrored(positions.Vec3(i)));
        const View normals = optional("NORMAL", {3}, Floats), uvs = optional("TEXCOORD_0", {2}, FloatsOrParts),
                   colors = optional("COLOR_0", {3, 4}, FloatsOrParts);
        fill(mesh.normals, normals, VertexNormal(),
             [&](size_t i) -> VertexNormal { return Mirrored(normals.Vec3(i)); });
        fill(mesh.uvs, uvs, Vector2(), [&](size_t i) { return Vector2{uvs.Float(i, 0), uvs.Float(i, 1)}; });
        fill(mesh.colors, colors, VertexColor(), [&](size_t i) -> VertexColor {
            return Color{colors.Float(i, 0), colors.Float(i, 1), colors.Float(i, 2),
                         colors.parts == 4 ? colors.Float(i, 3) : 1};
        });
        if (skin) {
            const View joints = optional("JOINTS_0", {4}, {5121, 5123}),
                       weights = optional("WEIGHTS_0", {4}, FloatsOrParts);
            const uint32_t jointCount = uint32_t((*skin)["joints"].Count());
            if (!joints.count || !weights.count) json.Fail("a skinned mesh has no weights");
            fill(mesh.weights, joints, {}, [&](size_t i) {
                Mesh::BoneWeights w;
                float sum = 0;
                for (int part = 0; part < 4; ++part) {
                    const uint32_t joint = joints.Whole(i, part);
                    // `jointCount` is also the length of the mesh's bone lists, so a number that
                    // passes has a name and a bind pose.
                    if (joint >= jointCount) json.Fail("a point hangs on a joint that the skin does not have");
                    w.bones[part] = uint16_t(joint);
                    sum += w.weights[part] = std::max(weights.Float(i, part), 0.0f);
                }
                // Scaled to a sum of 1, which also settles integer weights that are not flagged as
                // normalized: 153 and 102 become 0.6 and 0.4. A point without any weight hangs
                // fully on its first joint.
                if (sum > 0)
                    for (float& weight : w.weights) weight /= sum;
                else
                    w.weights[0] = 1;
                return w;
            });
        }
        size_t shape = 0;
        for (Json target : json["targets"]) {
            // Shapes are shared by number across primitives: the second target of each primitive
            // adds to the same shape.
            if (mesh.blendShapes.size() <= shape) mesh.blendShapes.push_back({"Shape" + std::to_string(shape)});
            Mesh::BlendShape& into = mesh.blendShapes[shape++];
            for (auto [name, list] : {std::pair{"POSITION", &into.positions}, {"NORMAL", &into.normals}}) {
                if (!target[name]) continue;
                const View view = Accessor(target[name], {3}, Floats);
                if (view.count != count) target.Fail("does not hold one entry for each point");
                // Pads for the points of earlier primitives that lacked this target, so that entry
                // i belongs to point i.
                list->resize(first);
                for (size_t i = 0; i < count; ++i) list->push_back(Mirrored(view.Vec3(i)));
            }
        }
        // A primitive with fewer targets than an earlier one leaves the other shapes too short.
        // Positions are filled up in every shape, normals only in those that have some.
        for (Mesh::BlendShape& each : mesh.blendShapes) {
            each.positions.resize(mesh.positions.size());
            if (!each.normals.empty()) each.normals.resize(mesh.positions.size());
        }

        Mesh::Submesh submesh{uint32_t(mesh.indices.size())};
        const auto add = [&](uint32_t a, uint32_t b, uint32_t c) {
            // Indices count from the start of the primitive, so they are compared with its own
            // number of points before `first` is added. With `first` at 10, the triangle 0, 1, 2
            // is stored as 10, 12, 11.
            if (std::max({a, b, c}) >= count) json.Fail("a triangle names a point that is not there");
            for (uint32_t index : {a, c, b})
                mesh.indices.push_back(uint32_t(first) + index); // a mirror flips the winding
        };
        if (json["indices"]) {
            const View indices = Accessor(json["indices"], {1}, {5121, 5123, 5125});
            // One or two indices left over at the end make no triangle and are dropped.
            for (size_t i = 0; i + 2 < indices.count; i += 3)
                add(indices.Whole(i), indices.Whole(i + 1), indices.Whole(i + 2));
        } else {
            for (uint32_t i = 0; i + 2 < count; i += 3) add(i, i + 1, i + 2);
        }
        submesh.indexCount = uint32_t(mesh.indices.size()) - submesh.firstIndex;
        if (const Json material = json["material"]) {
            const int64_t number = material.Integer();
            if (number < 0 || number >= int64_t(file.materials.size())) material.Fail("there is no such material");
            submesh.material = file.materials[size_t(number)].name;
        }
        mesh.submeshes.push_back(std::move(submesh));
        if (!normals.count) mesh.RecomputeNormals();
    }

    /// Everything that skins or clips move, with all parents.
    void ReadSkeleton() {
        std::vector<char> isBone(file.nodes.size());
        // Walks up towards the root and stops at a node already marked, since its parents were
        // marked along with it.
        const auto mark = [&](Json node) {
            if (!node) return;
            for (int i = placeOfNode[Find(nodes, node, "node") - nodes.data()]; i >= 0 && !isBone[i];
                 i = file.nodes[i].parent)
                isBone[i] = true;
        };
        for (Json skin : skins)
            for (Json joint : skin["joints"]) mark(joint);
        for (Json animation : document["animations"])
            for (Json channel : animation["channels"]) mark(channel["target"]["node"]);

        std::vector<Skeleton::Bone> bones;
        boneOfNode.assign(file.nodes.size(), -1);
        // Parents come first in `file.nodes`, so the parent's bone number is already set when a
        // child asks for it, and the bones keep this order too.
        for (size_t i = 0; i < file.nodes.size(); ++i) {
            const GltfFile::Node& node = file.nodes[i];
            if (!isBone[i]) continue;
            boneOfNode[i] = int(bones.size());
            bones.push_back(
                {node.name, node.parent < 0 ? -1 : boneOfNode[node.parent], node.position, node.rotation, node.scale});
        }
        if (!bones.empty()) file.skeleton = NewAsset<Skeleton>("Skeleton", std::move(bones));
    }

    struct Track {
        View times, values;
        enum { Linear, Step, Cubic } way = Linear;

        /// Calls `mix` with two keys and the way between them, or `cubic` with the key before.
        template <class Value, class Read, class Mix>
        Value Sample(float time, Read read, Mix mix) const {
            // Cubic tracks store three values for each key: the tangent coming in, the value, and
            // the tangent going out. Key 2 has its value at 7.
            const auto value = [&](size_t key) { return read(way == Cubic ? key * 3 + 1 : key); };
            // A binary search, which needs ascending times. With keys at 0, 0.5 and 1, a time of
            // 0.6 ends at key 1, and `t` below becomes 0.1 / 0.5 = 0.2.
            size_t low = 0, high = times.count; // the last key that is not later
            while (high - low > 1) {
                const size_t middle = (low + high) / 2;
                (times.Float(middle, 0) <= time ? low : high) = middle;
            }
            const float start = times.Float(low, 0);
            // Before the first key and after the last one the track holds that key's value; a
            // stepped track holds the lower key until the next.
            if (time <= start || low + 1 == times.count || way == Step) return value(low);
            const float span = times.Float(low + 1, 0) - start;
            const float t = span > 0 ? std::min((time - start) / span, 1.0f) : 1;
            if (way == Linear) return mix(value(low), value(low + 1), t);
            const float t2 = t * t, t3 = t2 * t;
            // `out` leaves the lower key and `in` enters the upper one, whose three values start
            // at low * 3 + 3.
            const Value a = value(low), b = value(low + 1), out = read(low * 3 + 2), in = read(low * 3 + 3);
            Value result = a;
            const auto part = [](auto& v, int i) -> auto& { return (&v.x)[i]; };
            // The cubic Hermite curve, worked out for each component. Tangents are given per
            // second, hence the factor `span`. At t = 0 the result is `a`, at t = 1 it is `b`.
            for (size_t i = 0; i < sizeof(Value) / sizeof(float); ++i)
                part(result, i) = (2 * t3 - 3 * t2 + 1) * part(a, i) + span * (t3 - 2 * t2 + t) * part(out, i) +
                                  (3 * t2 - 2 * t3) * part(b, i) + span * (t3 - t2) * part(in, i);
            return result;
        }
    };

    // Samples every usable track at a fixed rate, so that the clip needs no keys. ReadSkeleton
    // must have run, as it gives each animated node its bone.
    void ReadClips() {
        int number = 0;
        for (Json animation : document["animations"]) {
            // The counter moves on for named animations too, so a third animation without a name
            // becomes "Clip2".
            const Held<Clip> clip =
                NewAsset<Clip>(std::string(animation["name"].Text("Clip" + std::to_string(number++))));
            clip->skeleton = file.skeleton;
            // Ordered by bone, because samples are stored without bone numbers: their order must
            // be the same in each frame and in the bone lists.
            std::map<int, Track> turns, moves, scales; // by bone
            const std::vector<Json> samplers = Items(animation["samplers"]);
            for (Json channel : animation["channels"]) {
                const Json target = channel["target"], path = target["path"];
                const Json* node = Find(nodes, target["node"], "node");
                auto* into = path.Text() == "rotation"      ? &turns
                             : path.Text() == "translation" ? &moves
                             : path.Text() == "scale"       ? &scales
                                                            : nullptr;
                if (!node || !into) continue; // shapes are moved by code
                const Json* sampler = Find(samplers, channel["sampler"], "sampler");
                if (!sampler) channel.Fail("has no sampler");
                Track track{
                    Accessor((*sampler)["input"], {1}, Floats),
                    Accessor((*sampler)["output"], {into == &turns ? 4 : 3}, into == &turns ? FloatsOrParts : Floats)};
                const std::string_view way = (*sampler)["interpolation"].Text("LINEAR");
                track.way = way == "STEP" ? Track::Step : way == "CUBICSPLINE" ? Track::Cubic : Track::Linear;
                // Sample does not check its indices, so this test has to keep them inside the
                // accessor.
                if (track.values.count < track.times.count * (track.way == Track::Cubic ? 3 : 1))
                    sampler->Fail("holds fewer values than times");
                const float end = track.times.Float(track.times.count - 1, 0);
                if (end > LongestClip) sampler->Fail("is longer than ten minutes");
                clip->length = std::max(clip->length, end);
                // When two channels drive the same property of one bone, the later one replaces
                // the earlier.
                into->insert_or_assign(boneOfNode[placeOfNode[node - nodes.data()]], track);
            }
            clip->frameCount = int(std::lround(clip->length * Clip::FramesPerSecond)) + 1;
            const auto list = [](const std::map<int, Track>& tracks) {
                std::vector<int> bones;
                for (const auto& [bone, track] : tracks) bones.push_back(bone);
                return bones;
            };
            clip->turnedBones = list(turns), clip->movedBones = list(moves), clip->scaledBones = list(scales);
            for (int frame = 0; frame < clip->frameCount; ++frame) {
                // The frames are spread so that the last falls on the clip's length: 5 frames over
                // 2 seconds lie at 0, 0.5, 1, 1.5 and 2. A single frame would divide by zero and
                // takes time 0 instead.
                const float time = clip->frameCount > 1 ? clip->length * float(frame) / float(clip->frameCount - 1) : 0;
                // Frames follow one another, each with one entry for every turned bone: with 3
                // such bones, the second one in frame 2 is at 2 * 3 + 1 = 7. Keys are blended as
                // the file gives them and the result is mirrored afterwards.
                for (const auto& [bone, track] : turns)
                    clip->rotations.push_back(Mirrored(track.Sample<Quaternion>(
                        time, [&](size_t i) { return track.values.Turn(i); },
                        [](Quaternion a, Quaternion b, float t) { return Slerp(a, b, t); })));
                const auto mix = [](Vector3 a, Vector3 b, float t) { return Lerp(a, b, t); };
                for (const auto& [bone, track] : moves)
                    clip->positions.push_back(
                        Mirrored(track.Sample<Vector3>(time, [&](size_t i) { return track.values.Vec3(i); }, mix)));
                for (const auto& [bone, track] : scales)
                    clip->scales.push_back(
                        track.Sample<Vector3>(time, [&](size_t i) { return track.values.Vec3(i); }, mix));
            }
            Trim(clip->rotations, clip->positions, clip->scales);
            file.clips.push_back(clip);
        }
    }
};

// The caller makes sure that four bytes follow `at`.
uint32_t Word(std::string_view bytes, size_t at) {
    uint32_t value;
    std::memcpy(&value, bytes.data() + at, 4);
    return value;
}

// Adds looping, markers and curves to the clips that Parse made, matched by name. The notes are
// optional, but a note for an unknown clip fails, so a renamed clip is noticed.
void ReadClipNotes(GltfFile& file, const std::filesystem::path& path) {
    if (!std::filesystem::exists(path)) return;
    const JsonDocument notes = JsonDocument::Read(path);
    for (Json note : notes.Root()) {
        const auto clip =
            std::ranges::find_if(file.clips, [&](const Held<Clip>& each) { return each->Name() == note.Key(); });
        if (clip == file.clips.end()) note.Fail("there is no clip of this name");
        (*clip)->isLooping = note["loop"].Bool();
        for (Json event : note["events"]) {
            // An argument may be any JSON value, so it is written out again instead of being read
            // as one type.
            JsonWriter argument;
            if (event["argument"]) argument.Value(event["argument"]);
            (*clip)->markers.push_back({event["time"].Float(), std::string(event["name"].Text()), argument.Take()});
        }
        for (Json curve : note["curves"]) { // one number for each frame
            Clip::Curve& into = (*clip)->curves.emplace_back(Clip::Curve{curve.Key()});
            for (Json key : curve) into.keys.push_back(key.Float());
        }
        // A stable sort keeps markers at the same time in the order of the notes.
        std::ranges::stable_sort((*clip)->markers, {}, &Clip::Marker::time);
    }
}

void ReadSolids(GltfFile& file, const std::filesystem::path& path) {
    if (!std::filesystem::exists(path)) return;
    const JsonDocument notes = JsonDocument::Read(path);
    for (Json note : notes.Root()) {
        const auto vector = [&](const char* name) {
            return Vector3(note[name][0].Float(), note[name][1].Float(), note[name][2].Float());
        };
        // The centre is mirrored like the points of a mesh; a size is the same in the mirror.
        file.solids.emplace(note.Key(),
                            GltfFile::Solid{Mirrored(vector("centre")), vector("size"), note["mass"].Float(),
                                            note["mesh"].Bool(), std::string(note["sight"].Text())});
    }
}

}

GltfFile GltfFile::Parse(std::string_view bytes) {
    // The file header takes 12 bytes and the header of the first chunk 8, so nothing shorter can
    // be valid. This also covers the read of the version at 4.
    if (bytes.size() < 20 || !bytes.starts_with("glTF") || Word(bytes, 4) != 2) Raise("this is no binary glTF 2 file");
    std::string_view chunks[2];
    size_t at = 12;
    // The chunks are told apart by their order, the JSON first and the binary data second. Without
    // a second chunk its view stays empty, and Accessor refuses whatever points into it.
    for (std::string_view& chunk : chunks) {
        if (at + 8 > bytes.size()) break;
        const uint32_t length = Word(bytes, at);
        // The test above leaves room for the chunk's header, so this subtraction cannot wrap.
        if (length > bytes.size() - at - 8) Raise("the file ends too early");
        chunk = bytes.substr(at + 8, length);
        // Chunks are padded to multiples of 4: a length of 13 moves on by 8 + 16 bytes.
        at += 8 + (size_t(length) + 3) / 4 * 4;
    }
    Reader reader(JsonDocument(std::string(chunks[0]), "glTF"), chunks[1]);
    // Meshes look up node names and materials, the skeleton is built from the nodes, and clips
    // need its bone numbers, so these calls cannot change places freely.
    reader.ReadNodes();
    reader.ReadMaterials();
    reader.ReadMeshes();
    reader.ReadSkeleton();
    reader.ReadClips();
    return std::move(reader.file);
}

GltfFile GltfFile::Read(const std::string& path) {
    GltfFile file = Parse(ReadFile(path));
    // For "hero.glb" these are "hero.clips.json" and "hero.json"; either may be missing. Clip
    // notes need the clips that Parse has just made.
    ReadClipNotes(file, std::filesystem::path(path).replace_extension(".clips.json"));
    ReadSolids(file, std::filesystem::path(path).replace_extension(".json"));
    return file;
}

}
