/*
 * Runs a miner's working life on top of MinerWalker, which moves him, and MinerControl, which
 * animates him. The walker's Stop state is the cue: on the next update the agent starts to mine,
 * idles or walks on. SetData must come before the calls that read the save, since a miner has no
 * save until then. Ore is credited by the animation event, while the mining coroutine only sets
 * the rhythm.
 */
#include "activities/mining/miners/MinerAgent.h"
#include "activities/mining/BoringUtils.h"
#include "activities/mining/miners/MinerControl.h"
#include "activities/mining/miners/MinerWalker.h"
#include "activities/mining/world/Cell.h"
#include "activities/mining/world/DepositManager.h"
#include "engine/core/Describe.h"
#include "engine/math/Random.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/Body.h"
#include "foundation/app/gameplay/GameplayDirector.h"
#include "foundation/save/wallet/CurrencyManager.h"

ENGINE_DESCRIBE(App::MinerAgent) { type.Operation("OnPickConnect", &MinerAgent::OnPickConnect); }

namespace App {

// Of wraps its index over the 60 entries, so 60 gives the first name again. Reordering changes the
// name an index yields.
const std::array<const char*, 60> MinersNames::NAMES{
    "Jude",  "Axel", "Reed", "Finn",  "Milo",  "Kane",  "Otis", "Dane",   "Hugo",  "Blake", "Seth",  "Ivan",
    "Gale",  "Nico", "Cole", "Pike",  "Tate",  "Ezra",  "Leon", "Quin",   "Zane",  "Vance", "Wren",  "Yuri",
    "Nash",  "Kael", "Arlo", "Beau",  "Cade",  "Dax",   "Enzo", "Flynn",  "Gage",  "Hank",  "Ian",   "Jax",
    "Levi",  "Max",  "Odin", "Penn",  "Quade", "Rhys",  "Saul", "Theo",   "Umar",  "Vito",  "Wells", "Xan",
    "Yosef", "Zion", "Beck", "Clive", "Drew",  "Ellis", "Ford", "Graham", "Heath", "Ira",   "Joel",  "Kurt"};

void MinerAgent::OnInitialize() {
    HumanAgent::OnInitialize();
    control = GetAgentComponent<MinerControl>();
    walker = GetAgentComponent<MinerWalker>();
    isInitialised = control && walker;
}

// Mining and idling each set their own walker state, so this does not restart them every frame.
void MinerAgent::OnUpdate(float) {
    if (isInitialised && walker->State() == MinerWalkerState::Stop) MineOrIdle();
}

// The old contract countdown is stopped before the save is replaced, and the save must be in place
// before the speeds are read from it.
void MinerAgent::SetData(const MinerSavePtr& save) {
    consumeRoutine.Stop();
    isFired = false;
    m_Save = save;
    UpdateMinerSpeeds();
    control->SetMinerType(save->MinerTypeID);
}

void MinerAgent::UpdateMinerSpeeds() {
    // The share is 0 to 0.5 and the walker adds 0.5: speed 5 of 10 gives 0.25, hence 0.75.
    walker->SetAgentSpeed(float(m_Save->Speed()) * 0.5f / float(std::max(1, BoringUtils::Settings().MaxMinerSpeed())));
    mineWait = BoringUtils::MinerWait(m_Save->Speed());
}

// The save gets the id before the lookup. If no deposit is found, HasDeposit stays false and he
// roams.
void MinerAgent::AttachToDeposit(int depositId) {
    if (!isInitialised) return;
    m_Save->AssignDeposit(depositId);
    deposit = GameplayDirector()->GetManager<DepositManager>()->FindDepositById(depositId);
    StartWalking();
}

void MinerAgent::ReleaseFromDeposit() {
    if (!isInitialised) return;
    m_Save->ClearDeposit();
    deposit = {};
    StartWalking();
}

void MinerAgent::StartWalking() {
    walker->GoToPosition(HasDeposit() ? deposit->Position()
                                      : GameplayDirector()->GetManager<CellManager>()->GetRandomRoamDestination());
}

void MinerAgent::MiningOnLoad(engine::Vector3 depositPosition, const engine::Ref<MinerReservation>& reservation) {
    walker->MiningOnLoad(depositPosition, reservation);
    miningOrIdleRoutine.Stop();
}

void MinerAgent::RoamOnLoad(const engine::Ref<MinerReservation>& reservation) { walker->RoamOnLoad(reservation); }

void MinerAgent::Fire() {
    CurrencyManager::Add(BoringUtils::Wallet(), m_Save->Refund(), BoringGameSettings::MiningCurrency);
    // The exit trigger ignores miners without this flag.
    isFired = true;
    miningOrIdleRoutine.Stop();
    walker->WalkToDespawn();
}

// A kinematic body also makes MinerControl skip root motion, so the preview animates on the spot.
void MinerAgent::SetAsPreviewMiner() {
    Rigidbody()->SetKinematic(true);
    Rigidbody()->SetUsesGravity(false);
    NavMeshAgent()->SetEnabled(false);
}

void MinerAgent::OnPickConnect() {
    // A stroke that began at another deposit does not count for the new one.
    if (m_Save && HasDeposit() && walker->State() == MinerWalkerState::Mine)
        deposit->MineOre(m_Save->MinerType()->GetMinerEffectiveness(m_Save->Level));
}

// Mining restarts after each walk, so a countdown that is already running is left alone.
void MinerAgent::ConsumeContractTime() {
    if (m_Save->IsConsuming) return;
    consumeRoutine.Stop();
    consumeRoutine = StartRunlet(m_Save->ConsumeContractTime());
}

void MinerAgent::MineOrIdle() {
    miningOrIdleRoutine.Stop();
    if (!HasDeposit())
        miningOrIdleRoutine = StartRunlet(IdleCycle());
    else if (walker->InPositionToMine())
        miningOrIdleRoutine = StartRunlet(MineCycle());
    else
        StartWalking();
}

engine::Runlet MinerAgent::MineCycle() {
    // The state must be set first, because the loop runs only while it is Mine.
    walker->Mine();
    ConsumeContractTime();
    while (walker->State() == MinerWalkerState::Mine && m_Save->HasContractRemaining()) {
        if (!HasDeposit()) co_return ReleaseFromDeposit();
        // InPositionToMine has already looked for a way to the spot; contract time is not used up
        // while he is away from it.
        if (!walker->InPositionToMine()) co_return m_Save->StopConsumingContract();
        control->Mine();
        co_await engine::Seconds(mineWait);
    }
}

engine::Runlet MinerAgent::IdleCycle() {
    // A fired miner who stopped before the exit took him is sent there again.
    if (isFired) co_return walker->WalkToDespawn();
    walker->Idle();
    co_await engine::Seconds(BoringUtils::Settings().BaseMinerWait() * engine::Random::Range(1.0f, 3.0f));
    // He may have been given a deposit or fired during the pause, and then his new walk must not
    // be replaced. The pause is one to three times the base wait: 2 to 6 seconds for a base of 2.
    if (walker->State() == MinerWalkerState::Idle) StartWalking();
}

}
