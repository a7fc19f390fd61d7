#include "core/packages/crc_helper.h"

#include <array>

namespace {

using Table = std::array<std::uint32_t, 256>;

constexpr Table reflected = [] {
    Table table{};
    for (std::uint32_t i = 0; i < 256; ++i) {
        std::uint32_t crc = i;
        for (int bit = 0; bit < 8; ++bit) crc = crc & 1 ? crc >> 1 ^ 0xEDB88320 : crc >> 1;
        table[i] = crc;
    }
    return table;
}();

constexpr Table highBitFirst = [] {
    Table table{};
    for (std::uint32_t i = 0; i < 256; ++i) {
        std::uint32_t crc = i << 24;
        for (int bit = 0; bit < 8; ++bit) crc = crc & 0x80000000 ? crc << 1 ^ 0x04C11DB7 : crc << 1;
        table[i] = crc;
    }
    return table;
}();

}  // namespace

std::uint32_t CRCHelper::Compute(std::string_view bytes, std::uint32_t before) {
    std::uint32_t crc = ~before;
    for (const unsigned char byte : bytes) crc = highBitFirst[byte ^ crc >> 24] ^ crc << 8;
    return ~crc;
}

std::uint32_t CRCHelper::Compute2(std::string_view bytes) { return CalculateCRC32(0, bytes, 0, bytes.size()); }

std::uint32_t CRCHelper::CalculateCRC32(std::uint32_t crc, std::string_view bytes, std::size_t offset,
                                        std::size_t length) {
    crc = ~crc;
    for (const unsigned char byte : bytes.substr(offset, length)) crc = reflected[(crc ^ byte) & 0xFF] ^ crc >> 8;
    return ~crc;
}
