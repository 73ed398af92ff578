/*
 * Builds a dressed character by binding separately authored skinned models to one skeleton through
 * bone names. CombineMesh instantiates a model, rebuilds its skins under the skeleton with bones
 * taken from a name cache, and discards the instance. The middle builder uses that for head and
 * body under a common root, then sets the height. The dressed builder runs this first, paints
 * tattoos into the body's materials, and then hangs garments, which hide body parts and borrow
 * their skin material. That order matters, because a garment picks up tattoos through the material
 * it borrows.
 */
#include "world/clothes/baking/WrestlerBuilder.h"
#include "engine/core/Log.h"

#include "engine/assets/Assets.h"
#include "engine/core/Describe.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/scene/Blueprint.h"
#include "foundation/app/Tags.h"
#include "world/clothes/baking/TextureCombiner.h"

namespace App {

using engine::Held, engine::List, engine::Ref, engine::SkinnedRenderer;

namespace {

// Destroy recognises earlier builds by this name, so the root that Build creates has to carry it
// too.
constexpr const char* BuildRootName = "RootItems";
constexpr int BuiltMeshLayer = 11;
constexpr float SkeletonHalfHeight = 0.9f; ///< metres

List<Ref<SkinnedRenderer>> SkinsBelow(const engine::Sceneling& object) {
    List<Ref<SkinnedRenderer>> skins;
    object.FindAllInChildren(skins, true);
    return skins;
}

// An empty address, or one without an asset, gives an empty handle instead of a load. Callers test
// for it: CombineMesh gives up, while TintModel logs and goes on without a mask.
template <class T>
Held<T> LoadIfPresent(const std::string& address) {
    return !address.empty() && engine::Assets::Exists(address) ? engine::Assets::Load<T>(address) : Held<T>();
}

// FindBodyParts looks these names up inside the body model, so they have to match its nodes. Types
// that share a name meet on one part: both torso tattoos and the arm tattoo reach ch_torso. Head,
// hair and face types get the empty default, because FindBodyParts answers those from the head
// model.
std::vector<const char*> BodyPartNames(CustomizationItemTypes type) {
    switch (type) {
        using enum CustomizationItemTypes;
    case Elbow: return {"ch_elbow"};
    case Foot: return {"ch_foot", "ch_shin"};
    case Arms: return {"ch_arm"};
    case Torso:
    case TatooTorsoFront:
    case TattoTorsoBack: return {"ch_torso"};
    case Knees: return {"ch_knee"};
    case Shorts: return {"ch_pelvis"};
    case KShorts: return {"ch_pelvis", "ch_knee"};
    case Trousers: return {"ch_pelvis", "ch_shin", "ch_knee"};
    case TattoArm: return {"ch_torso", "ch_elbow"};
    default: return {};
    }
}

/// Where a garment shows skin, it takes the material of the body part that it replaces, tattoos included.
void TakeSkinMaterial(const engine::Sceneling& model, const engine::Sceneling& bodyPart) {
    // The last skin found below the part supplies the material for each matching slot. A slot
    // counts as skin by "Zero_skin" in its material's name, so renaming such a material would
    // leave it with its own look.
    const auto sources = SkinsBelow(bodyPart);
    if (sources.IsEmpty()) return;
    for (const auto& skin : SkinsBelow(model))
        for (int index = 0; index < skin->Materials().Count(); ++index)
            if (skin->SharedMaterial(index)->Name().find("Zero_skin") != std::string::npos)
                skin->SetMaterial(sources.Last()->SharedMaterial(), index);
}

void TintModel(const engine::Sceneling& model, engine::Color color, const BaseItem& item) {
    // White means no tint, so the mask is not even looked up.
    if (color == engine::Color::White) return;
    const auto mask = LoadIfPresent<engine::Texture>(item.MaskTexture);
    if (!mask)
        engine::Log::Error("Texture {0} is not loaded, applies empty texture! Item: {1}", item.MaskTexture,
                           item.Name());
    const auto tinted = engine::Shader::Find("Custom/BumpSpecRimMaskColor");
    for (const auto& skin : SkinsBelow(model))
        for (const auto& material : skin->Materials()) {
            // Materials with another shader keep their colour, even on the same skin.
            if (material->Shader() != tinted) continue;
            material->SetMainColor(color);
            material->Values().SetTexture("_MaskTex", mask);
        }
}

}

// --- One skeleton for many models

void WrestlerBuilder::CacheBones(const Object& bone) {
    // Returning here drops the whole subtree: bones below an inactive node or a weapon holder are
    // not cached either.
    if (!bone->IsActiveSelf() || bone->Tag() == Tags::SkeletonWeaponHolder) return;
    // emplace keeps the first bone of a name. A later namesake is logged and left out, but its
    // children are still visited.
    if (!_cacheBones.emplace(bone->Name(), bone).second)
        engine::Log::Error("Transform with name {0} has duplicate at dictionary", bone->Name());
    for (const Object& child : bone->Children()) CacheBones(child);
}

WrestlerBuilder::Object WrestlerBuilder::FindBone(const std::string& name) {
    if (_cacheBones.empty()) CacheBones(_skeleton);
    const auto found = _cacheBones.find(name);
    return found == _cacheBones.end() ? Object() : found->second;
}

WrestlerBuilder::Object WrestlerBuilder::CombineMesh(const std::string& modelPath, const CustomizationItem* item) {
    const auto blueprint = LoadIfPresent<engine::Blueprint>(modelPath);
    if (!blueprint) {
        engine::Log::Error("MeshUtil.CombineMesh:{0} is not found.", modelPath);
        return {};
    }
    if (_cacheBones.empty()) CacheBones(_skeleton); // before meshes hang among the bones
    const Object source = blueprint->InstantiateForDisplay();
    const Object model = engine::Sceneling::Create(modelPath, _skeleton);
    for (const auto& original : SkinsBelow(*source)) {
        const auto skin = ProcessSkinnedMeshRenderer(model, *original);
        // Takes the smaller count, so neither list is read past its end: five stored weights on a
        // mesh with three shapes set shapes 0 to 2. Without an item no weight is set.
        const int shapes =
            item ? std::min(item->blendShapeWeight.Count(), int(skin->SharedMesh()->blendShapes.size())) : 0;
        for (int shape = 0; shape < shapes; ++shape) skin->SetBlendShapeWeight(shape, item->blendShapeWeight[shape]);
    }
    source->SetActive(false);
    source->Destroy();
    return model;
}

Ref<SkinnedRenderer> WrestlerBuilder::ProcessSkinnedMeshRenderer(const Object& parent, const SkinnedRenderer& source) {
    const Object object = engine::Sceneling::Create(source.Sceneling()->Name(), parent);
    object->SetLayer(BuiltMeshLayer);
    const auto skin = object->AddComponent<SkinnedRenderer>();
    skin->SetMesh(source.SharedMesh());
    List<Held<engine::Material>> materials;
    // Copies, because tinting and tattoo painting write into these materials and must not change
    // those of the source model.
    for (const auto& material : source.Materials()) materials.Add(material->Copy());
    skin->SetMaterials(std::move(materials));

    // An unnamed or unknown root bone falls back to the skeleton itself.
    const Object root = source.RootBone() ? FindBone(source.RootBone()->Name()) : Object();
    skin->SetRootBone(root ? root : _skeleton);
    std::vector<Object> bones;
    // Skin weights refer to bones by index, so the order of the mesh's names must be kept. A name
    // that is not found still takes its place, as an empty entry.
    for (const std::string& name : source.SharedMesh()->boneNames) bones.push_back(FindBone(name));
    skin->SetBones(std::move(bones));
    return skin;
}

void WrestlerBuilder::ChangeCharactereHeight(float ratio) {
    const Object legs[] = {FindBone("C_RightUpLeg"), FindBone("C_LeftUpLeg")},
                 arms[] = {FindBone("C_RightArm"), FindBone("C_LeftArm")};
    const Object joints = FindBone("C_Joints");
    if (!legs[0] || !legs[1] || !arms[0] || !arms[1] || !joints)
        return engine::Log::Error("{0} lacks a bone that its height depends on.", _skeleton->Name());
    // Moves the joints by the change from the present leg scale, so repeated calls do not add up,
    // and it has to run before the legs are rescaled. Going from 1 to 1.1 lifts them by 0.1 * 0.9
    // = 0.09 metres; going on from 1.1 to 0.9 lowers them by 0.18.
    joints->SetLocalPosition(joints->LocalPosition() +
                             engine::Vector3::Up * ((ratio - legs[0]->LocalScale().y) * SkeletonHalfHeight));
    for (const Object& leg : legs) leg->SetLocalScale({1, ratio, 1});
    for (const Object& arm : arms) arm->SetLocalScale({ratio, 1, ratio});
}

// --- Head and body

void CustomWrestlerBuilder::Destroy() {
    for (const Object& child : _skeleton->Children()) {
        // Searching by name instead of using _root also catches a root that another builder left
        // on this skeleton. One that is already switched off is passed over.
        if (child->Name() != BuildRootName || !child->IsActiveSelf()) continue;
        child->SetActive(false);
        child->Destroy();
    }
    // Emptied so that FindBodyParts cannot hand out parts of the build that was just removed.
    _root = _casheHead = _casheBody = {};
}

WrestlerBuilder::Object CustomWrestlerBuilder::AddModel(const std::string& modelPath, const CustomizationItem& item) {
    const Object model = modelPath.empty() ? Object() : CombineMesh(modelPath, &item);
    // CombineMesh hangs the model directly below the skeleton; under _root it goes away with the
    // rest of the build in Destroy.
    if (model) model->SetParent(_root, false);
    return model;
}

void CustomWrestlerBuilder::Build(const CustomInfo& info) {
    Destroy();
    // Created before the first early return, so the dressed builder has a root for its garments
    // even when head or body is missing.
    _root = engine::Sceneling::Create(BuildRootName, _skeleton);
    const std::string race = engine::EnumText(info.RaceType), type = engine::EnumText(info.BodyType);
    const CustomizationItem* head = _assetsManager.FindHead(info.HeadId);
    if (!head) return engine::Log::Error("BuildWrestler: Head item is not found. race:{0}, type:{1}", race, type);
    _casheHead = AddModel(head->Widget3D, *head);
    if (!_casheHead) return;
    _assetsManager.FindItem(info.HeadId)->SetMeshSceneling(_casheHead); // or wardrobes would see it as hidden

    // The race comes from the head that was found, not from info.RaceType, so head and body match.
    // This is why the head is resolved first.
    const CustomizationItem* body = _assetsManager.FindBody(head->raceType, info.BodyType);
    if (!body) return engine::Log::Warning("inBodyParts: Body item is not found. race:{0}, type:{1}", race, type);
    _casheBody = AddModel(body->Widget3D, *body);
    if (_casheBody)
        ChangeCharactereHeight(info.StatureType == StatureType::Small  ? 0.9f
                               : info.StatureType == StatureType::Tall ? 1.1f
                                                                       : 1);
}

// --- Tattoos and garments

void CustomDressedWrestlerBuilder::Build(const CustomInfo& info) {
    CustomWrestlerBuilder::Build(info);
    // Has to precede the garments: BuildMeshItem gives them the body part's material, which by
    // then carries the tattoos.
    PaintTextureItems(info);
    for (const CustomInfo::DataItem& chosen : info.ListItems()) {
        const auto item = dynamic_cast<CustomizationItem*>(chosen.CustomItem.Get());
        if (item && item->IsItemVisible(info.HeadDressType, info.PantsType))
            BuildMeshItem(*item, chosen.HilightColor, info.BodyType);
    }
    (void)engine::Assets::FreeUnused();
}

List<WrestlerBuilder::Object> CustomDressedWrestlerBuilder::FindBodyParts(CustomizationItemTypes type) const {
    using enum CustomizationItemTypes;
    List<Object> parts;
    for (const char* name : BodyPartNames(type))
        if (const Object part = _casheBody ? _casheBody->FindDeep(name) : Object()) parts.Add(part);
    if (!_casheHead) return parts;
    // A head or mask item concerns the whole head model. Hair, beard and face tattoos get just its
    // first active skin named ch_head, or nothing if there is none.
    if (type == Head || type == Mask) return {_casheHead};
    if (type == Haircut || type == TatooHead || type == TattoFace || type == Beard)
        for (const auto& skin : SkinsBelow(*_casheHead))
            if (skin->Sceneling()->IsActiveSelf() && skin->Sceneling()->Name().find("ch_head") != std::string::npos)
                return {skin->Sceneling()};
    return parts;
}

void CustomDressedWrestlerBuilder::PaintTextureItems(const CustomInfo& info) const {
    List<const TextureItem*> tattoos;
    for (const CustomInfo::DataItem& chosen : info.ListItems())
        if (const auto tattoo = dynamic_cast<const TextureItem*>(chosen.CustomItem.Get())) tattoos.Add(tattoo);
    // Lower zOrder comes first in the layers. Equal values keep the order in which the items are
    // listed, hence the stable sort.
    std::ranges::stable_sort(tattoos, {}, &TextureItem::zOrder);

    std::map<engine::Sceneling*, List<MulTexProperty>> layersByPart; // one read-back for each part
    // Tattoos are visited in sorted order, so each part's layers stay sorted as well. An arm
    // tattoo is added twice, to ch_torso and to ch_elbow.
    for (const TextureItem* tattoo : tattoos)
        for (const Object& part : FindBodyParts(tattoo->GetCustomType()))
            layersByPart[&*part].Add({.name = tattoo->Name(),
                                      .tex = LoadIfPresent<engine::Texture>(tattoo->diftexture),
                                      .bump = LoadIfPresent<engine::Texture>(tattoo->specular)});
    for (const auto& [part, layers] : layersByPart)
        if (const auto renderer = part->FindComponent<engine::Renderer>())
            TextureCombiner::Apply(*renderer->SharedMaterial(), layers);
}

void CustomDressedWrestlerBuilder::BuildMeshItem(CustomizationItem& item, engine::Color highlight, BodyTypes body) {
    const Object model = AddModel(item.GetItemPath(body), item);
    if (!model) return;
    for (const Object& part : FindBodyParts(item.GetCustomType())) {
        // The garment replaces what lies below it unless the item asks to keep the body visible.
        // The part's material is borrowed in either case.
        part->SetActive(item.noHideBody);
        TakeSkinMaterial(*model, *part);
    }
    TintModel(*model, highlight, item);
    item.SetMeshSceneling(model);
}

}
