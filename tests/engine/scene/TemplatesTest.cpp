/*
 * Writes blueprint and scene files as JSON, loads them and checks the objects that come out or the
 * faults that are reported. Bulb offers events and Panel offers fields and operations, so the
 * files can link one to the other by object id. The fixture writes a lamp template that most tests
 * build on: instantiated directly, used as a base, nested in a street, requested asynchronously
 * and placed in a scene. Faults are looked for in m_Log, except in the last test, where the
 * content check writes them to a stream.
 */
#include "engine/assets/Authored.h"
#include "engine/assets/ContentFixture.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"

using namespace engine;

namespace {

class Bulb final : public Component {
    ENGINE_TYPE(Bulb)
public:
    Event<int> m_Broken;
    Event<> m_Changed;
    int m_Watts = 40;
};

class Panel final : public Component {
    ENGINE_TYPE(Panel)
public:
    void OnObjectCreated() override { s_Created += Sceneling()->Name() + " "; }
    void Open(int page) { m_Page = page; }
    void Show(const Ref<engine::Sceneling>& object) { m_Shown = object; }

    // Static, so it shows which panels were created even when a test holds no reference to them.
    // The fixture empties it before each test.
    static inline std::string s_Created;
    Ref<Bulb> m_Bulb;
    List<Ref<engine::Sceneling>> m_Objects;
    std::string m_Title = "none";
    int m_Page = 0;
    Ref<engine::Sceneling> m_Shown;
};

class Templates : public ContentTest {
protected:
    Templates() {
        Panel::s_Created.clear();
        // In references, "#" is the root of the template and "#bulb" the object with that id;
        // "/Panel" picks a component and ".Open" an operation. "Bulb 2" is the second Bulb on the
        // same object. Broken passes on its own argument, while the calls bound to Changed bring
        // theirs along, as that event has none.
        Write("lamp.blueprint.json", R"({
            "static": true,
            "components": {
                "Panel": {"m_Bulb": "#bulb", "m_Objects": ["#", "#bulb", null]},
            },
            "children": {
                "bulb": {
                    "name": "The bulb", "position": [0, 3, 0], "layer": "UI",
                    "components": {
                        "Bulb": {"on": {
                            "Broken": "#/Panel.Open",
                            "Changed": [{"call": "#/Panel.Open", "argument": 7}, {"call": "#/Panel.Show", "argument": "#bulb"}, {"call": "#.SetActive", "argument": false}],
                        }},
                        "Bulb 2": {"m_Watts": 5},
                    },
                },
                "pole": {},
            },
        })");
    }
    Ref<Sceneling> Make(const std::string& file) {
        const auto blueprint = Assets::Load<Blueprint>("Assets/" + file + ".blueprint.json");
        // Null when the template could not be loaded, which the error cases below rely on.
        return blueprint ? blueprint->Instantiate() : nullptr;
    }
};

}

ENGINE_DESCRIBE(Bulb) {
    ENGINE_FIELD(m_Watts);
    // The name given here is the one content uses under "on", without the prefix of the member.
    type.Event("Broken", &Bulb::m_Broken);
    type.Event("Changed", &Bulb::m_Changed);
}
ENGINE_DESCRIBE(Panel) {
    ENGINE_FIELD(m_Bulb);
    ENGINE_FIELD(m_Objects);
    ENGINE_FIELD(m_Title);
    type.Operation("Open", &Panel::Open);
    type.Operation("Show", &Panel::Show);
}

