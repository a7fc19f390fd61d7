#include "media/ogg_cut.h"

#include <algorithm>
#include <cstdint>
#include <memory>
#include <ogg/ogg.h>
#include <stdexcept>

namespace {

constexpr int pageNumberOffset = 18;  // in a page's header
constexpr int rateOffset = 12;        // in the body of the first page

std::string_view Bytes(const unsigned char* data, long size) {
    return {reinterpret_cast<const char*>(data), static_cast<std::size_t>(size)};
}

std::int64_t SampleRate(const ogg_page& first) {
    if (first.body_len < rateOffset + 4 || !Bytes(first.body, first.body_len).starts_with("\1vorbis"))
        throw std::runtime_error("only Ogg Vorbis can be cut");
    std::int64_t rate = 0;
    for (int i = 0; i < 4; ++i) rate |= std::int64_t{first.body[rateOffset + i]} << (8 * i);
    return rate;
}

// Decoders take a gap in the page numbers for damage.
void Renumber(ogg_page& page, std::uint32_t number) {
    for (int i = 0; i < 4; ++i) page.header[pageNumberOffset + i] = static_cast<unsigned char>(number >> (8 * i));
    ogg_page_checksum_set(&page);
}

}  // namespace

std::string WithoutStart(std::string_view vorbis, float seconds) {
    ogg_sync_state state;
    ogg_sync_init(&state);
    const std::unique_ptr<ogg_sync_state, int (*)(ogg_sync_state*)> reader(&state, ogg_sync_clear);
    std::ranges::copy(vorbis, ogg_sync_buffer(reader.get(), std::ssize(vorbis)));
    ogg_sync_wrote(reader.get(), std::ssize(vorbis));

    std::string result;
    std::int64_t firstSample = 0;
    std::uint32_t pageCount = 0;
    int headersLeft = 3;  // a Vorbis stream begins with three header packets, and the audio begins on a new page
    bool hasAudio = false;
    for (ogg_page page; ogg_sync_pageout(reader.get(), &page) == 1;) {
        if (pageCount == 0) firstSample = static_cast<std::int64_t>(seconds * static_cast<float>(SampleRate(page)));
        if (headersLeft > 0)
            headersLeft -= ogg_page_packets(&page);
        else if (ogg_page_granulepos(&page) > firstSample)
            hasAudio = true;
        else if (!hasAudio)
            continue;
        Renumber(page, pageCount++);
        result.append(Bytes(page.header, page.header_len)).append(Bytes(page.body, page.body_len));
    }
    if (!hasAudio) throw std::runtime_error("no music is left after the start");
    return result;
}
