#pragma once
#include "engine/physics/Physics.h"
#include "foundation/records/AttributeData.h"
#include "world/abilities/Ability.h"

namespace engine {
class Renderer;
}

namespace App {

class PortalTransition;
class PortalView;

/// Places a pair of linked portals, one for each use of the power; the third use starts a new pair.
class PortalController final : public engine::Component {
    ENGINE_TYPE(PortalController)
public:
    enum class Phase : int32_t { None, FirstDone, SecondDone };

    void Initialize(const engine::Ref<PlayerAgent>& hero) { player = hero; }
    /// The crosshair is on a house or on the ground.
    bool CanActivateByCross();
    /// Unparents the controller from `owner` until `Disable`, so that the portals stay put.
    void Activate(const engine::Ref<engine::Sceneling>& owner);
    void Disable();
    bool IsPortalOpened() const { return phase == Phase::SecondDone; }

    /// False for objects that entered a portal and are still near either.
    bool IsTransformCorrectToTransition(const engine::Ref<engine::Sceneling>& object) const {
        return !transitions.Contains(object);
    }
    void AddTransition(const engine::Ref<engine::Sceneling>& object) { transitions.AddUnique(object); }
    /// A portal on such a surface lies flat, with a vertical axis.
    static bool IsVerticalPortal(engine::Vector3 normal) { return normal.y > 0.8f; }

private:
    friend class PortalMirror;

    void Initialization();
    engine::RayHit GetCrossHit() const;
    bool Place(const engine::Ref<engine::Sceneling>& portal, PortalTransition& transition, float facing);
    void DoFirstPhase();
    void DoSecondPhase();
    void DoNonePhase();
    void SetPhase(Phase value);
    void CameraRenderInPlayerView();
    void SetMeshesVisibility(bool isVisible);
    void ClearDoneTransition();

    engine::LayerMask layerMask;                                    ///< of the crosshair ray
    engine::Ref<engine::Sceneling> portal1;                         ///< looks out of its surface
    engine::Ref<engine::Sceneling> portal2;                         ///< looks into its surface
    engine::List<engine::Ref<engine::Renderer>> meshes;             ///< shown while the pair is open
    engine::Ref<engine::Renderer> portalRenderer1, portalRenderer2; ///< a view renders while its surface is on screen
    engine::Ref<engine::Sceneling> portalTransitTransform1, portalTransitTransform2; ///< carry the transitions
    engine::Ref<engine::Sceneling> gatewayEffect; ///< shown while only the first portal stands
    float distanceOutOfPortal = 2;                ///< metres from both portals after which something may pass again

    engine::Ref<PortalTransition> portalTransition1, portalTransition2;
    engine::Ref<PortalView> portalView1, portalView2;
    Phase phase = Phase::None;
    engine::Ref<PlayerAgent> player;
    engine::Ref<engine::Sceneling> ownerTransform;
    engine::List<engine::Ref<engine::Sceneling>> transitions;
    engine::CallHandle m_CleanUp, m_ViewUpdate;
};

/// Says which of the two portals an object belongs to.
class PortalMirror final : public engine::Component {
    ENGINE_TYPE(PortalMirror)
public:
    bool IsVerticalPortal() const;

    engine::Ref<engine::Sceneling> outTransform; ///< where things leave
    int portalIndex = 1;                         ///< 1 or 2
    engine::Ref<PortalController> portalController;
};

/// The power that drives a `PortalController`.
class AbilityPortal final : public Ability {
    ENGINE_TYPE(AbilityPortal)
public:
    bool CanActivate() override { return portalController->CanActivateByCross() && Ability::CanActivate(); }
    float GetEnergyConsumationModifier() override { return Percentual(energyModifier); }

private:
    void OnInitialized() override;
    void OnActivated(engine::Vector3 position) override;
    void OnDeactivated() override {}
    void OnDisabled() override;
    void OnObjectDestroyed() override;

    AttributeType energyModifier = AttributeType::PortalEnergyCost;
    engine::Ref<PortalController> portalController; ///< on a child
};

}
