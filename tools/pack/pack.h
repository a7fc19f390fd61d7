#pragma once

#include <atomic>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <mutex>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "core/packages/asset_bundle_info.h"
#include "engine/base/templates/style.h"

// Thrown by a job that knows which lines of its file are wrong.
struct ContentError {
    struct Problem {
        int line;
        std::string text;
    };
    std::vector<Problem> problems;
};

// One run of the content compiler: sources in content/ become packages, an ordinary ZIP file each, and their index.
// Equal sources give equal bytes, and only what changed is made again.
class Pack {
public:
    using Assets = std::map<std::string, std::string>;  // bytes by asset name

    Pack(std::filesystem::path content, const std::filesystem::path& out);

    // Reports wrong content with its location, where line 0 is the whole file. Nothing is written after an error. Safe
    // to call from any thread.
    void Error(std::string_view file, int line, std::string_view text);
    void Warning(std::string_view file, int line, std::string_view text);
    void Refused(std::string_view line);  // an error whose text has its location already
    int Errors() const { return m_Errors; }

    // An asset that is quickly made.
    void Add(std::string_view package, std::string_view asset, std::string bytes);

    // For assets that take time: they are made in parallel, and only when the recipe has changed. The recipe must
    // contain everything that the result depends on, sources by their StampOf. What `make` throws is reported as an
    // error at that location.
    void Make(std::string_view package, std::string_view recipe, std::string_view file, int line,
              std::function<Assets()> make);
    // The same for work whose code is not in pack/media; `codeDigest` changes with that code.
    void MakeWith(std::string_view codeDigest, std::string_view package, std::string_view recipe, std::string_view file,
                  int line, std::function<Assets()> make);
    static std::string StampOf(const std::filesystem::path& source);

    // What one part of the content uses of another is named "package/name": sprites and pictures, sounds, templates.
    // Write reports every use that nobody provides, with its location and the nearest existing name. "*/name" may be in
    // any package.
    void Provide(std::string name) { m_Provided.insert(std::move(name)); }
    // A name that only tables may use: messages suggest it to them.
    void ProvideForTables(std::string name) { m_TableNames.insert(std::move(name)); }
    void Need(std::string name, std::string_view file, int line) {
        m_Needs.push_back({std::move(name), std::string(file), line});
    }

    // Makes the remaining assets and writes what changed. Returns false, after reporting why, when something went
    // wrong.
    bool Write();

    // The file as it is named in messages: below content/.
    std::string Place(const std::filesystem::path& file) const;

    const std::filesystem::path content, shipped;  // the packages, under the names by which a game finds them
    Style style;                                   // content/ui/style.xml
    std::size_t mostJobs = -1;                     // that run at once; each takes up to half a gigabyte

private:
    struct Job {
        std::string digest;  // of its recipe; the result is kept under this name
        std::string file;
        int line;
        std::function<Assets()> make;
    };
    struct Contents {
        Assets added;
        std::vector<Job> jobs;
    };

    struct Use {
        std::string name, file;
        int line;
    };

    std::string Location(const std::filesystem::path& file, int line) const;
    void CheckNeeds();
    void MakeAll();
    std::string DigestOf(const Contents& contents) const;
    std::filesystem::path NoteOf(const std::string& package) const;
    bool WritePackage(const std::string& name, const Contents& contents, AssetBundleRecord& record);
    void TakeOverOtherSet() const;
    void LinkServedNames(const AssetBundleInfo& index);
    AssetBundleInfo IndexBefore(const AssetBundleInfo& index) const;
    void ForgetOldResults(const AssetBundleInfo& index, const AssetBundleInfo& before) const;

    std::map<std::string, Contents, std::less<>> m_Packages;
    std::set<std::string, std::less<>> m_Provided;
    std::set<std::string, std::less<>> m_TableNames;
    std::vector<Use> m_Needs;
    std::filesystem::path m_Made;    // results of Make
    std::filesystem::path m_Served;  // the packages under the names by which a download asks for them
    std::mutex m_Telling;
    std::set<std::string, std::less<>> m_Told;
    std::atomic<int> m_Errors = 0;
};

// Empty if there is none. Leaves out the byte order mark that some editors write.
std::string ReadWhole(const std::filesystem::path& file);
