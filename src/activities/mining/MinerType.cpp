/*
 * Registers the stored fields of miner kinds and their levels with the engine. The order of the
 * upgrades matters, because a level is used directly as its index.
 */
#include "activities/mining/MinerType.h"
#include "engine/assets/TextFile.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"

ENGINE_DESCRIBE(App::BoringMinerUpgrade) {
    ENGINE_FIELD(upgradeCost);
    ENGINE_FIELD(hireCost);
    ENGINE_FIELD(contract);
    ENGINE_FIELD(power);
    ENGINE_FIELD(speed);
}
ENGINE_DESCRIBE(App::MinerType) {
    ENGINE_FIELD(id);
    ENGINE_FIELD(boringMinerUpgrades);
    ENGINE_FIELD(minerBalanceCsv);
    ENGINE_FIELD(minerBlueprintRef);
    ENGINE_FIELD(minerIconRef);
}
