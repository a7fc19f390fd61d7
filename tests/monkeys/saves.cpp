// monkey_saves SEED COUNT: see tests/monkey.

#include <array>
#include <atomic>
#include <csignal>
#include <fmt/format.h>
#include <fstream>
#include <functional>
#include <random>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include "core/platform/app_folders.h"
#include "engine/base/text/log.h"
#include "saving/slot_store.h"

namespace fs = std::filesystem;

namespace {

// The reports start at 0 and so does the money of a slot that cannot be read, so this count also
// bounds what a lost game would be compared with.
constexpr int slotCount = GlobalDefine::SAVE_SLOT_COUNT;

// Shared with the player's process, so that it outlives each kill. A saved game is known by its money.
struct Reports {
    std::array<std::atomic<int>, slotCount> saved{}, begun{};  // begun: may be on the disk although nobody said so
    // Counts on across kills and restored backups, so no two games share a number. The first is 1,
    // since 0 stands for a slot without a game.
    std::atomic<int> money = 0;
    std::atomic<bool> isPlaying = false;
};

// Ends the process at once with code 1. In a player's process, that is how Kill tells a fault from
// its own signal.
[[noreturn]] void Fail(const std::string& why) {
    fmt::print(stderr, "{}\n", why);
    std::_Exit(1);
}

// Every game that was reported as saved must be there. Then saves one after the other, until it is killed.
[[noreturn]] void Play(const fs::path& file, Reports& reports, unsigned seed) {
    Log::SetListener([](Log::Level level, std::string_view line) {
        if (level == Log::Level::Error) Fail(fmt::format("The log says: {}", line));
    });
    Preferences store(file, CanReadStored);
    SlotStore& slots = SlotStore::I();
    for (int slot = 0; slot < slotCount; ++slot) {
        const SaveSlotData* data = slots.Read(slot);
        // A slot that cannot be read counts as 0, which passes only while 0 is among the reported
        // numbers. With 7 saved and 9 begun, the disk may hold 7 or 9, as the kill may have come
        // before or after the write took hold.
        const int money = data ? data->mony : 0, saved = reports.saved[slot], begun = reports.begun[slot];
        if (money != saved && money != begun)
            Fail(fmt::format("Slot {} holds {} instead of {} or {}", slot, money, saved, begun));
        // A game that is damaged before it is in both files keeps its header until the player chooses it.
        if (data && slots.Headers().header[slot].mony != money)
            Fail(fmt::format("The header of slot {} is another", slot));
        // Settles on what was found. If that is 7, a 9 that turns up in a later round is a fault.
        reports.saved[slot] = reports.begun[slot] = money;
    }
    store.Remove(Preferences::recoveredKey);
    reports.isPlaying = true;

    std::mt19937 random(seed);
    SaveSlotData data;
    for (SaveSlotHeaderSet headers = slots.Headers();;) {
        const int slot = static_cast<int>(random() % slotCount);
        data.mony = ++reports.money;
        headers.header[slot] = HeaderOf(data, false);
        // Must come before the write, and the report as saved after it. Otherwise a kill in
        // between would leave a game on the disk that no report knows.
        reports.begun[slot] = data.mony;
        if (!slots.Write(slot, data, headers)) Fail("A game could not be saved");
        reports.saved[slot] = data.mony;
    }
}

// Harms the files only between two players, as each one is reaped before the next round. The
// player that starts afterwards compares the slots with the shared reports, and its exit tells
// this process of a fault.
class Tormentor {
public:
    Tormentor(unsigned seed, fs::path folder) : m_Random(seed), m_Folder(std::move(folder)) {}

