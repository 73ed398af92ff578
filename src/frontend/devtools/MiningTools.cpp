// Components for hand-made development scenes of the mining game.
#include "activities/mining/BoringGameManager.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/miners/MinerAgent.h"
#include "activities/mining/miners/NavBuilder.h"
#include "activities/mining/world/DepositManager.h"
#include "engine/core/Describe.h"
#include "engine/navigation/Navigation.h"
#include "engine/render/Camera.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "foundation/app/gameplay/GameplayDirector.h"

namespace App {

/// Plays each of the mine's effects at the press of a button.
class EffectsTester final : public engine::Component, public IReleaseEffects {
    ENGINE_TYPE(EffectsTester)
public:
    // This object is passed to Execute as the releaser, so effects handed back here return to the
    // pools they were taken from.
    void ReleasePoolItem(const engine::Ref<BoringEffect>& effect) override { m_Pools.Release(effect); }

private:
    void OnFirstFrame() override {
        // Moves the camera's parent rather than the camera, which keeps its authored offset from
        // the effect. A camera without a parent stays where it is.
        if (const auto camera = engine::Camera::Main(); camera && camera->Sceneling()->Parent())
            camera->Sceneling()->Parent()->SetPosition(effectSpawnPoint->Position());
        // This order must match the buttons below and the values of BoringEffectPools::Kind:
        // mining, excavation, collapse, revive.
        m_Pools.Create(
            {miningEffectBlueprint, excavationEffectBlueprint, collapseEffectBlueprint, reviveEffectBlueprint},
            Sceneling());
        int kind = 0;
        // The count goes up while the listeners are being made, not at a click, so each button
        // keeps its own pool: mining 0, excavation 1, collapse 2, revive 3.
        for (const auto& button : {miningTestButton, excavationTestButton, collapseTestButton, reviveTestButton})
            button->Clicked().Add(this, [this, pool = BoringEffectPools::Kind(kind++)] {
                m_Pools.Execute(pool, effectSpawnPoint->Position(), this);
            });
    }

    engine::Ref<engine::Sceneling> effectSpawnPoint;
    engine::Ref<engine::Button> excavationTestButton, miningTestButton, collapseTestButton, reviveTestButton;
    engine::Held<engine::Blueprint> excavationEffectBlueprint, miningEffectBlueprint, collapseEffectBlueprint,
        reviveEffectBlueprint;
    BoringEffectPools m_Pools;
};

/// Puts one deposit into a scene, and test miners around it.
class MoveMinersToDepositTest final : public GameplayManager {
    ENGINE_TYPE(MoveMinersToDepositTest)
public:
    // False until OnRun has fetched the deposit manager, so an early press of the button does
    // nothing.
    bool CanCreateMiner() const { return minerType && depositManager; }
    void CreateNewMiner() {
        if (!CanCreateMiner()) return;
        const auto save = std::make_shared<MinerSaveEntity>("Test", minerTestId);
        save->Initialize(minerType, 3600, 0, minerDepositId);
        // CreateMiner runs at once, as the argument; only the search for a spawn point is spread
        // over time.
        StartRunlet(MoveMinersToDeposits(CreateMiner(save)));
    }

private:
    // The order matters: the deposit needs the manager, and the navigation is built once the
    // deposit stands in the world.
    void OnRun() override {
        depositManager = m_GameplayDirector->GetManager<DepositManager>();
        GenerateDeposits();
        m_GameplayDirector->GetManager<NavBuilder>()->Build();
    }
    void GenerateDeposits() const {
        const auto save = std::make_shared<DepositSaveEntity>(depositId);
        // The casts cut off fractions, so 2.9 becomes 2.
        save->Initialise(mineralType, 1000, 1000, {int(depositSpawnPosition.x), int(depositSpawnPosition.y)});
        depositManager->GenerateDeposit(save);
    }
    // A miner whose deposit does not exist, or whose contract has run out, is released.
    // MoveMinersToDeposits then has no deposit to search around.
    engine::Ref<MinerAgent> CreateMiner(const MinerSavePtr& save) const {
        const auto miner = minerType->MinerBlueprintRef().Load()->Instantiate(Sceneling())->FindComponent<MinerAgent>();
        miner->Initialize(m_GameplayDirector, {}, {});
        miner->SetData(save);
        // He is in none of the game manager's pools, where a deposit would look for him.
        if (depositManager->FindDepositById(save->DepositId) && save->HasContractRemaining())
            miner->AttachToDeposit(save->DepositId);
        else
            miner->ReleaseFromDeposit();
        return miner;
    }
    // Tries random points on a circle around the deposit, about ten a second, until one lies close
    // enough to the miners' mesh. The miner is taken by value, because the runlet goes on after
    // its caller has returned.
    engine::Runlet MoveMinersToDeposits(engine::Ref<MinerAgent> miner) {
        const engine::NavFilter filter{BoringUtils::MinerAgentType, BoringGameSettings::AreaMask,
                                       engine::NavFilter::AreasOwn};
        while (miner->HasDeposit() && !breakWhile) {
            randomPoint =
                BoringUtils::RandomUnitOnCircle(depositManager->GetDepositPosition(miner->DepositId()), radius);
            // The permitted distance is small against the radius, 0.1 to 2.5 by default, so an
            // accepted point stays close to the circle.
            if (const auto point = engine::Navigation::Nearest(randomPoint, maxDistance, filter)) {
                minerSpawnPosition = point.position;
                break;
            }
            co_await engine::Seconds(0.1);
        }
        // Reached however the loop ends. If no point was found, he appears at the authored
        // position or at the one found for an earlier miner.
        miner->Spawn(minerSpawnPosition, {}, true);
    }

