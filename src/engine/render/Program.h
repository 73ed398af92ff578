#pragma once
#include "engine/render/ShaderValues.h"

namespace engine {

/// One compiled variant of a pass or kernel, and where its values go.
struct Program {
    struct Uniform {
        Name name;
        int location;
        uint32_t type; ///< GL_FLOAT_VEC4 and so on
        int count;
    };
    struct Slot {
        Name name;
        uint32_t type; ///< GL_SAMPLER_2D and so on; 0 for buffers
        int unit;
        const Texture* texture = nullptr;
        const GraphicsBuffer* buffer = nullptr;
        int mip = 0;
    };

    ~Program();
    /// Reads names and places after linking.
    void Reflect();
    /// Hands over what the nearest set says for each name, and skips what the last draw left as it is.
    void Apply(std::span<const ShaderValues* const> nearestFirst);

    uint32_t handle = 0;
    std::vector<Uniform> uniforms;
    std::vector<Slot> textures, images, buffers, blocks;
    std::array<uint64_t, 4> stamps{~0ull, 0, 0, 0}; ///< of the sets that were applied last
    int firstInstance = -1;                         ///< location, -1 when the shader does not ask
    bool readsArguments = false;                    ///< finds the first instance of indirect draws by itself
};

/// Expands includes, each once; `files` gets the names that #line numbers stand for. The text starts at `firstLine` of
/// the first of them.
std::string ExpandIncludes(std::string_view source, int firstLine, const std::filesystem::path& folder,
                           std::vector<std::string>& files);

struct ProgramStage {
    uint32_t kind;       ///< GL_VERTEX_SHADER and so on
    std::string defines; ///< lines in front
};
/// The same text for all stages. Raises an error with the compiler's words and the right file names.
std::unique_ptr<Program> BuildProgram(const std::string& name, std::span<const ProgramStage> stages, std::string text,
                                      std::span<const std::string> files);

}
