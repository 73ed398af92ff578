/*
 * Swaps the materials of a hierarchy's renderers and can undo each swap on its own. An `Apply`
 * takes a new id; a stack on each renderer's object records under that id, slot by slot, what was
 * set and what it replaced, and a host on the root lists the stacks that the id touched. `Restore`
 * goes from the guard through the host to those stacks, so the guard keeps only host and id.
 * Disabling the root takes the same path from the host on, after which the guard's own `Restore`
 * finds nothing left.
 */
#include "world/characters/damage/MaterialOverride.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedRenderer.h"

namespace App {

using engine::Held, engine::List, engine::Material, engine::Ref, engine::Renderer;

/// On a renderer's object: its overrides, oldest first.
class MaterialOverrideStack final : public engine::Component {
    ENGINE_TYPE(MaterialOverrideStack)
public:
    void Push(const Ref<Renderer>& renderer, uint64_t id, const MaterialOverride::Change& change) {
        for (int slot = 0, count = BaseMaterialCount(*renderer); slot < count; ++slot) {
            // Over an earlier override, `own` is that one's material and not the original, which
            // links the entries of a slot into a chain.
            const Held<Material> own = renderer->SharedMaterial(slot), material = change(own);
            m_Entries.Add({id, renderer, slot, material, own});
            renderer->SetMaterial(material, slot);
        }
    }

    void Remove(uint64_t id) {
        // Runs backwards because `RemoveAt` shrinks the list; the indices still to come stay
        // valid.
        for (int i = m_Entries.Count(); i-- > 0;)
            if (m_Entries[i].id == id) RemoveAt(i);
    }

private:
    struct Entry {
        uint64_t id;
        Ref<Renderer> renderer;
        int slot;
        Held<Material> material, replaced;
    };

    /// A later override on the same slot inherits what this one replaced.
    void RemoveAt(int index) {
        const Entry entry = std::move(m_Entries[index]);
        // From here on `index` is the next newer entry, so the search below sees only later
        // overrides.
        m_Entries.RemoveAt(index);
        if (!entry.renderer) return;
        const auto later = std::find_if(m_Entries.begin() + index, m_Entries.end(), [&](const Entry& other) {
            return other.renderer == entry.renderer && other.slot == entry.slot;
        });
        // Example: A puts stone over skin, then B puts ice over stone. If A ends first, B's
        // `replaced` turns from stone to skin and the ice stays; when B ends, the skin returns.
        if (later == m_Entries.end()) {
            if (entry.renderer->SharedMaterial(entry.slot) == entry.material)
                entry.renderer->SetMaterial(entry.replaced, entry.slot);
        } else if (later->replaced == entry.material) {
            // If somebody set another material between the two overrides, the later one replaced
            // that and keeps it.
            later->replaced = entry.replaced;
        }
    }

    List<Entry> m_Entries;
};

/// On the root of an overridden hierarchy: ends its overrides when it is deactivated.
class MaterialOverrideHost final : public engine::Component {
    ENGINE_TYPE(MaterialOverrideHost)
public:
    void Add(uint64_t id, const Ref<MaterialOverrideStack>& stack) {
        constexpr int Usual = 8; // a figure's meshes and what it holds, twice
        m_Uses.Reserve(Usual);
        m_Uses.Add({id, stack});
    }
    bool Has(uint64_t id) const {
        return m_Uses.Find([id](const Use& use) { return use.id == id; });
    }

    void EndAll() {
        while (!m_Uses.IsEmpty()) End(m_Uses.Last().id);
    }
    void End(uint64_t id) {
        // The stack may be gone together with its renderer's object. With two renderers on one
        // object it is listed twice, and the second `Remove` finds nothing.
        for (const Use& use : m_Uses)
            if (use.id == id && use.stack) use.stack->Remove(id);
        m_Uses.RemoveAll([id](const Use& use) { return use.id == id; });
    }

private:
    struct Use {
        uint64_t id;
        Ref<MaterialOverrideStack> stack;
    };

    void OnObjectDisabled() override { EndAll(); }

    List<Use> m_Uses;
};

// A mesh without submeshes still counts as one slot; without a mesh the result is 0 and `Apply`
// skips the renderer.
int BaseMaterialCount(const Renderer& renderer) {
    Held<engine::Mesh> mesh;
    if (const auto* plain = dynamic_cast<const engine::MeshRenderer*>(&renderer))
        mesh = plain->SharedMesh();
    else if (const auto* skinned = dynamic_cast<const engine::SkinnedRenderer*>(&renderer))
        mesh = skinned->SharedMesh();
    return mesh ? std::max(1, int(mesh->submeshes.size())) : 0;
}

MaterialOverride& MaterialOverride::operator=(MaterialOverride&& other) noexcept {
    if (this == &other) return *this;
    // Its own override has to end first, as its id is overwritten below and nobody could end it
    // later. Emptying the other's host keeps that guard from restoring what has moved here.
    Restore();
    m_Host = std::exchange(other.m_Host, {});
    m_Id = other.m_Id;
    return *this;
}

void MaterialOverride::Apply(const Ref<engine::Sceneling>& root, const Held<Material>& material, const Filter& filter) {
    // Comes before the check, so a missing material just ends the previous override.
    Restore();
    if (material) Apply(root, [&](const Held<Material>&) { return material; }, filter);
}

void MaterialOverride::Apply(const Ref<engine::Sceneling>& root, const Change& change) { Apply(root, change, {}); }

void MaterialOverride::Apply(const Ref<engine::Sceneling>& root, const Change& change, const Filter& filter) {
    // Counts across all guards, since several of them may share one host and its stacks.
    static uint64_t s_LastId = 0;
    Restore();
    if (!root) return;
    m_Host = root->FindOrAdd<MaterialOverrideHost>();
    m_Id = ++s_LastId;
    // Shared by all calls, so neither `filter` nor `change` may call `Apply`: that would refill
    // the list during the loop.
    static List<Ref<Renderer>> renderers;
    renderers.Clear();
    root->FindAllInChildren(renderers, true);
    for (const auto& renderer : renderers) {
        if (BaseMaterialCount(*renderer) == 0 || (filter && !filter(*renderer))) continue;
        const auto stack = renderer->Sceneling()->FindOrAdd<MaterialOverrideStack>();
        stack->Push(renderer, m_Id, change);
        m_Host->Add(m_Id, stack);
    }
}

void MaterialOverride::Restore() {
    if (const auto host = std::exchange(m_Host, {})) host->End(m_Id);
}

void MaterialOverride::EndAll(const Ref<engine::Sceneling>& root) {
    if (const auto host = root->FindComponent<MaterialOverrideHost>()) host->EndAll();
}

// The host may have ended the override by itself; the guard then still holds the host, but the id
// is gone from it.
bool MaterialOverride::IsActive() const { return m_Host && m_Host->Has(m_Id); }

}

ENGINE_DESCRIBE(App::MaterialOverrideStack) {}
ENGINE_DESCRIBE(App::MaterialOverrideHost) {}
