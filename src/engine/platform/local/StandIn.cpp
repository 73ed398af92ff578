/*
 * Gives the local services a common clock, a queue of delayed answers, a store and a simulated
 * download. StandIn::Answer stamps a call with its due time; Tick, run in the input phase,
 * advances the clock, makes the calls that are due and then lets the store tick. Transfer copies
 * into a ".part" beside its target as far as the bandwidth allows and renames that at the end.
 */
#include "engine/platform/local/StandIn.h"
#include "engine/loop/Loop.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Component.h"
#include "engine/storage/Preferences.h"

namespace engine {
namespace {

struct Answer {
    double due;
    std::function<void()> call;
};
std::vector<Answer> s_Answers;
double s_Now = 0;
bool s_IsFrozen = false;
std::unique_ptr<Preferences>& Opened() {                    // only once a service was used
    static auto& store = *new std::unique_ptr<Preferences>; // flushed on quit; nothing may run after main has ended
    return store;
}

const AtPhase s_Tick(Phase::Input, "services", &Services::Tick);
const bool s_ClearsUp = [] {
    Loop::OnQuit("services", [] {
        s_Answers.clear();
        s_IsFrozen = false;
        if (Opened()) Opened()->Flush();
    });
    return true;
}();

}

Services::StandIns& Services::Local() {
    static StandIns local;
    return local;
}

bool Services::IsLoopFrozen() { return s_IsFrozen; }

void Services::Tick(float seconds) {
    s_Now += seconds;
    // Requests from an answer wait for the next frame at least.
    std::vector<Answer> due;
    for (size_t i = 0; i < s_Answers.size();) {
        if (s_Answers[i].due > s_Now) {
            ++i;
            continue;
        }
        // Moved out before the calls begin, as a call may add to s_Answers. Erasing keeps the
        // order, so answers due in the same tick run in the order they were requested.
        due.push_back(std::move(s_Answers[i]));
        s_Answers.erase(s_Answers.begin() + ptrdiff_t(i));
    }
    for (const Answer& answer : due) Guarded(nullptr, "services", answer.call);
    if (Opened()) Opened()->Tick();
}

void StandIn::Answer(std::function<void()> answer, float after) {
    s_Answers.push_back({s_Now + after, std::move(answer)});
}
void StandIn::FreezeLoop(bool isFrozen) { s_IsFrozen = isFrozen; }

Preferences& StandIn::Store() {
    static std::filesystem::path folder;
    if (!Opened()) Opened() = std::make_unique<Preferences>();
    // Opens at the first use and again once the data folder has changed. The Preferences object
    // stays the same, so references to it remain valid.
    if (folder != Platform::DataFolder()) Opened()->Open((folder = Platform::DataFolder()) / "services");
    return *Opened();
}

Transfer::Transfer(std::filesystem::path from, std::filesystem::path to)
    : m_From(std::move(from)), m_To(std::move(to)) {
    std::error_code error;
    if (std::filesystem::is_directory(m_From, error)) {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(m_From, error)) {
            if (!entry.is_regular_file()) continue;
            m_Files.push_back(entry.path().lexically_relative(m_From));
            m_Size += entry.file_size();
        }
    } else if (std::filesystem::is_regular_file(m_From, error)) {
        m_Files.emplace_back();
        m_Size = std::filesystem::file_size(m_From);
    }
}

Transfer::State Transfer::Advance(float seconds) {
    // Nothing was found to copy: the source is missing or a folder without files.
    if (m_Files.empty() && !m_In.is_open() && m_Copied == 0) return State::Refused;
    std::error_code error;
    // Unused bandwidth carries over: at 10 bytes per second, 0.05 s earn half a byte, so every
    // second step copies one. At 2,000,000 they earn 100,000, read as 65,536 and 34,464.
    m_Credit += seconds * Services::Local().bytesPerSecond;
    std::array<char, 65536> bytes;
    for (;;) {
        if (!m_In.is_open()) {
            if (m_Files.empty()) break;
            const auto path = [&](const std::filesystem::path& root) {
                return m_Files.back().empty() ? root : root / m_Files.back();
            };
            std::filesystem::create_directories(path(Part()).parent_path(), error);
            m_In.open(path(m_From), std::ios::binary);
            m_Out.open(path(Part()), std::ios::binary);
            // An unreadable source counts as Refused, a target that cannot be opened as Full.
            if (!m_In || !m_Out) return m_In ? State::Full : State::Refused;
            m_Files.pop_back();
        }
        if (m_Credit < 1) return State::Running;
        m_In.read(bytes.data(), std::streamsize(std::min<double>(m_Credit, bytes.size())));
        const auto count = m_In.gcount();
        m_Out.write(bytes.data(), count);
        m_Credit -= float(count);
        m_Copied += uint64_t(count);
        // A read that stops exactly at the end of the file does not fail yet; the next one does,
        // with 0 bytes. Done may therefore come a step after everything is copied.
        if (!m_In) {
            m_In.close(), m_In.clear();
            m_Out.close();
        }
        // Comes after the close, which flushes and can fail too.
        if (!m_Out) return State::Full;
    }
    // The old target stays until here and has to go first, since rename does not replace a folder
    // with content. Advance must not be called again after Done: this would remove the result.
    std::filesystem::remove_all(m_To, error);
    std::filesystem::rename(Part(), m_To, error);
    return error ? State::Full : State::Done;
}

void Transfer::Cancel() {
    m_In.close();
    m_Out.close();
    std::error_code error;
    std::filesystem::remove_all(Part(), error);
}

std::filesystem::path Below(const std::filesystem::path& root, std::string_view path) {
    // Joining an absolute path would replace the root instead of extending it. "/a" becomes "a",
    // and "//" becomes empty, which gives the root itself.
    path.remove_prefix(std::min(path.find_first_not_of('/'), path.size()));
    const std::filesystem::path relative(path);
    // Refuses each "..", even in "a/../b", which would end up inside the root.
    for (const auto& step : relative)
        if (step == "..") return {};
    return relative.empty() ? root : root / relative;
}

}
