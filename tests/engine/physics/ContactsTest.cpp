/*
 * Checks who is told about collisions and triggers, when, and with which values. Ear writes what
 * it is told as words into one shared string, where "a+b" means that a was told of touching b.
 * Heard returns these words sorted and empties the string, so a test sees only what came since its
 * last call. Counter counts the events that repeat in each step and keeps the values of the last
 * collision.
 */
#include "Fixture.h"
#include "engine/core/Describe.h"

namespace {

// Shared by all ears of a scene; the fixture empties it before each test.
std::string s_Heard;

/// Writes down whom it is told about, and does something at the first word.
class Ear : public Component {
    ENGINE_TYPE(Ear)
public:
    std::function<void()> act;

private:
    void Note(const char* what, const Ref<engine::Sceneling>& other) {
        s_Heard += Sceneling()->Name() + what + other->Name() + " ";
        // Takes the action out before calling it, so it runs once even if it causes further events
        // for the same ear.
        if (act) std::exchange(act, nullptr)();
    }
    // The signs tell the events apart: + and - for collisions, > and < for triggers.
    void OnContactEnter(const Contact& contact) override { Note("+", contact.object); }
    void OnContactExit(const Contact& contact) override { Note("-", contact.object); }
    void OnTriggerEnter(const Ref<Collider>& other) override { Note(">", other->Sceneling()); }
    void OnTriggerExit(const Ref<Collider>& other) override { Note("<", other->Sceneling()); }
};

/// Counts what comes in each step, and keeps the last collision.
class Counter final : public Component {
    ENGINE_TYPE(Counter)
public:
    int contacts = 0, triggers = 0;
    Vector3 velocity, normal, impulse, impulseWithFriction;
    std::string pair;

private:
    void Take(const Contact& contact) {
        velocity = contact.relativeVelocity;
        normal = contact.points[0].normal;
        impulse = contact.impulse;
        impulseWithFriction = {};
        // Summed over the points this includes friction, which DescribeTheCrash looks for along z.
        for (const ContactPoint& point : contact.points) impulseWithFriction += point.impulse;
        // Gives "left/floor", for example: the part that was hit, then what it hit.
        pair = contact.points[0].own->Sceneling()->Name() + "/" + contact.points[0].other->Sceneling()->Name();
    }
    void OnContactEnter(const Contact& contact) override { Take(contact); }
    void OnContactStay(const Contact&) override { ++contacts; }
    void OnTriggerStay(const Ref<Collider>&) override { ++triggers; }
};

}

ENGINE_DESCRIBE(Ear) {}
ENGINE_DESCRIBE(Counter) {}

class Contacts : public PhysicsTest {
protected:
    Contacts() { s_Heard.clear(); }

    // Values to be combined as bits: Kinematic | Trigger is 3. Still is 0 and stands for a solid
    // box without a body.
    enum Kind { Still, Trigger = 1, Kinematic = 2, Dynamic = 4 };
    /// A box that listens; `child` puts its collider below the body's object.
    static Ref<Ear> Make(const char* name, Vector3 position, int kind, bool hasChild = false) {
        const Ref<Sceneling> object = Sceneling::Create(name);
        object->SetPosition(position);
        // Still and Trigger alone get no body.
        if (kind & (Kinematic | Dynamic)) {
            const Ref<Body> body = object->AddComponent<Body>();
            body->SetKinematic(kind & Kinematic);
            body->SetUsesGravity(false);
        }
        const Ref<Sceneling> holder = hasChild ? Sceneling::Create(std::string(name) + "'s", object) : object;
        if (hasChild) holder->SetLocalPosition({});
        holder->AddComponent<BoxCollider>()->SetTrigger(kind & Trigger);
        // The child listens too, so a test sees whether the collider's object is told, the body's
        // object, or both. The ear returned is that of the body's object.
        if (hasChild) holder->AddComponent<Ear>();
        return object->AddComponent<Ear>();
    }
    static std::string Heard() {
        std::string sorted;
        std::istringstream words(std::exchange(s_Heard, ""));
        // The set puts the words in order, as the order of events within a step does not matter
        // here, and its insert reveals a word that came twice.
        std::set<std::string> all;
        for (std::string word; words >> word;) EXPECT_TRUE(all.insert(word).second) << "told twice: " << word;
        for (const std::string& word : all) sorted += word + " ";
        return sorted;
    }
};

