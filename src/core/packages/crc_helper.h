#pragma once

#include <cstdint>
#include <string_view>

#include "engine/base/text/json.h"

namespace CRCHelper {

// CRC-32/BZIP2, which names the index file and verifies a package file. Pass the previous result to continue a
// checksum.
std::uint32_t Compute(std::string_view bytes, std::uint32_t before = 0);
std::uint32_t Compute2(std::string_view bytes);  // the reflected CRC-32

// Continues from an earlier result; 0 starts a new checksum.
std::uint32_t CalculateCRC32(std::uint32_t crc, std::string_view bytes, std::size_t offset, std::size_t length);

template <Record T>
std::uint32_t CalcCRC(const T& object, std::uint32_t crc) {
    const std::string text = Json::Write(object);
    return CalculateCRC32(crc, text, 0, text.size());
}

}  // namespace CRCHelper
