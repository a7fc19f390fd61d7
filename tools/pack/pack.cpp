#include "pack.h"

#include <algorithm>
#include <fmt/core.h>
#include <tuple>
#include <unistd.h>

#include "archive.h"
#include "core/common/system_define.h"
#include "core/packages/crc_helper.h"
#include "core/packages/package_places.h"
#include "engine/base/on_all_cores.h"
#include "engine/base/storage/package.h"
#include "engine/base/storage/whole_file.h"
#include "engine/base/text/json.h"
#include "made_by.h"
#include "nearest.h"

namespace fs = std::filesystem;

namespace {

const std::string indexBefore = "index.before";
constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
constexpr std::string_view cannotWrite = "cannot be written; is the disk full?";

void RemoveOthers(const fs::path& folder, const std::set<std::string>& wanted) {
    std::error_code error;  // it need not exist yet
    for (const auto& entry : fs::directory_iterator(folder, error))
        if (!wanted.contains(entry.path().filename().string())) fs::remove_all(entry.path());
}

}  // namespace

std::string ReadWhole(const fs::path& file) {
    std::string text = FileExistsRead(file).value_or("");
    return text.starts_with(byteOrderMark) ? text.substr(byteOrderMark.size()) : text;
}

Pack::Pack(fs::path contentFolder, const fs::path& outFolder)
    : content(std::move(contentFolder)),
      shipped(outFolder / PackagePlaces::VersionName),
      m_Made(outFolder / "made"),
      m_Served(outFolder / "served" / PackagePlaces::VersionName) {
    const fs::path sheet = content / "ui/style.xml";
    if (fs::exists(sheet) && !style.ReadText(ReadWhole(sheet))) Error(Place(sheet), 1, "is no style sheet");
}

void Pack::Error(std::string_view file, int line, std::string_view text) {
    Refused(fmt::format("{}: error: {}", Location(file, line), text));
}

void Pack::Warning(std::string_view file, int line, std::string_view text) {
    const std::scoped_lock lock(m_Telling);
    fmt::print(stderr, "{}: warning: {}\n", Location(file, line), text);
}

// As an editor opens it, also where the caller names the file from content/ on.
std::string Pack::Location(const fs::path& file, int line) const {
    const bool isInContent = file.is_relative() && !file.empty() && fs::exists(content / *file.begin());
    const std::string place = isInContent ? Place(content / file) : file.string();
    return line > 0 ? fmt::format("{}:{}", place, line) : place;
}

std::string Pack::Place(const fs::path& file) const {
    return (content.filename() / fs::relative(file, content)).string();
}

void Pack::Add(std::string_view package, std::string_view asset, std::string bytes) {
    m_Packages[std::string(package)].added[std::string(asset)] = std::move(bytes);
}

void Pack::Make(std::string_view package, std::string_view recipe, std::string_view file, int line,
                std::function<Assets()> make) {
    MakeWith(madeBy, package, recipe, file, line, std::move(make));
}

void Pack::MakeWith(std::string_view codeDigest, std::string_view package, std::string_view recipe,
                    std::string_view file, int line, std::function<Assets()> make) {
    m_Packages[std::string(package)].jobs.push_back(
        {Digest(std::string(recipe).append(codeDigest)), std::string(file), line, std::move(make)});
}

std::string Pack::StampOf(const fs::path& source) {
    // The project's own files get a new time with every checkout. Those of the art packages are many and large.
    if (source.is_relative()) return fmt::format("{} {}\n", source.string(), Digest(ReadWhole(source)));
    std::error_code error;
    return fmt::format("{} {} {}\n", source.string(), fs::file_size(source, error),
                       fs::last_write_time(source, error).time_since_epoch().count());
}