TEST_F(Contacts, NotifyBothSides) {
    struct Case {
        const char* name;
        int a, b;
        bool hasChild;
        const char *enter, *exit;
    };
    // Where the collider of a is on a child, a collision is told to the body's object alone, and b
    // hears of "a". A trigger is told to both the child and the body's object, and b hears of the
    // child, "a's".
    const Case cases[] = {
        {"dynamic, still", Dynamic, Still, false, "a+b b+a ", "a-b b-a "},
        {"dynamic, kinematic", Dynamic, Kinematic, false, "a+b b+a ", "a-b b-a "},
        {"the body's object alone", Dynamic, Still, true, "a+b b+a ", "a-b b-a "},
        {"kinematic, still", Kinematic, Still, false, "", ""},
        {"dynamic, trigger", Dynamic, Trigger, false, "a>b b>a ", "a<b b<a "},
        {"kinematic, trigger", Kinematic, Trigger, false, "a>b b>a ", "a<b b<a "},
        {"trigger with a body, trigger", Kinematic | Trigger, Trigger, false, "a>b b>a ", "a<b b<a "},
        {"trigger with a body, still", Kinematic | Trigger, Still, false, "a>b b>a ", "a<b b<a "},
        {"both objects", Dynamic, Trigger, true, "a's>b a>b b>a's ", "a's<b a<b b<a's "},
        {"two that stand still", Trigger, Still, false, "", ""},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        // Unit boxes 0.95 apart overlap by 5 cm.
        const Ref<Ear> a = Make("a", {0, 0, 0}, test.a, test.hasChild), b = Make("b", {0.95f, 0, 0}, test.b);
        Run(0.04);
        EXPECT_EQ(Heard(), test.enter);
        a->Sceneling()->SetPosition({-9, 0, 0});
        Run(0.04);
        EXPECT_EQ(Heard(), test.exit);
        // Whoever moves by its transform counts as well.
        if (test.b == Trigger) {
            b->Sceneling()->SetPosition(a->Sceneling()->Position());
            Run(0.04);
            EXPECT_EQ(Heard(), test.enter);
        }
        a->Sceneling()->DestroyNow();
        b->Sceneling()->DestroyNow();
        Run(0.04);
        // Destroying them must not bring an exit, even where they overlapped until then.
        EXPECT_EQ(Heard(), "");
    }
}

TEST_F(Contacts, EnterOnEnableButNoExitOnDisable) {
    const Ref<Ear> zone = Make("zone", {}, Trigger), hero = Make("hero", {}, Dynamic);
    Run(0.04);
    EXPECT_EQ(Heard(), "hero>zone zone>hero ");
    const Ref<Collider> collider = zone->FindComponent<Collider>();
    collider->SetEnabled(false);
    Run(0.04);
    EXPECT_EQ(Heard(), "");
    collider->SetEnabled(true);
    Run(0.04);
    EXPECT_EQ(Heard(), "hero>zone zone>hero ");
    // Off and on again between two steps still counts as a new beginning, so both are told to
    // enter once more.
    collider->SetEnabled(false);
    collider->SetEnabled(true);
    Run(0.04);
    EXPECT_EQ(Heard(), "hero>zone zone>hero ");
    // The same holds when the whole object is switched, not just its collider.
    hero->Sceneling()->SetActive(false);
    hero->Sceneling()->SetActive(true);
    Run(0.04);
    EXPECT_EQ(Heard(), "hero>zone zone>hero ");
    hero->Sceneling()->Destroy();
    Run(0.04);
    EXPECT_EQ(Heard(), "");
}

TEST_F(Contacts, SurviveChangesMadeByHandlers) {
    const Ref<Ear> coin = Make("coin", {}, Trigger), hero = Make("hero", {}, Dynamic);
    coin->act = hero->act = [&] { // whoever hears it first takes the other away
        coin->Sceneling()->Destroy();
        hero->Sceneling()->SetActive(false);
        // Also creates objects and changes parents in the middle of the notifications, 3 m away
        // from the others.
        Make("loot", {3, 0, 0}, Dynamic)->Sceneling()->SetParent(Make("chest", {3, 0, 0}, Trigger)->Sceneling());
    };
    Run(0.02);
    // The first to be told removes the other, so the second word must not follow.
    EXPECT_EQ(std::ranges::count(Heard(), '>'), 1);
    Run(0.04);
    // What the handler made is noticed in the steps after it, although one is now the parent of
    // the other.
    EXPECT_EQ(Heard(), "chest>loot loot>chest ");
}

TEST_F(Contacts, NoticeAHandThatMovesTogetherWithTheArmsOfWhoeverItTouches) {
    const Vector3 size = Vector3::One * 0.2f;
    const Ref<Ear> robot = Make("robot", {}, Kinematic), guest = Make("guest", {0, 0, 4}, Kinematic);
    // The eye is a trigger of the robot itself; eye, arms and hand have no bodies of their own and
    // belong to the one above them.
    Box("eye", {0, 0, 1.5f}, size, robot->Sceneling())->SetTrigger(true);
    const Ref<Collider> left = Box("left", {-0.7f, 0, 1}, size, robot->Sceneling()),
                        hand = Box("hand", {0, 0, 3}, size, guest->Sceneling()),
                        right = Box("right", {0.7f, 0, 1}, size, robot->Sceneling());
    Run(0.04);
    EXPECT_EQ(Heard(), "");
    // All move before the next step. The hand ends inside the eye at x = 0, while the arms at 0.7
    // to either side stay 0.5 m clear of it.
    for (const Ref<Collider>& one : {left, hand, right})
        one->Sceneling()->SetPosition({one->Sceneling()->Position().x, 0, 1.5f});
    Run(0.04);
    // Only the objects with the bodies have ears here, and each hears the name of the other's
    // part.
    EXPECT_EQ(Heard(), "guest>eye robot>hand ");
}