    // Does something to the files, kills the game while it opens them, and again while it saves.
    void Round() {
        fs::remove(m_File.string() + ".old-1");  // they would fill the disk
        if (fs::exists(m_File)) DoSomethingTo(m_File);
        if (Draw(2)) Kill(Start(), Draw(20'000));
        const pid_t player = Start();
        while (!m_Reports.isPlaying && waitpid(player, nullptr, WNOHANG) == 0) usleep(100);
        // A player that failed during the wait has been reaped there, so the waitpid in Kill
        // returns -1 and the fault is still reported.
        Kill(player, Draw(30'000));
    }

private:
    int Draw(int count) { return std::uniform_int_distribution(0, count - 1)(m_Random); }

    pid_t Start() {
        // Cleared before the fork, or the flag of the previous player would end the wait in Round
        // at once.
        m_Reports.isPlaying = false;
        const auto seed = static_cast<unsigned>(m_Random());
        const pid_t player = fork();
        if (player == 0) Play(m_File, m_Reports, seed);
        return player;
    }

    void Kill(pid_t player, int microseconds) {
        usleep(static_cast<unsigned>(microseconds));
        kill(player, SIGKILL);
        int status = 0;
        // A player never ends well by itself, so any end but this signal is a fault, even one that
        // came before the kill.
        if (waitpid(player, &status, 0) != player || !WIFSIGNALED(status) || WTERMSIG(status) != SIGKILL)
            Fail(fmt::format("It happened after \"{}\"; the files are in {}", m_Last, m_Folder.string()));
    }

    void DoSomethingTo(const fs::path& file) {
        const std::pair<const char*, std::function<void()>> mishaps[] = {
            {"nothing", [] {}},
            {"a damaged page", [&] { DamagePage(file); }},
            {"a damaged copy", [&] { DamagePage(file.string() + ".copy"); }},
            {"a cut file", [&] { fs::resize_file(file, fs::file_size(file) * Draw(100) / 100); }},
            {"a deleted file", [&] { fs::remove(file); }},
            {"a backup made", [&] { CopyReports(m_Reports, m_Backup), Copy(file, m_Folder / "backup"); }},
            {"a backup restored",
             [&] {
                 if (fs::exists(m_Folder / "backup")) CopyReports(m_Backup, m_Reports), Copy(m_Folder / "backup", file);
             }},
        };
        const auto& [name, happen] = mishaps[Draw(std::ssize(mishaps))];
        m_Last = name;
        happen();
    }

    void DamagePage(const fs::path& file) {
        constexpr int page = 4096;
        const char byte = "\0\xff\x55"[Draw(3)];
        const auto pages = static_cast<int>(fs::file_size(file)) / page;
        // Opened for reading too, since writing alone would empty the file. With 40,960 bytes
        // there are 10 pages, and a draw of 3 overwrites bytes 12,288 to 16,383.
        std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(Draw(pages) * page)
            << std::string(page, byte);
    }

    static void Copy(const fs::path& from, const fs::path& to) {
        fs::copy_file(from, to, fs::copy_options::overwrite_existing);
    }
    static void CopyReports(const Reports& from, Reports& to) {
        for (int slot = 0; slot < slotCount; ++slot) {
            to.saved[slot] = from.saved[slot].load();
            to.begun[slot] = from.begun[slot].load();
        }
    }

    std::mt19937 m_Random;
    // The file's path is built from the folder, which must therefore be declared first.
    fs::path m_Folder, m_File = m_Folder / "preferences.db";
    // An ordinary member would be copied by the fork, and the player's reports would never get
    // back here. The backup below can be one, as only this process uses it.
    Reports& m_Reports =
        *new (mmap(nullptr, sizeof(Reports), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) Reports;
    Reports m_Backup;
    std::string m_Last;
};

}  // namespace

int main(int count, char** arguments) {
    if (count != 3) return fmt::print(stderr, "usage: monkey_saves SEED COUNT\n"), 2;
    AppFolders::I().builtIn = "content/start";
    const fs::path folder = fs::temp_directory_path() / fmt::format("monkey-saves-{}", getpid());
    fs::create_directories(folder);
    Tormentor tormentor(std::stoul(arguments[1]), folder);
    const int rounds = std::stoi(arguments[2]);
    for (int round = 0; round < rounds; ++round) tormentor.Round();
    // Reached only without a fault: Fail ends the process before this, so the files that its
    // message names remain.
    fs::remove_all(folder);
    fmt::print("{} rounds, no game lost\n", rounds);
}
