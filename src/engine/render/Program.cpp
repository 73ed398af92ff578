/*
 * Turns shader source into linked GL programs and feeds them their values. ExpandIncludes flattens
 * the source and leaves #line marks, with which BuildProgram can name the right file when a
 * compiler complains. BuildProgram numbers the bindings in the text, compiles every stage from
 * that same text, links, and lets Reflect list what the program reads. Apply then looks those
 * names up in sets of values, writes the uniforms and binds the resources. Uniforms stay with a
 * program while bindings are shared by all, so Apply treats the two differently.
 */
#include "engine/render/Program.h"

#include "engine/core/Log.h"
#include "engine/core/SparseBlocks.h"
#include "engine/render/Device.h"
#include "engine/render/DeviceState.h"

#include <GLES3/gl32.h>

namespace engine {
namespace {

// GLSL wants #version before everything else, so this has to be the first part of each shader.
constexpr const char* Prelude = R"(#version 320 es
precision highp float;
precision highp int;
precision highp sampler2D;
precision highp sampler3D;
precision highp samplerCube;
precision highp sampler2DArray;
precision highp sampler2DShadow;
precision highp sampler2DArrayShadow;
precision highp isampler2D;
precision highp usampler2D;
precision highp usampler3D;
precision highp image2D;
precision highp image3D;
precision highp image2DArray;
precision highp uimage2D;
precision highp uimage3D;
precision highp iimage2D;
)";

constexpr int FirstFreeBlock = 4; // below are the engine's own: the frame, lights, draw arguments

std::string ReadText(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) Raise(Format("No shader file {0}", path.string()));
    return {std::istreambuf_iterator<char>(file), {}};
}

// Copies the source line by line and replaces each #include with the file's text, recursively.
// `line` is the number before the first line, and `files[fileNumber]` must already name this
// source, since errors and #line marks refer to it by that index.
void Include(std::string_view source, int line, const std::filesystem::path& folder, int fileNumber,
             std::vector<std::string>& files, std::string& out) {
    while (!source.empty()) {
        const size_t end = std::min(source.find('\n'), source.size());
        const std::string_view text = source.substr(0, end);
        source.remove_prefix(std::min(end + 1, source.size()));
        ++line;
        // Only a directive at the very start of a line counts. Conditions are not evaluated, so an
        // #include within an #if is expanded too.
        if (!text.starts_with("#include")) {
            out.append(text) += '\n';
            continue;
        }
        const size_t open = text.find('"'), close = text.rfind('"');
        // Without quotes both searches give npos, and with a single quote both give its place;
        // either way open equals close.
        if (open >= close) Raise(Format("{0}:{1}: #include needs a file name in quotes", files[fileNumber], line));
        const std::string name(text.substr(open + 1, close - open - 1));
        if (std::ranges::find(files, name) != files.end()) {
            // The empty line stands in for the directive, so the numbers of the lines after it
            // stay right.
            out += '\n';
            continue;
        } // each once
        std::filesystem::path path = folder / name;
        // A file beside the including one wins over one of the same name in the shader folder.
        if (folder.empty() || !std::filesystem::exists(path)) path = DeviceState::ShaderFolder() / name;
        // Listed before its text is read, so files that include each other come to an end. Names
        // are compared as written: two spellings of one path count as two files.
        files.push_back(name);
        const int number = int(files.size()) - 1;
        out += Format("#line 1 {0}\n", number);
        Include(ReadText(path), 0, path.parent_path(), number, files, out);
        out += Format("#line {0} {1}\n", line + 1, fileNumber);
    }
}

