/*
 * Compares two ways to get 100 small object trees: running Build for each, and instantiating a
 * blueprint made from the same Build. Both sides destroy each tree at once and then step the loop
 * once, so work left to that step counts for both.
 */
#include "Side.h"
#include "engine/core/Describe.h"
#include "engine/loop/Loop.h"
#include "engine/scene/Blueprint.h"
#include "engine/scene/Scene.h"

using namespace engine;

namespace {

class Part final : public Component {
    ENGINE_TYPE(Part)
public:
    float m_Speed = 1, m_Weight = 2;
    Vector3 m_Home;
    bool m_IsCalm = true;
    std::string m_Title = "citizen";
    Ref<Part> m_Next;
    List<float> m_Levels;
};

void Build(const Ref<Sceneling>& root) {
    Ref<Sceneling> at = root;
    for (int i = 0; i < 5; ++i) {
        const Ref<Part> a = at->AddComponent<Part>(), b = at->AddComponent<Part>();
        a->m_Next = b;
        a->m_Title = "someone with a name";
        a->m_Levels = {1, 2, 3};
        // Odd steps go back to the root: limbs 0, 1 and 3 hang on the root and limb 2 on limb 1,
        // which gives five objects with two Parts each.
        if (i < 4) at = Sceneling::Create("limb", i % 2 ? root : at);
    }
}

}

ENGINE_DESCRIBE(Part) {
    ENGINE_FIELD(m_Speed);
    ENGINE_FIELD(m_Weight);
    ENGINE_FIELD(m_Home);
    ENGINE_FIELD(m_IsCalm);
    ENGINE_FIELD(m_Title);
    ENGINE_FIELD(m_Next);
    ENGINE_FIELD(m_Levels);
}

static const SideBySide s_Spawning(
    "scenes: 100 instances, against made by code", 1.5,
    [] {
        for (int i = 0; i < 100; ++i) {
            const Ref<Sceneling> root = Sceneling::Create("someone");
            Build(root);
            root->DestroyNow();
        }
        Loop::Step(0.001);
    },
    [] {
        // Static, so only the first run pays for making the blueprint.
        static const Held<Blueprint> blueprint = Blueprint::Make("someone", Build);
        for (int i = 0; i < 100; ++i) blueprint->Instantiate(Vector3(), Quaternion())->DestroyNow();
        Loop::Step(0.001);
    });
