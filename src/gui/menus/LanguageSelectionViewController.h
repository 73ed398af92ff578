#pragma once

namespace App {

class LanguageSelectionViewController {
public:
    /// A language to choose.
    struct ItemData {
        std::string Language;   ///< as devices call it
        std::string FileName;   ///< of its texts
        std::string Text;       ///< what it calls itself
        bool IsEnabled = false; ///< in use
    };
};

}
