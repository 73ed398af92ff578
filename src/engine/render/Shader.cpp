#include "engine/render/Shader.h"

#include "engine/core/Log.h"
#include "engine/loop/Time.h"
#include "engine/render/Device.h"
#include "engine/render/DeviceState.h"
#include "engine/render/Program.h"

#include <GLES3/gl32.h>

ENGINE_DESCRIBE(engine::Shader) {}
ENGINE_DESCRIBE(engine::ComputeShader) {}

namespace engine {
namespace {

std::vector<std::string> Words(std::string_view line) {
    // Cuts off a comment at the end of the line, whose words would otherwise count as keywords or
    // states.
    line = line.substr(0, line.find("//"));
    std::istringstream stream{std::string(line)};
    return {std::istream_iterator<std::string>(stream), {}};
}

/// Calls `visit(words, line number, start of the line, start of the next)` for each "#pragma word ...".
template <class F>
void EachPragma(std::string_view source, F visit) {
    int line = 0;
    for (size_t at = 0; at < source.size();) {
        // Without a final newline `find` gives npos, and the end of the text takes its place.
        const size_t end = std::min(source.find('\n', at), source.size());
        const std::string_view text = source.substr(at, end - at);
        ++line;
        if (text.starts_with("#pragma ")) visit(Words(text.substr(8)), line, at, std::min(end + 1, source.size()));
        at = end + 1;
    }
}

template <class E>
E Choice(const std::string& name, const std::string& shader, std::initializer_list<std::pair<const char*, E>> choices) {
    for (const auto& [text, value] : choices)
        if (name == text) return value;
    Raise(Format("Shader {0}: unknown state \"{1}\"", shader, name));
}

void ReadState(const std::vector<std::string>& words, const std::string& shader, RenderState& state) {
    // Word 0 is "state" itself. In "state blend=alpha depthwrite=off" each further word sets one
    // field, and what is not named keeps its value, so a later line can override an earlier one.
    for (size_t i = 1; i < words.size(); ++i) {
        const size_t equals = words[i].find('=');
        // A word without "=" becomes a key with an empty value, which no list of choices contains,
        // so it raises an error. Only "offset" takes it, as 0.
        const std::string key = words[i].substr(0, equals),
                          value = equals == std::string::npos ? "" : words[i].substr(equals + 1);
        const auto isOn = [&] { return Choice<bool>(value, shader, {{"on", true}, {"off", false}}); };
        if (key == "blend")
            state.blend = Choice<Blend>(value, shader,
                                        {{"off", Blend::Opaque},
                                         {"alpha", Blend::Alpha},
                                         {"premultiplied", Blend::Premultiplied},
                                         {"add", Blend::Add},
                                         {"multiply", Blend::Multiply}});
        else if (key == "cull")
            state.cull =
                Choice<Cull>(value, shader, {{"back", Cull::Back}, {"front", Cull::Front}, {"none", Cull::None}});
        else if (key == "depth")
            state.depthTest = Choice<DepthTest>(value, shader,
                                                {{"lessequal", DepthTest::LessEqual},
                                                 {"less", DepthTest::Less},
                                                 {"equal", DepthTest::Equal},
                                                 {"greater", DepthTest::Greater},
                                                 {"always", DepthTest::Always}});
        else if (key == "depthwrite")
            state.writesDepth = isOn();
        else if (key == "colorwrite")
            state.writesColor = isOn();
        else if (key == "offset")
            state.depthOffset = std::strtof(value.c_str(), nullptr);
        else
            Raise(Format("Shader {0}: unknown state \"{1}\"", shader, key));
    }
}

bool Declares(std::string_view source, std::string_view uniform) {
    const auto isPart = [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; };
    // Looks for the whole word, with "uniform " before it on the same line. "_Color" is not found
    // in "_ColorMap", because an M follows, nor in a line that merely uses it.
    for (size_t at = source.find(uniform); at != std::string_view::npos; at = source.find(uniform, at + 1)) {
        const size_t end = at + uniform.size(), line = source.rfind('\n', at) + 1;
        if (at > 0 && !isPart(source[at - 1]) && (end == source.size() || !isPart(source[end])) &&
            source.substr(line, at - line).find("uniform ") != std::string_view::npos)
            return true;
    }
    return false;
}

std::string Defines(std::span<const Name> known, uint32_t bits) {
    std::string text;
    for (size_t i = 0; i < known.size(); ++i)
        if (bits >> i & 1) text += "#define " + known[i].Text() + " 1\n";
    return text;
}

uint32_t BitOf(std::span<const Name> known, Name keyword) {
    const auto found = std::ranges::find(known, keyword);
    // An unknown keyword gives no bit, so callers can join results without asking first.
    return found == known.end() ? 0 : 1u << (found - known.begin());
}

void AddKeywords(std::vector<Name>& known, const std::vector<std::string>& words, const std::string& shader) {
    // New keywords go to the end and repeated ones are skipped, so bits given out earlier keep
    // their meaning.
    for (size_t i = 1; i < words.size(); ++i)
        if (!BitOf(known, words[i])) known.push_back(words[i]);
    // Masks of keywords are 32 bits wide.
    if (known.size() > 32) Raise(Format("Shader {0} has more than 32 keywords", shader));
}

template <class T>
Held<T> FindFile(std::string_view name, const char* ending) {
    static Map<std::string, Held<T>>& found = *new Map<std::string, Held<T>>; // outlives what uses it
    if (Held<T>* old = found.Find(std::string(name))) return *old;
    const std::filesystem::path path = DeviceState::ShaderFolder() / (std::string(name) + ending);
    std::ifstream file(path, std::ios::binary);
    if (!file) Raise(Format("No shader {0}", path.string()));
    // The first name is for the asset, the rest goes to the constructor. If that throws, nothing
    // has been stored, and the next call reads the file again.
    return found.Add(std::string(name),
                     NewAsset<T>(std::string(name), std::string(name),
                                 std::string(std::istreambuf_iterator<char>(file), {}), path.parent_path()));
}

/// A shadow pass that includes it draws what `World` draws.
constexpr std::string_view PlainShadowFile = "solid_shadow.glsl";

std::vector<Name> s_GlobalKeywords;
// Lets users of the list notice a change by comparing one number.
uint32_t s_GlobalKeywordVersion = 0;

std::vector<Shader*>& All() {
    static std::vector<Shader*>& all = *new std::vector<Shader*>; // outlives what uses it
    return all;
}

}

Shader::Shader() = default;
// One made by the default constructor was never entered, and erasing it does nothing.
Shader::~Shader() { std::erase(All(), this); }

Shader::Shader(std::string name, std::string source, std::filesystem::path folder) {
    SetName(name);
    std::vector<std::string> commonFiles{name + ".shader"};
    struct Part {
        int line;
        size_t from, to;
    };
    // Part 0 is the text before the first pass, so pass i lies in part i + 1.
    std::vector<Part> parts{{1, 0, source.size()}};
    EachPragma(source, [&](const std::vector<std::string>& words, int line, size_t start, size_t next) {
        if (words.empty()) return;
        if (words[0] == "queue" && words.size() > 1)
            m_Queue = std::atoi(words[1].c_str());
        else if (words[0] == "pass") {
            parts.back().to = start;
            parts.push_back({line + 1, next, source.size()});
            m_Passes.emplace_back().name = words.size() > 1 ? words[1] : "";
        } else if (words[0] == "state" && m_Passes.empty()) {
            // Only the text of passes is searched for states further down, so this one would be
            // lost in silence.
            Raise(Format("Shader {0}: #pragma state stands before the first pass", name));
        }
    });
    if (m_Passes.empty()) Raise(Format("Shader {0} has no #pragma pass", name));
    const std::string_view text = source;
    m_Common = ExpandIncludes(text.substr(0, parts[0].to), 1, folder, commonFiles);
    for (size_t i = 0; i < m_Passes.size(); ++i) {
        // Each pass carries on the list of the common part, because both texts are compiled as one
        // and share their file numbers.
        m_Passes[i].files = commonFiles;
        const Part& part = parts[i + 1];
        m_Passes[i].source =
            ExpandIncludes(text.substr(part.from, part.to - part.from), part.line, folder, m_Passes[i].files);
    }
    // Includes bring states and keywords of their own.
    for (Pass& pass : m_Passes)
        EachPragma(pass.source, [&](const std::vector<std::string>& words, int, size_t, size_t) {
            if (!words.empty() && words[0] == "state") ReadState(words, name, pass.state);
        });
    uint32_t colorKeywords = 0;
    const auto addKeywords = [&](const std::vector<std::string>& words, int, size_t, size_t) {
        const bool isForColor = !words.empty() && words[0] == "color_keywords";
        if (!isForColor && (words.empty() || words[0] != "keywords")) return;
        AddKeywords(m_Keywords, words, name);
        // Keywords for colour get ordinary bits too; the mask only remembers which ones they are.
        for (size_t i = 1; isForColor && i < words.size(); ++i) colorKeywords |= BitOf(m_Keywords, words[i]);
    };
    EachPragma(m_Common, addKeywords);
    for (const Pass& pass : m_Passes) EachPragma(pass.source, addKeywords);
    // A pass that writes no colour looks the same with or without these keywords, so it ignores
    // them and needs fewer variants. If bit 2 is one of them, the masks 1 and 5 both become 1.
    for (Pass& pass : m_Passes)
        if (!pass.state.writesColor) pass.keywords = ~colorKeywords;
    static const engine::Name frameKeywords[] = {"SHADOWS", "SOFT_SHADOWS", "GRADED"};
    // A table from three flags to keyword bits: entry 5, binary 101, joins the bits of the first
    // and the third name. Names that this shader does not use add nothing.
    for (uint32_t flags = 0; flags < m_FrameBits.size(); ++flags)
        for (int i = 0; i < 3; ++i)
            if (flags >> i & 1) m_FrameBits[flags] |= KeywordBit(frameKeywords[i]);
    m_ShadowPass = FindPass("Shadow");
    m_ReadsColor = Declares(m_Common, "_Color") ||
                   std::ranges::any_of(m_Passes, [](const Pass& pass) { return Declares(pass.source, "_Color"); });
    const auto isPlain = [&](const Pass& pass) {
        // Relies on the file lists that the expansion above has filled.
        return std::ranges::find(pass.files, PlainShadowFile) != pass.files.end();
    };
    m_HasOwnShadow = m_ShadowPass >= 0 && name != "World" && !isPlain(m_Passes[m_ShadowPass]);
    // Comes last because a constructor that throws gets no destructor call, and the list would
    // keep a dangling pointer.
    All().push_back(this);
}

Held<Shader> Shader::Find(std::string_view name) { return FindFile<Shader>(name, ".shader"); }

int Shader::FindPass(std::string_view name) const {
    for (size_t i = 0; i < m_Passes.size(); ++i)
        if (m_Passes[i].name == name) return int(i);
    // A missing pass is an ordinary answer here, unlike a missing kernel in `FindKernel`.
    return -1;
}

uint32_t Shader::KeywordBit(engine::Name keyword) const { return BitOf(m_Keywords, keyword); }

uint32_t Shader::KeywordBits(std::span<const engine::Name> keywords) const {
    uint32_t bits = 0;
    for (const engine::Name keyword : keywords) bits |= KeywordBit(keyword);
    return bits;
}

Program* Shader::Variant(int pass, uint32_t keywords) {
    Pass& found = m_Passes.at(pass);
    // Masking comes before the search, so combinations that differ only in ignored keywords find
    // the same program.
    keywords &= found.keywords;
    for (const auto& [bits, program] : found.variants)
        if (bits == keywords) {
            // `FreeUnused` goes by this stamp, so a program in use has to be asked for again every
            // few frames.
            if (program) program->lastUse = Time::Frame();
            return program.get();
        }
    Device::Require();
    const std::string defines =
        Defines(m_Keywords, keywords) + (Device::IsSoftware() ? "#define SLOW_UNIFORMS 1\n" : "");
    // Both stages compile the same text. `VARYING` turns into `out` for the one and `in` for the
    // other, so a single declaration serves both.
    const ProgramStage stages[] = {{GL_VERTEX_SHADER, defines + "#define VERTEX 1\n#define VARYING out\n"},
                                   {GL_FRAGMENT_SHADER, defines + "#define FRAGMENT 1\n#define VARYING in\n"}};
    std::unique_ptr<Program> program;
    try {
        program = BuildProgram(Name() + "/" + found.name, stages, m_Common + found.source, found.files);
    } catch (const Error& error) {
        Log::Error("{0}", error.what()); // once: what cannot be drawn is left out
    }
    // Left at 0, the stamp would let the next `FreeUnused` drop a program that has just been
    // built.
    if (program) program->lastUse = Time::Frame();
    // The program lies on the heap, so the pointer survives growth of the list, until `FreeUnused`
    // or the end of the shader frees it.
    return found.variants.emplace_back(keywords, std::move(program)).second.get();
}

void Shader::FreeUnused(engine::Name missing) {
    constexpr int64_t FramesKept = 3; // some views are drawn in every second one
    for (Shader* shader : All())
        for (Pass& pass : shader->m_Passes) {
            // With a keyword given, only variants without it are freed, and only in passes that
            // tell the two apart. A pass that ignores the keyword has no variant with it, and
            // would otherwise lose those it still needs.
            const uint32_t bit = shader->KeywordBit(missing) & pass.keywords;
            if (!missing.IsEmpty() && !bit) continue;
            std::erase_if(pass.variants, [&](const auto& variant) {
                // In frame 100 a program last used in frame 96 goes and one from 97 stays. Null
                // entries stay too, or a broken variant would be compiled and logged again.
                return !(variant.first & bit) && variant.second && variant.second->lastUse < Time::Frame() - FramesKept;
            });
        }
}

void Shader::SetGlobalKeyword(engine::Name keyword, bool isOn) {
    // Without this a keyword could enter the list twice, and the version would change for nothing.
    if (IsGlobalKeyword(keyword) == isOn) return;
    if (isOn)
        s_GlobalKeywords.push_back(keyword);
    else
        std::erase(s_GlobalKeywords, keyword);
    ++s_GlobalKeywordVersion;
}

void Shader::SetGlobalKeywords(std::vector<engine::Name> keywords) {
    // The order counts: the same keywords in another order are a change.
    if (keywords == s_GlobalKeywords) return;
    s_GlobalKeywords = std::move(keywords);
    ++s_GlobalKeywordVersion;
}

bool Shader::IsGlobalKeyword(engine::Name keyword) {
    return std::ranges::find(s_GlobalKeywords, keyword) != s_GlobalKeywords.end();
}
std::span<const Name> Shader::GlobalKeywords() { return s_GlobalKeywords; }
uint32_t Shader::GlobalKeywordVersion() { return s_GlobalKeywordVersion; }

ComputeShader::ComputeShader() = default;
ComputeShader::~ComputeShader() = default;

ComputeShader::ComputeShader(std::string name, std::string source, std::filesystem::path folder) {
    SetName(name);
    // Kernels are read from the file's own text before expansion, so an include cannot add any;
    // keywords are gathered afterwards from the expanded text.
    EachPragma(source, [&](const std::vector<std::string>& words, int line, size_t, size_t) {
        if (words.empty() || words[0] != "kernel") return;
        if (words.size() < 2) Raise(Format("{0}.compute:{1}: a kernel needs a name", name, line));
        Kernel& kernel = m_Kernels.emplace_back();
        kernel.name = words[1];
        kernel.variants = std::make_shared<ProgramVariants>();
        // Up to three sizes may follow the name. "kernel Blur 8 8" sets the first two and leaves
        // the third at its default; zero or a word that is no number becomes 1.
        for (size_t i = 0; i < 3 && i + 2 < words.size(); ++i)
            kernel.size[i] = std::max(1, std::atoi(words[i + 2].c_str()));
    });
    if (m_Kernels.empty()) Raise(Format("Compute shader {0} has no #pragma kernel", name));
    m_Files = {name + ".compute"};
    m_Source = ExpandIncludes(source, 1, folder, m_Files);
    EachPragma(m_Source, [&](const std::vector<std::string>& words, int, size_t, size_t) { // those of includes too
        if (!words.empty() && words[0] == "keywords") AddKeywords(m_KnownKeywords, words, name);
    });
}

Held<ComputeShader> ComputeShader::Find(std::string_view name) { return FindFile<ComputeShader>(name, ".compute"); }

Held<ComputeShader> ComputeShader::Copy() const {
    const Held<ComputeShader> copy = NewAsset<ComputeShader>(Name());
    copy->m_Source = m_Source;
    copy->m_Files = m_Files;
    copy->m_KnownKeywords = m_KnownKeywords;
    // `variants` in each kernel is a shared pointer, so copies use the same compiled programs, and
    // what one of them builds the others find.
    copy->m_Kernels = m_Kernels;
    copy->m_Values = m_Values;
    return copy;
}

int ComputeShader::FindKernel(std::string_view name) const {
    for (size_t i = 0; i < m_Kernels.size(); ++i)
        if (m_Kernels[i].name == name) return int(i);
    Raise(Format("Compute shader {0} has no kernel {1}", Name(), name));
}

ComputeShader::Kernel& ComputeShader::At(int kernel) {
    // The cast catches negative numbers too.
    if (size_t(kernel) >= m_Kernels.size()) Raise(Format("Compute shader {0} has no kernel {1}", Name(), kernel));
    return m_Kernels[kernel];
}

std::array<int, 3> ComputeShader::GroupSize(int kernel) const {
    // `At` is not const, but only the size is read from it here.
    return const_cast<ComputeShader*>(this)->At(kernel).size;
}
void ComputeShader::SetBuffer(int kernel, engine::Name name, const Held<GraphicsBuffer>& buffer) {
    At(kernel).resources.SetBuffer(name, buffer);
}
void ComputeShader::SetTexture(int kernel, engine::Name name, const Held<Texture>& texture, int mip) {
    At(kernel).resources.SetTexture(name, texture, mip);
}

bool ComputeShader::Use(int index) {
    Kernel& kernel = At(index);
    Device::Require();
    uint32_t keywords = 0;
    // Global keywords that this shader never mentions add no bit and cause no further variant.
    for (const engine::Name keyword : s_GlobalKeywords) keywords |= BitOf(m_KnownKeywords, keyword);
    ProgramVariants& variants = *kernel.variants;
    auto variant = std::ranges::find(variants, keywords, [](const auto& v) { return v.first; });
    if (variant == variants.end()) {
        // The group size has to be fixed when compiling, so it is written in front of the source
        // together with the keywords.
        const ProgramStage stage{
            GL_COMPUTE_SHADER,
            Defines(m_KnownKeywords, keywords) +
                Format("#define COMPUTE 1\nlayout(local_size_x = {0}, local_size_y = {1}, local_size_z = {2}) in;\n",
                       kernel.size[0], kernel.size[1], kernel.size[2])};
        std::unique_ptr<Program> program;
        try {
            program = BuildProgram(Name() + "/" + kernel.name, {&stage, 1},
                                   m_Source + "\nvoid main() { " + kernel.name + "(); }\n", m_Files);
        } catch (const Error& error) {
            Log::Error("{0}", error.what());
        }
        variants.emplace_back(keywords, std::move(program));
        // Adding may have moved the list in memory, so the old iterator cannot be used any more.
        variant = variants.end() - 1;
    }
    if (!variant->second) return false;
    DeviceState::UseProgram(variant->second->handle);
    // Nearest first: what was set for the kernel wins over the shader's values, and those over the
    // global ones. The program has to be in use by now, as plain uniform calls go to the current
    // one.
    const ShaderValues* sets[] = {&kernel.resources, &m_Values, &ShaderValues::Global()};
    variant->second->Apply(sets);
    // The counterpart of `MarkWritten` after each dispatch: GL does not by itself make what
    // shaders wrote to buffers and images visible to later reads.
    DeviceState::SettleWrites();
    return true;
}

void ComputeShader::Dispatch(int kernel, int x, int y, int z) {
    // `Use` comes first, so even an empty dispatch builds the program and sets its values.
    if (!Use(kernel) || x <= 0 || y <= 0 || z <= 0) return;
    glDispatchCompute(x, y, z);
    DeviceState::MarkWritten();
}

void ComputeShader::DispatchIndirect(int kernel, const GraphicsBuffer& arguments, int offset) {
    // GL reads three 32-bit group counts, which makes 12 bytes. In a buffer of 64 bytes, an offset
    // of 52 just fits and 56 raises an error.
    if (offset < 0 || offset + 12 > int(arguments.Size())) Raise("Arguments of a dispatch lie outside their buffer");
    if (!Use(kernel)) return;
    glBindBuffer(GL_DISPATCH_INDIRECT_BUFFER, arguments.Handle());
    glDispatchComputeIndirect(offset);
    DeviceState::MarkWritten();
}

}