bool Pack::Write() {
    fs::create_directories(m_Made);
    CheckNeeds();
    MakeAll();
    if (m_Errors > 0) return false;

    TakeOverOtherSet();
    fs::create_directories(shipped);
    AssetBundleInfo index{BuildParam::ASSET_BUNDLE_VERSION, {}};
    for (const auto& [name, contents] : m_Packages) {
        AssetBundleRecord record{name};
        if (!WritePackage(name, contents, record)) {
            Error((shipped / name).string(), 0, cannotWrite);
            return false;
        }
        index.records.push_back(record);
    }
    const std::string text = std::string(byteOrderMark) + Json::Write(index);
    if (AssetBundleInfo accepted; !AssetBundleInfo::Accept(text, accepted)) {
        Error(shipped.string(), 0, "the game would refuse this list of packages: are two of them equal?");
        return false;
    }
    ForgetOldResults(index, IndexBefore(index));
    if (!WriteFile(shipped / PackagePlaces::AssetInfoName, text))
        Error((shipped / PackagePlaces::AssetInfoName).string(), 0, cannotWrite);
    else
        LinkServedNames(index);
    return m_Errors == 0;
}

// After a change of the number only what has changed with it is written.
void Pack::TakeOverOtherSet() const {
    if (fs::exists(shipped)) return;
    for (const auto& entry : fs::directory_iterator(shipped.parent_path())) {
        const std::string name = entry.path().filename();
        if (std::ranges::all_of(name, [](unsigned char c) { return std::isdigit(c); }) &&
            fs::exists(entry.path() / PackagePlaces::AssetInfoName))
            return fs::rename(entry.path(), shipped);
    }
}

// The last index that differs from this one. Its packages stay on the server for players who are downloading just then.
AssetBundleInfo Pack::IndexBefore(const AssetBundleInfo& index) const {
    const fs::path note = m_Made / indexBefore;
    const std::string last = FileExistsRead(shipped / PackagePlaces::AssetInfoName).value_or("");
    AssetBundleInfo before;
    if (AssetBundleInfo::Accept(last, before) && !SameFields(before, index)) {
        WriteFile(note, last);
        return before;
    }
    before = {};
    AssetBundleInfo::Accept(FileExistsRead(note).value_or(""), before);
    return before;
}

// A download asks for each file by a checksum. With these second names any static file server can serve the folder.
void Pack::LinkServedNames(const AssetBundleInfo& index) {
    fs::create_directories(m_Served);
    const auto link = [&](std::string_view file, const std::string& servedName) {
        const fs::path served = m_Served / servedName;
        std::error_code error;
        if (fs::equivalent(shipped / file, served, error)) return;
        fs::remove(served, error);
        fs::create_hard_link(shipped / file, served, error);
        if (error && !fs::copy_file(shipped / file, served, error)) Error(served.string(), 0, cannotWrite);
    };
    for (const AssetBundleRecord& record : index.records) link(record.s1, record.FileName());
    link(PackagePlaces::AssetInfoName, PackagePlaces::IndexName());  // last: it names the others
}

// Many scripts or templates may use one wrong line, and most of a long list follows from its beginning.
void Pack::Refused(std::string_view line) {
    constexpr std::size_t most = 20;
    const std::scoped_lock lock(m_Telling);
    ++m_Errors;
    if (m_Told.size() > most || !m_Told.emplace(line).second) return;
    fmt::print(stderr, "{}\n", m_Told.size() > most ? "Further errors are left out." : line);
}

void Pack::CheckNeeds() {
    std::set<std::string> anywhere;
    for (const auto& name : m_Provided) anywhere.insert("*" + name.substr(name.find('/')));
    m_TableNames.insert(m_Provided.begin(), m_Provided.end());
    std::set<std::tuple<std::string_view, std::string_view, int>> told;  // several templates may nest one fault
    for (const auto& [name, file, line] : m_Needs)
        if (!m_Provided.contains(name) && !anywhere.contains(name) && told.emplace(name, file, line).second)
            Error(file, line,
                  fmt::format("nothing makes {}; the nearest is {}", name,
                              NearestName(name, name.starts_with("*/") ? m_Provided : m_TableNames)));
}