TEST_F(Templates, Instantiate) {
    const Ref<Sceneling> lamp = Make("lamp");
    ASSERT_TRUE(lamp);
    EXPECT_EQ(m_Log, "");
    EXPECT_EQ(lamp->Name(), "lamp");
    EXPECT_TRUE(lamp->IsStatic() && lamp->IsActive());
    const Ref<Sceneling> bulb = lamp->Child(0);
    const Ref<Panel> panel = lamp->FindComponent<Panel>();
    EXPECT_EQ(bulb->Name(), "The bulb");
    EXPECT_EQ(bulb->Position(), Vector3(0, 3, 0));
    // The file says "UI", which stands for layer 5.
    EXPECT_EQ(bulb->Layer(), 5);
    EXPECT_EQ(panel->m_Bulb->Sceneling(), bulb);
    EXPECT_EQ(panel->m_Bulb->m_Watts, 40);
    // The null in the file keeps its place as an empty reference.
    EXPECT_EQ(panel->m_Objects, (List<Ref<Sceneling>>{lamp, bulb, {}}));
    EXPECT_EQ(Panel::s_Created, "lamp ");

    const Ref<Sceneling> other = lamp->Clone(); // calls that content binds go with every copy
    for (const Ref<Sceneling>& object : {lamp, other}) {
        const Ref<Panel> own = object->FindComponent<Panel>();
        own->m_Bulb->m_Broken.Raise(3);
        EXPECT_EQ(own->m_Page, 3);
        // Runs the three bound calls: Open with 7, Show with the bulb and SetActive with false.
        // The checks below see one effect of each.
        own->m_Bulb->m_Changed.Raise();
        EXPECT_EQ(own->m_Page, 7);
        // In the clone this must be the clone's own bulb, so the object given as an argument is
        // redirected as well, not only the target of the call.
        EXPECT_EQ(own->m_Shown, object->Child(0));
        EXPECT_FALSE(object->IsActiveSelf());
    }
}

TEST_F(Templates, InheritAndNest) {
    // Adds to lamp under "components" and "children" what the root gets, and alters inherited
    // objects by id under "changes". There, null takes a component away and an empty list takes
    // away the calls bound to an event.
    Write("big.blueprint.json", R"({
        "base": "Assets/lamp.blueprint.json",
        "components": {"Panel": {"m_Title": "big", "m_Objects": ["#pole"]}},
        "changes": {
            "bulb": {"components": {"Bulb": {"m_Watts": 100, "on": {"Broken": []}}, "Bulb 2": null}, "children": {"shade": {}}},
        },
    })");
    // References reach into nested templates by a chain of ids: "#right#bulb/Bulb" is the Bulb on
    // the object bulb inside right. The change to "shade" reaches an object that big itself added,
    // and renames it without altering its id.
    Write("street.blueprint.json", R"({
        "children": {
            "left": {"base": "Assets/lamp.blueprint.json", "position": [-5, 0, 0], "changes": {"pole": null}},
            "right": {"base": "Assets/big.blueprint.json", "changes": {"shade": {"name": "hat"}}},
        },
        "components": {"Panel": {"m_Bulb": "#right#bulb/Bulb", "m_Objects": ["#left#bulb", "#right#shade", "#right"]}},
    })");
    const Ref<Sceneling> street = Make("street");
    EXPECT_EQ(m_Log, "");
    const Ref<Sceneling> left = street->Child(0), right = street->Child(1);
    EXPECT_EQ(left->Name(), "left");
    // Only the bulb is left, since "pole": null removes that child in this use of the template.
    EXPECT_EQ(left->ChildCount(), 1);
    // 100 comes from big's change to the Bulb it inherits, seen here through street.
    EXPECT_EQ(street->FindComponent<Panel>()->m_Bulb->m_Watts, 100);
    EXPECT_EQ(street->FindComponent<Panel>()->m_Objects,
              (List<Ref<Sceneling>>{left->Child(0), right->FindChild("The bulb/hat"), right}));
    const Ref<Panel> big = right->FindComponent<Panel>();
    EXPECT_EQ(big->m_Title, "big");
    EXPECT_EQ(big->m_Objects[0], right->FindChild("pole"));
    List<Ref<Bulb>> bulbs;
    right->FindAllInChildren(bulbs);
    // The lamp has two Bulbs; big sets "Bulb 2" to null.
    EXPECT_EQ(bulbs.Count(), 1);
    big->m_Bulb->m_Broken.Raise(3);
    EXPECT_EQ(big->m_Page, 0); // the call was taken away

    Write("rectangle.blueprint.json", R"({"position": [1, 2, 3], "components": {"RectTransform": {}}})");
    Write("plain.blueprint.json",
          R"({"base": "Assets/rectangle.blueprint.json", "components": {"RectTransform": null}})");
    EXPECT_EQ(Make("plain")->Position().z, 3); // nothing places it any more
}