/// BUFFER(_Name) and IMAGE(rgba8) get their numbers: the device cannot number them afterwards.
void NumberBindings(std::string& text, std::string_view word, const char* before, const char* after,
                    bool keepsArgument) {
    // Counts the places in the text before the preprocessor runs. As all stages share that text, a
    // buffer has the same number in each, even where an #if removes others. BUFFER(_Name) becomes
    // "layout(std430, binding = 0) buffer _Name", and IMAGE(rgba8) becomes "layout(rgba8, binding
    // = 0)".
    int number = 0;
    for (size_t at = text.find(word); at != std::string::npos; at = text.find(word, at + 1)) {
        // The argument ends at the first closing parenthesis and so cannot contain any itself.
        const size_t close = text.find(')', at);
        if (close == std::string::npos) return;
        const std::string argument = text.substr(at + word.size(), close - at - word.size());
        const std::string full = keepsArgument ? Format("{0}{1}{2}{3}", before, number++, after, argument)
                                               : Format("{0}{1}, binding = {2}{3}", before, argument, number++, after);
        text.replace(at, close + 1 - at, full);
        at += full.size();
    }
}

// Reflect gives a texture unit to these types only; one that is missing here would be listed as a
// plain uniform.
bool IsSampler(uint32_t type) {
    switch (type) {
    case GL_SAMPLER_2D:
    case GL_SAMPLER_3D:
    case GL_SAMPLER_CUBE:
    case GL_SAMPLER_2D_ARRAY:
    case GL_SAMPLER_2D_SHADOW:
    case GL_SAMPLER_2D_ARRAY_SHADOW:
    case GL_SAMPLER_CUBE_SHADOW:
    case GL_INT_SAMPLER_2D:
    case GL_INT_SAMPLER_3D:
    case GL_INT_SAMPLER_2D_ARRAY:
    case GL_UNSIGNED_INT_SAMPLER_2D:
    case GL_UNSIGNED_INT_SAMPLER_3D:
    case GL_UNSIGNED_INT_SAMPLER_2D_ARRAY: return true;
    default: return false;
    }
}

// As with IsSampler, a type that is missing here would end up among the plain uniforms.
bool IsImage(uint32_t type) {
    switch (type) {
    case GL_IMAGE_2D:
    case GL_IMAGE_3D:
    case GL_IMAGE_CUBE:
    case GL_IMAGE_2D_ARRAY:
    case GL_INT_IMAGE_2D:
    case GL_INT_IMAGE_3D:
    case GL_INT_IMAGE_2D_ARRAY:
    case GL_UNSIGNED_INT_IMAGE_2D:
    case GL_UNSIGNED_INT_IMAGE_3D:
    case GL_UNSIGNED_INT_IMAGE_2D_ARRAY: return true;
    default: return false;
    }
}

// GL accepts only the call that fits the uniform's declared type, so that type picks the branch
// and the value is converted to it. The program must be the current one.
void SetUniform(const Program::Uniform& uniform, const ShaderValues::Value& value) {
    const std::span<const float> all = value.All();
    // Limited by both sides: 12 floats of width 4 are 3 elements, even if the shader's array has
    // 8.
    const int count = std::min<int>(uniform.count, int(all.size()) / std::max<int>(1, value.width));
    const float* f = all.data();
    const auto i = [&](int k) {
        // An integer is taken from its own field, because a float cannot hold every whole number
        // above 2^24. The other components are floats cut to whole numbers.
        return value.kind == ShaderValues::Value::Kind::Int && k == 0 ? value.integer : int(value.floats[k]);
    };
    switch (uniform.type) {
    case GL_FLOAT:
        if (value.width == 1)
            glUniform1fv(uniform.location, count, f);
        else
            glUniform1f(uniform.location, f[0]);
        break;
    case GL_FLOAT_VEC2: glUniform2f(uniform.location, f[0], value.floats[1]); break;
    case GL_FLOAT_VEC3: glUniform3f(uniform.location, f[0], value.floats[1], value.floats[2]); break;
    case GL_FLOAT_VEC4:
        if (value.width == 4)
            glUniform4fv(uniform.location, count, f);
        else
            glUniform4f(uniform.location, value.floats[0], value.floats[1], value.floats[2], value.floats[3]);
        break;
    case GL_FLOAT_MAT4:
        // A value of any other width has too few numbers for a matrix or a different layout, and
        // is not written.
        if (value.width == 16) glUniformMatrix4fv(uniform.location, count, false, f);
        break;
    case GL_INT:
    case GL_BOOL: glUniform1i(uniform.location, i(0)); break;
    case GL_UNSIGNED_INT: glUniform1ui(uniform.location, unsigned(i(0))); break;
    case GL_INT_VEC2: glUniform2i(uniform.location, i(0), i(1)); break;
    case GL_INT_VEC3: glUniform3i(uniform.location, i(0), i(1), i(2)); break;
    case GL_INT_VEC4: glUniform4i(uniform.location, i(0), i(1), i(2), i(3)); break;
    case GL_UNSIGNED_INT_VEC2: glUniform2ui(uniform.location, unsigned(i(0)), unsigned(i(1))); break;
    case GL_UNSIGNED_INT_VEC3: glUniform3ui(uniform.location, unsigned(i(0)), unsigned(i(1)), unsigned(i(2))); break;
    case GL_UNSIGNED_INT_VEC4:
        glUniform4ui(uniform.location, unsigned(i(0)), unsigned(i(1)), unsigned(i(2)), unsigned(i(3)));
        break;
    default: break;
    }
}

