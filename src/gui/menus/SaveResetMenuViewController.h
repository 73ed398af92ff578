#pragma once

namespace App {

class IDataManager;

class SaveResetMenuViewController {
public:
    /// Progress that the player may throw away.
    struct ItemData {
        std::string Name;
        IDataManager* DataManager = nullptr; ///< lives as long as all saves
    };
};

}