TEST_F(Templates, ReportErrors) {
    // Uses itself as the base of its own child, which would never end.
    Write("self.blueprint.json", R"({"children": {"a": {"base": "Assets/self.blueprint.json"}}})");
    Write("x0.blueprint.json",
          R"({"children": {"a": {}, "b": {}, "c": {}, "d": {}, "e": {}, "f": {}, "g": {}, "h": {}}})");
    // Each file has eight children built on the file before. From x0 with 8 leaves this grows to
    // 8^8 = 16777216 in x7, out of a few short files, so the limit on objects has to stop it.
    std::string deep = "{}", last = "x0";
    for (int i = 1; i < 8; ++i) {
        std::string children;
        for (const char* id : {"a", "b", "c", "d", "e", "f", "g", "h"})
            children += "\"" + std::string(id) + "\": {\"base\": \"Assets/" + last + ".blueprint.json\"},";
        last = "x" + std::to_string(i);
        Write(last + ".blueprint.json", "{\"children\": {" + children + "}}");
    }
    // Wraps an empty object in 150 levels of children to go beyond the permitted depth.
    for (int i = 0; i < 150; ++i) deep = "{\"children\": {\"d\": " + deep + "}}";

    // Pairs a faulty text with a part of the message it must cause. Where the part begins with a
    // colon and a number, the line within the file is checked too.
    const std::pair<std::string, std::string> cases[] = {
        {"[]", ":1: an object in braces should stand here"},
        {"{\"children\": {\"a\": {}, \"b\": {\"children\": {\n\"a\": {}}}}}",
         ":2: children.b.children.a: an object with this id stands here already"},
        {"{\"children\": {\"a#b\": {}}}", "an id has at least one letter"},
        {"{\"children\": []}", "objects in braces, each behind its id, should stand here"},
        {"{\"position\": [1, 2]}", "position: 3 numbers should stand here, not 2"},
        {"{\"position\": 1, \"colour\": 2}", "colour: an object has no such part"},
        {"{\"layer\": \"Sky\"}", "layer: there is no layer 'Sky'"},
        {"{\"name\": \"a\", \"name\": \"b\"}", "name: stands here twice"},
        {"{\"components\": {\"Bulbs\": {}}}", "components.Bulbs: there is no component of this class"},
        {"{\"components\": {\"Bulb\": {}, \"Bulb\": {}}}", "stands here twice: call the second one 'Bulb 2'"},
        {"{\"components\": {\"Bulb 3\": {}}}", "the one before it is missing"},
        {"{\"components\": {\"Component\": {}, \"Bulb\": null}}", "there is nothing to leave out"},
        {"{\"components\": {\"Bulb\": {\"m_watts\": 1}}}", "Bulb.m_watts: a Bulb has no such member, but 'm_Watts'"},
        {"{\"components\": {\"Panel\": {\"m_Bulb\": \"#gone\"}}}", "there is no object '#gone'"},
        {"{\"components\": {\"Panel\": {\"m_Bulb\": \"#\"}}}", "'#' has no Bulb"},
        {"{\"components\": {\"Panel\": {\"m_Bulb\": \"#/Panel\"}}}",
         "'#/Panel' is of another class than is wanted here"},
        {"{\"components\": {\"Panel\": {\"m_Bulb\": \"bulb\"}}}", "a reference starts with #"},
        {"{\"components\": {\"Bulb\": {\"on\": {\"Burst\": []}}}}", "a Bulb has no such event"},
        {"{\"components\": {\"Bulb\": {\"on\": {\"Broken\": \"#/Bulb.Burst\"}}}}", "a Bulb has no operation 'Burst'"},
        {"{\"components\": {\"Bulb\": {\"on\": {\"Changed\": \"#.SetActive\"}}}}",
         "the operation needs an argument: true or false"},
        {"{\"components\": {\"Bulb\": {\"on\": {\"Changed\": {\"call\": \"#.SetActive\", \"argument\": 1}}}}}",
         "true or false should stand here, not a number"},
        {"{\"components\": {\"Bulb\": {\"on\": {\"Changed\": {\"call\": \"#.Destroy\", \"argument\": 1}}}}}",
         "the operation takes no argument"},
        {"{\"changes\": {}}", "only what stands on a \"base\" has changes"},
        {"{\"base\": \"Assets/lamp.blueprint.json\", \"changes\": {\"lid\": {}}}", "the template has no such object"},
        {"{\"base\": \"Assets/lamp.blueprint.json\", \"children\": {\"pole\": {}}}",
         "an object with this id stands here already"},
        {"{\"base\": \"Assets/gone.blueprint.json\"}", "the template cannot be loaded"},
        {"{\"base\": \"Assets/self.blueprint.json\"}", "Assets/self.blueprint.json: needs itself"},
        {"{\"base\": \"Assets/x7.blueprint.json\"}", "there are too many objects"},
        {deep, "nested too deeply"},
    };
    int number = 0;
    for (const auto& [text, fault] : cases) {
        // Each text gets its own file and so its own address, and no case can meet the template of
        // another.
        const std::string file = "bad" + std::to_string(number++);
        Write(file + ".blueprint.json", text);
        m_Log.clear();
        const Ref<Sceneling> made = Make(file);
        // Cuts the text in the failure message, as the deeply nested one runs to thousands of
        // characters.
        EXPECT_NE(m_Log.find(fault), std::string::npos) << text.substr(0, 200) << "\n" << m_Log;
        // Some faults may still leave an object behind, which must not stay for the next case.
        if (made) made->DestroyNow();
    }
}