/// Clears a uniform that nobody set, or the previous user's value would remain.
void ClearUniform(const Program::Uniform& uniform) {
    // Enough for 256 matrices of 16 floats. The limits of 256 below keep GL from reading past its
    // end.
    static const std::vector<float> zeros(16 * 256);
    ShaderValues::Value nothing;
    switch (uniform.type) {
    case GL_FLOAT: glUniform1fv(uniform.location, std::min(uniform.count, 256), zeros.data()); break;
    case GL_FLOAT_VEC4: glUniform4fv(uniform.location, std::min(uniform.count, 256), zeros.data()); break;
    case GL_FLOAT_MAT4: glUniformMatrix4fv(uniform.location, std::min(uniform.count, 256), false, zeros.data()); break;
    default: SetUniform(uniform, nothing);
    }
}

std::string ResourceName(uint32_t program, uint32_t kind, int index) {
    char name[256];
    GLsizei length = 0;
    glGetProgramResourceName(program, kind, index, sizeof(name), &length, name);
    std::string text(name, length);
    // GL reports an array as "_Values[0]", while values are looked up by the bare name.
    if (text.ends_with("[0]")) text.resize(text.size() - 3);
    return text;
}

}

std::string ExpandIncludes(std::string_view source, int firstLine, const std::filesystem::path& folder,
                           std::vector<std::string>& files) {
    std::string text = Format("#line {0} 0\n", firstLine);
    Include(source, firstLine - 1, folder, 0, files, text);
    return text;
}

