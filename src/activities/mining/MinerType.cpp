#include "activities/mining/MinerType.h"
#include "engine/assets/TextFile.h"
#include "engine/core/Describe.h"
#include "engine/scene/Blueprint.h"

ENGINE_DESCRIBE(App::BoringMinerUpgrade) {
    type.Field("upgradeCost", &BoringMinerUpgrade::upgradeCost);
    type.Field("hireCost", &BoringMinerUpgrade::hireCost);
    type.Field("contract", &BoringMinerUpgrade::contract);
    type.Field("power", &BoringMinerUpgrade::power);
    type.Field("speed", &BoringMinerUpgrade::speed);
}
ENGINE_DESCRIBE(App::MinerType) {
    type.Field("id", &MinerType::id);
    type.Field("boringMinerUpgrades", &MinerType::boringMinerUpgrades);
    type.Field("minerBalanceCsv", &MinerType::minerBalanceCsv);
    type.Field("minerBlueprintRef", &MinerType::minerBlueprintRef);
    type.Field("minerIconRef", &MinerType::minerIconRef);
}
