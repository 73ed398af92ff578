/*
 * Hands the bone matrices of a pose to the shaders in a texture. NextPose drops the old rows and
 * moves on to the next of three textures; Upload then writes what was added since its last call,
 * or leaves the work to CpuSkinning.
 */
#include "engine/render/Bones.h"

#include "engine/render/CpuSkinning.h"

namespace engine {
namespace {

constexpr int Width = 256 * 3; ///< texels: 256 bones in a row

std::array<Held<Texture>, 3> s_Textures; ///< in turn, while the device still reads the last ones
int s_Current = 0;
size_t s_Uploaded = 0; ///< rows of matrices

}

uint64_t Bones::s_Pose = 1;
std::vector<Vector4> Bones::s_Rows;

void Bones::NextPose() {
    ++s_Pose;
    s_Rows.clear();
    s_Uploaded = 0;
    CpuSkinning::Clear();
    s_Current = (s_Current + 1) % int(s_Textures.size());
}

void Bones::Upload() {
    if (CpuSkinning::IsWanted()) return CpuSkinning::Run();
    // Only the count is compared, so rows already uploaded must not change within a pose; new ones
    // are added behind them.
    if (s_Uploaded == s_Rows.size()) return;
    const int height = int((s_Rows.size() + Width - 1) / Width);
    Held<Texture>& texture = s_Textures[s_Current];
    if (!texture || texture->Height() < height) {
        texture = NewAsset<Texture>("Bones", TextureInfo{.width = Width,
                                                         .height = int(std::bit_ceil(unsigned(height))),
                                                         .format = TextureFormat::RGBA32F});
        texture->SetFilter(TextureFilter::Point);
        // The new texture holds none of the earlier rows, so all are written again.
        s_Uploaded = 0;
    }
    // Begins with the texture row that was last partly filled: with 900 uploaded and 1500 now,
    // height is 2 and only row 1 is written.
    const int from = int(s_Uploaded / Width);
    s_Uploaded = s_Rows.size();
    s_Rows.resize(size_t(height) * Width); // whole rows
    texture->Write(0, from, Width, height - from, std::as_bytes(std::span(s_Rows).subspan(size_t(from) * Width)));
    // Cuts the padding off again, so the next matrices follow directly on the last ones.
    s_Rows.resize(s_Uploaded);
    static const Name name = "_Bones";
    ShaderValues::Global().SetTexture(name, texture);
}

}
