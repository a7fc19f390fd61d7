#include "core/packages/crc_helper.h"

#include <array>
#include <zlib.h>

namespace {

using Table = std::array<std::uint32_t, 256>;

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
    const std::string_view part = bytes.substr(offset, length);
    return static_cast<std::uint32_t>(crc32_z(crc, reinterpret_cast<const Bytef*>(part.data()), part.size()));
}
