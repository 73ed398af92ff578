/*
 * Builds trees of objects from JSON, for a template or a scene, in two passes. The first makes the
 * objects and components, fills `m_Ids` with the id of each object and puts the JSON of each
 * component aside in `m_Bodies`. `ReadBodies` then fills in members and event calls, so a
 * reference may name an object that stands further down in the text. `Fault` notes a mistake and
 * lets reading go on, while `Fail` throws an `Error` that gives up the part being read. Nothing
 * enters a scene until both passes are done.
 */
#include "engine/scene/TreeReader.h"
#include "engine/assets/Authored.h"
#include "engine/scene/Bindings.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Scene.h"

namespace engine {
namespace {

constexpr int MostObjects = 100'000; ///< in one template or scene: templates inside templates multiply

std::string Quoted(std::string_view text) { return "'" + std::string(text) + "'"; }

/// "BoxCollider 2" is the second one of its class on the object.
std::pair<std::string_view, int> SplitNumber(std::string_view name) {
    // "BoxCollider 2" gives {"BoxCollider", 2}. A name without a number is the first one, and if
    // something other than digits follows the last space, the whole text counts as the name.
    const size_t space = name.rfind(' ');
    if (space == std::string_view::npos) return {name, 1};
    int number = 0;
    for (const char c : name.substr(space + 1)) {
        // The limit is tested before the next digit is added, so `number` stays at 10009 or below
        // and cannot overflow, however many digits follow.
        if (c < '0' || c > '9' || number > 1000) return {name, 1};
        number = number * 10 + (c - '0');
    }
    return {name.substr(0, space), number};
}

// Null for an unknown name and for a type that is no component. Abstract classes pass;
// `ReadComponents` turns them down when it would have to make one.
const Type* ComponentType(std::string_view name) {
    const Type* type = Type::Find(SplitNumber(name).first);
    return type && type->IsA(Component::StaticType()) ? type : nullptr;
}

// Two descriptions of a plain value are the same if their kind, size, sign and enumeration agree.
// Kinds from `Record` on match only as the very same description, because these fields do not tell
// them apart. Two nulls are the same, one null is not.
bool IsSame(const ValueType* a, const ValueType* b) {
    return a == b || (a && b && a->kind == b->kind && a->size == b->size && a->isSigned == b->isSigned &&
                      a->enumeration == b->enumeration && a->kind < ValueType::Kind::Record);
}

}

// --- Objects

void TreeReader::AddId(Json at, std::string id, Sceneling* object) {
    // `emplace` keeps the entry that is there, so the first object keeps a disputed id. The second
    // stays in the tree, but references do not reach it.
    if (!m_Ids.emplace(std::move(id), object).second) Fault(at, "an object with this id stands here already");
}

// The copy of the base comes first and the parts written here are laid over it. The object is
// linked and has its id before `ReadParts` runs, because "changes" looks that id up. Null is
// returned only if `from` is not in braces.
Sceneling* TreeReader::ReadObject(Json from, const std::string& id, const std::string& name, Sceneling* parent) {
    if (!from.IsObject()) {
        Fault(from, "an object in braces should stand here");
        return nullptr;
    }
    Sceneling* object = nullptr;
    if (const Json base = from["base"]) {
        const Held<Blueprint> blueprint = base.IsText() ? Assets::Load<Blueprint>(base.Text()) : nullptr;
        // The count is tested before copying, so a tree that is too large is never built: with
        // 60,000 objects read, a template of 50,000 is refused. `object` then stays null and an
        // empty one takes its place below, so that the remaining parts are still read and their
        // faults found.
        if (!blueprint)
            Fault(base, "the template cannot be loaded");
        else if (m_ObjectCount + blueprint->m_ObjectCount > MostObjects)
            Fault(base, "there are too many objects");
        else {
            object = blueprint->Copy();
            m_ObjectCount += blueprint->m_ObjectCount;
            // Both trees have the same shape, so each id of the template finds its object in the copy.
            std::unordered_map<const Sceneling*, Sceneling*> copies;
            // The lambda gets itself as `self`, since it cannot call itself by name. Walking both
            // child lists by the same index relies on the copy keeping the order of the children.
            const auto pair = [&](auto& self, const Sceneling& original, Sceneling& copy) -> void {
                copies[&original] = &copy;
                for (size_t i = 0; i < original.m_Children.size(); ++i)
                    self(self, *original.m_Children[i], *copy.m_Children[i]);
            };
            pair(pair, *blueprint->m_Root, *object);
            // The id of the object goes in front: "bulb" in the template of "lamp" becomes
            // "lamp#bulb", and "street#lamp#bulb" one template further out. Two lamps thus never
            // clash. The root of a template has no id and passes on those of its own base
            // unchanged.
            for (const auto& [inner, original] : blueprint->m_Ids)
                AddId(base, id.empty() ? inner : id + "#" + inner, copies[original]);
        }
    }
    if (!object) {
        object = Sceneling::New({});
        ++m_ObjectCount;
    }
    object->m_Name = name;
    // Without a scene the object runs nothing while it is half read.
    if (parent) object->Link(parent, nullptr);
    if (id.empty())
        m_Root = object;
    else
        AddId(from, id, object);
    ReadParts(from, *object);
    return object;
}

// Serves new objects as well as changes to copied ones: a part that is not mentioned keeps its
// value. Each part has its own `try`, so a bad one does not keep the next from being read.
void TreeReader::ReadParts(Json from, Sceneling& object) {
    std::vector<std::string_view> seen;
    for (const Json part : from) {
        const std::string_view name = part.Key();
        const Step step(*this, name);
        if (std::ranges::find(seen, name) != seen.end()) {
            Fault(part, "stands here twice");
            continue;
        }
        seen.push_back(name);
        try {
            if (name == "name")
                object.m_Name = part.Text();
            else if (name == "active")
                object.m_IsActiveSelf = part.Bool();
            else if (name == "static")
                object.m_IsStatic = part.Bool();
            else if (name == "tag") {
                // An empty text is let through and takes away a tag that came with the template.
                if (!part.Text().empty() && !Layers::IsTag(part.Text()))
                    part.Fail("there is no tag " + Quoted(part.Text()));
                object.SetTag(part.Text());
            } else if (name == "layer") {
                object.m_Layer = Layers::Find(part.Text());
                if (object.m_Layer < 0) {
                    // Set back before `Fail` throws, or the object would keep a negative layer,
                    // outside of 0..31.
                    object.m_Layer = 0;
                    part.Fail("there is no layer " + Quoted(part.Text()));
                }
            } else if (name == "position")
                ReadValue(ValueTypeOf<Vector3>(), &object.m_LocalPosition, part);
            else if (name == "rotation") {
                ReadValue(ValueTypeOf<Quaternion>(), &object.m_LocalRotation, part);
                // Numbers in a file are rounded or written by hand, and a quaternion turns without
                // distortion only at length 1.
                object.m_LocalRotation = object.m_LocalRotation.Normalized();
            } else if (name == "scale") {
                // A single number scales evenly: 2 becomes (2, 2, 2).
                if (part.IsNumber())
                    object.m_LocalScale = Vector3::One * part.Float();
                else
                    ReadValue(ValueTypeOf<Vector3>(), &object.m_LocalScale, part);
            } else if (name == "components")
                ReadComponents(part, object);
            else if (name == "children")
                ReadChildren(part, &object);
            else if (name == "changes") {
                // A change may not have a "base" itself, so "changes" inside of changes always
                // ends here. Objects further in are reached by their long id instead, such as
                // "lamp#bulb".
                if (!from["base"]) part.Fail("only what stands on a \"base\" has changes");
                // Ids inside a nested template start with that one's own.
                std::string scope;
                // The map leads from id to object, so the id is searched for backwards. For "lamp"
                // the scope is "lamp#", and the change "bulb" finds "lamp#bulb". The root of a
                // template is not in the map, and its scope stays empty.
                for (const auto& [id, other] : m_Ids)
                    if (other == &object) scope = id + "#";
                ReadChanges(part, scope);
            } else if (name != "base")
                part.Fail("an object has no such part");
        } catch (const Error& error) {
            Fault(part, error.what());
        }
    }
}

void TreeReader::ReadChildren(Json from, Sceneling* parent) {
    if (!from.IsObject()) from.Fail("objects in braces, each behind its id, should stand here");
    for (const Json child : from) {
        const std::string id(child.Key());
        const Step step(*this, id);
        // Both signs are separators: # joins the ids of nested templates, / divides an object from
        // its component in a reference.
        if (id.empty() || id.find_first_of("#/") != std::string::npos)
            Fault(child, "an id has at least one letter, and neither # nor /");
        else
            ReadObject(child, id, id, parent);
    }
}

void TreeReader::ReadChanges(Json from, const std::string& scope) {
    if (!from.IsObject()) from.Fail("objects in braces, each behind its id, should stand here");
    std::unordered_set<std::string_view> seen;
    for (const Json change : from) {
        const Step step(*this, change.Key());
        if (!seen.insert(change.Key()).second) {
            Fault(change, "stands here twice");
            continue;
        }
        // Looked up anew for each change, because `Remove` takes ids away: once "lamp" is left
        // out, a change to an object below it is a fault.
        const auto found = m_Ids.find(scope + std::string(change.Key()));
        if (found == m_Ids.end())
            Fault(change, "the template has no such object");
        else if (change.Is() == Json::Kind::Null)
            Remove(*found->second);
        else if (!change.IsObject())
            Fault(change, "an object in braces, or null to leave it out, should stand here");
        else if (const Json base = change["base"])
            Fault(base, "what it stands on cannot change");
        else
            ReadParts(change, *found->second);
    }
}

void TreeReader::Remove(Sceneling& object) {
    // Ids and bodies are dropped while the tree still stands, since `IsChildOf` follows the
    // parents. A body left behind would make `ReadBodies` write into a freed component.
    // `IsChildOf` is true for the object itself, so its own entries go too.
    std::erase_if(m_Ids, [&](const auto& entry) { return entry.second->IsChildOf(&object); });
    std::erase_if(m_Bodies, [&](const Body& body) { return body.component->m_Sceneling->IsChildOf(&object); });
    std::erase(object.Siblings(), &object);
    object.Delete();
}

// --- Components

Component* TreeReader::FindComponent(const Sceneling& object, std::string_view name) {
    // Counts components of exactly this class, in their order on the object; derived classes do
    // not count. For "BoxCollider 2" the number falls to 1 at the first and to 0 at the second,
    // which is returned.
    const Type* type = ComponentType(name);
    int number = SplitNumber(name).second;
    for (Component* component : object.m_Components)
        if (component->m_Type == type && --number == 0) return component;
    return nullptr;
}

void TreeReader::ReadComponents(Json from, Sceneling& object) {
    if (!from.IsObject()) from.Fail("components in braces, each behind its class, should stand here");
    std::unordered_set<std::string_view> seen;
    for (const Json body : from) {
        const std::string_view name = body.Key();
        const Step step(*this, name);
        const Type* type = ComponentType(name);
        if (!type) {
            Fault(body, "there is no component of this class");
            continue;
        }
        if (!seen.insert(name).second) {
            Fault(body, "stands here twice: call the second one " + Quoted(std::string(name) + " 2"));
            continue;
        }
        // A component that is there already, usually from the template, is kept and gets the new
        // values on top. Null takes it away, and a new one is made only if none is found.
        Component* component = FindComponent(object, name);
        if (body.Is() == Json::Kind::Null) {
            if (!component) {
                Fault(body, "there is nothing to leave out");
                continue;
            }
            object.Detach(*component);
            // An earlier part may have put a body aside for this component, and it must not
            // outlive it.
            std::erase_if(m_Bodies, [&](const Body& other) { return other.component == component; });
            delete component;
            continue;
        }
        if (!body.IsObject()) {
            Fault(body, "an object in braces should stand here");
            continue;
        }
        if (!component) {
            // Numbers must follow each other: "BoxCollider 3" needs a "BoxCollider 2". Otherwise
            // it would become the second one and no longer be found under its own name.
            const int number = SplitNumber(name).second;
            if (number != 1 &&
                !FindComponent(object, std::string(SplitNumber(name).first) + " " + std::to_string(number - 1))) {
                Fault(body, "the one before it is missing");
                continue;
            }
            if (type->IsAbstract()) {
                Fault(body, "only classes derived from it can be made");
                continue;
            }
            component = &object.Add(*type);
        }
        // Only put aside, as its values may refer to objects not yet read. A component can stand
        // here more than once; bodies are read in this order, so the later value wins.
        m_Bodies.push_back({component, body});
    }
}

void TreeReader::ReadBodies() {
    for (const auto& [component, members] : m_Bodies) {
        const Step step(*this, component->m_Sceneling->m_Name + "/" + component->m_Type->Name());
        // "on" is no member of the component but holds its events, which are read right after.
        ReadMembers(*component->m_Type, component->m_Type->Start(*component), members,
                    [](std::string_view name) { return name == "on"; });
        if (const Json on = members["on"]) ReadBindings(*component, on);
    }
}

// --- References

Sceneling* TreeReader::FindObject(Json at, std::string_view id) const {
    // "#" alone is the root of the template, while a scene has no such root. Only the first # is
    // cut off, so "#lamp#bulb" looks for "lamp#bulb". The result is never null, as `Fail` throws.
    if (!id.starts_with('#')) at.Fail("a reference starts with # and the id of an object");
    if (id == "#" && m_Root) return m_Root;
    const auto found = m_Ids.find(id.substr(1));
    if (found == m_Ids.end()) at.Fail("there is no object " + Quoted(id));
    return found->second;
}

void TreeReader::ReadReference(const ValueType& type, void* reference, Json from) {
    if (from.Is() == Json::Kind::Null || from.Text().empty()) {
        type.set(reference, nullptr);
        return;
    }
    const std::string_view text = from.Text();
    const size_t slash = text.find('/');
    Sceneling& object = *FindObject(from, text.substr(0, slash));
    // With an id alone, the object itself is tried first and then its components in order; the
    // first one that `set` accepts is taken. "#lamp/Light 2" names one component and tries no
    // other.
    if (slash == std::string_view::npos) {
        if (type.set(reference, &object)) return;
        for (Component* component : object.m_Components)
            if (type.set(reference, component)) return;
        const Type* wanted = type.record();
        from.Fail(Quoted(text) + " has no " + (wanted ? wanted->Name() : "component that fits"));
    }
    Component* component = FindComponent(object, text.substr(slash + 1));
    if (!component) from.Fail("there is no component " + Quoted(text));
    if (!type.set(reference, component)) from.Fail(Quoted(text) + " is of another class than is wanted here");
}

// --- Calls bound to events

void TreeReader::ReadBindings(Component& component, Json from) {
    if (!from.IsObject()) return Fault(from, "events in braces should stand here");
    for (const Json calls : from) {
        const Step step(*this, calls.Key());
        const EventField* event = component.m_Type->FindEvent(calls.Key());
        if (!event) {
            Fault(calls, "a " + component.m_Type->Name() + " has no such event");
            continue;
        }
        // What is written here replaces the earlier calls of this event and does not add to them.
        // An empty list therefore silences the event.
        for (Component* other : component.m_Sceneling->m_Components) // those of the template it stands on
            if (other->m_Type == &Bindings::StaticType()) static_cast<Bindings*>(other)->Remove(component, *event);
        if (!calls.IsList()) {
            ReadBinding(component, *event, calls);
            continue;
        }
        for (const Json call : calls) ReadBinding(component, *event, call);
    }
}

void TreeReader::ReadBinding(Component& component, const EventField& event, Json from) {
    try {
        const Json call = from.IsText() ? from : from["call"];
        if (!call) from.Fail("\"call\" must name an operation");
        for (const Json part : from)
            if (part.Key() != "call" && part.Key() != "argument")
                part.Fail("only \"call\" and \"argument\" stand here");
        const std::string_view text = call.Text();
        // In "#lamp/Light.TurnOn" the slash is at 5 and the dot at 11, which gives "#lamp",
        // "Light" and "TurnOn". The last dot counts because an id may contain dots. Without a
        // slash, `npos` is greater than any dot, and the operation is looked for on the object
        // itself.
        const size_t dot = text.rfind('.'), slash = text.find('/');
        if (dot == std::string_view::npos)
            call.Fail("an operation is called by \"#id/Component.Operation\" or \"#id.Operation\"");

        Bindings::Binding binding;
        binding.m_Source = &component;
        Sceneling* const object = FindObject(call, text.substr(0, std::min(dot, slash)));
        Object* target = object;
        if (slash < dot && !(target = FindComponent(*object, text.substr(slash + 1, dot - slash - 1))))
            call.Fail("there is no component " + Quoted(text.substr(0, dot)));
        binding.m_Target = target;
        binding.m_Call.event = &event;
        const Operation* const operation = binding.m_Call.operation =
            target->DescribedType().FindOperation(text.substr(dot + 1));
        if (!operation)
            call.Fail("a " + target->DescribedType().Name() + " has no operation " + Quoted(text.substr(dot + 1)));

        // A written argument is made once and stored with the call. Without one, the operation
        // must take no argument or the same type that the event carries.
        if (const Json argument = from.IsObject() ? from["argument"] : Json()) {
            if (!operation->argument) argument.Fail("the operation takes no argument");
            binding.m_Call.argument = operation->argument->make();
            ReadValue(*operation->argument, binding.m_Call.argument.get(), argument);
            if (operation->argument->kind == ValueType::Kind::Reference)
                binding.m_Argument = operation->argument->get(binding.m_Call.argument.get());
        } else if (operation->argument && !IsSame(operation->argument, event.argument)) {
            from.Fail("the operation needs an argument: " + operation->argument->name);
        }

        // Reached only when the call has passed its checks, so a faulty one leaves nothing behind.
        // The calls of all components of the object share one `Bindings`, made at the first of
        // them.
        Component* place = FindComponent(*component.m_Sceneling, "Bindings");
        if (!place) place = &component.m_Sceneling->Add(Bindings::StaticType());
        static_cast<Bindings*>(place)->Add(std::move(binding));
    } catch (const Error& error) {
        Fault(from, error.what());
    }
}

// --- Files

void TreeReader::ReadBlueprint(Json root, const std::string& name, Blueprint& blueprint) {
    blueprint.m_Root = ReadObject(root, "", name, nullptr);
    if (!blueprint.m_Root) return;
    ReadBodies();
    // Handed over last, because `ReadBodies` still finds its references through `m_Ids`.
    blueprint.m_Ids = std::move(m_Ids);
    blueprint.m_ObjectCount = m_ObjectCount;
}

void TreeReader::ReadScene(Json root, Scene& scene) {
    for (const Json part : root)
        if (part.Key() != "objects") Fault(part, "a scene has no such part");
    // A temporary parent lets the objects be read like any children, outside of the scene. They
    // enter it only after `ReadBodies` has filled them.
    Sceneling* const holder = Sceneling::New("");
    if (const Json objects = root["objects"]) ReadChildren(objects, holder);
    ReadBodies();
    Blueprint::Forget(*holder); // nobody makes the same street again
    // The list is emptied first, so that deleting the holder frees the holder alone and not the
    // objects that now belong to the scene.
    for (Sceneling* object : std::exchange(holder->m_Children, {})) {
        object->m_Parent = nullptr;
        object->Enter(nullptr, &scene);
    }
    holder->Delete();
}

void TreeReader::Clear(Scene& scene) {
    // The loop walks a list of its own, and the scene holds no pointer to a root that is already
    // freed.
    for (Sceneling* object : std::exchange(scene.m_Roots, {})) object->Delete();
}

void TreeReader::NeedAssets(Json root) {
    // Goes through the text without making objects. A change that is null, which leaves an object
    // out, needs nothing and ends here.
    if (!root.IsObject()) return;
    if (const Json base = root["base"]; base.IsText()) AssetLoader::Need(base.Text(), Blueprint::StaticType());
    for (const Json component : root["components"])
        if (const Type* type = ComponentType(component.Key()); type && component.IsObject())
            engine::NeedAssets(*type, component);
    for (const char* part : {"objects", "children", "changes"})
        for (const Json object : root[part]) NeedAssets(object);
}

}