void Pack::MakeAll() {
    std::vector<const Job*> jobs;
    std::set<std::string_view> queued;  // packages may share a result, and only one thread can write it
    for (const auto& [name, contents] : m_Packages)
        for (const auto& job : contents.jobs) {
            std::error_code error;
            // Power that fails soon after a file was written can leave it empty.
            if (const auto size = fs::file_size(m_Made / job.digest, error); !error && size > 0) continue;
            if (queued.insert(job.digest).second) jobs.push_back(&job);
            fs::remove(NoteOf(name));  // a package that was written without this result is not complete
        }
    const bool showsProgress = isatty(STDERR_FILENO) && !jobs.empty();
    std::atomic<std::size_t> done = 0;
    const auto make = [&](std::size_t i) {
        try {
            if (!WriteFile(m_Made / jobs[i]->digest, Bundle(jobs[i]->make()))) Error(m_Made.string(), 0, cannotWrite);
        } catch (const ContentError& error) {
            for (const auto& [line, text] : error.problems) Error(jobs[i]->file, line, text);
        } catch (const std::exception& problem) {
            Error(jobs[i]->file, jobs[i]->line, problem.what());
        }
        if (showsProgress) fmt::print(stderr, "\rMaking pictures, maps and sounds: {} of {}", ++done, jobs.size());
    };
    ForEachOnAllCores(jobs.size(), make, mostJobs);
    if (showsProgress) fmt::print(stderr, "\n");
}

std::string Pack::DigestOf(const Contents& contents) const {
    std::string parts;
    for (const auto& [asset, bytes] : contents.added) parts += asset + " " + Digest(bytes) + "\n";
    for (const auto& job : contents.jobs) parts += job.digest + "\n";
    return Digest(parts);
}

// Holds the record of a package that was written before, after the digest of its contents.
fs::path Pack::NoteOf(const std::string& package) const { return m_Made / (package + ".record"); }

bool Pack::WritePackage(const std::string& name, const Contents& contents, AssetBundleRecord& record) {
    const fs::path file = shipped / name, note = NoteOf(name);
    const std::string digest = DigestOf(contents), known = ReadWhole(note);
    std::error_code error;
    if (known.starts_with(digest) && Json::Read(std::string_view(known).substr(digest.size()), record).empty() &&
        fs::file_size(file, error) == static_cast<std::uintmax_t>(record.l1))
        return true;

    Assets assets = contents.added;
    for (const auto& job : contents.jobs)
        for (auto& [asset, bytes] : Unbundle(ReadWhole(m_Made / job.digest))) {
            if (!assets.emplace(asset, std::move(bytes)).second) Error(name, 0, asset + " is made twice");
        }
    if (m_Errors > 0 || !WriteZip(file, name, assets)) return false;
    const auto package = Package::Open(file);
    if (!package) return false;
    const std::string bytes = ReadWhole(file);
    record = {name, package->Checksum(), CRCHelper::Compute(bytes), static_cast<std::int64_t>(bytes.size())};
    return WriteFile(note, digest + Json::Write(record));
}

void Pack::ForgetOldResults(const AssetBundleInfo& index, const AssetBundleInfo& before) const {
    std::set<std::string> wanted{indexBefore};
    for (const auto& [name, contents] : m_Packages) {
        wanted.insert(name + ".record");
        for (const auto& job : contents.jobs) wanted.insert(job.digest);
    }
    RemoveOthers(m_Made, wanted);

    wanted = {std::string(PackagePlaces::AssetInfoName)};
    std::set<std::string> served{PackagePlaces::IndexName()};
    for (const AssetBundleRecord& record : index.records) {
        wanted.insert(record.s1);
        served.insert(record.FileName());
    }
    for (const AssetBundleRecord& record : before.records) served.insert(record.FileName());
    RemoveOthers(shipped, wanted);
    RemoveOthers(m_Served, served);
    // The server has the sets of earlier numbers as they were released. What is here has changed since.
    RemoveOthers(m_Served.parent_path(), {std::string(PackagePlaces::VersionName), "licences"});
}
