// Small components that change how a car looks; only content refers to them.
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/render/Renderer.h"
#include "foundation/util/extensions/CollectionExtensions.h"
#include "world/vehicles/VehicleComponents.h"
#include "world/vehicles/cars/CarController.h"
#include "world/vehicles/cars/CarPaint.h"

namespace App {

using engine::Held, engine::List, engine::Ref;

namespace {

/// Shows the renderer beside it while the car brakes.
class BrakeLight final : public engine::Component {
    ENGINE_TYPE(BrakeLight)
    void OnFirstFrame() override { m_Renderer = FindComponent<engine::Renderer>(); }
    void OnFrame(float) override { m_Renderer->SetEnabled(car->BrakeInput() > 0); }

    Ref<CarController> car;
    Ref<engine::Renderer> m_Renderer;
};

struct CarPartsVariant {
    ENGINE_RECORD(CarPartsVariant)
    List<Ref<engine::Sceneling>> VariantObjects;
};

/// Shows one of several sets of optional parts at every spawn.
class RandomCarPartsVariant final : public VehicleComponent {
    ENGINE_TYPE(RandomCarPartsVariant)
    void OnSpawn() override {
        const int chosen = engine::Random::Range(0, Variants.Count());
        for (int i = 0; i < Variants.Count(); ++i)
            for (const auto& object : Variants[i].VariantObjects) object->SetActive(i == chosen);
    }

    List<CarPartsVariant> Variants;
};

/// Gives the paintwork one of several colours at every spawn, so that all colours of a model share one pool. The
/// player's own vehicles keep the colour that he saw in the shop, and stolen ones theirs.
class RandomCarPaint final : public CarPaint, public IUpdatableVehicleComponent {
    ENGINE_TYPE(RandomCarPaint)
public:
    int Color() const override {
        const int color = m_Paints.IndexOf(m_Paint);
        return color < 0 ? ShopColor : color;
    }
    void SetColor(int color) override {
        m_IsChosen = true;
        Wear(color >= 0 && color < m_Paints.Count() ? m_Paints[size_t(color)] : m_Placeholder);
    }

private:
    struct Slot {
        Ref<engine::Renderer> renderer;
        int index = 0;
    };

    void OnInitialize() override {
        List<Ref<engine::Renderer>> renderers;
        vehicle->Sceneling()->FindAllInChildren(renderers, true);
        for (const auto& renderer : renderers)
            for (int i = 0; i < renderer->Materials().Count(); ++i)
                if (renderer->SharedMaterial(i) == m_Placeholder) m_Slots.Add({renderer, i});
    }

    void OnSpawn() override {
        m_IsChosen = false;
        Wear(GetRandomElement(m_Paints));
    }

    void Update(float) override {
        if (!m_IsChosen && vehicle->SpawnReason != SpawnReason::NotSpecified) SetColor(ShopColor);
    }

    void Wear(const Held<engine::Material>& paint) {
        if (!paint) return;
        m_Paint = paint;
        for (const Slot& slot : m_Slots)
            if (slot.renderer) slot.renderer->SetMaterial(paint, slot.index);
    }

    Held<engine::Material> m_Placeholder; ///< what the paintwork wears in the mesh file
    List<Held<engine::Material>> m_Paints;
    Held<engine::Material> m_Paint; ///< what it wears now
    List<Slot> m_Slots;
    bool m_IsChosen = false; ///< by its owner
};

}
}

ENGINE_DESCRIBE(App::CarPaint) {}
ENGINE_DESCRIBE(App::BrakeLight) { ENGINE_FIELD(car); }
ENGINE_DESCRIBE(App::CarPartsVariant) { ENGINE_FIELD(VariantObjects); }
ENGINE_DESCRIBE(App::RandomCarPartsVariant) { ENGINE_FIELD(Variants); }
ENGINE_DESCRIBE(App::RandomCarPaint) {
    ENGINE_FIELD(m_Placeholder);
    ENGINE_FIELD(m_Paints);
}
