#pragma once
#include "engine/core/Records.h"
#include "engine/scene/Blueprint.h"

namespace engine {

/// Builds object trees from content; templates and scenes share one syntax. All objects and components are created
/// before members are read, so references may point anywhere in the file.
class TreeReader final : public RecordReader {
public:
    TreeReader() : RecordReader(RecordForm::Authored) {}

    /// The tree of a template file; `blueprint` takes its objects and ids.
    void ReadBlueprint(Json root, const std::string& name, Blueprint& blueprint);
    /// Puts the objects of a scene file into the scene.
    void ReadScene(Json root, Scene& scene);
    static void Clear(Scene& scene);
    /// For loaders, on their thread: asks for what the file needs.
    static void NeedAssets(Json root);

private:
    struct Body { ///< of a component, to be read when everything exists
        Component* component;
        Json members;
    };

    /// The root of a file has no id.
    Sceneling* ReadObject(Json from, const std::string& id, const std::string& name, Sceneling* parent);
    void ReadParts(Json from, Sceneling& object);
    void ReadComponents(Json from, Sceneling& object);
    void ReadChildren(Json from, Sceneling* parent);
    void ReadChanges(Json from, const std::string& scope);
    void AddId(Json at, std::string id, Sceneling* object);
    void Remove(Sceneling& object);
    void ReadBodies();
    void ReadBindings(Component& component, Json from);
    void ReadBinding(Component& component, const EventField& event, Json from);

    Sceneling* FindObject(Json at, std::string_view id) const;
    static Component* FindComponent(const Sceneling& object, std::string_view name);
    void ReadReference(const ValueType& type, void* reference, Json from) override;

    Blueprint::Ids m_Ids;
    std::vector<Body> m_Bodies;
    Sceneling* m_Root = nullptr; ///< what "#" means; null in scenes
    int m_ObjectCount = 0;
};

}
