#pragma once
#include "engine/render/ShaderValues.h"

namespace engine {

/// One compiled variant of a pass or kernel, with its uniform locations.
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
    /// Reads uniform names and locations after linking.
    void Reflect();
    /// Uploads each uniform from the most specific set that has it, skipping unchanged ones.
    void Apply(std::span<const ShaderValues* const> nearestFirst);

    uint32_t handle = 0;
    std::vector<Uniform> uniforms;
    std::vector<Slot> textures, images, buffers, blocks;
    std::array<uint64_t, 4> stamps{~0ull, 0, 0, 0}; ///< of the sets that were applied last
    int firstInstance = -1;                         ///< location, -1 when the shader does not ask
    bool readsArguments = false;                    ///< finds the first instance of indirect draws by itself
    int64_t lastUse = 0;                            ///< frame
};

/// Expands includes, each once; `files` gets the names that #line numbers stand for. The text starts at `firstLine` of
/// the first of them.
std::string ExpandIncludes(std::string_view source, int firstLine, const std::filesystem::path& folder,
                           std::vector<std::string>& files);

struct ProgramStage {
    uint32_t kind;       ///< GL_VERTEX_SHADER and so on
    std::string defines; ///< lines in front
};
/// Compiles all stages from one source. Throws with the compiler's log, mapped to the right file names.
std::unique_ptr<Program> BuildProgram(const std::string& name, std::span<const ProgramStage> stages, std::string text,
                                      std::span<const std::string> files);

}
