/*
 * Stores the local poses of a set of objects under a number and puts the objects back into them.
 * SnapToIndex writes each member's pose into the SnapGroup with the member's tid, and ApplySnap
 * reads it from there. Both meet in SnapDataform, where groups are found by the hash of the tid
 * and poses by their index.
 */
#include "world/population/GroupSnapperScript.h"
#include "engine/core/Log.h"

ENGINE_DESCRIBE(App::SnapItem) {
    ENGINE_FIELD(index);
    ENGINE_FIELD(position);
    ENGINE_FIELD(rotation);
}
ENGINE_DESCRIBE(App::SnapId) { ENGINE_FIELD(tid); }
ENGINE_DESCRIBE(App::SnappedObject) { ENGINE_FIELD(sceneling); }
ENGINE_DESCRIBE(App::SnapGroup) { ENGINE_FIELD(snaps); }
ENGINE_DESCRIBE(App::SnapDataform) {
    ENGINE_FIELD(snapNames);
    ENGINE_FIELD(groups);
}
ENGINE_DESCRIBE(App::GroupSnapperScript) {
    ENGINE_FIELD(snapData);
    ENGINE_FIELD(snappedObjects);
    // Goes through the wrapper, since ApplySnap itself is overloaded and takes a second argument.
    type.Operation("ApplySnap", &GroupSnapperScript::ApplyNamedSnap);
    type.Operation("SnapToIndex", &GroupSnapperScript::SnapToIndex);
}

namespace App {

int SnapId::GetTidHash() const {
    // The flag is set in the same step that tests it. A tid changed after the first call would
    // keep its old hash, so set it before anything looks the object up.
    if (!std::exchange(tidHashLoaded, true)) tidHash = int(std::hash<std::string>{}(tid));
    return tidHash;
}

bool SnapGroup::TryGetByIndex(int snapIndex, SnapItem& snap, int& arrayIndex) const {
    const SnapItem* found = snaps.Find([&](const SnapItem& item) { return item.index == snapIndex; });
    // On a miss the rotation is all zeros, which is no valid rotation, and arrayIndex is 0 as for
    // a hit in first place. Only the return value tells them apart.
    snap = found ? *found : SnapItem{0, {}, {0, 0, 0, 0}};
    arrayIndex = found ? int(found - &snaps.First()) : 0;
    return found;
}

bool SnapGroup::TryGetByIndex(int snapIndex, SnapItem& snap) const {
    int arrayIndex = 0;
    return TryGetByIndex(snapIndex, snap, arrayIndex);
}

void SnapGroup::SaveSnap(const SnapItem& snap) {
    if (SnapItem* old = snaps.Find([&](const SnapItem& item) { return item.index == snap.index; }))
        *old = snap;
    else
        snaps.Add(snap);
}

bool SnapDataform::TryGetBySnappedObject(const SnappedObject& snappedObject, SnapGroup*& group) {
    group = groups.Find([&](const SnapGroup& each) { return each.GetTidHash() == snappedObject.GetTidHash(); });
    return group;
}

void SnapDataform::SaveSnap(const SnapItem& snapItem, const SnappedObject& snappedObject) {
    SnapGroup* group = nullptr;
    if (!TryGetBySnappedObject(snappedObject, group)) {
        group = &groups.Add({});
        // Must be set before the group is next searched for, as that search fixes its hash.
        group->tid = snappedObject.tid;
    }
    group->SaveSnap(snapItem);
}

void GroupSnapperScript::ApplySnap(std::string_view snapName, bool registerUndo) {
    const int index = snapData->snapNames.IndexOf(std::string(snapName));
    if (index < 0)
        engine::Log::Error("Snap '{0}' was not found.", snapName);
    else
        ApplySnap(index, registerUndo);
}

void GroupSnapperScript::ApplySnap(int snapIndex, bool) {
    for (const SnappedObject& member : snappedObjects) {
        SnapGroup* group = nullptr;
        SnapItem snap;
        // A member without a saved pose for this number stays where it is while the others move.
        if (!member.sceneling || !snapData->TryGetBySnappedObject(member, group) ||
            !group->TryGetByIndex(snapIndex, snap))
            continue;
        member.sceneling->SetLocalPosition(snap.position);
        member.sceneling->SetLocalRotation(snap.rotation);
    }
}

// Leaves snapNames alone: a new number can be applied by name only once that list has an entry at
// its position.
void GroupSnapperScript::SnapToIndex(int index) {
    for (const SnappedObject& member : snappedObjects)
        if (member.sceneling)
            snapData->SaveSnap({index, member.sceneling->LocalPosition(), member.sceneling->LocalRotation()}, member);
}

}
