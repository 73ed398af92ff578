/*
 * Turns the object tree below a traffic manager into template text that describes the road graph.
 * Construction does all the work in two passes: the first gives each object an id built from its
 * place in the tree, the second writes the objects depth first and looks those ids up for the
 * links between routes, segments and connectors. The passes can't be merged, because a link may
 * point to an object that is written later. Helpers return an empty string for a member that is to
 * be left out, and the joining step skips it.
 */
#include "engine/core/Text.h"
#include "engine/physics/Collider.h"
#include "world/population/roads/RoadGenerator.h"
#include "world/vehicles/traffic/RoadGraph.h"
#include "world/vehicles/traffic/TrafficManager.h"

namespace App {

using engine::Ref;
using engine::Sceneling;

namespace {

/// Writes a road tree in the syntax of templates, one object a line.
class GraphWriter {
public:
    explicit GraphWriter(const Ref<Sceneling>& root) {
        AssignIds(root);
        WriteObject(root, 0);
    }
    // Moves the text out, so call it once per writer.
    std::string Take() { return std::move(m_Text) + "\n"; }

private:
    using Members = engine::List<std::string>;

    static std::string Number(float value) {
        // Rounds to thousandths, so 1.23456 becomes 1.235. A tiny negative such as -0.0004 rounds
        // to -0, which compares equal to 0 and is replaced by plain 0; otherwise the sign could
        // show up in the text and Scalar would not see a default.
        const float rounded = std::round(value * 1000) / 1000;
        return engine::FormatFixed("{0:0.###}", rounded == 0 ? 0.0f : rounded);
    }
    static std::string Triple(engine::Vector3 v) {
        return "[" + Number(v.x) + ", " + Number(v.y) + ", " + Number(v.z) + "]";
    }
    static std::string Quoted(std::string_view text) { return '"' + std::string(text) + '"'; }
    static std::string Member(std::string_view key, const std::string& value) { return Quoted(key) + ": " + value; }
    static std::string Joined(const Members& members) {
        std::string text;
        // The comma depends on the text so far, not on the index, so a left-out first member
        // leaves no stray separator.
        for (const std::string& member : members)
            if (!member.empty()) text += (text.empty() ? "" : ", ") + member;
        return text;
    }
    static std::string Object(std::string_view key, const Members& members) {
        return Member(key, "{" + Joined(members) + "}");
    }
    /// These three leave a member out that has its default value.
    static std::string Scalar(std::string_view key, float value) {
        // Compares the formatted text, so a value that rounds to zero, such as 0.0004, is left out
        // too.
        return Number(value) == "0" ? "" : Member(key, Number(value));
    }
    std::string Link(std::string_view key, const Ref<engine::Component>& target) const {
        // Points to the object that carries the component. That object must lie in the written
        // tree, as only those have ids.
        return target ? Member(key, Quoted("#" + m_Ids.Get(target->Sceneling()))) : "";
    }
    std::string Links(std::string_view key, const engine::List<Ref<TrafficRoute>>& routes) const {
        Members ids;
        for (const auto& route : routes) ids.Add(Quoted("#" + m_Ids.Get(route->Sceneling())));
        return ids.IsEmpty() ? "" : Member(key, "[" + Joined(ids) + "]");
    }

    /// Names repeat, so an id is the way to the object: "o_1_4" is the fifth child of the second.
    void AssignIds(const Ref<Sceneling>& object, const std::string& id = "o") {
        m_Ids.Add(object, id);
        // The id follows the order of the children, so moving a child among its siblings changes
        // its id and those below it.
        for (int i = 0; i < object->ChildCount(); ++i) AssignIds(object->Child(i), id + "_" + std::to_string(i));
    }

    Members Components(const Sceneling& object) const {
        Members out;
        if (object.FindComponent<TrafficManager>()) out.Add(Object("TrafficManager", {}));
        if (object.FindComponent<RoadsContainer>()) out.Add(Object("RoadsContainer", {}));
        if (object.FindComponent<Crossroads>()) out.Add(Object("Crossroads", {}));
        if (const auto road = object.FindComponent<Road>())
            out.Add(Object("Road", {Link("firstRoadSegment", road->firstRoadSegment),
                                    Link("lastRoadSegment", road->lastRoadSegment), Links("routes", road->routes)}));
        // The speed limit and end point are written even when zero; only links that are not set
        // and zero tangents drop out.
        if (const auto segment = object.FindComponent<RoadSegment>())
            out.Add(Object("RoadSegment",
                           {Link("road", segment->road), Member("maxSpeed", Number(segment->maxSpeed)),
                            Link("previousSegment", segment->previousSegment),
                            Link("nextSegment", segment->nextSegment), Member("endPoint", Triple(segment->endPoint)),
                            Scalar("beginTangent", segment->beginTangent), Scalar("endTangent", segment->endTangent)}));
        if (const auto route = object.FindComponent<TrafficRoute>())
            out.Add(
                Object("TrafficRoute",
                       {Link("road", route->road), route->IsOpposite() ? Member("polarity", Quoted("Opposite")) : "",
                        Scalar("offset", route->offset), route->sharpCurved ? Member("sharpCurved", "true") : "",
                        Link("beginConnector", route->beginConnector), Link("endConnector", route->endConnector),
                        Links("mustBeEmptyRoutes", route->mustBeEmptyRoutes),
                        Links("noWaiterRoutes", route->noWaiterRoutes)}));
        if (const auto connector = object.FindComponent<RouteConnector>())
            out.Add(Object("RouteConnector", {Link("motherRoute", connector->motherRoute),
                                              Links("childRoutes", connector->childRoutes)}));
        if (const auto box = object.FindComponent<engine::BoxCollider>())
            out.Add(Object("BoxCollider", {Member("m_IsTrigger", "true"), Member("m_Center", Triple(box->Center())),
                                           Member("m_Size", Triple(box->Size()))}));
        return out;
    }

    void WriteObject(const Ref<Sceneling>& object, int depth) {
        Members members{Member("name", Quoted(object->Name()))};
        // Only segments get a rotation; other objects are written without theirs.
        if (object->FindComponent<RoadSegment>())
            members.AddRange(Members{Member("tag", Quoted("RoadSegment")), Member("layer", Quoted("TrafficNode")),
                                     Member("rotation", Triple(object->LocalEulerAngles()))});
        if (object->LocalPosition() != engine::Vector3::Zero)
            members.Add(Member("position", Triple(object->LocalPosition())));
        members.Add(Object("components", Components(*object)));
        m_Text += "{" + Joined(members);
        // An object without children stays on one line. Each child, the last one included, is
        // followed by a comma, so whatever reads the text must accept a trailing one.
        if (object->ChildCount() > 0) {
            m_Text += ", \"children\": {\n";
            for (const auto& child : object->Children()) {
                m_Text += std::string(2 * (depth + 1), ' ') + Quoted(m_Ids.Get(child)) + ": ";
                WriteObject(child, depth + 1);
                m_Text += ",\n";
            }
            m_Text += std::string(2 * depth, ' ') + "}";
        }
        m_Text += "}";
    }

    engine::Map<Ref<Sceneling>, std::string> m_Ids;
    std::string m_Text;
};

}

std::string WriteRoadGraph(const Ref<TrafficManager>& manager) { return GraphWriter(manager->Sceneling()).Take(); }

}
