/*
 * Builds small trees of scene objects, copies them and checks what the copies hold. Lamp carries
 * references in several shapes: direct, through an interface, in a list, in a record within a map
 * and in an object it owns. The first test sets them, clones the root and expects references into
 * the tree to lead to the copied counterparts, while one to an object outside stays as it was. The
 * second copies for display, where copied components get no hooks but one added afterwards does.
 */
#include "Fixture.h"
#include "engine/core/Describe.h"
#include "engine/scene/Bindings.h"

using namespace engine;

namespace {

struct ILit {
    virtual ~ILit() = default;
    virtual int Light() const = 0;
};

class Post : public Object {
    ENGINE_TYPE(Post)
public:
    Ref<Component> m_Watched;
};

struct Link {
    ENGINE_RECORD(Link)
    Ref<Sceneling> m_To;
    int m_Length = 0;
};

class Lamp final : public Component, public ILit {
    ENGINE_TYPE(Lamp)
public:
    int Light() const override { return m_Light; }
    void OnObjectCreated() override { m_Life += "created "; }
    void OnObjectDestroyed() override { m_Life += "destroyed "; }

    int m_Light = 1, m_Uses = 0, m_Private = 0;
    Ref<ILit> m_Neighbour;
    Ref<engine::Sceneling> m_Outside;
    List<Ref<Lamp>> m_All;
    Map<std::string, Link> m_Links;
    List<std::unique_ptr<Post>> m_Posts;
    std::string m_Life;
};

}

ENGINE_DESCRIBE(Post) { ENGINE_FIELD(m_Watched); }
ENGINE_DESCRIBE(Link) {
    ENGINE_FIELD(m_To);
    ENGINE_FIELD(m_Length);
}
ENGINE_DESCRIBE(Lamp) {
    ENGINE_FIELD(m_Light);
    // Marked RunTime, so a copy starts from the initial value: 6 in the source, 0 in the clone.
    // m_Private gets the same result by not being described at all.
    ENGINE_FIELD(m_Uses).With(Field::RunTime);
    ENGINE_FIELD(m_Neighbour);
    ENGINE_FIELD(m_Outside);
    ENGINE_FIELD(m_All);
    ENGINE_FIELD(m_Links);
    ENGINE_FIELD(m_Posts);
}

class Copies : public SceneTest {};

TEST_F(Copies, KeepTheirReferencesInside) {
    const Ref<Sceneling> outside = Sceneling::Create("outside"), root = Sceneling::Create("root"),
                         child = Sceneling::Create("child", root);
    const Ref<Lamp> a = root->AddComponent<Lamp>(), first = child->AddComponent<Lamp>(),
                    b = child->AddComponent<Lamp>();
    child->SetTag("lit");
    child->SetLocalPosition({1, 2, 3});
    a->m_Light = 5, a->m_Uses = 6, a->m_Private = 7;
    b->m_Light = 8;
    a->m_Neighbour = b.As<ILit>();
    a->m_Outside = outside;
    a->m_All = {b, {}, a};
    a->m_Links["x"] = {child, 4};
    a->m_Posts.Add(std::make_unique<Post>());
    a->m_Posts[0]->m_Watched = b;
    b->SetEnabled(false);
    // Takes effect for the copy at once, without a step in between: the copied child's first Lamp
    // must be the counterpart of b, with light 8, and not that of this one.
    first->Destroy();

    const Ref<Sceneling> copy = root->Clone({0, 9, 0}, Quaternion::Identity);
    const Ref<Lamp> copyA = copy->FindComponent<Lamp>(), copyB = copy->Child(0)->FindComponent<Lamp>();
    EXPECT_EQ(copyA->m_Light, 5);
    EXPECT_EQ(copyA->m_Uses + copyA->m_Private, 0);
    EXPECT_EQ(copyA->m_Neighbour->Light(), 8);
    EXPECT_EQ(copyA->m_Neighbour, copyB);
    EXPECT_EQ(copyA->m_Outside, outside);
    EXPECT_EQ(copyA->m_All, (List<Ref<Lamp>>{copyB, {}, copyA}));
    EXPECT_EQ(copyA->m_Links.Get("x").m_To, copy->Child(0));
    EXPECT_EQ(copyA->m_Links.Get("x").m_Length, 4);
    EXPECT_EQ(copyA->m_Posts[0]->m_Watched, copyB);
    EXPECT_EQ(a->m_Posts[0]->m_Watched, b);
    EXPECT_FALSE(copyB->IsEnabled());
    EXPECT_EQ(copyA->m_Life, "created ");
    // The new root stands at (0, 9, 0) and the child keeps its local (1, 2, 3), which gives (1,
    // 11, 3).
    EXPECT_EQ(copy->Child(0)->Position(), Vector3(1, 11, 3));
    List<Ref<Sceneling>> lit;
    Scenes::FindAllByTag("lit", lit);
    EXPECT_EQ(lit.Count(), 2);

    EXPECT_EQ(child->Clone()->Position(), Vector3(1, 2, 3)); // without its parents, yet in its place
    const Ref<Sceneling> holder = Sceneling::Create("holder");
    // A copy made under an inactive parent waits like any inactive object: its created hook runs
    // only when the holder is switched on.
    holder->SetActive(false);
    const Ref<Lamp> sleeping = root->Clone(holder)->FindComponent<Lamp>();
    EXPECT_EQ(sleeping->m_Life, "");
    holder->SetActive(true);
    EXPECT_EQ(sleeping->m_Life, "created ");
}

TEST_F(Copies, ForDisplayRunNothing) {
    const Ref<Sceneling> root = Sceneling::Create("root");
    root->AddComponent<Lamp>()->m_Light = 3;
    const Ref<Sceneling> shown = root->CloneForDisplay();
    const Ref<Lamp> lamp = shown->FindComponent<Lamp>();
    EXPECT_EQ(lamp->Light(), 3);
    EXPECT_EQ(shown->AddComponent<Lamp>()->m_Life, "created "); // what is added to it runs
    // No step follows, so the destroyed lamp can still be read. It was never told of its creation
    // and so hears nothing of its end.
    shown->DestroyNow();
    EXPECT_EQ(lamp->m_Life, "");
}