    bool breakWhile = false;                 ///< stops the search for a spawn point
    float radius = 2.5f, maxDistance = 0.1f; ///< metres
    engine::Held<MinerType> minerType;
    // The miner finds the generated deposit only if minerDepositId equals depositId; both are 0 by
    // default.
    int minerTestId = 0, minerDepositId = 0;
    engine::Vector3 minerSpawnPosition, randomPoint;
    engine::Held<MineralType> mineralType;
    int depositId = 0;
    engine::Vector2 depositSpawnPosition; ///< quarter cells
    engine::Ref<DepositManager> depositManager;
};

/// Two buttons and a number, for tuning sound clips.
class ClipTest final : public engine::Component {
    ENGINE_TYPE(ClipTest)
public:
    // Listeners add up. Call ClearAllListeners before giving the buttons to another clip, or one
    // click would act on both.
    void AddIncreaseListener(const engine::Listener<>& action) { increase->Clicked().Add(action); }
    void AddDecreaseListener(const engine::Listener<>& action) { decrease->Clicked().Add(action); }
    // Removes every listener of both buttons, whoever added them.
    void ClearAllListeners() {
        increase->Clicked().Clear();
        decrease->Clicked().Clear();
    }
    void SetText(std::string text) { amountText->SetText(std::move(text)); }

private:
    engine::Ref<engine::Button> increase, decrease;
    engine::Ref<engine::Text> amountText;
};

}

ENGINE_DESCRIBE(App::EffectsTester) {
    ENGINE_FIELD(effectSpawnPoint);
    ENGINE_FIELD(excavationTestButton);
    ENGINE_FIELD(miningTestButton);
    ENGINE_FIELD(collapseTestButton);
    ENGINE_FIELD(reviveTestButton);
    ENGINE_FIELD(excavationEffectBlueprint);
    ENGINE_FIELD(miningEffectBlueprint);
    ENGINE_FIELD(collapseEffectBlueprint);
    ENGINE_FIELD(reviveEffectBlueprint);
}
// breakWhile is listed so that a search already running can be ended from outside.
ENGINE_DESCRIBE(App::MoveMinersToDepositTest) {
    ENGINE_FIELD(breakWhile);
    ENGINE_FIELD(radius);
    ENGINE_FIELD(maxDistance);
    ENGINE_FIELD(minerType);
    ENGINE_FIELD(minerTestId);
    ENGINE_FIELD(minerDepositId);
    ENGINE_FIELD(minerSpawnPosition);
    ENGINE_FIELD(mineralType);
    ENGINE_FIELD(depositId);
    ENGINE_FIELD(depositSpawnPosition);
    type.Operation("CreateNewMiner", &MoveMinersToDepositTest::CreateNewMiner);
}
ENGINE_DESCRIBE(App::ClipTest) {
    ENGINE_FIELD(increase);
    ENGINE_FIELD(decrease);
    ENGINE_FIELD(amountText);
}
