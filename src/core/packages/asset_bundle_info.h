#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// One package of the index.
struct AssetBundleRecord {
    std::string s1;        // name, lower case
    std::uint32_t u1 = 0;  // content checksum; its hexadecimal form names the file
    std::uint32_t u2 = 0;  // checksum of the file, byte for byte
    std::int64_t l1 = 0;   // the file's size in bytes

    const std::string& SName() const { return s1; }
    std::uint32_t CRC1() const { return u1; }
    std::uint32_t CRC2() const { return u2; }
    std::int64_t LSize() const { return l1; }

    void Update(const AssetBundleRecord& record);
    std::string FileName() const;

    void Fields(auto& f) {
        f("s1", s1);
        f("u1", u1);
        f("u2", u2);
        f("l1", l1);
    }
};

// The index of all packages. In an accepted one, names and files are unique.
struct AssetBundleInfo {
    int version = 0;
    std::vector<AssetBundleRecord> records;

    void AddRecord(std::string name, std::uint32_t crc1, std::uint32_t crc2, std::int64_t size);
    const AssetBundleRecord* GetRecord(std::string_view name) const;
    bool Lists(const AssetBundleRecord& record) const;  // with these very values
    void UpdateRecord(const AssetBundleRecord& record);
    void RemoveRecord(std::string_view name);
    int GetAllRecordSize() const;

    // Parses an index file: a byte-order mark, then JSON of the expected version. Returns false for anything else.
    static bool Accept(std::string_view file, AssetBundleInfo& info);

    void Fields(auto& f) {
        f("version", version);
        f("records", records);
    }
};
