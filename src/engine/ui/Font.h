#pragma once
#include "engine/assets/Asset.h"

namespace engine {

struct FontFace;

/// A typeface, and the ones that stand in for letters it lacks. Its file is found by name among the content's fonts and
/// those of the machine; a missing one falls back to the default.
class Font final : public Asset {
    ENGINE_TYPE(Font)
public:
    /// "Inter-Bold": each is loaded once.
    static Held<Font> Find(std::string_view file);
    static Held<Font> Default();
    static Held<Font> Bold();
    /// Chinese, Japanese and Korean share many signs but draw them differently: "zh", "ja", "ko" and so on.
    static void SetLanguage(std::string_view code);

    /// The first face that has this sign; the own face when none has it.
    FontFace& FaceFor(char32_t sign);
    FontFace& MainFace();

private:
    std::string m_File;
    FontFace* m_Face = nullptr; ///< faces stay loaded until the end
};

}