// `files` must be the list that ExpandIncludes filled for this text, or messages would name the
// wrong files.
std::unique_ptr<Program> BuildProgram(const std::string& name, std::span<const ProgramStage> stages, std::string text,
                                      std::span<const std::string> files) {
    const SparseBlocks sparse; // a software rasteriser keeps programs in blocks of 32 KB, and fills few of them
    NumberBindings(text, "BUFFER(", "layout(std430, binding = ", ") buffer ", true);
    NumberBindings(text, "IMAGE(", "layout(", ")", false);
    // Owned from the start, so the destructor deletes the GL program when `fail` leaves this
    // function.
    auto program = std::make_unique<Program>();
    program->handle = glCreateProgram();
    const auto fail = [&](const std::string& log) {
        std::istringstream lines(log);
        std::string message = "Shader " + name;
        for (std::string line; std::getline(lines, line);) { // "2:14(3): error" is line 14 of the third file
            const size_t colon = line.find(':');
            // Only a colon among the first four characters can end a file number. A word there
            // would be read as file 0, which is why the next line also asks for a digit.
            const size_t file = colon < 4 ? std::strtoul(line.c_str(), nullptr, 10) : files.size();
            message += "\n" + (file < files.size() && std::isdigit(line[0]) ? files[file] + line.substr(colon) : line);
        }
        Raise(message);
    };
    std::vector<GLuint> shaders;
    for (const ProgramStage& stage : stages) {
        const GLuint shader = glCreateShader(stage.kind);
        // The defines stand before the text, so that its #if lines see them.
        const char* parts[] = {Prelude, stage.defines.c_str(), text.c_str()};
        glShaderSource(shader, 3, parts, nullptr);
        glCompileShader(shader);
        GLint isGood = 0;
        glGetShaderiv(shader, GL_COMPILE_STATUS, &isGood);
        if (!isGood) {
            std::string log(4096, 0);
            GLsizei length = 0;
            glGetShaderInfoLog(shader, int(log.size()), &length, log.data());
            log.resize(length);
            // The program does not own this shader yet, so it has to go before `fail` raises.
            glDeleteShader(shader);
            fail(log);
        }
        glAttachShader(program->handle, shader);
        glDeleteShader(shader); // goes when it is detached
        shaders.push_back(shader);
    }
    glLinkProgram(program->handle);
    for (const GLuint shader : shaders) glDetachShader(program->handle, shader); // frees its syntax tree
    GLint isGood = 0;
    glGetProgramiv(program->handle, GL_LINK_STATUS, &isGood);
    if (!isGood) {
        std::string log(4096, 0);
        GLsizei length = 0;
        glGetProgramInfoLog(program->handle, int(log.size()), &length, log.data());
        log.resize(length);
        fail(log);
    }
    // Locations and bindings exist only after a successful link.
    program->Reflect();
    ++Device::Figures().newPrograms;
    return program;
}

Program::~Program() {
    // Once the device is closed there is no context left to delete from.
    if (!handle || !Device::IsOpen()) return;
    // GL keeps a deleted program alive for as long as it is current, so it is put aside first.
    if (DeviceState::program == handle) DeviceState::UseProgram(0);
    glDeleteProgram(handle);
}

void Program::Reflect() {
    // glUniform1i below writes to the current program, so this one has to be current.
    DeviceState::UseProgram(handle);
    GLint count = 0;
    glGetProgramInterfaceiv(handle, GL_UNIFORM, GL_ACTIVE_RESOURCES, &count);
    int unit = 0;
    for (int i = 0; i < count; ++i) {
        const GLenum asked[] = {GL_BLOCK_INDEX, GL_LOCATION, GL_TYPE, GL_ARRAY_SIZE};
        GLint got[4];
        glGetProgramResourceiv(handle, GL_UNIFORM, i, 4, asked, 4, nullptr, got);
        // Skips members of blocks, which get their values through buffers, and uniforms without a
        // location.
        if (got[0] >= 0 || got[1] < 0) continue;
        const std::string name = ResourceName(handle, GL_UNIFORM, i);
        // Kept out of `uniforms`, so that Apply neither looks it up nor clears it.
        if (name == "_FirstInstance")
            firstInstance = got[1];
        else if (IsSampler(got[2])) {
            // Units are handed out in the order GL lists the samplers. They are written once,
            // here, and Apply binds to the same ones.
            textures.push_back({name, uint32_t(got[2]), unit});
            glUniform1i(got[1], unit++);
        } else if (IsImage(got[2])) {
            // OpenGL ES does not let an image uniform be set from outside; its binding comes from
            // the layout that NumberBindings wrote, and is only read back.
            GLint binding = 0;
            glGetUniformiv(handle, got[1], &binding);
            images.push_back({name, uint32_t(got[2]), binding});
        } else {
            uniforms.push_back({name, got[1], uint32_t(got[2]), got[3]});
        }
    }
    // Storage blocks likewise have the numbers from their layout.
    glGetProgramInterfaceiv(handle, GL_SHADER_STORAGE_BLOCK, GL_ACTIVE_RESOURCES, &count);
    for (int i = 0; i < count; ++i) {
        const GLenum asked = GL_BUFFER_BINDING;
        GLint binding = 0;
        glGetProgramResourceiv(handle, GL_SHADER_STORAGE_BLOCK, i, 1, &asked, 1, nullptr, &binding);
        buffers.push_back({ResourceName(handle, GL_SHADER_STORAGE_BLOCK, i), 0, binding});
    }
    glGetProgramInterfaceiv(handle, GL_UNIFORM_BLOCK, GL_ACTIVE_RESOURCES, &count);
    for (int i = 0; i < count; ++i) {
        const std::string name = ResourceName(handle, GL_UNIFORM_BLOCK, i);
        const auto own = std::ranges::find(DeviceState::OwnBlocks, name);
        if (own != std::end(DeviceState::OwnBlocks)) {
            // The place in OwnBlocks is the binding. That list may have at most FirstFreeBlock
            // entries, or its last would share a binding with the shader's own blocks.
            const int binding = int(own - std::begin(DeviceState::OwnBlocks));
            glUniformBlockBinding(handle, i, binding);
            readsArguments |= binding == DeviceState::ArgumentsBinding;
        } else {
            // The first block that is not the engine's gets 4, the second 5, and so on.
            const int binding = FirstFreeBlock + int(blocks.size());
            glUniformBlockBinding(handle, i, binding);
            blocks.push_back({name, 0, binding});
        }
    }
}

