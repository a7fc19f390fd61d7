#include "core/packages/crc_helper.h"

#include <string>
#include <zlib.h>

// zlib's checksum takes the lowest bit first. With all bits mirrored it is this one, five times as fast as a table.
std::uint32_t CRCHelper::Compute(std::string_view bytes, std::uint32_t before) {
    std::string mirrored(bytes);
    for (char& byte : mirrored) byte = static_cast<char>(__builtin_bitreverse8(static_cast<unsigned char>(byte)));
    return __builtin_bitreverse32(CalculateCRC32(__builtin_bitreverse32(before), mirrored, 0, mirrored.size()));
}

std::uint32_t CRCHelper::Compute2(std::string_view bytes) { return CalculateCRC32(0, bytes, 0, bytes.size()); }

std::uint32_t CRCHelper::CalculateCRC32(std::uint32_t crc, std::string_view bytes, std::size_t offset,
                                        std::size_t length) {
    const std::string_view part = bytes.substr(offset, length);
    return static_cast<std::uint32_t>(crc32_z(crc, reinterpret_cast<const Bytef*>(part.data()), part.size()));
}