TEST_F(Templates, InstantiateAsynchronouslyUnlessCancelled) {
    const std::string address = "Assets/lamp.blueprint.json";
    const Ref<Panel> host = Sceneling::Create("host")->AddComponent<Panel>();
    const auto count = [] {
        List<Ref<Bulb>> bulbs;
        Scenes::FindAll(bulbs);
        // Every lamp carries two Bulbs, so half their number is the number of lamps.
        return bulbs.Count() / 2;
    };

    auto load = Blueprint::InstantiateAsync(address, host, {1, 0, 0}, Quaternion::Identity);
    Ref<Sceneling> told;
    // Called once the instance is there, with the same object that Result returns.
    load.Then(nullptr, [&](const Ref<Sceneling>& lamp) { told = lamp; });
    EXPECT_FALSE(load.IsDone());
    StepUntil([&] { return load.IsDone(); });
    EXPECT_EQ(told, load.Result());
    EXPECT_EQ(told->Position(), Vector3(1, 0, 0));
    EXPECT_EQ(Assets::Load<Blueprint>(address)->Users(), 2); // the instance and this call
    // The instance still uses the template, so it must survive this.
    Assets::FreeUnused();
    ASSERT_TRUE(Assets::Load<Blueprint>(address)->Root());

    const auto next = Blueprint::InstantiateAsync(address, host);
    EXPECT_FALSE(next.IsDone()); // though the template is there
    Step();
    EXPECT_TRUE(next.IsDone());
    // Now finishes the request on the spot, without a step of the loop.
    const auto now = Blueprint::InstantiateAsync(address, host, host->Sceneling());
    EXPECT_EQ(now.Now()->Parent(), host->Sceneling());
    EXPECT_EQ(count(), 3);
    load.Release();
    // Releasing twice counts once: of the three lamps only the first goes.
    load.Release();
    Step(2);
    EXPECT_EQ(count(), 2);

    const auto kept = Blueprint::InstantiateAsync(address, host);
    // The instance comes after the host has moved to the kept scene and must follow it there.
    Scenes::Keep(host->Sceneling()); // and so is what it asked for
    Step();
    EXPECT_EQ(kept.Result()->Scene(), Scenes::Kept());
    // Brings the number of lamps back to two, which the last count below relies on.
    kept.Result()->DestroyNow();

    // Each of these is gone before its instance comes.
    const Ref<Panel> requester = Sceneling::Create("requester")->AddComponent<Panel>();
    const Ref<Sceneling> parent = Sceneling::Create("parent");
    Blueprint::InstantiateAsync(address, requester);
    Blueprint::InstantiateAsync(address, host, parent);
    Blueprint::InstantiateAsync(address, host).Release();
    // The address and the host are passed as parameters, not captured: a coroutine keeps copies of
    // its parameters, while the lambda itself is a temporary that is gone after this statement.
    host->StartRunlet([](std::string address, Ref<Panel> host) -> Runlet {
            co_await Blueprint::InstantiateAsync(address, host);
            ADD_FAILURE();
        }(address, host))
        .Stop();
    // Of the four requests, one loses its requester and one its parent; the third was released and
    // the fourth belongs to a stopped coroutine. None may add a lamp or log an error.
    requester->Sceneling()->Destroy();
    parent->Destroy();
    Step(3);
    EXPECT_EQ(count(), 2);
    EXPECT_EQ(m_Log, "");
}

