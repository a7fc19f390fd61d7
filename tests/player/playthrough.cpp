#include "player/playthrough.h"

#include <cstdlib>
#include <optional>

#include "core/audio/play_sound.h"
#include "engine/base/text/log.h"
#include "pilot/photographer.h"
#include "player/acts/after_credits.h"
#include "player/acts/day.h"
#include "player/acts/menu.h"
#include "player/acts/menu_tour.h"
#include "player/acts/opening.h"
#include "player/plans/party.h"
#include "player/plans/spending.h"
#include "player/plans/story.h"
#include "player/session.h"
#include "rules/game.h"
#include "tables/Dungeon.h"

namespace fs = std::filesystem;

namespace {

constexpr int daysPerSitting = 4, mostDaysPerChapter = 25;
constexpr int clearedSlot = 5;  // those before it hold the starts of the chapters

std::string PlayTime() {
    const int minutes = static_cast<int>(Session::Game().CalendarTime) / 60;
    return fmt::format("{}:{:02}", minutes / 60, minutes % 60);
}

void PrintChapter(int chapter, const Tally& tally) {
    std::vector<std::string> trips;
    for (const auto& [dungeon, count] : tally.trips)
        trips.push_back(fmt::format("{} {}", Rules::Row(dungeon).DungeonName.en, count));
    fmt::print("Chapter {}: {} days, {} battles, {} defeats, level {}, rank {}, {} gold, play time {} (trips: {})\n",
               chapter, tally.days, tally.battles, tally.defeats, Plans::PartyLevel(),
               static_cast<int>(Session::Game().shopRank), Session::Game().mony, PlayTime(), fmt::join(trips, ", "));
    fmt::print("  {}\n  the purse holds {:.1f} days' income; the books on sale and each skill's next level cost {}\n",
               tally.ledger.Summary(), 1.0 * Session::Game().mony * tally.days / std::max(tally.ledger.Income(), 1),
               Plans::PriceOfWishes());
}

class Playthrough {
public:
    Playthrough(Journal& journal, fs::path saves) : m_Journal(journal), m_Saves(std::move(saves)) {}

    void Run() {
        const PlayOptions& options = m_Journal.options;
        StartProgram();
        options.firstChapter == 1 ? StartNewGame(*m_Session) : LoadGame(*m_Session, options.firstChapter - 1);
        for (int chapter = options.firstChapter; chapter <= options.lastChapter && !HasEnded(); ++chapter)
            PlayChapter(chapter);
        if (!HasEnded()) return;
        WatchEnding(*m_Session, clearedSlot);
        m_Journal.chapter = {};
        PlayAfterCredits(*m_Session, clearedSlot);
        if (const auto missing = m_Journal.checklist.Missing(); options.firstChapter == 1 && !missing.empty())
            m_Session->Fail(fmt::format("The player never got to {}", fmt::join(missing, ", ")));
        fmt::print("Reached the credits\n");
    }

private:
    bool HasEnded() const { return m_Session->Scene() == "Ending"; }

    void StartProgram() {
        m_Session.emplace(m_Journal);
        m_Session->Start({.language = m_Journal.options.language, .playerFolder = m_Saves});
    }

    void QuitAndContinue() {
        StartProgram();
        ContinueGame(*m_Session);
        CheckKeptOptions(*m_Session);
    }

    void FinishDay() {
        try {
            PlayDay(*m_Session);
        } catch (const Quit&) {
            QuitAndContinue();
            FinishDay();
        }
    }

    void PlayChapter(int chapter) {
        m_Journal.chapter = {};
        m_Journal.checklist.BeginChapter();
        ReturnToSquare(*m_Session);
        SaveGame(*m_Session, chapter - 1);
        while (!HasEnded() && Plans::Chapter() == chapter) {
            if (++m_Journal.chapter.days > mostDaysPerChapter) m_Session->Fail("The story does not go on");
            if (++m_Journal.day % daysPerSitting == 0) QuitAndContinue();
            FinishDay();
            if (m_Journal.options.logsDays) PrintDay();
        }
        PrintChapter(chapter, m_Journal.chapter);
    }

    void PrintDay() const {
        const GameState& game = Session::Game();
        std::vector<std::string_view> gear;
        for (const CharacterInfo& member : game.playerInfo)
            gear.push_back(NameOf(member.saveParam.equip[0].label).substr(6));
        for (const int member : {0, 1})
            gear.push_back(NameOf(game.playerInfo[member].saveParam.equip[3].label).substr(6));
        fmt::print("  day {} {}: {}, {} battles, level {}, rank {} (sales {}, happiness {}), {} gold, {}\n",
                   m_Journal.day, PlayTime(), NameOf(game.dungeonLabel), m_Journal.battles, Plans::PartyLevel(),
                   static_cast<int>(game.shopRank), game.rankMony, game.happyPoint, game.mony, fmt::join(gear, " "));
    }

    Journal& m_Journal;
    fs::path m_Saves;
    std::optional<Session> m_Session;
};

// Laid out like the player's own data folder, so that XDG_DATA_HOME can point at it.
fs::path PrepareFolders(const fs::path& folder, bool isNewGame) {
    const fs::path saves = folder / "data/Vorna/Quorvellane";
    for (const fs::path& part : {saves, folder / "pictures", folder / "bosses"}) {
        if (isNewGame) fs::remove_all(part);
        fs::create_directories(part);
    }
    fs::remove(folder / "stuck.png");
    return saves;
}

}  // namespace

bool PlayThrough(const PlayOptions& options) {
    std::string scratch = fs::temp_directory_path() / "playthrough-XXXXXX";
    const fs::path folder = options.folder.empty() ? fs::path(mkdtemp(scratch.data())) : options.folder;
    for (const char* part : {"pictures", "bosses"})
        if (fs::exists(folder / part) && !fs::exists(folder / "data/Vorna")) {
            fmt::print(stderr, "{}/{} would be deleted, but no play-through made it\n", folder.string(), part);
            return false;
        }
    const fs::path saves = PrepareFolders(folder, options.firstChapter == 1);
    std::optional<Photographer> photographer;
    if (options.takesPictures && !options.folder.empty()) photographer.emplace();

    Journal journal{.options = options, .photographer = photographer ? &*photographer : nullptr};
    const Log::Listener previous = Log::SetListener([&](Log::Level level, std::string_view text) {
        if (level == Log::Level::Error || (level == Log::Level::Warning && !IsOrdinarySoundWarning(text)))
            journal.Report(std::string(text));
    });
    try {
        Playthrough(journal, saves).Run();
    } catch (const Stuck& stuck) {
        journal.Report(stuck.what());
    }
    Log::SetListener(previous);
    if (options.folder.empty()) fs::remove_all(folder);
    return journal.faults.empty();
}
