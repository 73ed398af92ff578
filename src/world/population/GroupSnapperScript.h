#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"

namespace App {

/// One member's local pose in one snap.
struct SnapItem {
    ENGINE_RECORD(SnapItem)
    int index = 0;
    engine::Vector3 position;
    engine::Quaternion rotation;
};

/// The id that ties a member of a group to its saved poses.
struct SnapId {
    ENGINE_RECORD(SnapId)
    /// Computed at the first call and kept.
    int GetTidHash() const;

    std::string tid;

private:
    mutable bool tidHashLoaded = false;
    mutable int tidHash = 0;
};

struct SnappedObject : SnapId {
    ENGINE_RECORD(SnappedObject)
    engine::Ref<engine::Sceneling> sceneling;
};

/// All saved poses of one member.
struct SnapGroup : SnapId {
    ENGINE_RECORD(SnapGroup)
    bool TryGetByIndex(int snapIndex, SnapItem& snap, int& arrayIndex) const;
    bool TryGetByIndex(int snapIndex, SnapItem& snap) const;
    /// Replaces the pose with the same index.
    void SaveSnap(const SnapItem& snap);

    engine::List<SnapItem> snaps;
};

class SnapDataform final : public engine::Asset {
    ENGINE_TYPE(SnapDataform)
public:
    bool TryGetBySnappedObject(const SnappedObject& snappedObject, SnapGroup*& group);
    void SaveSnap(const SnapItem& snapItem, const SnappedObject& snappedObject);

    engine::List<std::string> snapNames{""}; ///< the name at position i is snap i
    engine::List<SnapGroup> groups;
};

/// Saves the local poses of some objects under a number, and puts them all back by number or name.
class GroupSnapperScript final : public engine::Component {
    ENGINE_TYPE(GroupSnapperScript)
public:
    void ApplySnap(std::string_view snapName, bool registerUndo);
    void ApplySnap(int snapIndex, bool registerUndo);
    void SnapToIndex(int index);

    engine::Held<SnapDataform> snapData;
    engine::List<SnappedObject> snappedObjects{SnappedObject()};

private:
    void ApplyNamedSnap(std::string snapName) { ApplySnap(snapName, false); }
};

}