TEST_F(Templates, MakeScenes) {
    Write("scenes/town.scene.json", R"({
        "objects": {
            "first": {"components": {"Panel": {"m_Objects": ["#lamp", "#lamp#bulb"]}}},
            "lamp": {"base": "Assets/lamp.blueprint.json"},
            "hidden": {"active": false, "components": {"Panel": {}}},
        },
    })");
    Write("scenes/broken.scene.json", "{\"objects\": {");
    // The order matters: a scene can be loaded by its place in this list, counted from 0, so "1"
    // is town and "2" lies beyond the end.
    Write("scenes.json", R"({"scenes": ["Assets/scenes/broken.scene.json", "Assets/scenes/town.scene.json"]})");
    // The same scene by its address, its short name and its number.
    for (const char* name : {"Assets/scenes/town.scene.json", "town", "1"}) {
        Panel::s_Created.clear();
        const auto load = Scenes::Load(name);
        StepUntil([&] { return load.IsDone(); });
        ASSERT_FALSE(load.HasFailed()) << name;
        EXPECT_EQ(load.Scene()->Name(), "town");
        EXPECT_EQ(load.Scene()->Address(), "Assets/scenes/town.scene.json");
        // The hidden object is among the three roots, but being inactive its panel is not created
        // yet.
        EXPECT_EQ(Panel::s_Created, "first lamp ");
        const auto roots = load.Scene()->Roots();
        ASSERT_EQ(roots.Count(), 3);
        // The first object refers to one that stands after it in the file, and to a child inside
        // that one's template.
        EXPECT_EQ(roots[0]->FindComponent<Panel>()->m_Objects, (List<Ref<Sceneling>>{roots[1], roots[1]->Child(0)}));
        const Ref<Panel> panel = roots[1]->FindComponent<Panel>();
        panel->m_Bulb->m_Broken.Raise(4);
        EXPECT_EQ(panel->m_Page, 4);
    }
    EXPECT_EQ(m_Log, "");
    // One scene is listed but its text is cut off; the other two are not in the list. Each failure
    // must be logged and leave town active.
    for (const char* name : {"broken", "2", "nowhere"}) {
        m_Log.clear();
        const auto load = Scenes::Load(name);
        StepUntil([&] { return load.IsDone(); });
        EXPECT_TRUE(load.HasFailed());
        EXPECT_NE(m_Log, "");
        EXPECT_EQ(Scenes::Active()->Name(), "town");
    }
}

TEST_F(Templates, AreCheckedWithAllOtherContent) {
    // The number given for m_Title is a fault inside a component, so the check has to read scenes
    // down to their fields.
    Write("scenes/town.scene.json", "{\"objects\": {\"a\": {\"components\": {\"Panel\": {\"m_Title\": 1}}}}}");
    Write("scenes.json", "{\"scenes\": [\"Assets/scenes/town.scene.json\",\n\"Assets/gone.scene.json\"]}");
    Write("layers.json", "{\"layers\": {\"Default\": 0, \"UI\": 5, \"IgnoreRaycast\": 32}}");
    Write("notes/cut.json", "{");
    // Not a content file, so it must not appear in the report.
    Write("read.me", "not content");
    std::ostringstream out;
    EXPECT_FALSE(CheckContent(out));
    // Checking must not bring objects to life: no panel was created.
    EXPECT_EQ(Panel::s_Created, "");
    const std::string folder = m_Folder.filename().string() + "/";
    EXPECT_EQ(out.str(), folder + "layers.json:1: layers have the numbers 0 to 31\n" + folder +
                             "scenes.json:2: there is no scene 'Assets/gone.scene.json'\n" + folder +
                             "notes/cut.json:1: the text ends where a name in quotes or '}' should stand\n" + folder +
                             "scenes/town.scene.json:1: a/Panel.m_Title: text should stand here, not a number\n");
    EXPECT_EQ(m_Log, "");
}