TEST_F(Contacts, DescribeTheCrash) {
    Floor();
    const Ref<Sceneling> car = Sceneling::Create("car");
    car->SetPosition({0, 2, 0});
    const Ref<Body> body = car->AddComponent<Body>();
    body->SetMass(5);
    body->SetVelocity({0, 0, 3});
    for (float x : {-1.0f, 1.0f}) Box(x < 0 ? "left" : "right", {x, 2, 0}, Vector3::One, car);
    const Ref<Counter> counter = car->AddComponent<Counter>();
    const Ref<Counter> ground = Scenes::FindByName("floor")->AddComponent<Counter>();
    Run(0.7);
    // The velocity is that of the other as seen from the listener: for the falling car the floor
    // comes up, for the floor the car comes down.
    EXPECT_NEAR(counter->velocity.y, 5.4f, 0.3f); // 1.5 m of fall
    EXPECT_NEAR(ground->velocity.y, -5.4f, 0.3f);
    EXPECT_NEAR(counter->normal.y, 1, 1e-3f);
    EXPECT_NEAR(ground->normal.y, -1, 1e-3f);
    // 5 kg stopped from 5.4 m/s make 27.
    EXPECT_NEAR(counter->impulse.y, 27, 2);
    EXPECT_NEAR(ground->impulse.y, -27, 2);
    EXPECT_NEAR(counter->impulseWithFriction.y, 27, 2);
    // The car slides towards +z, so friction pushes it back and the floor forward.
    EXPECT_LT(counter->impulseWithFriction.z, -3);
    EXPECT_GT(ground->impulseWithFriction.z, 3);
    // Either box may be named first, as both land together, so only the part after the slash is
    // compared.
    EXPECT_EQ(counter->pair.substr(counter->pair.find('/')), "/floor");
    EXPECT_EQ(ground->pair.substr(0, 6), "floor/");
}

TEST_F(Contacts, NameThePartsOfMovingGround) {
    const Held<Mesh> mesh = NewAsset<Mesh>("deck");
    mesh->positions = {{-1, 0, -9}, {-1, 0, 9}, {1, 0, 9}, {1, 0, -9}};
    mesh->indices = {0, 1, 2, 0, 2, 3};
    const Ref<Sceneling> ferry = Sceneling::Create("ferry");
    ferry->AddComponent<Body>()->SetKinematic(true);
    for (const char* name : {"ice", "deck", "carpet"}) {
        const Ref<Sceneling> part = Sceneling::Create(name, ferry);
        // The child already counts when it is placed, so the parts stand at x = 3, 6 and 9. Each
        // is 2 m wide, which leaves 1 m between them.
        part->SetLocalPosition({ferry->ChildCount() * 3.0f, 0, 0});
        const Ref<MeshCollider> collider = part->AddComponent<MeshCollider>();
        collider->SetMesh(mesh);
        // Compared as a string, since name is only a pointer to characters.
        collider->SetSurface({name == std::string("ice") ? 0 : 1.0f, 0});
    }
    for (const Ref<Sceneling>& part : ferry->Children()) {
        const Ref<Body> box = FallingBox("box", part->Position() + Vector3{0, 0.6f, 0});
        const Ref<Counter> counter = box->Sceneling()->AddComponent<Counter>();
        Run(0.5);
        EXPECT_EQ(counter->pair, "box/" + part->Name());
        box->SetVelocity({0, 0, 1});
        Run(1);
        // All three parts belong to one body, so the box keeps its speed on the ice only if the
        // surface of the part below it is used.
        EXPECT_EQ(box->Velocity().z > 0.9f, part->Name() == "ice");
    }
}

TEST_F(Contacts, StayWhileOthersSleep) {
    Floor();
    const Ref<Counter> zone = Box("zone", {}, {9, 9, 9})->Sceneling()->AddComponent<Counter>();
    zone->FindComponent<Collider>()->SetTrigger(true);
    const Ref<Body> box = FallingBox("box", {0, 0.5f, 0});
    const Ref<Counter> counter = box->Sceneling()->AddComponent<Counter>();
    Run(3);
    ASSERT_TRUE(box->IsAsleep());
    // Drops what was counted while the box was falling and settling.
    counter->contacts = counter->triggers = zone->triggers = 0;
    Run(0.2);
    // 0.2 s are 10 steps. Triggers go on reporting a sleeping body in each of them, collisions do
    // not.
    EXPECT_EQ(zone->triggers, 10);
    EXPECT_EQ(counter->triggers, 10);
    EXPECT_EQ(counter->contacts, 0);
    // One that begins to listen while all rest hears of it too.
    const Ref<BoxCollider> late = Box("late", {20, 0, 0}, {9, 9, 9});
    late->SetTrigger(true);
    const Ref<Body> mute = FallingBox("mute", {20, 0.5f, 0});
    Run(3);
    ASSERT_TRUE(mute->IsAsleep());
    const Ref<Counter> listener = late->Sceneling()->AddComponent<Counter>();
    Run(0.2);
    // The first of the 10 steps brings the enter, which Counter does not count, and the other nine
    // the stays.
    EXPECT_EQ(listener->triggers, 9);
}