// Expects this program to be current, as the uniforms are written without selecting it, and at
// most four sets, as there are four stamps. A null set is allowed and is passed over.
void Program::Apply(std::span<const ShaderValues* const> nearestFirst) {
    std::array<uint64_t, 4> now{};
    for (size_t i = 0; i < nearestFirst.size(); ++i) now[i] = nearestFirst[i] ? nearestFirst[i]->Stamp() : 0;
    // The same sets, unchanged and in the same order, need no new lookup, since GL keeps uniforms
    // with the program. The slots keep bare pointers meanwhile, so a set has to change its stamp
    // whenever it swaps or drops a texture or buffer.
    if (now != stamps) {
        stamps = now;
        // The nearest set that has the name decides, even if a farther one has it too.
        const auto find = [&](Name name) -> const ShaderValues::Value* {
            for (const ShaderValues* set : nearestFirst)
                if (const ShaderValues::Value* value = set ? set->Find(name) : nullptr) return value;
            return nullptr;
        };
        // One that was set to nothing is unset: the next farther one counts.
        const auto findHeld = [&](Name name) -> const ShaderValues::Value* {
            for (const ShaderValues* set : nearestFirst)
                if (const ShaderValues::Value* value = set ? set->Find(name) : nullptr;
                    value && (value->texture || value->buffer))
                    return value;
            return nullptr;
        };
        for (const Uniform& uniform : uniforms) {
            if (const ShaderValues::Value* value = find(uniform.name))
                SetUniform(uniform, *value);
            else
                ClearUniform(uniform);
        }
        for (std::vector<Slot>* slots : {&textures, &images, &buffers, &blocks}) {
            for (Slot& slot : *slots) {
                const ShaderValues::Value* value = findHeld(slot.name);
                slot.texture = value ? value->texture.Get() : nullptr;
                slot.buffer = value ? value->buffer.Get() : nullptr;
                slot.mip = value ? value->integer : 0;
            }
        }
    }
    // Done on every call, even with equal stamps: these bindings are not part of the program, and
    // another one may have changed them since. Slots that found nothing are passed on as null, so
    // they do not simply keep the last user's resource.
    for (const Slot& slot : textures) DeviceState::BindTexture(slot.unit, slot.type, slot.texture);
    for (const Slot& slot : images) DeviceState::BindImage(slot.unit, slot.texture, slot.mip);
    for (const Slot& slot : buffers) DeviceState::BindStorage(slot.unit, slot.buffer);
    for (const Slot& slot : blocks)
        glBindBufferBase(GL_UNIFORM_BUFFER, slot.unit, slot.buffer ? slot.buffer->Handle() : 0);
}

}
