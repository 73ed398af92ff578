/*
 * Finds font files by name, opens them as faces and rasterizes their glyphs into the atlas. A Font
 * resolves its own face on first use through FontFace::Load; FaceFor asks that face for a code
 * point first and then walks the fallback list. Picture keeps each rasterized glyph until the
 * atlas changes its version, since the stored places belong to one version only. Faces, fallback
 * lists and pictures are shared by all fonts and are filled on demand.
 */
#include "engine/ui/Font.h"
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/core/Map.h"
#include "engine/ui/FontFace.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb.h>

namespace engine {
namespace {

constexpr const char* DefaultFile = "Inter-Medium";
constexpr const char* BoldFile = "Inter-Bold";
constexpr const char* AsianFile = "NotoSansCJK-Regular";

FT_Library Library() {
    static const FT_Library library = [] {
        FT_Library l;
        if (FT_Init_FreeType(&l)) Raise("Cannot start the font library");
        return l;
    }();
    return library;
}

/// Font files of the content and the machine by name without ending.
const std::map<std::string, std::string, std::less<>>& Files() {
    // The folders are scanned once, at the first call; fonts installed later are not seen.
    static const auto files = [] {
        std::map<std::string, std::string, std::less<>> found;
        const char* home = std::getenv("HOME");
        for (const std::filesystem::path& folder :
             {Assets::Root() / "fonts", std::filesystem::path("/usr/local/share/fonts"),
              std::filesystem::path("/usr/share/fonts"), std::filesystem::path(home ? home : "") / ".fonts"}) {
            // With an error code, a folder that is missing or unreadable ends its own scan instead
            // of throwing.
            std::error_code ignored;
            for (auto i = std::filesystem::recursive_directory_iterator(folder, ignored);
                 i != std::filesystem::recursive_directory_iterator(); i.increment(ignored)) {
                const std::string ending = i->path().extension();
                // The first file of a name wins, so a font in the content's folder hides a system
                // font with the same stem.
                if (ending == ".ttf" || ending == ".otf" || ending == ".ttc")
                    found.try_emplace(i->path().stem(), i->path());
            }
        }
        return found;
    }();
    return files;
}

// Entries are never erased, so the raw pointers in `fallbacks` and in Font stay valid.
std::map<std::pair<std::string, int>, std::unique_ptr<FontFace>, std::less<>> faces;
std::array<std::vector<FontFace*>, 2> fallbacks; ///< of ordinary and of bold fonts
int asianForm = 2; ///< the file's faces: Japanese, Korean, simplified and traditional Chinese
std::unordered_map<uint64_t, GlyphPicture> pictures;
uint32_t picturesVersion = 0;

}

FontFace::~FontFace() {
    hb_font_destroy(shaper);
    FT_Done_Face(file);
}

std::string FontFace::FindFile(std::string_view name) {
    const auto file = Files().find(name);
    return file == Files().end() ? std::string() : file->second;
}

FontFace* FontFace::Load(std::string_view fileName, int index) {
    // This makes the entry before the file is sought: a failed load leaves a null there, and the
    // next call tries again.
    auto& face = faces[{std::string(fileName), index}];
    if (face) return face.get();
    const auto file = Files().find(fileName);
    FT_Face opened;
    if (file == Files().end() || FT_New_Face(Library(), file->second.c_str(), index, &opened)) return nullptr;
    // Bitmap-only fonts are refused: Picture needs outlines, and the division by units_per_EM
    // below needs a scalable face.
    if (!FT_IS_SCALABLE(opened)) {
        FT_Done_Face(opened);
        return nullptr;
    }

    face = std::make_unique<FontFace>();
    face->file = opened;
    face->number = uint16_t(faces.size());
    // HarfBuzz opens the file on its own. The font keeps references to face and blob, so both can
    // be released here.
    hb_blob_t* blob = hb_blob_create_from_file(file->second.c_str());
    hb_face_t* shape = hb_face_create(blob, index);
    face->shaper = hb_font_create(shape);
    face->unit = 1.0f / float(hb_face_get_upem(shape));
    hb_face_destroy(shape);
    hb_blob_destroy(blob);
    // FreeType counts the descender downwards as negative; -200 of 1000 units becomes a descent of
    // 0.2.
    face->ascent = float(opened->ascender) / opened->units_per_EM;
    face->descent = -float(opened->descender) / opened->units_per_EM;
    return face.get();
}

// Bold lists end with the ordinary faces, so a sign without a bold glyph is still found. The span
// is invalid after SetLanguage has emptied the lists.
std::span<FontFace* const> FontFace::Fallbacks(bool isBold) {
    auto& found = fallbacks[isBold];
    if (found.empty()) {
        if (isBold)
            for (FontFace* face : {Load(BoldFile), Load("DejaVuSans-Bold"), Load("NotoSansCJK-Bold", asianForm)})
                if (face) found.push_back(face);
        for (FontFace* face :
             {Load(DefaultFile), Load("DejaVuSans"), Load(AsianFile, asianForm), Load("DroidSansFallbackFull")})
            if (face) found.push_back(face);
    }
    if (found.empty()) Raise("No font found: install fonts-dejavu-core");
    return found;
}

bool FontFace::Has(char32_t sign) const {
    hb_codepoint_t glyph;
    return hb_font_get_nominal_glyph(shaper, sign, &glyph);
}

// The returned reference holds until the pictures are cleared, which any later call may do; copy
// what must last longer.
const GlyphPicture& FontFace::Picture(uint32_t glyph, int size, int shift) {
    if (picturesVersion != Atlas::Version()) {
        pictures.clear();
        picturesVersion = Atlas::Version();
    }
    // Shift takes bits 0 and 1, size 2 to 23, glyph 24 to 47, face number the rest. Size 16 with
    // shift 2 gives 66 in the low bits.
    const uint64_t key = uint64_t(number) << 48 | uint64_t(glyph) << 24 | uint64_t(size) << 2 | uint64_t(shift);
    if (const auto found = pictures.find(key); found != pictures.end()) return found->second;

    GlyphPicture picture;
    if (pixelSize != size) {
        FT_Set_Pixel_Sizes(file, 0, size);
        pixelSize = size;
    }
    // Light hinting keeps the widths and makes horizontal strokes crisp.
    if (!FT_Load_Glyph(file, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) &&
        file->glyph->format == FT_GLYPH_FORMAT_OUTLINE) {
        // Outlines are in 64ths of a pixel: shift 3 moves by 48, three quarters. It must come
        // before rendering.
        FT_Outline_Translate(&file->glyph->outline, shift * 16, 0);
        const FT_Bitmap& bitmap = file->glyph->bitmap;
        if (!FT_Render_Glyph(file->glyph, FT_RENDER_MODE_NORMAL) && bitmap.width && bitmap.rows) {
            picture.place = Atlas::AddGlyph(int(bitmap.width), int(bitmap.rows), bitmap.pitch, bitmap.buffer);
            picture.left = int16_t(file->glyph->bitmap_left - 1);
            picture.top = int16_t(file->glyph->bitmap_top + 1);
        }
    }
    if (picturesVersion != Atlas::Version()) { // this one did not fit: it is the first of the fresh atlas
        pictures.clear();
        picturesVersion = Atlas::Version();
    }
    return pictures.emplace(key, picture).first->second;
}

Held<Font> Font::Find(std::string_view file) {
    static std::map<std::string, Held<Font>, std::less<>> fonts;
    if (const auto found = fonts.find(file); found != fonts.end()) return found->second;
    // The file is not checked here; a missing one shows when MainFace first needs it.
    Held<Font> font = NewAsset<Font>(std::string(file));
    font->m_File = file;
    return fonts.emplace(file, font).first->second;
}

Held<Font> Font::Default() { return Find(DefaultFile); }
Held<Font> Font::Bold() { return Find(BoldFile); }

void Font::SetLanguage(std::string_view code) {
    const int form = code.starts_with("ja")                                     ? 0
                     : code.starts_with("ko")                                   ? 1
                     : code.starts_with("zh-TW") || code.starts_with("zh-Hant") ? 3
                                                                                : 2;
    if (form == std::exchange(asianForm, form)) return;
    // Only the lists go. Loaded faces and their pictures remain usable, because the keys contain
    // the face's number.
    fallbacks = {};
}

FontFace& Font::MainFace() {
    if (!m_Face) {
        m_Face = FontFace::Load(m_File);
        if (!m_Face) {
            if (!m_File.empty()) Log::Warning("Font [{0}] is missing", m_File);
            m_Face = FontFace::Fallbacks().front();
        }
    }
    return *m_Face;
}

FontFace& Font::FaceFor(char32_t sign) {
    FontFace& own = MainFace();
    if (own.Has(sign)) return own;
    for (FontFace* face : FontFace::Fallbacks(m_File.ends_with("Bold")))
        if (face->Has(sign)) return *face;
    return own;
}

}

ENGINE_DESCRIBE(engine::Font) { ENGINE_FIELD(m_File); }
