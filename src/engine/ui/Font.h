#pragma once
#include "engine/assets/Asset.h"

namespace engine {

struct FontFace;

/// A typeface with its fallback fonts. The file is found by name among the content's and the system's fonts; a missing
/// one falls back to the default.
class Font final : public Asset {
    ENGINE_TYPE(Font)
public:
    /// "Inter-Bold": each is loaded once.
    static Held<Font> Find(std::string_view file);
    static Held<Font> Default();
    static Held<Font> Bold();
    /// Chinese, Japanese and Korean share code points but differ in glyphs: "zh", "ja", "ko" and so on.
    static void SetLanguage(std::string_view code);

    /// The first face that has this code point; the font's own when none does.
    FontFace& FaceFor(char32_t sign);
    FontFace& MainFace();

private:
    std::string m_File;
    FontFace* m_Face = nullptr; ///< faces stay loaded until the end
};

}
