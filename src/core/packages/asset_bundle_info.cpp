#include "core/packages/asset_bundle_info.h"

#include <algorithm>
#include <fmt/core.h>
#include <set>

#include "core/common/system_define.h"
#include "engine/base/text/json.h"

namespace {

// A name from outside becomes a file name: letters, digits, "_" and "-" only.
bool IsPlainName(const std::string& name) {
    return !name.empty() && name.size() <= 64 && std::all_of(name.begin(), name.end(), [](unsigned char c) {
        return std::isalnum(c) || c == '_' || c == '-';
    });
}

// Of several records with one name the first counts.
void DropRepeatedNames(AssetBundleInfo& info) {
    std::set<std::string> names;
    std::erase_if(info.records, [&](const AssetBundleRecord& record) { return !names.insert(record.s1).second; });
}

// Two packages in one file would replace each other at every start.
bool SharesFiles(const AssetBundleInfo& info) {
    std::set<std::uint32_t> files;
    return !std::ranges::all_of(info.records,
                                [&](const AssetBundleRecord& record) { return files.insert(record.u1).second; });
}

bool IsSound(const AssetBundleInfo& info) {
    constexpr std::size_t mostRecords = 10000;
    constexpr std::int64_t largest = INT32_MAX;  // of all together: the download counts its progress in an int
    return info.records.size() <= mostRecords &&
           std::all_of(info.records.begin(), info.records.end(),
                       [](const AssetBundleRecord& record) {
                           return IsPlainName(record.s1) && record.l1 >= 0 && record.l1 < largest;
                       }) &&
           info.GetAllRecordSize() < largest && !SharesFiles(info);
}

}  // namespace

void AssetBundleRecord::Update(const AssetBundleRecord& record) {
    u1 = record.u1;
    u2 = record.u2;
    l1 = record.l1;
}

std::string AssetBundleRecord::FileName() const { return fmt::format("{:x}.asset", u1); }

void AssetBundleInfo::AddRecord(std::string name, std::uint32_t crc1, std::uint32_t crc2, std::int64_t size) {
    records.push_back({std::move(name), crc1, crc2, size});
}

const AssetBundleRecord* AssetBundleInfo::GetRecord(std::string_view name) const {
    if (name.empty()) return nullptr;
    const auto found =
        std::find_if(records.begin(), records.end(), [&](const auto& record) { return record.s1 == name; });
    return found == records.end() ? nullptr : &*found;
}

bool AssetBundleInfo::Lists(const AssetBundleRecord& record) const {
    const auto* known = GetRecord(record.s1);
    return known && SameFields(*known, record);
}

void AssetBundleInfo::UpdateRecord(const AssetBundleRecord& record) {
    if (const auto* known = GetRecord(record.s1))
        const_cast<AssetBundleRecord*>(known)->Update(record);
    else
        records.push_back(record);
}

void AssetBundleInfo::RemoveRecord(std::string_view name) {
    if (const auto* known = GetRecord(name)) records.erase(records.begin() + (known - records.data()));
}

int AssetBundleInfo::GetAllRecordSize() const {
    std::int64_t sum = 0;
    for (const auto& record : records) sum += record.l1;
    return static_cast<int>(std::min<std::int64_t>(sum, INT32_MAX));
}

bool AssetBundleInfo::Accept(std::string_view file, AssetBundleInfo& info) {
    constexpr std::size_t mark = 3;
    if (file.size() <= mark) return false;
    AssetBundleInfo read;
    if (!Json::Read(file.substr(mark), read).empty()) return false;
    DropRepeatedNames(read);
    if (read.version != BuildParam::ASSET_BUNDLE_VERSION || !IsSound(read)) return false;
    info = std::move(read);
    return true;
}
